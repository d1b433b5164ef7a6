/*
 * Buys from the small shop and checks the charge, the limits, the delivery and the mailbox. Plain
 * goods are only named in the receipt and left to the client, benefits are booked by the server at
 * once, and packages arrive by mail, to be claimed with a save. Each test starts with 1000
 * diamonds on Monday at noon, and the expected sums follow from the prices in SmallServer.
 * Refusals come as codes: 700 if the product is not on sale, 504 if the purchase or claim can't be
 * carried out.
 */
#include "tests/backend/server_test.h"

namespace {

using Shop = ServerTest;

TEST_F(Shop, APurchaseIsChargedOnceAndLeftToTheClientToCredit)
{
    const backend::Request purchase = client.Make("pay_proc", Purchase("keys"));
    const auto receipt = client.Send<PaymentInfo>(purchase);
    // Sends the very same request again: the receipt must be equal, and the 100 diamonds are taken
    // only once.
    EXPECT_EQ(ToJson(client.Send<PaymentInfo>(purchase)), ToJson(receipt));

    EXPECT_EQ(std::tie(receipt.retType, receipt.item.at(0).count), std::tuple("", "5"));
    // The five keys are in the receipt but not in the stored goods, because the client adds them
    // and uploads the result.
    EXPECT_EQ(std::tuple(Money().diamond, Money().key), std::tuple(900, 0));
    EXPECT_EQ(client.Post("user_diamond_info").freeDiamond, "900");
    // The option doubles the first purchase by listing the item twice; the second purchase lists
    // it once.
    EXPECT_EQ(Buy("twice").item.size(), 2u);
    EXPECT_EQ(Buy("twice").item.size(), 1u);
}

TEST_F(Shop, WhatCannotBeBoughtCostsNothing)
{
    // One product doesn't exist, one is announced but not yet on sale, and one costs real money.
    for (const char* product : {"unknown", "soon", "cash"})
        EXPECT_EQ(Buy(product).ecode, "700") << product;
    EXPECT_EQ(Buy("typo").ecode, "504");

    Form fromOldCatalogue = Purchase("keys");
    // Notes when the client fetched its list. The catalogue changes an hour later, so a purchase
    // from the older list is refused although the product is still there.
    fromOldCatalogue.push_back({"refresh_time", client.Post("shop_list_ios_v2").sTime});
    SetTime("2026-01-05 13:00:00");
    services.Change([&](auto& switches) { switches.catalogueChanged = services.Now(); });
    EXPECT_EQ(client.Post("pay_proc", fromOldCatalogue).ecode, "700");
    EXPECT_EQ(Money().diamond, 1000);

    // One diamond short of the box's 200. The refusal must neither use up its limit of one nor
    // send the mail.
    client.Save({client.Money({.diamond = 199})});
    EXPECT_EQ(Buy("box").ecode, "504");
    EXPECT_EQ(client.Post<StoreInfo>("shop_list_ios_v3").data.at(0).buyCount, 0);
    EXPECT_EQ(MailedGoods(), "");
}

TEST_F(Shop, WhatCostsNothingNeedsNoCurrencyAndPaysNone)
{
    // At a price of 0 the unknown currency doesn't matter, and a price of -5 must not add
    // diamonds.
    for (const char* product : {"gift", "bonus"})
        EXPECT_EQ(Buy(product).item.size(), 1u) << product;
    EXPECT_EQ(Money().diamond, 1000);
    // Uploading the same balance must not bring a late correction either.
    client.Save({client.Money({.diamond = 1000})});
    EXPECT_EQ(Money().diamond, 1000);
}

TEST_F(Shop, LimitsEndWithTheirDayWeekOrMonth)
{
    // Each row goes on from the purchases of those before. The 25th is a Sunday, so only the day
    // is new; the 26th starts a week; February 1st is a Sunday again, so the day and the month are
    // new but not the week. Stepping back two seconds over such a border puts nothing on sale
    // again. A purchase dated 2027, however, must not block the shop once the clock is back in
    // 2026.
    const std::pair<const char*, const char*> onSale[] = {{"2026-01-24 23:59:59", "day week month "},
                                                          {"2026-01-24 23:59:59", ""},
                                                          {"2026-01-25 00:00:00", "day "},
                                                          {"2026-01-26 00:00:00", "day week "},
                                                          {"2026-01-25 23:59:58", ""},
                                                          {"2026-02-01 00:00:00", "day month "},
                                                          {"2026-01-31 23:59:58", ""},
                                                          {"2027-01-01 00:00:00", "day week month "},
                                                          {"2026-02-03 00:00:00", "day week month "}};
    for (const auto& [time, expected] : onSale) {
        SetTime(time);
        std::string bought;
        for (const Store& row : client.Post<StoreInfo>("shop_list_ios_event").data) {
            const bool isBought = Buy(row.idx).status == "SUCESS";
            // The row was fetched before the purchase, so its count must already foretell whether
            // the purchase succeeds.
            EXPECT_EQ(row.buyCount, isBought ? 0 : 1);
            bought += isBought ? row.idx + ' ' : "";
        }
        EXPECT_EQ(bought, expected) << time;
    }
}

TEST_F(Shop, WhatIsBoughtWhileTheClockStepsBackOverMidnightCountsAfterItToo)
{
    // The limit is two a day. One purchase falls just after midnight and one just before it, yet
    // both count on either side; otherwise each day would have one left.
    for (const auto& [time, code] : {std::pair("2026-01-06 00:00:03", ""),
                                     {"2026-01-05 23:59:58", ""},
                                     {"2026-01-05 23:59:59", "700"},
                                     {"2026-01-06 00:00:01", "700"}}) {
        SetTime(time);
        EXPECT_EQ(Buy("pair").ecode, code) << time;
    }
}

TEST_F(Shop, APassIsSoldOutWhileItIsShut)
{
    const auto statusOfPass = [&] {
        const std::vector<Store> products = client.Post<StoreInfo>("shop_list_ios_v2").data;
        return std::ranges::find(products, "pass", &Store::idx)->buyStatus;
    };
    for (const MenuLock lock : {MenuLock::SEASON_PASS_LOCK, MenuLock::PASS_PAY_STAGE}) {
        // Builds the locks anew on each round, so each of the two has to shut the pass by itself.
        services.Change([&](auto& switches) { switches.locks.emplace().menu.emplace()[lock] = "Y"; });
        EXPECT_EQ(statusOfPass(), "false");
        EXPECT_EQ(Buy("pass").ecode, "700");
    }
    services.Change([](auto& switches) { switches.locks.reset(); });
    EXPECT_EQ(statusOfPass(), "true");
    EXPECT_EQ(Buy("pass").status, "SUCESS");
}

TEST_F(Shop, APackageGoesToTheMailboxAndIsThenSoldOut)
{
    const PaymentInfo receipt = Buy("box");
    // The receipt lists no goods, or the client would credit them now and again when it claims the
    // mail.
    EXPECT_EQ(std::tuple(receipt.retType, receipt.item.size(), MailedGoods()),
              std::tuple("post", 0, "equip w_item9 1"));
    const Store row = client.Post<StoreInfo>("shop_list_ios_v3").data.at(0);
    EXPECT_EQ(std::tie(row.buyStatus, row.pkgBuy), std::tuple("false", "Y"));
    EXPECT_EQ(Buy("box").ecode, "700");
}

TEST_F(Shop, BenefitsAreBookedWithoutAnUpload)
{
    // A name must be there first, so that the empty one at the login shows that buying "nick"
    // cleared it.
    Update("nick_update", {"nickname", "Before"});
    for (const char* product : {"buff", "buff", "ad", "pass", "nick"})
        EXPECT_EQ(Buy(product).status, "SUCESS");
    EXPECT_EQ(Buy("pass").ecode, "700");

    const Login login = client.LogIn();
    EXPECT_EQ(std::tie(login.nick, login.goldBuff, login.goldBuffDate, login.attackBuff),
              std::tuple("", "Y", "2026-01-07 12:00:00", "N"));
    // Five purchases at 10 leave 950 diamonds. The two buffs bring 9 gold and 3 mileage each, and
    // their days add up: from noon on the 5th to noon on the 7th.
    EXPECT_EQ(ToJson(Money()), ToJson(Goods{.gold = 18, .diamond = 950, .seasonPass = 1, .mileage = 6}));
    EXPECT_EQ(client.Load().user->adBlock, "Y");
    EXPECT_EQ(MailedGoods(), "");
    // The buff is already over at the very second of its end.
    SetTime("2026-01-07 12:00:00");
    EXPECT_EQ(client.Load().goldBuff, "N");
}

using Mailbox = ServerTest;

TEST_F(Mailbox, ACouponWorksOnceAndItsMailExpires)
{
    using namespace std::string_literals;
    const auto redeem = [&](std::string_view code) {
        return client.Post("coupon_proc", {client.Secret("code", code)});
    };
    EXPECT_EQ(redeem("nonsense").status, "FAIL");
    // Spaces around the code and the case of its letters don't matter, so the spellings below are
    // the same coupon and fail as used. The one with a zero byte at its end must not pass as a new
    // code either.
    EXPECT_EQ(redeem(" hello ").status, "SUCESS");
    for (const std::string& again : {"HELLO"s, "Hello"s, "HELLO\0"s})
        EXPECT_EQ(redeem(again).status, "FAIL") << again;
    EXPECT_EQ(MailedGoods(), "dia 50");
    EXPECT_EQ(client.Load().postCnt, 1);

    // Takes the id while the mail is still listed. The mail lasts two days, so at noon on the 7th
    // it can't be claimed even by a client that remembers it.
    const std::string id = Mail().at(0).idx;
    SetTime("2026-01-07 12:00:00");
    EXPECT_EQ(client.Save({client.Secret("postidx", id)}).ecode, "504");
    EXPECT_EQ(MailedGoods(), "");
}

TEST_F(Mailbox, MailsAreClaimedAllOrNoneAndARepeatedClaimSucceeds)
{
    client.Post("coupon_proc", {client.Secret("code", "HELLO")});
    Buy("box");
    const std::string one = Mail().at(0).idx, both = one + ',' + Mail().at(1).idx;

    // An id that doesn't exist, or one that is named twice, spoils the whole claim, and both mails
    // stay.
    for (const std::string& ids : {both + ",99", one + ',' + one})
        EXPECT_EQ(client.Save({client.Secret("postidx", ids)}).ecode, "504");
    EXPECT_EQ(Mail().size(), 2u);

    const backend::Request claim = client.Make("item_proc_v2", {client.Secret("postidx", both)});
    EXPECT_EQ(client.Send(claim).status, "SUCESS");
    // A repeated request is answered like the first, in case the client missed the reply. A new
    // request for a mail that is already claimed is refused.
    EXPECT_EQ(client.Send(claim).status, "SUCESS");
    EXPECT_EQ(client.Save({client.Secret("postidx", one)}).ecode, "504");
    EXPECT_EQ(Mail().size(), 0u);
}

} // namespace
