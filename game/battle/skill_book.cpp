/*
 * Tracks the cooldowns of a fighter's skills. `Bind` points each filled slot at the clocks of its
 * skill, which live in a map by code, so rebinding keeps the time that is left. `Cast` starts the
 * clocks, `Advance` runs them down, and `CountdownOf` turns them into what a button shows. The
 * slots hold plain pointers into the map, which stay valid because its entries are never erased.
 */
#include "game/battle/skill_book.h"

#include "game/data/tables/table_manager.h"

#include <cmath>

namespace game {
namespace {

/// Between two tries of one slot.
constexpr double LongTouchTerm = 0.2;
constexpr double LeastShownGlobalTime = 0.1;
/// What is left of a time after whole steps have been taken off it is only rounding.
constexpr double Residue = 1e-5;

void CountDown(double& left, double seconds)
{
    // With 0.100005 left, a step of 0.1 leaves 0.000005, which is below the residue and becomes 0.
    left = left - seconds > Residue ? left - seconds : 0;
}

/// Tenths during the last second. Halves go to the even digit.
std::string TimeText(double left)
{
    // 0.25 is shown as 0.2, and 2.5 as 2.
    return fmt::format("{}", left < 1 ? std::nearbyint(left * 10) / 10 : std::nearbyint(left));
}

bool IsSlot(int slot)
{
    return slot >= 1 && slot <= SkillSlotCount;
}

} // namespace

const TableData::SkillInfo& SkillRow(std::string_view code)
{
    static const TableData::SkillInfo none;
    const TableData::SkillInfo* row = TableManager::Instance()->skillInfoData.GetSkillData(code);
    return row ? *row : none;
}

void SkillBook::Bind(const OwnedList<GameData::Skill>& owned, const TableData::SkillInfoData& table, int preset)
{
    // Only the debounce outlives a rebinding, so changing the preset does not allow a second try
    // at once.
    for (Slot& slot : slots)
        slot = {.debounce = slot.debounce};

    for (const GameData::Skill& record : owned) {
        // A preset out of range gives 0 for each record, which leaves all slots empty.
        const int number = preset >= 0 && preset < SkillPresetCount ? record.*SlotInPreset[preset] : 0;
        const Skill* skill = table.GetSkillData(record.code);
        if (number <= 0 || !skill)
            continue;
        // A number above 6 goes to slot 1. If two records claim one slot, the later one takes it.
        Slot& slot = slots[IsSlot(number) ? number - 1 : 0];
        slot = {skill, &clocksByCode[skill->code], record.order, slot.debounce};
    }

    slotsByOrder.clear();
    for (int slot = 1; slot <= SkillSlotCount; ++slot)
        if (InSlot(slot))
            slotsByOrder.push_back(slot);
    // Skills of equal order stay sorted by slot number.
    std::ranges::stable_sort(slotsByOrder, {}, [this](int slot) { return slots[slot - 1].order; });
}

const SkillBook::Skill* SkillBook::InSlot(int slot) const
{
    return IsSlot(slot) ? slots[slot - 1].skill : nullptr;
}

int SkillBook::SlotOf(std::string_view code) const
{
    const auto found = std::ranges::find_if(slotsByOrder, [&](int slot) { return InSlot(slot)->code == code; });
    return found == slotsByOrder.end() ? 0 : *found;
}

bool SkillBook::IsReady(int slot) const
{
    // The global cooldown is not asked about here.
    return InSlot(slot) && slots[slot - 1].clocks->coolTime <= 0;
}

const SkillBook::Skill* SkillBook::Cast(int number)
{
    if (!IsSlot(number) || slots[number - 1].debounce > 0)
        return nullptr;
    Slot& slot = slots[number - 1];
    // Set before the checks below, so a failed try also blocks the slot for 0.2 s.
    slot.debounce = LongTouchTerm;
    if (!IsReady(number) || slot.clocks->isLocked)
        return nullptr;

    // The lock comes before the global cooldown, which passes over locked skills and so over this
    // one.
    slot.clocks->isLocked = true;
    slot.clocks->coolTime = slot.skill->skillCoolTime;
    AddGlobalCoolTime(slot.skill->skillGlobalTime);
    return slot.skill;
}

double SkillBook::SkillCoolTime(std::string_view code) const
{
    const auto found = clocksByCode.find(code);
    return found == clocksByCode.end() ? 0 : found->second.coolTime;
}

bool SkillBook::HasCoolTime() const
{
    return std::ranges::any_of(slotsByOrder, [this](int slot) { return !IsReady(slot); });
}

void SkillBook::SetSkillCoolTime(std::string_view code, double seconds)
{
    // This creates the clocks of a skill that has none yet, so a cooldown can be set before the
    // skill is bound.
    Clocks& clocks = clocksByCode[std::string(code)];
    clocks.coolTime = seconds;
    clocks.isLocked = seconds > 0;
}

void SkillBook::AddGlobalCoolTime(double seconds)
{
    // A global countdown that is already running is neither restarted nor lengthened.
    for (auto& [code, clocks] : clocksByCode)
        if (!clocks.isLocked && clocks.globalCoolTime == 0)
            clocks.globalCoolTime = clocks.wholeGlobalCoolTime = seconds;
}

void SkillBook::SetSealed(std::string_view code, bool isSealed)
{
    clocksByCode[std::string(code)].isSealed = isSealed;
}

bool SkillBook::IsSealed(int slot) const
{
    return InSlot(slot) && slots[slot - 1].clocks->isSealed;
}

void SkillBook::Advance(double seconds)
{
    for (Slot& slot : slots) {
        // The debounce runs even in an empty or sealed slot.
        CountDown(slot.debounce, seconds);
        if (!slot.skill || slot.clocks->isSealed)
            continue;
        CountDown(slot.clocks->coolTime, seconds);
        CountDown(slot.clocks->globalCoolTime, seconds);
        slot.clocks->isLocked = slot.clocks->coolTime > 0;
    }
}

SkillBook::Countdown SkillBook::CountdownOf(int slot) const
{
    if (!InSlot(slot))
        return {};
    // The global countdown is shown before the skill's own, and its text never falls below 0.1.
    const Clocks& clocks = *slots[slot - 1].clocks;
    // A seal also keeps a global countdown from beginning.
    if (clocks.globalCoolTime > 0 && !(clocks.isSealed && clocks.globalCoolTime == clocks.wholeGlobalCoolTime))
        return {static_cast<float>(clocks.globalCoolTime / clocks.wholeGlobalCoolTime),
                TimeText(std::max(clocks.globalCoolTime, LeastShownGlobalTime))};
    // A cooldown can be set longer than the table's. With 15 s set and 10 in the table the fill
    // stays at 1 until 10 s are left, and at 5 s it is 0.5.
    if (clocks.coolTime > 0)
        return {static_cast<float>(clocks.coolTime / std::max<double>(InSlot(slot)->skillCoolTime, clocks.coolTime)),
                TimeText(clocks.coolTime)};
    return {};
}

} // namespace game
