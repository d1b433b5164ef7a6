/*
 * Plays as a new player would, guided by missions, red dots and the stage reached. After the
 * arrival, a sitting is a loop of rounds: do missions, follow dots, tend the gear now and then,
 * challenge bosses, and after a defeat try something new or go on hunting. A glance taken during
 * every wait counts the cleared stages and throws if nothing has progressed for too long, so a
 * standstill ends even a habit that is under way. Times are those of the game's clock, counted
 * from the player's creation.
 */
#include "programs/first_day/newcomer.h"

#include "engine/scene/scene.h"
#include "programs/first_day/guidance.h"
#include "programs/first_day/habits.h"
#include "programs/rhythm.h"

#include <iostream>
#include <numbers>

namespace first_day {
namespace {

constexpr double LongestLoading = 30;
constexpr int MostSweepsOfTheHall = 12;
constexpr int SwingsOfASweep = 8;

/// Gear and skills are looked after even without a dot.
constexpr double SecondsBetweenTendings = 300;
/// What the hero earns meanwhile can light one again.
constexpr int MostVisitsForADot = 3;
// The tower is tried again only after this much growth.
constexpr int StagesBetweenClimbs = 10;
/// Of play without a stage, a mission or more power.
constexpr double LongestStandstill = 15 * 60;

/// Of the missions' deeds, these take strength, so they may have to be tried again.
constexpr std::string_view HardDeeds[] = {"defeat it in time", "clear floor 10"};

/// False if a button on its way shows no dot.
bool FollowDot(Hands& hands, const Dot& dot)
{
    hands.GoHome();
    for (const std::string& caption : dot.way) {
        // Checked before each tap. Where the trail breaks off, the screens opened so far stay
        // open, so whatever comes next has to start from home.
        if (!hands.ShowsDot(caption, dot.name))
            return false;
        hands.TapCaption(caption);
    }
    dot.habit(hands);
    return true;
}

} // namespace

Newcomer::Newcomer(driver::Driver& driver, std::string pictures) : hands(driver), pictures(std::move(pictures))
{
    driver.Game();
    start = driver.services.Now();
    // Needed before the first wait, as Hands calls it unasked. It holds this object's address, so
    // a player must not be moved.
    hands.onGlance = [this] { Glance(); };
}

double Newcomer::Now() const
{
    return std::chrono::duration<double>(hands.driver.services.Now() - start).count();
}

void Newcomer::Note(std::string_view event) const
{
    const int seconds = static_cast<int>(Now());
    // 3725 seconds are printed as 01:02:05; the hours run on past 24.
    std::cout << fmt::format("{:02}:{:02}:{:02}  {}", seconds / 3600, seconds / 60 % 60, seconds % 60, event)
              << std::endl;
}

void Newcomer::Complain(const std::string& complaint)
{
    // The same complaint is printed only the first time, so an error that is logged over and over
    // fills one line.
    if (complaints.insert(complaint).second)
        Note("FAULT: " + complaint);
}

void Newcomer::TellEveryTap()
{
    hands.onTap = [this](const Object& object) { Note("  taps " + object.Path()); };
}

void Newcomer::TakePicture(std::string_view name)
{
    if (!pictures.empty())
        hands.driver.Do(fmt::format("shot {}/{}.png", pictures, name));
}

/// The stage's name begins with its number.
void Newcomer::Glance()
{
    if (Now() > lastProgress + LongestStandstill)
        throw std::runtime_error(fmt::format("stands still at stage {}", clearedStage + 1));
    if (!stageName)
        if (Object* label = hands.Find("KillInfoBtn") ? hands.Find("StageNameTxt") : nullptr)
            stageName = *label;
    // The name counts only while KillInfoBtn is visible two levels above it, that is, in a stage.
    if (!stageName || !Hands::Part(*stageName->Parent()->Parent(), "KillInfoBtn"))
        return;
    // Being in a stage means that those before it are cleared. With 9 cleared and "12" shown, the
    // loop counts to 11 and still notes the tenth. A lower number takes nothing back.
    for (const double stage = Hands::AmountIn(StateOf(*stageName)); clearedStage + 1 < stage;) {
        lastProgress = Now();
        if (++clearedStage % 10 == 0)
            Note(fmt::format("stage {} is cleared, with a power of {}", clearedStage,
                             hands.Read("Profile/Power/Value")));
    }
}

void Newcomer::PassTitle()
{
    hands.WaitFor("the title's invitation", LongestLoading, [] { return IsTextShown("Touch to start"); });
    hands.Wait(1);
    hands.Tap("TouchStartPanel");
}

void Newcomer::Arrive()
{
    hands.WaitFor("the question for a name", LongestLoading, [] { return IsTextShown("Choose a nickname"); });
    Look(hands);
    hands.driver.Do("type NickName Newcomer");
    hands.Tap("Confirm");
    PassTitle();

    hands.WaitFor("the prologue", LongestLoading, [&] { return hands.CanTap("Click"); });
    // The condition itself taps the prologue on. The time it takes to read each page is not part
    // of the 120 seconds.
    hands.WaitFor("the exam", 120, [&] {
        if (hands.TapIfThere("Click"))
            Look(hands);
        return IsTextShown("Defeat the training robots");
    });
    PassExam();
    // The button can be found while the loading screen still covers the town, so both are asked
    // for.
    hands.WaitFor("the town", LongestLoading,
                  [&] { return hands.Find("CompleteBtn") && !hands.Find("CanvasLoadingScreen"); });
    Look(hands);
    Note("the town is reached");
}

/// Walks up and down the hall with every button in use, and then after the arrow.
void Newcomer::PassExam()
{
    // Over as soon as the count is full, even if the task is still on screen.
    const auto isOn = [] { return IsTextShown("Defeat the training robots") && !IsTextShown("[50/50]"); };
    for (int sweep = 0; isOn(); ++sweep) {
        if (sweep == MostSweepsOfTheHall)
            throw std::runtime_error("the last robots are not to be found");
        // Each sweep is one swing longer than the last: 8 to the left, 9 to the right, 10 to the
        // left. The turning points so move outwards on both sides, and robots beyond the first
        // sweep are met too.
        for (int swing = 0; swing < SwingsOfASweep + sweep && isOn(); ++swing) {
            hands.driver.Do(fmt::format("stick {} {}", sweep % 2 ? 1 : -1, swing % 2 ? 0.3 : -0.3));
            hands.Wait(0.6);
            hands.driver.Do("stick 0 0");
            // Goes through the keys 1 to 5 in turn.
            hands.driver.Do(fmt::format("key {}", 1 + swing % 5));
            hands.driver.Do("key space 0.6");
        }
    }
    hands.WaitFor("the portal", LongestLoading, [&] {
        if (hands.CanTap("TownEnter"))
            return true;
        // Taken from the scene itself, so the arrow is found wherever it is.
        if (const Object* arrow = Service<Scene>().Root().FindNamed("Portal/Arrow"); arrow && arrow->IsActive()) {
            // From degrees to radians: a rotation of 90 pushes the stick to (0, 1), straight up.
            // It is set anew at each look and stays pushed in between, so the hero keeps following
            // the arrow.
            const double angle = arrow->rotation * std::numbers::pi / 180;
            hands.driver.Do(fmt::format("stick {:.2f} {:.2f}", std::cos(angle), std::sin(angle)));
        }
        return false;
    });
    // The stick keeps its last position until told otherwise.
    hands.driver.Do("stick 0 0");
    hands.Tap("TownEnter");
}

void Newcomer::StayAwayUntil(std::chrono::hours time)
{
    hands.GoHome();
    hands.driver.Do("close");
    // The hour counts from the first start, not from now: if the last sitting ended after 1:10 and
    // the next begins at hour 4, the player is away for 2:50.
    hands.driver.Restart(std::chrono::duration_cast<std::chrono::seconds>(start + time - hands.driver.services.Now()));
    // The time away is no standstill. Without this, the first glance after the return could throw.
    lastProgress = Now();
    PassTitle();
    hands.WaitFor("the reward for the time away", LongestLoading, [&] {
        // An event may be announced over the reward, so it is closed whenever it shows up.
        hands.TapIfThere("PopupEvent/Close");
        return hands.CanTap("PopupOfflineReward/Confirm");
    });
    Look(hands);
    // Read before the confirmation below, which takes the popup away.
    Note(fmt::format("back after {}. {}", hands.Read("PopupOfflineReward/TimeTxt"), hands.Read("TotalGoldCountTxt")));
    TakePicture(fmt::format("back{:02}", time.count()));
    hands.Tap("PopupOfflineReward/Confirm");
}

void Newcomer::Sit(std::chrono::minutes length, int lastStage)
{
    // Every pastime may be tried again in a new sitting.
    doneThisSitting.clear();
    // The end is only looked at between rounds, so a sitting may run somewhat longer.
    for (const double end = Now() + std::chrono::duration<double>(length).count();
         Now() < end && clearedStage < lastStage;) {
        FollowMissions();
        FollowDots();
        if (Now() > lastTending + SecondsBetweenTendings)
            Tend();
        // While bosses still fall, the next round starts at once; new pastimes and plain hunting
        // are for when one was too strong.
        if (ChallengeBosses(lastStage))
            continue;
        if (!TryWhatHasOpened())
            hands.Wait(rhythm::HuntAfter(Now()));
    }
}

/// Until one takes time.
void Newcomer::FollowMissions()
{
    // Goes home before each look at the strip, because a deed may end on any screen. Once the
    // strip is gone, the missions are finished.
    for (std::string tried; hands.GoHome(), hands.Find("Tutorial/CompleteBtn");) {
        const std::string task = hands.Read("Tutorial/Task");
        if (hands.Find("Tutorial/Done")) {
            Note(fmt::format("mission {} is done: {}", ++missionsClaimed, task));
            lastProgress = Now();
            hands.Tap("Tutorial/CompleteBtn");
        } else if (task != tried) {
            TakePicture(fmt::format("mission{:02}", missionsClaimed + 1));
            // The task is remembered as tried, so that meeting it again shows that the deed did
            // not complete it.
            DoMission(tried = task);
        } else if (Has(task, ":") && !std::ranges::any_of(HardDeeds, [&](auto deed) { return task.ends_with(deed); })) {
            // A mission that names a deed should be done after it. Hard ones, and those that only
            // need hunting, are left for a later round instead.
            throw std::runtime_error(fmt::format("has done \"{}\" in vain", task));
        } else {
            return;
        }
    }
    // Sets the flag and gives its old value, so the guide is opened just once.
    if (!std::exchange(hasFinishedMissions, true))
        OpenTheGuide();
}

/// The last mission is not on the strip, so a dot leads there. The guide's first step is to have finished them all.
void Newcomer::OpenTheGuide()
{
    if (!FollowDot(hands, {"RedDot_Menu_Quest_Guide", {"Menu", "Tasks", "Guide"}, Look}))
        throw std::runtime_error("no dot leads to the guide");
    TakePicture("guide");
    // Anything but "Claim" means that the finished missions were not counted as the guide's first
    // step.
    if (hands.Read("GuideList/1/ReceiveBtn") != "Claim")
        throw std::runtime_error("the guide does not take over from the missions");
    Note(fmt::format("mission {} is done: the guide is open", ++missionsClaimed));
}

/// "Menu ▶ Bestiary: take a look". One that names no way asks for what the hunt brings.
void Newcomer::DoMission(const std::string& task)
{
    const size_t colon = task.find(": ");
    if (colon == task.npos && (task.starts_with("Clear stage") || task.starts_with("Defeat the")))
        return;
    // Without a colon there is nothing to look up, and npos + 2 would wrap round to 1. Such a
    // task, unless it was let through above, is reported as unknown.
    const auto deed = colon == task.npos ? Deeds.end() : Deeds.find(task.substr(colon + 2));
    if (deed == Deeds.end())
        throw std::runtime_error(fmt::format("does not know what to do about \"{}\"", task));

    Way way;
    // "Menu ▶ Bestiary: take a look" gives the captions "Menu" and "Bestiary".
    for (const auto caption : std::string_view(task).substr(0, colon) | std::views::split(std::string_view(" ▶ ")))
        way.emplace_back(caption.begin(), caption.end());
    Look(hands);
    hands.Go(way);
    deed->second(hands);
}

void Newcomer::FollowDots()
{
    std::vector<const Dot*> inMenu;
    // The menu is opened once to read its dots together, which saves a walk for each one that is
    // out. A menu dot that lights up later waits for the next round.
    hands.Go({"Menu"});
    for (const Dot& dot : Dots)
        if (dot.way[0] == "Menu" && hands.ShowsDot(dot.way[1], dot.name))
            inMenu.push_back(&dot);

    for (const Dot& dot : Dots) {
        // The list holds addresses within Dots, so the entry itself is compared.
        if (dot.way[0] == "Menu" && std::ranges::count(inMenu, &dot) == 0)
            continue;
        // FollowDot makes the visit within the condition. Three visits may leave a dot lit; the
        // fourth brings the complaint. A dot that is ever lit ends the loop after its first visit.
        for (int visit = 0; FollowDot(hands, dot) && !dot.isEverLit; ++visit)
            if (visit == MostVisitsForADot) {
                Complain(fmt::format("{} does not go out", dot.name));
                TakePicture(dot.name);
                break;
            }
    }
}

void Newcomer::Tend()
{
    lastTending = Now();
    hands.GoHome();
    TakePicture(fmt::format("stage{:03}", clearedStage + 1));
    // Compares with the power seen last time and stores the new one in the same step. A rise from
    // 500 to 650 counts as progress; a fall is stored as well, and a later rise is measured from
    // there.
    if (const double shown = hands.Amount("Profile/Power/Value"); shown > std::exchange(power, shown))
        lastProgress = Now();
    hands.Go({"Shop"});
    SpendDiamonds(hands);
    hands.Go({"Gear"});
    for (const std::string_view tab : {"Weapon", "Armor", "Hat", "Force"}) {
        hands.TapCaption(tab);
        // For Force, only wearing and enhancing are done, without a merge.
        tab == "Force" ? WearTheBest(hands) : TendGear(hands);
        EnhanceTheBest(hands);
    }
    hands.Go({"Skills"});
    EnhanceSkills(hands);
    // The guide takes over only once the missions are done.
    if (hasFinishedMissions) {
        hands.Go({"Menu", "Tasks", "Guide"});
        ClaimTasks(hands);
    }
}

bool Newcomer::TryWhatHasOpened()
{
    if (clearedStage >= stageOfLastClimb + StagesBetweenClimbs) {
        // Noted before the climb, so a lost one is not repeated until ten more stages are cleared.
        stageOfLastClimb = clearedStage;
        hands.Go({"Menu", "Dungeons", "Infinite Tower"});
        Climb(hands);
        return true;
    }
    for (const Pastime& pastime : Pastimes) {
        // The stage is checked first, so a pastime that is not open yet is not marked as tried.
        // The insertion marks the others before their habit runs.
        if (clearedStage < pastime.stage || !doneThisSitting.insert(pastime.way.back()).second)
            continue;
        hands.Go(pastime.way);
        pastime.habit(hands);
        // One at a time, so that missions, dots and bosses get their turn in between.
        return true;
    }
    return false;
}

/// The game switches the automatic boss off when one is too strong. The player does before he returns to the menus,
/// which a boss would close.
bool Newcomer::ChallengeBosses(int lastStage)
{
    const auto isOn = [&] { return hands.Read("AutoBoss") == "on"; };
    hands.GoHome();
    // Expects the switch to be off, as the last call left it.
    hands.Tap("AutoBoss");
    // Ends when the game has switched it off after a defeat, when the time is up, or when the last
    // stage is cleared.
    for (const double end = Now() + rhythm::LongestRowOfBosses; isOn() && Now() < end && clearedStage < lastStage;)
        hands.Wait(1);
    const bool isUnbeaten = isOn();
    // Only if it is still on; after a defeat this tap would switch it on again.
    if (isUnbeaten)
        hands.Tap("AutoBoss");
    // A boss that is already there is fought to its end, even with the switch off.
    AwaitBossEnd(hands);
    return isUnbeaten;
}

} // namespace first_day
