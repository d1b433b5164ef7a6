#pragma once

#include "game/data/owned_list.h"
#include "game/data/wire/account.h"
#include "game/data/wire/growth.h"
#include "game/data/wire/items.h"
#include "game/data/wire/progress.h"
#include "game/data/wire/shop.h"

/// The player's records as the game works with them. Most are the very records that travel.
namespace game::GameData {

using DBData::AbilityStatus, DBData::Book, DBData::Connect, DBData::JobStack, DBData::JobStatus, DBData::Opening,
    DBData::Status, DBData::SystemOpening;
using DBData::Armor, DBData::Artifact, DBData::Costume, DBData::Gear, DBData::Hat, DBData::Orora, DBData::PetSkill,
    DBData::Ring, DBData::Skill, DBData::UserSkin, DBData::Weapon;
using DBData::DailyResetDungeon, DBData::PassGoals, DBData::PassState, DBData::Quest;
using DBData::Goods, DBData::GoodsItem, DBData::Post;

/// Who the player is and how far they have come. Its flags are the server's letters: ask `GameUtil::IsTrue`.
struct Account {
    std::string nick;
    int level = 0; ///< Nothing goes by it.
    int64_t stage = 0;
    int64_t maxStage = 0;
    double maxRaid = 0; ///< The best score against the mutation boss.
    int draw = 0;       ///< Equipment draws made.
    int drawOrora = 0;
    std::string adBlock; ///< Free of advertisements.
    std::string chatBlock;
    std::string petOpen;
    std::string isTester;
    int jobPage = 0;
    int64_t maxDefense = 0;
    std::string defenseTime; ///< When `maxDefense` was reached.

    /// Throws a `DataError` when another number that travels as a text is no 32-bit integer.
    static Account From(const DBData::Account& wire);
};

/// The ability cores, with the slots of all pages.
struct AbilityStatusData {
    int step = 0;
    int exp = 0;
    OwnedList<AbilityStatus> data;

    void Load(const DBData::AbilityStatusData& wire);
    DBData::AbilityStatusData ToWire() const { return {step, exp, data.ToVector()}; }
};

/// What an item's slot tells while it is pressed.
struct ToolTip {
    std::string name;
    std::string type;
    std::string grade;
    std::string count;
};

/// How an online raid ended.
struct MultiRaidClearInfo {
    std::string id; ///< The room's name.
    std::string mode;
    int level = 0;
    int rank = 0;      ///< The player's place by contribution, from 1.
    int clearTime = 0; ///< Seconds.
    double totalDamage = 0;
    int waveClearCount = 0;
    int clearMember = 0;
    std::string nickNameList; ///< By rank, each followed by a comma.
    std::string startNickNameList;
    FIELDS(id, mode, level, rank, clearTime, totalDamage, waveClearCount, clearMember, nickNameList, startNickNameList)
};

} // namespace game::GameData
