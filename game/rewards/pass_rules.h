#pragma once

#include "game/core/event_bus.h"
#include "game/rewards/claim.h"

namespace game {

enum class PassSide { Free, Paid };

/// Everything in which the three passes differ. Texts are source texts.
struct PassTrack {
    std::string_view key;
    OwnedList<GameData::PassState> PlayerData::* steps;
    Upload upload;
    List changed; ///< Redraws its list and refreshes its red dot.
    std::string_view redDot;
    MenuLock freeLock;
    MenuLock paidLock;
    std::optional<MenuLock> endLock; ///< The server has ended the whole pass.
    std::string_view ended;
    std::string_view belowGoal;
    std::string_view notBought; ///< Empty where a video opens the paid side.
    std::string_view progressLine;
    std::string_view description;
    std::string_view goalTitle;
    std::string_view coverCaption;

    MenuLock LockOf(PassSide side) const { return side == PassSide::Free ? freeLock : paidLock; }
};

/// The day's, the season's and the event's.
extern const std::array<PassTrack, 3> PassTracks;

/// One of the two rewards of a step.
struct PassReward {
    const PassTrack& track;
    int index = 0;
    PassSide side = PassSide::Free;

    /// `Covered` wants the pass bought or a video watched, whether the step is reached or not.
    enum class State { Claimed, Covered, BelowGoal, Claimable };

    State StateFor(const PlayerData& player, const Tables& tables) const;
    bool IsReached(const PlayerData& player, const Tables& tables) const;
    /// Only a watched video stands between the player and it.
    bool WaitsForVideo(const PlayerData& player, const Tables& tables) const;
    /// None without a table row.
    std::optional<GameData::GoodsItem> Goods(const Tables& tables) const;

    Claim ClaimIfDue(PlayerData& player, const Tables& tables) const;
    /// Asks only that it is not claimed yet: the video has earned it, even if the day has turned meanwhile.
    Claim ClaimAsEarned(PlayerData& player, const Tables& tables) const;
};

/// Every reward that is due, but for the sides that the server has shut. It may be none.
Claim ClaimWholePass(PlayerData& player, const Tables& tables, const PassTrack& track);

} // namespace game
