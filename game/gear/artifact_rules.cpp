/*
 * Holds the rules by which artifacts are enhanced, dismantled and drawn from bundles. The
 * functions work on the player, tables and random source they are given, and change the records in
 * place without saving or showing anything. Each action tests what it needs before it takes
 * anything, so a refused call leaves the player as before.
 */
#include "game/gear/artifact_rules.h"

#include "game/core/weighted_draw.h"
#include "game/data/artifact_pieces.h"
#include "game/data/reward_grant.h"
#include "game/data/tables/tables.h"

namespace game::Artifacts {
namespace {

using GameData::Artifact;

/// A roll beyond the weights of what bundles hold repeats an earlier piece, and the first of all is rolled again.
std::vector<const Piece*> Draw(const Tables& tables, int count, GameRandom& random)
{
    const std::vector<const Piece*> candidates = tables.artifactPieceInfoData2.Where(&Piece::category, Basic);
    if (candidates.empty())
        return {};
    const auto rollUpTo = [&](float most) {
        return PickWeighted(candidates, &Piece::rateValue, random.Range(0.f, most), RunningSum::Reaches,
                            HighestFirst(&Piece::artifactGrade));
    };

    // This total covers the pieces of all categories, while only basic ones can be hit. If those
    // make up 80 of 100, about one roll in five finds nothing.
    const float total = TotalWeight<float>(tables.artifactPieceInfoData2, &Piece::rateValue);
    std::vector<const Piece*> drawn;
    while (std::ssize(drawn) < count) {
        const Piece* piece = rollUpTo(total);
        // There is no earlier piece to repeat yet, so this roll stays within the basic weights.
        if (!piece && drawn.empty())
            piece = rollUpTo(TotalWeight<float>(candidates, &Piece::rateValue));
        else if (!piece)
            piece = drawn[random.Range(0, static_cast<int>(drawn.size()))];
        // A roll that still finds nothing is simply tried again, so the loop ends with exactly
        // `count` pieces.
        if (piece)
            drawn.push_back(piece);
    }
    return drawn;
}

} // namespace

// There are two powders: one for the basic category, and one that all other categories share.
const Currency& PowderOf(std::string_view category)
{
    return *Currency::Of(category == Basic ? MoneyType::Artifact2Coin : MoneyType::Artifact3Coin);
}

const Piece* FindPiece(const Tables& tables, const Artifact& artifact, int grade)
{
    return tables.artifactPieceInfoData2.FindIf(
        [&](const Piece& piece) { return piece.index == artifact.index && piece.artifactGrade == grade; });
}

int64_t PiecesOf(const Artifact& artifact, int grade)
{
    return artifact.*ArtifactPieces.at(grade - 1);
}

bool IsAtMaximum(const Tables& tables, const Artifact& artifact)
{
    const TableData::ArtifactInfo* row = tables.artifactInfoData2.Find(artifact.index);
    return !row || artifact.level >= row->maxLevel;
}

bool CanPay(const PlayerData& player, const Tables& tables, const Artifact& artifact, int grade)
{
    const TableData::ArtifactInfo* row = tables.artifactInfoData2.Find(artifact.index);
    // Powder has no grades, so the one passed in is ignored.
    if (row && GrowsOnPowder(*row))
        return PowderOf(row->category).Held(player.goods) >= row->cost;
    return row && FindPiece(tables, artifact, grade) && PiecesOf(artifact, grade) >= row->cost;
}

Enhancement Enhance(PlayerData& player, const Tables& tables, Artifact& artifact, int grade, GameRandom& random)
{
    if (IsAtMaximum(tables, artifact))
        return Enhancement::AtMaximum;
    if (!CanPay(player, tables, artifact, grade))
        return Enhancement::Lacking;

    // The row exists, because an artifact without one has already returned as being at its
    // maximum.
    const TableData::ArtifactInfo& row = *tables.artifactInfoData2.Find(artifact.index);
    if (GrowsOnPowder(row)) {
        PowderOf(row.category).Add(player.goods, -int64_t{row.cost});
    } else {
        // Paid before the roll, so a failure costs as much as a success: with 12 held and a cost
        // of 5, 7 remain either way.
        artifact.*ArtifactPieces.at(grade - 1) -= row.cost;
        if (!Succeeds(FindPiece(tables, artifact, grade)->successRate, random))
            return Enhancement::Failed;
    }
    ++artifact.level;
    return Enhancement::Raised;
}

std::vector<Dismantled> Dismantle(PlayerData& player, const Tables& tables, Artifact& artifact)
{
    std::vector<Dismantled> lines;
    for (int grade = 1; grade <= Grades; ++grade) {
        const Piece* piece = FindPiece(tables, artifact, grade);
        int64_t& held = artifact.*ArtifactPieces[grade - 1];
        if (!piece || held < 1)
            continue;
        // Count and powder are taken down before the stock is emptied below. 12 pieces worth 1.5
        // each give 18 powder.
        lines.push_back({piece, held, static_cast<double>(held) * piece->dismantle});
        PowderOf(piece->category).Add(player.goods, lines.back().powder);
        held = 0;
    }
    return lines;
}

std::vector<const Piece*> OpenBundles(PlayerData& player, const Tables& tables, int count, GameRandom& random)
{
    if (player.goods.artifactCoin < count)
        return {};
    const std::vector<const Piece*> drawn = Draw(tables, count, random);
    // Pays for what was drawn and not for what was asked, so an empty draw costs nothing.
    player.goods.artifactCoin -= std::ssize(drawn);

    GoodsReceipt receipt;
    for (const Piece* piece : drawn)
        GameUtil::ReceiveGoodsItem(player, tables, GameUtil::RewardLine("artifact", piece->artifactCode, 1), receipt);
    return drawn;
}

} // namespace game::Artifacts
