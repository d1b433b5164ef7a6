/*
 * Draws, wears, enhances, merges and dismantles gear, and opens artifacts and capsules. Most
 * habits pick an item from the list that is on screen, where position stands for quality, and then
 * press the buttons of its page. Rewards are revealed with a delay, so the habits wait for a
 * closing button before they go on.
 */
#include "programs/first_day/habits.h"

namespace first_day {
namespace {

constexpr int Crates = 4;
constexpr double LongestReveal = 30;
constexpr double EnhancingHold = 2;
constexpr int MostHolds = 3;

std::vector<Object*> OwnedItems(Hands& hands, int leastCopies = 0)
{
    // The empty name matches everything within reach, and the test does the sorting out. A hidden
    // or missing count reads as 0, so such an item passes only if no copies are asked for.
    return hands.All("", [&](const Object& one) {
        return Has(one.name, "_item") && !Hands::Part(one, "Locked") &&
               Hands::AmountIn(Hands::Part(one, "CountTxt").value_or("")) >= leastCopies;
    });
}

/// The lists run from the worst to the best.
bool PickTheBest(Hands& hands)
{
    const std::vector<Object*> items = OwnedItems(hands);
    if (!items.empty())
        hands.Tap(*items.back());
    return !items.empty();
}

bool PickWithCopies(Hands& hands, int copies, std::string_view tab)
{
    const std::vector<Object*> items = OwnedItems(hands, copies);
    if (items.empty())
        return false;
    // The first match is the worst one, so better items are not used up.
    hands.Tap(*items.front());
    hands.Tap(tab);
    return true;
}

} // namespace

void ConfirmPrizes(Hands& hands)
{
    // A reveal may outlast the few seconds that a tap waits by itself.
    hands.WaitFor("the prizes", LongestReveal, [&] { return hands.CanTap("ConfirmBtn"); });
    hands.Tap("ConfirmBtn");
}

void Draw(Hands& hands, int crate)
{
    hands.Tap(fmt::format("Crate{}/Normal", crate));
    ConfirmPrizes(hands);
}

/// On the crates in turn, for as long as there is enough for one of each.
void SpendDiamonds(Hands& hands)
{
    const auto priceOf = [&](const std::string& button) {
        const std::string offer = hands.Read(button);
        // The price is the last number of the offer, so the text is cut at the space before it.
        // "10 draws 1,500" leaves " 1,500" and gives 1500, where the whole text would give 10.
        return Hands::AmountIn(offer.substr(offer.rfind(' ', offer.find_last_of("0123456789"))));
    };
    hands.Tap("DrawTab");
    for (const std::string_view size : {"Advanced", "Normal"}) {
        std::vector<std::string> buttons;
        double price = 0;
        // The last crate is drawn at its Normal size in both rounds. The sum is the price of one
        // draw from each of the four.
        for (int crate = 1; crate <= Crates; ++crate)
            price += priceOf(buttons.emplace_back(fmt::format("Crate{}/{}", crate, crate == Crates ? "Normal" : size)));
        while (hands.Amount("PopupStore/Goods/Second/Value") >= price)
            for (const std::string& button : buttons) {
                hands.Tap(button);
                ConfirmPrizes(hands);
            }
    }
}

void WearTheBest(Hands& hands)
{
    // The order matters: back() needs a list that is not empty, and nothing is tapped if the best
    // is worn already.
    if (!OwnedItems(hands).empty() && !Hands::Part(*OwnedItems(hands).back(), "Worn") && PickTheBest(hands))
        hands.Tap("EquipBtn");
}

void EnhanceTheBest(Hands& hands)
{
    if (!PickTheBest(hands))
        return;
    hands.Tap("UpgradeTab");
    for (int holds = 0; holds < MostHolds && hands.CanTap("EnhanceBtn"); ++holds) {
        hands.Tap("EnhanceBtn", EnhancingHold);
        if (IsTextShown("Not enough"))
            return;
    }
}

bool Merge(Hands& hands)
{
    constexpr int CopiesOfAMerge = 4;
    if (!PickWithCopies(hands, CopiesOfAMerge, "SynthesisTab"))
        return false;
    hands.Tap("Batch");
    hands.Tap("YesBtn");
    hands.WaitFor("the end of the merge", LongestReveal, [&] { return hands.CanTap("SidePageEquip/Close"); });
    return true;
}

void TendGear(Hands& hands)
{
    // Merging comes first, as it can bring something better to wear. Having nothing to merge is no
    // failure here.
    Merge(hands);
    WearTheBest(hands);
}

bool DismantleOne(Hands& hands)
{
    if (!PickWithCopies(hands, 1, "DismantleTab"))
        return false;
    hands.Tap("Plus", 0.1);
    hands.Tap("Act");
    return true;
}

void RaiseArtifacts(Hands& hands)
{
    while (hands.Amount("ArtifactBagCountTxt") > 0) {
        // The count is read again after each opening; Open2 is used for as long as 10 or more are
        // left.
        hands.Tap(hands.Amount("ArtifactBagCountTxt") >= 10 ? "Open2" : "Open1");
        ConfirmPrizes(hands);
    }
    for (Object* artifact : hands.All("ArtifactItem")) {
        hands.Tap(*artifact);
        for (const std::string_view piece : {"Piece1", "Piece2", "Piece3"})
            if (hands.Amount(fmt::format("{}/CountTxt", piece)) > 0) {
                hands.Tap(fmt::format("{}/Slot", piece));
                hands.Tap("UpgradeBtn", 1);
            }
    }
}

/// The first on offer, if its materials are there.
void OpenCapsule(Hands& hands)
{
    hands.Tap("CapsuleTab");
    // With nothing on offer, at() throws and the player is stopped.
    hands.Tap(*hands.All("CraftingBtn").at(0));
    if (IsTextShown("Not enough"))
        return;
    // The condition itself taps the result as soon as it can be reached, which also ends the wait.
    hands.WaitFor("the capsule's prize", LongestReveal, [&] { return hands.TapIfThere("CapsuleResultBtn"); });
}

} // namespace first_day
