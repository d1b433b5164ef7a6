#pragma once

#include "game/data/player_data.h"

namespace game {

// clang-format off
/// What a save can carry besides the purse. Each always goes whole.
enum class Upload {
    Weapon, Hat, Armor, Orora, Costume, Artifact, Ring, Skin, RaidSkin, Skill, PetSkill,
    Status, Book, Connect, Job, JobStack, Ability, Opening, SystemOpening, Inhibitor,
    Quest, QuestToday, EventQuest, DayPass, SeasonPass, EventPass, Attend, Tutorial, Dungeon, DailyDungeon, Config,
};
// clang-format on

/// Its name in a save's form, and in the server's `UserInfo`.
std::string_view FormKey(Upload upload);
/// Those of all lists.
std::span<const std::string_view> FormKeys();

/// As MessagePack, ready for `Cipher::EncryptPacked`. None while it is not loaded, because sending that would wipe the
/// server's.
std::optional<std::string> PackUpload(const PlayerData& player, Upload upload);

} // namespace game
