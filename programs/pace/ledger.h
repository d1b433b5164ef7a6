#pragma once

#include "game/data/player_data.h"

namespace game::pace {

// clang-format off
/// All that a player can take up or leave aside. Those up to `Artifacts` make the hero stronger; the others pay.
NAMED_ENUM(System,
    GoldStats, Equipment, Orora, Skills, Potentials, SystemOpenings, Book, Pet, Jobs, Titles, Connector, Cores,
    Inhibitor, Rings, Artifacts,
    Hunting, TimeAway, HuntingRecords, Building, Prison, Temple, Laboratory, Mutation, SecondMutation, Defense, Supply,
    InfiniteDefense, Raid, Missions, Guide, Quests, EventMissions, Passes, Attendance, Dice, Roulette, Rankings,
    Shop, Draws, BonusBoxes, Capsules, Crafting, Vending, Costumes)
// clang-format on
constexpr size_t SystemCount = static_cast<size_t>(System::Costumes) + 1;

/// The currencies that something can be bought with.
constexpr std::array<std::string_view, 18> Spendables{
    "gold",       "dia",           "magic_stone",    "soul_stone",     "moon_stone",  "link_coin",
    "buff_coin",  "awaken_coin",   "roul_key",       "dun_key",        "raid_coin",   "chip_coin",
    "honor_coin", "artifact_coin", "artifact2_coin", "artifact3_coin", "event2_coin", "mileage"};

/// Of each of the `Spendables`, then of equipment and of ororas.
using Amounts = std::array<double, Spendables.size() + 2>;

constexpr size_t PlaceOfGoods(std::string_view currency)
{
    return std::ranges::find(Spendables, currency) - Spendables.begin();
}

std::string_view NameOfGoods(size_t place);
/// Equipment counts as the copies of the first item that it would be synthesized from.
Amounts HoldingsOf(const PlayerData& player);

/// What has come and gone in a stretch of time.
struct Ledger {
    void Book(System system, const Amounts& before, const Amounts& after);
    Ledger& operator+=(const Ledger& other);

    double Earned(size_t goods) const;

    std::array<Amounts, SystemCount> earnedBy{};
    Amounts spent{};
};

} // namespace game::pace
