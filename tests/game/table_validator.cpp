/*
 * Looks through all the game's tables for rows that are absent, out of order or at odds with each
 * other, and returns the faults as readable lines. FindTableFaults runs one group of checks after
 * another on a Validator, and the groups share nothing but the tables and the list of faults. They
 * are built from a few small helpers: Require notes a fault, Need looks up a row, and NeedRange,
 * NeedEach and NeedAll repeat that for many keys. A fault doesn't end the search, so one call
 * reports as much as it can find.
 */
#include "tests/game/table_validator.h"

#include "game/core/constants.h"
#include "game/data/currencies.h"
#include "game/data/items.h"
#include "game/data/quest_types.h"
#include "game/data/reward_grant.h"
#include "game/data/stats/skill_traits.h"
#include "game/data/stats/stat_rules.h"
#include "game/equipment/crafting_rules.h"
#include "game/gear/costume_rules.h"
#include "game/growth/opening_rules.h"
#include "game/rewards/quest_rules.h"

#include <fmt/ranges.h>

#include <set>
#include <sstream>

using namespace game;
using namespace game::TableData;

namespace {

// The sheets are measured against these numbers, so a table that is extended on purpose needs its
// number raised here as well. The 28 items, for example, are the codes w_item1 to w_item28 and the
// same for the other kinds.
constexpr int ItemsOfAKind = 28;
constexpr int Grades = 6;
constexpr int JobSlots = 7;
constexpr int AuthoritySlots = 6;
constexpr int DefenseOrders = 5;
constexpr int DrawLevels = 7;
constexpr int DiceCells = 20;
constexpr int DiceLaps = 8;
constexpr int NewcomerSteps = 35;
constexpr int GuideSteps = 31;

using enum TutorialType;
/// The newcomer's missions that ask for a stage, and those that lead to what a stage opens.
constexpr std::pair<TutorialType, int> StageMissions[] = {{TUTORIAL_STAGE_10_CLEAR, 10},
                                                          {TUTORIAL_STAGE_20_CLEAR, 20},
                                                          {TUTORIAL_STAGE_30_CLEAR, 30},
                                                          {TUTORIAL_STAGE_40_CLEAR, 40},
                                                          {TUTORIAL_STAGE_50_CLEAR, 50}};
// The second part is a type under the configuration key "limit"; its value is the stage that must
// be cleared before the mission.
constexpr std::pair<TutorialType, const char*> GatedMissions[] = {
    {TUTORIAL_BUILDING_START, "building_lock"}, {TUTORIAL_JOB_UPGRADE, "job_lock"},
    {TUTORIAL_MUTATION_START, "mutation_lock"}, {TUTORIAL_SUPPLY_START, "supply_lock"},
    {TUTORIAL_DEFENCE_START, "defense_lock"},   {TUTORIAL_CONNECT, "connect_lock"}};

// Words splits these lists at spaces. Adjacent literals are joined without one, so each line that
// goes on must end in a space, or two words would become one.
constexpr auto BaseStats = "atk criDmg criRate soulDmg soulRate blessDmg blessRate acheiveGold bossAddDmg attackSpeed "
                           "skillAddDmg addAtkDmg acheiveItemDrop extraAddDmg wardDmg wardRate debuffDmg playerHit "
                           "debuffskillRate_ElectricShock debuffAtkRate_ElectricShock addPlayerHit monEvasion";

/// Keys of the configuration sheet, each with the types that the game asks for.
constexpr std::pair<const char*, const char*> Settings[] = {
    {"initStatus", BaseStats},
    {"initStatusUnlock", "atk criDmg criRate soulDmg soulRate blessDmg blessRate"},
    {"initConect", "conect0 conect1 conect2 conect3 conect4 conect5 conect6"},
    {"initDungeon", "building prison supply defense infinite_defense"},
    {"initDailyDungeon", "force mimic mutation2 dice_game"},
    {"initQuest", "q_1 q_2 q_3 q_4 q_5 q_6 q_7 q_8 q_9 q_10 q_11"},
    {"initQuestToday", "dq_1 dq_2 dq_3 dq_4 dq_6 dq_7 dq_8 dq_9"},
    {"stageUnlock", "content chatting"},
    {"pass", "day season event"},
    {"limit", "stage supply building prison defense supply_time multi_raid system_opening mutation_lock supply_lock "
              "building_lock prison_lock mimic_lock defense_lock connect_lock ring_lock capsule_lock job_lock "
              "ability_lock authority_lock pet_lock stagelist_lock seasonlist_lock booklist_lock "
              "eventpass_free_droprate eventpass_pay_droprate"},
    {"desc", "tip"},
    {"raidHpStep", "stepCount"},
    {"book", "maxLevel"},
    {"dice_game", "limit_count"},
    {"mimic", "limit_count play_info"},
    {"Mutation2", "limit_count MutationAddScore"},
    {"town", "boss_player_max_count boss_max_score"},
    {"onlineRaid", "level maxPlayerCount"},
    {"roulette", "cost"},
    {"chatRankView", "rank"},
    {"authority", "cost"},
    {"ability", "cost step"},
};

constexpr auto Skills = "move xcut draclaw firebeam chain xlunge clippling tornado speed soulsword shadow_alter "
                        "linoleum spark_stun lunge big_sword boom roundattack sword_bless lightning default_dragon";
// The order counts here: the first word must be potential 1 in the table of openings, the second
// potential 2, and so on.
constexpr auto Potentials = "add_boss_dmg add_hit_count add_atk_speed add_atk add_atk_dmg add_skill_dmg";
constexpr auto Buffs = "player_hottime player_goldbuff player_adgoldbuff player_attackbuff player_majangbuff "
                       "player_equipbuff player_ranking player_default_dragon player_linoleum player_shadow_alter "
                       "player_speed player_sword_bless boss_jamming boss_skillBan boss_electricShock";

std::vector<std::string> Words(const char* text)
{
    // Splits at white space of any length, so an empty text gives an empty list.
    std::istringstream stream(text);
    return {std::istream_iterator<std::string>(stream), {}};
}

double Sum(const auto& rows, auto column)
{
    // std::invoke takes a member, a function or std::identity as the column, and reads a member
    // through a pointer as well, so both whole tables and lists of found rows fit. No rows give 0.
    double sum = 0;
    for (const auto& row : rows)
        sum += std::invoke(column, row);
    return sum;
}

// Keeps references, so the tables must outlive it. The sheet is taken from the tables and has to
// be declared after them. Faults are collected in the order in which the checks run.
struct Validator {
    const Tables& tables;
    const CommonData& sheet = tables.commonData;
    std::vector<std::string> faults;

    template <class... Args>
    bool Require(bool holds, fmt::format_string<Args...> fault, Args&&... args)
    {
        // The result goes back to the caller, who can stop where later steps rely on it. The
        // arguments are evaluated even if the check holds, so they must not read through a row
        // that may be null.
        if (!holds)
            faults.push_back(fmt::format(fault, std::forward<Args>(args)...));
        return holds;
    }

    template <class Table>
    const Table::Row* Need(std::string_view what, const Table& table, const auto&... key)
    {
        // The parts of the key are joined by slashes: a hat level that isn't found gives "no item
        // level h_item28/250". The caller gets null then, and must test the row before using it.
        const auto* row = table.Find(key...);
        Require(row, "no {} {}", what, fmt::join(std::tie(key...), "/"));
        return row;
    }

    /// Every number from `first` to `last`, as the last part of the key.
    void NeedRange(std::string_view what, const auto& table, int first, int last, const auto&... key)
    {
        // Both ends are included, and a last number below the first asks for nothing. That happens
        // when the limit comes from a setting that is absent and so reads as 0.
        for (int number = first; number <= last; ++number)
            Need(what, table, key..., number);
    }

    void NeedEach(std::string_view what, const auto& table, const char* codes)
    {
        for (const std::string& code : Words(codes))
            Need(what, table, code);
    }

    void NeedAll(std::string_view what, const auto& table, const auto& codes, const auto&... key)
    {
        // An empty list would pass the loop unnoticed, so it is a fault by itself. Lists that may
        // be empty need a loop of their own.
        Require(!codes.empty(), "an empty list in place of each {}", what);
        for (const auto& code : codes)
            Need(what, table, key..., code);
    }

    /// The game passes over a word that it doesn't know, and says nothing.
    void Known(std::string_view what, const std::string& word, const auto& words)
    {
        Require(std::ranges::count(words, word) > 0, "no {} {}", what, word);
    }

    void Prices(const auto& levels)
    {
        for (const auto& level : levels)
            Require(Currency::Priced(level.costType), "no currency {} for {}", level.costType, level.code);
    }

    void Hundred(double sum, std::string_view what)
    {
        // Sums of fractions are seldom exact, so a small difference is let through: three shares
        // of 33.3333 make 99.9999 and pass, three of 33.3 make 99.9 and don't.
        Require(std::abs(sum - 100) < 0.001, "the odds of {} add up to {:g}", what, sum);
    }

    void Rising(std::string_view what, const auto& table, auto column)
    {
        // Equal neighbours pass, as only a step down counts as disorder. The column may also be a
        // function, which lets a falling order be checked by turning the sign.
        Require(std::ranges::is_sorted(table.Rows(), {}, column), "{} are out of order", what);
    }

    int Setting(std::string_view key, std::string_view type) const
    {
        // An absent row reads as 0 and is not reported here. Configuration names it if its key and
        // type stand in Settings, so a new limit should be added there too. Fractions are cut off.
        const Common* row = sheet.Find(key, type);
        return row ? static_cast<int>(row->value1) : 0;
    }

    /// Goods in the words of a price would arrive, but the screens can't picture them.
    void Reward(std::string_view from, const std::string& type, const std::string& code, double count)
    {
        // The game's own rule decides whether the goods can be received, so this check follows it.
        // A count of 0 is a fault too. Where there is no code, the line ends in a bare slash, as
        // in "attendance cannot pay 5 of diamonds/".
        const bool isKnown = type != "money" && GameUtil::CanReceive(tables, GameUtil::RewardLine(type, code, count));
        Require(isKnown && count > 0, "{} cannot pay {} of {}/{}", from, count, type, code);
    }

    void Materials(const auto& row)
    {
        const size_t count = row.material.size();
        // The three lists belong together by position. If their lengths differ, the loop below
        // would read past the end of the shorter one, so the check stops here.
        if (!Require(count > 0 && row.materialType.size() == count && row.materialCount.size() == count,
                     "the lists of materials {} differ in length", row.material))
            return;
        for (size_t i = 0; i < count; ++i) {
            if (row.materialType[i] == "equip")
                Need("material", tables.equipInfoData, row.material[i]);
            else
                Require(row.materialType[i] == "money" && Currency::Priced(row.material[i]), "no {} {}",
                        row.materialType[i], row.material[i]);
        }
    }

    void Configuration()
    {
        for (const auto& [key, types] : Settings)
            NeedAll("setting", sheet, Words(types), std::string_view(key));
        for (const std::string_view key : {"job", "authority", "ability"})
            Hundred(Sum(sheet.FindAll(key, "ratio"), &Common::value1), key);
        // Each raid that the daily limit allows needs a cost row of its own; more rows than raids
        // do no harm.
        Require(std::ssize(sheet.FindAll("MultiRaid", "cost")) >= Setting("limit", "multi_raid"),
                "a raid of the day has no price");

        Require(sheet.GetRaidHpStepCount() == std::ssize(tables.raidHpStepColorData.Rows()), "a bar has no colour");
        // The grades must cover the rolls without a gap. If the steps end at 9 and 29, the first
        // grade has to run from 0 to 9 and the next from 10 to 29; the start of each follows from
        // the end of the step before.
        double rolls = 0;
        for (const Common* step : sheet.GetAbilityStep()) {
            const Common* grade = sheet.GetAbilityGrade(rolls);
            Require(grade && grade->value1 == rolls && grade->value2 == step->value1,
                    "no ability grade is for {} to {} rolls", rolls, step->value1);
            rolls = step->value1 + 1;
        }

        const CommonData::List jobCosts = sheet.FindAll("job", "cost");
        Require(jobCosts.size() == JobSlots, "{} job slots have a cost", jobCosts.size());
        // Asks for a range for every combination of grade, job slot and stat. The slot enters the
        // lookup as the value of its cost row, not as its position in the list.
        for (int grade = 1; grade <= Grades; ++grade) {
            for (const Common* cost : jobCosts)
                for (const std::string& stat : Words("atk basicDmg skillDmg goldRatio equipRatio"))
                    Range(sheet.GetJobStats(stat, grade, static_cast<int>(cost->value1)), "job", stat, grade);
            for (const std::string& stat : Words("atk basicDmg skillDmg bossAddDmg extraAddDmg criDmg"))
                Range(sheet.GetAbilityStats(stat, grade), "ability", stat, grade);
            for (int slot = 1; slot <= AuthoritySlots; ++slot) {
                // The stat depends on the slot and is itself read from the sheet, so a wrong entry
                // there shows up as an absent range.
                const std::string stat = sheet.GetAuthorityToIndexStatusType(slot);
                Range(sheet.GetAuthorityStats(stat, grade), "authority", stat, grade);
            }
        }
    }

    void Range(const Common* row, std::string_view key, std::string_view stat, int grade)
    {
        // The row may be null, which is the same fault as a lowest value above the highest. Equal
        // ends are allowed.
        Require(row && row->value1 <= row->value2, "no {} range for {} of grade {}", key, stat, grade);
    }

    void Stages()
    {
        // The limit in the configuration leads, and both tables must follow it. NeedRange finds
        // the gaps up to it, and the comparison with the highest stage finds rows beyond it.
        const int last = Setting("limit", "stage");
        NeedRange("stage", tables.stageInfoData, 1, last);
        NeedRange("supply stage", tables.supplyData, 1, last);
        // The limit has to lie past the last stage; being equal to it is not enough.
        Require(Setting("limit", "supply") > last, "the supply raid shuts before the last stage");
        Require(tables.stageInfoData.GetStageMaxNo() == last, "the stages do not end with stage {}", last);
        Rising("the stages' hit points", tables.stageInfoData, &StageInfo::normalMonHp);
        // Asked for separately, since the loop over the stages reaches only the maps that they
        // name.
        Need("map", tables.mapInfoData, 0);
        for (const MapInfo& map : tables.mapInfoData)
            Known("kind of map", map.type, Words("town stage"));
        for (const StageInfo& stage : tables.stageInfoData) {
            Need("map", tables.mapInfoData, stage.mapCode);
            NeedAll("monster", tables.monsterInfoData, stage.monsterCode);
            Need("monster", tables.monsterInfoData, stage.bossCode);
            // The grade is used as the number of a weapon: 3 asks for w_item3.
            Need("item to drop", tables.equipInfoData, fmt::format("w_item{}", stage.dropItemGrade));
        }
    }

    void Growth()
    {
        NeedRange("stat level", tables.statsData, 1, IntDefine::MaxDmgStatsLevel);
        // A stat may wait for another one; the empty condition means that it waits for none and
        // has nothing to look up.
        for (const Common* stat : tables.StatsList())
            if (!stat->condition1.empty())
                Need("stat", sheet, std::string_view("initStatusUnlock"), stat->condition1);
        Rising("the attack levels", tables.statsData, &Stats::atk);
        Rising("the attack prices", tables.statsData, &Stats::atkCost);
        // Connectors count from level 0, unlike the stats above, which begin at 1.
        NeedRange("connector level", tables.connectData, 0, IntDefine::MaxConnectLevel);
        Rising("the hero's levels", tables.levelExpData, &LevelExp::totalExp);
        // The number of rows serves as the last level, which brings out gaps and duplicates: the
        // levels 1, 2 and 4 are three rows, so 3 is looked for and not found.
        NeedRange("inhibitor level", tables.inhibitorInfos, 1, tables.inhibitorInfos.Rows().size());
        NeedEach("system opening", tables.systemOpenInfoData,
                 "atk criRate criDmg blessRate blessDmg soulRate soulDmg acheiveGold bossAddDmg extraAddDmg");
        Hundred(Sum(tables.systemOpenInfoData, &SystemOpenInfo::success_rate), "the system opening");

        int index = 0;
        for (const std::string& code : Words(Potentials)) {
            // The index is raised before the lookup, so add_boss_dmg is sought as 1 and
            // add_hit_count as 2. The fault below then names the same number.
            const ExOpenInfo* opening = tables.exOpenInfoData.Find(++index, "potential");
            Require(opening && opening->code == code, "potential {} is not {}", index, code);
            Need("passive skill", tables.passiveSkillInfo, code);
        }
        for (const ExOpenInfo& opening : tables.exOpenInfoData)
            Materials(opening);
    }

    void Numbers(const std::string& text, const SkillTraits::Numbers& numbers)
    {
        // Stands in one empty text for each number that the traits supply and fills in the
        // description. A text with two placeholders but one number keeps a brace, and that is the
        // fault.
        const std::vector<FormatArgument> known(std::ranges::count_if(numbers, std::identity()), "");
        Require(FormatList(text, known).find('{') == text.npos, "no traits tell all numbers of: {}", text);
    }

    void SkillsAndPets()
    {
        NeedEach("skill", tables.skillInfoData, Skills);
        int place = 0;
        for (const SkillInfo& skill : tables.skillInfoData) {
            // Compares with the row that a lookup by code alone returns. Rows of a higher level
            // are skipped before the place is counted, so they don't shift the skills after them.
            if (skill.level > tables.skillInfoData.Find(skill.code)->level)
                continue; // The game goes by the row of the first level.
            // The indexes must run 0, 1, 2 in the order of the rows. The place moves on even after
            // a fault, but a row left out puts each later skill out of place.
            Require(skill.index == place++ && skill.level == 1, "skill {} is out of place", skill.code);
            // A price belongs to the step to the next level, so the highest level needs none.
            NeedRange("skill price", tables.skillCostInfoData, 1, IntDefine::MaxSkillLevel - 1, skill.code);
            const auto openings = tables.exOpenInfoData.Where(&ExOpenInfo::code, skill.code);
            // The size is tested first, as an empty list has no front. Two openings for one skill
            // are a fault just as none is.
            Require(openings.size() == 1 && OpensSkill(*openings.front()), "no opening for {}", skill.code);
            Known("kind of skill", skill.skillSubType, Words("A M S"));
            const SkillTraits& traits = TraitsOf(skill.code);
            // The code is compared with the one asked for, which shows whether the traits returned
            // really belong to this skill.
            Require(traits.code == skill.code, "{} has no traits", skill.code);
            Require(skill.skillSubType != "A" || traits.multiplier, "{} attacks without damage", skill.code);
            Numbers(skill.desc, traits.description);
            // Not every skill has a buff, and one without is no fault here. Where there is one, it
            // must last as long as the skill and tell its numbers too.
            if (const BuffInfo* buff = tables.buffInfoData.Find("player_" + skill.code)) {
                Require(buff->duration == skill.keepSkillTime, "{} and its buff differ in length", skill.code);
                Numbers(buff->desc, traits.buffDescription);
            }
        }
        NeedEach("buff", tables.buffInfoData, Buffs);

        NeedEach("pet skill", tables.petSkillInfoData, "arrow laser missile analysis connect synergy");
        for (const PetSkillInfo& skill : tables.petSkillInfoData) {
            NeedRange("pet level", tables.petInfoData, 1, IntDefine::MaxPetSkillLevel, skill.code);
            NeedAll("material", tables.equipInfoData, skill.equip);
            Require(skill.equip.size() == skill.equipCount.size(), "the lists of {} differ in length", skill.code);
            // The second word is the text "null" as it stands in the sheet, not an absent value.
            Known("kind of pet skill", skill.type, Words("hit null"));
        }
        Prices(tables.petInfoData);
    }

    void Items(std::string_view startingList, char kind, const auto& levels, int lastLevel)
    {
        const CommonData::List starting = sheet.GetCommonData(startingList);
        for (size_t number = 1; number <= ItemsOfAKind; ++number) {
            const std::string code = fmt::format("{}_item{}", kind, number);
            // Item numbers begin at 1 and the list at 0, so w_item1 must stand at position 0. The
            // size is tested before the access, which lets a list that is too short be reported
            // item by item.
            Require(number <= starting.size() && starting[number - 1]->type == code, "{} lacks {} in its place",
                    startingList, code);
            NeedRange("item level", levels, 0, lastLevel, code);
            // The grade written in the row must be the one that the game works out from the item's
            // number. An absent item is reported once, by Need.
            if (const EquipInfo* item = Need("item", tables.equipInfoData, code))
                Require(item->grade == GameUtil::GetItemGradeName(GameUtil::GetItemGrade(number)),
                        "{} is not of its number's grade", code);
            // Items of the kind 'o' have no costume to look up.
            if (kind != 'o')
                Need("costume", tables.costumeData, code);
        }
        // The value marks what a newcomer wears: one row with 1 and the others with 0. None worn
        // gives 0 and two give 2, and both are faults.
        Require(Sum(starting, &Common::value1) == 1, "{} does not wear exactly one item", startingList);
    }

    void Gear()
    {
        // Awakening goes on counting where the ordinary levels end, so one run of rows from 0 has
        // to cover both.
        constexpr int lastLevel = IntDefine::MaxEquipLevel + IntDefine::MaxEquipWakenLevel;
        Items("initWeapon", 'w', tables.weaponInfoData, lastLevel);
        Items("initArmor", 'd', tables.armorInfoData, lastLevel);
        Items("initHat", 'h', tables.hatInfoData, lastLevel);
        Items("initOrora", 'o', tables.ororaInfoData, IntDefine::MaxOroraLevel);
        Prices(tables.weaponInfoData);
        Prices(tables.armorInfoData);
        Prices(tables.hatInfoData);
        for (const OroraInfo& level : tables.ororaInfoData)
            Require(StatRules::Find(StatRules::OfWornOrora, level.ownType), "no stat {} for {}", level.ownType,
                    level.code);
        for (const CostumeData& costume : tables.costumeData) {
            Known("kind of costume", costume.type, Costumes::Types);
            Known("currency for costumes", costume.price_type, std::array{"", "dia"});
        }

        // Picking the rows of level 1 gives each kind of option once; the loop then asks for its
        // higher levels.
        const auto subOptions = tables.ringSubInfoData.Where(&RingSubInfo::level, 1);
        for (const RingSubInfo* option : subOptions)
            NeedRange("ring option", tables.ringSubInfoData, 1, IntDefine::MaxRingSubLevel, option->statType);
        NeedRange("ring level", tables.ringLevelInfoData, 1, IntDefine::MaxRingSubLevel);
        for (const RingInfo& ring : tables.ringInfoData) {
            Need("item", tables.equipInfoData, ring.code);
            Require(StatRules::Find(StatRules::OfRingOption, ring.statType) || ring.statType == "inhibitorAtk",
                    "no stat {} for {}", ring.statType, ring.code);
            // A ring can't have more options than there are kinds. An option that starts at level
            // 1 and gets all the upgrades ends at upgradeCount + 1, and the strict comparison
            // keeps that within the levels that have rows.
            Require(ring.statCount <= std::ssize(subOptions) && ring.upgradeCount < IntDefine::MaxRingSubLevel,
                    "{} outgrows its options", ring.code);
        }

        NeedRange("artifact", tables.artifactInfoData2, 1, tables.artifactInfoData2.Rows().size());
        for (const ArtifactInfo& artifact : tables.artifactInfoData2) {
            // Holds in both directions: a basic artifact must lie within the first numbers, and an
            // artifact within them must be basic.
            Require((artifact.category == "basic") == (artifact.index <= IntDefine::MaxArtifactBasicCount),
                    "artifact {} is in the wrong category", artifact.index);
            std::vector<int> grades;
            for (const auto* piece : tables.artifactPieceInfoData2.Where(&ArtifactPieceInfo::index, artifact.index))
                if (piece->category == artifact.category && piece->artifactType == artifact.artifactType)
                    grades.push_back(piece->artifactGrade);
            // The pieces have to be of the grades 1, 2 and 3 in just this order, so one left out,
            // doubled or misplaced is a fault. Artifacts made of powder need no pieces.
            Require(artifact.material == "Powder" || grades == std::vector{1, 2, 3},
                    "artifact {} has pieces of the grades {}", artifact.index, grades);
        }
    }

    void Crafting()
    {
        using namespace CraftingType;
        for (const ManufactureInfo& recipe : tables.manufactureInfoData) {
            Known("kind of recipe", recipe.type, std::array{AwakenCoin, RingEquip, Equip, Capsule});
            // A capsule may come without materials, but if it lists some they must be as sound as
            // those of the other recipes.
            if (recipe.type != Capsule || !recipe.material.empty())
                Materials(recipe);
            // What a recipe yields depends on its type: Equip names the item itself, while the
            // others look to the table of outcomes. Coins are left out of the check of the odds,
            // yet their outcomes are still tested as rewards below.
            const auto outcomes = tables.manufactureRateInfoData.GetManufactureRateInfosToCode(recipe.goodsType);
            if (recipe.type == Equip)
                Need("item to craft", tables.equipInfoData, recipe.goodsType);
            else if (recipe.type != AwakenCoin)
                Hundred(Sum(outcomes, &ManufactureRateInfo::rateValue), recipe.goodsType);
            for (const ManufactureRateInfo* outcome : outcomes) {
                if (recipe.type == RingEquip)
                    Need("ring", tables.ringInfoData, outcome->goodsCode);
                else
                    Reward(recipe.goodsType, outcome->goodsType, outcome->goodsCode, outcome->goodsCount);
            }
        }
    }

    void Tower(std::string_view name, const TowerData& floors, const Common* (CommonData::*gradeOf)(int64_t) const)
    {
        // The name is also the type of the limit in the configuration. One floor more than the
        // limit is needed: with a limit of 100, the floors 1 to 101 must be there.
        NeedRange(name, floors, 1, Setting("limit", name) + 1);
        Rising(name, floors, &TowerFloor::round);
        for (const TowerFloor& floor : floors) {
            Need("monster", tables.monsterInfoData, floor.monCode);
            Reward(name, floor.goodsType, floor.goodsCode, floor.goodsCount);
            // The two towers find the grade of a floor by different lookups, so the caller passes
            // in the one to use. The title it yields must match the grade written on the floor.
            const Common* grade = (sheet.*gradeOf)(floor.round);
            Require(grade && grade->title == floor.grade, "{} {} is not of its band's grade", name, floor.round);
        }
    }

    void Dungeons()
    {
        Tower("building", tables.dungeonBuildingData, &CommonData::GetJobGrade);
        Tower("prison", tables.dungeonPrisonInfoData, &CommonData::GetAuthorityGrade);

        const int defenseLevels = Setting("limit", "defense");
        Require(std::ssize(sheet.GetDefenseLevels()) == defenseLevels, "a defense level has no tab");
        for (int level = 1; level <= defenseLevels; ++level) {
            NeedRange("defense order", tables.defenseInfo, 1, DefenseOrders, level);
            // Adds up the counts within each order and then over the orders of the level. The
            // total has to be exact, as both too few and too many monsters are a fault.
            const double monsters = Sum(tables.defenseInfo.GetDefenses(level),
                                        [](const Defense* order) { return Sum(order->Counts(), std::identity()); });
            Require(monsters == IntDefine::MaxDefenseMonsterCount, "defense {} sends {} monsters", level, monsters);
        }
        Require(tables.infiniteDefenseInfoData.First(), "no infinite defense");

        NeedEach("mimic", tables.dungeonMimics, "diaMimic soulMimic linkMimic goldMimic keyMimic");
        // The key mimic counts as 0 here, so the rates of the others must make 100 without it.
        const auto drawn = [](const DungeonMimic& mimic) { return mimic.name == "keyMimic" ? 0 : mimic.spawnRate; };
        Hundred(Sum(tables.dungeonMimics, drawn), "the mimics");

        // Each of the seven weekdays, counted from 0, needs its own floors from 1 up to the
        // configured number.
        for (int weekday = 0; weekday < 7; ++weekday)
            NeedRange("temple floor", tables.dailyDungeonInfo, 1, Setting("initDailyDungeon", "force"), weekday);
        for (const DailyDungeon& floor : tables.dailyDungeonInfo) {
            const std::string name = fmt::format("temple floor {}/{}", floor.daily, floor.level);
            Known("temple rule", floor.stageType, Words("baseAtkBan skillBan monChase bossEscape hit"));
            if (const MonsterInfo* monster = Need("temple monster", tables.dailyDungeonMonsterInfoData, floor.monCode))
                Known("kind of monster", monster->type, Words("normal boss"));
            NeedAll("orora", tables.equipInfoData, floor.equipList);
            // Item and rate belong together by position, so the lists must be equally long, and
            // the rates of one floor must make 100.
            Require(floor.equipList.size() == floor.equipRate.size(), "the lists of {} differ in length", name);
            Hundred(Sum(floor.equipRate, std::identity()), name);
        }
    }

    void Mutation()
    {
        for (const std::string& name :
             Words("Idle NailAtk EnergyBall Meteor Breath HandAtk Earthquake PunishmentOfHeaven"))
            Require(!tables.mutationBossInfoData.Where(&MutationBoss::patternName, name).empty(), "no boss skill {}",
                    name);
        for (const MutationBossPattern& pattern : tables.mutationBossPatternData)
            NeedAll("boss skill", tables.mutationBossInfoData, pattern.skillList);
        NeedRange("mutation boss", tables.raidLevelData, 1, 2);
        // The patterns are looked up by the boss's type and their own number, so a pattern that
        // exists for the other boss alone is reported.
        for (const RaidLevel& level : tables.raidLevelData)
            NeedAll("boss pattern", tables.mutationBossPatternData, level.patterns, level.type);

        Need("tier", tables.raidInfoData, std::string_view("LL"));
        // The tiers go from the highest value down. With the sign turned, 9, 7 and 4 become -9, -7
        // and -4, which rise as the helper expects.
        Rising("the tiers", tables.raidInfoData, [](const RaidInfo& tier) { return -tier.tierValue; });
        int64_t nextRank = 1;
        for (const RaidRankingDropInfo& band : tables.raidRankingDropInfoData) {
            Require(band.rankValueMin == nextRank, "no band begins at rank {}", nextRank);
            // The next band must begin right after this one: if it ends at 10, the next starts at
            // 11. The sum is made in 64 bits, so a last band that reaches up to the largest int
            // can't overflow it.
            nextRank = band.rankValueMax + int64_t{1};
        }
    }

    void OnlineRaid()
    {
        for (const Common* level : sheet.GetOnlineRaidLevelList())
            Need("raid level", tables.multiRaidInfoData, static_cast<int>(level->value1));
        for (const MultiRaidInfo& level : tables.multiRaidInfoData) {
            NeedAll("raid wave", tables.multiRaidWaveInfoData, level.waveList);
            const auto rewards = tables.multiRaidrewardInfoData.Where(&MultiRaidrewardInfo::raidLevel, level.index);
            // The rewards carry two sets of odds, one of them for a player who is alone, and each
            // set must make 100 by itself.
            Hundred(Sum(rewards, &MultiRaidrewardInfo::dropRate), fmt::format("raid {}", level.index));
            Hundred(Sum(rewards, &MultiRaidrewardInfo::dropRateSingle), fmt::format("raid {} alone", level.index));
        }
        for (const MultiRaidWaveInfo& wave : tables.multiRaidWaveInfoData) {
            NeedAll("raid monster", tables.multiRaidMonInfoData, wave.monList);
            Known("kind of wave", wave.waveType, Words("Hunt Defense"));
            Known("place for a wave", wave.stringPosition, std::array{"", "reset"});
        }
        // A plain loop in place of NeedAll, since a monster without patterns is no fault.
        for (const MultiRaidMonInfo& monster : tables.multiRaidMonInfoData)
            for (const int skill : monster.patternlist)
                Need("boss skill", tables.mutationBossInfoData, skill);
        for (const MultiRaidrewardInfo& reward : tables.multiRaidrewardInfoData)
            Reward("a raid", reward.goods_type, reward.goods_code, reward.goods_count);
    }

    void Quests()
    {
        // Checks both directions: a quest in the configuration needs a row in the table, and a row
        // of that type needs its place in the configuration. A new daily quest added to the table
        // alone gives "no setting initQuestToday/" and its code.
        for (const auto& [list, questType] :
             {std::pair{"initQuest", "work"}, std::pair{"initQuestToday", "daily_work"}}) {
            for (const Common* quest : sheet.GetCommonData(list))
                Need("quest", tables.questData, quest->type);
            for (const Quest* quest : tables.questData.Where(&Quest::questType, questType))
                Need("setting", sheet, std::string_view(list), quest->code);
        }
        NeedEach("event quest", tables.eventQuestData, "eq_1 eq_2 eq_3 eq_4 eq_5 eq_7");
        // Gathers the quests that the game would list for a player with fresh data. A quest whose
        // type fits none of these kinds would never be shown, and the loop below finds it.
        std::set<std::string> listed;
        for (const QuestKind kind : {QuestKind::Work, QuestKind::DailyWork, QuestKind::DailyEvent})
            for (const QuestLine& quest : QuestLines(PlayerData(), tables, kind))
                listed.insert(quest.code);
        for (const QuestData* quests : {&tables.questData, &tables.eventQuestData}) {
            for (const Quest& quest : *quests) {
                Reward(quest.code, quest.compensationType, "", quest.compensation);
                Require(quest.goal > 0, "{} has no goal", quest.code);
                Require(listed.contains(quest.code), "quest {} is on no list as {}", quest.code, quest.questType);
            }
        }

        // The steps are stored under their number as text, and an empty type marks the newcomer's
        // own.
        for (const auto& [type, steps] : {std::pair{"", NewcomerSteps}, std::pair{"guide", GuideSteps}})
            for (int step = 1; step <= steps; ++step)
                Need("tutorial step", tables.tutorialData, std::string_view(type), std::to_string(step));
        for (const Tutorial& step : tables.tutorialData)
            Reward("the tutorial", step.compensation_type, "", step.compensation);
        Missions();
    }

    /// A newcomer does them in the order of their rows.
    void Missions()
    {
        // Remembers the stage asked for by the latest stage mission so far. A mission behind a
        // gate at 30 passes if the mission for stage 30 came before it; if the latest was 20, it
        // is a fault.
        int clearedStage = 0;
        for (const Tutorial& step : tables.tutorialData) {
            // The guide's steps are in the same table but don't belong to this order.
            if (!step.type.empty())
                continue;
            for (const auto& [mission, stage] : StageMissions)
                if (step.code == CodeOf(mission))
                    clearedStage = stage;
            for (const auto& [mission, gate] : GatedMissions)
                if (step.code == CodeOf(mission))
                    Require(clearedStage >= Setting("limit", gate), "mission {} comes before its {}", step.code, gate);
        }
    }

    void Events()
    {
        for (const std::string& pass : Words("day season event")) {
            const int steps = tables.passInfoData.Where(&PassInfo::code, pass).size();
            const int shown = pass == "season" ? Setting("limit", "seasonlist_lock") : 1;
            // Takes the larger number, so gaps are found among the rows there are, and so are rows
            // too few for the list. With 28 season steps and 30 to show, the steps 29 and 30 are
            // reported.
            NeedRange("pass step", tables.passInfoData, 1, std::max(steps, shown), pass);
        }
        for (const PassInfo& step : tables.passInfoData) {
            Reward(step.code, step.freeGoodsType, step.freeGoodsCode, step.freeGoodsCount);
            Reward(step.code, step.payGoodsType, step.payGoodsCode, step.payGoodsCount);
        }

        NeedRange("attendance day", tables.attendanceInfoData, 1, tables.attendanceInfoData.Rows().size());
        for (const AttendanceInfo& day : tables.attendanceInfoData)
            Reward("attendance", day.goods_type, day.goods_code, day.goods_count);

        Require(tables.diceEventInfoData.GetListToType("reward").size() == DiceCells, "the dice board is not whole");
        Require(tables.diceEventInfoData.GetListToType("complete").size() == DiceLaps, "a lap has no reward");
        for (const DiceEventInfo& cell : tables.diceEventInfoData)
            Reward("the dice board", cell.goodsType, cell.goodsCode, cell.goodsCount);

        // The column counts in hundredths of a percent, so the slots must add up to 10000, which
        // the division turns into 100.
        Hundred(Sum(tables.rouletteInfoData, &RouletteInfo::rateValue) / 100.0, "the roulette");
        for (const RouletteInfo& slot : tables.rouletteInfoData)
            Reward("the roulette", slot.goods_type, slot.goods_code, slot.goods_count);
    }

    void Shop()
    {
        NeedRange("draw level", tables.drawLevel, 1, DrawLevels);
        int draws = 0;
        for (const DrawLevelData& level : tables.drawLevel) {
            // Each level has to start where the one before ended: if the first needs 50 draws, the
            // second has 50 behind it, and with 150 of its own ends at 200.
            Require(level.prevExp == draws && level.sumExp == draws + level.exp, "draw level {} does not join on",
                    level.level);
            // Goes on from the sum in the sheet, not from one worked out here, so a wrong level
            // doesn't spoil the check of all that follow.
            draws = level.sumExp;
            const auto chances = tables.gachaLevelData.GetGachaLevels(level.level);
            Hundred(Sum(chances, &GachaLevel::percent), fmt::format("draw level {}", level.level));
            const Common* grade = sheet.GetGachaGrade(level.level);
            // The first and last chance must be the ends of the grade's range. The number is
            // printed without decimals, so a value of 5 gives item5. The list is tested for being
            // empty before its ends are read.
            Require(grade && !chances.empty() && chances.front()->type == fmt::format("item{:g}", grade->value1) &&
                        chances.back()->type == fmt::format("item{:g}", grade->value2),
                    "the grade of draw level {} has other items", level.level);
        }
        // The chance leaves out the kind, and the weapon stands for the rest here: item5 asks for
        // w_item5. Items asks for the other kinds by number.
        for (const GachaLevel& chance : tables.gachaLevelData)
            Need("item to draw", tables.equipInfoData, "w_" + chance.type);
        for (const StoreInfo& product : tables.storeInfoData) {
            Known("tab of the shop", product.type, Words("money game"));
            // The product finds itself in this search, so 1 is the right count. Two with the same
            // code are both reported.
            Require(tables.storeInfoData.Where(&StoreInfo::gcode, product.gcode).size() == 1, "two products are {}",
                    product.gcode);
        }
    }
};

} // namespace

std::vector<std::string> FindTableFaults(const Tables& tables)
{
    // The groups don't rely on one another, so their order settles only that of the faults. An
    // empty result means that no check failed.
    Validator validator{tables};
    validator.Configuration();
    validator.Stages();
    validator.Growth();
    validator.SkillsAndPets();
    validator.Gear();
    validator.Crafting();
    validator.Dungeons();
    validator.Mutation();
    validator.OnlineRaid();
    validator.Quests();
    validator.Events();
    validator.Shop();
    return validator.faults;
}
