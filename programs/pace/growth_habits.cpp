/*
 * Spends the player's gold, stones and coins on growth other than gear, from stats and skills to
 * slots, cores and the inhibitor. Grow lists the steps for ModelPlayer::Follow, and each works on
 * the player directly. Steps that belong to a later part of the game return at once until its
 * stage has been passed. The others go on until a price, a share of the stock or a refused
 * purchase stops them.
 */
#include "game/data/quest_manager.h"
#include "game/dungeons/mutation_rules.h"
#include "game/growth/appraisal_rules.h"
#include "game/growth/book_rules.h"
#include "game/growth/opening_rules.h"
#include "game/growth/skill_rules.h"
#include "game/growth/upgrade_rules.h"
#include "programs/pace/habits.h"
#include "programs/pace/strength.h"

namespace game::pace {
namespace {

/// A slot is given up for a better grade once the stones would roll that grade so many times over.
constexpr double SafeOdds = 3;

/// The first so many of `JobStats` raise damage. They multiply each other, so the slots take them in turn.
constexpr size_t DamagingJobStats = 3;

/// A page of cores is tried if its bonuses against bosses and monsters come to this share of those in use.
constexpr double ShareWorthATry = 0.5;

// Larger steps keep the number of purchases low at high levels. Level 500 still goes up by 1,
// level 501 by 10, and only from 5001 on is it 100.
int StepFor(const GameData::Status& stat)
{
    return stat.level > 5000 ? 100 : stat.level > 500 ? 10 : 1;
}

/// Always the stat whose levels are cheapest.
void BuyStats(ModelPlayer& player)
{
    // Stats are compared by the price of a single level, though a whole step is bought. The search
    // ignores how much gold there is, so a refusal for the cheapest stat ends the buying and the
    // gold is kept for later. Of equal prices, the first on the page wins.
    const std::vector<const TableData::Common*> page = player.tables.StatsList();
    while (true) {
        GameData::Status* cheapest = nullptr;
        double lowest = HUGE_VAL;
        for (const TableData::Common* row : page) {
            GameData::Status* stat = player.statusList.Find(row->type);
            const StatOffer offer = OfferGoldStat(player.tables, *stat, 1);
            if (offer.next && offer.price < lowest && IsGoldStatOpen(player, *row))
                std::tie(cheapest, lowest) = std::pair(stat, offer.price);
        }
        const int step = cheapest ? StepFor(*cheapest) : 0;
        if (!cheapest || !RaiseGoldStat(player.goods, player.tables, *cheapest, step))
            return;
        player.Count(QuestManager::GetStatsQuestType(cheapest->code), step);
    }
}

void RaiseBook(ModelPlayer& player)
{
    // Entries without a kill are left as they are. For the others, one visit can bring several
    // levels.
    for (GameData::Book& entry : player.bookList) {
        if (entry.count == 0)
            continue;
        entry.level = std::max(entry.level, 1); // In the game, the first kill does this.
        while (RaiseBookByKills(player.tables, entry))
            player.Count(QuestType::QUEST_BOOK_LEVEL_UP);
    }
}

void OpenSkills(ModelPlayer& player)
{
    // Skills and potentials share this table, and OpensSkill tells them apart. OpenPotentials
    // takes the rows that are passed over here, without counting them for a quest.
    for (const TableData::ExOpenInfo& row : player.tables.exOpenInfoData)
        if (OpensSkill(row) && OpenWithMaterials(player, row))
            player.Count(QuestType::QUEST_SKILL_ADD);
}

void OpenPotentials(ModelPlayer& player)
{
    for (const TableData::ExOpenInfo& row : player.tables.exOpenInfoData)
        if (!OpensSkill(row))
            OpenWithMaterials(player, row);
}

void RaiseSkills(ModelPlayer& player)
{
    // The limit is worked out anew for each level, so it falls as stones are spent. A missing
    // price ends the raising too. RaiseSkill must change the level or the stones, or the loop
    // below would not end.
    const auto isCheap = [&](std::optional<int> cost) {
        return cost && *cost <= player.Spare("soul_stone") * ShareOfALook;
    };
    for (GameData::Skill& skill : player.skillList)
        while (skill.own && isCheap(SkillUpgradeCost(player.tables, skill)))
            RaiseSkill(player, player.tables, skill);
}

void OpenSystems(ModelPlayer& player)
{
    if (!player.HasPassed(player.tables.commonData.GetSystemOpeningUnlockStage()))
        return;
    // The number is fixed before the first opening, so the stones spent meanwhile do not shrink
    // it. Sample makes a whole number of what may be a fraction.
    int openings = player.Sample(player.Spare("soul_stone") * ShareOfALook / SystemOpeningPrice);
    while (openings-- > 0 && OpenSystem(player, player.tables, player.random)) {
    }
}

void TrainPet(ModelPlayer& player)
{
    if (!player.HasPassed(player.tables.commonData.GetPetUnlockStage()))
        return;
    player.account.petOpen = "Y";
    for (const TableData::PetSkillInfo& row : player.tables.petSkillInfoData) {
        OpenPetSkill(player, row);
        // Looked up after the attempt to open it, so a skill that has just been opened is raised
        // in the same visit.
        if (GameData::PetSkill& skill = *player.petSkillList.Find(row.code); skill.use)
            RaisePetSkill(player, player.tables, skill);
    }
}

/// The best grade that so many rolls can be trusted to bring.
int GradeWithinReach(const TableData::CommonData::List& odds, double rolls)
{
    // Percentages add up from the best grade down, since a better grade than the goal is welcome
    // too. Suppose 100 rolls, with 1 percent for the best grade and 4 for the next: the best is
    // expected once, too few, but the two together 5 times, so the next grade is the goal. The
    // list must run from the lowest grade to the best. 0 means that no grade is within reach.
    double percent = 0;
    for (const TableData::Common* row : odds | std::views::reverse)
        if (percent += row->value1; rolls * percent / 100 >= SafeOdds)
            return row->index;
    return 0;
}

void RollSlots(ModelPlayer& player, SlotKind kind, std::string_view stones, const TableData::CommonData::List& odds)
{
    for (GameData::JobStatus* slot : SlotsOf(player, kind, 0)) {
        const bool isJob = kind == SlotKind::Job;
        const double rolls = player.Spare(stones) / SlotPrice(player.tables, *slot);
        // A job slot must hit the right stat as well as the grade, so its rolls count for only one
        // part in the number of job stats.
        const int goal = GradeWithinReach(odds, isJob ? rolls / std::size(JobStats) : rolls);
        // Job slots 0, 1 and 2 want the three damaging stats, and slot 3 begins again with the
        // first.
        const std::string_view stat = isJob ? JobStats[slot->index % DamagingJobStats] : TitleStats[slot->index];
        // Without a goal the slot stays as it is, even with the wrong stat. With one, the wrong
        // stat is rolled away whatever its grade.
        const auto isPoor = [&] { return goal > 0 && (slot->grade < goal || slot->type != stat); };
        while (isPoor() && ReappraiseSlot(player, player.tables, player.random, *slot)) {
        }
    }
}

void RollJobs(ModelPlayer& player)
{
    if (const auto& common = player.tables.commonData; player.HasPassed(common.GetJobUnlockStage()))
        RollSlots(player, SlotKind::Job, "soul_stone", common.GetJobRatio());
}

void RollTitles(ModelPlayer& player)
{
    if (const auto& common = player.tables.commonData; player.HasPassed(common.GetAuthorityUnlockStage()))
        RollSlots(player, SlotKind::Title, "moon_stone", common.GetAuthorityRatio());
}

/// Always the lowest line.
void Connect(ModelPlayer& player)
{
    if (!player.HasPassed(player.tables.commonData.GetConnectUnlockStage()))
        return;
    // The line is drawn once, before spending. The last attempt may still go below it, since only
    // the stock before an attempt is compared.
    const double kept = player.goods.moonstone * (1 - ShareOfALook);
    while (player.goods.moonstone > kept) {
        GameData::Connect& line = *std::ranges::min_element(player.connectList, {}, &GameData::Connect::level);
        if (!AttemptConnect(player.goods, player.tables, player.random, line))
            return;
    }
}

/// The bonus against bosses or against monsters, of which nothing else gives much. It is seen at a glance.
double FactorOfPage(ModelPlayer& player, int page, std::string_view stat)
{
    // Bonuses of the same stat are added to each other, not multiplied.
    double factor = 1;
    for (const GameData::AbilityStatus* core : CoresOf(player, page))
        factor += core->type == stat ? core->value * Percent : 0;
    return factor;
}

/// Rolls the page that is not in use, tries it if it looks good, and stays with it if it gains more against bosses
/// than it loses against monsters.
void RollCores(ModelPlayer& player)
{
    if (!player.HasPassed(player.tables.commonData.GetAbilityUnlockStage()))
        return;
    // Changes the page in use and leaves it changed, so the last call decides which page the
    // player is on.
    const auto strengthWith = [&](int page) {
        player.abilityPage = page;
        return Strength(player, player.tables);
    };
    const double kept = player.goods.linkCoin * (1 - ShareOfALook);
    while (player.goods.linkCoin > kept) {
        // The two pages are numbered 0 and 1. After a switch, the page given up is the one rolled
        // next.
        const int used = player.abilityPage, other = 1 - used;
        if (!ReappraiseCores(player, player.tables, player.random, other))
            return;
        const auto gainOf = [&](std::string_view stat) {
            return FactorOfPage(player, other, stat) / FactorOfPage(player, used, stat);
        };
        // A gain against monsters counts for no more than 1, so it cannot make up for a poor bonus
        // against bosses. Gains of 0.8 and 0.5 give 0.4 and are passed over, while 0.6 and 2 give
        // 0.6 and are tried.
        if (gainOf("bossAddDmg") * std::min(gainOf("extraAddDmg"), 1.0) < ShareWorthATry)
            continue;
        // The order counts: the page in use is measured last, which puts the player back on it.
        const Strength tried = strengthWith(other), held = strengthWith(used);
        const double bossGain = tried.AgainstBoss() / held.AgainstBoss();
        // A boss gain of 1.3 with 0.8 against monsters gives 1.04 and wins. With 1.1 and 0.9 it is
        // 0.99, and the old page stays.
        if (bossGain >= 1 && bossGain * tried.AgainstMonster() > held.AgainstMonster())
            player.abilityPage = other;
    }
}

void RaiseInhibitor(ModelPlayer& player)
{
    // One inhibitor serves for all upgrades, and its refusal is asked for again before each.
    for (const Inhibitor inhibitor{player, player.tables};
         player.HasPassed(player.tables.commonData.GetMutationUnlockStage()) && inhibitor.Refusal().empty();)
        inhibitor.Upgrade();
}

} // namespace

void Grow(ModelPlayer& player)
{
    // Raising skills, rolling jobs and opening systems all look at the spare soul stones, so each
    // depends on what the ones before it left. Moving a step changes what the later ones can
    // afford.
    player.Follow({{System::GoldStats, BuyStats},
                   {System::Book, RaiseBook},
                   {System::Skills, OpenSkills},
                   {System::Potentials, OpenPotentials},
                   {System::Skills, RaiseSkills},
                   {System::Jobs, RollJobs},
                   {System::SystemOpenings, OpenSystems},
                   {System::Pet, TrainPet},
                   {System::Titles, RollTitles},
                   {System::Connector, Connect},
                   {System::Cores, RollCores},
                   {System::Inhibitor, RaiseInhibitor}});
}

} // namespace game::pace
