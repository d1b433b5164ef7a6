/*
 * Decides whether a slot or a page of cores can be rolled anew, rolls it and takes the price. Both
 * kinds of roll go the same way: check the price, draw stat and grade into a copy, look up the
 * range of values for them, draw the value, and only then write the copy back and pay. A refusal
 * on the way therefore leaves the player's data as it was. Cores also move along a learning step,
 * which raises the lowest grade and value they can get.
 */
#include "game/growth/appraisal_rules.h"

#include "engine/base/numbers.h"
#include "game/core/constants.h"
#include "game/core/rand_util.h"
#include "game/core/weighted_draw.h"
#include "game/data/stats/growth.h"

namespace game {
namespace {

using GameData::AbilityStatus, GameData::JobStatus, TableData::Common, TableData::CommonData;

/// Grades are drawn in hundredths of a percent.
constexpr float GradeRollsPerPercent = 100;

/// What a learning step promises.
struct Guarantee {
    size_t cores = 0; ///< So many, from the first on, have at least `grade`.
    int grade = 0;
    std::optional<double> shareOfBest; ///< Values start at this share of their range's upper end.
};

// Indexed by learning step, from 0 to 6. At step 2, for example, the first two cores have at least
// grade 5 and the third has no promise.
constexpr Guarantee Guarantees[] = {{}, {1, 5}, {2, 5}, {3, 5}, {3, 6}, {3, 6, 0.8}, {3, 6, 0.9}};
constexpr Guarantee BeyondTheSteps{.shareOfBest = 0.9};

SlotKind KindOf(const JobStatus& slot)
{
    return slot.category == growth::TitleCategory ? SlotKind::Title : SlotKind::Job;
}

DBData::Dungeon TowerOf(const PlayerData& player, SlotKind kind)
{
    const DBData::Dungeon* tower = player.dungeonList.Find(kind == SlotKind::Job ? "building" : "prison");
    return tower ? *tower : DBData::Dungeon{};
}

auto StonesOf(const JobStatus& slot)
{
    // A pointer to member, so that the check and the payment pick the same purse by the same rule.
    return KindOf(slot) == SlotKind::Job ? &GameData::Goods::soulstone : &GameData::Goods::moonstone;
}

Attempt<> CheckPrice(double held, int price, std::string_view shortage)
{
    // A price of 0 or less means that there is nothing to buy, not that it is free. Holding
    // exactly the price is enough.
    if (price <= 0)
        return {NotOffered};
    return {held < price ? shortage : ""};
}

std::string_view DrawStat(std::span<const std::string_view> stats, GameRandom& random)
{
    // Relies on the integer `Range` leaving out its upper end; the size itself is no valid index.
    return stats[random.Range(0, static_cast<int>(stats.size()))];
}

/// What the odds leave over goes to their last row. Without any it is 0, for which there are no values.
int DrawGrade(const CommonData::List& odds, GameRandom& random)
{
    const auto weightOf = [](const Common& row) { return row.value1 * GradeRollsPerPercent; };
    // Weights and roll share one scale. Rows of 60 and 30 percent weigh 6000 and 3000, so a roll
    // of 9500 lies past their sum of 9000 and falls to the last row.
    const float roll = random.Range(0.f, 100 * GradeRollsPerPercent);
    if (const Common* row = PickWeighted(odds, weightOf, roll, RunningSum::Reaches))
        return row->index;
    return odds.empty() ? 0 : odds.back()->index;
}

/// Gives the slot a stat and a grade, and answers with the range of their values, if the table has it.
const Common* DrawStatAndGrade(JobStatus& slot, const CommonData& common, int price, GameRandom& random)
{
    // Changes the slot before it is known whether a range exists, so it has to be given a copy. A
    // job's range depends on the price as well as on stat and grade, a title's on stat and grade
    // alone.
    if (KindOf(slot) == SlotKind::Job) {
        slot.type = DrawStat(JobStats, random);
        slot.grade = DrawGrade(common.GetJobRatio(), random);
        return common.GetJobStats(slot.type, slot.grade, price);
    }
    if (slot.index < 0 || slot.index >= std::ssize(TitleStats))
        return nullptr;
    slot.type = TitleStats[slot.index];
    slot.grade = DrawGrade(common.GetAuthorityRatio(), random);
    return common.GetAuthorityStats(slot.type, slot.grade);
}

void DrawTopValue(JobStatus& slot, const Common& range, OwnedList<GameData::JobStack>& stack, GameRandom& random)
{
    // The id is built from the slot as just rolled, so stat and grade have to be set before this
    // call.
    const auto isEarlierTop = [id = GameData::JobStack{slot}](const auto& entry) { return entry.Id() == id.Id(); };
    std::optional<double> best;
    for (const GameData::JobStack& entry : stack)
        if (isEarlierTop(entry))
            best = std::max(best.value_or(entry.value), entry.value);

    // The best earlier value replaces the lower end of the range. With a range of 10 to 20 and an
    // earlier 17, the draw is from 17 to 20; an earlier 20 or more is kept as it is.
    const double least = best.value_or(range.value1);
    slot.value = least >= range.value2 ? least : random.Range(least, range.value2);
    // Removal comes first, because the new entry has the same id and would be removed with the old
    // ones.
    stack.RemoveIf(isEarlierTop);
    stack.Add({slot});
}

} // namespace

std::vector<JobStatus*> SlotsOf(PlayerData& player, SlotKind kind, int page)
{
    // The pointers lead into the player's own list, so writing through them changes the player.
    // Fetch them again after the list may have changed.
    std::vector<JobStatus*> slots;
    for (JobStatus& slot : player.jobStatusList)
        if (KindOf(slot) == kind && slot.tabNo == page)
            slots.push_back(&slot);
    return slots;
}

int FloorOfSlot(int index)
{
    return IntDefine::FloorsPerSlot * (index + 1);
}

bool IsSlotOpen(const PlayerData& player, const JobStatus& slot)
{
    // The highest stage has to be past the slot's floor, not on it. If `FloorsPerSlot` were 10,
    // the slot at index 2 would belong to floor 30 and open at stage 31.
    return TowerOf(player, KindOf(slot)).maxStage > FloorOfSlot(slot.index);
}

int64_t TowerFloor(const PlayerData& player, SlotKind kind)
{
    return TowerOf(player, kind).stage;
}

std::string RankOfFloor(const Tables& tables, SlotKind kind, int64_t floor)
{
    const CommonData& common = tables.commonData;
    const bool isJob = kind == SlotKind::Job;
    if (const Common* rank = isJob ? common.GetJobGrade(floor) : common.GetAuthorityGrade(floor))
        return rank->title;
    const CommonData::List ranks = common.FindAll(isJob ? "job" : "authority", "grade");
    return ranks.empty() ? "" : ranks.back()->title;
}

int SlotPrice(const Tables& tables, const JobStatus& slot)
{
    const CommonData& common = tables.commonData;
    // Slot indices count from 0 but job costs from 1. All titles cost the same.
    return KindOf(slot) == SlotKind::Job ? common.GetJobCost(slot.index + 1) : common.GetAuthorityCost();
}

Attempt<> CheckSlot(const PlayerData& player, const Tables& tables, const JobStatus& slot)
{
    if (!IsSlotOpen(player, slot))
        return {NotOffered};
    return CheckPrice(player.goods.*StonesOf(slot), SlotPrice(tables, slot),
                      KindOf(slot) == SlotKind::Job ? TooFewSoulstones : TooFewMoonstones);
}

Attempt<> ReappraiseSlot(PlayerData& player, const Tables& tables, GameRandom& random, JobStatus& slot)
{
    if (const Attempt<> checked = CheckSlot(player, tables, slot); !checked)
        return checked;

    const int price = SlotPrice(tables, slot);
    // Rolled on a copy, so that a missing range neither alters the slot nor costs anything.
    // `DrawTopValue` does write to the player's stack, but nothing can be refused after it.
    JobStatus rolled = slot;
    const Common* range = DrawStatAndGrade(rolled, tables.commonData, price, random);
    if (!range)
        return {NotOffered};

    if (rolled.grade == TopAppraisalGrade)
        DrawTopValue(rolled, *range, player.jobStackList, random);
    else
        rolled.value = random.Range(range->value1, range->value2);
    slot = rolled;
    player.goods.*StonesOf(slot) -= price;
    return {};
}

std::vector<AbilityStatus*> CoresOf(PlayerData& player, int page)
{
    std::vector<AbilityStatus*> cores;
    for (AbilityStatus& core : player.abilityStatus.data)
        if (core.tabNo == page)
            cores.push_back(&core);
    return cores;
}

bool AreCoresAlike(std::span<AbilityStatus* const> cores)
{
    while (!cores.empty() && cores.front()->type.empty())
        cores = cores.subspan(1);
    // If no core was ever rolled, the loop has emptied the span, and the size test answers before
    // `front()` is used.
    return cores.size() > 1 &&
           std::ranges::all_of(cores, [&](const AbilityStatus* core) { return core->type == cores.front()->type; });
}

std::optional<int> RollsOfLearningStep(const Tables& tables, int step)
{
    const CommonData::List steps = tables.commonData.GetAbilityStep();
    return step >= 0 && step < std::ssize(steps) ? std::optional(Saturate<int>(steps[step]->value1)) : std::nullopt;
}

Attempt<> CheckCores(const PlayerData& player, const Tables& tables)
{
    return CheckPrice(player.goods.linkCoin, tables.commonData.GetAbilityCost(), "링크스톤이 부족합니다.");
}

Attempt<> ReappraiseCores(PlayerData& player, const Tables& tables, GameRandom& random, int page)
{
    if (const Attempt<> checked = CheckCores(player, tables); !checked)
        return checked;
    const std::vector<AbilityStatus*> cores = CoresOf(player, page);
    if (cores.empty())
        return {NotOffered};

    // The roll that reaches a step has that step's guarantee already.
    GameData::AbilityStatusData& learning = player.abilityStatus;
    const std::optional<int> rollsOfStep = RollsOfLearningStep(tables, learning.step);
    // `exp` is not reset when a step is left, so the table holds running totals. If a step asks
    // for 50, the roll made at 49 still belongs to it and the one made at 50 is the first of the
    // next step. One roll advances by one step at most.
    const int step = learning.step + (rollsOfStep && learning.exp >= *rollsOfStep ? 1 : 0);
    const Guarantee& guarantee = step >= 0 && step < std::ssize(Guarantees) ? Guarantees[step] : BeyondTheSteps;

    const CommonData& common = tables.commonData;
    // All cores are rolled before any is written, so a missing range for the last one leaves the
    // whole page, the learning and the coins untouched.
    std::vector<AbilityStatus> rolled;
    for (size_t place = 0; place < cores.size(); ++place) {
        AbilityStatus& core = rolled.emplace_back(*cores[place]);
        core.type = DrawStat(CoreStats, random);
        core.grade =
            std::max(DrawGrade(common.GetAbilityRatio(), random), place < guarantee.cores ? guarantee.grade : 0);
        const Common* range = common.GetAbilityStats(core.type, core.grade);
        if (!range)
            return {NotOffered};
        // With a share, the lower end of the range no longer counts: for an upper end of 50 and a
        // share of 0.8 the value lies between 40 and 50.
        const double least = guarantee.shareOfBest ? range->value2 * *guarantee.shareOfBest : range->value1;
        core.value = random.Range(least, range->value2);
    }

    for (size_t place = 0; place < cores.size(); ++place)
        *cores[place] = rolled[place];
    learning.step = step;
    ++learning.exp;
    player.goods.linkCoin -= common.GetAbilityCost();
    return {};
}

} // namespace game
