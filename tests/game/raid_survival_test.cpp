#include "engine/app/random.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"
#include "game/startup/boot.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/driven.h"
#include "tests/support/raid_party.h"
#include "tests/support/seeds.h"

// Four members play a raid over slow lines, and at steps that a seed chooses something befalls them.
// RAID_SEEDS=100-199 plays those seeds in place of the usual few.

using namespace game;

namespace {

constexpr int FramesPerSecond = 60;
constexpr float MostLag = 0.3f;
constexpr int MostMishaps = 5;
/// About as many as a member goes through from the waiting room to the first wave, and to the result.
constexpr int StepsToBegin = 8;
constexpr int StepsOfARaid = 28;
constexpr int MostSeconds = 600;
constexpr int LongestPause = 13;
constexpr float MostSecondsApart = 1;

NAMED_ENUM(Kind, Blink, Pause, StayAway, Exit, Quit, Cut, Kill)

struct Mishap {
    Kind kind;
    bool hitsMaster;
    int afterSteps;
    int framesLater; ///< Counts down once that step has come.
};

struct Member {
    std::string name;
    bool isRunning = true;
    bool isUntouched = true;
    bool isMaster = false;
    bool hasEnded = false;
    bool hasWon = false;
    bool isBack = false;
    int framesAway = 0;
    int framesOfResult = 0;
    int steps = 0;
    float secondsLeft = 0; ///< On his clock of the raid; 0 while it does not run or he is away.
    std::tuple<MultiGameState, SceneType, int, OnlineRaidPlayerState, bool> step;
};

int RaidsPaid()
{
    const auto* plays = DataManager::Instance()->configList.Find("multi_raid", "play_count");
    return plays ? static_cast<int>(plays->value1) : 0;
}

/// So that the last member who is left still wins in good time, and a clock that runs out means that somebody hung.
/// Some of those who march on the end line get through.
void WeakenMonsters()
{
    auto& waves = TableManager::Instance()->multiRaidWaveInfoData;
    std::vector rows = waves.Rows();
    const float usual = rows.front().monHp;
    for (TableData::MultiRaidWaveInfo& wave : rows)
        wave.monHp = wave.waveType == "Defense" ? usual * 3 : wave.monCount == 1 ? usual * 2 : usual / 5;
    waves.SetCollection(std::move(rows));
}

struct RaidSurvival : DrivenTest, testing::WithParamInterface<int> {
    RaidSurvival() : DrivenTest(game::Boot) {}

    void TakeUp(const Member& member)
    {
        Driver::TakeUp(member.name);
        Game();
    }

    /// What the player sees and does in one frame: he starts if he may, gives up if he is left alone in the waiting
    /// room, and looks at his result for a moment.
    void Attend(Member& member)
    {
        TakeUp(member);
        member.secondsLeft = 0;
        if (member.framesAway > 0 && --member.framesAway == 0)
            Do("foreground");
        const SceneType scene = SceneMoveManager::Instance()->currentSceneType;
        member.isBack = scene == SceneType::BattleScene && !UIManager::Instance()->IsLoadingScreen();
        member.isMaster = RoomClient::Main().IsMasterClient();
        if (member.framesAway > 0)
            return;
        if (UIManager::Instance()->IsOpenUI(UIType::PopupOnlineRaid_Clear) && --member.framesOfResult <= 0)
            UIManager::Instance()->CloseStackUI();

        const OnlineRaidBattleManager* raid = OnlineRaidBattleManager::Instance();
        RaidMember* own = RaidMember::Local();
        if (!raid || !own)
            return;

        const auto step = std::tuple(raid->GameState(), scene, own->Round(), own->State(), raid->HasEnded());
        member.steps += std::exchange(member.step, step) != step;
        if (raid->HasEnded() && !std::exchange(member.hasEnded, true) &&
            raid->GameState() != MultiGameState::GameFinish)
            Tell(member, fmt::format("no win in wave {}", raid->Round()));
        if (raid->GameState() == MultiGameState::GameStart && !raid->HasEnded())
            member.secondsLeft = Hud<BossBar>().CurrentAdventTimer() * raid->MultiRaidInfo().raidPlaytime;
        member.hasWon |= raid->GameState() == MultiGameState::GameFinish;

        if (!raid->IsUnderWay() && member.isMaster && frame % FramesPerSecond == FramesPerSecond - 1) {
            if (RoomClient::Main().Members().size() > 1)
                return MultiManager::Instance()->SetReady();
            member.isUntouched = false;
            MultiManager::Instance()->LeaveForStage();
        }
    }

    void Tell(const Member& member, std::string_view what)
    {
        story += fmt::format("{:.2f} s, {}{} at step {}: {}\n", 1.0 * frame / FramesPerSecond, member.name,
                             member.isMaster ? " (master)" : "", member.steps, what);
    }

    void Befall(Member& member, Kind kind)
    {
        Tell(member, NameOf(kind));
        TakeUp(member);
        member.isUntouched &= kind == Kind::Blink;
        switch (kind) {
        case Kind::Blink: return SendAway(member, 0.02f, 1);
        case Kind::Pause: return SendAway(member, 1, LongestPause);
        case Kind::StayAway: return SendAway(member, MostSeconds, MostSeconds);
        case Kind::Exit: return MultiManager::Instance()->LeaveForStage();
        case Kind::Quit: return Game().RequestClose();
        case Kind::Cut: return void(Line().Cut({}));
        case Kind::Kill: return Kill();
        }
    }

    void SendAway(Member& member, float leastSeconds, float mostSeconds)
    {
        member.framesAway = static_cast<int>(dice.Range(leastSeconds, mostSeconds) * FramesPerSecond);
        Do("background");
    }

    void LetMishapsHappen()
    {
        const int steps = std::ranges::max(party, {}, &Member::steps).steps;
        for (Mishap& mishap : mishaps) {
            if (steps < mishap.afterSteps || mishap.framesLater-- != 0)
                continue;
            const auto master = std::ranges::find_if(party, [](Member& one) { return one.isRunning && one.isMaster; });
            Member& victim = mishap.hitsMaster && master != party.end() ? *master : party[dice.Range(0, 4)];
            if (IsRunning(victim) && !victim.isBack && victim.framesAway == 0)
                Befall(victim, mishap.kind);
        }
    }

    bool IsRunning(Member& member)
    {
        Driver::TakeUp(member.name);
        return member.isRunning = !HasQuit();
    }

    /// False when nobody is left in the raid.
    bool PlayFrame()
    {
        LetMishapsHappen();
        // Those who stay away look in again when nobody else is left.
        if (std::ranges::all_of(party, [](Member& one) { return !one.isRunning || one.isBack || one.framesAway > 0; }))
            for (Member& member : party)
                member.framesAway = std::min(member.framesAway, LongestPause * FramesPerSecond);

        const Member* playing = nullptr;
        for (Member& member : party)
            if (IsRunning(member)) {
                Attend(member);
                playing = member.isBack && member.framesAway == 0 ? playing : &member;
            }
        CompareClocks();
        if (playing) {
            TakeUp(*playing);
            RunFrames(1);
        }
        return playing;
    }

    /// The clocks may differ only while a message is under way.
    void CompareClocks()
    {
        std::vector<float> clocks;
        for (const Member& member : party)
            if (member.isRunning && member.secondsLeft > 0)
                clocks.push_back(member.secondsLeft);
        const auto [least, most] = std::ranges::minmax_element(clocks);
        framesApart = clocks.empty() || *most - *least < MostSecondsApart ? 0 : framesApart + 1;
        longestApart = std::max(longestApart, framesApart);
    }

    Random dice{static_cast<uint64_t>(GetParam())};
    std::array<Member, 4> party{{{"Ann"}, {"Bo"}, {"Cy"}, {"Dee"}}};
    std::vector<Mishap> mishaps;
    int frame = 0;
    int framesApart = 0;
    int longestApart = 0;
    std::string story;
};

TEST_P(RaidSurvival, WhoeverIsLeftFinishesAndNobodyIsPaidTwice)
{
    Do(fmt::format("seed {}", GetParam()));
    ASSERT_TRUE(
        GatherRaid(*this, std::array{party[0].name, party[1].name, party[2].name, party[3].name}, WeakenMonsters));
    for (Member& member : party) {
        TakeUp(member);
        Line().lag = ToTicks(dice.Range(0.0f, MostLag));
        member.framesOfResult = dice.Range(0, 2 * FramesPerSecond);
    }
    // Most come hard on the heels of a step, while its messages are under way, and some together.
    for (int count = dice.Range(1, MostMishaps + 1), step = 0; count > 0; --count) {
        if (mishaps.empty() || dice.Range(0, 3) > 0)
            step = dice.Range(0, dice.Range(0, 3) == 0 ? StepsToBegin : StepsOfARaid);
        mishaps.push_back({.kind = static_cast<Kind>(dice.Range(0, static_cast<int>(Kind::Kill) + 1)),
                           .hitsMaster = dice.Range(0, 2) == 0,
                           .afterSteps = step,
                           .framesLater = static_cast<int>(std::pow(dice.Range(0.0f, 1.0f), 2) * 5 * FramesPerSecond)});
    }

    while (frame < MostSeconds * FramesPerSecond && PlayFrame())
        ++frame;

    fmt::print("seed {} took {} s:\n{}", GetParam(), frame / FramesPerSecond, story);
    EXPECT_LT(longestApart, 2 * FramesPerSecond) << "the raid's clocks differ";
    for (Member& member : party) {
        SCOPED_TRACE(member.name);
        if (IsRunning(member)) {
            ASSERT_TRUE(member.isBack) << Do("routines");
            EXPECT_TRUE(member.hasWon || !member.isUntouched) << "the others' mishaps have cost him the raid";
            Do("run 3");
            EXPECT_EQ(RoomClient::Main().State(), ClientState::Disconnected);
            Do("close");
        }
        // What the server has is what counts.
        Play({"restart", "go BattleScene"});
        EXPECT_LE(RaidsPaid(), 1);
        if (member.hasWon && member.isUntouched)
            EXPECT_EQ(RaidsPaid(), 1);
        Kill();
    }
}

INSTANTIATE_TEST_SUITE_P(Seeded, RaidSurvival, testing::ValuesIn(SeedsFrom("RAID_SEEDS")),
                         [](const auto& seed) { return std::to_string(seed.param); });

} // namespace
