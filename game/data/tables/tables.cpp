/*
 * Reads the game's tables from CSV files into the members of Tables. Bindings pairs a file name
 * with an instance of Fill, which reads the rows, checks them, fills gaps where asked and hands
 * them to the table, either at once or as a reader to be run on first use. Problems with the data
 * travel as DataError; Load turns them into a log line and false. Large sheets for tables that
 * support pages are checked page by page and read again later when needed.
 */
#include "game/data/tables/tables.h"

#include "engine/asset/pack.h"
#include "engine/record/csv.h"

namespace game {
namespace {

constexpr size_t BytesPerPage = 32 << 10;
// A wider gap is left as it is, so one mistyped level cannot produce a flood of copied rows.
constexpr int WidestGap = 1000;

/// Without any rows in one of these there would be no game.
constexpr std::string_view NeededTables[] = {"CommonData", "MonsterInfoData", "StageInfoData"};

/// What servers of the first version don't have. Every table that is added from now on belongs here.
constexpr std::string_view LaterTables[] = {"LevelExpData", "SkinSetupData"};

/// The list of a row that makes no sense without it.
template <class Row>
constexpr std::vector<int> Row::* NeededList = nullptr;
template <>
constexpr auto NeededList<TableData::StageInfo> = &TableData::StageInfo::monsterCode;
template <>
constexpr auto NeededList<TableData::MutationBossPattern> = &TableData::MutationBossPattern::skillList;
template <>
constexpr auto NeededList<TableData::RaidLevel> = &TableData::RaidLevel::patterns;
template <>
constexpr auto NeededList<TableData::MultiRaidInfo> = &TableData::MultiRaidInfo::waveList;
template <>
constexpr auto NeededList<TableData::MultiRaidWaveInfo> = &TableData::MultiRaidWaveInfo::monList;

template <class Row>
std::vector<Row> ReadRows(std::string_view name, const TableFiles& files)
{
    const std::string file = fmt::format("{}.csv", name);
    const std::optional<std::string_view> bytes = files(file);
    // Only a missing file is excused here. A later table whose file exists but is broken still
    // fails in ReadCsv.
    if (!bytes && std::ranges::count(LaterTables, name))
        return {};
    if (!bytes)
        throw DataError("{}: there is no such table", file);
    std::vector<Row> rows = ReadCsv<Row>(*bytes, file);
    if (rows.empty() && std::ranges::count(NeededTables, name))
        throw DataError("{}: there are no rows in it", file);
    // Row types without a NeededList keep the null default, and the check is not compiled for
    // them. The row number in the message counts from 1, without the heading.
    if constexpr (NeededList<Row> != nullptr)
        for (size_t at = 0; at < rows.size(); ++at)
            if ((rows[at].*NeededList<Row>).empty())
                throw DataError("{}: the list of row {} is empty", file, at + 1);
    return rows;
}

/// A player who stands on a level that the table lacks, or comes to it, would get no further: it is like the one below.
template <class Row, auto... Keys>
void FillGaps(std::vector<Row>& rows, const Table<Row, Keys...>&, std::string_view name)
{
    // The last key is the one that counts; those before it only group the rows.
    constexpr auto level = std::get<sizeof...(Keys) - 1>(std::tuple(Keys...));
    std::vector<Row> filled;
    filled.reserve(rows.size());
    for (Row& row : rows) {
        // Level 3 followed by 6 gives 2 missing rows. A repeated level gives -1 and a step back
        // less still, so neither is filled.
        const int64_t missing = filled.empty() ? 0 : int64_t{row.*level} - filled.back().*level - 1;
        const auto isLikeLast = [&](auto key) { return filled.back().*key == row.*key; };
        // As a positive gap means that the last key differs, a count of one less than all keys
        // means that the others agree. With a single key that count is 0. A new group is therefore
        // never filled up from the end of the one before.
        if (missing > 0 && missing <= WidestGap && (int{isLikeLast(Keys)} + ...) == sizeof...(Keys) - 1) {
            LogWarning("{}: {} rows are missing before {}", name, missing, row.*level);
            // Each round copies the newest row and raises its level by one, so between 3 and 6
            // come 4 and 5 with the other values of 3.
            while (filled.back().*level + 1 < row.*level)
                ++(filled.emplace_back(Row(filled.back())).*level);
        }
        filled.push_back(std::move(row));
    }
    rows = std::move(filled);
}

/// Reads every page once to see that it is sound, and keeps none of the rows. False if the sheet cannot be taken so.
template <class Row, auto key>
bool SetPages(LongTable<Row, key>& table, std::string_view name, const TableFiles& files, auto readAll)
try {
    const std::string file = fmt::format("{}.csv", name);
    const auto source = std::make_shared<const TableFiles>(files); // The sheet's bytes last as long as this.
    // A missing file becomes an empty sheet and returns false below, which leaves the decision
    // about it to ReadRows.
    const std::string_view sheet = (*source)(file).value_or("");
    // Gives the start of the next line. Without a further newline, find returns npos and the
    // result is the end of the sheet, so a last line without a line break is still included.
    const auto lineAfter = [&](size_t at) { return std::min(sheet.find('\n', at), sheet.size() - 1) + 1; };
    if (sheet.size() <= BytesPerPage)
        return false;

    std::map<int64_t, Table<Row, key>> pages;
    std::optional<int64_t> lastKey;
    const std::string_view heading = sheet.substr(0, lineAfter(0));
    for (size_t at = heading.size(); at < sheet.size();) {
        // A page runs on to the end of the line that its 32 KiB limit falls in, so no row is cut
        // in two.
        const std::string_view lines = sheet.substr(at, lineAfter(at + BytesPerPage) - at);
        at += lines.size();
        // The heading goes in front of the page's lines so that ReadCsv gets the columns. heading
        // and lines are only views, which is why the closure also holds source.
        const auto read = [heading, lines, file, source] {
            return ReadCsv<Row>(std::string(heading).append(lines), file);
        };
        const std::vector<Row> rows = read();
        // lastKey lives outside the page loop, so keys must rise by exactly one across page
        // borders too. After 7 and 8, a 10 finds 8 where 9 is needed, and paging is given up. The
        // first row has no predecessor and passes.
        for (const Row& row : rows)
            if (std::exchange(lastKey, row.*key).value_or(int64_t{row.*key} - 1) != int64_t{row.*key} - 1)
                return false;
        // A page is filed under its first key. Since keys have no gaps, the page with the greatest
        // first key not above a wanted key is the only one that can hold it.
        if (!rows.empty())
            pages[rows.front().*key].SetCollectionOnFirstUse(read);
    }
    // The table is touched only once all pages have passed, so a return of false leaves it
    // unchanged for the ordinary reading.
    table.SetPages(std::move(pages), readAll);
    return true;
} catch (const DataError&) {
    return false; // Reading it whole names the right line.
}

enum class When { Now, OnFirstUse };
enum class Levels { None, CountOn }; ///< Whether the last key counts on by one, for each value of those before it.

// Member and Levels are template arguments so that all instances share one signature and fit into
// Binding as plain function pointers.
template <auto member, Levels levels = Levels::None>
void Fill(Tables& tables, std::string_view name, const TableFiles& files, When when)
{
    auto& table = tables.*member;
    using Table = std::remove_reference_t<decltype(table)>;
    using Row = Table::Row;
    // Holds its own copy of files but only a view of name, and may run long after Fill has
    // returned, so name must refer to lasting text.
    const auto read = [name, files] {
        std::vector<Row> rows = ReadRows<Row>(name, files);
        // The empty Table is passed only so that FillGaps can deduce the keys.
        if constexpr (levels == Levels::CountOn)
            FillGaps(rows, Table(), name);
        return rows;
    };
    // Paging reads the whole sheet for its check, so it is not tried when reading is to wait for
    // first use.
    if constexpr (requires { &Table::SetPages; })
        if (when == When::Now && SetPages(table, name, files, read))
            return;
    // read finishes before the table is changed, so an exception from it leaves the old rows in
    // place.
    if (when == When::Now)
        table.SetCollection(read());
    else
        table.SetCollectionOnFirstUse(read);
}

struct Binding {
    std::string_view name;
    void (*fill)(Tables&, std::string_view name, const TableFiles&, When);
};

// The order here is the order of LoadAll and Names. The text is the file name without its ending
// and may differ from the member, as with SupplyInfoData and supplyData. CountOn belongs only
// where the last key is a number that rises by one.
constexpr Binding Bindings[] = {
    {"LevelExpData", Fill<&Tables::levelExpData>},
    {"MonsterInfoData", Fill<&Tables::monsterInfoData>},
    {"StageInfoData", Fill<&Tables::stageInfoData, Levels::CountOn>},
    {"SkillInfoData", Fill<&Tables::skillInfoData>},
    {"MapInfoData", Fill<&Tables::mapInfoData>},
    {"SkinSetupData", Fill<&Tables::skinSetupData>},
    {"StatsData", Fill<&Tables::statsData, Levels::CountOn>},
    {"EquipInfoData", Fill<&Tables::equipInfoData>},
    {"WeaponInfoData", Fill<&Tables::weaponInfoData, Levels::CountOn>},
    {"ArmorInfoData", Fill<&Tables::armorInfoData, Levels::CountOn>},
    {"HatInfoData", Fill<&Tables::hatInfoData, Levels::CountOn>},
    {"CommonData", Fill<&Tables::commonData>},
    {"DrawLevel", Fill<&Tables::drawLevel>},
    {"StoreInfoData", Fill<&Tables::storeInfoData>},
    {"SkillCostInfoData", Fill<&Tables::skillCostInfoData, Levels::CountOn>},
    {"QuestData", Fill<&Tables::questData>},
    {"EventQuestData", Fill<&Tables::eventQuestData>},
    {"PassInfoData", Fill<&Tables::passInfoData>},
    {"ConnectData", Fill<&Tables::connectData, Levels::CountOn>},
    {"ExOpenInfoData", Fill<&Tables::exOpenInfoData>},
    {"DungeonBuildingData", Fill<&Tables::dungeonBuildingData, Levels::CountOn>},
    {"SupplyInfoData", Fill<&Tables::supplyData, Levels::CountOn>},
    {"DefenseInfo", Fill<&Tables::defenseInfo, Levels::CountOn>},
    {"MutationBossInfoData", Fill<&Tables::mutationBossInfoData>},
    {"MutationBossPatternData", Fill<&Tables::mutationBossPatternData>},
    {"RaidInfoData", Fill<&Tables::raidInfoData>},
    {"RaidInfo2Data", Fill<&Tables::raidInfo2Data>},
    {"RaidLevelData", Fill<&Tables::raidLevelData>},
    {"RaidHpStepColorData", Fill<&Tables::raidHpStepColorData>},
    {"PassiveSkillInfoData", Fill<&Tables::passiveSkillInfo>},
    {"GachaLevelInfoData", Fill<&Tables::gachaLevelData>},
    {"BuffData", Fill<&Tables::buffInfoData>},
    {"RaidRankingDropInfoData", Fill<&Tables::raidRankingDropInfoData>},
    {"TutorialData", Fill<&Tables::tutorialData>},
    {"CostumeDataInfo", Fill<&Tables::costumeData>},
    {"SystemOpenInfoData", Fill<&Tables::systemOpenInfoData>},
    {"InhibitorInfoData", Fill<&Tables::inhibitorInfos, Levels::CountOn>},
    {"DungeonMimicData", Fill<&Tables::dungeonMimics>},
    {"PetInfoData", Fill<&Tables::petInfoData, Levels::CountOn>},
    {"PetSkillInfoData", Fill<&Tables::petSkillInfoData>},
    {"OroraInfoData", Fill<&Tables::ororaInfoData, Levels::CountOn>},
    {"DailyDungeonInfo", Fill<&Tables::dailyDungeonInfo, Levels::CountOn>},
    {"DailyDungeonMonsterInfoData", Fill<&Tables::dailyDungeonMonsterInfoData>},
    {"AttendanceInfoData", Fill<&Tables::attendanceInfoData, Levels::CountOn>},
    {"ArtifactInfoData2", Fill<&Tables::artifactInfoData2>},
    {"ArtifactPieceInfoData2", Fill<&Tables::artifactPieceInfoData2>},
    {"InfiniteDefenseInfoData", Fill<&Tables::infiniteDefenseInfoData>},
    {"DungeonPrisonInfoData", Fill<&Tables::dungeonPrisonInfoData, Levels::CountOn>},
    {"ManufactureInfoData", Fill<&Tables::manufactureInfoData>},
    {"ManufactureRateInfoData", Fill<&Tables::manufactureRateInfoData>},
    {"MultiRaidInfoData", Fill<&Tables::multiRaidInfoData>},
    {"MultiRaidMonInfoData", Fill<&Tables::multiRaidMonInfoData>},
    {"MultiRaidWaveInfoData", Fill<&Tables::multiRaidWaveInfoData>},
    {"RouletteInfoData", Fill<&Tables::rouletteInfoData>},
    {"MultiRaidrewardInfoData", Fill<&Tables::multiRaidrewardInfoData>},
    {"DiceEventInfoData", Fill<&Tables::diceEventInfoData>},
    {"RingInfoData", Fill<&Tables::ringInfoData>},
    {"RinglevelInfoData", Fill<&Tables::ringLevelInfoData, Levels::CountOn>},
    {"RingSubInfoData", Fill<&Tables::ringSubInfoData, Levels::CountOn>},
};

} // namespace

TableFiles TableFilesIn(const std::filesystem::path& packs)
{
    // Copies of the returned function share one Pack, which lives until the last copy is gone.
    return [pack = std::make_shared<const Pack>(packs / "table.tar")](const std::string& file) {
        const auto found = pack->files.find(file);
        return found == pack->files.end() ? std::nullopt : std::optional(found->second);
    };
}

const std::vector<std::string_view>& Tables::Names()
{
    static const std::vector<std::string_view> names = [] {
        std::vector<std::string_view> all;
        for (const Binding& binding : Bindings)
            all.push_back(binding.name);
        return all;
    }();
    return names;
}

bool Tables::Load(std::string_view name, const TableFiles& files)
{
    try {
        const Binding* binding = std::ranges::find(Bindings, name, &Binding::name);
        if (binding == std::end(Bindings))
            throw DataError("{}: the game has no table of this name", name);
        // Passes the name stored in Bindings, not the caller's, because the reader made in Fill
        // keeps a view of it.
        binding->fill(*this, binding->name, files, When::Now);
        return true;
    } catch (const DataError& error) {
        LogError("{}", error.what());
        return false;
    }
}

bool Tables::LoadAll(const TableFiles& files)
{
    bool loadedAll = true;
    // The &= does not short-circuit, so one failed table does not keep the later ones from
    // loading.
    for (const Binding& binding : Bindings)
        loadedAll &= Load(binding.name, files);
    return loadedAll;
}

void Tables::LoadOnFirstUse(const TableFiles& files)
{
    // Nothing is caught here as it is in Load. In a Table, a missing or broken file throws its
    // DataError out of the first lookup, and as the reader then stays set, the next lookup tries
    // again.
    for (const Binding& binding : Bindings)
        binding.fill(*this, binding.name, files, When::OnFirstUse);
}

} // namespace game
