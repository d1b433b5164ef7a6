#pragma once

#include "game/data/player_data.h"
#include "game/data/tables/gear_tables.h"
#include "game/gear/enhancement.h"

/// An artifact grows on its pieces, of three grades. The last of each category has none, and grows on the powder that
/// dismantled pieces leave. Whoever calls these saves `Upload::Artifact` with the purse.
namespace game::Artifacts {

using Piece = TableData::ArtifactPieceInfo;

constexpr int Grades = 3;
/// The category whose pieces come out of bundles.
constexpr std::string_view Basic = "basic";

inline bool GrowsOnPowder(const TableData::ArtifactInfo& row)
{
    return row.material == "Powder";
}

const Currency& PowderOf(std::string_view category);
/// Grades count from 1.
const Piece* FindPiece(const Tables& tables, const GameData::Artifact& artifact, int grade);
int64_t PiecesOf(const GameData::Artifact& artifact, int grade);

/// An artifact without a row cannot grow either.
bool IsAtMaximum(const Tables& tables, const GameData::Artifact& artifact);
/// For one attempt, with pieces of this grade or else with powder.
bool CanPay(const PlayerData& player, const Tables& tables, const GameData::Artifact& artifact, int grade);
/// Pieces are spent whatever comes of it; powder never fails.
Enhancement Enhance(PlayerData& player, const Tables& tables, GameData::Artifact& artifact, int grade,
                    GameRandom& random);

struct Dismantled {
    const Piece* piece;
    int64_t count;
    double powder;
};

/// Turns all its pieces into powder. There is a line for each grade of which it had any.
std::vector<Dismantled> Dismantle(PlayerData& player, const Tables& tables, GameData::Artifact& artifact);

/// Gives the player a piece for each bundle. Nothing is opened if there are too few, or if a bundle can hold nothing.
std::vector<const Piece*> OpenBundles(PlayerData& player, const Tables& tables, int count, GameRandom& random);

} // namespace game::Artifacts
