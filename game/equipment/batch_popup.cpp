/*
 * Trades spare copies of gear for higher items or soul stones in one batch, and supplies the steps
 * that other exchanges share. SetData stores the batch and previews its yield; Confirm has Apply
 * make the exchange and queue its changes, then sends them and announces the result. The flag
 * isApplied links these steps: once it is set, the preview stands still and a further press just
 * sends again. What differs in wording, lock and quests comes from a table indexed by the exchange
 * type.
 */
#include "game/equipment/batch_popup.h"

#include "engine/base/numbers.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/equipment/equipment_rules.h"
#include "game/equipment/gear_popup.h"
#include "game/server/pending_saves.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

constexpr EquipExpectationType Synthesis = EquipExpectationType::Synthesis;

constexpr double YesLockSeconds = 1;

// Holds what sets one kind of exchange apart in texts, sound, lock and quests, so the shared
// functions need no branch on the type.
struct Exchange {
    std::string_view verb, explanation, lack, done, sound;
    MenuLock lock;
    TutorialType tutorial;
    QuestType dailyQuest;
    EventQuestType eventQuest;
};

// The order must follow EquipExpectationType, because ExchangeOf uses the enum value as the index:
// Synthesis is 0 and Dismantle is 1. A new type needs its row at the same place.
constexpr Exchange Exchanges[] = {
    {"합성하기", "해당 장비 등급 이하의 모든 장비가\r\n합성되어 다음의 장비를 획득합니다.", "합성 재료가 부족합니다.",
     "합성이 완료되었습니다.", Sfx::ItemSyn, MenuLock::EQUIP_SYNTHESIS, TutorialType::TUTORIAL_EQUIP_SYNTHESIS,
     QuestType::DAILY_QUEST_EQUIP_SYNTHESIS, EventQuestType::EQUIP_SYNTHESIS},
    {"분해하기", "해당 장비 등급 이하의 모든 장비가\r\n일괄분해 되며 아래 소울을 획득합니다.",
     "분해 재료가 부족합니다.", "분해가 완료되었습니다.", Sfx::ItemDecom, MenuLock::EQUIP_DISMANTLE,
     TutorialType::TUTORIAL_EQUIP_DISMANTLE, QuestType::DAILY_QUEST_EQUIP_DISMANTLE, EventQuestType::EQUIP_DISMANTLE},
};

const Exchange& ExchangeOf(EquipExpectationType type)
{
    return Exchanges[static_cast<size_t>(type)];
}

/// The fight goes on behind it, so both the preview and the deed count the copies that are there at their moment.
class UIPopup_EquipExpectation : public UIPop {
public:
    // Keeps the codes instead of the pointers, so the list need not outlive the call. Their order
    // matters: synthesis goes up to the last one.
    void SetData(EquipExpectationType newType, const std::vector<const GameData::Gear*>& list)
    {
        type = newType;
        codes.clear();
        std::ranges::transform(list, std::back_inserter(codes), &GameData::Gear::code);
        // The popup may be shown again after an earlier batch, and a flag left set would make
        // Confirm skip the new exchange.
        isApplied = false;
        title->SetText(Tr(ExchangeOf(type).verb));
        contentTxt->SetText(Tr(ExchangeOf(type).explanation));
        yesBtn->SetText(Tr(ExchangeOf(type).verb));
        ShowPreview();
    }

    VIEWS(title, contentTxt, result, resultName, resultCount, yesBtn, cancel, close)

private:
    void OnCreated() override
    {
        yesBtn->OnBusyClick(*this, [this] { return Confirm(); });
        for (const View<Button>& button : {cancel, close})
            button->onClick.Listen(*this, [this] { ClosePopup(); });
        // Redraws for changes to the list of the shown kind. After the deed it must not, since the
        // yield would then be counted from what is left.
        Subscribe<EventBus<List>>(*this, [this](const EventBus<List>& changed) {
            if (Owner().IsActive() && !isApplied && changed.event == GearScreens::Of(LastCode()).list)
                ShowPreview();
        });
    }

    // Points into codes, so the view holds until SetData changes them. An empty batch gives an
    // empty view.
    std::string_view LastCode() const { return codes.empty() ? std::string_view() : codes.back(); }

    /// Items made, or soul stones.
    int64_t Yield() const
    {
        // Counted anew on each call. Synthesis depends on the last code alone, dismantling on the
        // whole set of codes.
        const DataManager& player = *DataManager::Instance();
        return type == Synthesis ? SynthesisYieldUpTo(player, LastCode())
                                 : DismantleYieldOfAll(player, *TableManager::Instance(), codes);
    }

    void ShowPreview()
    {
        const GameData::Gear* target = SynthesisTarget(*DataManager::Instance(), LastCode());
        const std::string_view goodsType = type == Synthesis ? "equip" : "soul_stone";
        // Stays empty for dismantling, and for a synthesis that has no target.
        const std::string code = target && type == Synthesis ? target->code : "";
        const int64_t yield = Yield();
        result.SetActive(!codes.empty());
        result->Show(goodsType, code);
        resultName->SetText(GoodsName(goodsType, code));
        resultCount->SetText(type == Synthesis ? Raw(FormatValue(yield, "#,##0")) : Tr("{0}개", yield));
        // This changes the look but does not disable the button. A press on the grey one still
        // reaches Apply, which tells the player what is lacking.
        yesBtn->SetLook(yield > 0 ? "primaryButton" : "greyButton");
    }

    /// If the save fails, the deed stands and goes on being sent; another press then only waits for it again.
    Routine Confirm()
    {
        PlaySound(Sfx::Click);
        // SetData may change the type while the save is awaited, so the announcement uses the one
        // that was pressed.
        const EquipExpectationType confirmed = type;
        // Once the exchange is made, the first test skips Apply, so pressing again after a failed
        // save cannot use up copies twice.
        if (!isApplied && !Apply()) {
            co_await Seconds(YesLockSeconds);
        } else if (co_await PendingSaves::Instance()->Send({.money = true})) {
            AnnounceDone(confirmed);
            // If SetData brought in a new batch during the wait, the flag is false again and the
            // popup stays open for it.
            if (isApplied)
                ClosePopup();
        }
    }

    // Returns false before anything is used up, either because the menu is shut or because the
    // batch yields nothing.
    bool Apply()
    {
        if (IsShut(type))
            return false;
        // Must be counted before the exchange, which uses up the very copies that it counts.
        const int points = Saturate<int>(Yield());
        if (points == 0) {
            RefuseForLack(type);
            return false;
        }

        DataManager& player = *DataManager::Instance();
        const Tables& tables = *TableManager::Instance();
        // Set before the exchange, so a list event raised during it no longer redraws the preview.
        isApplied = true;
        // The exchange runs as an argument, so it is finished before BookExchange counts and
        // queues it. A yield of 12 gives 12 points to the quests and 12 to the event.
        BookExchange(
            type, type == Synthesis ? SynthesizeUpTo(player, tables, LastCode()) : DismantleAll(player, tables, codes),
            points, points);
        Publish(UI::EquipPopupRefresh);
        return true;
    }

    View<Label> title;
    View<Label> contentTxt;
    View<RewardSlot> result;
    View<Label> resultName;
    View<Label> resultCount;
    View<Button> yesBtn;
    View<Button> cancel;
    View<Button> close;
    EquipExpectationType type = Synthesis;
    std::vector<std::string> codes;
    bool isApplied = false;
};

} // namespace

COMPONENT(UIPopup_EquipExpectation);

void ShowEquipExpectation(EquipExpectationType type, const std::vector<const GameData::Gear*>& list)
{
    ShowPopup<UIPopup_EquipExpectation>(UIType::PopupEquipExpectation, type, list);
}

bool IsShut(EquipExpectationType type)
{
    return GameUtil::IsMenuLock(ExchangeOf(type).lock, true);
}

void RefuseForLack(EquipExpectationType type)
{
    TellRefusal(ExchangeOf(type).lack);
}

// The event has its own number because a caller may weigh it differently; the batch passes the
// same one twice.
void CountExchange(EquipExpectationType type, int points, int eventPoints)
{
    QuestManager::AddTutorialProgressPoint(ExchangeOf(type).tutorial, points);
    QuestManager::AddQuestTodayProgressPoint(ExchangeOf(type).dailyQuest, points);
    QuestManager::AddEventQuestTodayProgressPoint(ExchangeOf(type).eventQuest, eventPoints);
    PendingSaves::Instance()->Add({{Upload::QuestToday, Upload::EventQuest}});
}

// Queues the quest counts and the receipt's changes but does not send them. The caller does that,
// as Confirm does with Send.
void BookExchange(EquipExpectationType type, const GoodsReceipt& receipt, int points, int eventPoints)
{
    CountExchange(type, points, eventPoints);
    PendingSaves::Instance()->Add(Change::Of(receipt));
    RedDotNotificationManager::Instance()->Refresh(receipt);
}

void AnnounceDone(EquipExpectationType type)
{
    UIManager::Instance()->ShowToast(Tr(ExchangeOf(type).done), ExchangeOf(type).sound);
}

} // namespace game
