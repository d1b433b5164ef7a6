#include "programs/pace/career.h"

#include "programs/pace/fighting.h"
#include "programs/pace/habits.h"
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

class Career {
public:
    Career(const Tables& tables, uint64_t seed) : player(tables, seed) {}

    std::vector<Milestone> Play(int days) &&
    {
        for (int day = 0; day < days; ++day) {
            for (const double start : SittingStarts) {
                Sit(day * Day + start, day == 0 ? FirstDaySitting : LaterSitting);
                if (start == 0)
                    ClaimDailyRewards(player, day + 1);
            }
        }
        return std::move(milestones);
    }

private:
    bool HasWon() const { return player.account.stage > player.tables.stageInfoData.GetStageMaxNo(); }

    void Sit(double start, double length)
    {
        if (HasWon())
            return;
        Prospects(player).StayAway(std::max(start - now, 0.0));
        now = start;

        while (now < start + length && !HasWon()) {
            const double hunt = std::clamp(now * HuntPerSecondPlayed, ShortestHunt, LongestHunt);
            Prospects(player).Hunt(hunt);
            now += hunt;
            Spend(player);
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
        milestones.push_back({
            .stage = static_cast<int>(player.account.stage),
            .time = std::chrono::duration<double>(now),
            .power = prospects.Power(),
            .atkLevel = player.statusList.Find(std::string_view("atk"))->level,
            .weapon = weapon.code,
            .weaponLevel = weapon.level,
            .skills = static_cast<int>(std::ranges::count(player.skillList, true, &GameData::Skill::own)),
        });
        prospects.KillBoss();
        ClaimStageRewards(player, milestones.back().stage);
        return true;
    }

    ModelPlayer player;
    double now = 0;
    std::vector<Milestone> milestones;
};

} // namespace

std::vector<Milestone> PlayCareer(const Tables& tables, int days, uint64_t seed)
{
    return Career(tables, seed).Play(days);
}

} // namespace game::pace
