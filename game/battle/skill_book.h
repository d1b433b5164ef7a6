#pragma once

#include "game/data/records.h"
#include "game/data/tables/combat_tables.h"

namespace game {

constexpr int SkillSlotCount = 6;
constexpr int SkillPresetCount = 3;

/// The member of a skill's record that holds its slot in each preset.
constexpr std::array<int GameData::Skill::*, SkillPresetCount> SlotInPreset{
    &GameData::Skill::slot1, &GameData::Skill::slot2, &GameData::Skill::slot3};

/// The table's. One that it lacks has neither a name nor an effect.
const TableData::SkillInfo& SkillRow(std::string_view code);

/// Which skill a fighter has in which slot, from 1 to 6, and when each can be cast again.
/// Cooldowns belong to the skill, whatever slot it moves to, and run only while it is in one.
class SkillBook {
public:
    using Skill = TableData::SkillInfo;

    /// What a slot's button shows.
    struct Countdown {
        float fill = 0;
        std::string text;
    };

    /// Fills the slots with the skills of a preset, from 0 to 2.
    void Bind(const OwnedList<GameData::Skill>& owned, const TableData::SkillInfoData& table, int preset);
    const Skill* InSlot(int slot) const;
    /// 0 if it is in none.
    int SlotOf(std::string_view code) const;
    /// The filled slots, in the order in which automatic play tries them.
    const std::vector<int>& SlotsByOrder() const { return slotsByOrder; }

    bool IsReady(int slot) const;
    /// Starts the cooldowns and gives the skill, unless it is cooling or the slot was tried a moment ago.
    const Skill* Cast(int slot);

    /// What is left of its own cooldown, whatever slot it is in; 0 if it is ready.
    double SkillCoolTime(std::string_view code) const;
    /// Whether one of the skills in the slots is not ready.
    bool HasCoolTime() const;
    void SetSkillCoolTime(std::string_view code, double seconds);
    /// For the skills that wait for nothing. It is only shown, and keeps no skill from being cast.
    void AddGlobalCoolTime(double seconds);
    /// A sealed skill's countdowns stand still.
    void SetSealed(std::string_view code, bool isSealed);
    bool IsSealed(int slot) const;

    void Advance(double seconds);
    Countdown CountdownOf(int slot) const;

private:
    struct Clocks {
        double coolTime = 0;
        double globalCoolTime = 0;
        double wholeGlobalCoolTime = 0;
        bool isLocked = false; ///< From the cast to the end of its cooldown, and for a step if it has none.
        bool isSealed = false;
    };

    struct Slot {
        const Skill* skill = nullptr;
        Clocks* clocks = nullptr;
        int order = 0;
        double debounce = 0;
    };

    std::array<Slot, SkillSlotCount> slots;
    std::vector<int> slotsByOrder;
    std::map<std::string, Clocks, std::less<>> clocksByCode;
};

} // namespace game
