#include "programs/first_day/newcomer.h"

#include "engine/scene/scene.h"
#include "programs/first_day/habits.h"
#include "programs/rhythm.h"

#include <iostream>
#include <numbers>

namespace first_day {
namespace {

constexpr double ReadingSeconds = 2;
constexpr double LongestLoading = 30;
constexpr int MostSweepsOfTheHall = 12;
constexpr int SwingsOfASweep = 8;

constexpr double LongestBossFight = 60;
/// Gear and skills are looked after even without a dot.
constexpr double SecondsBetweenTendings = 300;
/// What the hero earns meanwhile can light one again.
constexpr int MostVisitsForADot = 3;
constexpr int StagesBetweenClimbs = 10;
/// Of play without a stage, a mission or more power.
constexpr double LongestStandstill = 15 * 60;

using Habit = void (*)(Hands&);
using Way = std::vector<std::string>;

void Look(Hands& hands)
{
    hands.Wait(ReadingSeconds);
}

void TendGear(Hands& hands)
{
    Merge(hands);
    WearTheBest(hands);
}

/// What the missions ask for, after the colon.
const std::map<std::string_view, Habit> Deeds = {
    {"enter stage 1",
     [](Hands& hands) {
         hands.Tap("Stage1");
         hands.WaitFor("the stage", LongestLoading, [&] { return hands.CanTap("AutoButton"); });
     }},
    {"switch it on and defeat monsters", [](Hands& hands) { hands.Wait(rhythm::ShortestHunt); }},
    {"take a look", Look},
    {"upgrade Attack",
     [](Hands& hands) {
         hands.Tap("By1");
         hands.Tap("StatsItem[1]/Buy", 1);
     }},
    {"defeat it in time",
     [](Hands& hands) { hands.WaitFor("the boss's end", LongestBossFight, [&] { return hands.IsHome(); }); }},
    {"draw from the Weapon Crate", [](Hands& hands) { Draw(hands, 1); }},
    {"draw from the Armor Crate", [](Hands& hands) { Draw(hands, 2); }},
    {"draw from the Hat Crate", [](Hands& hands) { Draw(hands, 3); }},
    {"equip a new one", WearTheBest},
    {"pick an item and enhance it", EnhanceTheBest},
    {"merge an item that you have 4 of",
     [](Hands& hands) {
         for (const std::string_view tab : {"WeaponTab", "HatTab", "ArmorTab"}) {
             hands.Tap(tab);
             if (Merge(hands))
                 return;
         }
     }},
    {"pick a spare item and dismantle it", [](Hands& hands) { DismantleOne(hands); }},
    {"unlock Clock-Out Dash", Unlock},
    {"pick one and enhance it",
     [](Hands& hands) {
         hands.Tap("SkillItem[1]");
         hands.Tap("EnhanceBtn");
     }},
    {"pick one and assign it a slot", AssignSkills},
    {"enter once", PlayOneRun},
    {"clear floor 10", Climb},
    {"pick a slot and re-appraise it", Reappraise},
    {"try an upgrade", Connect},
};

/// These two take strength, so they may have to be tried again.
constexpr std::string_view HardDeeds[] = {"defeat it in time", "clear floor 10"};

struct Dot {
    std::string_view name;
    Way way;
    Habit habit;
    bool isEverLit = false; ///< By the gold that keeps coming in.
};

const Dot Dots[] = {
    {"RedDot_Menu_Post", {"Menu", "Mail"}, ClaimMail},
    {"RedDot_Menu_Attendance", {"Menu", "Check-in"}, CheckIn},
    {"RedDot_Menu_Quest_Work", {"Menu", "Tasks", "Repeatable"}, ClaimTasks},
    {"RedDot_Menu_Quest_DailyWork", {"Menu", "Tasks", "Daily"}, ClaimTasks},
    {"RedDot_Menu_EventMission", {"Menu", "Missions"}, ClaimTasks},
    {"RedDot_Menu_Pass_Day", {"Menu", "Passes", "Daily"}, ClaimPass},
    {"RedDot_Menu_Pass_Season", {"Menu", "Passes", "Growth"}, ClaimPass},
    {"RedDot_Menu_Pass_Event", {"Menu", "Passes", "Event"}, ClaimPass},
    {"RedDot_Menu_Opening_Skill", {"Menu", "Unlock", "Skills"}, Unlock},
    {"RedDot_Menu_Opening_Potential", {"Menu", "Unlock", "Potentials"}, Unlock},
    {"RedDot_Menu_Opening_System", {"Menu", "Unlock", "Systems"}, OpenSystems},
    {"RedDot_Menu_Content", {"Menu", "Dungeons"}, SpendKeys},
    {"RedDot_Skill", {"Skills"}, AssignSkills},
    {"RedDot_Equip_Weapon", {"Gear", "Weapon"}, TendGear},
    {"RedDot_Equip_Armor", {"Gear", "Armor"}, TendGear},
    {"RedDot_Equip_Hat", {"Gear", "Hat"}, TendGear},
    {"RedDot_Ability_Job", {"Stats", "Ranks"}, Reappraise},
    {"RedDot_Ability_Ability", {"Stats", "Cores"}, RollCores},
    {"RedDot_Ability_Upgrade", {"Stats", "Stats"}, BuyStats, true},
};

/// False if a button on its way shows no dot.
bool FollowDot(Hands& hands, const Dot& dot)
{
    hands.GoHome();
    for (const std::string& caption : dot.way) {
        if (!hands.ShowsDot(caption, dot.name))
            return false;
        hands.TapCaption(caption);
    }
    dot.habit(hands);
    return true;
}

/// What no dot points to is tried once a sitting, from the stage on at which the game stops turning it down.
struct Pastime {
    int stage;
    Way way;
    Habit habit;
};

const Pastime Pastimes[] = {
    {10, {"Shop"}, TakeFreeGoods},
    {10, {"Menu", "Dice"}, RollDice},
    {10, {"Menu", "Dungeons", "Force Temple"}, PlayOneRun},
    {10, {"Menu", "Bestiary"}, RaiseBook},
    {15, {"Menu", "Unlock", "Artifacts"}, RaiseArtifacts},
    {20, {"Menu", "Roulette"}, SpinRoulette},
    {25, {"Menu", "Unlock", "Systems"}, OpenSystems},
    {30, {"Menu", "Dungeons", "Dimensional Lab"}, UseEntries},
    {40, {"Stats", "Connect"}, Connect},
    {46, {"Menu", "Crafting"}, OpenCapsule},
    {54, {"Pet"}, TrainPet},
    {70, {"Stats", "Cores"}, RollCores},
};

} // namespace

Newcomer::Newcomer(driver::Driver& driver, std::string pictures) : hands(driver), pictures(std::move(pictures))
{
    driver.Game();
    start = driver.services.Now();
    hands.onGlance = [this] { Glance(); };
}

double Newcomer::Now() const
{
    return std::chrono::duration<double>(hands.driver.services.Now() - start).count();
}

void Newcomer::Note(std::string_view event) const
{
    const int seconds = static_cast<int>(Now());
    std::cout << fmt::format("{:02}:{:02}:{:02}  {}", seconds / 3600, seconds / 60 % 60, seconds % 60, event)
              << std::endl;
}

void Newcomer::Complain(const std::string& complaint)
{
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
    if (!stageName || !Hands::Part(*stageName->Parent()->Parent(), "KillInfoBtn"))
        return;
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
    hands.Wait(ReadingSeconds);
    hands.driver.Do("type NickName Newcomer");
    hands.Tap("Confirm");
    PassTitle();

    hands.WaitFor("the prologue", LongestLoading, [&] { return hands.CanTap("Click"); });
    hands.WaitFor("the exam", 120, [&] {
        if (hands.TapIfThere("Click"))
            hands.Wait(ReadingSeconds);
        return IsTextShown("Defeat the training robots");
    });
    PassExam();
    hands.WaitFor("the town", LongestLoading,
                  [&] { return hands.Find("CompleteBtn") && !hands.Find("CanvasLoadingScreen"); });
    hands.Wait(ReadingSeconds);
    Note("the town is reached");
}

/// Walks up and down the hall with every button in use, and then after the arrow.
void Newcomer::PassExam()
{
    const auto isOn = [] { return IsTextShown("Defeat the training robots") && !IsTextShown("[50/50]"); };
    for (int sweep = 0; isOn(); ++sweep) {
        if (sweep == MostSweepsOfTheHall)
            throw std::runtime_error("the last robots are not to be found");
        for (int swing = 0; swing < SwingsOfASweep + sweep && isOn(); ++swing) {
            hands.driver.Do(fmt::format("stick {} {}", sweep % 2 ? 1 : -1, swing % 2 ? 0.3 : -0.3));
            hands.Wait(0.6);
            hands.driver.Do("stick 0 0");
            hands.driver.Do(fmt::format("key {}", 1 + swing % 5));
            hands.driver.Do("key space 0.6");
        }
    }
    hands.WaitFor("the portal", LongestLoading, [&] {
        if (hands.CanTap("TownEnter"))
            return true;
        if (const Object* arrow = Service<Scene>().Root().FindNamed("Portal/Arrow"); arrow && arrow->IsActive()) {
            const double angle = arrow->rotation * std::numbers::pi / 180;
            hands.driver.Do(fmt::format("stick {:.2f} {:.2f}", std::cos(angle), std::sin(angle)));
        }
        return false;
    });
    hands.driver.Do("stick 0 0");
    hands.Tap("TownEnter");
}

void Newcomer::StayAwayUntil(std::chrono::hours time)
{
    hands.GoHome();
    hands.driver.Do("close");
    hands.driver.Restart(std::chrono::duration_cast<std::chrono::seconds>(start + time - hands.driver.services.Now()));
    lastProgress = Now();
    PassTitle();
    hands.WaitFor("the reward for the time away", LongestLoading, [&] {
        hands.TapIfThere("PopupEvent/Close");
        return hands.CanTap("PopupOfflineReward/Confirm");
    });
    hands.Wait(ReadingSeconds);
    Note(fmt::format("back after {}. {}", hands.Read("PopupOfflineReward/TimeTxt"), hands.Read("TotalGoldCountTxt")));
    TakePicture(fmt::format("back{:02}", time.count()));
    hands.Tap("PopupOfflineReward/Confirm");
}

void Newcomer::Sit(std::chrono::minutes length, int lastStage)
{
    doneThisSitting.clear();
    for (const double end = Now() + std::chrono::duration<double>(length).count();
         Now() < end && clearedStage < lastStage;) {
        FollowMissions();
        FollowDots();
        if (Now() > lastTending + SecondsBetweenTendings)
            Tend();
        if (ChallengeBosses(lastStage))
            continue;
        if (!TryWhatHasOpened())
            hands.Wait(rhythm::HuntAfter(Now()));
    }
}

/// Until one takes time.
void Newcomer::FollowMissions()
{
    for (std::string tried; hands.GoHome(), hands.Find("Tutorial/CompleteBtn");) {
        const std::string task = hands.Read("Tutorial/Task");
        if (hands.Find("Tutorial/Done")) {
            Note(fmt::format("mission {} is done: {}", ++missionsClaimed, task));
            lastProgress = Now();
            hands.Tap("Tutorial/CompleteBtn");
        } else if (task != tried) {
            TakePicture(fmt::format("mission{:02}", missionsClaimed + 1));
            DoMission(tried = task);
        } else if (Has(task, ":") && !std::ranges::any_of(HardDeeds, [&](auto deed) { return task.ends_with(deed); })) {
            throw std::runtime_error(fmt::format("has done \"{}\" in vain", task));
        } else {
            return;
        }
    }
    if (!std::exchange(hasFinishedMissions, true))
        OpenTheGuide();
}

/// The last mission is not on the strip, so a dot leads there. The guide's first step is to have finished them all.
void Newcomer::OpenTheGuide()
{
    const auto read = [](Hands& reader) { reader.Wait(ReadingSeconds); };
    if (!FollowDot(hands, {"RedDot_Menu_Quest_Guide", {"Menu", "Tasks", "Guide"}, read}))
        throw std::runtime_error("no dot leads to the guide");
    TakePicture("guide");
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
    const auto deed = colon == task.npos ? Deeds.end() : Deeds.find(task.substr(colon + 2));
    if (deed == Deeds.end())
        throw std::runtime_error(fmt::format("does not know what to do about \"{}\"", task));

    Way way;
    for (const auto caption : std::string_view(task).substr(0, colon) | std::views::split(std::string_view(" ▶ ")))
        way.emplace_back(caption.begin(), caption.end());
    hands.Wait(ReadingSeconds);
    hands.Go(way);
    deed->second(hands);
}

void Newcomer::FollowDots()
{
    std::vector<const Dot*> inMenu;
    hands.Go({"Menu"});
    for (const Dot& dot : Dots)
        if (dot.way[0] == "Menu" && hands.ShowsDot(dot.way[1], dot.name))
            inMenu.push_back(&dot);

    for (const Dot& dot : Dots) {
        if (dot.way[0] == "Menu" && std::ranges::count(inMenu, &dot) == 0)
            continue;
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
    if (const double shown = hands.Amount("Profile/Power/Value"); shown > std::exchange(power, shown))
        lastProgress = Now();
    hands.Go({"Shop"});
    SpendDiamonds(hands);
    hands.Go({"Gear"});
    for (const std::string_view tab : {"Weapon", "Armor", "Hat", "Force"}) {
        hands.TapCaption(tab);
        tab == "Force" ? WearTheBest(hands) : TendGear(hands);
        EnhanceTheBest(hands);
    }
    hands.Go({"Skills"});
    EnhanceSkills(hands);
    if (hasFinishedMissions) {
        hands.Go({"Menu", "Tasks", "Guide"});
        ClaimTasks(hands);
    }
}

bool Newcomer::TryWhatHasOpened()
{
    if (clearedStage >= stageOfLastClimb + StagesBetweenClimbs) {
        stageOfLastClimb = clearedStage;
        hands.Go({"Menu", "Dungeons", "Infinite Tower"});
        Climb(hands);
        return true;
    }
    for (const Pastime& pastime : Pastimes) {
        if (clearedStage < pastime.stage || !doneThisSitting.insert(pastime.way.back()).second)
            continue;
        hands.Go(pastime.way);
        pastime.habit(hands);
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
    hands.Tap("AutoBoss");
    for (const double end = Now() + rhythm::LongestRowOfBosses; isOn() && Now() < end && clearedStage < lastStage;)
        hands.Wait(1);
    const bool isUnbeaten = isOn();
    if (isUnbeaten)
        hands.Tap("AutoBoss");
    hands.WaitFor("the boss's end", LongestBossFight, [&] { return hands.IsHome(); });
    return isUnbeaten;
}

} // namespace first_day
