#pragma once

#include "engine/widget/text.h"
#include "gallery/gallery.h"
#include "game/data/tables/combat_tables.h"

namespace gallery {

struct Purse {
    double gold = 8'412'030'000;
    double diamonds = 12'480;
    double stones = 31'200;
};

/// What quests count.
enum class Deed { Kill, Cast, BeatBoss };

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
    static constexpr double Attack = 12'840'520;

    Player();

    const Purse& Goods() const { return purse; }
    void Earn(double Purse::* good, double amount);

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
    Event<> onBuffsChanged;
    Event<> onQuestChanged;

private:
    void RemoveBuff(std::string_view code);

    Purse purse;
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
