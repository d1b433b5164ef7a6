#pragma once

#include "game/core/rand_util.h"
#include "game/data/gear_kinds.h"
#include "game/data/player_data.h"
#include "game/data/tables/tables.h"

/// Plays the tables on paper: the real records and stat engine, but averages in place of fights.
namespace game::pace {

/// Weapons, armor and hats.
constexpr auto Equipment = std::span(GearKinds).first<3>();

/// Never pays, never watches an advertisement, and grows only by gold stats, equipment, skills, potentials and the
/// book. Whoever also uses the other systems is faster.
struct ModelPlayer : PlayerData {
    /// A new account.
    ModelPlayer(const Tables& tables, uint64_t seed);

    /// A whole number whose mean is `expected`.
    int Sample(double expected) { return static_cast<int>(expected + random.Range(0.0, 1.0)); }

    void Receive(std::string_view type, std::string_view code, double count);
    void ReceiveItem(const GearKind& kind, int number, int count);

    /// Counts towards the repeatable quest of that type and key, and claims what is due.
    void CountQuest(std::string_view key, std::string_view type, int points = 1);

    const Tables& tables;
    GameRandom random;
};

} // namespace game::pace
