/*
 * Answers questions about the tables that go beyond a plain key lookup: ranges, thresholds,
 * several columns at once, and changes to single rows. Most lookups scan the rows in stored order
 * and take the first match, so the order of the sheet is part of the result. A lookup returns a
 * pointer into the table's own rows, and the skin setup edits replace those rows as a whole, after
 * which earlier pointers no longer hold.
 */
#include "game/data/tables/tables.h"

#include "game/core/parse_number.h"

namespace game::TableData {
namespace {

constexpr std::string_view TierThatOpensSecondRaid = "LL";

// Walks from the last row back, so totalExp has to rise through the table. With totals 0, 100 and
// 250, an exp of 120 passes over 250 and stops at 100. Null means that the table is empty or exp
// lies below all totals.
const LevelExp* HighestReached(const std::vector<LevelExp>& levels, int64_t exp)
{
    for (const LevelExp& level : std::views::reverse(levels))
        if (level.totalExp <= exp)
            return &level;
    return nullptr;
}

} // namespace

const MonsterInfo* MonsterInfoData::GetMonsterInfo(std::string_view decimalCode) const
{
    const std::optional<int> code = ParseNumber<int>(decimalCode);
    return code ? Find(*code) : nullptr;
}

std::vector<const MonsterInfo*> MonsterInfoData::GetMonsterInfo(std::span<const int> codes) const
{
    // The result runs parallel to the codes, with a null for a code that has no row, so callers
    // can match by position but must check each pointer.
    std::vector<const MonsterInfo*> monsters;
    for (const int code : codes)
        monsters.push_back(Find(code));
    return monsters;
}

size_t LevelExpData::GetLevelIndex(int64_t exp) const
{
    const LevelExp* reached = HighestReached(Rows(), exp);
    // A position in the table, not the level number. Zero stands both for the first row and for no
    // row reached.
    return reached ? reached - First() : 0;
}

std::string LevelExpData::GetLevel(int64_t exp) const
{
    const LevelExp* reached = HighestReached(Rows(), exp);
    return reached ? std::to_string(reached->level) : "";
}

int64_t EquipInfoData::GetDismantleAmount(std::string_view code) const
{
    if (const EquipInfo* item = Find(code))
        return item->dismantle;
    LogError("EquipInfoData has no item \"{}\"", code);
    return 0;
}

const ArtifactInfo* ArtifactInfoData2::GetArtifact(std::string_view category, std::string_view artifactType) const
{
    return FindIf([&](const Row& row) { return row.category == category && row.artifactType == artifactType; });
}

const SkinSetup* SkinSetupData::GetSkinSetup(std::string_view name, std::string_view type,
                                             std::string_view division) const
{
    return FindIf([&](const Row& row) { return row.name == name && row.type == type && row.division == division; });
}

void SkinSetupData::SetSkinSetup(std::string_view name, std::string_view type, float x, float y)
{
    Replace(GetSkinSetup(name, type), {std::string(name), std::string(type), "", x, y});
}

void SkinSetupData::SetSkinSetup(std::string_view name, std::string_view type, std::string_view division, float x,
                                 float y)
{
    Replace(GetSkinSetup(name, type, division), {std::string(name), std::string(type), std::string(division), x, y});
}

void SkinSetupData::AddSkinSetup(std::string_view name, std::string_view type, float x, float y)
{
    AddSkinSetup(name, type, "", x, y);
}

void SkinSetupData::AddSkinSetup(std::string_view name, std::string_view type, std::string_view division, float x,
                                 float y)
{
    // Rows are read-only from outside, so a changed copy goes back through SetCollection, which
    // also rebuilds the key index. A second row with the same three names is not refused, but
    // GetSkinSetup keeps finding the earlier one.
    std::vector<Row> setups = Rows();
    setups.push_back({std::string(name), std::string(type), std::string(division), x, y});
    SetCollection(std::move(setups));
}

void SkinSetupData::Replace(const Row* old, Row setup)
{
    if (!old)
        return LogError("SkinSetupData has no row for {}/{}{}", setup.name, setup.type, setup.division);
    std::vector<Row> setups = Rows();
    // The offset has to be taken while the table still holds the rows that old points into, thus
    // before SetCollection.
    setups[old - First()] = std::move(setup);
    SetCollection(std::move(setups));
}

const DrawLevelData* DrawLevel::GetLevelOfDraws(int64_t draws) const
{
    // sumExp is exclusive: with sums 10 and 30, 9 draws are in the first row and 10 in the second.
    // From 30 on no row matches and the last one is used, which is null for an empty table.
    const DrawLevelData* level = FindIf([&](const Row& row) { return draws < row.sumExp; });
    return level ? level : Last();
}

const RaidInfo* RaidInfoData::GetRaidScoreInfo(double score) const
{
    // With tier values 300, 200 and 100, a score of 250 fails the first and takes the second. A
    // sheet sorted the other way would give the lowest tier to nearly everyone.
    const RaidInfo* tier = FindIf([&](const Row& row) { return row.tierValue <= score; });
    return tier ? tier : Last();
}

bool RaidInfoData::GetJoinCheckRaid2Score(double score) const
{
    // If the sheet lacks this tier, no score opens the raid.
    const RaidInfo* tier = Find(TierThatOpensSecondRaid);
    return tier && tier->tierValue <= score;
}

const RaidRankingDropInfo* RaidRankingDropInfoData::GetBand(int64_t rank) const
{
    // Both ends count, and a rank outside all bands gives null.
    return FindIf([&](const Row& row) { return row.rankValueMin <= rank && rank <= row.rankValueMax; });
}

} // namespace game::TableData
