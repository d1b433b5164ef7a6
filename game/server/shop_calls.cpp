/*
 * Carries out the shop's dealings with the server: catalogues, purchases, draws, slot spins,
 * coupons and mail claims. The NetworkBehaviour methods at the end are thin entrances; those that
 * buy, draw, spin or claim pass a coroutine from above to PendingSaves::Trade. Such a coroutine
 * builds a form, posts it and touches the player's goods only after a good reply. Balances that
 * come back are merged through TakeOverTotal with what changed locally during the wait, and drawn
 * items are given out here and then saved under the draw's own index.
 */
#include "engine/base/numbers.h"
#include "game/core/event_bus.h"
#include "game/core/parse_number.h"
#include "game/data/data_manager.h"
#include "game/data/draw_offers.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/server/endpoints.h"
#include "game/server/envelope.h"
#include "game/server/goods_recovery.h"
#include "game/server/list_rules.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/server/server_errors.h"
#include "game/server/transport.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

/// By the number of pulls.
const std::map<int, ElementSlot> SlotRuns = {
    {1, ElementSlot::Slot1Run}, {10, ElementSlot::Slot2Run}, {50, ElementSlot::Slot3Run}};

// Keyed by the retType of a payment reply. Each member is set to Y once its buff is bought, so a
// further buff of this kind needs only a row here.
const std::map<std::string_view, std::string DataManager::*> BoughtBuffs = {
    {"goldbuff", &DataManager::goldBuff},
    {"attackbuff", &DataManager::attackBuff},
    {"majangbuff", &DataManager::majangBuff},
    {"equipbuff", &DataManager::equipBuff},
};

using namespace DBData;

/// The save that brings the items names their draw, as it would a purchase; until then the server owes them.
struct DrawInfo : GachaInfo {
    std::string gpaIdx;
    FIELDS(Base<GachaInfo>(this), Keyed(gpaIdx, "gpa_idx"))
};

Task<Reply<StoreInfo>> LoadCatalogue(std::string path)
{
    Reply<StoreInfo> catalogue = co_await SendPost<StoreInfo>({path, Form{}});
    // Kept for Purchase, which sends it back as refresh_time. A failed load leaves the earlier
    // value in place.
    if (catalogue)
        DataManager::Instance()->shopSTime = catalogue->sTime;
    co_return catalogue;
}

// When the load fails, the old state stays and no view is refreshed.
Routine ReloadAdrand()
{
    const Reply<AdrandInfo> info = co_await NetworkManager::API().LoadAdrand();
    if (!info)
        co_return;
    DataManager::Instance()->adrand = info->adrand;
    Publish(UI::AdsGachaViewRefresh);
}

/// What a product does that is no goods.
void ApplyPurchase(const PaymentInfo& payment)
{
    DataManager& data = *DataManager::Instance();
    if (BoughtBuffs.contains(payment.retType)) {
        data.*BoughtBuffs.at(payment.retType) = "Y";
        // Mileage that can't be read counts as 0, so the buff is still granted.
        data.CalculateMoney(MoneyType::Mileage, ParseNumber<int>(payment.mileage).value_or(0));
        Publish(UI::AdsGachaViewRefresh);
    } else if (payment.retType == "ad") {
        data.account.adBlock = "Y";
        RedDotNotificationManager::Instance()->Refresh(RedDotKey::DayPass);
        Publish(UI::AdsGachaViewRefresh);
    } else if (payment.retType == "season") {
        data.goods.seasonPass = 1;
    } else if (payment.retType == "event_season") {
        data.goods.eventPass = 1;
    } else if (payment.retType == "nick") {
        UIManager::Instance()->ShowStringMessageBox(
            {.text = Tr("닉네임 변경권을 구매하셨습니다. 게임 재시작이 필요합니다."),
             .onOk = [] { UIManager::Instance()->MoveIntro(); },
             .endsGame = true});
    }
}

// The parameters are taken by value because the coroutine goes on after its caller has returned.
// On success settle runs after ApplyPurchase and before the reply is handed on, so still inside
// the trade; on failure it isn't called.
Task<Reply<PaymentInfo>> Purchase(std::string idx, std::function<void(const PaymentInfo&)> settle)
{
    DataManager& data = *DataManager::Instance();
    Form form{{"type", "buy"}, {"idx", idx}, {"site", "ingame"}, {"receipt", ""}};
    // Left out as long as no catalogue has given a time.
    if (!data.shopSTime.empty())
        form.push_back({"refresh_time", data.shopSTime});

    const Reply<PaymentInfo> payment = co_await SendPost<PaymentInfo>({Endpoint::Pay, form, "save_purchasing"});
    if (payment) {
        ApplyPurchase(*payment);
        settle(*payment);
    }
    co_return payment;
}

/// Gives the drawn items and saves them.
void SaveEquipRoutine(const DrawInfo& drawn)
{
    DataManager& player = *DataManager::Instance();
    const Tables& tables = *TableManager::Instance();
    // Costume is listed from the start, so it is saved whatever was drawn.
    GoodsReceipt receipt{.lists = {Upload::Costume}};
    for (const std::string& code : drawn.items)
        GameUtil::ReceiveGoodsItem(player, tables, {"equip", code, "1"}, receipt);
    if (receipt.lists.contains(Upload::Weapon)) {
        // The whole draw counts once a weapon is among its items: 10 items add 10 points in one
        // call.
        QuestManager::AddEventQuestTodayProgressPoint(EventQuestType::WEAPON_DROP, std::ssize(drawn.items));
        receipt.lists.insert(Upload::EventQuest);
    }
    // Comes after the items have been given, so that the lists named in the receipt already hold
    // them. The draw's index tells the server which debt this save settles.
    InBackground(NetworkManager::API().SaveItemProc({.lists = receipt.lists, .payIdx = drawn.gpaIdx}));
    RedDotNotificationManager::Instance()->Refresh(receipt);
}

Form WithDailyQuests(Form form)
{
    std::ranges::move(SaveForm(*DataManager::Instance(), {{Upload::QuestToday}}), std::back_inserter(form));
    return form;
}

/// A server that doesn't tell the balance leaves it at 0, and so does one to which the last diamond was paid.
double DiamondsAfterDraw(double told, double before, std::string_view equipType, int count)
{
    // With 500 before and a price of, say, 300, a told 0 becomes 200. A told balance above 0 is
    // taken as it is, and so is a 0 when no price is known.
    const std::optional<int> price = DrawPrice(equipType, count);
    return told > 0 || !price ? told : before - *price;
}

/// The server knows nothing of what was earned or spent while the trade was out, so only its own difference counts.
template <class Amount>
void TakeOverTotal(Amount Goods::* currency, Amount total)
{
    // Saved 100, held 130 and a told total of 70 give 70 + (130 - 100) = 100 held, and 70 as the
    // new saved amount from which the next trade measures. Needs savedGoods to have a value.
    const Amount before = std::exchange(*PendingSaves::Instance()->savedGoods.*currency, total);
    Amount& held = DataManager::Instance()->goods.*currency;
    // Whole amounts stop at the limits of their type instead of overflowing. For the others only
    // the whole part of the old amount is taken off, so a fraction survives: 100.5 saved and held,
    // with a total of 70, gives 70.5.
    if constexpr (std::integral<Amount>)
        held = SaturatingAdd(total, held - before);
    else
        held = total + (held - std::trunc(before));
}

/// They only become more, so a count that isn't told stays as it was.
void TakeOverDraws(const GachaInfo& told)
{
    GameData::Account& account = DataManager::Instance()->account;
    account.draw = std::max(account.draw, told.draw);
    account.drawOrora = std::max(account.drawOrora, told.drawOrora);
}

Task<Reply<GachaInfo>> Draw(std::string equipType, int count)
{
    // Orora draws have their own endpoint and type, and go out without the daily quests.
    const bool isOrora = equipType == "orora";
    Form form{{"count", std::to_string(count)}, {"type", isOrora ? "rand_orora" : "rand"}};
    if (!isOrora)
        form = WithDailyQuests(form);
    form.push_back({"cat", equipType});

    const auto drawn = co_await SendPost<DrawInfo>({isOrora ? Endpoint::DrawOrora : Endpoint::Draw, form});
    if (!drawn)
        co_return drawn.Error();

    // Read here because TakeOverTotal replaces the saved amount with the new total.
    const double before = std::trunc(PendingSaves::Instance()->savedGoods->diamond);
    TakeOverTotal(&Goods::diamond, DiamondsAfterDraw(drawn->dia, before, equipType, count));
    TakeOverDraws(*drawn);
    SaveEquipRoutine(*drawn);
    Publish(UI::TopGoodsRefresh);
    // Handed on as a plain GachaInfo; the draw's index has done its work in SaveEquipRoutine.
    co_return *drawn;
}

Task<Reply<GachaInfo>> DrawForAdvertisement()
{
    // Joins the token and the current count with an underscore, so a count of 3 ends the code in
    // _3. The count must therefore match the server's, which is why it is raised after a success
    // and reloaded when the server answers ShopHasChanged.
    const std::string code =
        fmt::format("{}_{}", Service<Transport>().Token().Reveal(), DataManager::Instance()->adrand.count);
    const auto drawn = co_await SendPost<DrawInfo>(
        {Endpoint::Draw, WithDailyQuests({{"type", "adrand"}, {"code", Ciphers().Encrypt(code)}}), "get_ads_reward"});
    // The reload runs on its own; the caller still gets the error at once.
    if (drawn.FailedWith(ServerCode::ShopHasChanged))
        InBackground(ReloadAdrand());
    if (!drawn)
        co_return drawn.Error();
    TakeOverDraws(*drawn);
    // With the old count, the server would refuse the next box after its video has been watched.
    ++DataManager::Instance()->adrand.count;
    SaveEquipRoutine(*drawn);
    co_return *drawn;
}

// Given to Spin's request as the check on its reply. Spin relies on it when it dereferences the
// parsed totals, so the types parsed here must stay the same as those there.
void CheckTotals(const VendingMachineInfo& won)
{
    if (!ParseNumber<double>(won.gold) || !ParseNumber<double>(won.dia) || !ParseNumber<int64_t>(won.ma) ||
        !ParseNumber<int64_t>(won.roulette))
        throw DataError("one of its totals is no amount");
}

Task<Reply<VendingMachineInfo>> Spin(int count)
{
    // The purse as it was just saved: a newer one could arrive without what it has paid for.
    const Form form{{"type", "ven"},
                    {"count", std::to_string(count)},
                    {"money", Ciphers().EncryptGoods(*PendingSaves::Instance()->savedGoods)}};
    const auto won = co_await SendPost<VendingMachineInfo>({Endpoint::Roulette, form}, CheckTotals);
    if (!won)
        co_return won;

    TakeOverTotal(&Goods::gold, *ParseNumber<double>(won->gold));
    TakeOverTotal(&Goods::diamond, *ParseNumber<double>(won->dia));
    TakeOverTotal(&Goods::majang, *ParseNumber<int64_t>(won->ma));
    TakeOverTotal(&Goods::roulette, *ParseNumber<int64_t>(won->roulette));
    // Only runs of 1, 10 and 50 have a slot to announce; another count still settles its totals.
    if (SlotRuns.contains(count))
        Publish(SlotRuns.at(count));
    co_return won;
}

/// The claim travels with the records as they will be after it, so that no crash can come between the two.
Task<Reply<GoodsReceipt>> Claim(std::vector<Post> mails)
{
    std::string ids;
    std::vector<GoodsItem> goods;
    for (const Post& mail : mails) {
        // Mails 7 and 9 give 7,9, with no comma in front of the first.
        ids += (ids.empty() ? "" : ",") + mail.idx;
        goods.insert(goods.end(), mail.item.begin(), mail.item.end());
    }

    DataManager& player = *DataManager::Instance();
    const Tables& tables = *TableManager::Instance();
    // The goods are first given to a copy, from which the form is built, so a refused claim leaves
    // the real player as it was.
    PlayerData afterwards = player;
    // Whatever waits comes along, or the purse could arrive without what it has just paid for.
    Change change = PendingSaves::Instance()->WaitingItems();
    change.Merge(Change::Of(GameUtil::ReceiveGoodsItems(afterwards, tables, goods)));
    Form form = SaveForm(afterwards, change);
    form.push_back({"postidx", Ciphers().Encrypt(ids)});
    const auto reply =
        co_await SendPost<PostInfo>({.path = Endpoint::ItemProc, .form = form, .indicator = Indicator::AtOnce});
    if (!reply)
        co_return reply.Error();

    // Given a second time, now to the real player. Copying afterwards back instead would wipe out
    // whatever was earned or spent while the request was out.
    const GoodsReceipt receipt = GameUtil::ReceiveGoodsItems(player, tables, goods);
    // Matched by idx rather than by position, as the list may have changed during the wait.
    for (const Post& mail : mails)
        player.postList.RemoveIf([&](const Post& held) { return held.idx == mail.idx; });
    RecoveryGoodsItem(reply->errorItem);
    RedDotNotificationManager::Instance()->Refresh(receipt);
    RefreshHoldings(Change::Of(receipt));
    co_return receipt;
}

} // namespace

// The four catalogue loaders differ only in their endpoint and share one shopSTime, so a purchase
// sends the time of whichever catalogue was loaded last.
Task<Reply<StoreInfo>> NetworkBehaviour::LoadStore()
{
    return LoadCatalogue(std::string(Endpoint::Shop));
}

Task<Reply<StoreInfo>> NetworkBehaviour::LoadStoreEvent()
{
    return LoadCatalogue(std::string(Endpoint::EventShop));
}

Task<Reply<StoreInfo>> NetworkBehaviour::LoadStoreHonor()
{
    return LoadCatalogue(std::string(Endpoint::HonorShop));
}

Task<Reply<StoreInfo>> NetworkBehaviour::LoadStorePackage()
{
    return LoadCatalogue(std::string(Endpoint::PackageShop));
}

Task<Reply<AdrandInfo>> NetworkBehaviour::LoadAdrand()
{
    return SendPost<AdrandInfo>({Endpoint::UserInfo, Form{{"read", "adrand"}}});
}

Task<Reply<DiamondBalance>> NetworkBehaviour::DiaCheckFreePurchase()
{
    const Reply<BaseData> reply = co_await SendPost({Endpoint::DiamondInfo, Form{}, "user_diamond_info"});
    if (!reply)
        co_return reply.Error();
    const std::optional<double> free = ParseNumber<double>(reply->freeDiamond);
    const std::optional<double> paid = ParseNumber<double>(reply->paidDiamond);
    // A reply can arrive intact and still hold no usable balance; the error then carries only the
    // server's code. The test is for a readable number, so a balance of 0 passes.
    if (!IsSuccess(*reply) || !free || !paid)
        co_return NetworkError{.statusECode = reply->ecode};
    co_return DiamondBalance{*free, *paid};
}

Task<Reply<PaymentInfo>> NetworkBehaviour::SavePurchasing(std::string idx,
                                                          std::function<void(const PaymentInfo&)> settle)
{
    return PendingSaves::Instance()->Trade(Purchase(idx, settle));
}

Task<Reply<GachaInfo>> NetworkBehaviour::GetGacha(std::string equipType, int count)
{
    return PendingSaves::Instance()->Trade(Draw(equipType, count));
}

Task<Reply<GachaInfo>> NetworkBehaviour::GetAdsReward()
{
    return PendingSaves::Instance()->Trade(DrawForAdvertisement());
}

Task<Reply<VendingMachineInfo>> NetworkBehaviour::LoadVendingMachine(int count)
{
    return PendingSaves::Instance()->Trade(Spin(count));
}

Task<Reply<>> NetworkBehaviour::GetCoupon(std::string coupon)
{
    // Hands on only whether the server took the coupon; nothing the player holds is changed here.
    co_return (co_await SendPost({Endpoint::Coupon, Form{{"code", Ciphers().Encrypt(coupon)}}})).Outcome();
}

Task<Reply<PostInfo>> NetworkBehaviour::LoadPost(bool isOptional)
{
    return SendPost<PostInfo>(
        {.path = Endpoint::PostList, .form = Form{{"cat", ""}}, .tag = "load_post", .isOptional = isOptional});
}

Task<Reply<GoodsReceipt>> NetworkBehaviour::ClaimPost(std::vector<Post> mails)
{
    // The mails are moved into the coroutine, which keeps its own list for the removal after the
    // reply.
    return PendingSaves::Instance()->Trade(Claim(std::move(mails)));
}

} // namespace game
