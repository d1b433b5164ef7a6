#include "game/shop/purchase.h"

#include "engine/record/json.h"
#include "game/account/rewarded_video.h"
#include "game/core/audio_manager.h"
#include "game/core/claim_guard.h"
#include "game/core/event_bus.h"
#include "game/core/plain_text.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/server/server_errors.h"
#include "game/shop/shop_rules.h"
#include "game/ui/ask.h"
#include "game/ui/red_dots.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

using DBData::Store;

struct CatalogueSource {
    OwnedList<Store> DataManager::* products;
    Task<Reply<DBData::StoreInfo>> (NetworkBehaviour::*load)();
};

const std::map<Catalogue, CatalogueSource> Sources = {
    {Catalogue::Main, {&DataManager::storeList, &NetworkBehaviour::LoadStore}},
    {Catalogue::Package, {&DataManager::packageList, &NetworkBehaviour::LoadStorePackage}},
    {Catalogue::Event, {&DataManager::storeEventList, &NetworkBehaviour::LoadStoreEvent}},
    {Catalogue::Honor, {&DataManager::storeHonorList, &NetworkBehaviour::LoadStoreHonor}},
};

const std::map<std::string_view, MenuLock> CategoryLocks = {
    {"game", MenuLock::SHOP_GAME}, {"package", MenuLock::SHOP_PACKAGE}, {"money", MenuLock::SHOP_MONEY}};

/// The kinds of purchases that work at once. Any other that brings no goods has sent them by mail.
constexpr std::string_view Benefits[] = {"goldbuff", "attackbuff", "majangbuff",   "equipbuff",
                                         "ad",       "season",     "event_season", "nick"};

/// The shop's own rest after a purchase. Draws, claims and crafts need not wait for its end.
struct BuyingRest {
    Ticks until = 0;
};

/// What is wrong in the catalogue, for the log; empty if all is well. Real money is a price that nobody can pay here.
std::string FaultOf(const Store& product)
{
    if (!PayTypeOf(product) && product.payType != RealMoney)
        return fmt::format("nobody takes the paytype \"{}\"", product.payType);
    for (const GameData::GoodsItem& line : product.item)
        if (!GameUtil::GivesNothing(line) && !GameUtil::CanReceive(*TableManager::Instance(), line))
            return fmt::format("nobody grants {}", ToJson(line));
    if (!product.item.empty() && std::ranges::all_of(product.item, GameUtil::GivesNothing))
        return "none of its goods is ever given";
    return "";
}

/// The source text of the reason; empty if the player can buy it.
std::string_view RefusalOf(const Store& product)
{
    if (IsSoldOut(product))
        return "해당 상품은 판매가 완료되었습니다.";
    const std::optional<int64_t> price = PriceOf(product);
    if (!price)
        return "가격 정보에 문제가 있습니다.";
    const std::string fault = FaultOf(product);
    if (!fault.empty())
        LogWarningOnce("Product {} is not for sale: {}", product.idx, fault);
    const PayType* payType = PayTypeOf(product);
    if (!fault.empty() || !payType)
        return "현재 구현된 기능이 아닙니다.";
    return payType->Covers(*DataManager::Instance(), *price) ? "" : payType->shortage;
}

/// Tells the player who is turned away.
bool MayBuy(const Store& product)
{
    if (CategoryLocks.contains(product.cat) && GameUtil::IsMenuLock(CategoryLocks.at(product.cat), true))
        return false;
    const std::string_view refusal = RefusalOf(product);
    if (!refusal.empty())
        TellRefusal(refusal);
    return refusal.empty();
}

bool IsPaidByVideo(const Store& product)
{
    const int64_t price = *PriceOf(product);
    const bool isAdFree = GameUtil::IsTrue(DataManager::Instance()->account.adBlock);
    return !IsPackage(product) && (price < 0 || (price == 0 && !isAdFree));
}

/// A package's box has been the question already, and gold is spent without one.
Task<bool> Agree(Store product)
{
    if (IsPaidByVideo(product))
        co_return co_await RewardedVideo::Instance()->Watch();
    if (IsPackage(product) || product.payType == "gold")
        co_return true;
    co_return co_await Ask({.text = Tr("상품을 구매하시겠습니까?"),
                            .type = SystemMessageType::OKCANCEL,
                            .okText = Tr("예"),
                            .cancelText = Tr("아니오")},
                           true);
}

/// The purse always goes along, as it holds the price.
void Settle(const Store& product, const DBData::PaymentInfo& payment)
{
    const GoodsReceipt receipt = PayAndReceive(*DataManager::Instance(), *TableManager::Instance(), *PayTypeOf(product),
                                               *PriceOf(product), payment.item);
    PendingSaves::Instance()->Send({.lists = receipt.lists, .money = true, .payIdx = payment.gpaIdx});

    RedDotNotificationManager& dots = *RedDotNotificationManager::Instance();
    dots.Refresh(receipt);
    if (payment.retType == "post") {
        dots.OnNotification(RedDotKey::Post);
        Publish(List::Post);
    }
    if (payment.retType == "season" || payment.retType == "event_season")
        dots.Refresh(payment.retType == "season" ? RedDotKey::SeasonPass : RedDotKey::EventPass);
}

/// The server's own count comes with the catalogue, which may be slow, or not come at all.
void CountHere(const Store& product)
{
    if (Store* held = ProductsOf(CatalogueOf(product.cat)).Find(product.idx)) {
        CountPurchase(*held);
        Publish(List::Store);
    }
}

void ShowCompleteMessage(const DBData::PaymentInfo& payment, bool deservesBox)
{
    UIManager& ui = *UIManager::Instance();
    PlaySound(Sfx::ShopBuy);
    if (payment.item.empty() && std::ranges::count(Benefits, payment.retType) == 0)
        ui.ShowMessageBox(
            {Tr("<color=#229318>구매완료</color>{0}{0}상품 구매를 완료하였습니다. 우편함을 확인해 주세요.", "\n")});
    else if (deservesBox && payment.retType != "nick") // A new nickname has a box of its own, which must stay.
        ui.ShowMessageBox({Tr("<color=#229318>구매완료</color>{0}{0}상품 구매를 완료하였습니다.", "\n")});
    else
        ui.ShowToast(Tr("상품 구매를 완료하였습니다."));
}

} // namespace

Task<std::optional<DBData::PaymentInfo>> Buying(Store product)
{
    const ClaimGuard guard = ClaimGuard::Take();
    if (!guard || Time().game < Service<BuyingRest>().until || !MayBuy(product) || !co_await Agree(product))
        co_return std::nullopt;

    const bool deservesBox = IsPackage(product) || IsPaidByVideo(product);
    const Reply<DBData::PaymentInfo> payment = co_await NetworkManager::API().SavePurchasing(
        product.idx, [product](const DBData::PaymentInfo& paid) { Settle(product, paid); });

    if (payment)
        CountHere(product);
    const bool isOutdated = payment ? !product.unType.empty() || DoublesFirstPurchase(product)
                                    : payment.FailedWith(ServerCode::ShopHasChanged);
    if (isOutdated)
        co_await LoadCatalogue(CatalogueOf(product.cat));
    if (payment)
        ShowCompleteMessage(*payment, deservesBox);
    // The second half of a double tap must not buy again.
    Service<BuyingRest>().until = Time().game + ToTicks(ButtonRestSeconds);
    co_return payment ? std::optional(*payment) : std::nullopt;
}

Catalogue CatalogueOf(std::string_view category)
{
    return category == "package" ? Catalogue::Package
           : category == "etc"   ? Catalogue::Event
           : category == "honor" ? Catalogue::Honor
                                 : Catalogue::Main;
}

OwnedList<Store>& ProductsOf(Catalogue catalogue)
{
    return DataManager::Instance()->*Sources.at(catalogue).products;
}

Task<bool> LoadCatalogue(Catalogue catalogue)
{
    const Reply<DBData::StoreInfo> reply = co_await (NetworkManager::API().*Sources.at(catalogue).load)();
    if (!reply)
        co_return false;
    ProductsOf(catalogue).Load(reply->data);
    Publish(List::Store);
    co_return true;
}

bool CanBuy(const Store& product)
{
    return RefusalOf(product).empty();
}

void BuyProduct(Store product)
{
    InBackground(Buying(std::move(product)));
}

} // namespace game
