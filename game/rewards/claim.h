#pragma once

#include "game/server/change.h"

// The one way in which every reward screen pays. A rule marks the records and names the goods; granting them and
// queueing the save happen in the same step, so nothing that comes later can part the mark from the goods.

namespace game {

/// What a rule has marked as claimed. One that is refused has changed nothing.
struct Claim {
    std::vector<GameData::GoodsItem> goods;
    Change marked;
    std::string_view refusal; ///< The source text that tells the player why; empty if it is due.

    static Claim Refused(std::string_view refusal) { return {.refusal = refusal}; }
};

constexpr std::string_view AlreadyClaimed = "이미 획득했습니다.";
constexpr std::string_view NothingToClaim = "업무 보상이 불가능한 상태입니다.";

/// Grants the goods, saves them with the marks and sees to the red dots; or tells the player the refusal.
/// There is a save unless it was refused.
std::optional<Saving> Pay(const Claim& claim);

/// Runs the rule and pays, unless another claim is under way, and says whether it has paid. Further claims wait until
/// the server has answered, or for a second at most. `congratulation` is a toast for when the server has it.
bool Settle(const std::function<Claim(PlayerData&, const Tables&)>& rule, std::string_view congratulation = "");

} // namespace game
