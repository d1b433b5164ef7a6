/*
 * Steps particle effects through a test world and checks when they end, how often they say so and
 * where their particles are drawn. MakeEffect builds an object from JSON and counts its finished
 * signals in timesFinished; FramesUntilItEnds then runs the world until the effect stops playing
 * and returns the frames that took. The expected numbers rest on 60 frames to a second, so a life
 * of 0.5 is 30 frames.
 */
#include "engine/app/random.h"
#include "engine/asset/assets.h"
#include "engine/draw/particles.h"
#include "engine/draw/screen.h"
#include "engine/scene/pool.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

using namespace engine;

namespace {

constexpr std::string_view HalfASecond =
    R"({"Particles": {"emitters": [{"sprites": ["AtlasEffect/spark"], "count": 3, "life": [0.5], "speed": [1, 9]}]}})";

struct ParticlesTest : WorldTest {
    Particles& MakeEffect(std::string_view json)
    {
        Particles& effect = *Make(json).Get<Particles>();
        // The effect may already be playing here, yet no signal is missed: even one without
        // emitters ends in the first frame that is run, not while it is being made.
        effect.finished.Listen(effect, [this] { ++timesFinished; });
        return effect;
    }

    int FramesUntilItEnds(const Particles& effect)
    {
        const int64_t start = world.clock.frame;
        EXPECT_TRUE(RunUntil([&] { return !effect.IsPlaying(); }, 10));
        return static_cast<int>(world.clock.frame - start);
    }

    int timesFinished = 0;
};

TEST_F(ParticlesTest, EndsWithItsLastParticleAndSaysSoOnce)
{
    // The last particle decides. A delay of 1 and a life of 0.1 give 60 + 6 = 66 frames. With
    // every 0.25 and duration 1, births fall at 0, 0.25, 0.5 and 0.75 s, so 45 + 6 = 51; the very
    // end of the duration bears nothing. A stagger of 0.25 puts the third particle at 0.5 s, hence
    // 30 + 30 = 60.
    const std::pair<std::string, int> cases[] = {
        {R"("emitters": [])", 1},
        {R"("emitters": [{"life": [0]}])", 1},
        {R"("emitters": [{"life": [0.5]}])", 30},
        {R"("emitters": [{"life": [0.1]}, {"life": [0.1], "delay": 1}])", 66},
        {R"("emitters": [{"life": [0.1], "every": 0.25}], "duration": 1)", 51},
        {R"("emitters": [{"life": [0.1], "every": 0.25}])", 6},
        {R"("emitters": [{"life": [0.1], "every": 1e-9}], "duration": 1)", 65},
        {R"("emitters": [{"life": [0.5]}], "timeScale": 2)", 15},
        {R"("emitters": [{"life": [0.5], "count": 3, "stagger": 0.25}])", 60},
        {R"("phase": "in", "phases": [{"name": "in", "duration": 1, "next": "out", "emitters": [{"life": [0.1]}]},
                                      {"name": "out", "emitters": [{"life": [0.5]}]}])",
         90},
    };
    for (const auto& [settings, frames] : cases) {
        timesFinished = 0;
        EXPECT_EQ(FramesUntilItEnds(MakeEffect(R"({"Particles": {)" + settings + "}}")), frames) << settings;
        // Further frames would show a second signal from an effect that has already ended.
        RunFrames(5);
        EXPECT_EQ(timesFinished, 1) << settings;
    }
}

TEST_F(ParticlesTest, ALastingEffectTakesItsLengthWhilePlaying)
{
    Particles& effect = MakeEffect(R"({"Particles": {"duration": 1, "emitters": [{"life": [0.5], "every": 0.5}]}})");
    // The last birth moves from 0.5 to 2.5 s, and that particle lives until 3 s, which is 180
    // frames.
    effect.duration = 3;
    EXPECT_EQ(FramesUntilItEnds(effect), 180);
}

TEST_F(ParticlesTest, ALoopGoesOnUntilItIsFinishedOrAnotherPhaseIsPlayed)
{
    Particles& effect = MakeEffect(R"({"Particles": {"phase": "hold", "phases": [
        {"name": "hold", "loops": true, "emitters": [{"life": [0.5], "every": 1}]},
        {"name": "out", "emitters": [{"life": [0.1]}]}]}})");
    RunSeconds(5);
    // Finish stops new births but lets the living play out: the particle born at 5 s still has its
    // 30 frames.
    effect.Finish();
    EXPECT_EQ(FramesUntilItEnds(effect), 30);

    effect.Play();
    const LoggedErrors errors;
    effect.Play("nothing");
    EXPECT_THAT(errors.lines, testing::ElementsAre(testing::HasSubstr("nothing")));
    RunSeconds(5);
    ASSERT_TRUE(effect.IsPlaying());
    // The 6 frames are this phase's own 0.1 s, so what is left of the loop does not prolong the
    // effect.
    effect.Play("out");
    EXPECT_EQ(FramesUntilItEnds(effect), 6);
}

TEST_F(ParticlesTest, GoesBackToItsPoolUnlessItIsKeptOrReplayed)
{
    Pool& pool = Make("{}").Add<Pool>();
    pool.Stock(Load<Template>("VFXSwordAura"));
    const Loan plain = pool.Spawn("VFXSwordAura");
    const Loan kept = pool.Spawn("VFXSwordAura");
    const Loan replayed = pool.Spawn("VFXSwordAura");
    kept->Get<Particles>()->returnsToPool = false;
    Particles& again = *replayed->Get<Particles>();
    // The replay happens inside the signal, so whether the object goes back may not be settled
    // before the listeners have run.
    again.finished.Listen(again, [&] { again.Play(); });
    RunSeconds(2);
    EXPECT_FALSE(plain);
    EXPECT_TRUE(kept);
    EXPECT_TRUE(replayed);
}

TEST_F(ParticlesTest, HidingStopsItSilentlyAndShowingStartsItAfresh)
{
    Particles& effect = MakeEffect(HalfASecond);
    RunFrames(20);
    effect.Owner().SetActive(false);
    effect.Play();
    EXPECT_FALSE(effect.IsPlaying());
    RunFrames(60);
    EXPECT_EQ(timesFinished, 0);

    effect.Owner().SetActive(true);
    // The effect was hidden after 20 frames, but it gets all 30 again and not the remaining 10.
    EXPECT_EQ(FramesUntilItEnds(effect), 30);
}

TEST_F(ParticlesTest, CanWaitToBePlayed)
{
    Particles& effect = MakeEffect(R"({"Particles": {"playsOnActivation": false, "emitters": [{"life": [0.5]}]}})");
    EXPECT_FALSE(effect.IsPlaying());
    effect.Play();
    RunFrames(20);
    effect.Play();
    EXPECT_EQ(FramesUntilItEnds(effect), 30);
}

TEST_F(ParticlesTest, AListenerMayReplayOrDestroyIt)
{
    Particles& effect = MakeEffect(HalfASecond);
    // This has to run after the counting listener of MakeEffect: it sees 1 and 2 and replays, then
    // sees 3 and destroys the object, after which effect must not be used.
    effect.finished.Listen(effect, [&] { timesFinished < 3 ? effect.Play() : effect.Owner().Destroy(); });
    RunSeconds(3);
    EXPECT_EQ(timesFinished, 3);
}

TEST_F(ParticlesTest, FliesAndChangesAsItsEmitterSaysInTheWorldAndOnACanvas)
{
    Make(R"({"Camera": {}})");
    const std::string effect = R"({"Particles": {"emitters": [{
        "sprites": ["AtlasEffect/glow"], "life": [1], "position": [10, 0], "direction": 0, "spread": 0, "speed": [200],
        "gravity": 400, "size": [1, 0], "opacity": [1, 0.2, 0], "color": ["#ff0000"]}]}})";
    Make(effect);
    Make(effect, &Make(R"({"Canvas": {}})"));
    RunSeconds(0.5);

    const Screen& screen = Service<Screen>();
    // After 0.5 s, x is 10 + 200 * 0.5 = 110 and y is -400 * 0.25 / 2 = -50.
    const Vec2 expected = screen.CanvasToWindow() * Vec2{110, -50};
    int found = 0;
    for (const Stamp& stamp : screen.Compose().stamps) {
        // Halfway through its life a particle has the middle opacity, 0.2, and half its size. The
        // tint picks the two particles, one in the world and one on the canvas, out of all that is
        // drawn.
        if (stamp.shade.tint != Color::Rgb(0xff0000).Faded(0.2f))
            continue;
        ++found;
        EXPECT_NEAR((stamp.area.left + stamp.area.right) / 2.0, expected.x, 1);
        EXPECT_NEAR((stamp.area.top + stamp.area.bottom) / 2.0, expected.y, 1);
        EXPECT_NEAR(stamp.area.Width(), FindSprite({"AtlasEffect", "glow"})->size.x / 2, 2);
    }
    EXPECT_EQ(found, 2);
}

TEST_F(ParticlesTest, LeavesTheOtherRandomNumbersAlone)
{
    // A copy, which gives the same next number as the engine's generator only if the effect has
    // drawn none from that.
    Random untouched = EngineRandom();
    FramesUntilItEnds(MakeEffect(HalfASecond));
    EXPECT_EQ(EngineRandom().Next(), untouched.Next());
}

TEST_F(ParticlesTest, AMissingSpriteIsAnErrorAndTheEffectStillEnds)
{
    const LoggedErrors errors;
    Particles& effect = MakeEffect(R"({"Particles": {"emitters": [{"sprites": ["AtlasEffect/nothing"]}]}})");
    EXPECT_EQ(FramesUntilItEnds(effect), 18);
    EXPECT_THAT(errors.lines, testing::ElementsAre(testing::HasSubstr("nothing")));
}

} // namespace
