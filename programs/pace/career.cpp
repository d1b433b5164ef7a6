/*
 * Reckons how far a model player gets, day by day, without running the game. Play goes through the
 * days and their sittings, and Sit repeats a round of hunting, dungeons, raids, menus and bosses
 * until its time is up. Everything works on one player and one clock, now, in seconds since the
 * account was made. Whatever takes time has to add to that clock, because it both ends the
 * sittings and dates the milestones.
 */
#include "programs/pace/career.h"

#include "game/battle/stage_arena.h"
#include "game/data/record_kinds.h"
#include "programs/pace/dungeons.h"
#include "programs/pace/fighting.h"
#include "programs/pace/habits.h"
#include "programs/pace/raids.h"
#include "programs/pace/rankings.h"
#include "programs/pace/rewards.h"
#include "programs/rhythm.h"

namespace game::pace {
namespace {

constexpr double Minute = 60;
constexpr double Hour = 60 * Minute;
constexpr double Day = 24 * Hour;

/// The countdown, the boss's entrance and the change of the map.
constexpr double SecondsAroundABoss = 12;
/// A boss is tried again and again, and falls when the rolls go well.
constexpr double LuckOfTheBestTry = 1.2;

// As build/first_day takes them: the prologue and the first missions, a round of the red dots, and the videos.
constexpr double SecondsOfTheOpening = 220;
constexpr double SecondsOfALook = 50;
constexpr double SecondsOfTheErrands = 150;
constexpr int StageOfTheFirstErrands = 10;

/// After them, the player looks through the menus once a sitting.
constexpr int BusyDays = 21;

/// The shortest that the sleep screen can be set to.
constexpr double MeasuringSeconds = 5 * Minute;
constexpr int StagesBetweenCopies = 5;

class Playthrough {
public:
    Playthrough(const Tables& tables, const Plan& plan)
        : player(tables, plan),
          lastStage(std::min<int>(plan.lastStage, tables.stageInfoData.GetStageMaxNo())),
          career{.newAccount = player}
    {}

    // Only for a temporary, as the career is moved out at the end and the object is spent.
    Career Play(int days) &&
    {
        for (; player.day < days && !HasWon(); ++player.day) {
            if (!player.IsNewcomer()) {
                TurnDay(player, player.tables);
                player.Follow({{System::Rankings, CloseRankings}});
            }
            for (const int hour : rhythm::SittingHours) {
                Sit(player.day * Day + hour * Hour,
                    Minute * (player.IsNewcomer() ? rhythm::MinutesOfASittingAtFirst : rhythm::MinutesOfASittingLater));
                // A copy, since the day's ledger goes on filling in later sittings.
                if (player.IsNewcomer() && hour == 0)
                    career.firstHour = player.today.ledger;
            }
            player.Follow({{System::Roulette, SpinRoulette}});
            player.today.hasFinishedEventPass = HasFinishedEventPass(player);
            // Leaves a blank day behind for the next one. The day on which the last stage falls is
            // pushed too, though it was cut short.
            career.days.push_back(std::exchange(player.today, {}));
        }
        return std::move(career);
    }

private:
    bool HasWon() const { return player.HasPassed(lastStage); }

    void Sit(double start, double length)
    {
        if (HasWon())
            return;
        // A sitting may overrun the start of the next, and then no time away is counted. The very
        // first starts at 0 while the clock already stands at 220, so its hour ends at 3600 all
        // the same.
        Prospects(player).StayAway(std::max(start - now, 0.0));
        now = std::max(now, start);

        // Starts out stuck, so that each sitting opens with a long hunt. Later rounds wait only if
        // the last boss was too strong. The time is checked between rounds, so a round once begun
        // is finished.
        for (bool isStuck = true; now < start + length && !HasWon();) {
            const double hunt = SecondsOfALook + (isStuck ? SecondsOfWaiting(length) : 0);
            Prospects(player).Hunt(hunt);
            now += hunt;
            now += VisitDungeons(player);
            player.Use(System::Raid, [&] { now += VisitRaids(player); });
            LookThroughTheMenus();
            isStuck = false;
            for (const double end = now + rhythm::LongestRowOfBosses; now < end && !isStuck && !HasWon();)
                isStuck = !TryBoss();
        }
        if (!HasWon() && !player.IsNewcomer())
            player.Use(System::HuntingRecords, [&] { Measure(); });
    }

    // From day 21 on, the hunt is as long as the whole sitting, which leaves room for just one
    // round.
    double SecondsOfWaiting(double sitting) const { return player.day < BusyDays ? rhythm::HuntAfter(now) : sitting; }

    void LookThroughTheMenus()
    {
        ClaimWhatIsDue(player);
        // Only the added steps get the present moment: going from 5 to 7 dates two and leaves the
        // first five as they were.
        career.guideSteps.resize(GuideStepsClaimed(player), Now());
        // Once a day at most. The day is noted only after the stage check holds, so a look made
        // too early does not use up the errands, and the initial -1 lets day 0 count.
        if (player.HasPassed(StageOfTheFirstErrands) && std::exchange(dayOfLastErrands, player.day) != player.day) {
            ClaimDailyRewards(player);
            RunErrands(player);
            now += SecondsOfTheErrands;
        }
        GoShopping(player);
        TendGear(player);
        Grow(player);
    }

    /// The game is left on behind the sleep screen for a while before it is closed.
    void Measure()
    {
        Prospects prospects(player);
        prospects.Hunt(MeasuringSeconds);
        prospects.SetRecord();
        now += MeasuringSeconds;
    }

    bool TryBoss()
    {
        Prospects prospects(player);
        // A lost try costs time as well, but no more than the fight's limit.
        now += SecondsAroundABoss + std::min<double>(prospects.BossSeconds(), BossAdventTime);
        // Were the limit 30 seconds, a boss that needs 36 would still fall and one that needs 37
        // would not.
        if (prospects.BossSeconds() > BossAdventTime * LuckOfTheBestTry)
            return false;
        prospects.KillBoss();

        // Taken after the kill, so that the milestone counts the stage just passed.
        const int stage = career.stages.emplace_back(Now()).stage;
        if (stage % StagesBetweenCopies == 0)
            career.players[stage] = player;
        player.Use(System::Missions, [&] { ClaimMissions(player, stage); });
        return true;
    }

    Milestone Now() const
    {
        return {static_cast<int>(player.account.maxStage) - 1, Days(now / Day),
                static_cast<int64_t>(player.experience)};
    }

    ModelPlayer player;
    int lastStage;
    double now = SecondsOfTheOpening;
    int dayOfLastErrands = -1;
    Career career;
};

} // namespace

Career PlayCareer(const Tables& tables, const Plan& plan)
{
    return Playthrough(tables, plan).Play(plan.days);
}

} // namespace game::pace
