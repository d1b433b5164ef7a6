#pragma once

#include "game/dungeons/dungeon_records.h"

// What the two dungeons with entries by the day pay: the force temple and the mimic laboratory.

namespace game {

class GameRandom;

constexpr std::string_view TempleRecord = "force";
constexpr std::string_view MimicRecord = "mimic";

/// The temple has as many entries a day as it has floors.
int TempleFloors(const Tables& tables);
/// `roll` is from 0 to 10000. The rates are walked from the last; empty if the floor has none.
std::string DrawOrora(const TableData::DailyDungeon& floor, float roll);
/// The first of those with the highest rate; empty if the floor has none.
std::string LikeliestOrora(const TableData::DailyDungeon& floor);

struct TemplePay {
    std::string orora;
    GoodsReceipt receipt;
};

/// Pays the floor, and opens the next at the price of an entry. One that was begun yesterday leaves today untouched.
TemplePay ClearTempleFloor(PlayerData& player, const Tables& tables, const TableData::DailyDungeon& floor, int today,
                           GameRandom& random);

struct MimicKind {
    std::string_view name;
    std::string_view currency;
    bool growsWithStage = false;
};

/// In the order in which they are shown. The last is met once a run, and pays even if it gets away.
constexpr std::array MimicKinds{MimicKind{"goldMimic", "gold", true}, MimicKind{"soulMimic", "soul_stone", true},
                                MimicKind{"linkMimic", "link_coin"}, MimicKind{"diaMimic", "dia"},
                                MimicKind{"keyMimic", "dun_key"}};
constexpr size_t KeyMimic = MimicKinds.size() - 1;

/// By the place in `MimicKinds`.
using MimicKills = std::array<int, MimicKinds.size()>;

/// Any but the key mimic; `roll` is from 0 to 10000.
const TableData::DungeonMimic* DrawMimic(const Tables& tables, float roll);
double MimicPayPerKill(const PlayerData& player, const Tables& tables, const MimicKind& kind);

struct MimicPay {
    MimicKills kills{}; ///< Those that count.
    std::array<double, MimicKinds.size()> amounts{};
    GoodsReceipt receipt;
};

/// Takes one of the day's entries. Without one it pays nothing.
std::optional<MimicPay> PayMimicRun(PlayerData& player, const Tables& tables, const MimicKills& kills);

} // namespace game
