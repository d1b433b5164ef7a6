/*
 * Tests how the shop sells. The first tests call the rules directly with small tables made by
 * hand: sold-out cells, draw levels, tallies and capsules. The others boot the game with a saved
 * player, open the store and drive it by text commands that tap, wait, read labels or make a
 * request fail. They then compare the purse in DataManager, and sometimes the claim guard, with
 * what the purchase should have left. Where a test needs its own products it replaces the loaded
 * list, and if the cards are already on view it publishes the change before it reads them.
 */
#include "game/account/stand_ins/video_service.h"
#include "game/core/claim_guard.h"
#include "game/core/event_bus.h"
#include "game/core/rand_util.h"
#include "game/data/data_manager.h"
#include "game/equipment/crafting_rules.h"
#include "game/shop/bundle_popup.h"
#include "game/shop/prize_reveal.h"
#include "game/shop/purchase.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"
#include "tests/support/real_tables.h"
#include "tests/support/tampering.h"

namespace game {
namespace {

using testing::ElementsAre;

TEST(ShopRules, ACellIsSoldOutOnlyWithALimitAndAPackageByItsStatus)
{
    // Without a limit even the status "false" leaves a cell on sale. With one, either reaching the
    // count or the status "false" closes it. A package goes by its status alone: "false" is sold
    // out, "ready" is not.
    const std::pair<DBData::Store, bool> cases[] = {
        {{.buyStatus = "true", .unType = "day", .unCnt = "3", .buyCount = 2}, false},
        {{.buyStatus = "true", .unType = "day", .unCnt = "3", .buyCount = 3}, true},
        {{.buyStatus = "false", .unType = "day", .unCnt = "3"}, true},
        {{.buyStatus = "false"}, false},
        {{.cat = "package", .buyStatus = "false"}, true},
        {{.cat = "package", .buyStatus = "ready", .unType = "un", .unCnt = "1"}, false},
    };
    for (int number = 0; const auto& [product, isSoldOut] : cases)
        EXPECT_EQ(IsSoldOut(product), isSoldOut) << "case " << number++;
}

TEST(ShopRules, TheTopGradeIsFullFromItsFirstDraw)
{
    // The last row's prevExp is the number of draws at which the top level begins, so one draw
    // fewer still belongs to the level below.
    const int first = RealTables().drawLevel.Last()->prevExp;
    EXPECT_FALSE(DrawProgress::Of(RealTables(), first - 1).isTop);
    for (const int draws : {first, 9 * first}) {
        const DrawProgress progress = DrawProgress::Of(RealTables(), draws);
        EXPECT_EQ(std::tuple(progress.level, progress.share, progress.isTop), std::tuple(7, 1.0f, true)) << draws;
    }
    // Empty tables still give level 1, so a caller needs no check for missing rows.
    EXPECT_EQ(DrawProgress::Of(Tables(), 50).level, 1);
}

TEST(ShopRules, TheWayToTheNextDrawLevelIsToldAsAShareOfItsSpan)
{
    Tables tables;
    // Level 1 spans 4 real draws, 100 to 104, but is told as 10. After 101 draws the share is 1/4
    // and 2.5 is told as 2; after 103 it is 3/4 and 7.5 is told as 8. A half goes to the even
    // number.
    tables.drawLevel.SetCollection(
        {{.level = 1, .exp = 10, .prevExp = 100, .sumExp = 104}, {.level = 2, .prevExp = 104}});
    for (const auto& [draws, share, told] : {std::tuple{100, 0.0f, 0}, {101, 0.25f, 2}, {103, 0.75f, 8}}) {
        const DrawProgress progress = DrawProgress::Of(tables, draws);
        EXPECT_EQ(std::tuple(progress.share, progress.draws, progress.span), std::tuple(share, told, 10));
    }
}

TEST(ShopRules, ATallyHasEachItemOnceAndTheBestFirst)
{
    // The numbers in the codes decide the order, not the text, which would put "w_item9" above
    // "w_item10".
    const std::string items[] = {"w_item9", "w_item10", "w_item9", "w_item2"};
    EXPECT_THAT(Tally(items), ElementsAre(DrawnItem{"w_item10", 1}, DrawnItem{"w_item9", 2}, DrawnItem{"w_item2", 1}));
}

TEST(Capsules, NothingIsTakenWithoutARewardAndNoRowOfNoWeightIsDrawn)
{
    Tables tables;
    tables.manufactureRateInfoData.SetCollection(
        {{1, "group", 1, "dia", "", 1}, {2, "group", 0, "gold", "", 1}, {3, "group", 1, "dun_key", "", 1}});
    // Both materials are the same currency, so their counts add up and one capsule costs 6 + 4 =
    // 10 stones.
    TableData::ManufactureInfo recipe{.goodsType = "nothing",
                                      .materialType = {"money", "money"},
                                      .material = {"soul_stone", "soul_stone"},
                                      .materialCount = {6, 4}};
    PlayerData player;
    player.goods.soulstone = 407;
    GameRandom random(1);
    // No row belongs to "nothing". Had this refusal taken its 10 stones, there would be one
    // opening fewer in the total of 40 below.
    EXPECT_FALSE(OpenCapsule(player, tables, recipe, random));

    recipe.goodsType = "group";
    while (OpenCapsule(player, tables, recipe, random)) {
    }
    // 407 stones pay for 40 openings and leave 7. Each gives one diamond or one key, so a total of
    // 40 means the gold row of weight 0 was not drawn. The product is above zero only if both of
    // the others came up.
    EXPECT_EQ(player.goods.soulstone, 7);
    EXPECT_EQ(player.goods.diamond + player.goods.key, 40);
    EXPECT_GT(player.goods.diamond * player.goods.key, 0);
}

TEST(Capsules, OneWithoutMaterialsOpensForNothing)
{
    Tables tables;
    tables.manufactureRateInfoData.SetCollection({{1, "gift", 1, "dia", "", 1}});
    const TableData::ManufactureInfo recipe{.type = std::string(CraftingType::Capsule), .goodsType = "gift"};
    PlayerData player;
    GameRandom random(1);
    // The price check has to accept an empty list of materials before the capsule is opened.
    EXPECT_TRUE(IsPriceValid(player, recipe) && OpenCapsule(player, tables, recipe, random));
    EXPECT_EQ(player.goods.diamond, 1);
}

struct InTheShop : DrivenTest {
    InTheShop() : DrivenTest(game::Boot)
    {
        // The tests below count on this player starting with 9000 diamonds and no awaken coins.
        Play({"player tests/players/shopper.json", "go BattleScene", "tap Store", "run 0.3"});
    }

    // Looked up anew on each call, so it can be used after a restart, and returned by reference so
    // that a test can also set the purse.
    static GameData::Goods& Purse() { return DataManager::Instance()->goods; }

    // Shows the purchase popup for a bundle and gives it 0.6 seconds to appear before a test taps
    // its price button.
    void Offer(Bundle bundle)
    {
        ShowProductPurchase(Raw("Stones"), bundle);
        Do("run 0.6");
    }
};

TEST_F(InTheShop, ABundleIsPaidOnceAlsoIfItsSaveFails)
{
    Offer({3000, "diamond", {{"awaken_coin", "", "3"}}});
    // The save is both slow and refused, and the long run leaves time for the purchase to settle
    // and let go of the guard.
    Play({"delay item_proc 2", "refuse item_proc 504", "tap PriceBtn", "run 30"});
    EXPECT_FALSE(ClaimGuard::IsTaken());

    // Reading the purse after a restart shows what was really saved: 9000 - 3000 diamonds and the
    // 3 coins, once.
    Play({"restart", "go BattleScene"});
    EXPECT_EQ(std::pair(Purse().diamond, Purse().awakenCoin), std::pair(6000.0, int64_t{3}));
}

TEST_F(InTheShop, ABundleThatIsTooDearOrMakesNoSenseCostsAndGivesNothing)
{
    // In turn: one diamond more than the player has, an unknown currency, an amount that is not a
    // number, and an unknown reward. The third also lists a valid reward, which must not be handed
    // out by itself.
    for (const Bundle& bundle :
         {Bundle{9001, "diamond", {{"awaken_coin", "", "3"}}}, Bundle{1, "shells", {{"awaken_coin", "", "3"}}},
          Bundle{1, "diamond", {{"awaken_coin", "", "3"}, {"gold", "", "lots"}}},
          Bundle{1, "diamond", {{"awaken_coins", "", "3"}}}}) {
        Offer(bundle);
        Do("tap PriceBtn");
    }
    EXPECT_EQ(std::pair(Purse().diamond, Purse().awakenCoin), std::pair(9000.0, int64_t{0}));
}

TEST_F(InTheShop, TheLastOneBoughtIsSoldOutAlsoIfTheProductsCannotBeLoadedAgain)
{
    Purse().gold = 5'000'000;
    // The list is refused after the purchase, so the sold-out mark has to come from what the game
    // already holds. One million gold is spent by the first tap and nothing by the second.
    Play({"tap GameTab", "refuse shop_list 504", "tap Product117", "run 1.5", "tap Product117",
          "until \"This product is sold out.\" 1", "read Product117/SoldOut"});
    EXPECT_EQ(Purse().gold, 4'000'000);

    // A package is paid for in its own popup, hence the extra tap on the price button.
    Play({"tap PackageTab", "run 0.3", "tap Product601", "run 0.3", "refuse shop_list 504", "tap PriceBtn", "run 1",
          "tap PopupSystem/Ok", "read Product601/SoldOut"});
}

TEST_F(InTheShop, WhatCannotBeBoughtShowsItsPriceAndSaysWhy)
{
    // Three reasons not to sell: a price in real money, a price that is not a number, and a reward
    // code the game does not know. The first is shown with its currency sign and separator, the
    // second just as it came.
    ProductsOf(Catalogue::Main)
        .Load({{.cat = "game", .idx = "1", .price = "1200", .payType = "money"},
               {.cat = "game", .idx = "2", .price = "abc", .payType = "diamond"},
               {.cat = "game", .idx = "3", .price = "500", .payType = "diamond", .item = {{"dun_keys", "", "5"}}}});
    EXPECT_EQ(Play({"tap GameTab", "read Product1/PriceTxt"}), "₩1,200");
    EXPECT_EQ(Do("read Product2/PriceTxt"), "abc");
    Play({"tap Product2", "until \"Something is wrong with this price.\" 1"});
    // The last five seconds let the message go, so that the next round cannot find the old one.
    for (const char* press : {"tap Product1", "tap Product3"})
        Play({press, "until \"This is not available yet.\" 1", "run 5"});
}

TEST_F(InTheShop, WhatCostsNothingNeedsNoCurrencyThatTheGameKnows)
{
    // A copy of the listed product, so the changes below do not reach the catalogue.
    DBData::Store gift = *ProductsOf(Catalogue::Main).Find(std::string("201"));
    gift.payType = "shells";
    BuyProduct(gift);
    // This one is earned with a video, which has to be closed before the 100 diamonds come. The
    // same product as a package, below, completes without one.
    Play({"run 7", "tap PlatformVideo/Close", "until \"Your purchase is complete.\" 3", "tap PopupSystem/Ok", "run 1"});
    EXPECT_EQ(Purse().diamond, 9100);

    gift.cat = "package";
    BuyProduct(gift);
    Play({"until \"Your purchase is complete.\" 1"});
    EXPECT_EQ(Purse().diamond, 9200);

    // With a price above nothing the unknown currency matters again and the product can no longer
    // be bought.
    gift.price = "1";
    EXPECT_FALSE(CanBuy(gift));
}

TEST_F(InTheShop, APurchaseWithoutGoodsLeadsToTheMailboxUnlessItIsABenefit)
{
    Do("tap GameTab");
    for (const auto& [kind, message] : {std::pair{"gift", "It waits in your mailbox."},
                                        {"", "It waits in your mailbox."},
                                        {"equipbuff", "Your purchase is complete."}}) {
        // The reply is altered to bring no items and a chosen type. Just "equipbuff" counts as
        // complete; the other two, the empty type among them, point to the mailbox.
        Tamper(World::Current(), "pay_proc", Patched(fmt::format(R"({{"ret_type": "{}", "item": []}})", kind)), 1);
        Play({"tap Product104", "run 0.1", "tap PopupSystem/Ok", "run 1"});
        Play({fmt::format("until \"{}\" 0.1", message)});
        if (std::string_view(kind) != "equipbuff")
            Play({"tap PopupSystem/Ok", "run 1"});
    }
}

TEST_F(InTheShop, TheDrawPopupOffersAsManyAsWereAskedForWhateverCame)
{
    // The reply holds 3 items for a draw of 10. The button must go by the number asked for, and
    // both draws cost the full 370, leaving 8260 diamonds.
    Tamper(World::Current(), "draw_proc", Patched(R"({"items": ["w_item1", "w_item2", "w_item3"]})"));
    Play({"tap Crate1/Normal", "run 3", "read Stage/Slot3"});
    EXPECT_THAT(Do("read AddBuyBtn"), testing::StartsWith("x 10 "));
    Play({"tap AddBuyBtn", "run 3"});
    EXPECT_EQ(Purse().diamond, 9000 - 2 * 370);
}

TEST_F(InTheShop, TheCodeOfAProductAloneChoosesItsPicture)
{
    // All three products carry this same item, so a difference between their pictures can come
    // only from gCode. An unknown code falls back to "bossbox".
    const std::vector<GameData::GoodsItem> piece = {{"artifact", "piece3_3", "1"}};
    Do("tap GameTab");
    ProductsOf(Catalogue::Main)
        .Load({{.cat = "game", .idx = "1", .gCode = "item_unlimit_none_provision_34", .item = piece},
               {.cat = "game", .idx = "2", .gCode = "item_limit_none_provision_66", .item = piece},
               {.cat = "game", .idx = "3", .gCode = "unheard_of", .item = piece}});
    Publish(List::Store);
    EXPECT_EQ(Do("read Product1/ProductImg"), "dia_raid_ticket");
    EXPECT_EQ(Do("read Product2/ProductImg"), "o_item17");
    EXPECT_EQ(Do("read Product3/ProductImg"), "bossbox");
}

TEST_F(InTheShop, AProductMayNameAPetBesideWhatItGives)
{
    // A pet and an empty entry are not enough to make a product worth selling; one real reward
    // beside them is. The popup then shows the 5 keys, not the single pet.
    DBData::Store product{.cat = "game", .price = "500", .payType = "diamond", .item = {{"pet", "pet_item1", "1"}, {}}};
    EXPECT_FALSE(CanBuy(product));
    product.item.push_back({"dun_key", "", "5"});
    EXPECT_TRUE(CanBuy(product));

    ShowPackageInfo(product);
    EXPECT_EQ(Play({"run 0.3", "read StorePackageViewItem/ItemCountTxt"}), "x5");
}

TEST_F(InTheShop, APrizeIsFramedByTheCodeOfItsItemWhateverItsType)
{
    struct Case {
        const char *type, *code, *frame, *glow;
        int stars;
    };
    // The costume row with a weapon's code is framed like a weapon, which shows that the type does
    // not matter. Codes beginning with "o_" get the "p_" frames and no stars here.
    for (const Case& each : {Case{"equip", "w_item14", "Slot_Frame4", "HeroEffect", 2},
                             {"costume", "w_item17", "Slot_Frame5", "LegendEffect", 1},
                             {"costume", "costume_hat2", "Slot_Frame1", "", 0},
                             {"equip", "h_item24", "Slot_Frame6", "", 4},
                             {"equip", "h_item29", "Slot_Frame6", "", 4},
                             {"equip", "o_item18", "p_Slot_Frame5", "LegendEffect", 0},
                             {"equip", "o_item25", "p_Slot_Frame6", "", 0},
                             {"raid_coin", "raid_coin", "Slot_Frame1", "", 0}}) {
        Object& card = Instantiate("GachaSlot");
        card.Get<UIElement_Gacha>()->SetData(each.type, each.code, {});
        const auto isShown = [&](const std::string& part) { return card.FindNamed(part)->IsActiveSelf(); };
        EXPECT_EQ(card.FindNamed("Back")->Get<Image>()->State(), each.frame) << each.code;
        // Stars are separate objects switched on or off, so their number is found by counting the
        // active ones.
        int stars = 0;
        for (int number = 1; number <= 4; ++number)
            stars += isShown(fmt::format("Star{}", number));
        EXPECT_EQ(stars, each.stars) << each.code;
        // An empty glow equals neither name, so both effects are then expected to be hidden.
        for (const std::string glow : {"HeroEffect", "LegendEffect"})
            EXPECT_EQ(isShown(glow), glow == each.glow) << each.code;
    }
}

TEST_F(InTheShop, AFastDrawRevealsItsItemsFasterThanTheFramesCome)
{
    // The second AddBuyBtn tap comes 1.7 seconds after the first, against the 5 seconds given to
    // the draw at normal speed.
    Play({"tap Crate1/Advanced", "run 5", "tap SpeedToggle", "tap AddBuyBtn", "run 1.7", "tap AddBuyBtn"});
}

TEST_F(InTheShop, OnAPhoneTheBonusBoxTakesAVideoUnlessThePlayerIsFreeOfThem)
{
    World::Current().platform.facts.system = System::Android;
    Play({"tap AdsBtn", "run 7"});
    // The box is not counted while the video is still open, but once it has been closed.
    EXPECT_EQ(DataManager::Instance()->adrand.count, 0);
    Play({"tap PlatformVideo/Close", "run 2", "key back"});
    EXPECT_EQ(DataManager::Instance()->adrand.count, 1);

    // With "Y" the box comes within half a second and no video has to be closed.
    DataManager::Instance()->account.adBlock = "Y";
    Play({"tap AdsBtn", "run 0.5"});
    EXPECT_EQ(DataManager::Instance()->adrand.count, 2);
}

TEST_F(InTheShop, TheNextBonusBoxComesAlsoIfTheirCountCannotBeLoaded)
{
    // The count cannot be refreshed after the first box, yet the second tap must still open one.
    Play({"refuse user_info 504", "tap AdsBtn", "run 1.5", "key back", "tap AdsBtn", "run 2", "read Stage/Slot10"});
}

TEST_F(InTheShop, AVideoThatRunsPastMidnightEarnsTheNewDaysFirstBox)
{
    // The first box is opened before the system is set to Android, so it needs no video.
    Play({"tap AdsBtn", "run 1.5", "key back"});
    World::Current().platform.facts.system = System::Android;
    // The clock passes midnight while the video is open. The box then counts as the first of the
    // new day, so the title offers number 2; with the old count kept it would be 3.
    Play({"tap AdsBtn", "run 7", "clock 2026-01-06T00:00:10", "tap PlatformVideo/Close", "run 3", "read Stage/Slot5",
          "key back"});
    EXPECT_EQ(Do("read Bonus/TitleTxt"), "Bonus Box 2");
}

TEST_F(InTheShop, AVideoThatNeverComesIsGivenUp)
{
    // No further video is loaded while this one stays open.
    Do("run 1");
    // Occupies the video service, so the purchase below waits for a video it cannot get.
    Service<VideoService>().Show();

    BuyProduct(*ProductsOf(Catalogue::Main).Find(std::string("201")));
    // The wait is still on after 9 seconds and over after 11. The guard must be freed then, or no
    // other purchase could start, and nothing is given.
    Do("run 9");
    EXPECT_TRUE(ClaimGuard::IsTaken());
    Do("run 2");
    EXPECT_FALSE(ClaimGuard::IsTaken());
    EXPECT_EQ(Purse().diamond, 9000);
}

TEST_F(InTheShop, APackageWithoutACardOfItsOwnHasThePlainOne)
{
    Play({"tap PackageTab", "run 0.3"});
    ProductsOf(Catalogue::Package)
        .Load({{.cat = "package", .idx = "1", .gCode = "package_month_growth_post_7"},
               {.cat = "package", .idx = "2", .gCode = "package_unheard_of"},
               {.cat = "package", .idx = "3", .gCode = "PopupStore"}});
    Publish(List::Store);
    Play({"read Product1/PriceTxt", "read Product2/PriceTxt", "read Product3/PriceTxt"});
}

TEST_F(InTheShop, AGridOfPackagesShowsWhatIsInsideAndSellsNothingByItself)
{
    Play({"key back", "run 0.5"});
    // Adds a layout that exists only in this test, so that the grid is tried apart from the store
    // page, which was closed above.
    Service<Assets>().AddFile("PackageGrid.json", R"({"layer": "UIPopup", "Canvas": {}, "Rect": {}, "children": [
        {"name": "List", "use": "StoreList", "StoreAdapter": {"category": "package"}}]})");
    Instantiate("PackageGrid");
    ProductsOf(Catalogue::Package)
        .Load({{.cat = "package", .idx = "1", .buyStatus = "ready"},
               {.cat = "package", .idx = "2", .buyStatus = "false", .pkgBuy = "Y"},
               {.cat = "package", .idx = "3", .buyStatus = "false", .gCode = "package_limit_step3_post_5"},
               {.cat = "package",
                .idx = "4",
                .price = "500",
                .payType = "diamond",
                .buyStatus = "true",
                .item = {{"dun_key", "", "5"}}}});
    Publish(List::Store);
    // Products 3 and 4 are the two listed. The one that is "ready" and the one with pkgBuy "Y" are
    // left out, and product 3 shows no sold-out mark despite its status.
    EXPECT_THAT(Do("read PackageGrid/List"), testing::StartsWith("2 items"));
    EXPECT_THAT(Do("tree Product3"), testing::Not(testing::HasSubstr("SoldOut")));
    EXPECT_EQ(Play({"tap Product4", "run 0.3", "read StorePackageViewItem/ItemCountTxt"}), "x5");
    EXPECT_EQ(Purse().diamond, 9000);
}

TEST_F(InTheShop, TheOlderPageAsksForTheProductsWheneverItIsShown)
{
    Do("key back");
    Object& page = Instantiate("StorePage");
    for (int showing = 1; showing <= 2; ++showing) {
        // The page is hidden before its list is emptied, so the product read below can only come
        // from a request made on showing. The second round shows that this is not limited to the
        // first time.
        page.SetActive(false);
        ProductsOf(Catalogue::Main).Load({});
        page.SetActive(true);
        Play({"run 0.3", "read StorePage/Product103"});
    }
}

TEST_F(InTheShop, OnAndroidOnlyTestersSeeThePackagesThatAreNotOnSale)
{
    World::Current().platform.facts.system = System::Android;
    // Reloads the same four packages and returns the numbers of those that have a card, such as
    // "34".
    const auto listed = [this] {
        ProductsOf(Catalogue::Package)
            .Load({{.cat = "package", .idx = "1", .buyStatus = "ready"},
                   {.cat = "package", .idx = "2", .buyStatus = "false"},
                   {.cat = "package", .idx = "3", .buyStatus = "false", .pkgBuy = "Y"},
                   {.cat = "package", .idx = "4", .buyStatus = "true"}});
        Publish(List::Store);
        const std::string cards = Play({"run 0.1", "tree PackageList"});
        std::string shown;
        for (const std::string idx : {"1", "2", "3", "4"})
            if (cards.find("Product" + idx) != std::string::npos)
                shown += idx;
        return shown;
    };
    Play({"tap PackageTab", "run 0.3"});
    // Without the tester mark, "ready" is hidden, and so is "false" unless pkgBuy is "Y".
    EXPECT_EQ(listed(), "34");
    DataManager::Instance()->account.isTester = "Y";
    EXPECT_EQ(listed(), "1234");
}

TEST_F(InTheShop, APassIsPaidOnceAndOutlastsACrash)
{
    Purse().diamond = 20000;
    BuyProduct(*ProductsOf(Catalogue::Main).Find(std::string("112")));
    // The restart follows the message at once, so the pass and its price of 15000 must already be
    // saved when the purchase is called complete.
    Play({"run 0.1", "tap PopupSystem/Ok", "until \"Your purchase is complete.\" 3", "restart", "go BattleScene"});
    EXPECT_EQ(std::tuple(Purse().diamond, Purse().seasonPass), std::tuple(5000, 1));
}

} // namespace
} // namespace game
