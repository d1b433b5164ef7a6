/*
 * Finds the longest frame when a reward screen opens, the roulette spins or a hundred mails are
 * claimed. Each benchmark starts its own Session, opens the menu and gives its last tap to
 * ReportTap. From there Session::ReportOpening draws three seconds of the fight, then makes the
 * tap in the first frame of one measured second. That time is set by hand, so each registration
 * needs WorstFrame.
 */
#include "bench/session.h"
#include "engine/app/temporary_folder.h"
#include "game/data/data_manager.h"

#include <benchmark/benchmark.h>
#include <fstream>

namespace {

constexpr int Mails = 100;

/// The longest frame includes the local server's work.
void ReportTap(benchmark::State& state, Session& session, const std::string& button)
{
    session.ReportOpening(state, [&] { session.Do("tap " + button); });
}

void OpenMenu(Session& session)
{
    session.Do("tap MenuBtn");
    session.RunSeconds(1);
}

/// In a game that has never shown the screen.
void RewardScreenOpens(benchmark::State& state, const char* tile)
{
    Session session;
    OpenMenu(session);
    ReportTap(state, session, std::string("SubMenu/") + tile);
}
BENCHMARK_CAPTURE(RewardScreenOpens, quests, "Quest")->Apply(WorstFrame);
BENCHMARK_CAPTURE(RewardScreenOpens, passes, "Pass")->Apply(WorstFrame);
BENCHMARK_CAPTURE(RewardScreenOpens, attendance, "Attendance")->Apply(WorstFrame);
BENCHMARK_CAPTURE(RewardScreenOpens, dice, "Dice")->Apply(WorstFrame);
BENCHMARK_CAPTURE(RewardScreenOpens, roulette, "Roulette")->Apply(WorstFrame);

void RouletteSpins(benchmark::State& state)
{
    Session session;
    OpenMenu(session);
    // Opens the screen ahead of the unmeasured three seconds, so the measured second holds the
    // spin and not the opening.
    session.Do("tap SubMenu/Roulette");
    ReportTap(state, session, "ButtonSpin");
}
BENCHMARK(RouletteSpins)->Apply(WorstFrame);

std::string PlayerWithMails()
{
    std::string mails;
    // The mails are numbered 1001 to 1100, and the weapons go round: mail 1 holds w_item2, mail 19
    // w_item20 and mail 20 w_item1.
    for (int number = 1; number <= Mails; ++number)
        mails += fmt::format(R"({}{{"idx": "{}", "enddate": "2099-01-01 00:00:00", )"
                             R"("item": [["dia", "", "5"], ["equip", "w_item{}", "1"]]}})",
                             number > 1 ? "," : "", 1000 + number, 1 + number % 20);
    return R"({"user": {"nick": "Postman", "stage": 1, "maxstage": 1}, "startGame": "Y", "mail": [)" + mails + "]}";
}

void HundredMailsAreClaimed(benchmark::State& state)
{
    const engine::TemporaryFolder folder;
    const std::string file = folder.path / "postman.json";
    // The unnamed stream closes at the end of this statement, so the file is complete before the
    // session reads it.
    std::ofstream(file) << PlayerWithMails();

    Session session(file);
    OpenMenu(session);
    session.Do("tap SubMenu/Post");
    ReportTap(state, session, "AllReceiveBtn");
    if (!game::DataManager::Instance()->postList.empty())
        state.SkipWithError("the mails were not claimed");
}
BENCHMARK(HundredMailsAreClaimed)->Apply(WorstFrame);

} // namespace
