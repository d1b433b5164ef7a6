/*
 * A draw is asked of the server first, and the popup only reveals what came back. SetData starts
 * the routine Drawing, which reveals the items and, while the continue toggle is on, pays for and
 * reveals further draws in a loop. The extra buttons start the same routine again without items.
 * While it runs the buttons are hidden and closing is disabled, and `count` must stay the same, as
 * Reveal chooses its pace and the box's look by it.
 */
#include "game/shop/gacha_popup.h"

#include "engine/draw/particles.h"
#include "engine/scene/template.h"
#include "engine/widget/clips.h"
#include "engine/widget/toggle.h"
#include "game/account/analytics.h"
#include "game/core/event_bus.h"
#include "game/core/pacing.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/draw_offers.h"
#include "game/server/network_manager.h"
#include "game/shop/price_text.h"
#include "game/shop/prize_reveal.h"
#include "game/shop/shop_rules.h"
#include "game/ui/popup_openers.h"
#include "game/ui/refusal.h"
#include "game/ui/reveal_pace.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

using Items = std::vector<std::string>;

constexpr int LargeDraw = 90;    ///< It is revealed row by row.
constexpr int TalliedDraw = 300; ///< Each item is shown once, with its copies.

constexpr double AfterglowSeconds = 1;

constexpr std::string_view SpeedKey = "gachaSpeed";
constexpr std::string_view ContinueKey = "gachaContinue";

/// A count without a price is for the server to judge.
bool IsCovered(std::string_view kind, int count)
{
    // With no price the limit is 0, so the offer counts as covered unless the balance is negative.
    return DataManager::Instance()->goods.diamond >= DrawPrice(kind, count).value_or(0);
}

/// Tells the player who cannot.
bool CanPay(std::string_view kind, int count)
{
    const bool isCovered = IsCovered(kind, count);
    if (!isCovered)
        TellRefusal("다이아가 부족합니다.");
    return isCovered;
}

class UIPopup_Gacha : public UIPop {
public:
    /// A bonus box has no kind, and cannot be drawn again.
    void SetData(std::string drawnKind, int askedFor, Items items, ClaimGuard taken)
    {
        kind = std::move(drawnKind);
        // openingCount keeps what the first button offers, while `count` follows the latest draw.
        // Opened with 30 and then drawn with 90, the popup still offers 30 on that button.
        count = openingCount = askedFor;
        guard = std::move(taken);

        // Nobody is notified, as the listener would only write back the setting that was just
        // read.
        speedToggle->SetOn(PrefsUtil::GetBool(SpeedKey), Notify::Nobody);
        continueToggle.SetActive(!kind.empty());
        drawing.Restart(Drawing(std::move(items)));
    }

    VIEWS(box, burst, slot, btnPanel, addBuyBtn, addBuyBtn90, addBuyBtn300, confirmBtn, speedToggle, continueToggle,
          close)

private:
    void OnCreated() override
    {
        addBuyBtn->onClick.Listen(*this, [this] { ReStartGacha(openingCount); });
        addBuyBtn90->onClick.Listen(*this, [this] { ReStartGacha(LargeDraw); });
        addBuyBtn300->onClick.Listen(*this, [this] { ReStartGacha(TalliedDraw); });
        for (const View<Button>& button : {confirmBtn, close})
            button->onClick.Listen(*this, [this] { ClosePopup(); });
        speedToggle->onChanged.Listen(*this, [](bool isOn) { PrefsUtil::SetBool(SpeedKey, isOn); });
        continueToggle->onChanged.Listen(*this, [this](bool isOn) {
            PrefsUtil::SetBool(ContinueKey, isOn);
            // Switching it on after a reveal starts the next draw at once. During a reveal
            // ReStartGacha does nothing, and the loop in Drawing sees the toggle when the reveal
            // ends.
            if (isOn && CanPayOrStop())
                ReStartGacha(count);
        });
    }

    void OnDeactivated() override
    {
        UIPop::OnDeactivated();
        // Gives up the popup's hold on the claim, which it has kept through the reveal and any
        // further draws.
        guard = {};
        HideSlots();
        box.SetActive(false);
    }

    void ShowOffer(Button& button, int draws, std::string_view look) const
    {
        // Offered only if the kind can be drawn again and has a price for this many.
        button.Owner().SetActive(!kind.empty() && DrawPrice(kind, draws));
        ShowDrawOffer(button, kind, draws, look);
    }

    bool IsContinue() const { return !kind.empty() && continueToggle->IsOn(); }

    bool CanPayOrStop()
    {
        if (CanPay(kind, count))
            return true;
        // The toggle is also taken away, so the popup does not go on trying with too few diamonds.
        // SetData brings it back at the next opening.
        continueToggle->SetOn(false);
        continueToggle.SetActive(false);
        return false;
    }

    void ReStartGacha(int draws)
    {
        // Checked before `count` is changed, because a running reveal still reads it.
        if (drawing.IsRunning())
            return;
        count = draws;
        drawing.Restart(Drawing(std::nullopt));
    }

    /// Reveals these items, or else a new draw's, and then draws on for as long as the player wants and can.
    Routine Drawing(std::optional<Items> items)
    {
        SetButtons(false);
        if (!items)
            items = co_await DrawAgain();
        while (items) {
            // The items are taken out before the wait, so the loop ends by itself unless DrawAgain
            // puts new ones in.
            co_await Reveal(*std::exchange(items, std::nullopt));
            if (IsContinue())
                items = co_await DrawAgain();
        }
        // This also prices the buttons again, now with the balance that the draws have left.
        SetButtons(true);
    }

    Task<std::optional<Items>> DrawAgain()
    {
        if (!CanPayOrStop())
            co_return std::nullopt;
        if (const auto drawn = co_await NetworkManager::API().GetGacha(kind, count))
            co_return drawn->items;
        // A failed request ends the loop but leaves the toggle in sight, so the player may switch
        // it on to try again.
        continueToggle->SetOn(false);
        co_return std::nullopt;
    }

    Task<> Reveal(Items items)
    {
        // Read once for each reveal; a change in the middle counts from the next one.
        const bool isFast = speedToggle->IsOn();
        const RevealPace pace = isFast ? FastReveal : UsualReveal;
        const bool isTallied = count == TalliedDraw;
        const bool isLarge = count == LargeDraw;
        const std::vector<DrawnItem> shown =
            isTallied ? Tally(items) : std::vector<DrawnItem>(items.begin(), items.end());
        // Slots are filled while hidden, before the box opens, and then only need to be activated
        // one by one.
        const int columns = FillSlots(shown);

        // The box is skipped for a tallied draw, and for a large one at fast speed.
        if (!isTallied && !(isLarge && isFast))
            co_await box->Open({"AtlasShop", "box_" + BoxSkin()}, {"AtlasShop", "lid_" + BoxSkin()}, pace.before);
        burst->Play();
        const Ticks start = Time().Now();
        // Due times add up from one start instead of waiting from slot to slot, so late frames do
        // not pile up. A large draw waits only where a row begins: with 90 slots in 15 columns
        // that is at 15, 30, 45, 60 and 75, five times pace.row in all.
        double due = 0;
        for (size_t i = 0; i < std::min(shown.size(), slot.size()); ++i) {
            if (isTallied)
                due += FastReveal.item; // All in one frame would be too many new pictures for it.
            else if (!isLarge)
                due += pace.item;
            else if (i > 0 && i % columns == 0)
                due += pace.row;
            co_await SecondsAfter(start, due);
            slot[i].SetActive(true);
        }
        // Usually this is one second after the last item was due. A tallied draw counts from the
        // start instead, however many items it had.
        co_await SecondsAfter(start, AfterglowSeconds + (isTallied ? pace.before : due));
    }

    std::string BoxSkin() const
    {
        return kind == "orora" ? "boss2" : count == 30 || count == LargeDraw ? "boss" : "normal";
    }

    /// They stay hidden. Gives the number of columns.
    int FillSlots(std::span<const DrawnItem> items)
    {
        HideSlots();
        // Items beyond the slots of the layout are not shown, though the player has them.
        const int used = std::min(items.size(), slot.size());
        for (int i = 0; i < used; ++i) {
            slot[i]->Place(i, used);
            slot[i]->SetData("equip", items[i].code,
                             items[i].copies > 0 ? Raw(std::to_string(items[i].copies)) : Text());
        }
        return UIElement_Gacha::Columns(used);
    }

    void HideSlots()
    {
        for (const View<UIElement_Gacha>& each : slot)
            each.SetActive(false);
    }

    void SetButtons(bool areOffered)
    {
        ShowOffer(*addBuyBtn, openingCount, "primaryButton");
        ShowOffer(*addBuyBtn90, LargeDraw, "buyButton");
        ShowOffer(*addBuyBtn300, TalliedDraw, "buyButton");
        btnPanel.SetActive(areOffered);
        close->SetInteractable(areOffered);
    }

    View<GachaBox> box;
    View<Particles> burst;
    std::vector<View<UIElement_Gacha>> slot;
    View<> btnPanel;
    View<Button> addBuyBtn;
    View<Button> addBuyBtn90;
    View<Button> addBuyBtn300;
    View<Button> confirmBtn;
    View<Toggle> speedToggle;
    View<Toggle> continueToggle;
    View<Button> close;

    std::string kind;
    int openingCount = 0;
    int count = 0; ///< Of the draw that is shown or asked for.
    ClaimGuard guard;
    RoutineGroup drawing{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace

COMPONENT(UIPopup_Gacha);

void ShowDrawOffer(Button& button, std::string_view kind, int count, std::string_view look)
{
    button.SetText(Raw(fmt::format("x {}    ", count)) + PriceText("diamond", DrawPrice(kind, count).value_or(0)));
    button.SetLook(IsCovered(kind, count) ? look : "greyButton");
}

Task<> OpenGacha(std::string kind, int count, ClaimGuard guard)
{
    if (!CanPay(kind, count))
        co_return;
    if (const auto drawn = co_await NetworkManager::API().GetGacha(kind, count))
        ShowPopup<UIPopup_Gacha>(UIType::PopupGacha, kind, count, drawn->items, guard);
}

Task<> OpenAdsGacha(ClaimGuard guard)
{
    const auto drawn = co_await NetworkManager::API().GetAdsReward();
    if (!drawn)
        co_return;
    // The empty kind marks a bonus box, which hides the draw buttons and the continue toggle. The
    // number of items stands in for the count, so a box of 30 gets the "boss" skin and one of 5
    // the "normal" one.
    ShowPopup<UIPopup_Gacha>(UIType::PopupGacha, "", std::ssize(drawn->items), drawn->items, guard);
    // The count is loaded anew so that the event names the stage after this box; if loading fails,
    // no event is logged.
    if (co_await NetworkManager::API().LoadGoodsType(GoodsType::Adrand))
        Analytics::Instance()->LogEventAF(fmt::format("tr_shop_stage_{}", DataManager::Instance()->adrand.count));
    // Sent after the load, so the draw tab refreshes with the new count, and sent even if the load
    // failed.
    Publish(UI::AdsGachaViewRefresh);
}

} // namespace game
