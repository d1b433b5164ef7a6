/*
 * Puts the hero into an arena of dummies that record each hit, lets simulated time run, and checks
 * whom he chooses, how he moves, and when his blows, skills and pet strike. A test places dummies,
 * fills the skill slots, starts an attack or the automatic mode and then runs the clock; nothing
 * lands until time has passed. Cooldowns and dummies last through a whole test, so rounds within
 * one test have to clear them. The pet tests add a pet that is driven by the hero's attack signal.
 */
#include "engine/app/input.h"
#include "engine/motion/collider.h"
#include "engine/scene/scene.h"
#include "game/battle/player.h"
#include "game/core/constants.h"
#include "game/core/game_manager.h"
#include "game/core/option_keys.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/skills/pet.h"
#include "game/skills/skill_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/support/dummy.h"
#include "tests/support/real_tables.h"
#include "tests/support/test_world.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// An arena whose candidates are whatever dummies the test has placed, the dead among them; sparing
// those is left to the code under test. It only borrows the pointers, as the dummies belong to
// their scene objects.
struct Gym : Arena {
    std::vector<Character*> Candidates() const override { return dummies; }

    std::vector<Character*> dummies;
};

struct FighterTest : WorldTest {
    FighterTest()
    {
        UseRealTables();
        // Keeps the codes in the order of casting. The members are built before this body runs,
        // the gym ahead of the hero, so both exist here.
        hero.onCast.Listen(hero, [this](const SkillBook::Skill& skill) { casts.push_back(skill.code); });
    }

    Dummy& DummyAt(Vec2 position, double hp = 100)
    {
        Object& object = Make(R"({"layer": "monster", "Collider": {"shape": "circle", "size": [0.5, 0.5]}})");
        object.position = position;
        Dummy& dummy = object.Add<Dummy>();
        // The full hp is 100 in any case, so a lower value makes a hurt dummy and 0 a dead one.
        dummy.currentHp = hp;
        dummy.maxHp = 100;
        gym.dummies.push_back(&dummy);
        return dummy;
    }

    void Slot(std::initializer_list<std::string> codes)
    {
        OwnedList<GameData::Skill> owned;
        // Slots are numbered from 1. Binding again puts other skills into the slots without ending
        // the cooldowns that run.
        for (int slot = 0; const std::string& code : codes)
            owned.Add({.code = code, .slot1 = ++slot, .order = slot});
        hero.skillBook.Bind(owned, TableManager::Instance()->skillInfoData, 0);
    }

    Gym& gym = Object::Create("Gym").Add<Gym>();
    Player& hero = *Instantiate("Player").Get<Player>();
    std::vector<std::string> casts;
};

TEST_F(FighterTest, PrefersAHurtMonsterCloseByToTheNearest)
{
    // Two living dummies stand equally near, at 0.5 on either side, and the one placed first is
    // expected. The dead one at -3 must not be chosen under any rule.
    Dummy& nearest = DummyAt({0.5f, 0});
    Dummy& hurt = DummyAt({1.9f, 0}, 50);
    DummyAt({-0.5f, 0});
    DummyAt({-3, 0}, 0);
    Dummy& foremost = DummyAt({-2.5f, 0});

    EXPECT_EQ(gym.ChooseTarget({}), &hurt);
    // At 1.9 the hurt one was preferred to a nearer one, at 2.1 it no longer is: the limit lies
    // between, around two units.
    hurt.Owner().position.x = 2.1f;
    EXPECT_EQ(gym.ChooseTarget({}), &nearest);
    // In a defense neither nearness nor wounds decide. The living one at -2.5 is taken, although
    // others stand closer.
    gym.rules.isDefense = true;
    EXPECT_EQ(gym.ChooseTarget({}), &foremost);
}

TEST_F(FighterTest, HuntsAndHitsATargetInAnyDirection)
{
    for (const Vec2 place : {Vec2{3, 0}, Vec2{-3, 0}, Vec2{0, 3}, Vec2{0, -3}}) {
        hero.StandAt({});
        Dummy& dummy = DummyAt(place);
        hero.StartAutoMode();
        RunSeconds(2);
        EXPECT_THAT(dummy.hits, IsEmpty()) << "he walks one unit a second";
        RunSeconds(2);
        EXPECT_EQ(dummy.hits.size(), 4) << place.x << " " << place.y;
        // Killed rather than removed, so that he turns to the dummy of the next round.
        dummy.currentHp = 0;
    }
}

TEST_F(FighterTest, TheSpeedBuffCarriesHimToHisTargetSooner)
{
    Dummy& dummy = DummyAt({5, 0});
    hero.buffs.isActiveAtkSpeedUp = true;
    hero.StartAutoMode();
    // Without the buff two seconds were too short for a target only three units away; here five
    // units are covered.
    RunSeconds(2);
    EXPECT_THAT(dummy.hits, testing::Not(IsEmpty()));
}

TEST_F(FighterTest, TheComboGoesOnOnlyWhileTheButtonIsPressedInTime)
{
    std::vector<std::string> swings;
    // After the third swing the combo starts over, so the fourth is the first again. The fifth
    // would be the second swing, but 0.7 seconds is too long a wait, and it starts over as well.
    for (const double pause : {0.45, 0.45, 0.45, 0.7, 0.0}) {
        hero.LongTouchAutomaticAttack();
        // Read right after the press, while the swing just begun is still playing.
        swings.emplace_back(hero.figure->Playing());
        RunSeconds(pause);
    }
    EXPECT_THAT(swings, ElementsAre("attack1s-1", "attack2s-1", "attack3s-1", "attack1s-1", "attack1s-1"));
}

TEST_F(FighterTest, TheCloneRepeatsSkillsOnlyWhereTheArenaSaysSo)
{
    Dummy& dummy = DummyAt({-0.5f, 0});
    Dummy& dying = DummyAt({-0.6f, 0}, 0);
    hero.buffs.isShadowAlter = true;
    // The first round brings one hit, the second the hero's own and then the clone's. The clone
    // strikes a little later, which is why time has to run.
    for (const bool repeats : {false, true}) {
        gym.rules.cloneRepeatsSkills = repeats;
        hero.ArangeAttack({{}, {2, 2}}, 6, "xcut");
        RunSeconds(0.2);
    }
    EXPECT_THAT(dummy.hits, ElementsAre("xcut 2", "xcut 2", "xcut 2 clone"));
    EXPECT_THAT(dying.hits, IsEmpty());
}

TEST_F(FighterTest, LungesFromAfarDashesOnTheWayAndCastsTheRestInReach)
{
    Slot({"xcut", "move", "lunge"});
    DummyAt({6, 0});
    hero.StartAutoMode();
    RunSeconds(0.25);
    // The slash in slot 1 is held back until he is in reach, although it comes first.
    EXPECT_THAT(casts, ElementsAre("move", "lunge"));
    EXPECT_NEAR(hero.Position().x, 7, 0.3) << "he comes out behind his target";
    RunSeconds(1);
    EXPECT_EQ(casts.back(), "xcut");
    RunSeconds(2.5);
    // The dash only serves to cover distance, so with none left it isn't cast again.
    EXPECT_EQ(std::ranges::count(casts, "move"), 1) << "he has arrived";
}

TEST_F(FighterTest, InADefenseNoLungeTakesHimToTheEntrance)
{
    gym.rules.isDefense = true;
    Slot({"xlunge"});
    // The far target on the right draws no lunge, while one equally far on the left does, and so
    // does one close by on the right.
    for (const auto& [place, lunges] : {std::pair{6.0f, false}, {1.5f, true}, {-6.0f, true}}) {
        casts.clear();
        hero.StandAt({});
        // Clears the cooldown of the round before, so that a missing lunge can only come from the
        // rule.
        hero.skillBook.SetSkillCoolTime("xlunge", 0);
        Dummy& runner = DummyAt({place, 0});
        hero.StartAutoMode();
        RunSeconds(0.3);
        EXPECT_EQ(!casts.empty(), lunges) << place;
        runner.currentHp = 0;
    }
}

TEST_F(FighterTest, ADashHurriesTheHuntersStrideForAsLongAsItLasts)
{
    const Skeleton& body = *hero.Owner().FindNamed("Skeleton")->Get<Skeleton>();
    DummyAt({6, 0});
    Slot({"move"});
    hero.StartAutoMode();
    RunSeconds(0.1);
    // While the dash lasts his stride plays half as fast again.
    EXPECT_EQ(body.timeScale, 1.5f);
    // He stops before the dash has run out. Its end must set the pace back even though he takes no
    // further step.
    hero.StopAutoMode();
    RunSeconds(0.1);
    EXPECT_EQ(body.timeScale, 1) << "also if he stands still all the while";
}

TEST_F(FighterTest, TheKeysSteerHimOnlyWhereAFingerCouldReachTheStick)
{
    Object& window = Make(R"({"Canvas": {"order": 10}, "Rect": {}, "Blocker": {}})");
    // Pressed once and not released, so the key counts as held in all four rounds.
    world.Get<Input>().Push(KeyEvent{Key::Right});
    // He walks one unit a second, and only with the stick shown and no window over it. The last
    // round repeats the first, to show that he sets off again without a new press.
    for (const auto& [hasStick, isCovered] : {std::pair{true, false}, {false, false}, {true, true}, {true, false}}) {
        const float before = hero.Position().x;
        UIManager::Instance()->SetActiveJoyStick(hasStick);
        window.SetActive(isCovered);
        RunSeconds(1);
        EXPECT_NEAR(hero.Position().x, before + (hasStick && !isCovered), 0.05);
    }
}

TEST_F(FighterTest, AShockStopsHimAndASecondOneStartsItsTimeAnew)
{
    UIManager::Instance()->SetActiveJoyStick(true);
    world.Get<Input>().Push(KeyEvent{Key::Right});
    RunSeconds(1);
    EXPECT_NEAR(hero.Position().x, 1, 0.03);
    EXPECT_TRUE(hero.figure->IsFlipped());

    hero.StartShock(2);
    RunSeconds(1);
    hero.StartShock(2);
    // The second shock starts at 2 and ends at 4, which leaves half a second of walking until 4.5
    // and so x = 1.5. Had the first one's end counted he would reach 2.5, and had the two added up
    // he would still be at 1.
    RunSeconds(2.5);
    EXPECT_NEAR(hero.Position().x, 1.5, 0.06);
}

TEST_F(FighterTest, ACooldownMovesWithItsSkillAndStandsStillWhileSealed)
{
    SkillBook& book = hero.skillBook;
    Slot({"xcut", "lunge"});
    const double coolTime = book.Cast(1)->skillCoolTime;
    EXPECT_EQ(book.CountdownOf(2).text, "0.5") << "the others show the global cooldown";
    // The half second on display is only the shared pause; the skill's own cooldown is over, and
    // that is what readiness goes by.
    EXPECT_TRUE(book.IsReady(2));

    // The two change places, so slot 2 now has to show what is left of the slash's cooldown.
    Slot({"lunge", "xcut"});
    book.Advance(coolTime - 2.5);
    // 2.5 seconds are left and shown as "2": above a second the fraction is dropped, while 0.5 was
    // shown in full.
    EXPECT_EQ(book.CountdownOf(2).text, "2");
    for (const char* code : {"lunge", "xcut"})
        book.SetSealed(code, true);
    book.AddGlobalCoolTime(0.5);
    // Ten seconds would end both the 2.5 and the 0.5, but nothing runs down while sealed. Once the
    // seal is off, the half second added meanwhile shows up for the first time.
    book.Advance(10);
    EXPECT_EQ(book.CountdownOf(2).text, "2");
    EXPECT_EQ(book.CountdownOf(1).text, "") << "it was ready";
    EXPECT_EQ(book.Cast(2), nullptr);

    for (const char* code : {"lunge", "xcut"})
        book.SetSealed(code, false);
    EXPECT_EQ(book.CountdownOf(1).text, "0.5");
    book.Advance(2.5);
    EXPECT_NE(book.Cast(2), nullptr);

    EXPECT_TRUE(book.HasCoolTime());
    Slot({"lunge"});
    // Only skills in a slot are asked. The slash, cast a moment ago, keeps its full cooldown even
    // without one.
    EXPECT_FALSE(book.HasCoolTime());
    EXPECT_EQ(book.SkillCoolTime("xcut"), coolTime);
}

TEST_F(FighterTest, EachSkillHitsAsOftenAsItsScriptSaysAndLetsHimGoOn)
{
    // Hits of a single cast on one dummy. Those with 0 move him, strengthen him or call something
    // up, and must not strike by themselves here.
    const std::pair<std::string, size_t> cases[] = {
        {"xcut", 4},        {"clippling", 5}, {"lunge", 1},       {"xlunge", 1},         {"soulsword", 30},
        {"roundattack", 1}, {"boom", 3},      {"spark_stun", 3},  {"firebeam", 10},      {"lightning", 7},
        {"draclaw", 8},     {"chain", 2},     {"big_sword", 3},   {"move", 0},           {"tornado", 0},
        {"speed", 0},       {"linoleum", 0},  {"sword_bless", 0}, {"default_dragon", 0}, {"shadow_alter", 0},
    };
    Dummy& dummy = DummyAt({-0.5f, 0});
    for (const auto& [code, hits] : cases) {
        dummy.hits.clear();
        hero.StandAt({});
        Slot({code});
        hero.StartLongTouchAutomaticActiveSkill(1);
        // Long enough for the slowest of them to finish, so that he must be idle again. No code
        // occurs twice, so no cooldown gets in the way.
        RunSeconds(4.5);
        EXPECT_EQ(casts.back(), code);
        EXPECT_EQ(dummy.hits.size(), hits) << code;
        EXPECT_EQ(hero.actionState, ActionState::Idle) << code;
    }
}

TEST_F(FighterTest, HisTemplateSetsHisHitBoxes)
{
    // Only the size of one hit box is overridden. At 20 wide it reaches 10 to either side, and so
    // both dummies at 9.
    Fighter& giant = *Make(R"({"use": "Player", "Player": {"attackPoints": {"sword": {"attackPointSize": [20, 1]}}}})")
                          .Get<Fighter>();
    const Dummy& left = DummyAt({-9, 0});
    const Dummy& right = DummyAt({9, 0});
    giant.LongTouchAutomaticAttack();
    RunSeconds(0.5);
    EXPECT_THAT(left.hits, ElementsAre("base_atk 2"));
    EXPECT_THAT(right.hits, ElementsAre("base_atk 2"));
}

TEST_F(FighterTest, EachRoundOfSkySwordsBeginsWithABossWhoIsThenSpared)
{
    DataManager::Instance()->skillList.Add({.code = "big_sword", .level = 25}); // Five swords.
    const Dummy& monster = DummyAt({-0.5f, 0});
    std::vector<const Dummy*> bosses;
    for (const float x : {0.0f, 0.5f}) {
        Dummy& boss = DummyAt({x, 0});
        boss.Owner().tag = "boss";
        bosses.push_back(&boss);
    }
    Slot({"big_sword"});
    hero.StartLongTouchAutomaticActiveSkill(1);
    RunSeconds(2);
    // Five swords for three targets: the first boss takes one, the second boss and the monster two
    // each. Whoever was struck first as a boss gets nothing in the second round, although swords
    // are left for the others.
    EXPECT_THAT(bosses[0]->hits, ElementsAre("big_sword 3"));
    EXPECT_THAT(bosses[1]->hits, ElementsAre("big_sword 3", "big_sword 3"));
    EXPECT_THAT(monster.hits, ElementsAre("big_sword 3", "big_sword 2"));
}

TEST_F(FighterTest, AnEffectCanBeASkeleton)
{
    // One effect is spawned and given back first, so that the pool looked up in the next line is
    // there.
    hero.Owner().Get<SkillManager>()->SpawnEffect("VFXXCut", {}).GiveBack();
    Pool& effects = *Service<Scene>().Root().FindNamed("SkillEffects")->Get<Pool>();
    // Stocks the pool with a skeleton under the name of the effect, casts, and returns the active
    // skeletons of that name. No time runs in between, so the effect has to appear with the cast
    // itself.
    const auto cast = [&](const std::string& code, const std::string& effect) {
        effects.Stock(std::make_shared<Template>(effect, R"({"Skeleton": {"asset": "MutationBoss"}})"));
        Slot({code});
        hero.StartLongTouchAutomaticActiveSkill(1);
        std::vector<Skeleton*> shown = Service<Scene>().Root().FindAll<Skeleton>(Search::ActiveOnly);
        std::erase_if(shown, [&](const Skeleton* one) { return one->Owner().name != effect; });
        return shown;
    };

    const std::vector<Skeleton*> blasts = cast("boom", "VFXBoom");
    ASSERT_EQ(blasts.size(), 2);
    // The blast appears twice, once mirrored; the single bolt below faces the way the hero does.
    EXPECT_NE(blasts[0]->flipped, blasts[1]->flipped);
    RunSeconds(1);

    const std::vector<Skeleton*> bolt = cast("lightning", "VFXLightning2");
    ASSERT_EQ(bolt.size(), 1);
    EXPECT_EQ(bolt[0]->flipped, hero.figure->IsFlipped());
    RunSeconds(1.2);
    EXPECT_EQ(bolt[0]->Playing(), "attack2");
}

TEST_F(FighterTest, OfTheFireBeamsSkeletonsOnlyTheClonesAreDressedAndPlayTheSkill)
{
    hero.Owner().Get<SkillManager>()->SpawnEffect("VFXXCut", {}).GiveBack();
    // The portal has an animation of its own and the clone starts out hidden, so the two can be
    // told apart by what the skill changes.
    Service<Scene>()
        .Root()
        .FindNamed("SkillEffects")
        ->Get<Pool>()
        ->Stock(std::make_shared<Template>("VFXNewFirebeam", R"({"children": [
            {"name": "LeftPortal", "Skeleton": {"asset": "MutationBoss", "animation": "attack2"}},
            {"name": "LeftClone", "active": false, "Skeleton": {"asset": "Hero"}}]})"));
    Slot({"firebeam"});
    hero.StartLongTouchAutomaticActiveSkill(1);
    RunSeconds(1);
    const auto playing = [](std::string_view name) {
        return Service<Scene>().Root().FindNamed(name)->Get<Skeleton>()->Playing();
    };
    EXPECT_EQ(playing("LeftClone"), "firebeam_skill");
    EXPECT_EQ(playing("LeftPortal"), "attack2");
    RunSeconds(3);
    // When the skill is over it hides the clone again but leaves the portal as it was.
    EXPECT_FALSE(Service<Scene>().Root().FindNamed("LeftClone")->IsActive());
    EXPECT_TRUE(Service<Scene>().Root().FindNamed("LeftPortal")->IsActive());
}

TEST_F(FighterTest, UnderHisPlayersHandNoSkillGoesToSomeoneWhomHeHasLeftBehind)
{
    Slot({"lunge", "soulsword"});
    Dummy& left = DummyAt({-2, 0});
    hero.StartLongTouchAutomaticActiveSkill(1);
    RunSeconds(1);
    EXPECT_THAT(left.hits, ElementsAre("lunge 1"));

    // He is moved away while his first target is still alive. The next skill must take the one
    // beside him now, with all 30 hits, and not the one it struck last.
    hero.StandAt({9, 0});
    Dummy& near = DummyAt({8, 0});
    hero.StartLongTouchAutomaticActiveSkill(2);
    RunSeconds(2);
    EXPECT_EQ(left.hits.size(), 1);
    EXPECT_EQ(near.hits.size(), 30);
}

TEST_F(FighterTest, ALungeAtOneWhoStandsBeyondTheFieldEndsAtItsEdgeAndStrikesHim)
{
    // The walkable field ends at x = 1, short of the target at 1.9. A lunge that comes out behind
    // its target would leave the field.
    Make(R"({"WalkArea": {"outline": [[-5, -3], [1, -3], [1, 3], [-5, 3]]}})");
    Dummy& beyond = DummyAt({1.9f, 0});
    Slot({"lunge"});
    hero.StartLongTouchAutomaticActiveSkill(1);
    RunSeconds(0.5);
    EXPECT_EQ(hero.Position().x, 1);
    EXPECT_THAT(beyond.hits, ElementsAre("lunge 1"));
}

TEST_F(FighterTest, AfterALungeFromCloseByHisNextBlowHits)
{
    Dummy& dummy = DummyAt({});
    Slot({"xlunge"});
    for (const float side : {-1, 1}) {
        dummy.hits.clear();
        // Starts one unit from the dummy, on one side and then the other. Since the lunge may
        // carry him past it, the blow pressed straight after has to turn to where the target now
        // is.
        hero.StandAt({-side, 0});
        hero.skillBook.SetSkillCoolTime("xlunge", 0);
        hero.StartLongTouchAutomaticActiveSkill(1);
        hero.LongTouchAutomaticAttack();
        RunSeconds(0.6);
        EXPECT_THAT(dummy.hits, ElementsAre("base_atk 1", "xlunge 1")) << side;
    }
}

TEST_F(FighterTest, TheTableTellsHowManyEachSkillHits)
{
    std::vector<Dummy*> crowd;
    // All stand on one spot, so only the table's number limits the hits. The crowd must be at
    // least as large as the highest number, or the counts couldn't match.
    for (int count = 0; count < 25; ++count)
        crowd.push_back(&DummyAt({-0.5f, 0}));

    for (const SkillBook::Skill& skill : TableManager::Instance()->skillInfoData) {
        if (skill.skillTarget == 0 || skill.code == SkillCode::Tornado)
            continue;
        hero.StandAt({});
        Slot({skill.code});
        hero.StartLongTouchAutomaticActiveSkill(1);
        RunSeconds(4.5);
        // Reads and clears a dummy's hits in one step, so the next skill starts with a clean
        // record.
        const auto wasHit = [](Dummy* dummy) { return !std::exchange(dummy->hits, {}).empty(); };
        EXPECT_EQ(std::ranges::count_if(crowd, wasHit), skill.skillTarget) << skill.code;
    }
}

TEST_F(FighterTest, APassiveWidensTheBaseAttack)
{
    std::vector<Dummy*> crowd;
    for (int count = 0; count < 12; ++count)
        crowd.push_back(&DummyAt({-0.5f, 0}));
    // The bonus is set directly among the attributes. Eight of the twelve are then hit, so the
    // limit and not the size of the crowd decides.
    DataManager::Attr().potentialDict["add_hit_count"] = 2;
    hero.LongTouchAutomaticAttack();
    RunSeconds(0.4);
    EXPECT_EQ(std::ranges::count_if(crowd, [](Dummy* dummy) { return !dummy->hits.empty(); }), 8);
}

TEST_F(FighterTest, TwoSkillsCastInARowBothStrike)
{
    Dummy& dummy = DummyAt({-0.5f, 0});
    Slot({"xlunge", "xcut"});
    hero.StartLongTouchAutomaticActiveSkill(1);
    RunSeconds(0.1);
    // Cast 0.1 seconds into the first skill. Both must bring the same number of hits as when cast
    // alone, 1 and 4.
    hero.StartLongTouchAutomaticActiveSkill(2);
    RunSeconds(1);
    EXPECT_EQ(std::ranges::count(dummy.hits, "xlunge 1"), 1);
    EXPECT_EQ(std::ranges::count(dummy.hits, "xcut 1"), 4);
}

TEST_F(FighterTest, AFireBeamBurnsOnBesideANewOne)
{
    Dummy& dummy = DummyAt({-0.5f, 0});
    Slot({"firebeam"});
    for (int cast = 0; cast < 2; ++cast) {
        hero.skillBook.SetSkillCoolTime("firebeam", 0);
        hero.StartLongTouchAutomaticActiveSkill(1);
        RunSeconds(1);
    }
    RunSeconds(4);
    // One cast gives 10 hits. The second begins a second later, while the first still burns, and
    // must not cut it short.
    EXPECT_EQ(dummy.hits.size(), 20);
}

TEST_F(FighterTest, ABuffCastAgainLastsAnewAndCancellingEndsAllThatLasts)
{
    Slot({"speed", "tornado", "roundattack"});
    // The second cast comes at 2 seconds, and the check when the whole duration has passed since
    // the first. The buff still holds then only because its time was started anew.
    const double seconds = hero.skillBook.InSlot(1)->keepSkillTime - 1;
    hero.StartLongTouchAutomaticActiveSkill(1);
    // This one readies the other skills, which is what lets the speed buff be cast a second time
    // below.
    hero.StartLongTouchAutomaticActiveSkill(3);
    RunSeconds(2);
    EXPECT_FALSE(hero.skillBook.IsReady(3)) << "it readies the others, not itself";
    hero.StartLongTouchAutomaticActiveSkill(1);
    RunSeconds(seconds - 1);
    EXPECT_TRUE(hero.buffs.isActiveAtkSpeedUp);

    hero.StartLongTouchAutomaticActiveSkill(2);
    RunSeconds(0.4);
    // The tornado leaves a collider one unit to his left. It serves as the sign that the tornado
    // is there, and is gone after the cancelling.
    EXPECT_EQ(OverlapCircle(hero.Position() - Vec2{1, 0}, 0.1f, "Default").size(), 1);
    hero.Owner().Get<SkillManager>()->CancelContinueBuffSkill();
    EXPECT_FALSE(hero.buffs.isActiveAtkSpeedUp);
    EXPECT_THAT(OverlapCircle(hero.Position() - Vec2{1, 0}, 0.1f, "Default"), IsEmpty());
}

TEST_F(FighterTest, OneLastingSkillCanEndAlone)
{
    SkillManager& skills = *hero.Owner().Get<SkillManager>();
    Slot({"speed", "sword_bless", "tornado"});
    for (int slot = 1; slot <= 3; ++slot)
        hero.StartLongTouchAutomaticActiveSkill(slot);
    EXPECT_THAT(skills.ContinuingSkills(), ElementsAre("speed", "sword_bless", "tornado"));

    skills.CancelBuffSkill("speed");
    EXPECT_FALSE(hero.buffs.isActiveAtkSpeedUp);
    EXPECT_TRUE(hero.buffs.isAtkBuff);
    // The tornado keeps him in his skill, so ending the speed buff alone doesn't free him. The
    // blessing lasts on but doesn't hold him.
    EXPECT_EQ(hero.actionState, ActionState::Skill);
    skills.CancelBuffSkill("tornado");
    EXPECT_EQ(hero.actionState, ActionState::Idle);
    EXPECT_THAT(skills.ContinuingSkills(), ElementsAre("sword_bless"));
}

TEST_F(FighterTest, WhatLastsEndsInItsTime)
{
    Slot({"speed", "linoleum", "sword_bless", "shadow_alter", "default_dragon"});
    for (int slot = 1; slot <= 5; ++slot)
        hero.StartLongTouchAutomaticActiveSkill(slot);
    // All five are still running at 9.9 seconds and all are over by 15.1.
    RunSeconds(9.9);
    EXPECT_EQ(hero.Owner().Get<SkillManager>()->ContinuingSkills().size(), 5);
    RunSeconds(5.2);
    EXPECT_THAT(hero.Owner().Get<SkillManager>()->ContinuingSkills(), IsEmpty());
}

struct PetTest : FighterTest {
    /// The hero is there before the player calls the pet.
    Pet& CallPet(std::initializer_list<std::string> opened)
    {
        RunSeconds(0.1);
        EXPECT_FALSE(GameManager::Instance()->pet);
        // The player's data is filled in first and announced afterwards; the pet comes with the
        // announcement. Skills that aren't opened are listed too, but not in use.
        DataManager::Instance()->account.petOpen = "Y";
        for (const std::string code : {"arrow", "laser", "missile"})
            DataManager::Instance()->petSkillList.Add(
                {.use = std::ranges::count(opened, code) > 0, .code = code, .level = 1});
        Publish(List::PetSkill);
        return *GameManager::Instance()->pet;
    }

    void Attack(int times)
    {
        // Only raises the signal that an attack was made. The hero strikes nobody, so what the
        // dummies record comes from the pet.
        for (int time = 0; time < times; ++time)
            hero.onAttacked();
    }

    static int64_t HitsOf(const Dummy& dummy, std::string hit) { return std::ranges::count(dummy.hits, hit); }
};

TEST_F(PetTest, FiresEachOpenedSkillAfterItsCountOfAttacks)
{
    Pet& pet = CallPet({"laser", "missile"});
    Dummy& left = DummyAt({-1.5f, 0});
    Dummy& right = DummyAt({2.5f, 0});
    Dummy& far = DummyAt({9, 0});

    // One attack short of the count nothing may be fired. The next one fires the laser and sets
    // its count back to 0.
    Attack(pet.laser.skill->count - 1);
    EXPECT_THAT(left.hits, IsEmpty());
    Attack(1);
    EXPECT_THAT(left.hits, ElementsAre("laser 1"));
    EXPECT_EQ(pet.laser.hitCount, 0);

    // The attacks so far have counted for the missiles too, so only the rest is needed. Ten
    // missiles are then shared evenly between the two in range.
    Attack(pet.missile.skill->count - pet.missile.hitCount);
    RunSeconds(4);
    EXPECT_EQ(HitsOf(left, "missile 1"), 5);
    EXPECT_EQ(HitsOf(right, "missile 1"), 5);
    EXPECT_EQ(HitsOf(left, "arrow 1") + HitsOf(right, "arrow 1"), 0);
    EXPECT_THAT(far.hits, IsEmpty());
}

TEST_F(PetTest, FiresOnlyWhatTheTableCallsAHitAndAsItsTemplateSays)
{
    std::vector skills = TableManager::Instance()->petSkillInfoData.Rows();
    // With its type changed, a row no longer stands for a hit, and the opened laser leaves the
    // dummy beside the hero alone.
    skills[1].type = "null";
    TableManager::Instance()->petSkillInfoData.SetCollection(skills);
    // Has to be set before the pet is called, since it appears at that place.
    hero.petPosition = {-0.5f, 1};
    Pet& pet = CallPet({"laser", "missile"});
    EXPECT_EQ(pet.Owner().position, hero.petPosition);
    pet.missileMaxCount = 3;
    // The aim is moved to the far dummy and the number cut to three, so three hits there show that
    // both settings are used.
    pet.missileAim.findPosition = {-9, 0};
    Dummy& near = DummyAt({-1.5f, 0});
    Dummy& far = DummyAt({-9, 0});
    Attack(pet.missile.skill->count);
    RunSeconds(4);
    EXPECT_THAT(near.hits, IsEmpty());
    EXPECT_THAT(far.hits, ElementsAre("missile 1", "missile 1", "missile 1"));
}

TEST_F(PetTest, TheArrowGoesForWhomTheHeroStruckAndSparesOneWhoDiedMeanwhile)
{
    const int count = CallPet({"arrow"}).arrow.skill->count;
    Dummy& nearest = DummyAt({1, 0});
    Dummy& struck = DummyAt({-2, 0});
    // The hero strikes the one farther off, and the arrow must follow him instead of going for the
    // nearest.
    hero.ArangeAttack({{-2, 0}, {1, 1}}, 1, "xcut");
    Attack(count);
    RunSeconds(1);
    EXPECT_EQ(HitsOf(struck, "arrow 1"), 1);

    Attack(count);
    // The hp drops to 0 while the arrow flies and is back before it could land. It must still not
    // strike, nor turn to the other dummy.
    nearest.currentHp = 0;
    RunSeconds(0.05);
    nearest.currentHp = 100;
    RunSeconds(1);
    EXPECT_THAT(nearest.hits, IsEmpty());
    EXPECT_EQ(HitsOf(struck, "arrow 1"), 1);
}

TEST_F(PetTest, ItsShotsHitUnseenWhileTheirOptionIsOff)
{
    PrefsUtil::Set(PrefsKey::PetEffectVisible, 0);
    const int count = CallPet({"arrow", "laser", "missile"}).missile.skill->count;
    Dummy& dummy = DummyAt({-2, 0});
    Attack(count);
    RunSeconds(0.1);
    // The effects may exist but must be fully transparent. Hidden or not, all ten missiles have to
    // land.
    for (const Particles* effect : world.Get<Scene>().Root().FindAll<Particles>(Search::ActiveOnly))
        EXPECT_FALSE(effect->Owner().name.starts_with("VFXPet") && effect->Owner().opacity > 0) << effect->Owner().name;
    RunSeconds(3);
    EXPECT_EQ(HitsOf(dummy, "missile 1"), 10);
}

TEST_F(PetTest, VanishesWithItsHeroAndLeavesNoShotBehind)
{
    Pet& pet = CallPet({"arrow", "laser", "missile"});
    Dummy& dummy = DummyAt({-2, 0});
    Attack(pet.missile.skill->count);
    RunSeconds(0.1);
    // Drops what had landed before the pet left, so anything recorded from here on comes from a
    // shot that should have vanished.
    dummy.hits.clear();
    pet.ShowPet(false);
    RunSeconds(3);
    EXPECT_THAT(dummy.hits, IsEmpty());
    for (const Particles* effect : world.Get<Scene>().Root().FindAll<Particles>(Search::ActiveOnly))
        EXPECT_FALSE(effect->Owner().name.starts_with("VFXPet")) << effect->Owner().name;

    // The pet goes with the hero's object, and the manager must then no longer point to it.
    hero.Owner().Destroy();
    RunSeconds(0.1);
    EXPECT_FALSE(GameManager::Instance()->pet);
}

} // namespace
