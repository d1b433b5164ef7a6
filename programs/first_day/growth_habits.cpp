/*
 * Spends what the player has earned on stats, skills, ranks, cores, connections, the bestiary and
 * the pet. The habits share one pattern: list the buttons or rows on screen, choose by cost,
 * materials or text, tap, and read the screen again. Loops of presses are capped, and many stop
 * earlier when the means run out.
 */
#include "programs/first_day/habits.h"

namespace first_day {
namespace {

constexpr int SkillSlots = 6;
/// So that no screen keeps the player for ever.
constexpr int MostPresses = 20;
/// A level of a skill is bought if it takes no more than this share of the stones.
constexpr double ShareOfASkillLevel = 0.05;
constexpr double LongHold = 2;

double CostOf(const Object* button)
{
    // A button whose cost is hidden or missing costs 0.
    return Hands::AmountIn(Hands::Part(*button, "Cost").value_or(""));
}

bool HasMaterials(const Object& button)
{
    return std::ranges::all_of(std::array{"Material1/Gauge", "Material2/Gauge", "Material3/Gauge"}, [&](auto gauge) {
        // The gauges hang beside the button, under its parent. A hidden gauge counts as full, so
        // an unlock that needs a single material passes with the other two hidden.
        return Hands::Part(*button.Parent(), gauge).value_or("100%").starts_with("100%");
    });
}

} // namespace

/// The cheapest first, in the largest steps that the gold allows.
void BuyStats(Hands& hands)
{
    for (const std::string_view step : {"By100", "By10", "By1"}) {
        hands.Tap(step);
        int presses = 0;
        for (; presses < MostPresses; ++presses) {
            // Listed anew for every press, as a purchase can change the costs. Buttons without a
            // cost are left out, because their 0 would win each time.
            Object* cheapest =
                std::ranges::min(hands.All("Buy", [](const Object& one) { return CostOf(&one) > 0; }), {}, CostOf);
            if (CostOf(cheapest) > hands.Amount("SidePageStats/Gold/Value"))
                break;
            hands.Tap(*cheapest);
        }
    }
}

void Unlock(Hands& hands)
{
    // Only what is in the window can be reached, so the list is worked through a window at a time.
    // Browsing stops early once the page's dot is out.
    hands.Browse(hands.Find("Pages/Page1") ? "Pages/Page1" : "Pages/Page2", [&] {
        for (Object* button : hands.All("OpeningUseBtn"))
            if (HasMaterials(*button))
                hands.Tap(*button);
        return hands.IsLit("RedDot_Menu_Opening_" + std::string(hands.Find("Pages/Page1") ? "Skill" : "Potential"));
    });
}

/// Once, and then for as long as the dot asks for it.
void OpenSystems(Hands& hands)
{
    hands.Tap("SystemOpenBtn");
    for (int presses = 0; presses < MostPresses && hands.IsLit("RedDot_Menu_Opening_System"); ++presses)
        hands.Tap("SystemOpenBtn", LongHold);
}

void EnhanceSkills(Hands& hands)
{
    const auto isCheap = [&] {
        // With 2,000 stones, a level may cost up to 100. The button is checked first, since
        // reading an absent cost would throw.
        return hands.CanTap("PopupSkillInfo/EnhanceBtn") &&
               hands.Amount("EnhanceBtn/Cost") <= hands.Amount("PopupSkillInfo/Third/Value") * ShareOfASkillLevel;
    };
    for (Object* skill : hands.All("SkillItem")) {
        hands.Tap(*skill);
        for (int presses = 0; presses < MostPresses && isCheap(); ++presses)
            hands.Tap("EnhanceBtn", 0.5);
    }
}

/// The latest that attack.
void AssignSkills(Hands& hands)
{
    const std::vector<Object*> skills =
        hands.All("SkillItem", [](const Object& one) { return Hands::Part(one, "TypeTxt") != "Movement skill"; });
    int slot = 0;
    for (Object* skill : skills | std::views::reverse) {
        hands.Tap(*skill);
        // A skill that offers no registration does not use up a slot. Once slot 6 is filled, the
        // rest are merely looked at.
        if (slot == SkillSlots || !hands.TapIfThere("RegisterBtn"))
            continue;
        hands.Tap(fmt::format("PopupSkillRegist/Slot{}", ++slot));
        hands.Tap("PopupSkillRegist/CompleteBtn");
    }
}

/// Until every rank adds to the damage, and is above the lowest grade.
void Reappraise(Hands& hands)
{
    for (Object* slot : hands.All("JobItem", [](const Object& one) { return !Hands::Part(one, "Locked"); })) {
        const auto isGood = [&] {
            const std::string bonus = Hands::Part(*slot, "Bonus").value_or("");
            // Read from the slot after each press, so the loop sees the new roll. The grade is
            // only asked for if the bonus is of the right kind.
            return (Has(bonus, "Attack") || Has(bonus, "Damage")) && !Hands::Part(*slot, "Grade")->ends_with("_D");
        };
        if (isGood())
            continue;
        hands.Tap(*slot);
        for (int presses = 0; presses < MostPresses && !isGood(); ++presses) {
            hands.Tap("Reappraise", 0.1);
            // Some rolls ask for confirmation first; without an answer the question would stay in
            // the way.
            hands.TapIfThere("PopupSystem/Ok");
            // One shortage ends the whole habit, not just this slot.
            if (IsTextShown("Not enough"))
                return;
        }
    }
}

void RollCores(Hands& hands)
{
    hands.Tap("Reappraise", 0.1);
}

void Connect(Hands& hands)
{
    for (int presses = 0; presses < MostPresses; ++presses) {
        Object* cheapest = std::ranges::min(hands.All("Buy"), {}, CostOf);
        // If the cheapest is out of reach, so are the others.
        if (CostOf(cheapest) > hands.Amount("SidePageStats/Stones/Value"))
            return;
        hands.Tap(*cheapest, LongHold);
    }
}

void RaiseBook(Hands& hands)
{
    for (Object* monster :
         hands.All("BookItem", [](const Object& one) { return Hands::Part(one, "Kills") == "100%"; })) {
        hands.Tap(*monster);
        hands.Tap("RegisterBtn", LongHold);
    }
}

void TrainPet(Hands& hands)
{
    // A pet that is there already has no SpawnBtn. After a spawn the buttons take time to come,
    // and the lists below would be empty without the wait.
    if (hands.TapIfThere("SpawnBtn"))
        hands.WaitFor("the pet's skills", 10, [&] { return !hands.All("OpeningUseBtn").empty(); });
    // The level buttons are listed after the openings, so those that an opening reveals are
    // included.
    for (const std::string_view name : {"OpeningUseBtn", "LevelBtn"})
        for (Object* button : hands.All(name))
            hands.Tap(*button);
}

} // namespace first_day
