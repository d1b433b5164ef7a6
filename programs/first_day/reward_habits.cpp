/*
 * Taps through the screens that pay out rewards, driving the game through Hands alone. Each public
 * function expects its own screen to be open already and looks there for parts by name. Their
 * loops go by what the screen shows at that moment, such as a count, a claim button or a used-up
 * mark, so no tally is kept here.
 */
#include "programs/first_day/habits.h"

namespace first_day {
namespace {

constexpr double LongestGame = 15;
constexpr double ClaimingAllSeconds = 1;
constexpr double VideoSeconds = 6;

bool ShowsClaim(const Object& button)
{
    return StateOf(button).starts_with("Claim") && !Hands::Part(*button.Parent(), "OpenLock");
}

/// "(Bought today: 1/3)" is on offer.
bool IsFreeProduct(const Object& product)
{
    // The text from the slash on gives the limit: "1/3" compares 1 with 3 and is on offer, "3/3"
    // is not. Without a count, "0/0" stands in, and 0 is not below 0, so such a product is passed
    // over.
    const std::string bought = Hands::Part(product, "BuyCountTxt").value_or("0/0");
    return Hands::Part(product, "PriceTxt") == "Watch an ad" &&
           Hands::AmountIn(bought) < Hands::AmountIn(bought.substr(bought.find('/')));
}

/// To its end, if one comes.
void WatchVideo(Hands& hands)
{
    hands.Wait(1);
    // Where no video has come up after a second there is nothing to close, and the caller goes on
    // as if it had been watched.
    if (!hands.Find("PlatformVideo"))
        return;
    hands.Wait(VideoSeconds);
    hands.Tap("PlatformVideo/Close");
}

bool IsReady(const Object& cell)
{
    return Hands::Part(cell, "Ready").has_value();
}

} // namespace

void ClaimTasks(Hands& hands)
{
    const std::vector<Object*> lists = hands.All("", [](const Object& one) { return one.name.ends_with("List"); });
    hands.Browse(lists.at(0)->name, [&] {
        // Searched afresh after every tap, as a claim may change which buttons are due.
        for (std::vector<Object*> due; due = hands.All("ReceiveBtn", ShowsClaim), !due.empty();)
            hands.Tap(*due.front());
        // But for the guide's, a list has at its top all that can be claimed.
        return lists[0]->name == "GuideList";
    });
}

void ClaimPass(Hands& hands)
{
    if (hands.TapIfThere("AllReceiveBtn"))
        return hands.Wait(ClaimingAllSeconds);
    hands.Browse("List1", [&] {
        for (Object* cell : hands.All("Free", IsReady))
            hands.Tap(*cell);
        for (Object* cell : hands.All("Paid", IsReady)) {
            hands.Tap(*cell);
            WatchVideo(hands);
        }
        return hands.IsLit("RedDot_Menu_Pass_Day");
    });
}

void ClaimMail(Hands& hands)
{
    hands.Tap("AllReceiveBtn");
    hands.Wait(ClaimingAllSeconds);
}

void CheckIn(Hands& hands)
{
    for (Object* day : hands.All("Day", [](const Object& one) { return Hands::Part(one, "EnabledPanel").has_value(); }))
        hands.Tap(*day);
}

void RollDice(Hands& hands)
{
    while (hands.Amount("TxtPlayCount") > 0) {
        hands.Tap("BtnStart");
        hands.Wait(2);
    }
    hands.Wait(LongestGame / 2);
}

void SpinRoulette(Hands& hands)
{
    // Both amounts are read again before each spin: with 50 chips and a price of 20 it spins twice
    // and stops at 10.
    while (hands.Amount("MyChipCoinCount") >= hands.Amount("RouletteCost1")) {
        hands.Tap("ButtonSpin");
        hands.WaitFor("the wheel's prize", LongestGame, [] { return IsTextShown("You won"); });
    }
}

/// The bonus boxes, and the products that cost a video.
void TakeFreeGoods(Hands& hands)
{
    hands.Tap("DrawTab");
    while (!hands.Find("Bonus/UsedUp")) {
        hands.Tap("AdsBtn");
        WatchVideo(hands);
        ConfirmPrizes(hands);
    }
    for (const std::string_view tab : {"GameTab", "MoneyTab"}) {
        hands.Tap(tab);
        while (!hands.All("Product", IsFreeProduct).empty()) {
            hands.Tap(*hands.All("Product", IsFreeProduct).front());
            WatchVideo(hands);
            hands.Tap("PopupSystem/Ok");
        }
    }
}

} // namespace first_day
