#pragma once

#include "game/data/player_data.h"

#include <functional>

namespace game {

/// What a save can carry besides the purse. Each always goes whole.
// clang-format off
enum class Upload {
    Weapon, Hat, Armor, Orora, Costume, Artifact, Ring, Skin, RaidSkin, Skill, PetSkill,
    Status, Book, Connect, Job, JobStack, Ability, Opening, SystemOpening, Inhibitor,
    Quest, QuestToday, EventQuest, DayPass, SeasonPass, EventPass, Attend, Tutorial, Dungeon, DailyDungeon, Config,
};
// clang-format on

/// Its name in a save's form, and in the server's `UserInfo`.
std::string_view FormKey(Upload upload);

/// As MessagePack, ready for the codec. None while it is not loaded, because sending that would wipe the server's.
std::optional<std::string> PackUpload(const PlayerData& player, Upload upload);

/// Every amount as a whole number in digits, each passed through `encipher`.
DBData::GoodsData ToGoodsData(const GameData::Goods& goods,
                              const std::function<std::string(std::string_view)>& encipher);

} // namespace game
