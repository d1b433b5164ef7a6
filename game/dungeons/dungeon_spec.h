#pragma once

#include "game/data/quest_types.h"
#include "game/data/wire/menu.h"

namespace game {

enum class SceneType;
enum class UIType;

/// What only a dungeon has, beside its row of `ModeSpec`.
struct DungeonSpec {
    SceneType scene;
    UIType entry;
    UIType result;
    std::optional<MenuLock> lock;
    std::string_view gate;     ///< The "limit" of the configuration that names the stage to clear first, if any.
    std::string_view gateText; ///< Turns away a player who has not; "{0}" is the stage.
    double entryPause = 0;     ///< Seconds from the press of the start button to the move.
    std::string_view map;
    std::string_view music;
    std::optional<TutorialType> tutorial; ///< The step that a visit counts for.

    int64_t UnlockStage() const; ///< 0 without a gate.
    /// Whether both the server's lock and the gate let the player see its entry popup. If not, he is told why.
    bool Admit() const;
    /// Whether the server lets it be played. If not, the player is told.
    bool IsUnlocked() const;
};

/// None if that scene is no dungeon.
const DungeonSpec* FindDungeon(SceneType scene);
const DungeonSpec& DungeonOf(SceneType scene);

// The tests before a run or a sweep, to be joined with &&. Each that fails has told the player.

/// Always false.
bool TurnAway(std::string_view reason);
bool HasKeys(int64_t count = 1);
bool HasEntriesLeft(int playCount);
bool IsOutsideDungeons(bool withSound = true);

} // namespace game
