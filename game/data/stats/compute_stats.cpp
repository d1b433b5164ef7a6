/*
 * Works out a player's combat stats afresh on each call. `ComputeStats` settles which pages count
 * and hands over to a `StatRun` that is used once and walks through the growth systems, each step
 * adding to the same `stats`. Many steps look a record's type up in a list of rules, and a type
 * without a rule adds nothing. Base values come first because later steps add to them or multiply
 * them; combined attack waits until flat attack is finished, and the skills' multipliers come
 * last.
 */
#include "game/data/stats/compute_stats.h"

#include "game/core/constants.h"
#include "game/core/parse_number.h"
#include "game/data/stats/growth.h"
#include "game/data/stats/skill_values.h"
#include "game/data/stats/stat_rules.h"

namespace game {
namespace {

using namespace growth;
using namespace StatRules;
using TableData::Connect, TableData::Stats;

constexpr int LastAbilityStepWithWard = 10;
constexpr std::string_view StoryHat = "h_item20";
constexpr int StoryHatLevel = 100;

/// A stat that takes its amount from one column of a table.
template <class Row>
struct Column {
    // Its `type` is what a record must carry for this column to count.
    Rule rule;
    double (*amount)(const Row&);
    // When set, the record must be unlocked as well; otherwise its level counts at once.
    bool needsUnlock = false;
};

// The lambda captures nothing, so it converts to the plain function pointer in `Column`, and the
// lists below can be constant expressions.
template <auto member>
constexpr auto From = [](const auto& row) -> double { return row.*member; };

constexpr Column<Stats> Upgrades[] = {
    {Atk, From<&Stats::atk>},
    {CriDmg, From<&Stats::criDmg>},
    {CriRate, From<&Stats::criRate>},
    {SoulDmg, From<&Stats::soulDmg>, true},
    {SoulRate, From<&Stats::soulRate>, true},
    {BlessDmg, From<&Stats::blessDmg>, true},
    {BlessRate, From<&Stats::blessRate>, true},
};

// `AddConnector` compares these names with the type of each line. The line "conect0" is absent
// because it gives attack, which `CombineAtk` reads by itself.
constexpr Column<Connect> ConnectorLines[] = {
    {SkillAddDmg.Called("conect1"), From<&Connect::addSkillDmg>},
    {AddAtkDmg.Called("conect2"), From<&Connect::addDmg>},
    {Gold.Called("conect3"), From<&Connect::buffGold>},
    {CriRate.Called("conect4"), From<&Connect::criRate>},
    {BlessRate.Called("conect5"), From<&Connect::blessRate>},
    {SoulRate.Called("conect6"), From<&Connect::soulRate>},
};

/// One working-out of a player's stats, a step for each growth system.
class StatRun {
public:
    // Keeps references to both arguments, so a run must not outlive them.
    StatRun(const PlayerData& player, const Tables& tables) : player(player), tables(tables) {}

    /// Floating-point sums depend on their order, so the order of the steps is part of the rules.
    CombatStats Run(int jobPage, int abilityPage) &&
    {
        SetBase();
        SetRankingDrop();
        AddSystemOpenings();
        AddOrora();
        AddUpgrades();
        AddWornEquipment();
        AddJobs(jobPage);
        AddAbilities(abilityPage);
        AddConnector();
        stats.acheiveGold += TwoDecimals(FirstTitleValue(player, "goldRatio"));
        AddPotentials();
        stats.acheiveMajangDrop = PassivePetSkillValue(player, tables, PetSkillCode::Analysis);
        stats.petAddAtkDmg = PassivePetSkillValue(player, tables, PetSkillCode::Connect);
        AddArtifacts();
        AddRings();
        AddTitles();
        AddObtained(player.weaponList, tables.weaponInfoData, CriRate, &TableData::WeaponInfo::ownCriRate);
        AddObtained(player.hatList, tables.hatInfoData, BlessRate, &TableData::HatInfo::ownBlessRate);
        AddObtained(player.armorList, tables.armorInfoData, SoulRate, &TableData::ArmorInfo::ownSoulRate);

        // Reads `atk` and `ororaAtk` from `stats`, so every step that can raise either has to
        // stand above this line.
        stats.combineAtk = CombineAtk(stats, player, tables, jobPage, abilityPage);
        for (const GameData::Skill& skill : player.skillList)
            if (skill.own)
                ApplySkillDamage(stats, player, tables, skill.code);
        // Moves the result out and leaves the run spent, which is why `Run` can be called only on
        // an rvalue.
        return std::move(stats);
    }

private:
    void Add(std::span<const Rule> rules, std::string_view type, double amount)
    {
        if (const Rule* rule = Find(rules, type))
            rule->Add(stats, amount);
    }

    void AddIfPositive(const Rule& rule, double amount)
    {
        if (amount > 0)
            rule.Add(stats, amount);
    }

    void SetBase()
    {
        // Sets where later steps add, so running it after them would wipe out what they gave.
        for (const TableData::Common* row : tables.commonData.GetCommonData("initStatus"))
            if (const Rule* rule = Find(OfBaseSheet, row->type))
                rule->Set(stats, row->value1);
    }

    void SetRankingDrop()
    {
        // A player without a rank keeps a bonus of 0 silently; a rank that falls in no band is
        // logged. The rate is assigned, so a step that adds to item drops must come after this
        // one.
        const std::optional<int> rank = WeeklyRank(player);
        if (!rank)
            return;
        if (const auto* band = tables.raidRankingDropInfoData.GetBand(*rank))
            stats.acheiveItemDrop = band->addDroprate;
        else
            LogWarning("The weekly rank {} earns no drop bonus", *rank);
    }

    void AddSystemOpenings()
    {
        for (const GameData::SystemOpening& opening : player.systemOpeningList)
            if (const Rule* rule = Find(OfSystemOpening, opening.type))
                rule->Add(stats, SystemOpeningValue(opening, tables));
    }

    void AddOrora()
    {
        for (const GameData::Orora& orora : player.ororaList) {
            if (!orora.use)
                continue;
            const TableData::OroraInfo& row = RowOf(tables.ororaInfoData, orora.code, orora.level);
            // The typed value needs `own` on top of `use`; the columns below count for every orora
            // with `use`.
            if (orora.own)
                Add(OfWornOrora, row.ownType, row.equipValue);
            // The rule is built on the spot with a stat and no type, since no record has to be
            // matched. `CombineAtk` later adds this stat to its percentages.
            AddIfPositive({.stat = &CombatStats::ororaAtk}, row.useAtk);
            AddIfPositive(CriDmg, row.useCri);
            AddIfPositive(BlessDmg, row.useBless);
            AddIfPositive(SoulDmg, row.useSoul);
            AddIfPositive(Gold, row.useAcheiveGold);
        }
    }

    void AddUpgrades()
    {
        for (const GameData::Status& status : player.statusList)
            for (const auto& [rule, amount, needsUnlock] : Upgrades)
                if (rule.type == status.code && (status.unlock || !needsUnlock))
                    rule.Add(stats, amount(RowOf(tables.statsData, status.level)));
    }

    void AddWornEquipment()
    {
        // One weapon and one armor at most give these bonuses, read at the capped level.
        if (const GameData::Weapon* weapon = FirstWorn(player.weaponList))
            stats.addAtkDmg += RowOf(tables.weaponInfoData, weapon->code, CappedLevel(*weapon)).ownBaseAddAtk;
        if (const GameData::Armor* armor = FirstWorn(player.armorList))
            stats.skillAddDmg += RowOf(tables.armorInfoData, armor->code, CappedLevel(*armor)).ownSkillAddAtk;
    }

    void AddJobs(int page)
    {
        // Slots with a category are not ordinary job slots; those of titles are left to
        // `AddTitles`, which takes them whatever their page.
        for (const GameData::JobStatus& slot : player.jobStatusList)
            if (slot.category.empty() && slot.tabNo == page)
                Add(OfJob, slot.type, slot.value);
    }

    void AddAbilities(int page)
    {
        // The step itself is the number of points: step 7 adds 7, while 0 or 11 adds none.
        if (const int step = player.abilityStatus.step; step >= 1 && step <= LastAbilityStepWithWard)
            stats.wardRate += step;
        for (const GameData::AbilityStatus& slot : player.abilityStatus.data)
            if (slot.tabNo == page)
                Add(OfAbility, slot.type, slot.value);
    }

    void AddConnector()
    {
        for (const GameData::Connect& line : player.connectList)
            if (const Connect* row = tables.connectData.GetConnect(line.level))
                for (const Column<Connect>& column : ConnectorLines)
                    if (column.rule.type == line.type)
                        column.rule.Add(stats, column.amount(*row));
    }

    void AddPotentials()
    {
        // Speed is gathered over all potentials and applied once after the loop, because
        // `RaiseSpeeds` multiplies: two bonuses of 10 must give 1.2, not 1.21.
        int speed = 0;
        for (const GameData::Opening& opening : player.openingList) {
            if (!IsOpenPotential(opening))
                continue;
            const std::string& code = RowOf(tables.exOpenInfoData, opening.index, opening.type).code;
            // An empty code names no passive, so its value is 0 and the passive table is not
            // asked.
            const int value = code.empty() ? 0 : RowOf(tables.passiveSkillInfo, code).value;
            stats.potentialDict[code] = value;
            if (code == PassiveCode::AddBossDmg)
                stats.bossAddDmg += value;
            if (code == PassiveCode::AddAtkSpeed)
                speed += value;
        }
        RaiseSpeeds(speed);
    }

    void RaiseSpeeds(float potentialSpeed)
    {
        const float bonus = GetArtifactAtkSpeed(player, tables) + (GetHatAttackSpeed(player, tables) + potentialSpeed);
        // Must come before the next line, which overwrites the base speed that both start from.
        // With a base of 1, a bonus of 20 and a skill buff of 30, the buffed speed is 1.5 and the
        // ordinary one 1.2. The skill's part joins the sum instead of multiplying it.
        stats.buffAttackSpeed = stats.attackSpeed * (1 + (bonus + GetSkillBuffSpeed(player, tables)) * 0.01f);
        stats.attackSpeed *= 1 + bonus * 0.01f;
    }

    void AddArtifacts()
    {
        for (const GameData::Artifact& artifact : player.artifactList) {
            const TableData::ArtifactInfo* row = tables.artifactInfoData2.Find(artifact.index);
            if (!row)
                continue;
            // Hit rate goes straight to its single-precision stat and is multiplied in that
            // precision too; other types are multiplied as doubles and pass through `OfArtifact`.
            if (artifact.artifactType == AddHitRate.type)
                stats.addHitRate += artifact.level * static_cast<float>(row->value);
            else
                Add(OfArtifact, artifact.artifactType, row->value * artifact.level);
        }
    }

    void AddRings()
    {
        for (const GameData::Ring& ring : player.ringList) {
            if (!ring.own)
                continue;
            // The main option carries its own value, whereas a sub-option stores only a level,
            // whose value is in the table. A sub-option without a row is skipped.
            Add(OfRingOption, ring.option.statsType, ring.option.value);
            for (const GameData::Ring::Option& option : ring.subOptions)
                if (const TableData::RingSubInfo* row = tables.ringSubInfoData.Find(option.statsType, option.level))
                    Add(OfRingSubOption, option.statsType, row->value);
        }
    }

    void AddTitles()
    {
        // No page is checked here, so titles count the same on every job page and in every content
        // mode.
        for (const GameData::JobStatus& slot : player.jobStatusList)
            if (slot.category == TitleCategory)
                Add(OfTitle, slot.type, slot.value);
    }

    /// What the items of one kind give beside attack: something for each, and a rate for the one that is worn.
    template <class Row>
    void AddObtained(const OwnedList<GameData::Gear>& list, const auto& table, const Rule& rate, float Row::* wornRate)
    {
        for (const GameData::Gear& gear : list) {
            if (!gear.use)
                continue;
            // This row is for the level as recorded. Soul damage below is read again at the capped
            // level, so the two rows can differ.
            const Row& row = RowOf(table, gear.code, gear.level);
            // Only the rate depends on `own`; the amounts below come from every item with `use`,
            // and so grow with the collection.
            if (gear.own)
                AddIfPositive(rate, row.*wornRate);
            AddIfPositive(WardDmg, row.useWardDmg);
            AddIfPositive(AddHitRate.Rounded(Cut), row.useAddPlayerHit);
            AddIfPositive(SoulDmg, RowOf(table, gear.code, CappedLevel(gear)).useSoulDmg);
        }
    }

    const PlayerData& player;
    const Tables& tables;
    CombatStats stats;
};

} // namespace

std::optional<int> WeeklyRank(const PlayerData& player)
{
    // Only the first entry of the week is read. No entry, or a rank whose text is not a number,
    // gives no rank.
    const auto& week = player.userInfoMyRank.week;
    return week.empty() ? std::nullopt : ParseNumber<int>(week.front().rank);
}

CombatStats ComputeStats(const PlayerData& player, const Tables& tables, StatPages pages)
{
    // A page named by the mode wins even if the player has chosen another; each of the two falls
    // back separately, so a mode may replace only one.
    return StatRun(player, tables)
        .Run(pages.job.value_or(player.account.jobPage), pages.ability.value_or(player.abilityPage));
}

float GetStoryHatAttackSpeed(const Tables& tables)
{
    // Reads the table at a fixed level and never the player's gear, so the hat need not be in the
    // player's possession.
    const TableData::HatInfo* row = tables.hatInfoData.GetHat(StoryHat, StoryHatLevel);
    return row ? row->ownAtkSpeed : 0;
}

} // namespace game
