#pragma once

#include "game/game.h"

#include <array>

namespace game {

// clang-format off
/// The features that the server can shut.
enum class MenuLock {
    ROULETTE, GACHA_WEAPON, GACHA_HAT, GACHA_ARMOR, GACHA_ORORA, GACHA_ADS,
    SHOP_PACKAGE, SHOP_MONEY, SHOP_GAME,
    STATS_UPGRADE, EQUIP_UPGRADE, EQUIP_SYNTHESIS, EQUIP_DISMANTLE, ORORA_UPGRADE, ORORA_DISMANTLE,
    PASS_FREE_TODAY, PASS_PAY_TODAY, PASS_FREE_STAGE, PASS_PAY_STAGE, PASS_FREE_EVENT, PASS_PAY_EVENT,
    BOOK_REGISTER, QUEST_REWARD, POST_REWARD, CONNECT_UPGRADE,
    SEASON_PASS_LOCK, EVENT_SEASON_PASS_LOCK, EVENT2_SEASON_PASS_LOCK, EVENT2_RESET_LOCK,
    DUNGEON1, DUNGEON2, DUNGEON3, DUNGEON4, DUNGEON5, DUNGEON6, DUNGEON7, DUNGEON8, DUNGEON9,
    SKILL_UPGRADE, SHOP_MILEAGE, SHOP_EVENT2, SHOP_HONOR, JOB_UPGRADE, ABILITY_UPGRADE, AUTHORITY_UPGRADE,
    SYSTEM_OPENING1, SYSTEM_OPENING2, SYSTEM_OPENING3, SYSTEM_OPENING4,
    RANK, LOCK_COSTUME, QUEST_TUTORIAL, QUEST_TUTORIAL2, QUEST_TODAY,
    PET_LOCK, SNOW_LOCK, ATTEND_LOCK, ARTIFACT_LOCK, CRAFTING1, EQUIP_AWAKEN_UPGRADE, LOCK_ROULETTE, LOCK_CAPSULE,
    RING_LOCK, CRAFTING_RING, CRAFTING_CAPSULE, CRAFTING_EQUIP, CRAFTING_EQUIP2, DAMAGEMETER, DUNGEON10,
};
// clang-format on

namespace DBData {

/// One text a feature, which reads "Y" while the server keeps it shut.
struct Menu {
    std::array<std::string, static_cast<size_t>(MenuLock::DUNGEON10) + 1> flags;

    std::string& operator[](MenuLock feature) { return flags.at(static_cast<size_t>(feature)); }
    bool IsLocked(MenuLock feature) const;

    /// What an unreadable one counts as.
    static Menu AllShut();

    void ListFields(FieldList& list);
};

} // namespace DBData
} // namespace game
