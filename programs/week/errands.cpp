/*
 * Takes the player on planned trips through the menus and the town. RunErrand starts from home and
 * goes through a cycle of four: a town spot, a dungeon card and two menu tiles. The steps go
 * through Try, which turns a refused command into false, and Tap, which ends a row of taps at the
 * first refusal. A raid takes two calls, JoinRaid to enter the room and then StartRaid.
 */
#include "engine/motion/collider.h"
#include "engine/scene/scene.h"
#include "game/battle/fighter.h"
#include "game/battle/play_mode.h"
#include "programs/week/fidget.h"

// The places that random presses would hardly ever reach. They are reached by taps and the stick all the same, and a
// way that is barred is simply given up.

namespace week {
namespace {

using namespace engine;

constexpr double SecondsBetweenTaps = 0.6;
constexpr double SecondsToArrive = 8;
// With the length of a stride this limits a walk to 80 * 0.15 = 12 seconds.
constexpr int MostStrides = 80;
constexpr double StrideSeconds = 0.15;
constexpr int PressesOnArrival = 5;

/// A spot of the town, a dungeon, and two tiles of the menu.
constexpr int ErrandsARound = 4;
constexpr int EnterPercent = 75;
// The round covers cards 1 to 8; the ninth is the raid's and is left to JoinRaid.
constexpr int DungeonCards = 8;
constexpr std::string_view RaidCard = "Card9/Face";
constexpr std::string_view TownSpots[] = {"Cafe",  "Boutique", "Market",        "Headquarters", "TrainingHall",
                                          "Tower", "Depot",    "Subway",        "Quarantine",   "Slot1",
                                          "Slot2", "Slot3",    "SummoningPlace"};

/// The path of one of the open menu's tiles, which are counted round and round.
std::string MenuTile(int number)
{
    // Only tiles that can be reached now are found, so the menu must be open before this is
    // called. With 5 tiles, number 7 is the one at place 2.
    std::vector<std::string> tiles;
    for (const Reachable& one : AllReachable())
        if (one.object.Path().find("/SubMenu/") != std::string::npos)
            tiles.push_back(one.object.name);
    return tiles.empty() ? "SubMenu" : "SubMenu/" + tiles[number % tiles.size()];
}

} // namespace

// Only these two kinds of error mean a barred way; others pass through to the caller.
bool Fidget::Try(const std::string& command)
{
    try {
        TakeUp();
        Do(command);
        return true;
    } catch (const InspectError&) {
    } catch (const driver::CommandError&) {
    }
    return false;
}

bool Fidget::Tap(std::initializer_list<std::string_view> paths)
{
    // Stops at the first path that fails, since each tap is meant to open what the next one needs.
    return std::ranges::all_of(paths, [this](std::string_view path) {
        const bool isTapped = Try(fmt::format("tap {}", path));
        Wait(isTapped ? SecondsBetweenTaps : 0);
        return isTapped;
    });
}

void Fidget::SwitchAutoOn()
{
    TakeUp();
    if (!Service<game::PlayMode>().IsAutoMode())
        Try("key q");
}

void Fidget::RunErrand()
{
    // Counted before the trip, so one that fails is not tried again at once. Turn 9 is in round 2
    // and opens Card3; turns 6 and 7 ask for tiles 2 and 3.
    const int turn = sights.errands++;
    const int round = turn / ErrandsARound;
    GoHome();
    if (turn % ErrandsARound == 0) {
        VisitSpot(TownSpots[round % std::size(TownSpots)]);
    } else if (turn % ErrandsARound == 1) {
        const std::string card = fmt::format("Card{}/Face", round % DungeonCards + 1);
        if (Tap({"MenuBtn", "Dungeons", card}) && Chance(EnterPercent) && Tap({"EnterBtn"}))
            Wait(SecondsToArrive);
    } else if (Tap({"MenuBtn"}) && !driver.HasQuit() && Tap({MenuTile(round * 2 + turn % 2)})) {
        LookAround("");
    }
}

void Fidget::LookAround(std::string_view within)
{
    for (int press = 0; press < PressesOnArrival; ++press) {
        // The last press may have made the game quit or restart.
        TakeUp();
        PressSomething(within);
        Wait(SecondsBetweenTaps);
    }
}

void Fidget::VisitSpot(std::string_view spot)
{
    // If the way to town is barred, the walk below finds no such spot and ends at once.
    if (CurrentScene() != game::SceneType::TownScene && Tap({"MenuBtn", "Town"}))
        Wait(SecondsToArrive);
    WalkTo(spot);
    LookAround("/TownPanels/");
}

void Fidget::WalkTo(std::string_view spot)
{
    const auto isSpot = [spot](const Collider* collider) { return collider->Owner().name == spot; };
    for (int stride = 0; stride < MostStrides; ++stride) {
        // Hero and spot are looked up anew for each stride, for the scene may have changed since
        // the last and old pointers would dangle.
        TakeUp();
        const game::Fighter* hero = game::Fighter::Local();
        const auto colliders = Service<Scene>().Root().FindAll<Collider>(Search::ActiveOnly);
        const auto found = std::ranges::find_if(colliders, isSpot);
        if (!hero || found == colliders.end())
            break;
        const Box goal = (*found)->Bounds();
        const Box body = hero->Owner().Get<Collider>()->Bounds();
        // Only the direction counts, not the distance: a spot 3 to the right and 4 up gives 0.6
        // and 0.8.
        const Vec2 way = (goal.Center() - body.Center()).Normalized();
        if (goal.Overlaps(body) || !Try(fmt::format("stick {} {}", way.x, way.y)))
            break;
        Wait(StrideSeconds);
    }
    // However the walk ended, the stick is let go, or the hero would keep walking.
    Try("stick 0 0");
}

void Fidget::JoinRaid(bool isHost, bool isAlone)
{
    // Ends faults set by an earlier mishap, so that they do not strike the raid.
    Mend();
    GoHome();
    if (!Tap({"MenuBtn", "Dungeons", RaidCard}))
        return;
    Wait(1);
    if (!isHost)
        Tap({"JoinBtn"});
    else if (Tap({"CreateBtn"}) && (!isAlone || Tap({"SingleToggle"})))
        Tap({"CreateRoomWindow/Ok"});
    // Waits even if a tap was refused; the caller is not told whether the room was reached.
    Wait(SecondsToArrive);
}

void Fidget::StartRaid()
{
    if (Tap({"ReadyBtn"}))
        Wait(SecondsToArrive);
}

} // namespace week
