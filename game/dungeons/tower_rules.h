#pragma once

#include "game/core/scene_type.h"
#include "game/dungeons/dungeon_records.h"

namespace game {

/// The building or the prison, as the tables have it. Each floor is cleared once, in order, and pays once.
class Tower {
public:
    Tower(SceneType scene, const Tables& tables) : isPrison(scene == SceneType::PrisonScene), tables(tables) {}

    /// The number of the only floor that can be entered.
    int64_t NextFloor(const PlayerData& player) const;
    /// The highest that is open.
    int64_t LastFloor() const;
    const TableData::TowerData& Floors() const;
    /// A floor that the table lacks is like its last.
    TableData::TowerFloor Floor(int64_t round) const;
    /// The job grade or the title to which clearing that floor leads; none if it stays the same.
    std::optional<std::string> Promotion(const TableData::TowerFloor& floor) const;

    /// The time for a floor, in seconds.
    float AdventTime() const { return isPrison ? 60 : 40; }

    /// Pays the next floor, and opens the one above it.
    GoodsReceipt Clear(PlayerData& player) const;

    const bool isPrison;

private:
    std::string RecordName() const { return isPrison ? "prison" : "building"; }

    const Tables& tables;
};

} // namespace game
