/*
 * Runs coroutines in a test world, 60 frames to the second, and checks when they wake, how they
 * end and what is logged. The fixture's routines write to frames or notes as they go, and the
 * tests compare that record with the expected one. Routines start on component, which ends them
 * with its owner, or through group, which can also restart, pause and stop them. Time moves only
 * in RunFrames and RunSeconds, so the frame numbers are exact.
 */
#include "engine/routine/scheduler.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct RoutineTest : WorldTest {
    Routine NoteFrames(double period, int count)
    {
        for (int i = 0; i < count; ++i) {
            co_await Seconds(period);
            frames.push_back(world.clock.frame);
        }
    }

    Routine Work(std::string name, double seconds)
    {
        notes.push_back(name + " starts");
        // The guard lives in the coroutine's frame with its copy of name, so the end is noted
        // after a full wait and also when the routine is stopped during it.
        const ScopeGuard end([&] { notes.push_back(name + " ends"); });
        co_await Seconds(seconds);
    }

    Routine StopItself()
    {
        const ScopeGuard end([&] { notes.push_back("cleaned up"); });
        co_await NextFrame();
        // The stop takes hold at the next co_await: the line after it still runs, "went on" is
        // never noted.
        group.Stop();
        notes.push_back("finished its step");
        co_await NextFrame();
        notes.push_back("went on");
    }

    Task<int> Doubled(Answer<int> answer) { co_return 2 * co_await answer; }
    Routine NoteDoubled(Answer<int> answer) { notes.push_back(std::to_string(co_await Doubled(answer))); }

    Routine Fail()
    {
        co_await NextFrame();
        throw std::runtime_error("no such row");
    }

    Routine CleanUpInVain()
    {
        const ScopeGuard last([&] { notes.push_back("cleaned up"); });
        // Guards run in reverse order, so this one throws first and the one above must still run.
        // An exception leaving a destructor during unwinding would terminate the program, so
        // ScopeGuard has to catch it.
        const ScopeGuard end([] { throw std::runtime_error("no such effect"); });
        co_await NextFrame();
        throw std::runtime_error("no such row");
    }

    Routine NoteAfterRealSecond()
    {
        co_await RealSeconds(1);
        frames.push_back(world.clock.real / FrameTicks);
    }

    std::vector<int64_t> frames;
    std::vector<std::string> notes;
    Component& component = Object::Create("Owner").Add<Component>();
    RoutineGroup group{&component};
};

// 0.05f is slightly more than 0.05 as a double, yet each wait must take exactly 3 frames. Counting
// from frame 6000, the first ends in 6003 and the thousandth in 9000.
TEST_F(RoutineTest, RepeatedWaitsNeverDrift)
{
    RunSeconds(100);
    component.Start(NoteFrames(0.05f, 1000));
    RunSeconds(51);
    ASSERT_EQ(frames.size(), 1000u);
    for (size_t i = 0; i < frames.size(); ++i)
        ASSERT_EQ(frames[i], 6000 + 3 * (static_cast<int64_t>(i) + 1));
}

TEST_F(RoutineTest, WaitsOnThePhysicsStepKeepTheirAverage)
{
    component.Start(NoteFrames(0.05, 100), Step::Physics);
    RunSeconds(5);
    EXPECT_EQ(frames.size(), 100u);
    EXPECT_EQ(frames.back(), 300);
}

TEST_F(RoutineTest, AWaitOfNothingEndsInALaterFrame)
{
    world.inbox->Post([this] { component.Start(NoteFrames(0, 2)); });
    RunFrames(5);
    EXPECT_THAT(frames, ElementsAre(2, 3));
}

// At scale 3 a second takes 20 frames: the first note falls in frame 20, and the pause at 30 holds
// back the one due in 40. The real second runs on and ends after 60 frames.
TEST_F(RoutineTest, RealTimeIgnoresTheScaleAndRunsWhilePaused)
{
    world.clock.scale = 3;
    component.Start(NoteFrames(1, 2));
    component.Start(NoteAfterRealSecond());
    RunFrames(30);
    world.SetPaused(true);
    RunFrames(60);
    EXPECT_THAT(frames, ElementsAre(20, 60));
}

TEST_F(RoutineTest, RestartCleansUpBeforeTheNewFirstStep)
{
    group.Restart(Work("a", 1));
    group.Restart(Work("b", 1));
    EXPECT_THAT(notes, ElementsAre("a starts", "a ends", "b starts"));
}

TEST_F(RoutineTest, AKeptRoutineIsTheOneToWaitFor)
{
    group.StartUnlessRunning(Work("a", 1));
    const RoutineHandle kept = group.StartUnlessRunning(Work("b", 1));
    EXPECT_TRUE(kept.IsRunning());
    RunSeconds(1);
    EXPECT_FALSE(kept.IsRunning());
    EXPECT_THAT(notes, ElementsAre("a starts", "a ends"));
}

TEST_F(RoutineTest, AQueueKeepsItsOrderWhenOneInTheMiddleIsStopped)
{
    Tagged("queue").Enqueue(Work("a", 1));
    Tagged("queue").Enqueue(Work("b", 1)).Stop();
    Tagged("queue").Enqueue(Work("c", 1));
    RunSeconds(3);
    EXPECT_THAT(notes, ElementsAre("a starts", "a ends", "c starts", "c ends"));
}

TEST_F(RoutineTest, ARoutineThatStopsItselfFinishesItsStep)
{
    group.Restart(StopItself());
    RunFrames(3);
    EXPECT_THAT(notes, ElementsAre("finished its step", "cleaned up"));
}

TEST_F(RoutineTest, DeactivationEndsOnlyThoseThatAskedForIt)
{
    component.Start(Work("lasting", 9));
    component.Start(Work("shown", 9), Step::Frame, EndsOn::Deactivation);
    component.Owner().SetActive(false);
    component.Start(Work("refused", 9), Step::Frame, EndsOn::Deactivation);
    EXPECT_THAT(notes, ElementsAre("lasting starts", "shown starts", "shown ends"));
    component.Owner().Destroy();
    EXPECT_EQ(notes.back(), "lasting ends");
}

// The wait needs 60 frames: 20 pass before the pause and 40 after it, so it ends in 20 + 100 + 40
// = 160.
TEST_F(RoutineTest, APauseStopsTheWaitsClock)
{
    group.Restart(NoteFrames(1, 1));
    RunFrames(20);
    group.SetPaused(true);
    RunFrames(100);
    group.SetPaused(false);
    RunFrames(100);
    EXPECT_THAT(frames, ElementsAre(160));
}

// Copies of an Answer share one state. The first routine resumes within answer(21), the stopped
// one notes nothing, answer(5) changes nothing, and the routine started last still gets 21.
TEST_F(RoutineTest, AnAnswerResumesInsideTheCallAndCountsOnce)
{
    const Answer<int> answer;
    component.Start(NoteDoubled(answer));
    component.Start(NoteDoubled(answer)).Stop();
    answer(21);
    answer(5);
    component.Start(NoteDoubled(answer));
    EXPECT_THAT(notes, ElementsAre("42", "42"));
}

TEST_F(RoutineTest, AnExceptionEndsOneRoutineAndIsLoggedWithItsName)
{
    const LoggedErrors errors;
    component.Start(Fail());
    component.Start(NoteFrames(0.05, 1));
    RunFrames(3);
    EXPECT_THAT(errors.lines, ElementsAre("routine Fail: no such row"));
    EXPECT_THAT(frames, ElementsAre(3));
}

TEST_F(RoutineTest, AnExceptionInACleanUpIsLoggedAndTheOthersFollow)
{
    const LoggedErrors errors;
    component.Start(CleanUpInVain()).Stop();
    component.Start(CleanUpInVain());
    RunFrames(3);
    EXPECT_THAT(errors.lines, ElementsAre("cleaning up: no such effect", "cleaning up: no such effect",
                                          "routine CleanUpInVain: no such row"));
    EXPECT_THAT(notes, ElementsAre("cleaned up", "cleaned up"));
}

// The two calls named "kept" run in frames 6 and 12, neither replacing the other. The repeated one
// runs in frame 1 and nine frames later in 10; cancelling then also drops the single call due in
// frame 18.
TEST_F(RoutineTest, DelayedCallsPileUpRunWhileInactiveAndAreCancelledByName)
{
    const auto note = [this] { frames.push_back(world.clock.frame); };
    component.CallLater("kept", 0.1, note);
    component.CallLater("kept", 0.2, note);
    component.CallLater("dropped", 0.3, note);
    component.CallRepeatedly("dropped", 0, 0.15, note);
    component.Owner().SetActive(false);
    RunFrames(10);
    component.CancelCalls("dropped");
    EXPECT_FALSE(component.IsCallPending("dropped"));
    RunFrames(60);
    EXPECT_THAT(frames, ElementsAre(1, 6, 10, 12));
}

TEST_F(RoutineTest, RoutinesCanBeListedWithWhatTheyWaitFor)
{
    component.Start(NoteFrames(1.5, 1));
    EXPECT_THAT(Service<Scheduler>().Describe(), ElementsAre("NoteFrames waits for 1.50 s"));
}

} // namespace
