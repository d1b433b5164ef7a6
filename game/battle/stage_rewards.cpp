/*
 * Pays the player for kills and sets off what a stage clear opens. PayForKill credits gold first,
 * then rolls the drops at the monster's place and adds to the book; the amounts and rates come
 * from separate functions that only compute. GoldOfKill and GoldOfKillWhileAway share one factor,
 * which adds up the gold stat and the running buffs. AnnounceUnlocks and CountStageClear compare
 * the stage number for equality, so a stage that is passed over without a call sets off nothing.
 */
#include "game/battle/stage_rewards.h"

#include "game/account/analytics.h"
#include "game/battle/battle_messages.h"
#include "game/battle/drop_item.h"
#include "game/core/amount_text.h"
#include "game/core/constants.h"
#include "game/core/plain_text.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/data/initial_records.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/log_manager.h"
#include "game/server/pending_saves.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

// In percent.
constexpr float HotTimeBonus = 400;
constexpr float AdBlockBonus = 100;
constexpr float GoldBuffBonus = 1000;

constexpr std::pair<int, TutorialType> TutorialStages[] = {
    {10, TutorialType::TUTORIAL_STAGE_10_CLEAR}, {20, TutorialType::TUTORIAL_STAGE_20_CLEAR},
    {30, TutorialType::TUTORIAL_STAGE_30_CLEAR}, {40, TutorialType::TUTORIAL_STAGE_40_CLEAR},
    {50, TutorialType::TUTORIAL_STAGE_50_CLEAR},
};
constexpr std::pair<int, GuideType> GuideStages[] = {
    {100, GuideType::GUIDE_STAGE_100_CLEAR}, {150, GuideType::GUIDE_STAGE_150_CLEAR},
    {190, GuideType::GUIDE_STAGE_190_CLEAR}, {240, GuideType::GUIDE_STAGE_240_CLEAR},
    {260, GuideType::GUIDE_STAGE_260_CLEAR}, {300, GuideType::GUIDE_STAGE_300_CLEAR},
};
constexpr int ReportedStages[] = {1, 50, 100, 150, 200, 250, 300};

bool Drops(double percent)
{
    // A roll of exactly 0 would let a rate of 0 through, so the rate is tested first. A rate of
    // 100 or more passes on each roll within the range.
    return percent > 0 && percent >= RandUtil::Range(0.0f, 100.0f);
}

void PayGold(double gold)
{
    DataManager::Instance()->CalculateMoney(MoneyType::Gold, gold);
    // The tally grows outside sleep mode too. Sleep mode only changes how the kill is shown: the
    // count is published and the log line is left out.
    Service<StageTally>().sleepGetGold += gold;
    if (Service<SleepState>().sleepMode)
        return Publish(SleepStatus::Index, SleepCount::Kill);

    const Text line = Tr("{0}를 획득했습니다. [+{1}G]", Tr("골드"), GameUtil::GetCommaFormat(gold));
    ShowLog(GameUtil::IsTrue(DataManager::Instance()->hotTime) ? Tr("[핫타임!] ") + line : line);
}

void GetStageDrop(const TableData::StageInfo& stage, Vec2 position)
{
    const DataManager& player = *DataManager::Instance();
    // The three rolls below are independent, so one kill may drop a coin, a piece of gear and
    // magic stones together, or nothing.
    const DropRates rates = DropRatesOn(stage, player, player.attr, *TableManager::Instance());
    if (Drops(rates.eventCoin))
        DropMoney("event_coin", 1, position);
    if (Drops(rates.gear)) {
        const auto codes = GearDroppedOn(stage);
        // The upper bound has to be exclusive: there are three codes, so the index must stay
        // between 0 and 2.
        DropEquip(codes[RandUtil::Range<int>(0, codes.size())], 1, position);
    }
    if (Drops(rates.magicStones))
        DropMoney("magic_stone", stage.acheiveMajang, position);
}

/// A clear can seem to be the first once more, as when its save was lost; what has been grown since then stays.
void OpenAbilities()
{
    DataManager& player = *DataManager::Instance();
    const GameData::AbilityStatusData& abilities = player.abilityStatus;
    // A step, some experience or a single slot with a value is enough to keep the abilities as
    // they are. Only a wholly blank record is set up and uploaded.
    if (abilities.step > 0 || abilities.exp > 0 ||
        std::ranges::any_of(abilities.data, [](const GameData::AbilityStatus& slot) { return slot.value != 0; }))
        return;
    InitAbilityReplaceData(player);
    PendingSaves::Instance()->Send({{Upload::Ability}});
}

double OwnGoldFactor(const CombatStats& stats, bool isHotTime)
{
    const DataManager& player = *DataManager::Instance();
    return GoldFactor(stats, {isHotTime, GameUtil::IsTrue(player.account.adBlock), GameUtil::IsTrue(player.goldBuff)});
}

} // namespace

double GoldFactor(const CombatStats& stats, GoldBuffs buffs)
{
    // The buffs are added, not multiplied with each other. With all three on and no gold stat, 400
    // + 100 + 1000 makes 1500 percent, and the factor is 1 + 15 = 16.
    const float bonus = (buffs.isHotTime ? HotTimeBonus : 0) + (buffs.isAdFree ? AdBlockBonus : 0) +
                        (buffs.hasGoldBuff ? GoldBuffBonus : 0);
    // As a double, 400 percent would be a little less than 4, and the log would round a full amount down.
    return 1 + stats.acheiveGold * Percent + static_cast<float>(bonus * Percent);
}

double GoldOfKill(const TableData::StageInfo& stage, bool isBoss)
{
    const DataManager& player = *DataManager::Instance();
    // A stage that gives 50 gold pays 50 * 10 * 5 = 2500 for its boss in the hot time, if the
    // player has no gold stat and no other buff.
    return stage.acheiveGold * (isBoss ? BossGoldFactor : 1) *
           OwnGoldFactor(player.attr, GameUtil::IsTrue(player.hotTime));
}

double GoldOfKillWhileAway(const TableData::StageInfo& stage, const CombatStats& stats)
{
    // Only the stats come from the caller. The ad removal and the gold buff are still read from
    // the signed-in player, and no kill counts as a boss.
    return stage.acheiveGold * OwnGoldFactor(stats, false);
}

DropRates DropRatesOn(const TableData::StageInfo& stage, const PlayerData& player, const CombatStats& stats,
                      const Tables& tables)
{
    // A stat scales the stage's own rate: 2 percent with a stat of 50 becomes 2 * 1.5 = 3 percent.
    // A stage rate of 0 therefore stays 0 whatever the stat.
    DropRates rates{.gear = stage.dropRatio * (1 + stats.acheiveItemDrop * Percent),
                    .magicStones = stage.majangDropRatio * (1 + stats.acheiveMajangDrop * Percent)};
    // While the season pass is locked or the purse is full, the coin's rate keeps its default of
    // 0, which no roll passes. A balance of 79,999 still allows a drop, 80,000 does not.
    if (!player.IsMenuLock(MenuLock::EVENT_SEASON_PASS_LOCK) && player.goods.eventCoin < MostEventCoins)
        rates.eventCoin = player.goods.eventPass > 0 ? tables.commonData.GetEventPassPayDropRate()
                                                     : tables.commonData.GetEventPassFreeDropRate();
    return rates;
}

std::array<std::string, 3> GearDroppedOn(const TableData::StageInfo& stage)
{
    // Only the prefix tells the kinds apart: grade 3 gives w_item3, h_item3 and d_item3.
    const auto code = [&](std::string_view mark) { return fmt::format("{}item{}", mark, stage.dropItemGrade); };
    return {code("w_"), code("h_"), code("d_")};
}

void PayForKill(const TableData::StageInfo& stage, int64_t monsterCode, bool isBoss, Vec2 position)
{
    PayGold(GoldOfKill(stage, isBoss));
    GetStageDrop(stage, position);
    DataManager::Instance()->AddBookCount(monsterCode);
}

void AnnounceUnlocks(int stageNo)
{
    const TableData::CommonData& common = TableManager::Instance()->commonData;
    RedDotNotificationManager& redDots = *RedDotNotificationManager::Instance();

    const TableData::Common* hub = common.GetStageUnLock("content");
    // Without its table row the hub gets stage 0, which matches no clear as long as stages count
    // from 1.
    const int contentStages[] = {hub ? static_cast<int>(hub->value1) : 0, common.GetMutationUnlockStage(),
                                 common.GetSupplyUnlockStage(),           common.GetBuildingUnlockStage(),
                                 common.GetDefenseUnlockStage(),          common.GetPrisonUnlockStage()};
    // Features that share a stage raise the dot once, since the matches are only tested for being
    // there.
    if (std::ranges::count(contentStages, stageNo) > 0)
        redDots.OnNotification(RedDotKey::Content);

    // Whoever was promoted before could not be sent there yet.
    const DBData::Dungeon* building = DataManager::Instance()->dungeonList.Find("building");
    // The job dot needs a building record that exists and has gone beyond the first slot's floors;
    // a player without one gets no dot.
    if (stageNo == common.GetJobUnlockStage() && building && building->maxStage > IntDefine::FloorsPerSlot)
        redDots.OnNotification(RedDotKey::Job);
    if (stageNo == common.GetAbilityUnlockStage())
        OpenAbilities();
    if (stageNo == common.GetSystemOpeningUnlockStage()) {
        UIManager::Instance()->ShowToast(Tr("시스템 개방이 활성화 되었습니다."));
        redDots.OnNotification(RedDotKey::OpeningSystem);
    }
}

void CountStageClear(int stageNo)
{
    // One clear may count in several tables: stage 50 moves the tutorial and is reported as
    // tr_stage_50, stage 100 does the same with the guide, and stage 1 is only reported.
    for (const auto& [stage, step] : TutorialStages)
        if (stage == stageNo)
            QuestManager::AddTutorialProgressPoint(step, 1);
    for (const auto& [stage, step] : GuideStages)
        if (stage == stageNo)
            QuestManager::AddGuideProgressPoint(step, 1);
    if (std::ranges::count(ReportedStages, stageNo) > 0)
        Analytics::Instance()->LogEventAF(fmt::format("tr_stage_{}", stageNo));
}

} // namespace game
