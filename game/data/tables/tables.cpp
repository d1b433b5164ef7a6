#include "game/data/tables/tables.h"

#include "engine/asset/pack.h"
#include "engine/record/csv.h"

namespace game {
namespace {

constexpr size_t BytesPerPage = 32 << 10;

/// The list of a row that makes no sense without it.
template <class Row>
constexpr std::vector<int> Row::* NeededList = nullptr;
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
    if (!bytes)
        throw DataError("{}: there is no such table", file);
    std::vector<Row> rows = ReadCsv<Row>(*bytes, file);
    if constexpr (NeededList<Row> != nullptr)
        for (size_t at = 0; at < rows.size(); ++at)
            if ((rows[at].*NeededList<Row>).empty())
                throw DataError("{}: the list of row {} is empty", file, at + 1);
    return rows;
}

/// Reads every page once to see that it is sound, and keeps none of the rows. False if the sheet cannot be taken so.
template <class Row, auto key>
bool SetPages(LongTable<Row, key>& table, std::string_view name, const TableFiles& files)
try {
    const std::string file = fmt::format("{}.csv", name);
    const auto source = std::make_shared<const TableFiles>(files); // The sheet's bytes last as long as this.
    const std::string_view sheet = (*source)(file).value_or("");
    const auto lineAfter = [&](size_t at) { return std::min(sheet.find('\n', at), sheet.size() - 1) + 1; };
    if (sheet.size() <= BytesPerPage)
        return false;

    std::map<int64_t, Table<Row, key>> pages;
    int64_t lastKey = INT64_MIN;
    const std::string_view heading = sheet.substr(0, lineAfter(0));
    for (size_t at = heading.size(); at < sheet.size();) {
        const std::string_view lines = sheet.substr(at, lineAfter(at + BytesPerPage) - at);
        at += lines.size();
        const auto read = [heading, lines, file, source] {
            return ReadCsv<Row>(std::string(heading).append(lines), file);
        };
        const std::vector<Row> rows = read();
        for (const Row& row : rows)
            if (std::exchange(lastKey, row.*key) >= row.*key)
                return false;
        if (!rows.empty())
            pages[rows.front().*key].SetCollectionOnFirstUse(read);
    }
    table.SetPages(std::move(pages), [name, files] { return ReadRows<Row>(name, files); });
    return true;
} catch (const DataError&) {
    return false; // Reading it whole names the right line.
}

enum class When { Now, OnFirstUse };

template <auto member>
void Fill(Tables& tables, std::string_view name, const TableFiles& files, When when)
{
    auto& table = tables.*member;
    using Row = std::remove_reference_t<decltype(table)>::Row;
    if constexpr (requires { SetPages(table, name, files); })
        if (when == When::Now && SetPages(table, name, files))
            return;
    if (when == When::Now)
        table.SetCollection(ReadRows<Row>(name, files));
    else
        table.SetCollectionOnFirstUse([name, files] { return ReadRows<Row>(name, files); });
}

struct Binding {
    std::string_view name;
    void (*fill)(Tables&, std::string_view name, const TableFiles&, When);
};

constexpr Binding Bindings[] = {
    {"MonsterInfoData", Fill<&Tables::monsterInfoData>},
    {"StageInfoData", Fill<&Tables::stageInfoData>},
    {"SkillInfoData", Fill<&Tables::skillInfoData>},
    {"MapInfoData", Fill<&Tables::mapInfoData>},
    {"StatsData", Fill<&Tables::statsData>},
    {"EquipInfoData", Fill<&Tables::equipInfoData>},
    {"WeaponInfoData", Fill<&Tables::weaponInfoData>},
    {"ArmorInfoData", Fill<&Tables::armorInfoData>},
    {"HatInfoData", Fill<&Tables::hatInfoData>},
    {"CommonData", Fill<&Tables::commonData>},
    {"DrawLevel", Fill<&Tables::drawLevel>},
    {"StoreInfoData", Fill<&Tables::storeInfoData>},
    {"SkillCostInfoData", Fill<&Tables::skillCostInfoData>},
    {"QuestData", Fill<&Tables::questData>},
    {"EventQuestData", Fill<&Tables::eventQuestData>},
    {"PassInfoData", Fill<&Tables::passInfoData>},
    {"ConnectData", Fill<&Tables::connectData>},
    {"ExOpenInfoData", Fill<&Tables::exOpenInfoData>},
    {"DungeonBuildingData", Fill<&Tables::dungeonBuildingData>},
    {"SupplyInfoData", Fill<&Tables::supplyData>},
    {"DefenseInfo", Fill<&Tables::defenseInfo>},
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
    {"InhibitorInfoData", Fill<&Tables::inhibitorInfos>},
    {"DungeonMimicData", Fill<&Tables::dungeonMimics>},
    {"PetInfoData", Fill<&Tables::petInfoData>},
    {"PetSkillInfoData", Fill<&Tables::petSkillInfoData>},
    {"OroraInfoData", Fill<&Tables::ororaInfoData>},
    {"DailyDungeonInfo", Fill<&Tables::dailyDungeonInfo>},
    {"DailyDungeonMonsterInfoData", Fill<&Tables::dailyDungeonMonsterInfoData>},
    {"AttendanceInfoData", Fill<&Tables::attendanceInfoData>},
    {"ArtifactInfoData2", Fill<&Tables::artifactInfoData2>},
    {"ArtifactPieceInfoData2", Fill<&Tables::artifactPieceInfoData2>},
    {"InfiniteDefenseInfoData", Fill<&Tables::infiniteDefenseInfoData>},
    {"DungeonPrisonInfoData", Fill<&Tables::dungeonPrisonInfoData>},
    {"ManufactureInfoData", Fill<&Tables::manufactureInfoData>},
    {"ManufactureRateInfoData", Fill<&Tables::manufactureRateInfoData>},
    {"MultiRaidInfoData", Fill<&Tables::multiRaidInfoData>},
    {"MultiRaidMonInfoData", Fill<&Tables::multiRaidMonInfoData>},
    {"MultiRaidWaveInfoData", Fill<&Tables::multiRaidWaveInfoData>},
    {"RouletteInfoData", Fill<&Tables::rouletteInfoData>},
    {"MultiRaidrewardInfoData", Fill<&Tables::multiRaidrewardInfoData>},
    {"DiceEventInfoData", Fill<&Tables::diceEventInfoData>},
    {"RingInfoData", Fill<&Tables::ringInfoData>},
    {"RinglevelInfoData", Fill<&Tables::ringLevelInfoData>},
    {"RingSubInfoData", Fill<&Tables::ringSubInfoData>},
};

} // namespace

TableFiles TableFilesIn(const std::filesystem::path& packs)
{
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
    for (const Binding& binding : Bindings)
        loadedAll &= Load(binding.name, files);
    return loadedAll;
}

void Tables::LoadOnFirstUse(const TableFiles& files)
{
    for (const Binding& binding : Bindings)
        binding.fill(*this, binding.name, files, When::OnFirstUse);
}

} // namespace game
