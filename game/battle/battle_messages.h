#pragma once

#include "game/core/event_bus.h"

/// What the fight hears from other folders, and what it tells them.
namespace game {

enum class SettingType { CameraZoom };
enum class BattleStateType { Stop };
enum class LocalFighter { Arrived };
enum class PoolDespawn { All };
enum class SleepStatus { Index };
/// What has come to a hero who hunts behind the sleep screen.
enum class SleepCount { Kill, Weapon, Hat, Armor };

/// What the stage counts for the sleep screen, which sets it back: `Service<StageTally>()`.
struct StageTally {
    double sleepGetGold = 0;
    int64_t attackCount = 0;
};

} // namespace game

CHANNEL(game::EventBus<game::SettingType, float>); // added to the camera's size
CHANNEL(game::EventBus<game::BattleStateType>);
CHANNEL(game::EventBus<game::LocalFighter>);
CHANNEL(game::EventBus<game::PoolDespawn>);
CHANNEL(game::EventBus<game::SleepStatus, game::SleepCount>);
