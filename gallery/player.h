#pragma once

#include "engine/widget/text.h"
#include "gallery/equipment/gear.h"
#include "game/data/tables/combat_tables.h"

namespace gallery {

struct Purse {
    double gold = 8'412'030'000;
    double diamonds = 12'480;
    double stones = 31'200;
};

/// What quests count.
enum class Deed { Enhance, Kill, Cast, BeatBoss };

struct Quest {
    std::string_view title;
    std::string_view task; ///< Takes the goal.
    Deed deed;
    int goal;
    int diamonds;
};

struct Buff {
    const game::TableData::BuffInfo* info;
    Text description;
    std::optional<double> endsAt; ///< In seconds of game time.
};

/// All that the gallery's made-up player has. It is a service, and nothing of it is saved.
class Player final : private RoutineOwner {
public:
    static constexpr std::string_view Name = "한강의검객";

    Player();

    double Attack() const;

    const Purse& Goods() const { return purse; }
    void Earn(double Purse::* good, double amount);

    /// They stay where they are for as long as the player lives.
    std::span<Item> ItemsOf(GearKind kind) { return items[static_cast<size_t>(kind)]; }
    std::vector<const Item*> WornItems() const;
    bool CanMergeAny() const;
    /// Wearing an item takes the other one of its kind off.
    void SetWorn(Item& item, bool worn);
    // These three change nothing, and say so, if something is lacking.
    bool Enhance(Item& item);
    bool Merge(Item& item);
    bool Dismantle(Item& item);
    /// What merging makes of it; none for the best of a kind.
    const Item* NextAfter(const Item& item) const;
    bool CanEnhance(const Item& item) const;
    bool CanMerge(const Item& item) const { return item.copies >= CopiesToMerge && NextAfter(item); }

    const std::vector<Buff>& Buffs() const { return buffs; }
    bool HasBuff(std::string_view code) const;
    /// In place of one with the same code. `numbers` fill the table's description.
    void AddBuff(std::string_view code, std::optional<double> seconds, std::vector<Text::Argument> numbers);

    const Quest& CurrentQuest() const;
    int QuestProgress() const { return questProgress; }
    bool IsQuestDone() const { return questProgress >= CurrentQuest().goal; }
    void Count(Deed deed);
    /// Pays for a quest that is done, and gives the next.
    void ClaimQuest();

    Event<> onGoodsChanged;
    Event<> onGearChanged;
    Event<> onBuffsChanged;
    Event<> onQuestChanged;

private:
    void RemoveBuff(std::string_view code);

    Purse purse;
    std::array<std::vector<Item>, GearKindCount> items;
    std::vector<Buff> buffs;
    size_t questsClaimed = 0;
    int questProgress = 7;
};

/// Calls `show` now and whenever the event is raised: how a screen keeps up with the player.
inline void Watch(Event<>& changed, const Mortal& owner, std::function<void()> show)
{
    show();
    changed.Listen(owner, std::move(show));
}

} // namespace gallery
