#include "programs/pace/career.h"

#include "game/server/record_kinds.h"
#include "programs/pace/dungeons.h"
#include "programs/pace/fighting.h"
#include "programs/pace/habits.h"
#include "programs/pace/raids.h"
#include "programs/pace/rewards.h"

namespace game::pace {
namespace {

constexpr double Minute = 60;
constexpr double Hour = 60 * Minute;
constexpr double Day = 24 * Hour;

constexpr double SittingStarts[] = {0, 5 * Hour, 11 * Hour};
constexpr double FirstDaySitting = Hour;
constexpr double LaterSitting = 20 * Minute;

/// The countdown, the boss's entrance and the change of the map.
constexpr double SecondsAroundABoss = 8;

// The hero hunts on while the player is in the menus, which is often at first and then ever more seldom.
constexpr double ShortestHunt = 15;
constexpr double LongestHunt = 4 * Minute;
constexpr double HuntPerSecondPlayed = 0.02;

class Playthrough {
public:
    Playthrough(const Tables& tables, uint64_t seed) : player(tables, seed) {}

    Career Play(int days) &&
    {
        for (int day = 0; day < days && !HasWon(); ++day) {
            if (day > 0)
                TurnDay(player, player.tables);
            for (const double start : SittingStarts) {
                Sit(day * Day + start, day == 0 ? FirstDaySitting : LaterSitting);
                if (start == 0)
                    ClaimDailyRewards(player);
            }
            const int spins = SpinRoulette(player);
            career.days.push_back({std::exchange(player.income, {}), spins, HasFinishedEventPass(player),
                                   std::exchange(player.raids, {})});
        }
        return std::move(career);
    }

private:
    bool HasWon() const { return player.account.stage > player.tables.stageInfoData.GetStageMaxNo(); }

    void Sit(double start, double length)
    {
        if (HasWon())
            return;
        Prospects(player).StayAway(std::max(start - now, 0.0));
        now = std::max(now, start);

        while (now < start + length && !HasWon()) {
            const double hunt = std::clamp(now * HuntPerSecondPlayed, ShortestHunt, LongestHunt);
            Prospects(player).Hunt(hunt);
            now += hunt;
            now += VisitDungeons(player);
            now += VisitRaids(player);
            ClaimWhatIsDue(player);
            TendGear(player);
            Grow(player);
            while (!HasWon() && TryBoss()) {
            }
        }
    }

    bool TryBoss()
    {
        Prospects prospects(player);
        if (prospects.BossSeconds() > BossTimeLimit)
            return false;
        now += SecondsAroundABoss + prospects.BossSeconds();

        const auto& weapon = *std::ranges::find(player.weaponList, true, &GameData::Weapon::own);
        career.milestones.push_back({
            .stage = static_cast<int>(player.account.stage),
            .time = std::chrono::duration<double>(now),
            .power = prospects.Power(),
            .atkLevel = player.statusList.Find(std::string_view("atk"))->level,
            .weapon = weapon.code,
            .weaponLevel = weapon.level,
            .skills = static_cast<int>(std::ranges::count(player.skillList, true, &GameData::Skill::own)),
            .guideSteps = GuideStepsClaimed(player),
        });
        prospects.KillBoss();
        ClaimMissions(player, career.milestones.back().stage);
        return true;
    }

    ModelPlayer player;
    double now = 0;
    Career career;
};

} // namespace

std::optional<FirstSpin> Career::FindFirstSpin(const Tables& tables) const
{
    const auto day = std::ranges::find_if(days, &DayOfPlay::spins);
    if (day == days.end())
        return std::nullopt;
    FirstSpin spin{.day = static_cast<int>(day - days.begin()) + 1};
    for (const TableData::RouletteInfo& prize : tables.rouletteInfoData)
        if (const auto income = day->income.find(prize.goods_type); income != day->income.end())
            spin.daysOfIncome[income->first] =
                std::max(spin.daysOfIncome[income->first], prize.goods_count / income->second);
    return spin;
}

std::optional<int> Career::LastDayOfEventPass() const
{
    const auto day = std::ranges::find_if(days, &DayOfPlay::hasFinishedEventPass);
    return day == days.end() ? std::nullopt : std::optional<int>(day - days.begin() + 1);
}

Career PlayCareer(const Tables& tables, int days, uint64_t seed)
{
    return Playthrough(tables, seed).Play(days);
}

} // namespace game::pace
