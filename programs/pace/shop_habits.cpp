/*
 * Spends what the player has gathered, on costumes, products, draws and capsules, and fetches the
 * bonus boxes and the prizes of the vending machine. The shopping habits share the diamonds, so
 * their order matters: the shop decides whether diamonds are being saved for a wish, and the draws
 * then leave that part alone. Between looks the player remembers how much is put aside, what was
 * left after the last draws, and how often each product was bought in its period. Limits on
 * purchases and on gold buffs are kept here and not by the server.
 */
#include "backend/api/draws.h"
#include "game/core/parse_number.h"
#include "game/data/draw_offers.h"
#include "game/data/gear_kinds.h"
#include "game/data/materials.h"
#include "game/dungeons/mutation_rules.h"
#include "game/gear/costume_rules.h"
#include "game/shop/shop_rules.h"
#include "programs/pace/habits.h"

namespace game::pace {
namespace {

using backend::Product;

/// The products that cost something, the most wanted first. Each currency is saved for its first open wish.
constexpr std::string_view Wishes[] = {
    "107", "601", "602", "113", "111", "112", "603", "604", "605", // The gold buff, packages and passes, for diamonds.
    "117",                                                         // A key for gold.
    "302",                                                         // Link stones for mileage.
    "402", "401", "404", "405", "403",                             // For event coins.
    "503", "501", "502", "504",                                    // For honor coins.
};

/// Of the diamonds, while there is a wish for them. The others go into draws.
constexpr double SavedShare = 0.5;
constexpr int MostCapsulesOfALook = 10;
/// Of the inhibitor's pieces that are held, for as long as it can still be raised.
constexpr double VendedShare = 0.2;
constexpr int PullsAtOnce = 10;
constexpr int DaysBetweenCostumes = 30;

// The period is numbered by whole division: on day 13 it is 13 for a daily product, 1 for a weekly
// one and 0 for a monthly one. Any other period divides by INT_MAX and stays 0, so its limit holds
// for good. A first look creates a count of 0, and the caller may raise it through the reference.
int& PurchasesOfThePeriod(ModelPlayer& player, const Product& product)
{
    const std::string& period = product.unType;
    const int days = period == "day" ? 1 : period == "week" ? 7 : period == "month" ? 30 : INT_MAX;
    return player.purchases[{product.idx, player.day / days}];
}

bool IsOnOffer(ModelPlayer& player, const Product& product)
{
    // The gold buff goes by time and not by count: bought on day 4 for 30 days, it is on offer
    // again on day 34.
    if (product.grant == "goldbuff")
        return player.day >= player.goldBuffEnd;
    return !IsLimited(product) || PurchasesOfThePeriod(player, product) < ParseNumber<int>(product.unCnt);
}

// False means that the price cannot be paid, and then nothing has changed. The pay type and the
// price must both be known for the product, as they are used without a check.
bool Buy(ModelPlayer& player, const Product& product)
{
    const PayType& payType = *PayTypeOf(product);
    if (!payType.Covers(player, *PriceOf(product)))
        return false;
    // Each is booked alone, or the ledger would miss what is earned and spent in one visit.
    player.Use(System::Shop, [&] {
        PayAndReceive(player, player.tables, payType, *PriceOf(product), product.item);
        player.goods.mileage += product.mileage;
    });
    // Counted only after paying. This is what makes a limited product go off offer, and so ends
    // the loops in BuyProducts.
    ++PurchasesOfThePeriod(player, product);
    if (product.grant == "goldbuff")
        player.goldBuffEnd = player.day + product.days;
    else if (product.grant == "ad")
        player.account.adBlock = "Y";
    else if (product.grant == "season")
        player.goods.seasonPass = 1;
    else if (product.grant == "event_season")
        player.goods.eventPass = 1;
    return true;
}

void BuyProducts(ModelPlayer& player)
{
    const std::vector<Product>& products = player.server.Shop().products;
    // Free products are taken for as long as they are on offer, so each needs a limit, or a gold
    // buff's running time, for this loop to end.
    for (const Product& product : products)
        while (product.price == "0" && IsOnOffer(player, product))
            Buy(player, product);
    if (player.IsNewcomer())
        return;

    // The first wish that cannot be paid blocks its currency for all later wishes, so that cheaper
    // ones do not eat up the savings. Wishes in other currencies go on, and a wish missing from
    // the shop is passed over.
    std::set<std::string_view> savedCurrencies;
    for (const std::string_view wish : Wishes) {
        const auto product = std::ranges::find(products, wish, &Product::idx);
        while (product != products.end() && !savedCurrencies.contains(product->payType) && IsOnOffer(player, *product))
            if (!Buy(player, *product))
                savedCurrencies.insert(product->payType);
    }
    // Read by Draw, which therefore has to come after this in the same look.
    player.isSavingDiamonds = savedCurrencies.contains("diamond");
}

/// On weapons, armor, hats and orora in turn.
void Draw(ModelPlayer& player)
{
    // What is bought is taken from the diamonds that are put aside first.
    const double newDiamonds = player.goods.diamond - player.diamondsAfterDraws;
    // Half of any gain is put aside, but a loss is taken off in full. With 200 aside and 1000 left
    // after the last draws, 1600 now means 500 aside and 1100 to draw with; 850 now means 50
    // aside.
    const double putAside = player.diamondsPutAside + newDiamonds * (newDiamonds > 0 ? SavedShare : 1);
    // Once no wish is waiting for diamonds, the whole amount is free for draws.
    player.diamondsPutAside = player.isSavingDiamonds ? std::max(putAside, 0.0) : 0;

    while (true) {
        // The number of draws bought lasts beyond this look, so the next one goes on with the kind
        // whose turn it is.
        const GearKind& kind = GearKinds[player.drawsBought % std::size(GearKinds)];
        const bool isOrora = kind.upload == Upload::Orora;
        const DrawOffer offer = isOrora ? OroraOffers[0] : EquipmentOffers[0];
        // Stops at the first offer that cannot be paid from the free diamonds, and does not skip
        // to another kind, which keeps the turns even.
        if (player.goods.diamond - player.diamondsPutAside < offer.diamonds)
            break;
        player.goods.diamond -= offer.diamonds;
        ++player.drawsBought;
        for (int draw = 0; draw < offer.count; ++draw) {
            // Each roll is given the number of draws made before it. Ororas have a counter of
            // their own, while the other kinds share one.
            const std::string code =
                isOrora ? backend::RollOrora(player.account.drawOrora++, player.plainRandom)
                        : std::string(kind.mark) +
                              backend::RollItem(player.tables, player.account.draw++, player.plainRandom);
            player.Receive("equip", code, 1);
        }
    }
    // The mark from which the next look measures gains and losses, including what costumes and
    // products cost until then.
    player.diamondsAfterDraws = player.goods.diamond;
}

void OpenCapsules(ModelPlayer& player)
{
    if (player.IsNewcomer() || !player.HasPassed(player.tables.commonData.GetCapsuleUnlockStage()))
        return;
    // Gear may be used up entirely beyond the savings, but of other materials a capsule may take
    // only a twentieth: one that needs 10 is opened with 200 or more to spare.
    const auto isCheap = [&](const Material& line) {
        return line.needed <= player.Spare(line.code) * (line.IsGear() ? 1 : ShareOfALook);
    };
    for (const auto* recipe :
         player.tables.manufactureInfoData.Where(&TableData::ManufactureInfo::type, "randomCraft")) {
        const Materials materials = Materials::Of(*recipe);
        // The stock is checked again before each capsule, since the last one has used some of it.
        for (int opened = 0; opened < MostCapsulesOfALook && std::ranges::all_of(materials.lines, isCheap); ++opened)
            OpenCapsule(player, player.tables, *recipe, player.random);
    }
}

void OpenBonusBoxes(ModelPlayer& player)
{
    for (const int items : BonusBoxItems)
        for (int item = 0; item < items; ++item) {
            // The roll uses the present number of draws but does not raise it, so boxes do not
            // count as bought draws.
            const std::string mark(GearKinds[player.random.Range(0, 3)].mark);
            player.Receive("equip", mark + backend::RollItem(player.tables, player.account.draw, player.plainRandom),
                           1);
        }
}

void UseVendingMachine(ModelPlayer& player)
{
    const TableData::StageInfo& stage = *player.tables.stageInfoData.GetStageInfo(player.account.maxStage);
    // Pieces are held back while the inhibitor can still use them. At its highest level all of
    // them may go.
    const double share = Inhibitor{player, player.tables}.IsMaxLevel() ? 1 : VendedShare;
    // Sample rounds up or down at random so that the mean is kept: 73 pieces at a fifth make 1.46
    // rounds, which becomes 1 or 2. The second test stops a rounded-up number from spending more
    // than is held.
    for (int pulls = player.Sample(player.goods.roulette * share / PullsAtOnce);
         pulls > 0 && player.goods.roulette >= PullsAtOnce; --pulls) {
        const backend::SlotPrize prize = backend::RollSlotMachine(stage, PullsAtOnce, player.plainRandom);
        player.goods.roulette -= PullsAtOnce;
        player.CalculateMoney(prize.currency, prize.amount);
    }
}

/// They are only for the looks, and take diamonds from everything else.
void BuyCostume(ModelPlayer& player)
{
    // Allows one costume for each 30 days gone by: none before day 30, the second from day 60 on.
    // If one could not be afforded, it is made up for later, at one a look.
    if (player.day / DaysBetweenCostumes <= player.costumesBought)
        return;
    // Takes the first costume of order 0 that the rules let the player buy. If none can be bought,
    // the count stays and the next look tries again.
    for (const TableData::CostumeData& row : player.tables.costumeData)
        if (row.order == 0 && Costumes::Buy(player, row)) {
            ++player.costumesBought;
            return;
        }
}

} // namespace

void GoShopping(ModelPlayer& player)
{
    // Costumes and products come before the draws, which would otherwise spend the diamonds first.
    player.Follow({{System::Costumes, BuyCostume},
                   {System::Shop, BuyProducts},
                   {System::Draws, Draw},
                   {System::Capsules, OpenCapsules}});
}

void RunErrands(ModelPlayer& player)
{
    player.Follow({{System::BonusBoxes, OpenBonusBoxes}});
    // The bonus boxes are opened from the first day, the machine is used only from the second.
    if (!player.IsNewcomer())
        player.Follow({{System::Vending, UseVendingMachine}});
}

} // namespace game::pace
