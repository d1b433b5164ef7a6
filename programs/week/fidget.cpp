/*
 * Plays the game like a restless player. Each Act picks one thing to do: watch a fight, suffer a
 * mishap, press back, run an errand or operate a widget drawn by its appeal. TakeUp has to come
 * before a look at the game, because it makes this player the current one, restarts a game that
 * has quit and sets the ledger to watch each new World. Leave closes the game in good order and
 * checks that nothing was left unsaved.
 */
#include "programs/week/fidget.h"

#include "engine/widget/input_field.h"
#include "engine/widget/joystick.h"
#include "engine/widget/scroll_view.h"
#include "engine/widget/slider.h"
#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/flow/scene_move_manager.h"
#include "game/server/endpoints.h"
#include "game/server/pending_saves.h"

#include <iostream>

namespace week {
namespace {

using namespace engine;
namespace Endpoint = game::Endpoint;

constexpr int MishapPercent = 2;
constexpr int BackKeyPercent = 5;
constexpr int ErrandPercent = 6;
/// In a dungeon or a raid he mostly watches, or he would never see its end.
constexpr int PatiencePercent = 75;
constexpr double PatientSeconds = 3;
constexpr int LongWaitPercent = 2;
constexpr int DoublePressPercent = 10;
constexpr int HoldPercent = 8;
constexpr double LongWaitSeconds = 12;
constexpr std::chrono::seconds RecoveryTime(45);
// At 0.7 seconds a step, this gives up after at least 420 seconds of play.
constexpr int MostStepsHome = 600;
constexpr int FirstStepsBack = 3;
constexpr int StepsBetweenWalks = 20;
constexpr size_t MostTreeBytes = 3000;
constexpr float DragLength = 500;

/// It would end the player whose week this is.
constexpr std::string_view NeverPressed = "DeleteAccount";
constexpr std::string_view HomeButton = "MenuBtn";

// ItemProc is listed twice and so is drawn twice as often as each of the others.
constexpr std::string_view Requests[] = {Endpoint::ItemProc, Endpoint::ItemProc, Endpoint::UserProc,
                                         Endpoint::UserInfo, Endpoint::Draw,     Endpoint::Pay,
                                         Endpoint::PostList, Endpoint::RaidItem, "/game/api/"};
// Besides plain names, these try a number too big for 64 bits, a negative one, markup, a blank and
// format placeholders.
constexpr std::string_view Typings[] = {"hello", "Ann7",   "0", "99999999999999999999", "-1", "<color=#ff0000>red",
                                        " ",     "😀%s{0}"};

/// Lives as long as its World.
struct Run : Mortal {};

/// Until when requests may be failing, by the services' clock. Faults strike whichever player comes next.
backend::ServerTime hinderedUntil;

// Relies on the order of the enumeration: StoryScene and all that follows it count as a run.
bool IsInRun(game::SceneType scene)
{
    return scene >= game::SceneType::StoryScene;
}

bool IsHome()
{
    // The result is not needed: that the button can be found and pressed is what tells, and the
    // exception means no.
    try {
        PressPoint(FindOnScreen(HomeButton));
        return true;
    } catch (const InspectError&) {
        return false;
    }
}

} // namespace

Fidget::Fidget(driver::Driver& driver, Sights& sights, std::string name, uint64_t seed)
    : name(std::move(name)), driver(driver), sights(sights), random(seed)
{}

void Fidget::Do(const std::string& command)
{
    if (tellsSteps)
        std::cout << name << ": " << command << std::endl;
    driver.Do(command);
}

void Fidget::Wait(double seconds)
{
    // A game that has quit cannot run on; the next TakeUp starts it again.
    if (!driver.HasQuit())
        driver.RunSeconds(seconds);
}

void Fidget::Start(std::chrono::seconds later)
{
    // Calls the driver directly, as this class's own TakeUp would first restart a game that has
    // quit, and it would start twice.
    driver.TakeUp(name);
    Do(fmt::format("restart {}", later.count()));
}

/// The game may have quit or restarted by itself since the last step.
void Fidget::TakeUp()
{
    driver.TakeUp(name);
    if (driver.HasQuit())
        Do("restart");
    World& world = driver.Game();
    sights.scenes.insert(CurrentScene());
    // Empty at first and again once its World is gone. Without this return each call would add
    // another watch to the same World.
    if (run)
        return;
    run = world.Get<Run>();
    ledger.NoteEnd(false);
    // The watch holds this fidget, which must therefore outlive the World. The deadline is read
    // anew on each run, so later faults and mends count.
    world.RunAt(Phase::Sound, [this] { ledger.Watch(driver.services.Now() < hinderedUntil); });
}

game::SceneType Fidget::CurrentScene()
{
    return game::SceneMoveManager::Instance()->currentSceneType;
}

void Fidget::Act(int players)
{
    TakeUp();
    for (const auto& [path, complaint] : driver.Flaws())
        sights.flawsByPath.emplace(path, complaint);

    if (IsInRun(CurrentScene()) && Chance(PatiencePercent)) {
        // Auto mode is for the other runs; in the story he presses space instead.
        CurrentScene() == game::SceneType::StoryScene ? void(Try("key space 1")) : SwitchAutoOn();
        // Waits are divided by the number of players, so that a round of all of them lasts as long
        // as one player's wait: with 4 players, 0.75 seconds each.
        return Wait(PatientSeconds / players);
    }
    // The chances are drawn in turn, each from what the one before left: 2% mishaps, then 5% of
    // the other 98%, which is 4.9%, and so on.
    if (Chance(MishapPercent))
        Mishap();
    else if (Chance(BackKeyPercent))
        Do("key back");
    else if (!IsInRun(CurrentScene()) && Chance(ErrandPercent))
        RunErrand();
    else
        PressSomething();
    Wait((Chance(LongWaitPercent) ? LongWaitSeconds : random.Range(0, 8) / 10.0) / players);
}

void Fidget::PressSomething(std::string_view within)
{
    const std::vector<Reachable> reachable = AllReachable();
    const Reachable* chosen = nullptr;
    float weights = 0;
    int untried = 0;
    // Keeps what was in reach at the last press, while the set is filled anew for the next.
    const std::set<std::string> wereInReach = std::exchange(lastInReach, {});
    for (const Reachable& one : reachable) {
        const std::string path = one.object.Path();
        if (one.object.Get<Blocker>() || path.find(NeverPressed) != path.npos || path.find(within) == path.npos)
            continue;
        const Sights::Widget& widget = sights.widgetsByPath[path];
        // Counts only widgets that were never pressed and were not in reach before, which are
        // those that the last press brought up.
        untried += widget.presses == 0 && !wereInReach.contains(path);
        lastInReach.insert(path);
        // Draws by weight in a single pass. With appeals of 1 and 3, the first is taken for
        // certain and then replaced with a chance of 3 in 4, which leaves it 1 in 4. So if there
        // is any candidate, one is chosen.
        if (random.Range(0.0f, weights += widget.Appeal()) <= widget.Appeal())
            chosen = &one;
    }
    // Credits the last press with what it opened, even if nothing can be pressed now.
    if (!lastPressed.empty())
        sights.widgetsByPath[lastPressed].untriedBehind = untried;
    if (!chosen)
        return;

    // Noted before the press, which may destroy the widget or end the game.
    lastPressed = chosen->object.Path();
    ++sights.widgetsByPath[lastPressed].presses;
    if (tellsSteps)
        std::cout << name << ": presses " << lastPressed << std::endl;
    try {
        Operate(*chosen);
    } catch (const driver::CommandError&) {
        // An earlier press may have been to quit, once everything is saved.
        if (!driver.HasQuit())
            throw;
    }
}

void Fidget::Operate(const Reachable& widget)
{
    const Object& object = widget.object;
    if (object.Get<InputField>()) {
        // The press gives the field the focus, without which the text would not reach it.
        driver.Press(widget.point, 0);
        driver.Send(TextEvent{std::string(Typings[random.Range(0, std::size(Typings))])});
    } else if (object.Get<Slider>()) {
        // The drag starts half the track's height in from its left end: on a track of 200 by 20,
        // that is 10 from the edge. Half of the drags go to the very end, which a random point
        // would hardly hit.
        const Box track = object.Get<Rect>()->OnScreen();
        driver.Drag({track.min.x + track.Size().y / 2, track.Center().y},
                    Chance(50) ? track.max : random.PointIn(track));
    } else if (object.Get<ScrollView>() || object.Get<Joystick>()) {
        driver.Drag(widget.point, widget.point + random.PointInCircle(DragLength));
    } else {
        driver.Press(widget.point, Chance(HoldPercent) ? random.Range(0.5f, 3.0f) : 0);
        // The first press may have ended the game, and then a second would fail.
        if (Chance(DoublePressPercent) && !driver.HasQuit())
            driver.Press(widget.point, 0);
    }
}

void Fidget::Mishap()
{
    const std::string_view request = Requests[random.Range(0, std::size(Requests))];
    // Earlier faults are mended first, so that one is at work at a time. It has no end of its own:
    // requests count as hindered until Mend sets a deadline.
    const auto hinder = [&](const std::string& command) {
        Do("mend");
        Do(command);
        hinderedUntil = backend::ServerTime::max();
    };
    // The upper bound is exclusive, so 5 of the 14 numbers fall to the default and mend.
    switch (random.Range(0, 14)) {
    case 0: return Do("restart");
    case 1: return Do(fmt::format("pause {}", random.Range(1, 20)));
    case 2: return Do(fmt::format("suspend {}", random.Range(10, 7200)));
    case 3: return hinder(fmt::format("fail {} {}", request, random.Range(1, 5)));
    case 4: return hinder(fmt::format("lose {} {}", request, random.Range(1, 3)));
    case 5: return hinder(fmt::format("delay {} {} 2", request, random.Range(1, 15)));
    case 6: return void(driver.Line().Cut({}));
    case 7: return Do(fmt::format("lag {}", random.Range(0, 4) / 10.0));
    case 8: {
        const auto now = driver.services.Now();
        const auto untilMidnight = floor<std::chrono::days>(now) + std::chrono::days(1) - now;
        // Wakes the game 1 to 19 seconds before midnight, so that the day changes while he plays.
        // An hour before, that is 3600 less 1 to 19. So close to midnight that nothing would be
        // left, it still sleeps for 1.
        return Do(fmt::format("suspend {}", std::max<int64_t>(untilMidnight.count() - random.Range(1, 20), 1)));
    }
    default: Mend();
    }
}

void Fidget::Mend()
{
    Do("mend");
    // The game gets some time to recover from the last fault. The minimum keeps a deadline that is
    // nearer or has passed, so mending again does not extend it.
    hinderedUntil = std::min(hinderedUntil, driver.services.Now() + RecoveryTime);
}

void Fidget::GoHome()
{
    // TakeUp runs before each look for the button, since a back key may have quit the game.
    for (int step = 0; TakeUp(), !IsHome(); ++step) {
        if (step == MostStepsHome)
            throw std::runtime_error("no way leads back to the HUD from here:\n" +
                                     driver.Do("tree").substr(0, MostTreeBytes));
        // In the story the portal is tried at steps 0, 20, 40 and so on. Otherwise the first steps
        // and then every third go back, and those between press at random, for windows that the
        // back key does not close.
        if (CurrentScene() == game::SceneType::StoryScene && step % StepsBetweenWalks == 0)
            WalkTo("Portal");
        else if (step < FirstStepsBack || step % 3 == 0)
            Do("key back");
        else
            PressSomething();
        Wait(0.7);
    }
}

void Fidget::Leave()
{
    TakeUp();
    // Faults and lag are lifted first, as the last save has to get through.
    Mend();
    Do("lag 0");
    // The HUD may show before the player's data are there, and the wait may bring a restart, so
    // each round goes home again.
    do {
        GoHome();
        Wait(LongWaitSeconds);
        TakeUp();
    } while (!game::GameManager::Instance()->isInitUserData);
    // This and the states below are read while the game is still open, since closing it changes
    // them.
    nickname = game::DataManager::Instance()->account.nick;
    const bool isSaving = !game::PendingSaves::Instance()->IsSealed();
    const bool isFighting = game::GameManager::Instance()->IsBattleScene();
    Do("close");
    // On the stage, the fight went on while the last save was out.
    if (isSaving && !isFighting && !game::PendingSaves::Instance()->Unsaved().IsEmpty())
        throw std::runtime_error("the game has quit without saving everything");
    // Tells the ledger whether this end came with a save.
    ledger.NoteEnd(isSaving);
}

} // namespace week
