#pragma once

#include "driver/driver.h"
#include "game/avatar/network_player.h"
#include "game/battle/play_mode.h"
#include "game/raid/multi_manager.h"
#include "game/raid/raid_battle_manager.h"

/// Brings these players into the waiting room of a raid of level 1, all alike and with AUTO on. The first is its
/// master. `prepare` is called for each while he is still on the stage. False if one of them is not let in.
[[nodiscard]] inline bool
GatherRaid(driver::Driver& driver, std::span<const std::string> clients, const std::function<void()>& prepare = [] {})
{
    using namespace game;
    constexpr double Patience = 30;

    std::string room;
    for (const std::string& client : clients) {
        driver.TakeUp(client);
        driver.Do("player tests/players/new_raider.json");
        driver.Do("go BattleScene");
        if (!Service<PlayMode>().IsAutoMode())
            Service<PlayMode>().SetChangePlayMode();
        prepare();
        if (room.empty())
            MultiManager::Instance()->CreateRoom({.title = "Party", .level = 1});
        else
            MultiManager::Instance()->JoinRoom(room);
        const auto hasArrived = [] {
            return OnlineRaidBattleManager::Instance() && NetworkPlayer::Own() && NetworkPlayer::Own()->IsInitSetting();
        };
        if (!driver.RunUntil(hasArrived, Patience))
            return false;
        room = RoomClient::Main().CurrentRoom()->name;
    }
    driver.RunSeconds(1);
    return true;
}
