/*
 * Claims the reward of a finished raid and shows the result. SetData fills in the figures, notes
 * the raid as unpaid and starts GetReward, which runs on MultiManager and leaves its outcome in a
 * RaidPayment that it shares with the popup. The reward button goes by that: it asks again, tells
 * of a refusal, or lays out the cards. On arrival ShowUnpaidRaids shows the raids to ask for again
 * one by one, and so claims them the same way.
 */
#include "game/raid/raid_result.h"

#include "engine/draw/particles.h"
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "game/chat/chat.h"
#include "game/core/amount_text.h"
#include "game/core/parse_number.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/arrival.h"
#include "game/raid/multi_manager.h"
#include "game/raid/raid_rules.h"
#include "game/raid/unpaid_raids.h"
#include "game/server/network_manager.h"
#include "game/shop/prize_reveal.h"
#include "game/ui/popup_openers.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

constexpr double BoxSeconds = 0.8;
constexpr double CardSeconds = 0.2;
constexpr double RewardButtonRestSeconds = 1;
/// Of exactly so many rewards, each kind gets one card, and all are shown at once.
constexpr size_t TalliedRewardCount = 300;

/// The world's chat hears who has won one of these.
constexpr std::pair<std::string_view, std::string_view> FamousItems[] = {
    {"w_item23", "신화3등급 무기"}, {"d_item23", "신화3등급 바디파츠"}, {"h_item23", "신화3등급 머리파츠"}};

/// The reward of one raid. The popup only watches it, so closing that loses nothing.
struct RaidPayment {
    GameData::MultiRaidClearInfo result;
    // True while a request is under way, which keeps AskForReward from sending a second one.
    bool isAsking = false;
    std::optional<Claim> settled; ///< Paid, or refused for good.
};

// Holds the payment by a shared pointer of its own, as the popup may be closed or take up another
// raid before the server answers. Without an answer settled stays empty and the raid stays noted,
// so it can be asked for again.
Routine GetReward(std::shared_ptr<RaidPayment> payment)
{
    const Tables& tables = *TableManager::Instance();
    payment->isAsking = true;
    const auto drawn = co_await NetworkManager::API().SaveRaidReward(RaidClaimOf(tables, payment->result));
    payment->isAsking = false;
    if (!drawn)
        co_return;

    // No co_await stands between clearing isAsking and this, so PressReward cannot find both empty
    // after a good answer and ask twice. The cards can be opened from here on, even while the save
    // is under way.
    payment->settled = ClaimRaidReward(*DataManager::Instance(), tables, payment->result, drawn->items);
    const std::optional<Saving> saving = Pay(*payment->settled);
    for (const GameData::GoodsItem& line : payment->settled->goods)
        for (const auto& [code, name] : FamousItems)
            if (line.code == code)
                ChattingControlManager::Instance()->SendGetItemText(Tr(name).ToString());
    // The note goes at once if there is nothing to save, else only after a save that succeeded; a
    // failed one leaves the raid noted.
    if (!saving || co_await *saving)
        ForgetRaid(payment->result.id);
}

// No count for equipment and artifacts; a count that does not parse is shown as 0.
Text CardCountText(const GameData::GoodsItem& line)
{
    if (line.type == "equip" || line.type == "artifact")
        return {};
    return Raw("x" + GameUtil::GetCommaFormat(ParseNumber<double>(line.count).value_or(0)));
}

// The count is part of the kind: three lines of 10 and one of 20 of the same goods leave two
// cards. The sort is needed since unique drops only equal neighbours.
std::vector<GameData::GoodsItem> OneOfEachKind(std::vector<GameData::GoodsItem> goods)
{
    const auto kind = [](const GameData::GoodsItem& line) { return std::tie(line.type, line.code, line.count); };
    std::ranges::sort(goods, {}, kind);
    goods.erase(std::ranges::unique(goods, {}, kind).begin(), goods.end());
    return goods;
}

class UIPopup_OnlineRaidClear : public UIPop {
public:
    void SetData(const GameData::MultiRaidClearInfo& result)
    {
        beforePanel.SetActive(true);
        afterPanel.SetActive(false);
        clearTimeTxt->SetText(Tr("{0}초", result.clearTime));
        totalDamageTxt->SetText(Raw(GameUtil::GetDamageFormat(result.totalDamage)));
        rankTxt->SetText(Tr("{0}위", result.rank));
        const RaidRewardCounts counts = RaidRewardCounts::Of(*TableManager::Instance(), result);
        basic.Show(counts.basic);
        waveClear.Show(counts.waveClear);
        contribution.Show(counts.contribution);

        // A fresh payment for each result, so a request for an earlier raid that is still under
        // way writes to its own.
        payment = std::make_shared<RaidPayment>(result);
        // Before the request, so that the raid is on record if the answer does not come.
        RememberRaid(result);
        AskForReward();
    }

    VIEWS(beforePanel, clearTimeTxt, totalDamageTxt, rankTxt, basic, waveClear, contribution, rewardBtn, afterPanel,
          box, burst, cards, prevBtn, close)

private:
    struct RewardInfo {
        View<> line;
        View<Label> value;
        VIEWS(line, value)

        void Show(int count)
        {
            line.SetActive(count > 0);
            value->SetText(Raw(fmt::format("X{}", count)));
        }
    };

    void OnCreated() override
    {
        rewardBtn->OnBusyClick(*this, RewardButtonRestSeconds, [this] { PressReward(); });
        for (const View<Button>& button : {prevBtn, close})
            button->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    void Close() override
    {
        for (const Ref<UIElement_Gacha>& card : std::exchange(rewardItemList, {}))
            card->Owner().Destroy();
        MultiManager::Instance()->LeaveForStage();
    }

    /// The server only draws, so a request that has failed can be made again.
    void AskForReward()
    {
        if (!payment->isAsking)
            MultiManager::Instance()->Start(GetReward(payment), Step::RealTime);
    }

    // A press before the outcome is known also sends a failed request again; AskForReward ignores
    // it while one is under way.
    void PressReward()
    {
        if (!payment->settled) {
            UIManager::Instance()->ShowToast(Tr("네트워크 처리중입니다.잠시만 기다려주세요."));
            AskForReward();
        } else if (!payment->settled->refusal.empty()) {
            TellRefusal(payment->settled->refusal);
        } else {
            opening.Restart(RewardOpenEvent(payment->settled->goods));
        }
    }

    Routine RewardOpenEvent(std::vector<GameData::GoodsItem> goods)
    {
        beforePanel.SetActive(false);
        prevBtn.SetActive(false);
        afterPanel.SetActive(true);
        if (goods.size() == TalliedRewardCount) {
            goods = OneOfEachKind(std::move(goods));
            box.SetActive(false);
            for (int place = 0; place < std::ssize(goods); ++place)
                ShowCard(goods, place);
            co_return;
        }

        co_await box->Open({"AtlasRaidLobby", "box"}, {"AtlasRaidLobby", "box_lid"}, BoxSeconds);
        // The way back returns before the cards do, as thirty of them take six seconds more. The
        // routine ends when the popup is deactivated.
        prevBtn.SetActive(true);
        burst->Play();
        for (int place = 0; place < std::ssize(goods); ++place) {
            co_await Seconds(CardSeconds);
            ShowCard(goods, place);
        }
    }

    // Fills and places the card before making it active, and keeps a Ref for Close, which destroys
    // the cards.
    void ShowCard(std::span<const GameData::GoodsItem> goods, int place)
    {
        UIElement_Gacha& card = *Instantiate("GachaSlot", &*cards).Get<UIElement_Gacha>();
        rewardItemList.emplace_back(card);
        card.SetData(goods[place].type, goods[place].code, CardCountText(goods[place]));
        card.Place(place, goods.size());
        card.Owner().SetActive(true);
    }

    View<> beforePanel;
    View<Label> clearTimeTxt, totalDamageTxt, rankTxt;
    RewardInfo basic, waveClear, contribution;
    View<Button> rewardBtn;

    View<> afterPanel;
    View<GachaBox> box;
    View<Particles> burst;
    View<> cards;
    View<Button> prevBtn, close;

    std::shared_ptr<RaidPayment> payment;
    std::vector<Ref<UIElement_Gacha>> rewardItemList;
    RoutineGroup opening{this, Step::Frame, EndsOn::Deactivation};
};

/// A result that is shown claims its reward.
Task<> ShowUnpaidRaids(TimeSpan)
{
    for (const GameData::MultiRaidClearInfo& result : RaidsToAskForAgain()) {
        ShowOnlineRaidClear(result);
        co_await Until([] { return !IsOnlineRaidClearShown(); });
    }
}

// Registers the step by being constructed; nothing here calls it by name.
const OnArrival joined(ArrivalStep::RaidReward, ShowUnpaidRaids);

} // namespace

COMPONENT(UIPopup_OnlineRaidClear);

void ShowOnlineRaidClear(const GameData::MultiRaidClearInfo& result)
{
    ShowPopup<UIPopup_OnlineRaidClear>(UIType::PopupOnlineRaid_Clear, result);
}

bool IsOnlineRaidClearShown()
{
    return UIManager::Instance()->IsOpenUI(UIType::PopupOnlineRaid_Clear);
}

} // namespace game
