/*
 * Checks battle monsters one rule at a time: what a hit takes, how a monster chases, returns, is
 * stunned, pulled or carried, and how its bar and shadow are placed. MonsterTest sets up an arena,
 * a hero at the origin and the real tables; Spawn places monsters, SkillArea lays a skill's
 * trigger, and LossTo strikes and returns the health lost. Time moves only when a test runs
 * seconds or frames, so whatever is measured between two such calls happens in one moment.
 */
#include "engine/asset/assets.h"
#include "engine/draw/camera.h"
#include "engine/scene/scene.h"
#include "engine/widget/graphic.h"
#include "game/battle/damage_manager.h"
#include "game/battle/monster.h"
#include "game/battle/monster_places.h"
#include "game/battle/player.h"
#include "game/core/pooly_manager.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "tests/support/real_tables.h"
#include "tests/support/test_world.h"

using namespace game;

namespace {

struct Field : Arena {
    void OnMonsterDied(Monster&) override { ++deaths; }

    int deaths = 0;
};

/// A hero who stands still at the origin, and whose every hit deals 100.
struct MonsterTest : WorldTest {
    MonsterTest()
    {
        UseRealTables();
        Make(R"({"WalkArea": {"outline": [[-20, -20], [20, -20], [20, 20], [-20, 20]]}})");
        MonsterPlaces::Instance()->onMap = {.area = Box::Around({-10, 0}, {2, 2})};
        DataManager::Attr().combineAtk = 100;
        DataManager::Attr().hitRate = 1;
        for (const TableData::SkillInfo& skill : TableManager::Instance()->skillInfoData.Rows())
            DataManager::Instance()->skillList.Add({.code = skill.code});
    }

    // The row in traits.info is always replaced by row 1 of the monster table, so a test that
    // needs a row of its own calls Setup itself. Health that is not given becomes 1e6, enough to
    // outlive many hits of 100.
    Monster& Spawn(Vec2 position, MonsterTraits traits = {}, std::string_view kind = "ExtraMonster001")
    {
        traits.info = *TableManager::Instance()->monsterInfoData.GetMonsterInfo(1);
        traits.hp = traits.hp > 0 ? traits.hp : 1e6;
        Monster& monster = *Instantiate(kind).Get<Monster>();
        monster.Owner().position = position;
        monster.Setup(traits);
        return monster;
    }

    Object& SkillArea(std::string_view tag, Vec2 position)
    {
        Object& area = Make(R"({"Collider": {"size": [3, 3], "isTrigger": true}})");
        area.tag = tag;
        area.position = position;
        return area;
    }

    static double LossTo(Monster& monster, std::string_view skillCode = SkillCode::BaseAttack)
    {
        const double before = monster.currentHp;
        monster.Damage(skillCode, 1, false);
        return std::round(before - monster.currentHp);
    }

    static const TableData::SkillInfo& Skill(std::string_view code)
    {
        return *TableManager::Instance()->skillInfoData.GetSkillData(code);
    }

    // Member initialisers run before the constructor's body and in this order: the arena exists
    // before the hero is made, and both exist before the tables and attributes are set.
    Field& field = Object::Create("Field").Add<Field>();
    Player& hero = *Instantiate("Player").Get<Player>();
};

TEST_F(MonsterTest, DungeonsChangeWhatAHitShowsAndTakes)
{
    // damage is what the hit shows, loss what it takes from the health. They differ only where
    // isHitTypeDungeon is set: there a shown 100 costs 1, and so does the 0 shown under
    // isForceTimeBoss.
    const struct {
        HitRules rules;
        std::string_view skillCode;
        double damage, loss;
    } cases[] = {
        {{.isBasicAttackBanTypeDungeon = true}, SkillCode::BaseAttack, 1, 1},
        {{.isBasicAttackBanTypeDungeon = true}, SkillCode::XCut, 100, 100},
        {{.isSkillBanTypeDungeon = true}, SkillCode::BaseAttack, 100, 100},
        {{.isSkillBanTypeDungeon = true}, SkillCode::XCut, 1, 1},
        {{.isHitTypeDungeon = true}, SkillCode::XCut, 100, 1},
        {{.isForceTimeBoss = true}, SkillCode::XCut, 0, 0},
        {{.isForceTimeBoss = true, .isHitTypeDungeon = true}, SkillCode::XCut, 0, 1},
    };
    for (const auto& [rules, skillCode, damage, loss] : cases) {
        const MonsterHit hit = RollMonsterHit(LocalStriker(), {skillCode}, {.rules = rules}).value();
        EXPECT_EQ(std::pair(hit.damage, hit.loss), std::pair(damage, loss)) << skillCode;
    }
}

TEST_F(MonsterTest, EvasionIsWeighedAgainstTheHitRate)
{
    const auto hitsOfAThousand = [](float evasion) {
        int hits = 0;
        for (int roll = 0; roll < 1000; ++roll)
            hits += RollMonsterHit(LocalStriker(), {SkillCode::BaseAttack}, {evasion}).has_value();
        return hits;
    };
    EXPECT_EQ(hitsOfAThousand(0), 1000);
    // With a hitRate of 1 and an evasion of 3 the expected share is 1 / (1 + 3), or 250 of 1000.
    // Such a count spreads by about 14, so a margin of 50 seldom fails by chance.
    EXPECT_NEAR(hitsOfAThousand(3), 250, 50);
    DataManager::Attr().hitRate = 0;
    EXPECT_EQ(hitsOfAThousand(0), 0);
}

TEST_F(MonsterTest, NumbersHaveUnitsFromNineDigitsOn)
{
    // Fractions are cut, not rounded. From 1e8 on, only the two largest units are shown and the
    // rest is dropped: 123,456,789 gives 1억2345만 and loses its last 6789.
    for (const auto& [damage, text] : {std::pair{0.0, "0"},
                                       {99'999'999.9, "99999999"},
                                       {1e8, "1억0만"},
                                       {123'456'789, "1억2345만"},
                                       {1'234'567'890'123, "1조2345억"},
                                       {std::numeric_limits<double>::infinity(), "∞"}})
        EXPECT_EQ(GetDamageText(damage), text);
}

TEST_F(MonsterTest, ChasesWhenHitThenGivesUpAndGoesHome)
{
    Monster& monster = Spawn({8, 0});
    monster.escapeTime = 3;
    LossTo(monster);
    RunSeconds(2);
    LossTo(monster);
    RunSeconds(2.4);
    EXPECT_EQ(monster.actionState, ActionState::Tracking);
    // 4.4 seconds of chase at one unit a second lead from 8 to 3.6.
    EXPECT_NEAR(monster.Position().x, 3.6, 0.1);

    RunSeconds(0.2);
    EXPECT_EQ(monster.actionState, ActionState::Return);
    ASSERT_TRUE(RunUntil([&] { return monster.actionState == ActionState::Idle; }, 6));
    EXPECT_NEAR(monster.Position().x, 8, 0.11);
}

TEST_F(MonsterTest, JoinsTheChaseForAsLongAsTheHeroDrawsAll)
{
    Monster& monster = Spawn({8, 0});
    // isDontTracking outweighs the hero's isAggro: the mimic stays idle while the other monster
    // walks from 8 to about 2.
    Monster& mimic = Spawn({8, 0}, {.isDontTracking = true});
    hero.buffs.isAggro = true;
    RunSeconds(6);
    EXPECT_EQ(monster.actionState, ActionState::Tracking);
    EXPECT_NEAR(monster.Position().x, 2, 0.3);
    EXPECT_EQ(mimic.actionState, ActionState::Idle);

    hero.buffs.isAggro = false;
    RunSeconds(0.1);
    EXPECT_EQ(monster.actionState, ActionState::Return);
    hero.buffs.isAggro = true;
    RunSeconds(0.1);
    EXPECT_EQ(monster.actionState, ActionState::Tracking);
}

TEST_F(MonsterTest, AStunStartsOverAndDoesNotOutlastItsDeath)
{
    Monster& monster = Spawn({8, 0});
    LossTo(monster, SkillCode::Lightning);
    RunSeconds(2);
    LossTo(monster, SkillCode::Lightning);
    // Now 4.9 seconds have passed since the first stun and 2.9 since the second. The monster has
    // not moved, and Boom still adds skillValue2, its extra against the stunned.
    RunSeconds(2.9);
    EXPECT_EQ(monster.Position().x, 8);
    EXPECT_EQ(LossTo(monster, SkillCode::Boom), 100 + Skill(SkillCode::Boom).skillValue2);

    // With 1 health left the stunning hit is itself the deadly one, and the hit after it must not
    // count a second death. Boom's plain 100 after Revive shows that the stun did not come back
    // with the monster.
    monster.currentHp = 1;
    LossTo(monster, SkillCode::Lightning);
    LossTo(monster);
    EXPECT_EQ(field.deaths, 1);
    monster.Revive({8, 0});
    EXPECT_EQ(LossTo(monster, SkillCode::Boom), 100);
}

TEST_F(MonsterTest, OnlyTheLungesMarkIsRenewedByASecondHit)
{
    for (const std::string_view code : {SkillCode::Draclaw, SkillCode::XLunge}) {
        Monster& monster = Spawn({8, 0});
        const double marked = 100 + Skill(code).skillValue2;
        EXPECT_EQ(LossTo(monster, code), marked);
        RunSeconds(1);
        LossTo(monster, code);
        EXPECT_EQ(LossTo(monster), marked);
        // After this, keepSkillTime + 0.5 has passed since the first hit but only keepSkillTime -
        // 0.5 since the second. A mark that the second hit renewed still adds skillValue2; one
        // that it left alone has run out.
        RunSeconds(Skill(code).keepSkillTime - 0.5);
        EXPECT_EQ(LossTo(monster), code == SkillCode::XLunge ? marked : 100);
    }
}

TEST_F(MonsterTest, AHitCountsWhoStrikesHowAndWhom)
{
    // These act on the base of 100: a clone deals 0.3 of it, which is 30; speed makes it 300 and
    // sword_bless 200; bossAddDmg is a percentage on top, so 100 + 400 = 500.
    DataManager::Attr().skillDamageDict = {{"shadow_alter", 0.3}, {"speed", 3}, {"sword_bless", 2}};
    DataManager::Attr().bossAddDmg = 400;
    const struct {
        FighterBuffs buffs;
        MonsterTraits traits;
        bool isByClone;
        double loss;
    } cases[] = {
        {.isByClone = true, .loss = 30},
        {.buffs = {.isActiveAtkSpeedUp = true}, .loss = 300},
        {.buffs = {.isAtkBuff = true}, .loss = 200},
        {.traits = {.isDungeonBoss = true}, .loss = 500},
        {.traits = {.evasion = 1e9f}, .loss = 0},
    };
    for (const auto& [buffs, traits, isByClone, loss] : cases) {
        hero.buffs = buffs;
        Monster& monster = Spawn({1, 0}, traits);
        monster.Damage(SkillCode::BaseAttack, 1, isByClone);
        EXPECT_NEAR(monster.maxHp - monster.currentHp, loss, 0.1);
    }
}

TEST_F(MonsterTest, AGrownLungeAlwaysStuns)
{
    DataManager::Instance()->skillList.Find(SkillCode::Lunge)->level = 100;
    Monster& monster = Spawn({1, 0});
    monster.Damage(SkillCode::Lunge, 1, false);
    EXPECT_TRUE(monster.isShock);
}

TEST_F(MonsterTest, ABossComesWithoutBeingHit)
{
    const Monster& boss = Spawn({5, 0}, {}, "BossMonster001");
    RunSeconds(6.5);
    // The hero stands at the origin, so the boss's x is its distance: it comes unprovoked and
    // halts at trackingRange.
    EXPECT_NEAR(boss.Position().x, boss.trackingRange, 0.1);
}

TEST_F(MonsterTest, ALungeThatKillsIsSoonReadyAgain)
{
    hero.skillBook.SetSkillCoolTime(SkillCode::XLunge, 12);
    // The order matters: a kill by XCut must leave the 12 seconds alone, which could no longer be
    // seen once a kill by XLunge has cut them to 0.2.
    for (const auto& [skillCode, left] : {std::pair{SkillCode::XCut, 12.0}, {SkillCode::XLunge, 0.2}}) {
        Spawn({1, 0}, {.hp = 1}).Damage(skillCode, 1, false);
        EXPECT_EQ(hero.skillBook.SkillCoolTime(SkillCode::XLunge), left);
    }
}

TEST_F(MonsterTest, ATornadoCarriesOnlySoManyAndGetsBackOnlyTheirPlaces)
{
    const int places = Skill(SkillCode::Tornado).skillTarget;
    std::vector<Monster*> monsters;
    for (int index = 0; index < places + 2; ++index)
        monsters.push_back(&Spawn({8, 0}));
    Object& tornado = SkillArea(SkillCode::Tornado, {8, 0.5f});
    RunSeconds(0.3);
    EXPECT_EQ(field.tornadoCount, places);
    EXPECT_EQ(monsters.back()->currentHp, 1e6 - 200) << "one that is not carried is hurt all the same";

    // The last one spawned found no place, so its leaving frees none; the first holds one, so its
    // leaving lowers the count. Ending the tornado then releases the remaining ones at once.
    monsters.back()->Owner().SetActive(false);
    EXPECT_EQ(field.tornadoCount, places);
    monsters.front()->Owner().SetActive(false);
    EXPECT_EQ(field.tornadoCount, places - 1);

    tornado.SetActive(false);
    EXPECT_EQ(field.tornadoCount, 0);
    EXPECT_EQ(monsters[1]->actionState, ActionState::Tracking);
}

TEST_F(MonsterTest, FrostHurtsAndMarksUntilItIsLeft)
{
    DataManager::Instance()->skillList.Find(SkillCode::Linoleum)->level = 10;
    const TableData::SkillInfo& skill = Skill(SkillCode::Linoleum);
    Monster& monster = Spawn({8, 0}, {.navigates = false});
    Object& frost = SkillArea(SkillCode::Linoleum, {8, 0});
    RunSeconds(skill.skillValue3 + 0.1);
    EXPECT_EQ(monster.currentHp, 1e6 - 100);
    EXPECT_EQ(LossTo(monster), 100 + skill.skillLevelValue2 * 10);

    // The mark ends with the frost itself: no frame runs between this and the next hit, which is
    // back to 100 without the level's extra.
    frost.SetActive(false);
    EXPECT_EQ(LossTo(monster), 100);
}

TEST_F(MonsterTest, ABossDoesNotDieWhileTheHeroIsHeldStill)
{
    Monster& boss = Spawn({8, 0}, {.hp = 50}, "BossMonster001");
    hero.isRealignTime = true;
    LossTo(boss);
    EXPECT_EQ(field.deaths, 0);
    hero.isRealignTime = false;
    LossTo(boss);
    EXPECT_EQ(field.deaths, 1);
}

TEST_F(MonsterTest, AChainPullsFastThenSlowerAndSoonLetsGo)
{
    Monster& far = Spawn({8, 0});
    Monster& near = Spawn({-2, 0});
    LossTo(far, SkillCode::Chain);
    LossTo(near, SkillCode::Chain);
    RunSeconds(0.3);
    EXPECT_NEAR(near.Position().x, -2 + 3 * 0.3, 0.1);
    RunSeconds(1.3);
    // 1.6 seconds have passed: 0.6 of pull at 6.5 units a second, then 1 of ordinary chase at one
    // unit a second, so 8 - 3.9 - 1 = 3.1.
    EXPECT_NEAR(far.Position().x, 8 - 6.5 * 0.6 - 1, 0.15);
}

TEST_F(MonsterTest, TheBarIsOfOneSizeWhateverTheZoom)
{
    Monster& monster = Spawn({});
    Object& bar = *monster.Owner().FindNamed("HpBar");
    Camera& camera = *Make(R"({"Camera": {}})").Get<Camera>();
    for (const float zoom : {1.7f, 2.7f, 3.7f}) {
        camera.orthographicSize = zoom;
        RunFrames(1);
        // The bar is measured right after the hit, with no frame between, so it must fit the
        // current zoom by the time the hit returns.
        LossTo(monster);
        const Affine toCanvas = bar.WorldTransform();
        const float width = bar.Find<Gauge>()->Area().Bounds().Size().x / PixelsPerUnit;
        EXPECT_NEAR(Distance(camera.WorldToCanvas(toCanvas * Vec2{}), camera.WorldToCanvas(toCanvas * Vec2{width, 0})),
                    80, 0.1);
    }
}

TEST_F(MonsterTest, APanelThatHasLeftTheScreenStaysHiddenUntilItIsShownAgain)
{
    const Camera& camera = *Make(R"({"Camera": {}})").Get<Camera>();
    Object& fighter = Make(R"({"children": [{"name": "Badge", "Canvas": {"inWorld": true}, "HudScreenSpacePanel": {},
        "children": [{"Rect": ["center", 80, 20], "Panel": {}}]}]})");
    Object& badge = *fighter.FindNamed("Badge");
    const float edge = camera.View().max.x;
    // The rows are steps of one walk. At edge + 0.1 the panel, 80 wide about its centre, still
    // reaches into view; at edge + 10 it is gone and gets hidden, and coming back to 0 does not
    // show it again.
    for (const auto& [x, isSeen] : {std::pair{0.0f, true}, {edge + 0.1f, true}, {edge + 10, false}, {0.0f, false}}) {
        fighter.position.x = x;
        RunFrames(1);
        EXPECT_EQ(badge.IsActive(), isSeen) << x;
    }
    badge.Get<HudScreenSpacePanel>()->Show();
    RunFrames(1);
    EXPECT_TRUE(badge.IsActive());
}

TEST_F(MonsterTest, ItsRowLaysItsShadowAndItsTemplateSaysWhereItBursts)
{
    constexpr std::string_view Slime = R"({"use": "ExtraMonster001", "children": [
        {"name": "Shadow", "position": [0, 0.1], "scale": [2, 1]}, {"name": "DieHUDPoint", "position": [0, 0.5]}]})";
    PoolyManager::Instance()->Spawn(PoolType::VFX, PoolInfo{Load<Template>("VFXDie01")});
    for (const bool isBoss : {false, true}) {
        Object& object = Make(Slime);
        Monster& monster = *object.Get<Monster>();
        monster.isBoss = isBoss;
        monster.Setup({.hp = 1});
        const Object& shadow = *object.FindNamed("Shadow");
        EXPECT_EQ(shadow.scale, (Vec2{2, 1})) << "a row of zeros leaves it as it is";

        monster.Setup({.info = {.shadow_scale_x = 0.2f, .shadow_scale_y = 0.1f, .shadow_x = 0.3f}, .hp = 1});
        EXPECT_EQ(shadow.scale, (Vec2{0.2f, 0.1f}));
        LossTo(monster);
        Object& burst = *Service<Scene>().Root().FindNamed("VFXDie01");
        // A boss bursts where the row puts its shadow, shadow_x = 0.3 and shadow_y left at 0;
        // another monster bursts at the template's DieHUDPoint.
        EXPECT_EQ(burst.WorldPosition(), isBoss ? (Vec2{0.3f, 0}) : (Vec2{0, 0.5f}));
        // Gives the burst back so that the boss's round does not find this one by its name.
        Pool::Despawn(burst);
    }
}

TEST_F(MonsterTest, TheBarsOffsetCountsTwice)
{
    Monster& monster = Spawn({8, 0});
    // Setup is called again because Spawn overwrites info with row 1. The bar ends at twice the
    // row's offset: 2 * 0.5 and 2 * 1.
    monster.Setup({.info = {.hp_x = 0.5f, .hp_y = 1}});
    EXPECT_EQ(monster.Owner().FindNamed("HpBar")->position, (Vec2{1, 2}));
}

} // namespace
