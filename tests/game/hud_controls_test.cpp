/*
 * Drives the hero's attack button, skill slots, presets and buff icons in the running battle scene
 * and checks what the game makes of them. The fixture boots the game with a veteran's save and
 * notes the hero's attacks and casts as they happen. Scripts given to Play and Do press, wait and
 * read the screen, while Data() lets a test put rows or flags in place directly. Many effects need
 * game time to pass, so the runs between the steps are part of what is checked.
 */
#include "engine/scene/template.h"
#include "game/battle/fight_controls.h"
#include "game/battle/fighter.h"
#include "game/core/prefs_util.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/data/presets.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/boss_button.h"
#include "game/hud/ui_control_manager.h"
#include "game/server/network_manager.h"
#include "game/skills/buffs.h"
#include "game/skills/skill_slots.h"
#include "game/startup/boot.h"
#include "game/ui/ui_manager.h"
#include "tests/support/driven.h"

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

/// In his first preset he has xcut, move, lunge, clippling, chain and sword_bless; in the second only boom.
struct HudControlsTest : DrivenTest {
    HudControlsTest() : DrivenTest(game::Boot)
    {
        // Korean is chosen first because the refusals below are looked up by their Korean text.
        // The wait after entering the scene must come before Hero() is used, as Hero() needs a
        // local fighter to exist.
        Play({"language Korean", "player tests/players/veteran.json", "go BattleScene", "run 2.5"});
        Data().GetCurrentSkill("boom")->slot2 = 3;
        Hero().onAttacked.Listen(Hero(), [this] { ++attacks; });
        Hero().onCast.Listen(Hero(), [this](const SkillBook::Skill& skill) { casts.push_back(skill.code); });
    }

    static DataManager& Data() { return *DataManager::Instance(); }
    static Fighter& Hero() { return *Fighter::Local(); }

    int attacks = 0;
    std::vector<std::string> casts;
};

TEST_F(HudControlsTest, TappingAttacksNoFasterThanHolding)
{
    // Attacks fall at 0, 1, 2 and 3 terms of a hold that lasts 3.5 terms, which makes four. The
    // odd half keeps the release away from the moment of an attack.
    const double term = Hero().BaseAttackTerm();
    Do(fmt::format("hold Attack {}", 3.5 * term));
    RunSeconds(1);
    EXPECT_EQ(attacks, 4);

    attacks = 0;
    for (const double end = Time().Seconds() + 3.5 * term; Time().Seconds() < end;)
        Play({"key space 0.02", "run 0.02"});
    EXPECT_THAT(attacks, testing::AllOf(testing::Ge(3), testing::Le(4)));
}

TEST_F(HudControlsTest, ATapThatComesTooEarlyStrikesLaterUnlessTheButtonIsCoveredMeanwhile)
{
    Hero().StartJamming(60); // He is slowed to one attack in 0.45 s.
    for (const bool isCovered : {false, true}) {
        attacks = 0;
        Play({"hold Attack 0.05", "run 0.1", "hold Attack 0.05", "run 0.1"});
        EXPECT_EQ(attacks, 1);
        // The second press came 0.15 s after the first, so it is still waiting when the cover
        // arrives, which must drop it. The whole second that follows also lets the term run out
        // before the next round.
        Hud<FightControls>().SetCovered(isCovered);
        RunSeconds(1);
        EXPECT_EQ(attacks, isCovered ? 1 : 2);
    }
}

TEST_F(HudControlsTest, AHeldSlotCastsAgainButNoKeyReachesThroughAWindow)
{
    Play({"hold Controls/Slot1 5.5", "run 1"});
    EXPECT_THAT(casts, ElementsAre("xcut", "xcut"));

    // Slot 5 holds chain, so a key that got past the box would add a cast. Back closes the box,
    // after which key 4 casts clippling and shows that the keys work again.
    UIManager::Instance()->ShowMessageBox({Raw("?")}, true);
    Play({"run 0.5", "key 5", "key back", "run 0.5", "key 4", "run 0.1"});
    EXPECT_THAT(casts, ElementsAre("xcut", "xcut", "clippling"));
}

TEST_F(HudControlsTest, ASealRefusesPressAndReleaseUntilOneDurationAfterTheLastHit)
{
    // The seal lasts more than 4 s and less than 5.1 s. The second hit comes at least 3 s after
    // the first, so the tap 4 s later lies beyond the first seal's end and is refused because of
    // the second hit. After 1.1 s more the slot works, so the durations are not added up.
    StartDebuff(BuffCode::SkillBan);
    Play({"run 3", "tap Controls/Slot6", "until \"스킬이 봉인돼 사용할 수 없습니다.\" 1", "read Controls/Slot6/Lock"});
    StartDebuff(BuffCode::SkillBan);
    Play({"run 4", "tap Controls/Slot6"});
    EXPECT_THAT(casts, IsEmpty());
    Play({"run 1.1", "tap Controls/Slot6"});
    EXPECT_THAT(casts, ElementsAre("sword_bless"));

    for (const std::string_view code : {BuffCode::SkillBan, BuffCode::ElectricShock})
        StartDebuff(code);
    ClearAllMutationDeBuff();
    EXPECT_FALSE(Hero().isShock || Hero().skillBook.IsSealed(6));
    EXPECT_THAT(Do("tree Buffs"), Not(HasSubstr("boss_")));
}

TEST_F(HudControlsTest, ALaterDebuffsSealOutlastsTheEarlierOnes)
{
    auto& buffs = TableManager::Instance()->buffInfoData;
    std::vector rows = buffs.Rows();
    const NumberList sealed = buffs.Find(BuffCode::SkillBan)->skillBanList;
    std::ranges::find(rows, BuffCode::ElectricShock, &TableData::BuffInfo::code)->skillBanList = sealed;
    buffs.SetCollection(rows);

    StartDebuff(BuffCode::SkillBan);
    RunSeconds(4);
    StartDebuff(BuffCode::ElectricShock);
    // The first seal would have ended by 5.1 s, so what still holds 5.2 s after it began is the
    // later debuff's seal. That one ends between 1.2 and 1.7 s after its own start.
    RunSeconds(1.2);
    EXPECT_TRUE(Hero().skillBook.IsSealed(6));
    RunSeconds(0.5);
    EXPECT_FALSE(Hero().skillBook.IsSealed(6));
}

TEST_F(HudControlsTest, AnotherPresetEndsLastingSkillsAndIsRefusedDuringABossFight)
{
    // Reading player_sword_bless first proves that the buff was running; without it the checks for
    // its absence would pass even if nothing had been cast.
    Play({"tap Controls/Slot6", "run 1", "read player_sword_bless", "tap Controls/Preset2", "run 0.1"});
    EXPECT_FALSE(Hero().buffs.isAtkBuff);
    EXPECT_THAT(Do("tree Buffs"), Not(HasSubstr("sword_bless")));
    EXPECT_THAT(Hero().skillBook.SlotsByOrder(), ElementsAre(3));

    Hud<BossButton>().onSummon();
    Play({"run 1.5", "tap Controls/Preset1", "until \"보스 도전 중에는 스킬 프리셋 변경이 불가능합니다.\" 1"});
    EXPECT_EQ(Do("read Controls/Presets"), "Preset2");
    EXPECT_EQ(StoredPreset(PresetKind::Skill), 1);
}

TEST_F(HudControlsTest, ADungeonsPresetsHoldUntilTheStageIsSetUpAgain)
{
    Data().jobStatusList.Load(
        {{.tabNo = 0, .type = "basicDmg", .value = 1}, {.tabNo = 4, .type = "basicDmg", .value = 50}});
    PrefsUtil::SetInt("saved_skill_slot_type_prison", 1);
    PrefsUtil::SetInt("saved_job_type_prison", 4);
    Hero().skillBook.SetSkillCoolTime("boom", 9);

    Hud<SkillSlots>().NotifySkillToggleChange(SceneType::PrisonScene);
    Play({"tap Controls/Preset3", "until \"플레이 도중 스킬 프리셋 변경이 불가능합니다.\" 1"});
    EXPECT_EQ(Hero().skillBook.InSlot(3)->code, "boom");
    EXPECT_TRUE(Hero().skillBook.IsReady(3));
    const double inDungeon = Data().attr.addAtkDmg;

    InBackground(NetworkManager::API().LoadUser());
    InBackground(NetworkManager::API().SavedJobPage(0));
    RunSeconds(1);
    EXPECT_EQ(Data().attr.addAtkDmg, inDungeon) << "replies that arrive during the run";

    // Setup puts the stage's presets back: slot 3 changes at once from boom to lunge, while the
    // damage is read after a short run, when it has lost 50 - 1 = 49.
    UIControlManager::Instance()->Setup();
    EXPECT_EQ(Hero().skillBook.InSlot(3)->code, "lunge");
    RunSeconds(0.1);
    EXPECT_NEAR(Data().attr.addAtkDmg, inDungeon - 49, 1e-6);
}

TEST_F(HudControlsTest, ADungeonBeginsWithTheFirstSetsOrWithTheStagesWhileThoseAreEmpty)
{
    constexpr std::array Kinds{PresetKind::Skill, PresetKind::Job, PresetKind::Ability};
    const auto inPrison = [&] {
        std::vector<int> presets;
        std::ranges::transform(Kinds, std::back_inserter(presets),
                               [](auto kind) { return StoredPreset(kind, "prison"); });
        return presets;
    };
    for (const PresetKind kind : Kinds)
        StorePreset(kind, {}, 2);
    Data().account.jobPage = 2;

    Data().skillList.Load({{.code = "boom", .slot3 = 1}});
    Data().jobStatusList.Load({{.type = "atk", .grade = 1, .value = 50}, {.tabNo = 2, .type = "atk", .value = 500}});
    Data().abilityStatus.Load({.data = {{.tabNo = 0}, {.tabNo = 2, .value = 9}}});
    EXPECT_THAT(inPrison(), ElementsAre(2, 2, 2));
    // By attack alone, a title counted once would give 650 against 1,100 and change nothing.
    // Counted twice with the first ranks it gives 50 + 2 × 600 = 1,250 against 500 + 600 = 1,100.
    Data().jobStatusList.Add({.category = "authority", .type = "atk", .value = 600});
    EXPECT_THAT(inPrison(), ElementsAre(2, 0, 2)) << "a title's attack counts twice with the first ranks";

    Data().jobStatusList.Load(
        {{.type = "atk", .grade = 1, .value = 50}, {.tabNo = 2, .type = "skillDmg", .value = 900}});
    EXPECT_THAT(inPrison(), ElementsAre(2, 2, 2));
    // Beside a skill damage of 1e9 the third ranks' 900 hardly matters, while the first ranks' 50
    // attack still does. The ranks are thus weighed with the cores the dungeon will use, not with
    // those of the stage.
    Data().abilityStatus.Load({.data = {{.type = "skillDmg", .value = 1e9}}});
    EXPECT_THAT(inPrison(), ElementsAre(2, 0, 0)) << "with the dungeon's cores the stage's ranks are the weaker ones";

    Data().abilityStatus.Load(
        {.data = {{.type = "skillDmg", .value = 5}, {.tabNo = 2, .type = "skillDmg", .value = 90}}});
    EXPECT_THAT(inPrison(), ElementsAre(2, 2, 2)) << "the first cores are the weaker ones";
    Data().abilityStatus.data[0].type = "bossAddDmg";
    Data().abilityStatus.data[0].value = 4000;
    EXPECT_EQ(StoredPreset(PresetKind::Ability, "prison"), 0) << "the first cores are for bosses";

    Data().skillList.Load({{.code = "boom", .slot1 = 1}});
    Data().jobStatusList.Load({{.type = "goldRatio", .grade = 1, .value = 2}});
    Data().abilityStatus.Load({.data = {{.value = 9}}});
    EXPECT_THAT(inPrison(), ElementsAre(0, 0, 0));

    Data().skillList.Load({});
    StorePreset(PresetKind::Skill, "prison", 1);
    EXPECT_THAT(inPrison(), ElementsAre(1, 0, 0));
}

TEST_F(HudControlsTest, ThePresetRowsStoreOneChoiceAtATime)
{
    Instantiate("SkillSlotSetting", Hud<SkillSlots>().Owner().Parent());
    // The tap on Jobs/Preset5 starts a short delay in which the next choice is refused, so the one
    // on Abilities/Preset2 is lost. After 0.5 s the rows answer again.
    Play({"run 0.1", "tap Jobs/Preset5", "tap Abilities/Preset2", "run 0.5", "tap SkillSlotSetting/Skills/Preset3"});
    EXPECT_EQ(Do("read Abilities/Presets"), "Preset1");
    EXPECT_EQ(StoredPreset(PresetKind::Job), 4);
    EXPECT_EQ(StoredPreset(PresetKind::Ability), 0);
    EXPECT_EQ(StoredPreset(PresetKind::Skill), 2);

    EXPECT_FALSE(PrefsUtil::HasKey("saved_ability_type_default"));
    Play({"run 0.5", "tap Abilities/Preset1", "tap Jobs/Preset2"});
    EXPECT_TRUE(PrefsUtil::HasKey("saved_ability_type_default")) << "what was lit already is chosen too";
    EXPECT_EQ(StoredPreset(PresetKind::Job), 1) << "and delays nothing";
}

TEST_F(HudControlsTest, TheServersBuffsFollowItsFlags)
{
    const auto barAfter = [&](std::string flag) {
        Data().goldBuff = flag;
        NetworkManager::Instance()->buffsArrived();
        return Do("tree Buffs");
    };
    EXPECT_THAT(barAfter("Y"), HasSubstr("player_goldbuff"));
    EXPECT_THAT(barAfter(""), HasSubstr("player_goldbuff"));
    EXPECT_THAT(barAfter("y"), Not(HasSubstr("player_goldbuff")));
    // The icon is already gone here, so its absence after another Y shows that the disposed panels
    // no longer follow the event.
    UIControlManager::Instance()->AllDispose();
    EXPECT_THAT(barAfter("Y"), Not(HasSubstr("player_goldbuff")));
}

TEST_F(HudControlsTest, TheSleepScreenHuntsWithoutChangingThePlayersChoice)
{
    Hud<FightControls>().SetAutoMode(true);
    EXPECT_FALSE(Hero().IsManualMode());
    UIControlManager::Instance()->Setup();
    RunSeconds(1.1);
    EXPECT_TRUE(Hero().IsManualMode());
}

TEST_F(HudControlsTest, AWeeklyRankInTheTableShowsItsBuff)
{
    for (const auto& [rank, isShown] : {std::pair{"", false}, {"first", false}, {"0", false}, {"3", true}}) {
        Data().userInfoMyRank.week.resize(1);
        Data().userInfoMyRank.week.front().rank = rank;
        NetworkManager::Instance()->myRankArrived();
        EXPECT_EQ(Do("tree Buffs").find("player_ranking") != std::string::npos, isShown) << rank;
    }
    Play({"run 0.1", "tap player_ranking", "run 0.2"});
    EXPECT_THAT(Do("read Buffs/DescTxt"), HasSubstr("150"));
}

TEST_F(HudControlsTest, TheSkillPageAsksForAListThatNeverCame)
{
    Do("tap Shortcuts/Skill");
    Data().skillList = {};
    // The open page draws the emptied list at once and so has no item to read. It then asks for
    // the list, which is back within half a second.
    Publish(List::Skill);
    EXPECT_THROW(Do("read SkillItem[1]/LevelTxt"), std::runtime_error);
    RunSeconds(0.5);
    EXPECT_EQ(Do("read SkillItem[1]/LevelTxt"), "50");
}

} // namespace
