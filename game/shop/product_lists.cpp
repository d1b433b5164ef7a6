/*
 * Fills the shop's lists of products and turns a press on one into a purchase or a refusal. A
 * StoreAdapter copies the catalogue of its category, drops the packages that must not show and
 * gives each remaining product to a ProductView by its index. That base class draws the common
 * part and calls its subclass for the price lines, the sold-out test and the press. Rows are not
 * updated one by one: news of the catalogue or of the player's goods refills the whole list, so a
 * row must be ready to take another product at any time.
 */
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "engine/widget/image.h"
#include "engine/widget/list_view.h"
#include "game/core/audio_manager.h"
#include "game/core/claim_guard.h"
#include "game/core/event_bus.h"
#include "game/core/plain_text.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/shop/bundle_popup.h"
#include "game/shop/price_text.h"
#include "game/shop/purchase.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

using DBData::Store;

// The last resort of PictureOf. It is returned without asking HasSprite, unlike the names in
// Pictures.
constexpr std::string_view PlainPicture = "bossbox";
// StoreAdapter compares the list's row template with this name. Under any other name packages
// count as grid cells, and IsInGrid filters them instead of HasCard.
constexpr std::string_view PackageCard = "StorePackageItem";
/// A grid of packages shows it whether or not it is on sale.
constexpr std::string_view StandingPackage = "package_limit_step3_post_5";

// One sprite, written as atlas and name with a slash between, and the products that wear it.
// PictureOf takes the value of the parsed name without a test, so each entry must keep this form.
struct Picture {
    std::string_view sprite;
    std::vector<std::string_view> products; ///< Their codes.
};

/// The first that exists counts.
const Picture Pictures[] = {
    {"AtlasShop/dia1", {"item_unlimit_none_post_26", "item_unlimit_none_provision_25"}},
    {"AtlasShop/dia2",
     {"item_unlimit_none_post_27", "item_unlimit_none_provision_32", "item_unlimit_none_provision_40"}},
    {"AtlasShop/dia3", {"item_unlimit_none_post_28", "item_unlimit_none_provision_33"}},
    {"AtlasShop/dia4", {"item_unlimit_none_post_29"}},
    {"AtlasShop/dia5", {"item_unlimit_none_post_30"}},
    {"AtlasShop/ad_ticket", {"ios_item_limit_none_provision_1"}},
    {"AtlasShop/pass_ticket", {"ios_item_season_none_provision_2"}},
    {"AtlasShop/nick_ticket", {"item_unlimit_none_provision_86"}},
    {"AtlasShop/gold_ticket", {"item_season_none_provision_123"}},
    {"AtlasShop/dia_ticket", {"item_season_none_provision_124"}},
    {"AtlasShop/attack_ticket", {"item_season_none_attackbuff"}},
    {"AtlasShop/majang_ticket", {"item_season_none_majangbuff"}},
    {"AtlasShop/equip_ticket", {"item_season_none_equipbuff"}},
    {"AtlasShop/dia_raid_ticket", {"item_unlimit_none_provision_34"}},
    // Older packs have no other for the first.
    {"AtlasShop/raid_ticket",
     {"item_unlimit_none_provision_34", "item_limit_none_provision_127", "item_limit_none_provision_172"}},
    {"AtlasShop/Goods_Key",
     {"item_daily_none_provision_24", "item_daily_none_post_31", "item_unlimit_none_provision_150"}},
    {"AtlasShop/linkstone35", {"item_unlimit_none_provision_37", "item_unlimit_none_provision_41"}},
    {"AtlasShop/linkstone100", {"item_unlimit_none_provision_38", "item_limit_none_provision_171"}},
    {"AtlasShop/ico_post_link", {"item_unlimit_none_provision_36"}},
    {"AtlasShop/ico_post_magic_stone", {"item_unlimit_none_provision_45"}},
    {"AtlasShop/ico_post_soul_stone", {"item_unlimit_none_provision_46"}},
    {"AtlasShop/ico_post_moon_stone", {"item_unlimit_none_provision_47"}},
    {"AtlasShop/ico_post_artifact_coin",
     {"item_limit_none_provision_94", "item_limit_none_provision_95", "item_limit_none_provision_96"}},
    {"AtlasShop/ico_post_chip_coin", {"item_limit_none_provision_126", "item_limit_none_provision_173"}},
    {"AtlasShop/ico_post_artifact3_coin", {"item_unlimit_none_provision_140"}},
    {"AtlasShop/ico_post_buff", {"item_unlimit_none_provision_141"}},
    {"AtlasShop/ico_post_event_pass", {"item_season_none_provision_166"}},
    {"AtlasShop/ico_post_roul_key", {"item_limit_none_provision_174"}},
    {"AtlasShop/package_1", {"package_limit_step1_post_3"}},
    {"AtlasShop/package_2", {"package_limit_step2_post_4"}},
    {"AtlasShop/package_3", {"package_limit_step3_post_5"}},
    {"AtlasShop/package_week", {"package_week_supply_post_6"}},
    {"AtlasShop/package_month", {"package_month_growth_post_7"}},
    {"AtlasThumnail/o_item17", {"item_limit_none_provision_66"}},
    {"AtlasThumnail/o_item18", {"item_limit_none_provision_67"}},
    {"AtlasThumnail/o_item19", {"item_limit_none_provision_68"}},
    {"AtlasThumnail/o_item20", {"item_limit_none_provision_69"}},
    {"AtlasIcon/artifact_pice_3", {"item_limit_none_provision_90"}},
    {"AtlasIcon/artifact_pice_5", {"item_limit_none_provision_91"}},
    {"AtlasIcon/artifact_pice_7", {"item_limit_none_provision_92"}},
    {"AtlasIcon/artifact_pice_10", {"item_limit_none_provision_93"}},
    {"AtlasThumnail/costume_armor4", {"item_limit_none_provision_151"}},
    {"AtlasThumnail/costume_armor3", {"item_limit_none_provision_152"}},
    {"AtlasThumnail/d_item28", {"item_limit_none_provision_153"}},
    {"AtlasThumnail/d_item27", {"item_limit_none_provision_154"}},
    {"AtlasThumnail/d_item26", {"item_limit_none_provision_155"}},
    {"AtlasThumnail/d_item25", {"item_limit_none_provision_156"}},
    {"AtlasThumnail/costume_hat4", {"item_limit_none_provision_157"}},
    {"AtlasThumnail/costume_hat3", {"item_limit_none_provision_158"}},
    {"AtlasThumnail/h_item28", {"item_limit_none_provision_159"}},
    {"AtlasThumnail/h_item27", {"item_limit_none_provision_160"}},
    {"AtlasThumnail/h_item26", {"item_limit_none_provision_161"}},
    {"AtlasThumnail/h_item25", {"item_limit_none_provision_162"}},
    {"AtlasThumnail/w_item12", {"item_limit_none_provision_181"}},
    {"AtlasThumnail/w_item11", {"item_limit_none_provision_182"}},
    {"AtlasThumnail/d_item15", {"item_limit_none_provision_183"}},
    {"AtlasThumnail/h_item18", {"item_limit_none_provision_184"}},
};

// Keyed by the product's unType; {0} is the count bought and {1} the limit. A type without an
// entry gets no line in the cell, though its limit still holds in the shop's rules.
const std::map<std::string_view, std::string_view> LimitLines = {
    {"day", "(일일 구매수량 {0}/{1})"},
    {"week", "(주간 구매수량 {0}/{1})"},
    {"month", "(월간 구매수량 {0}/{1})"},
    {"un", "(영구 구매수량 {0}/{1})"},
};

/// Only the product's code decides, whatever it brings.
SpriteName PictureOf(const Store& product)
{
    // A code may stand in several entries, so their order matters. For
    // item_unlimit_none_provision_34 the sprite dia_raid_ticket is tried first, and raid_ticket
    // only if that one does not exist.
    for (const auto& [name, codes] : Pictures)
        if (std::ranges::count(codes, product.gCode) > 0)
            if (const SpriteName sprite = SpriteName::Parse(name).value(); HasSprite(sprite))
                return sprite;
    return {"AtlasShop", std::string(PlainPicture)};
}

/// On Android only testers see the packages that are not on sale, unless they have been bought.
bool HasCard(const Store& package)
{
    // A package whose status is "ready" thus has a card everywhere but on Android, where a player
    // who is no tester sees it only once it is bought out.
    return World::Current().platform.facts.system != System::Android ||
           GameUtil::IsTrue(DataManager::Instance()->account.isTester) || package.buyStatus == "true" ||
           package.IsBoughtOut();
}

// Narrower than HasCard: neither the platform nor a tester's account makes a difference, and a
// package that is bought out but no longer "true" is left out.
bool IsInGrid(const Store& package)
{
    return package.buyStatus == "true" || package.gCode == StandingPackage;
}

/// What a product's cell and a package's card share. The whole of it is a button.
class ProductView : public Component {
public:
    // Runs again for every refill, perhaps with another product, so it and SetPriceView must set
    // each view both ways, on and off. Otherwise a row would keep traces of the product before.
    void SetItemData(const Store& shown)
    {
        // Must come first, since IsSoldOut and SetPriceView read the member and not the argument.
        product = shown;
        Owner().name = "Product" + product.idx;
        titleTxt->SetText(Tr(product.title));
        productImg->SetSprite(PictureOf(product));
        soldOut.SetActive(IsSoldOut());
        SetPriceView();
        // Grey covers more than sold out: CanBuy also fails for a bad price, a fault in the
        // catalogue or too small a purse. A locked menu does not show here, because MayBuy tests
        // that only after the press.
        Look::Named(CanBuy(product) ? "buyButton" : "greyButton").ApplyTo(priceTxt.Owner());
    }

    VIEWS(titleTxt, productImg, soldOut, contentTxt, buyCountTxt, priceTxt)

protected:
    // Listens once per row, not per product. The press reads the product held at that moment, so a
    // refilled row sells what it shows. An override must call this one, or the row ignores
    // presses.
    void OnCreated() override
    {
        Owner().Get<Button>()->onClick.Listen(*this, [this] { OnPressed(); });
    }

    virtual void SetPriceView() = 0;
    virtual void OnPressed() = 0;
    // The qualifier is needed, as the member hides the free function of the same name. Subclasses
    // may have another idea of sold out, and both the cover and ShowPackage follow it.
    virtual bool IsSoldOut() const { return game::IsSoldOut(product); }

    /// A package is bought in the box that shows what is inside.
    void ShowPackage() const
    {
        // While another claim or purchase is running the press is dropped without a word. The test
        // comes before the refusal, so that no message appears in the middle of it.
        if (ClaimGuard::IsTaken())
            return;
        if (IsSoldOut())
            return TellRefusal("해당 상품은 판매가 완료되었습니다.");
        PlaySound(Sfx::Click);
        ShowPackageInfo(product);
    }

    // A copy, so it stays valid when the adapter replaces its vector. Its count and status are as
    // fresh as the last refill.
    Store product;
    View<Label> contentTxt;
    View<Label> buyCountTxt;
    View<Label> priceTxt;

private:
    View<Label> titleTxt;
    View<Image> productImg;
    View<> soldOut;
};

// The cell of a grid, for packages as well as for other products. It adds the bonus of a first
// purchase, the limit line and a button that explains what is sold.
class StoreItem : public ProductView {
public:
    VIEWS(BaseViews<ProductView>(this), bonusBadge, tagInfoBtn)

private:
    void OnCreated() override
    {
        ProductView::OnCreated();
        // Looks the row up at the press, by the code of the product then shown. Without a row or a
        // title nothing opens.
        tagInfoBtn->onClick.Listen(*this, [this] {
            const TableData::StoreInfo* row = TableManager::Instance()->storeInfoData.GetGameStore(product.gCode);
            if (row && !row->eventTitle.empty())
                UIManager::Instance()->ShowTooltip(Tr(product.title), Tr(row->eventTitle), {}, true);
        });
    }

    void SetPriceView() override
    {
        const bool sellsMoney = product.cat == "money";
        const TableData::StoreInfo* row = TableManager::Instance()->storeInfoData.GetStore(product.gCode);
        // True only if there is a table row, which is why the text below may read the row without
        // a test. After the first purchase the count goes from 0 to 1, the list is refilled and
        // the ordinary content returns.
        const bool hasBonus =
            sellsMoney && DoublesFirstPurchase(product) && product.buyCount == 0 && row && !row->eventTitle.empty();
        bonusBadge.SetActive(hasBonus);
        contentTxt.SetActive(sellsMoney);
        contentTxt->SetText(Tr(hasBonus ? row->eventTitle : product.content));

        // The lookup must come before `at`, which throws for an unknown type. With "day", a count
        // of 2 and a limit of "5" the line ends in 2/5.
        const bool hasLimitLine = IsLimited(product) && LimitLines.contains(product.unType);
        buyCountTxt.SetActive(hasLimitLine);
        if (hasLimitLine)
            buyCountTxt->SetText(Tr(LimitLines.at(product.unType), product.buyCount, product.unCnt));

        const bool isForRealMoney = product.payType == RealMoney;
        // An unreadable price has no value and so never equals 0; it goes to PriceText, as does a
        // price of 0 in real money.
        priceTxt->SetText(PriceOf(product) == 0 && !isForRealMoney ? Tr("광고보고 획득") : PriceText(product));
        tagInfoBtn.SetActive(product.cat == "game" && isForRealMoney && !IsSoldOut());
    }

    // A package goes to its box first. Anything else is bought at once from a copy, so a refill
    // during the purchase does no harm to it.
    void OnPressed() override { IsPackage(product) ? ShowPackage() : BuyProduct(product); }

    // In a grid a package counts as sold out only when it is bought out, not when its status is
    // "false". This matters for StandingPackage, which stays in the grid whatever its status.
    bool IsSoldOut() const override { return IsPackage(product) ? product.IsBoughtOut() : ProductView::IsSoldOut(); }

    View<> bonusBadge;
    View<Button> tagInfoBtn;
};

class StorePackageItem : public ProductView {
public:
    VIEWS(BaseViews<ProductView>(this), watch)

private:
    // Announced but not yet on sale. For a package only "false" means sold out, so a "ready" one
    // has no sold-out cover but a watch, and a press answers with the server's own message.
    bool IsComing() const { return product.buyStatus == "ready"; }

    void SetPriceView() override
    {
        watch.SetActive(IsComing());
        contentTxt->SetText(Tr(product.content));
        // The empty text wipes the limit of the product that the row showed before.
        buyCountTxt->SetText(IsLimited(product) ? Tr("구매 가능 ({0}/{1})", product.buyCount, product.unCnt) : Text());
        priceTxt->SetText(PriceText(product));
    }

    void OnPressed() override
    {
        // If the guard is taken, control falls through to ShowPackage, which returns for the same
        // reason, so the press does nothing.
        if (IsComing() && !ClaimGuard::IsTaken())
            return TellRefusal(product.buyMsg);
        ShowPackage();
    }

    View<> watch;
};

/// The products of one category, in the server's order, on the `ListView` beside it: packages as cards if its row is
/// one, and else in a grid like all others.
class StoreAdapter : public Component {
public:
    // Chooses both the catalogue and the products within it. Several categories share the main
    // catalogue, so "game" and "money" read the same list and keep different parts.
    std::string category;
    FIELDS(category)

private:
    void OnCreated() override
    {
        // Has to be set before ShowsCards, which reads its row. The list starts with no rows and
        // gets them from Refill.
        view = Owner().Get<ListView>();
        if (ShowsCards())
            view->templateOf = [this](int index) { return CardOf(products[index]); };
        view->Show<ProductView>(0, [this](ProductView& row, int index) { row.SetItemData(products[index]); });
        SubscribeWhileShown(*this, List::Store, [this] { Refill(); });
        // What the player holds decides which prices are grey.
        SubscribeWhileShown(*this, UI::TopGoodsRefresh, [this] { Refill(); });
    }

    // Makes up for the news that came while the list was hidden and not subscribed.
    void OnActivated() override { Refill(); }

    void Refill()
    {
        // Works on a copy, so the filter below leaves the shared catalogue whole for the other
        // lists.
        products = ProductsOf(CatalogueOf(category)).ToVector();
        std::erase_if(products, [this](const Store& each) {
            return each.cat != category || (IsPackage(each) && !(ShowsCards() ? HasCard(each) : IsInGrid(each)));
        });
        // Comes last, because the rows fetch their products by index and the count must match the
        // filtered vector.
        view->SetCount(products.size());
    }

    bool ShowsCards() const { return view->row == PackageCard; }

    /// A package can have a card of its own design, which bears its code. That comes from the server, so not every name
    /// will do.
    std::string CardOf(const Store& package) const
    {
        // A code with another prefix keeps the common card, which is also the fallback handed to
        // LayoutOr.
        return package.gCode.starts_with("package_") ? LayoutOr(package.gCode, view->row) : view->row;
    }

    View<ListView> view;
    std::vector<Store> products;
};

} // namespace

COMPONENT(StoreItem);
COMPONENT(StorePackageItem);
COMPONENT(StoreAdapter);

} // namespace game
