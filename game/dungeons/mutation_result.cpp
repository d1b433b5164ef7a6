/*
 * Turns an ended run or sweep into a grade, a payment and a result popup, in that order.
 * SettleMutation picks the boss's own grading by level and leaves the tier empty when no row is
 * found, which also stops the payment. Pay changes the player's data first and then sends one
 * change that holds what was touched. The popup opens last, so the entries on its retry button are
 * those left after the payment. It keeps a copy of the run to word that button and to check a
 * retry.
 */
#include "game/dungeons/mutation_result.h"

#include "engine/scene/template.h"
#include "game/account/analytics.h"
#include "game/core/amount_text.h"
#include "game/core/rand_util.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/dungeons/mutation_rules.h"
#include "game/server/pending_saves.h"
#include "game/ui/item_card.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

/// It is paid, but has no slot.
constexpr std::string_view UnshownCurrency = "honor2_coin";

class UIPopup_MutationClear : public ResultPopup {
public:
    void SetData(const MutationRun& ended, std::string_view tier, const MutationReward& reward)
    {
        run = ended;
        // An empty tier means that the score found no grade, so the icon is hidden instead of
        // being asked for a sprite without a tier in its name.
        gradeIcon.SetActive(!tier.empty());
        if (!tier.empty())
            gradeIcon->SetSprite(MutationGradeIcon(run.level, tier));
        currentScoreText->SetText(Raw(GameUtil::GetDamageFormat(run.score)));
        newBest.SetActive(run.isScoreChange);
        goods.SetActive(!run.isFreeMode);
        freeNote.SetActive(run.isFreeMode);
        ShowReward(reward);

        exitBtn->SetText(run.isSweep ? Tr("닫기") : Tr("나가기"));
        sweepTenBtn.SetActive(run.isSweep && run.level == 1);
        // Reads `run`, so it has to come after the assignment above.
        NotifyPlayerCountView();
    }

    VIEWS(BaseViews<ResultPopup>(this), gradeIcon, currentScoreText, newBest, goods, freeNote, slot)

private:
    void ShowReward(const MutationReward& reward)
    {
        // The next free slot, and in the end the number in use. Rewards beyond the last slot are
        // left out of the view: with four slots and six rewards the first four show.
        size_t used = 0;
        const auto show = [&](std::string_view type, std::string_view code, int64_t count) {
            if (used < slot.size())
                slot[used++]->Show(type, code, Raw(fmt::format("x{}", count)));
        };
        for (const auto& [currency, amount] : reward.Currencies())
            if (currency != UnshownCurrency)
                show(currency, "", amount);
        for (const MutationReward::Gear& gear : reward.gear)
            show("equip", gear.code, gear.count);
        // Slots beyond those filled are switched off, so nothing from an earlier showing stays in
        // them.
        for (size_t place = 0; place < slot.size(); ++place)
            slot[place].SetActive(place < used);
    }

    void NotifyPlayerCountView() override
    {
        // The first boss has no daily entries and a free run takes none, so the label has no
        // count. Otherwise 2 entries left of 3 read "(2/3)".
        if (run.level == 1 || run.isFreeMode)
            return retryBtn->SetText(run.isSweep ? Tr("소탕하기") : Tr("다시하기"));
        const int left = SecondMutationEntries(*DataManager::Instance());
        const int limit = TableManager::Instance()->commonData.GetMutation2LimitCount();
        retryBtn->SetText(run.isSweep ? Tr("소탕하기 ({0}/{1})", left, limit) : Tr("다시하기 ({0}/{1})", left, limit));
    }

    bool MayRetry() override
    {
        // A free run needs only the unlock. A paid one must afford a single run, however many
        // `run.times` held.
        return IsMutationUnlocked(run.level) && (run.isFreeMode || CanPayMutation(run.level, 1));
    }

    View<Image> gradeIcon;
    View<Label> currentScoreText;
    View<> newBest;
    View<> goods;
    View<> freeNote;
    std::vector<View<RewardSlot>> slot;
    MutationRun run;
};

void ReportGrade(std::string tier)
{
    // The copy is lowered in place. The letters go through unsigned char because std::tolower is
    // undefined for negative values. Tier "A" is logged as "tr_mutant_a".
    std::ranges::transform(tier, tier.begin(), [](unsigned char letter) { return std::tolower(letter); });
    Analytics::Instance()->LogEventAF("tr_mutant_" + tier);
}

void Pay(const MutationRun& run, const MutationReward& reward)
{
    // Grants the reward and takes the cost in one step; the receipt names the lists that this
    // changed, and they are merged into the upload below.
    const GoodsReceipt receipt =
        PayMutation(*DataManager::Instance(), *TableManager::Instance(), reward, run.level, run.times);
    Change change = run.level == 1 ? MutationClear() : Mutation2Clear();
    change.Merge({.lists = receipt.lists, .money = true});
    if (run.isScoreChange)
        change.lists.insert(Upload::RaidSkin);
    if (!run.isSweep)
        change.lists.insert({Upload::QuestToday, Upload::EventQuest});
    PendingSaves::Instance()->Send(change);

    RedDotNotificationManager::Instance()->Refresh(receipt);
    // Only the second boss uses up a daily entry, so only then is the count announced as changed.
    if (run.level == 2)
        Publish(ResetDungeon::PlayCountRefresh);
}

} // namespace

COMPONENT(UIPopup_MutationClear);

void SettleMutation(const MutationRun& run)
{
    const DataManager& player = *DataManager::Instance();
    const Tables& tables = *TableManager::Instance();
    std::string tier;
    MutationReward reward;
    if (run.level == 1) {
        if (const TableData::RaidInfo* grade = tables.raidInfoData.GetRaidScoreInfo(run.score)) {
            tier = grade->tier;
            ReportGrade(tier);
            // A free run rolls zero times: it is graded and reported like a paid one, but its
            // reward stays empty.
            reward = RollGradeReward(*grade, run.isFreeMode ? 0 : run.times, player, tables, RandUtil::Shared());
        }
    } else if (const TableData::RaidInfo2* row = TierOfScore(run.score, tables, player.tierInfo.dayTier)) {
        tier = row->tier;
        if (!run.isFreeMode)
            reward = TierReward(*row, player.raidSeason == "Y");
    }

    // A score that cannot be graded costs nothing.
    if (!run.isFreeMode && !tier.empty())
        Pay(run, reward);
    ShowPopup<UIPopup_MutationClear>(UIType::PopupMutationClear, run, tier, reward);
}

void CountMutationQuests()
{
    QuestManager::AddQuestTodayProgressPoint(QuestType::DAILY_QUEST_DUNGEON_RAID, 1);
    QuestManager::AddEventQuestTodayProgressPoint(EventQuestType::DAILY_QUEST_DUNGEON_RAID, 1);
}

bool IsMutationUnlocked(int level)
{
    return !GameUtil::IsMenuLock(level == 1 ? MenuLock::DUNGEON4 : MenuLock::DUNGEON10, true);
}

bool CanPayMutation(int level, int times)
{
    // The first boss skips the count of entries. For the second one entry is enough whatever
    // `times` is, as PayMutation takes one for each call; `times` matters to the keys alone.
    return (level == 1 || HasEntriesLeft(SecondMutationEntries(*DataManager::Instance()))) && HasKeys(times);
}

SpriteName MutationGradeIcon(int level, std::string_view tier)
{
    return {"AtlasMutation", fmt::format("{}_{}", level == 1 ? "ConectJobGrade" : "Mutation2Tier", tier)};
}

} // namespace game
