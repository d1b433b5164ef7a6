/*
 * Checks that diamonds, goods and mail stay right when replies come late, get lost, are refused or
 * are altered. The fixture empties the mailbox and sets a known purse; a test then arranges faults
 * or patched replies, trades through Api(), and often restarts to see what the server really kept.
 * What the client shows and what the server stores are thus two separate checks. Goods that were
 * paid for but never uploaded are expected to come back as mail, which CrashAndClaimMail collects.
 */
#include "engine/widget/inspect.h"
#include "game/core/event_bus.h"
#include "game/data/gear_kinds.h"
#include "game/ui/red_dots.h"
#include "tests/support/device.h"
#include "tests/support/logged_errors.h"
#include "tests/support/tampering.h"

using namespace game;
using backend::Fault;

namespace {

constexpr double Diamonds = 100'000;
// Buying this product adds five keys; the tests pay 500 for it.
constexpr const char* FiveKeys = "102";

// Adds up the counts and not the entries, because repeated items share one entry: drawing w_item5
// twice gives a single entry with a count of 2.
int Copies(const auto& gearList)
{
    int copies = 0;
    for (const DBData::Gear& gear : gearList)
        copies += gear.count;
    return copies;
}

struct Trades : PlayingTest {
    Trades()
    {
        // Mail that waits from the start is claimed first, so that whatever a test finds later was
        // caused by its own trades.
        EXPECT_TRUE(Ask(Api().ClaimPost(Player().postList.ToVector())));
        // Replaces the whole record, so whatever the claimed mail paid in is dropped and the
        // expected sums start from Diamonds alone.
        Player().goods = {.diamond = Diamonds};
    }

    /// As the shop does it.
    Reply<DBData::PaymentInfo> Buy(std::string product, double price)
    {
        // The callback takes the price, hands out the items and sends the save in one go. The save
        // carries the index of the payment, which ties the uploaded goods to that purchase.
        return Ask(Api().SavePurchasing(product, [=, this](const DBData::PaymentInfo& payment) {
            Player().goods.diamond -= price;
            GameUtil::ReceiveGoodsItems(Player(), RealTables(), payment.item);
            Saves().Send({.money = true, .payIdx = payment.gpaIdx});
        }));
    }

    // Faults are cleared first, as they would also hit the restart and the claim. The second
    // restart proves that the server, and not just the client, regards the mail as claimed.
    void CrashAndClaimMail()
    {
        services.ClearFaults();
        const std::vector<DBData::Post> mail = AfterRestart().postList.ToVector();
        EXPECT_TRUE(Ask(Api().ClaimPost(mail)));
        EXPECT_TRUE(AfterRestart().postList.empty());
    }
};

} // namespace

TEST_F(Trades, ADrawGivesItsItemsWithTheirLooksAndKeepsWhatWasEarnedMeanwhile)
{
    // The reply is held back so that the five diamonds are earned while the draw is still under
    // way. A client that simply took over the total in the reply would lose them.
    services.Inject({Fault::Delay, "draw_proc", 1, 1});
    Tamper(*world, "draw_proc", Patched(R"({"items": ["w_item5", "w_item5", "o_item2", "x_item1"]})"));
    InBackground(Api().GetGacha("weapon", 10));
    RunSeconds(0.5);
    Player().goods.diamond += 5;
    RunSeconds(1);

    EXPECT_EQ(Player().goods.diamond, Diamonds - 370 + 5);
    EXPECT_TRUE(RedDotNotificationManager::Instance()->GetIconActive(RedDotKey::Weapon));
    // From here on the checks read what was loaded again after a restart.
    AfterRestart();
    EXPECT_EQ(FindGear(Player(), "w_item5")->count, 2);
    EXPECT_TRUE(FindGear(Player(), "o_item2")->use);
    EXPECT_TRUE(Player().costumeList.Find(std::string_view("w_item5"))->use);
    // The quest counts the four items that the patched reply named, not the ten that were asked
    // for.
    EXPECT_EQ(Player().eventQuestTodayList.Find("eq_2")->progress, 4);
}

TEST_F(Trades, DrawsThatOverlapPayOnceEach)
{
    InBackground(Api().GetGacha("hat", 10));
    InBackground(Api().GetGacha("orora", 10));
    EXPECT_TRUE(Ask(Api().GetGacha("hat", 30)));
    // Ten hats cost 370, ten of orora 1000 and thirty hats 1000, so 97,630 remain although the
    // three draws were under way together.
    EXPECT_EQ(Player().goods.diamond, Diamonds - 370 - 1000 - 1000);
    EXPECT_EQ(Copies(Player().hatList), 40);
}

TEST_F(Trades, ADrawWhoseReplyTellsNoTotalsCostsItsUsualPriceAndLowersNoGrade)
{
    Player().account.draw = 90;
    // Without totals in the reply the client has to work out the price itself, and the draw grade
    // of 90 must not fall.
    Tamper(*world, "draw_proc", Patched(R"({"dia": null, "draw": null})"));
    // Each row is a kind, the purse before and the purse after: orora takes 1000 and armor 370, so
    // 500 becomes 130. The rows with 1000 and 370 show that an exact price is enough.
    for (const auto& [kind, before, after] : {std::tuple{"orora", 5000, 4000},
                                              {"orora", 1000, 0},
                                              {"armor", 500, 130},
                                              {"armor", 1000, 630},
                                              {"armor", 370, 0}}) {
        Player().goods.diamond = before;
        EXPECT_TRUE(Ask(Api().GetGacha(kind, 10)));
        EXPECT_EQ(Player().goods.diamond, after) << kind << " for one who held " << before;
    }
    // The last row left nothing in the purse, so this draw is refused. The armor count therefore
    // stays at the 30 of the three paid draws.
    EXPECT_TRUE(Ask(Api().GetGacha("armor", 10)).FailedWith("504"));
    EXPECT_EQ(Copies(Player().armorList), 30);
    EXPECT_EQ(Player().account.draw, 90);
}

TEST_F(Trades, ALostReplyCostsNothingTwice)
{
    // Both requests lose their reply twice and still succeed, so they are sent again. The server
    // must recognise the repeats: 500 and 370 are taken once each, which makes the 870 below.
    for (const char* path : {"pay_proc", "draw_proc"})
        services.Inject({Fault::LoseReply, path, 2});
    EXPECT_TRUE(Buy(FiveKeys, 500));
    EXPECT_TRUE(Ask(Api().GetGacha("weapon", 10)));
    RunSeconds(0.1);

    EXPECT_EQ(AfterRestart().goods.diamond, Diamonds - 870);
    EXPECT_EQ(Player().goods.key, 5);
    EXPECT_EQ(Copies(Player().weaponList), 10);
    // Had a repeat been booked as another trade, its goods would be waiting here as mail.
    EXPECT_TRUE(Player().postList.empty());
}

TEST_F(Trades, AnOroraDrawInDoubtIsNeitherRepeatedNorSavedOverAndComesByMail)
{
    services.Inject({Fault::LoseReply, "draw_proc_orora"});
    // Changed before the draw and never saved by the test itself, so the 99 found at the end shows
    // that the draw uploads pending changes first.
    Player().bookList[0].count = 99;
    EXPECT_FALSE(Ask(Api().GetGacha("orora", 10)));
    // Unlike the weapon draw above, this one is not sent again when its reply is lost. Until a
    // restart settles the matter, saves are refused as well, since they could overwrite what the
    // server has booked.
    EXPECT_EQ(CountRequests("orora"), 1);
    EXPECT_FALSE(Ask(Api().SaveItemProc({{Upload::Orora}, true})));

    CrashAndClaimMail();
    EXPECT_EQ(Player().goods.diamond, Diamonds - 1000);
    EXPECT_EQ(Copies(Player().ororaList), 10);
    EXPECT_EQ(Player().bookList[0].count, 99) << "what the fight had given was saved first";
}

TEST_F(Trades, GoodsThatNeverWereUploadedComeByMail)
{
    // The faults start only once the payment has been answered, so the purchase succeeds but the
    // upload of its goods cannot.
    Tamper(*world, "pay_proc", [&](HttpReply&) { services.Inject({Fault::Fail, "", Fault::Always}); });
    EXPECT_TRUE(Buy(FiveKeys, 500));
    CrashAndClaimMail();
    EXPECT_EQ(Player().goods.diamond, Diamonds - 500);
    EXPECT_EQ(Player().goods.key, 5);
}

TEST_F(Trades, APurchaseThatBreaksOffHalfwayIsNotSavedOver)
{
    const LoggedErrors errors;
    // Throws before any goods are handed out, which leaves the client's state half done. The
    // purchase and all later saving must then fail, and the game asks for a restart.
    const auto breakOff = [](const DBData::PaymentInfo&) { throw std::runtime_error("broken"); };
    EXPECT_FALSE(Ask(Api().SavePurchasing(FiveKeys, breakOff)));
    EXPECT_FALSE(Ask(Api().SaveItemProc({.money = true})));
    RunSeconds(21);
    EXPECT_EQ(world->HowItEnded(), Ending::Restart);

    CrashAndClaimMail();
    EXPECT_EQ(Player().goods.diamond, Diamonds - 500);
    EXPECT_EQ(Player().goods.key, 5);
}

TEST_F(Trades, ItemsThatWereUsedUpBeforeTheirUploadDoNotComeAgain)
{
    // The first upload after the draw is refused. The weapons are used up before the next attempt,
    // so an upload with counts of zero must still settle the draw, or its items would come again
    // by mail.
    Tamper(*world, "draw_proc", [&](HttpReply&) { services.Inject({Fault::Refuse, "item_proc"}); });
    EXPECT_TRUE(Ask(Api().GetGacha("weapon", 10)));
    RunSeconds(0.5);
    for (DBData::Gear& weapon : Player().weaponList)
        weapon.count = 0;
    RunSeconds(2);
    EXPECT_TRUE(AfterRestart().postList.empty());
}

TEST_F(Trades, AMailIsPaidOnceEvenIntoAPurseTooLargeToNotice)
{
    // Neighbouring doubles near 1e25 lie about 2.1e9 apart, so a smaller reward vanishes in the
    // rounding. The balance can't show whether the mail was paid; the claim has to be recorded by
    // other means.
    Player().goods.diamond = 1e25;
    ASSERT_TRUE(Ask(Api().GetCoupon("GATEWARD")));
    const std::vector<DBData::Post> mail = Ask(Api().LoadPost())->data;
    EXPECT_TRUE(Ask(Api().ClaimPost(mail)));
    EXPECT_TRUE(AfterRestart().postList.empty());

    // With an empty purse a second payment of the same mail would show at once.
    Player().goods.diamond = 0;
    EXPECT_TRUE(Ask(Api().ClaimPost(mail)).FailedWith("504"));
    EXPECT_EQ(Player().goods.diamond, 0);
}

TEST_F(Trades, BenefitsWorkAtOnceAndAfterARestart)
{
    for (const auto& [product, price] : {std::pair{"107", 3000}, {"111", 20'000}, {"112", 15'000}, {"113", 10'000}})
        EXPECT_TRUE(Buy(product, price));
    // The first pass checks the state right after buying, the second the state loaded by the
    // restart. The four prices add up to 48,000.
    for (int run = 0; run < 2; ++run, AfterRestart()) {
        EXPECT_EQ(Player().goldBuff + Player().account.adBlock, "YY");
        EXPECT_EQ(Player().goods.mileage, 30);
        EXPECT_EQ(Player().goods.seasonPass + Player().goods.eventPass, 2);
        EXPECT_EQ(Player().goods.diamond, Diamonds - 48'000);
    }
    EXPECT_TRUE(Buy("114", 2000));
    RunSeconds(0.5);
    EXPECT_TRUE(IsTextShown("닉네임 변경권을 구매하셨습니다."));
}

TEST_F(Trades, AnOutdatedCatalogueSellsNothingAndAnOutdatedCountOfAdvertisementsIsLoadedAgain)
{
    ASSERT_TRUE(Ask(Api().LoadStore()));
    // Time passes so that the change of the catalogue is later than the moment it was loaded. The
    // refused purchase costs nothing, hence the single 500 at the end.
    RunSeconds(2);
    services.Change([&](auto& switches) { switches.catalogueChanged = services.Now(); });
    EXPECT_TRUE(Buy(FiveKeys, 500).FailedWith("700"));
    ASSERT_TRUE(Ask(Api().LoadStore()));
    EXPECT_TRUE(Buy(FiveKeys, 500));

    EXPECT_EQ(Ask(Api().GetAdsReward())->items.size(), 5);
    Player().adrand.count = 0; // As if another device had watched that video.
    // The refusal also makes the client load the true count again, so the next request is the
    // second video and brings ten items instead of five.
    EXPECT_TRUE(Ask(Api().GetAdsReward()).FailedWith("700"));
    RunSeconds(0.1);
    EXPECT_EQ(Ask(Api().GetAdsReward())->items.size(), 10);
    EXPECT_EQ(Player().goods.diamond, Diamonds - 500);
}

TEST_F(Trades, TheSlotMachineRunsForItsPulls)
{
    int runs = 0;
    Subscribe(Player(), ElementSlot::Slot2Run, [&] { ++runs; });
    Player().goods.roulette = 12;
    EXPECT_EQ(Ask(Api().LoadVendingMachine(10))->roulette, "2");
    // Two of the twelve are left after ten pulls, so fifty are refused and the machine does not
    // run a second time.
    EXPECT_TRUE(Ask(Api().LoadVendingMachine(50)).FailedWith("504"));
    EXPECT_EQ(runs, 1);
}

TEST_F(Trades, ASpinCountsWithoutItsCallerAndRefundsNothingSpentMeanwhile)
{
    Player().goods = {.gold = 1000, .roulette = 12};
    services.Inject({Fault::Delay, "roulette_proc", 1, 1});
    // The reply names totals, not gains. The client must turn 1500 into a gain of 500 over the
    // 1000 held at the start, and 1000 - 400 + 500 gives the 1100 expected below.
    Tamper(*world, "roulette_proc", Patched(R"({"gold": "1500", "dia": "20", "ma": "30"})"));
    // The task is passed as a parameter so that it lives in the coroutine's own frame. Stopping
    // the caller ends the waiting, but the spin must still be booked when its reply comes.
    const auto spin = [](Task<Reply<DBData::VendingMachineInfo>> task) -> Routine { co_await task; };
    const RoutineHandle caller = StartRoutine(spin(Api().LoadVendingMachine(10)));
    RunSeconds(0.5);
    caller.Stop();
    Player().goods.gold -= 400;
    Saves().Send({.money = true});
    RunSeconds(1);

    const DBData::Goods& goods = AfterRestart().goods;
    EXPECT_EQ(std::tie(goods.gold, goods.diamond, goods.majang, goods.roulette), std::tuple(1100, 20, 30, 2));
}

TEST_F(Trades, TheOtherQuestionsGetAnswersThatTheGameCanRead)
{
    // The server has to know the purse before it can report it as free diamonds.
    ASSERT_TRUE(Ask(Api().SaveItemProc({.money = true})));
    EXPECT_EQ(Ask(Api().DiaCheckFreePurchase())->free, Diamonds);
    EXPECT_EQ(Ask(Api().LoadStoreEvent())->data.at(0).cat, "etc");
    EXPECT_EQ(Ask(Api().LoadStoreHonor())->data.at(0).cat, "honor");
    EXPECT_EQ(Ask(Api().LoadStorePackage())->data.at(0).cat, "package");
    EXPECT_EQ(Ask(Api().LoadChatList())->channel.list.size(), 21);
    EXPECT_NE(Ask(Api().LoadChatID("room"))->channelId, "");
    EXPECT_EQ(Ask(Api().SaveRaidReward({1, 2, "room", "single", "1/1", "4", "Mina / Mina"}))->items.size(), 2);
    // Both calls fill the player's records, which the two checks after them read.
    EXPECT_TRUE(Ask(Api().LoadRank()) && Ask(Api().LoadTier()));
    EXPECT_GE(Player().rankingInfo.weekRaid.size(), 3);
    EXPECT_FALSE(Player().tierInfo.dayTier.empty());
}
