/*
 * Plays two clients of the game against each other and checks what each of them shows. The
 * fixtures bring Ann into the town, and for most tests Bob after her; one client at a time is
 * taken up, and the singletons and the scene then belong to that one. Ann acts through Cast,
 * Attack or a raw call sent by Lie, time is run on, and the test looks at her avatar or at the
 * copy of it in Bob's scene. Damage is meant to be counted at the owner's, while looks, buffs and
 * names have to reach the viewer. The last test needs no client and checks how speech is broken
 * into lines.
 */
#include "engine/motion/agent.h"
#include "engine/motion/collider.h"
#include "engine/scene/scene.h"
#include "game/avatar/network_player.h"
#include "game/avatar/speech_bubble.h"
#include "game/battle/hitable_object.h"
#include "game/battle/room_objects.h"
#include "game/core/game_manager.h"
#include "game/core/pooly_manager.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/skills/buffs.h"
#include "game/skills/pet.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"
#include "tests/support/dummy.h"

#include <set>

using namespace game;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Ann in the town, without her pet.
struct Avatar : DrivenTest {
    Avatar() : DrivenTest(game::Boot)
    {
        // The avatar exists only once the scene has been entered, so the pointer is fetched after
        // Enter. It stays Ann's when another client is taken up later, unlike a fresh call of
        // Own().
        Enter("Ann");
        ann = NetworkPlayer::Own();
        ann->Owner().Get<PetKeeper>()->RemovePet();
    }

    void Enter(const std::string& name)
    {
        // Ann and Bob start from the same saved player, so a difference between the two has to be
        // made by the test itself.
        Play({"client " + name, "language English", "player tests/players/veteran.json", "go TownScene"});
        // ASSERT returns from the function it stands in, which a constructor does not allow; the
        // fixtures' constructors therefore call this method.
        ASSERT_TRUE(RunUntil([] { return NetworkPlayer::Own() && NetworkPlayer::Own()->IsInitSetting(); }, 20));
    }

    void TakeUp(const std::string& name)
    {
        Driver::TakeUp(name);
        Game();
    }

    // Puts the skill into slot 1 as the sole one owned, clears its cooldown so that it can be cast
    // again at once, and then presses that same slot. Ann's client is left taken up, so a test
    // that wants to look at Bob's next must take his up first.
    void Cast(const std::string& code)
    {
        TakeUp("Ann");
        OwnedList<GameData::Skill> owned;
        owned.Add({.code = code, .slot1 = 1});
        ann->skillBook.Bind(owned, TableManager::Instance()->skillInfoData, 0);
        ann->skillBook.SetSkillCoolTime(code, 0);
        ann->StartLongTouchAutomaticActiveSkill(1);
    }

    // Searches the scene of the client that is taken up at the moment of the call. The same
    // expression thus yields Ann's target or Bob's, two separate objects.
    static HitableObject& PracticeTarget() { return *Service<Scene>().Root().Find<HitableObject>(); }

    // The offset is mirrored with the figure, so the dummy stands on the same side of her
    // whichever way she faces. It needs the monster layer and a collider set up before it is of
    // use as a target.
    Dummy& DummyBesideAnn()
    {
        Object& object = Object::Create("Dummy");
        object.layer = Layer("monster");
        object.position = ann->Position() + ann->figure->Mirrored({-0.5f, 0});
        object.Add<Collider>();
        Dummy& dummy = object.Add<Dummy>();
        dummy.currentHp = dummy.maxHp = 1;
        return dummy;
    }

    NetworkPlayer* ann = nullptr;
};

/// Bob has come after her, and stands by.
struct TwoAvatars : Avatar {
    TwoAvatars()
    {
        Enter("Bob");
        // Bob's client is the one in hand after Enter, so this finds his copy of Ann by her actor
        // number, and the target below is his as well. Hits counted here are those dealt in Bob's
        // scene.
        copy = NetworkPlayer::OfActor(ann->ActorNumber());
        PracticeTarget().onDamaged.Listen(*copy, [this](std::string_view, const Hit&) { ++hitsAtBobs; });
    }

    /// Ann stands beside the practice target, with a pet that has learnt these.
    void CallPet(const std::set<std::string>& opened)
    {
        TakeUp("Ann");
        ann->PlaceAt(PracticeTarget().Position() + Vec2{0.7f, 0});
        for (GameData::PetSkill& skill : DataManager::Instance()->petSkillList)
            skill.use = opened.contains(skill.code);
        Publish(List::PetSkill);
        RunSeconds(1);
        TakeUp("Ann");
    }

    // Raises the event of an attack without a swing, which is what the pet's skills count. As many
    // calls as a skill's count make it due.
    void Attack(int times)
    {
        while (times-- > 0)
            ann->onAttacked();
    }

    /// Ann's client says whatever it likes.
    void Lie(std::string_view call, const auto&... arguments)
    {
        TakeUp("Ann");
        ann->Owner().Get<RoomView>()->Send(call, To::Others, 0, {ToMessagePack(arguments)...});
    }

    /// Those of skills that are out of their pool on that client. The auras of hits are rolled, and so left out.
    std::multiset<std::string> EffectsAt(const std::string& name)
    {
        TakeUp(name);
        std::multiset<std::string> names;
        for (const Particles* effect : Service<Scene>().Root().FindAll<Particles>(Search::ActiveOnly))
            if (const Object* parent = effect->Owner().Parent();
                parent && (parent->name == "SkillEffects" || parent->Get<NetworkPlayer>()))
                names.insert(effect->Owner().name);
        return names;
    }

    std::string ShownName() const { return copy->figure->ShownName().ToString(); }

    NetworkPlayer* copy = nullptr; ///< Of Ann, at Bob's.
    int hitsAtBobs = 0;
};

TEST_F(TwoAvatars, EverySkillLooksAlikeOnBothClientsAndStrikesOnlyOnItsOwners)
{
    TakeUp("Ann");
    int hitsAtAnns = 0;
    PracticeTarget().onDamaged.Listen(*ann, [&](std::string_view, const Hit&) { ++hitsAtAnns; });
    // These codes may not hurt the target; any other skill in the table must hit it at least once.
    // A new skill that does no damage has to be added here.
    const std::set<std::string> neverHit{"move", "sword_bless", "speed", "shadow_alter"};

    for (const TableData::SkillInfo& skill : TableManager::Instance()->skillInfoData.Rows()) {
        SCOPED_TRACE(skill.code);
        TakeUp("Ann");
        // Skills such as a dash or a lunge move her, so each round starts from the same place. The
        // second that follows lets the copy catch up before the cast.
        ann->PlaceAt(PracticeTarget().Position() + Vec2{0.7f, 0});
        RunSeconds(1);

        hitsAtAnns = 0;
        Cast(skill.code);
        std::map<std::string, std::set<std::string>> seen;
        bool copyDashed = false;
        // Samples for 4.5 seconds in steps of a tenth and gathers the names. A single look would
        // miss short effects, and the two clients need not show one at the same instant.
        for (int tenth = 0; tenth < 45; ++tenth) {
            RunSeconds(0.1);
            for (const std::string name : {"Ann", "Bob"})
                seen[name].merge(EffectsAt(name));
            copyDashed |= copy->Owner().FindNamed("Dash")->Get<Particles>()->IsPlaying();
        }
        EXPECT_EQ(seen["Bob"], seen["Ann"]);
        EXPECT_EQ(copyDashed, skill.code == "move");
        // The dash is the one skill without a pooled effect: it shows in the avatar's own
        // particles, which the line above checks instead.
        EXPECT_EQ(seen["Bob"].empty(), skill.code == "move");
        EXPECT_EQ(seen["Ann"].contains("VFXLightning"), skill.code == SkillCode::Lightning);
        EXPECT_EQ(hitsAtAnns == 0, neverHit.contains(skill.code));
        EXPECT_LT(Distance(copy->Position(), ann->Position()), 0.06f);
        EXPECT_EQ(copy->figure->IsFlipped(), ann->figure->IsFlipped());
        EXPECT_EQ(copy->figure->Playing(), HeroAnimation::Idle);

        // Bob's client was the last one sampled, so the buff is ended on his copy here and on Ann
        // herself below. Otherwise it would run on into the next skill of the table.
        copy->CancelContinueBuffSkill();
        TakeUp("Ann");
        EXPECT_EQ(ann->actionState, ActionState::Idle) << "the skill has let her go";
        ann->LongTouchAutomaticAttack();
        EXPECT_EQ(ann->actionState, ActionState::Attack);
        ann->CancelContinueBuffSkill();
    }
    EXPECT_EQ(hitsAtBobs, 0);
}

TEST_F(TwoAvatars, APetsShotsAreSeenByAllAndStrikeOnlyOnItsOwners)
{
    CallPet({"arrow", "laser", "missile"});
    std::set<std::string, std::less<>> struckBy;
    PracticeTarget().onDamaged.Listen(*ann, [&](std::string_view code, const Hit&) { struckBy.emplace(code); });
    // The missile's count is enough for the other two skills to come due as well, as the three
    // codes expected below show.
    Attack(GameManager::Instance()->pet->missile.skill->count);
    std::map<std::string, std::set<std::string>> seen;
    for (int tenth = 0; tenth < 30; ++tenth) {
        RunSeconds(0.1);
        for (const std::string name : {"Ann", "Bob"})
            seen[name].merge(EffectsAt(name));
    }
    EXPECT_THAT(seen["Ann"], ElementsAre("VFXPetArrow", "VFXPetFire", "VFXPetLaser", "VFXPetMissile"));
    EXPECT_EQ(seen["Bob"], seen["Ann"]);
    EXPECT_THAT(struckBy, ElementsAre("arrow", "laser", "missile"));
    EXPECT_EQ(hitsAtBobs, 0);
}

TEST_F(TwoAvatars, APetsHitOnThePracticeTargetIsMarkedOnceForAll)
{
    // The laser alone is switched on, so one mark is due. Two would be out if a client drew its
    // own mark and also the one it was told of.
    CallPet({"laser"});
    Attack(GameManager::Instance()->pet->laser.skill->count);
    RunSeconds(0.2);
    for (const char* name : {"Ann", "Bob"}) {
        TakeUp(name);
        EXPECT_EQ(PoolyManager::Instance()->GetPool(PoolType::VFX)->CountOut("VFXPetSwordAura"), 1) << name;
    }
}

TEST_F(TwoAvatars, ATornadoFliesTheSameWayOverASlowLine)
{
    // The delay makes Bob's client learn of the cast late, while Ann holds the stick straight up.
    // Both tornadoes are measured against Ann's real position: hardly any way sideways, but more
    // than 0.3 up.
    Play({"lag 0.3", "client Ann", "stick 0 1"});
    Cast("tornado");
    RunSeconds(1);
    for (const char* name : {"Ann", "Bob"}) {
        TakeUp(name);
        const Object* tornado = Service<Scene>().Root().FindNamed("SkillTornado");
        ASSERT_TRUE(tornado) << name;
        EXPECT_NEAR(tornado->position.x, ann->Position().x, 0.1) << name;
        EXPECT_GT(tornado->position.y, ann->Position().y + 0.3) << name;
    }
}

TEST_F(TwoAvatars, BuffsBelongToOneAvatarAndASecondCastLastsAnew)
{
    const double lasts = TableManager::Instance()->skillInfoData.GetSkillData("shadow_alter")->keepSkillTime;
    Cast("shadow_alter");
    // The second cast comes two seconds before the first would end. Four seconds after it the
    // first would have been over for two, so a buff still there has been renewed. The final wait
    // reaches lasts + 1 seconds after the second cast, when it must be gone.
    RunSeconds(lasts - 2);
    Cast("shadow_alter");
    TakeUp("Bob");
    RunSeconds(1);
    // Ends Bob's own buffs on his client, which must leave those of the copy beside him alone.
    NetworkPlayer::Own()->CancelContinueBuffSkill();
    RunSeconds(3);
    EXPECT_TRUE(copy->buffs.isShadowAlter);
    EXPECT_FALSE(NetworkPlayer::Own()->buffs.isShadowAlter);
    RunSeconds(lasts - 3);
    EXPECT_FALSE(copy->buffs.isShadowAlter);
}

TEST_F(TwoAvatars, HasteAndDebuffsReachTheCopy)
{
    const std::string name = ShownName();
    const float usual = copy->AttackSpeed();
    Cast("speed");
    RunSeconds(0.3);
    EXPECT_GT(copy->AttackSpeed(), usual);

    // The copy still has its haste here, yet its attack speed must come down to exactly 1.
    StartDebuff(BuffCode::Jamming);
    StartDebuff(BuffCode::ElectricShock);
    RunSeconds(0.3);
    const std::string ailments = ann->figure->ShownName().ToString();
    EXPECT_EQ(copy->AttackSpeed(), 1);
    EXPECT_TRUE(copy->isShock);

    ClearAllMutationDeBuff();
    RunSeconds(0.3);
    EXPECT_FALSE(copy->isShock);
    // Shows that the name had really changed while she was ailing; without this, the comparison
    // below would also hold if ailments never touched it.
    EXPECT_NE(ailments, name);
    EXPECT_EQ(ShownName(), name);
}

TEST_F(TwoAvatars, TheGlowIsItsOwnersButTheViewerMaySwitchItOff)
{
    // Waits first, since a change needs a moment to travel, then looks for the glow by its path
    // below the copy, so that Bob's own glow does not count.
    const auto glows = [this] {
        RunSeconds(0.3);
        return std::ranges::any_of(copy->Owner().FindAll<Particles>(Search::ActiveOnly), [](const Particles* one) {
            return one->Owner().Path().find("VFXForce") != std::string::npos;
        });
    };
    EXPECT_TRUE(glows());
    // Ends with the setting switched on, so that the glow missing at the end can be put down to
    // Ann's loss of it alone.
    for (const int setting : {0, 1}) {
        PrefsUtil::Set(PrefsKey::ForceEffect, setting);
        Publish(Register::OroraRefresh);
        EXPECT_EQ(glows(), setting == 1);
    }

    TakeUp("Ann");
    for (GameData::Orora& orora : DataManager::Instance()->ororaList)
        orora.own = false;
    Publish(Register::OroraRefresh);
    EXPECT_FALSE(glows());
}

TEST_F(TwoAvatars, TheFireClonesWearWhatTheirCasterWears)
{
    // Bob's client is in hand, so it is the viewer who loses his hats. Clones dressed from his
    // data rather than from the copy would then differ from Ann.
    for (GameData::Gear& hat : DataManager::Instance()->hatList)
        hat.own = false;
    Cast("firebeam");
    TakeUp("Bob");
    RunSeconds(1);
    const Object* clone = Service<Scene>().Root().FindNamed("LeftClone");
    ASSERT_TRUE(clone);
    EXPECT_EQ(clone->Get<Skeleton>()->Skins(), copy->figure->Skins());
}

TEST_F(TwoAvatars, HitsOnThePracticeTargetAreSeenByAll)
{
    TakeUp("Ann");
    PracticeTarget().Damage(SkillCode::Lightning, 1, false);
    TakeUp("Bob");
    const auto showsAura = [] {
        const std::vector<Particles*> shown = Service<Scene>().Root().FindAll<Particles>(Search::ActiveOnly);
        // Which aura a hit gets is rolled, so the ending of the name is all that can be relied on.
        return std::ranges::any_of(shown, [](const Particles* one) { return one->Owner().name.ends_with("Aura"); });
    };
    EXPECT_TRUE(RunUntil(showsAura, 1));
    EXPECT_TRUE(PracticeTarget().isShock);
}

TEST_F(TwoAvatars, OfSeveralTargetsTheFirstThatIsStillThereIsShownStruck)
{
    constexpr int Gone = 999'999;
    // The first id belongs to nothing in the scene and has to be passed over rather than end the
    // search.
    Lie("RPC_TargetSkillEffect", std::string("soulsword"), std::vector{Gone, PracticeTarget().viewId});
    RunSeconds(0.3);
    EXPECT_THAT(EffectsAt("Bob"), Contains("VFXSoulSwordEnd"));
}

TEST_F(TwoAvatars, ALiarDoesNoHarm)
{
    using namespace std::string_literals;
    constexpr int Huge = std::numeric_limits<int>::max();
    const Vec2 far{3e38f, -3e38f};
    const Vec2 spot = copy->Position();
    const std::vector<int> none;

    // The first batch holds calls that must leave no trace: counts out of range, codes without a
    // skill to show, a number in place of a string, empty or unknown targets and enormous
    // positions.
    for (const int count : {-1, 3, Huge})
        Lie("BaseAttack", count, std::optional(far), none, true);
    for (const std::string& code : {""s, "move"s, "base_atk"s, "../xcut"s}) {
        Lie("RPC_Skill", code);
        Lie("RPC_TargetSkillEffect", code, std::vector{-1});
        Lie("RPC_PetSkill", code);
    }
    Lie("RPC_Skill", 7);
    Lie("RPC_TargetSkillEffect", "soulsword"s, none);
    Lie("RPC_TargetSkillEffect", "big_sword"s, std::vector{Huge});
    for (const int number : {-1, Huge}) {
        Lie("RPC_DamageEffect", "xcut"s, number, 1, 1, -1, spot);
        Lie("RPC_DamageEffect", "xcut"s, 1, number, 1, -1, spot);
        Lie("RPC_DamageEffect", "xcut"s, 1, 1, number, -1, spot);
    }
    Lie("RPC_DamageEffect", "arrow"s, 1, 99'999'999, 300, -1, far);
    Lie("SetParentActiveForceSkin", "o_item99999999999"s, "baseAddAtk"s);
    Lie("SetOtherPlayer", "<color=red>\n" + std::string(300, 'W'), "costume_none"s, "w_item999"s, "class"s, "Hero"s,
        true, 0.0f, true);
    RunSeconds(0.5);
    EXPECT_THAT(EffectsAt("Bob"), IsEmpty());
    EXPECT_EQ(copy->actionState, ActionState::Idle);
    // The angle brackets and the line break are dropped and the rest is cut at 32 characters: 9 of
    // "color=red" and 23 of the 300 letters.
    EXPECT_EQ(ShownName(), "color=red" + std::string(23, 'W'));
    // Gear codes that name no skin fall back to the plain set of the class.
    EXPECT_THAT(copy->Owner().Find<Skeleton>()->Skins(), ElementsAre("body/class0", "head/class0", "sword/class0"));
    EXPECT_GT(copy->AttackSpeed(), 0);

    // The second batch is well formed but excessive. Some of it must be shown, yet 60 calls may
    // leave fewer than 12 lasers or 5 beams, the copy stays within 2 of its spot, and a shock of
    // 3e38 seconds is over after about half a minute.
    Lie("BaseAttack", 0, std::optional(far), none, true);
    Lie("RPC_SkillProcess_Vector2", "lunge"s, far);
    Lie("RPC_Skill", "lunge"s);
    Lie("StartShock", 3e38f);
    for (int cast = 0; cast < 60; ++cast)
        Lie("RPC_PetSkill", "laser"s);
    RunSeconds(0.3);
    EXPECT_THAT(EffectsAt("Bob").count("VFXPetLaser"), testing::AllOf(testing::Gt(0), testing::Lt(12)));
    for (int cast = 0; cast < 60; ++cast)
        Lie("RPC_Skill", "firebeam"s);
    RunSeconds(1.5);
    EXPECT_LT(Distance(copy->Position(), spot), 2);
    EXPECT_THAT(EffectsAt("Bob").count("VFXNewFirebeam"), testing::AllOf(testing::Gt(0), testing::Lt(5)));
    RunSeconds(30);
    EXPECT_FALSE(copy->isShock);
    EXPECT_EQ(hitsAtBobs, 0);
}

TEST_F(TwoAvatars, CallsThatHavePiledUpDoNotCrowdOutABuff)
{
    // Counterpart to the limits tested above: calls dropped for their number must not take the
    // buff that follows with them.
    for (int sword = 0; sword < 40; ++sword)
        Lie("RPC_TargetSkillEffect", std::string("big_sword"), std::vector{PracticeTarget().viewId});
    Cast("shadow_alter");
    RunSeconds(1);
    EXPECT_TRUE(copy->buffs.isShadowAlter);
}

TEST_F(TwoAvatars, NobodySpeaksForAnothersAvatar)
{
    // Bob's client sends this through his copy of Ann, addressed to her. Her own client must
    // ignore it, as the avatar is not his.
    copy->Owner().Get<RoomView>()->Send("StartShock", To::Owner, 0, {ToMessagePack(5.0f)});
    RunSeconds(0.5);
    EXPECT_FALSE(ann->isShock);
}

TEST_F(Avatar, HitsLandByTheRoomsRules)
{
    ann->PlaceAt(NearestWalkable({}));
    Dummy& dummy = DummyBesideAnn();
    Cast("shadow_alter");
    ann->LongTouchAutomaticAttack();
    RunSeconds(1);
    // One swing gives two hits under this buff, and the clone's is the first to land.
    ASSERT_EQ(dummy.hits.size(), 2);
    EXPECT_THAT(dummy.hits[0], testing::EndsWith("clone"));

    // A box tells its limit, but the beam how many it has found.
    for (const auto& [code, hit] : {std::pair{"xcut", "xcut 6"}, std::pair{"firebeam", "firebeam 1"}}) {
        dummy.hits.clear();
        Cast(code);
        RunSeconds(4);
        // Each alone would pass on an empty list, so Contains makes sure that the skill hit at
        // all.
        EXPECT_THAT(dummy.hits, testing::AllOf(Contains(hit), testing::Each(hit)));
    }
}

TEST_F(Avatar, AllSkySwordsFallOnTheTownsBossButOnlyOneOnARaids)
{
    ann->PlaceAt(NearestWalkable({}));
    Dummy& boss = DummyBesideAnn();
    boss.Owner().tag = "boss";
    Service<RoomObjects>().AddRoomObj(boss);
    for (const bool isTown : {true, false}) {
        Arena::Current()->rules.isTown = isTown;
        boss.hits.clear();
        Cast("big_sword");
        RunSeconds(4);
        // Needed beside the next check, which for a raid would also be satisfied by no hit
        // whatever.
        EXPECT_THAT(boss.hits, testing::Not(IsEmpty()));
        EXPECT_EQ(boss.hits.size() > 1, isTown);
    }
}

TEST_F(Avatar, ASpotWithoutButtonsAlsoEndsAHeldAttack)
{
    int swings = 0;
    ann->onAttacked.Listen(*ann, [&] { ++swings; });
    // The avatar is passed as a parameter because a coroutine copies its parameters into its own
    // frame. A capture would live in the temporary lambda, which is gone before the second has
    // passed.
    ann->Start([](NetworkPlayer* walker) -> Routine {
        co_await Seconds(1);
        walker->PlaceAt(Service<Scene>().Root().FindNamed("Door")->WorldPosition() + Vec2{0.8f, -0.3f});
    }(ann));
    Do("hold Attack 4");
    EXPECT_GT(swings, 0);
    // The button is held for four seconds, but she is moved to the door after one. With 0.5
    // seconds to a swing, three swings make 1.5 and pass, while eight for the whole hold would
    // make 4.
    EXPECT_LT(swings * ann->BaseAttackTerm(), 2);
    EXPECT_ANY_THROW(Do("read EnterGroup"));
}

TEST_F(Avatar, WithoutATargetALungeLeapsBackwards)
{
    Service<RoomObjects>().RemoveRoomObj(PracticeTarget());
    const Vec2 start = NearestWalkable({0, -1});
    ann->PlaceAt(start);
    Cast("lunge");
    // No time is run in between, so the leap is complete as soon as the cast returns. Unmirrored
    // figures face towards negative x, which makes +1 the way back.
    EXPECT_EQ(ann->Position(), start + Vec2(1, 0));
}

TEST_F(Avatar, ANewcomerLeavesHerHuntAloneInWhichTheButtonsStillWork)
{
    ann->PlaceAt(PracticeTarget().Position() + Vec2{0.5f, 0});
    ann->StartAutoMode();
    Enter("Bob");
    EXPECT_FALSE(ann->IsManualMode());

    TakeUp("Ann");
    // Her hunt casts by itself, so a skill under way is allowed to finish before the button is
    // tried.
    ASSERT_TRUE(RunUntil([this] { return ann->actionState != ActionState::Skill; }, 5));
    Cast("move");
    EXPECT_EQ(ann->actionState, ActionState::Skill_Move);
}

TEST(SpeechBubble, BreaksAfterThirteenCharactersAndEndsAfterNineLines)
{
    const auto times = [](int count, std::string_view piece) {
        std::string text;
        while (count-- > 0)
            text += piece;
        return text;
    };
    const std::string line = times(13, "가");
    // Length is not counted in bytes, as thirteen Korean letters fill a line, and the emoji takes
    // two places: after twelve letters it no longer fits. Nine full lines, 117 letters, are shown
    // whole. One letter more cuts the ninth line to ten and adds three dots, which makes thirteen
    // again.
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},
        {"a\nb", "a b"},
        {line + "나", line + "\n나"},
        {times(12, "a") + "😀", times(12, "a") + "\n😀"},
        {times(9, line), times(8, line + "\n") + line},
        {times(9, line) + "나", times(8, line + "\n") + times(10, "가") + "..."},
    };
    for (const auto& [said, shown] : cases)
        EXPECT_EQ(BubbleLines(said), shown);
}

} // namespace
