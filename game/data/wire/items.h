#pragma once

#include "game/game.h"

namespace game::DBData {

/// All the copies that the player has of one weapon, armor, hat or orora.
struct Gear {
    std::string code;
    int level = 0;
    bool own = false; ///< Worn.
    bool use = false; ///< Ever obtained.
    int count = 0;
    FIELDS(code, level, own, use, count)

    bool selected = false;

    auto Id() const { return std::tie(code); }
};

using Weapon = Gear;
using Armor = Gear;
using Hat = Gear;
using Orora = Gear;

/// One place in the ring box; it is empty while it has no code.
struct Ring {
    struct Option {
        std::string statsType;
        int level = 0;
        float value = 0;
        FIELDS(statsType, level, value)
    };

    std::string uuid;
    std::string code;
    bool own = false;    ///< Worn.
    bool isLock = false; ///< Kept from being dismantled.
    Option option;
    std::vector<Option> subOptions;
    FIELDS(uuid, code, own, Keyed(isLock, "is_lock"), option, subOptions)

    bool selected = false;
};

struct Artifact {
    int index = 0;
    std::string category;
    std::string artifactType; ///< The stat it raises.
    int level = 0;
    int64_t uncommonPiece = 0;
    int64_t rarePiece = 0;
    int64_t epicPiece = 0;
    FIELDS(index, category, artifactType, level, uncommonPiece, rarePiece, epicPiece)

    bool selected = false;

    auto Id() const { return std::tie(index); }
};

struct Costume {
    std::string type; ///< "weapon", "armor", "hat" or "pet".
    std::string code;
    int order = 0;
    bool isBuy = false;
    bool use = false; ///< Obtained.
    bool own = false; ///< Worn.
    FIELDS(type, code, order, Keyed(isBuy, "is_buy"), use, own)

    bool selected = false;

    auto Id() const { return std::tie(code); }
};

/// One part of a hero's look, as other players see it.
struct UserSkin {
    bool isCostume = false;
    std::string part;
    std::string skinName;
    FIELDS(Keyed(isCostume, "is_costume"), part, Keyed(skinName, "skin_name"))

    auto Id() const { return std::tie(isCostume, part); }
};

using SkinItem = UserSkin;

struct Skill {
    std::string code;
    bool own = false; ///< Learnt.
    int level = 0;
    int slot1 = 0; ///< Its slot, 1 to 6, in the first preset, or 0.
    int slot2 = 0;
    int slot3 = 0;
    int order = 0; ///< Automatic play tries the lowest first.
    FIELDS(code, own, level, slot1, slot2, slot3, order)

    float skillUseAtk = 0; ///< Attack percent a level, copied from the skill table.
    bool selected = false;

    auto Id() const { return std::tie(code); }
};

struct PetSkill {
    bool use = false; ///< Switched on.
    std::string code;
    int level = 0;
    FIELDS(use, code, level)

    auto Id() const { return std::tie(code); }
};

} // namespace game::DBData
