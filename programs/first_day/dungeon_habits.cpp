/*
 * Plays the dungeons through taps alone. A run is started by one button and watched until it shows
 * a result or the stage is back; the habits differ in how they repeat that, and come back to the
 * stage afterwards. Only spending keys returns to the hub, since it picks its next dungeon there.
 */
#include "programs/first_day/habits.h"

namespace first_day {
namespace {

constexpr double LongestBossFight = 60;
constexpr double LongestRun = 400;
constexpr double LongestWay = 20;
constexpr double SettlingSeconds = 2;

constexpr std::string_view KeyDungeons[] = {"Mutant", "Underground Defense", "Supply Raid", "Infinite Defense"};

bool IsInStage(Hands& hands)
{
    return hands.Find("KillInfoBtn");
}

/// Takes the button into a run, and gives whether that ends with a result. A lost one just leads back.
bool Fight(Hands& hands, std::string_view entrance)
{
    hands.Tap(entrance);
    // What is left of the screen before, such as an ExitBtn, would otherwise end the wait below at
    // once.
    hands.Wait(SettlingSeconds);
    hands.WaitFor("the end of the run", LongestRun, [&] {
        // Looked at throughout the run, so automatic play is also switched on again if it goes off
        // midway.
        if (hands.CanTap("AutoButton") && hands.Read("AutoButton").ends_with("off"))
            hands.Tap("AutoButton");
        return hands.CanTap("ExitBtn") || IsInStage(hands);
    });
    return hands.CanTap("ExitBtn");
}

void Return(Hands& hands)
{
    // After a lost run there is no such button, and the player is already on his way back.
    hands.TapIfThere("ExitBtn");
    hands.WaitFor("the way back", LongestWay, [&] { return IsInStage(hands) && !hands.Find("CanvasLoadingScreen"); });
    hands.Wait(SettlingSeconds);
}

} // namespace

void AwaitBossEnd(Hands& hands)
{
    hands.WaitFor("the boss's end", LongestBossFight, [&] { return hands.IsHome(); });
}

bool IsOpen(Hands& hands, std::string_view dungeon)
{
    return !hands
                .All("Face",
                     [&](const Object& card) {
                         // Part gives nothing for a hidden LockView, so a card whose lock is
                         // hidden counts as open.
                         return Hands::Part(card, "Name") == dungeon && !Hands::Part(*card.Parent(), "LockView");
                     })
                .empty();
}

void PlayOneRun(Hands& hands)
{
    Fight(hands, "EnterBtn");
    Return(hands);
}

void Climb(Hands& hands)
{
    for (bool isWon = Fight(hands, "EnterBtn"); isWon && hands.CanTap("RetryBtn");) {
        const std::string result = hands.Read("FloorTxt");
        // A result that still names the same floor ends the climb too, as nothing was gained.
        isWon = Fight(hands, "RetryBtn") && hands.Read("FloorTxt") != result;
    }
    Return(hands);
}

void UseEntries(Hands& hands)
{
    // The count is read once and then kept here: 3 entries make three fights, started from the
    // result if it offers a retry.
    for (double left = hands.Amount("PlayCountTxt"); left > 0; --left)
        Fight(hands, hands.CanTap("RetryBtn") ? "RetryBtn" : "EnterBtn");
    Return(hands);
}

/// The keys go round the dungeons that are open.
void SpendKeys(Hands& hands)
{
    // Locked dungeons use up a turn as well. With four names, turn 5 is the second round's
    // Underground Defense.
    for (size_t turn = 0; hands.Amount("PopupContent/Goods/First/Value") > 0; ++turn) {
        const std::string_view dungeon = KeyDungeons[turn % std::size(KeyDungeons)];
        if (!IsOpen(hands, dungeon))
            continue;
        hands.TapCaption(dungeon);
        // A sweep pays as the best run did, so the first round is fought for a new record.
        if (turn >= std::size(KeyDungeons) && !hands.Read("SweepBtn").ends_with("disabled")) {
            hands.Tap("SweepBtn");
            hands.Tap("ExitBtn");
        } else {
            PlayOneRun(hands);
        }
        // The key count and the cards are read in the hub, but a run ends in the stage.
        hands.Go({"Menu", "Dungeons"});
    }
}

} // namespace first_day
