#pragma once

#include "programs/week/marks.h"

#include <deque>
#include <set>

namespace week {

/// Watches one player's records across runs, and throws a `std::runtime_error` when they break a promise: no amount is
/// negative, nothing that only rises falls, a kill loses only the last moments, and no reward is paid twice.
class Ledger {
public:
    /// Once a frame, in that player's World. While `areSavesHindered`, nothing new counts as safe.
    void Watch(bool areSavesHindered);
    /// The server was asked for something that it may pay for, whether or not the game ever hears of it.
    void NoteTrade();
    /// The program has ended. After a clean end all that was seen has to come back.
    void NoteEnd(bool wasClean);

private:
    /// The marks at one moment, by name.
    struct Standing {
        std::string day;
        std::array<std::map<std::string, double>, Mark::KindCount> byKind;
    };

    /// What is held of each `MoneyType`.
    using Purse = std::vector<double>;
    /// A hash of all that is claimed.
    using Claims = size_t;

    static Purse PurseOf(const game::PlayerData& player);
    Claims ClaimsOf(const game::PlayerData& player);
    Standing StandingOf(const game::PlayerData& player) const;

    void NoteSecond(bool isSaving);
    static void ExpectNoLess(const Standing& earlier, const Standing& now, std::string_view when);
    void CheckPurseThatCameBack(Claims claims, const Purse& purse) const;
    void CheckRise(Claims claims, const Purse& purse);
    void CheckTickets(const Purse& purse);

    Standing safe;
    Standing latest;
    std::deque<Standing> recent;   ///< One a second, for as long as they need not be saved yet.
    std::set<std::string> letters; ///< All that were ever in the mailbox.
    std::map<Claims, Purse> mostByClaims;
    std::set<Claims> tradedAt;
    Claims lastClaims = 0;
    Purse lastPurse;
    int64_t frames = 0;
    bool isReturning = true;
    bool isTrading = false;
    bool wasInRaid = false;
    bool isRaidUnpaid = false;
};

} // namespace week
