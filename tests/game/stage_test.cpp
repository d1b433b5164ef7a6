/*
 * Plays the battle scene through the booted game and checks what kills, drops, bosses, stage
 * changes and the wardrobe do to the player's data and to the screen. The fixture boots the game
 * and enters the scene; a test then calls game code or sends scripted taps, lets game time run,
 * and reads the shared singletons back. Many outcomes arrive only after some time, so the seconds
 * given to a run are part of what is checked. Scripts that contain "restart" check what has been
 * saved.
 */
#include "engine/draw/camera.h"
#include "engine/skeleton/skeleton.h"
#include "game/battle/battle_manager.h"
#include "game/battle/battle_messages.h"
#include "game/battle/drop_item.h"
#include "game/battle/effect_object.h"
#include "game/battle/fighter.h"
#include "game/battle/monster.h"
#include "game/battle/stage_arena.h"
#include "game/battle/stage_rewards.h"
#include "game/core/pooly_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/data/quest_types.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/boss_button.h"
#include "game/hud/scene_moves.h"
#include "game/hud/ui_control_manager.h"
#include "game/startup/boot.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_type.h"
#include "tests/support/driven.h"
#include "tests/support/logged_errors.h"

using namespace game;
using testing::FieldsAre;
using testing::Gt;

namespace {

/// A newcomer on the first stage, who does nothing by himself.
struct StageTest : DrivenTest {
    StageTest() : DrivenTest(game::Boot) { Play({"go BattleScene", "run 1"}); }

    static DataManager& Data() { return *DataManager::Instance(); }
    static StageArena& Stage() { return *StageArena::Current(); }

    static int64_t LivingMonsters() { return std::ranges::count_if(Stage().Candidates(), &Character::IsLive); }

    static void Kill(Character& monster)
    {
        // With the health emptied first, a blow of 1 is enough even for a boss.
        monster.currentHp = 0;
        monster.Damage(SkillCode::BaseAttack, 1, false);
    }

    void Summon()
    {
        // Raises the button's event directly. The 1.1 seconds let the boss arrive, since callers
        // dereference Boss() right afterwards.
        Hud<BossButton>().onSummon();
        RunSeconds(1.1);
    }

    void GoTo(int stageNo)
    {
        Stage().RefreshNextStageInfoApply(stageNo);
        RunSeconds(2.1);
    }

    void Clear()
    {
        // Kill needs a boss that is already there, so the summons comes first. The closing 2.1
        // seconds leave room for the change of stage that a victory starts.
        Summon();
        Kill(*Stage().Boss());
        RunSeconds(2.1);
    }
};

TEST_F(StageTest, AKillPaysOnceAndTheMonsterComesBack)
{
    Monster& monster = *BattleManager::Instance()->monsterArray.front();
    const double gold = Data().goods.gold;
    Data().hotTime = "";
    Kill(monster);
    // The second blow hits a monster that is already dead. Gold, book, quest and event quest below
    // must all show one kill, not two.
    Kill(monster);
    EXPECT_EQ(Data().goods.gold - gold, Stage().goingStageInfo->acheiveGold);
    EXPECT_EQ(Data().GetBookInfo(monster.Traits().info.code)->count, 1);
    EXPECT_EQ(Data().GetQuestInfo("q_1")->progress, 1);
    EXPECT_EQ(Data().eventQuestTodayList.Find(CodeOf(EventQuestType::QUEST_MON_KILL))->progress, 1);
    EXPECT_EQ(LivingMonsters(), 49);
    // The dead monster is replaced within 0.35 seconds, which brings the count from 49 back to 50.
    RunSeconds(0.35);
    EXPECT_EQ(LivingMonsters(), 50);
}

TEST_F(StageTest, WhatAHuntHasBroughtOutlastsAClose)
{
    // The first tap starts the hunt and the second ends it 20 seconds later, so nothing more is
    // earned between reading the winnings and closing.
    Play({"run 1", "tap AutoButton", "run 20", "tap AutoButton", "run 1"});
    const auto winnings = [] {
        // The tuple holds copies, so the values read before the restart cannot change with the
        // data they came from.
        return std::tuple(Data().goods.gold, Data().GetBookInfo(1)->count, Data().GetQuestInfo("q_1")->progress,
                          Data().passGoal.progress);
    };
    const auto before = winnings();
    // Each value must be above zero, or the comparison after the restart would also pass for a
    // hunt that brought nothing.
    EXPECT_THAT(before, FieldsAre(Gt(0), Gt(0), Gt(0), Gt(0)));
    Play({"close", "restart", "go BattleScene"});
    EXPECT_EQ(winnings(), before);
}

TEST_F(StageTest, GoldBonusesAddUp)
{
    Data().attr.acheiveGold = 35;
    Data().hotTime = " y";
    // Bonuses are added, not multiplied: hot time gives a factor of 5 and the 35 percent add 0.35,
    // so 120 * 5.35 = 642. The flag counts as set despite its leading space and small letter.
    EXPECT_NEAR(GoldOfKill({.acheiveGold = 120}, false), 642, 0.01);
    Data().goldBuff = Data().account.adBlock = "Y";
    EXPECT_NEAR(GoldOfKill({.acheiveGold = 120}, true), 19'620, 0.01);
    EXPECT_EQ(GoldFactor({}, {.isHotTime = true}), 5) << "anything less is logged as 4a9999";
}

TEST_F(StageTest, AKillDropsAsManyMagicStonesAsTheStageSays)
{
    const int64_t before = Data().goods.majang;
    // A ratio of 100 makes the drop certain, so the test does not depend on luck.
    PayForKill({.acheiveMajang = 7, .majangDropRatio = 100}, 1, false, {});
    EXPECT_EQ(Data().goods.majang, before + 7);
}

TEST_F(StageTest, EventCoinsDropMoreOftenWithAPassAndOnlyUpToTheirLimit)
{
    // The rates are worked out anew at each call, so each one sees the goods as they are at that
    // moment.
    const auto rate = [] { return DropRatesOn({}, Data(), {}, *TableManager::Instance()).eventCoin; };
    const double withoutPass = rate();
    Data().goods.eventPass = 1;
    EXPECT_GT(rate(), withoutPass);
    // The pass is still held here: a full purse brings the rate to exactly 0 whatever the pass
    // would add.
    Data().goods.eventCoin = MostEventCoins;
    EXPECT_EQ(rate(), 0);
}

TEST_F(StageTest, TheBossIsSeenAndLeavesAfterItsTime)
{
    // The two rounds differ in where the boss stands: at x = -2 the first time and at -4 the
    // second. The camera must show a point one unit further left in both cases.
    for (const float place : {-2, -4}) {
        Summon();
        EXPECT_EQ(Stage().Boss()->Position().x, place);
        EXPECT_EQ(Stage().Boss()->maxHp, Stage().goingStageInfo->bossMonHp);
        EXPECT_TRUE(Camera::Main()->View().Contains({place - 1, 0}));
        EXPECT_EQ(LivingMonsters(), 0);
        // Summon has already used 1.1 seconds, so the boss is still there 23.8 seconds after the
        // call and gone at 24.2.
        RunSeconds(22.7);
        EXPECT_TRUE(Stage().IsBossPlay());
        RunSeconds(0.4);
        EXPECT_FALSE(Stage().IsBossPlay());
        EXPECT_EQ(LivingMonsters(), 50);
        Do("until \" 100% \" 0.1"); // So much of it was left.
    }
    EXPECT_EQ(Data().account.stage, 1);
}

TEST_F(StageTest, ADyingBossThrowsBeadsToTheHeroUnlessItsEffectsAreHidden)
{
    const auto beads = [] { return PoolyManager::Instance()->GetPool(PoolType::VFX)->CountOut("VFXEnergyBead"); };
    for (const bool isShown : {true, false}) {
        PrefsUtil::Set(PrefsKey::DieEffectVisible, isShown);
        Summon();
        Kill(*Stage().Boss());
        EXPECT_EQ(beads() > 0, isShown);
        // The beads must be back in their pool after 2.1 seconds. Otherwise those of the first
        // round would be counted in the second, where none may appear.
        RunSeconds(2.1);
        EXPECT_EQ(beads(), 0);
    }
}

TEST_F(StageTest, TheAutomaticSummonsGoesOnAfterAKillButNotAfterALoss)
{
    Play({"run 1", "tap AutoBoss", "run 4.8"});
    // Nothing may come in the first 4.8 seconds after the tap; the boss has to be there by 6.3.
    EXPECT_FALSE(Stage().IsBossPlay());
    RunSeconds(1.5);
    ASSERT_TRUE(Stage().Boss());
    Kill(*Stage().Boss());
    ASSERT_TRUE(RunUntil([] { return Stage().IsBossPlay(); }, 6.2));

    // Ten seconds are longer than the 6.2 allowed for the next automatic summons above, so a boss
    // would have shown up if the summons were still on.
    Play({"run 1.1", "tap BossSpawnBtn", "run 10"});
    EXPECT_FALSE(Stage().IsBossPlay());
    EXPECT_EQ(Play({"read AutoBoss"}), "off");
    // Only the first boss was beaten, so the stage rose once, from 1 to 2.
    EXPECT_EQ(Data().account.stage, 2);
}

TEST_F(StageTest, AWithdrawalIsAskedOnceAndNeedsAYes)
{
    int withdrawals = 0;
    Hud<BossButton>().onWithdraw.Listen(Stage(), [&] { ++withdrawals; });
    UIControlManager::Instance()->Setup(true);
    Hud<BossButton>().ShowWithdrawal();
    Play({"run 1", "tap BossSpawnBtn", "run 1.1", "tap Cancel", "run 0.5"});
    EXPECT_EQ(withdrawals, 0);
    // The earlier Cancel must leave the button usable, so that a second tap asks again and Ok then
    // counts exactly once.
    Play({"tap BossSpawnBtn", "run 0.5", "tap Ok", "run 0.5"});
    EXPECT_EQ(withdrawals, 1);
}

TEST_F(StageTest, AStagePickedDuringASummonsHoldsTheHeroUntilItIsThere)
{
    Data().account.maxStage = 40;
    Hud<BossButton>().onSummon();
    // The stage is picked while the first summons is still under way, and another summons follows
    // before the change is done. The hero stays held until the new stage stands with all its 50
    // monsters.
    Stage().RefreshNextStageInfoApply(12);
    RunSeconds(1.5);
    Hud<BossButton>().onSummon();
    EXPECT_TRUE(Fighter::Local()->isRealignTime);
    RunSeconds(25);
    EXPECT_FALSE(Fighter::Local()->isRealignTime);
    EXPECT_EQ(LivingMonsters(), 50);
    EXPECT_EQ(std::pair(Data().account.stage, Data().account.maxStage), (std::pair<int64_t, int64_t>(12, 40)));
}

TEST_F(StageTest, AJumpEndsTheChangeOfStageThatAVictoryBegan)
{
    Data().account.maxStage = 40;
    Summon();
    Kill(*Stage().Boss());
    // No time passes between the kill and the jump, so the advance that the victory began is still
    // pending. Stage 12 must win over it.
    EnterQuickStage(12);
    RunSeconds(10);
    EXPECT_EQ(Data().account.stage, 12);
    EXPECT_EQ(LivingMonsters(), 50);
}

TEST_F(StageTest, TheLastStageIsPlayedAgainButItsBossNotByItself)
{
    const int last = TableManager::Instance()->commonData.GetDefaultStageMaxRound();
    GoTo(last - 1);
    Play({"tap AutoBoss"});
    Clear();
    EXPECT_EQ(Play({"read AutoBoss"}), "on");
    // There is no stage after this one, so the victory leaves the hero where he is, switches the
    // automatic summons off and does not raise maxStage past the last stage.
    Clear();
    EXPECT_EQ(Play({"read AutoBoss"}), "off");
    EXPECT_EQ(Data().account.maxStage, last);
    EXPECT_EQ(LivingMonsters(), 50);
}

TEST_F(StageTest, OnlyTheFirstClearPointsToWhatItOpens)
{
    const int unlock = TableManager::Instance()->commonData.GetSystemOpeningUnlockStage();
    for (const bool isFirst : {true, false}) {
        // A maxStage equal to the stage means that it has not been cleared yet; one more means
        // that it has.
        Data().account.maxStage = isFirst ? unlock : unlock + 1;
        GoTo(unlock);
        // The dot is put out just before the clear, so that one lit in the previous round cannot
        // be taken for a new one.
        RedDotNotificationManager::Instance()->OffNotification(RedDotKey::OpeningSystem);
        Clear();
        EXPECT_EQ(RedDotNotificationManager::Instance()->GetIconActive(RedDotKey::OpeningSystem), isFirst);
    }
}

TEST_F(StageTest, ARepeatedFirstClearLeavesTheAbilitiesAlone)
{
    const int unlock = TableManager::Instance()->commonData.GetAbilityUnlockStage();
    GoTo(unlock);
    Clear();
    EXPECT_EQ(Data().abilityStatus.data[0].grade, 1);

    // The 7 is a mark: setting maxStage back makes the next clear count as a first one again, and
    // handing out the abilities anew would overwrite it.
    Data().abilityStatus.data[0].value = 7;
    Data().account.maxStage = unlock;
    GoTo(unlock);
    Clear();
    EXPECT_EQ(Data().abilityStatus.data[0].value, 7);
}

TEST_F(StageTest, ACrashAfterAMonstersFirstKillCostsNoGold)
{
    Kill(*BattleManager::Instance()->monsterArray.front());
    const double gold = Data().goods.gold;
    EXPECT_GT(gold, 0);
    // There is no "close" before "restart" here, so the gold has to be saved within the half
    // second after the kill.
    Play({"run 0.5", "restart", "go BattleScene"});
    EXPECT_EQ(Data().goods.gold, gold);
}

TEST_F(StageTest, TheGoodsBarShowsTheRoulettesPrizeWhenTheWheelHasStopped)
{
    // With a single row in the table the wheel can only stop at 700 gold.
    TableManager::Instance()->rouletteInfoData.SetCollection({{1, "gold", "", 700, 1}});
    Data().goods.chipCoin = 1000;
    ShowPopup(UIType::PopupRoulette);
    Play({"run 0.5", "tap ButtonSpin", "run 1"});
    // The gold is credited while the wheel still turns, but the bar keeps the old amount until it
    // has stopped.
    EXPECT_EQ(Data().goods.gold, 700);
    EXPECT_EQ(Do("read Menus/Goods/Gold/Value"), "0");
    Play({"run 1.5"});
    EXPECT_EQ(Do("read Menus/Goods/Gold/Value"), "700");
}

TEST_F(StageTest, DroppedGearIsGivenAtOnceAndSaved)
{
    std::vector<SleepCount> toldToTheSleepScreen;
    Subscribe<SleepCount>(Stage(), SleepStatus::Index, [&](SleepCount what) { toldToTheSleepScreen.push_back(what); });
    DropEquip("w_item2", 3, {});
    // Awake, a drop lights the red dot of its kind; in sleep mode it is reported to the sleep
    // screen instead. That is why the weapon has only a dot and the hat only a message.
    Service<SleepState>().sleepMode = true;
    DropEquip("h_item1", 1, {});
    EXPECT_THAT(toldToTheSleepScreen, testing::ElementsAre(SleepCount::Hat));
    EXPECT_TRUE(RedDotNotificationManager::Instance()->GetIconActive(RedDotKey::Weapon));
    EXPECT_FALSE(RedDotNotificationManager::Instance()->GetIconActive(RedDotKey::Hat));
    EXPECT_EQ(Data().eventQuestTodayList.Find(CodeOf(EventQuestType::WEAPON_DROP))->progress, 1);

    Play({"close", "restart", "go BattleScene"});
    EXPECT_EQ(Data().weaponList.Find("w_item2")->count, 3);
    EXPECT_TRUE(Data().costumeList.Find("w_item2")->use && Data().costumeList.Find("h_item1")->use);
}

TEST_F(StageTest, GearThatDropsAgainAfterItsDismantlingIsNothingNew)
{
    RedDotNotificationManager& dots = *RedDotNotificationManager::Instance();
    for (const bool isNew : {true, false}) {
        DropEquip("w_item2", 1, {});
        EXPECT_EQ(dots.GetIconActive(RedDotKey::Weapon), isNew);
        dots.OffNotification(RedDotKey::Weapon);
        // The count falls to 0 but the record stays in the list, which is how the second drop is
        // known not to be new.
        Data().weaponList.Find("w_item2")->count = 0;
    }
}

TEST_F(StageTest, TheLookOfWhatDropsShowsInAnOpenWardrobe)
{
    ShowPopup(UIType::PopupCostume);
    Play({"run 0.5", "tap WeaponTab", "tap w_item2", "read BuyBtn"});
    DropEquip("w_item2", 1, {});
    // The popup has been open since before the drop, so its text must change without being opened
    // again.
    EXPECT_EQ(Do("read w_item2/NoUseTxt"), "Owned");
    Do("tap OwnBtn");
    EXPECT_TRUE(Data().costumeList.Find("w_item2")->own);
}

TEST_F(StageTest, WhatIsTriedOnInTheWardrobeStaysOnInAllItsTabsAndEachKeepsItsPlace)
{
    ShowPopup(UIType::PopupCostume);
    Play({"run 0.5", "tap costume_hat2", "drag Wardrobe 0 300", "run 1"});
    const std::string place = Do("read Wardrobe");
    Do("tap ArmorTab");
    // The hat tried on under the first tab must still be on the figure after the switch to armor.
    EXPECT_THAT(FindOnScreen("SkinPreview").Get<Skeleton>()->Skins(),
                testing::ElementsAre("d_item1", "costume_hat2", "w_item1"));
    Do("tap HatTab");
    EXPECT_EQ(Do("read Wardrobe"), place);
}

TEST_F(StageTest, TheWardrobeLeavesOutAWithdrawnCostume)
{
    // No costume row has this code. The wardrobe must log exactly one error, skip the entry and
    // still list the next hat.
    Data().costumeList.Find("h_item1")->code = "withdrawn";
    LoggedErrors errors;
    ShowPopup(UIType::PopupCostume);
    EXPECT_THAT(errors.lines, testing::ElementsAre(testing::HasSubstr("SetItemData Costume Null!! withdrawn")));
    Play({"run 0.5", "read h_item2"});
}

TEST_F(StageTest, PointsOfLaterMissionsOutlastAClose)
{
    const auto points = [] { return Data().tutorials.Find(std::string(), std::string("6"))->progress; };
    Clear();
    ASSERT_EQ(points(), 1);
    Play({"close", "restart", "go BattleScene"});
    EXPECT_EQ(points(), 1);
}

TEST_F(StageTest, AClearCountsForTheMissionThatAsksForIt)
{
    GoTo(10);
    Clear();
    EXPECT_EQ(Data().tutorials.Find(std::string(), CodeOf(TutorialType::TUTORIAL_STAGE_10_CLEAR))->progress, 1);
}

TEST_F(StageTest, NoBossIsSummonedBehindAPopup)
{
    Data().account.maxStage = 100;
    for (const std::string tile : {"Book", "Opening", "Crafting", "Costume", "Dungeons"}) {
        // Together the waits after the tap on AutoBoss last 6.5 seconds, longer than the 6.3 in
        // which an automatic boss arrives when no popup is open.
        Play({"run 1", "tap AutoBoss", "tap MenuBtn", "run 0.5", "tap SubMenu/" + tile, "run 6"});
        ASSERT_FALSE(Stage().IsBossPlay()) << tile;
        Play({"key back"});
    }
}

TEST_F(StageTest, AVisitToTheTownsShopsLeavesTheAutomaticSummonsOn)
{
    Data().account.maxStage = 100;
    Play({"tap AutoBoss", "go TownScene"});
    for (const std::string tile : {"Crafting", "Costume"})
        Play({"tap MenuBtn", "run 0.5", "tap SubMenu/" + tile, "run 0.5", "key back", "run 0.5"});
    EXPECT_EQ(Play({"go BattleScene", "read AutoBoss"}), "on");
}

TEST_F(StageTest, ADroppedDiamondIsLoggedAsGoldIs)
{
    DropMoney("dia", 5, {});
    EXPECT_EQ(Do("until \"Got Diamonds [+5G]\" 1"), "ok");
}

TEST_F(StageTest, LootIsNamedNeitherOnTheHerosFaceNorOverOtherLoot)
{
    const Vec2 hero = Fighter::Local()->Position();
    // One piece falls almost on the hero and five on the same spot three units to his left.
    for (const Vec2 offset : {Vec2{0, 0.2f}, {-3, 0}, {-3, 0}, {-3, 0}, {-3, 0}, {-3, 0}})
        DropMoney("magic_stone", 1, hero + offset);
    RunSeconds(1.5);

    std::vector<Vec2> names;
    for (const Label* label :
         PoolyManager::Instance()->GetPool(PoolType::Item)->Owner().FindAll<Label>(Search::ActiveOnly))
        if (label->Owner().opacity > 0)
            names.push_back(label->Owner().WorldPosition());
    ASSERT_FALSE(names.empty());
    for (const Vec2 name : names) {
        // Every name shown must lie more than two units to the left, so the piece at the hero's
        // feet gets none.
        EXPECT_LT(name.x, hero.x - 2);
        // Each name finds itself in the count, so 1 means that no other is within 0.15 of its
        // height.
        EXPECT_EQ(std::ranges::count_if(names, [&](Vec2 other) { return std::abs(other.y - name.y) < 0.15f; }), 1);
    }
}

} // namespace
