#pragma once

#include "game/data/uploads.h"

#include <set>

namespace game {

struct Tables;

/// What a list of reward lines has changed: what to save, and which red dots to look at.
struct GoodsReceipt {
    std::set<std::string_view> currencies; ///< By their codes.
    std::set<Upload> lists;                ///< In the order in which a save carries them.
    std::set<Upload> listsWithNewGear;     ///< Those that got an item which the player never had before.
    bool equipAdded = false;

    bool GoodsChanged() const { return !currencies.empty(); }
};

namespace GameUtil {

/// Gives the player one line of a reward. A line that makes no sense changes no record.
void ReceiveGoodsItem(PlayerData& player, const Tables& tables, const GameData::GoodsItem& line, GoodsReceipt& receipt);
GoodsReceipt ReceiveGoodsItems(PlayerData& player, const Tables& tables, std::span<const GameData::GoodsItem> lines);

/// Whether `ReceiveGoodsItem` makes anything of the line.
bool CanReceive(const Tables& tables, const GameData::GoodsItem& line);
/// Whether the line is not meant to give anything: it is empty, or names a pet, which is never given.
bool GivesNothing(const GameData::GoodsItem& line);
/// Whether it names what only a later version of the game can have. That never mends a count that cannot be read.
bool IsUnknown(const Tables& tables, const GameData::GoodsItem& line);

/// A reward of the tables as a line.
GameData::GoodsItem RewardLine(std::string_view type, std::string_view code, double count);

/// Takes currencies and gear away, as far as the player still has them: materials, or what the server has refused.
GoodsReceipt TakeBackGoodsItems(PlayerData& player, std::span<const GameData::GoodsItem> lines);

} // namespace GameUtil
} // namespace game
