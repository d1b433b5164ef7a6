#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>

namespace week {

/// Watches one player's records across runs, and throws a `std::runtime_error` when they break a promise: no amount is
/// negative, a kill loses only the last moments, and no reward is in the purse whose claim was forgotten.
class Ledger {
public:
    /// Once a frame, in that player's World. While `areSavesHindered`, nothing new counts as safe.
    void Watch(bool areSavesHindered);
    /// The program has ended. After a clean end all that was seen has to come back.
    void NoteEnd(bool wasClean);

private:
    /// What only ever rises, by name.
    using Standing = std::map<std::string, double>;

    static Standing CurrentStanding();
    void CheckWhatCameBack(const Standing& standing) const;

    Standing safe;
    std::deque<Standing> recent; ///< One a second.
    std::map<double, double> mostDiamondsByClaims;
    int64_t frames = 0;
    bool isReturning = false;
};

} // namespace week
