/*
 * One popup lists goods over a price button and serves two kinds of sale. A bundle is paid for and
 * granted here by SellBundle, while a catalogue package is handed on to BuyProduct. Both forms of
 * SetData fill the same views through Fill and leave in `buy` what a press has to do, so the
 * button's listener need not know which sale is shown.
 */
#include "game/shop/bundle_popup.h"

#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "engine/widget/list_view.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/claim_guard.h"
#include "game/core/parse_number.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/server/pending_saves.h"
#include "game/shop/price_text.h"
#include "game/shop/purchase.h"
#include "game/ui/item_card.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

class StorePackageViewItem : public Component {
public:
    void SetItemData(const GameData::GoodsItem& line)
    {
        // Only "equip" lines are looked up in the equipment table; other goods, and codes it does
        // not find, go without the grade in brackets.
        const auto* item =
            line.type == "equip" ? TableManager::Instance()->equipInfoData.GetEquipInfo(line.code) : nullptr;
        const Text grade = item ? Raw("[") + Tr(item->grade) + Raw("] ") : Text();
        slot->Show(line.type, line.code);
        itemNameTxt->SetText(grade + GoodsName(line.type, line.code));
        // A count that does not parse as a number is shown as x0.
        itemCountTxt->SetText(Tr("x{0}개", GameUtil::GetCommaFormat(ParseNumber<double>(line.count).value_or(0))));
    }

    VIEWS(slot, itemNameTxt, itemCountTxt)

private:
    View<RewardSlot> slot;
    View<Label> itemNameTxt;
    View<Label> itemCountTxt;
};

class UIPopup_ProductPurchase : public UIPop {
public:
    void SetData(Text name, Bundle bundle)
    {
        const PayType* payType = PayType::Of(bundle.payType);
        // An unknown pay type gives null and so a grey button. The look is only a hint, since
        // SellBundle compares the balance again at the press.
        Fill(name, bundle.goods, PriceText(bundle.payType, bundle.price),
             payType && payType->Covers(*DataManager::Instance(), bundle.price));
        buy = [=, this] { Start(SellBundle(name, bundle)); };
    }

    void SetData(const DBData::Store& package)
    {
        Fill(Tr(package.title), package.item, PriceText(package), CanBuy(package));
        // The package is captured by copy, because the reference need not outlive this call while
        // the closure waits for a press.
        buy = [=, this] {
            ClosePopup();
            BuyProduct(package);
        };
    }

    VIEWS(title, goods, priceBtn, close)

private:
    void OnCreated() override
    {
        priceBtn->OnBusyClick(*this, ButtonRestSeconds, [this] {
            // Running a copy keeps the closure alive to its end, even if SellBundle clears `buy`
            // meanwhile. An empty `buy` makes the press do nothing.
            if (const std::function<void()> pressed = buy)
                pressed();
        });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    void Fill(const Text& name, std::vector<GameData::GoodsItem> lines, const Text& price, bool canBuy)
    {
        // Only this copy of the list is thinned out; the sale still passes on the bundle's full
        // goods.
        std::erase_if(lines, GameUtil::GivesNothing);
        title->SetText(name);
        priceBtn->SetText(price);
        priceBtn->SetLook(canBuy ? "primaryButton" : "greyButton");
        goods->Show<StorePackageViewItem>(
            lines.size(), [lines](StorePackageViewItem& row, int index) { row.SetItemData(lines[index]); });
    }

    Routine SellBundle(Text name, Bundle bundle)
    {
        const ClaimGuard guard = ClaimGuard::Take();
        if (!guard)
            co_return;
        if (!bundle.IsForSale(*TableManager::Instance()))
            co_return TellRefusal("가격 정보에 문제가 있습니다.");
        DataManager& player = *DataManager::Instance();
        const PayType& payType = *PayType::Of(bundle.payType);
        if (!payType.Covers(player, bundle.price))
            co_return TellRefusal("재화가 부족합니다.");

        // Cleared before paying and before the wait below, so that another press cannot pay twice.
        // The refusals above leave it in place, and the player can try again.
        buy = nullptr;
        const GoodsReceipt receipt =
            PayAndReceive(player, *TableManager::Instance(), payType, bundle.price, bundle.goods);
        Change change = Change::Of(receipt);
        change.log = fmt::format("{} : {}", name.ToString(), bundle.price);
        RedDotNotificationManager::Instance()->Refresh(receipt);

        // A save that fails is sent again by itself, so the goods are the player's either way.
        co_await PendingSaves::Instance()->Send(change);
        PlaySound(Sfx::Get);
        ClosePopup();
    }

    View<Label> title;
    View<ListView> goods;
    View<Button> priceBtn;
    View<Button> close;
    std::function<void()> buy; ///< Empty once a bundle is sold.
};

} // namespace

COMPONENT(StorePackageViewItem);
COMPONENT(UIPopup_ProductPurchase);

void ShowProductPurchase(Text title, Bundle bundle)
{
    ShowPopup<UIPopup_ProductPurchase>(UIType::PopupProductPurchase, title, bundle);
}

void ShowPackageInfo(const DBData::Store& package)
{
    ShowPopup<UIPopup_ProductPurchase>(UIType::PopupProductPurchase, package);
}

} // namespace game
