/*
 * Ties what the game shows to what the player does about it. Three tables lead to habits: one by
 * the wording of a mission, one by the name of a red dot, and one by the stage reached. The last
 * two also hold the captions to tap on the way; for a mission, the way is in its own text.
 */
#include "programs/first_day/guidance.h"

#include "programs/first_day/habits.h"
#include "programs/rhythm.h"

namespace first_day {

// A key must match the words after the colon to the letter, as an unknown task stops the player.
// "Menu ▶ Bestiary: take a look" is looked up as "take a look".
const std::map<std::string_view, Habit> Deeds = {
    {"enter stage 1",
     [](Hands& hands) {
         hands.Tap("Stage1");
         // Entering may take longer than a tap would wait for its button.
         hands.WaitFor("the stage", 30, [&] { return hands.CanTap("AutoButton"); });
     }},
    {"switch it on and defeat monsters", [](Hands& hands) { hands.Wait(rhythm::ShortestHunt); }},
    {"take a look", Look},
    {"upgrade Attack",
     [](Hands& hands) {
         // The step is set first, so that the hold buys single levels.
         hands.Tap("By1");
         hands.Tap("StatsItem[1]/Buy", 1);
     }},
    {"defeat it in time", AwaitBossEnd},
    {"draw from the Weapon Crate", [](Hands& hands) { Draw(hands, 1); }},
    {"draw from the Armor Crate", [](Hands& hands) { Draw(hands, 2); }},
    {"draw from the Hat Crate", [](Hands& hands) { Draw(hands, 3); }},
    {"equip a new one", WearTheBest},
    {"pick an item and enhance it", EnhanceTheBest},
    {"merge an item that you have 4 of",
     [](Hands& hands) {
         // The mission is met by one merge, so the first tab with enough copies ends the search.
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

// Visited in this order. A way that starts with "Menu" needs a second caption, because the open
// menu is searched for the dot on that button. The stats' dot is marked as ever lit, which limits
// it to one visit a round instead of a complaint that it does not go out.
const std::vector<Dot> Dots = {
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

// The first entry that is reached and not yet tried is taken, one at a time, so earlier rows go
// first. The last caption of a way marks it as tried, so no two rows may end alike: a second
// "Cores" would be skipped for the whole sitting.
const std::vector<Pastime> Pastimes = {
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

} // namespace first_day
