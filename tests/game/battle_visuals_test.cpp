/*
 * Checks how effects, markers, cameras and bosses' attacks look and when they end, using small
 * templates written as JSON in the tests. Spawn registers such a template with the pool under a
 * fresh name and borrows one object from it; the Loan turns false when the object goes back. Tests
 * then run time to just before and just after the expected moment. Some borrow the same effect
 * twice, since what its first use changed must not show in the second.
 */
#include "engine/scene/pool.h"
#include "engine/scene/template.h"
#include "engine/skeleton/skeleton.h"
#include "engine/widget/clips.h"
#include "game/core/pooly_manager.h"
#include "game/core/prefs_util.h"
#include "game/skills/boss_attacks.h"
#include "tests/support/test_world.h"

using namespace game;

namespace {

struct BattleVisuals : WorldTest {
    Loan Spawn(std::string_view json, Vec2 position = {})
    {
        world.MakeCurrent();
        // The number starts anew with each test, so its first template is always "Effect1". Tests
        // below borrow it again by that name.
        const std::string name = fmt::format("Effect{}", ++made);
        PoolyManager::Instance()->Spawn(PoolType::VFX, PoolInfo{std::make_shared<Template>(name, json), 1});
        return PoolyManager::Instance()->Spawn(PoolType::VFX, name, position);
    }

    int made = 0;
};

TEST_F(BattleVisuals, EffectsGoBackToTheirPoolByThemselves)
{
    // Each template ends in another way: after a set time, by its component's own default, with
    // its clip, at an event in the clip or with a child's skeleton animation. All must be out at
    // 0.15 seconds and back by 1.65.
    for (const std::string_view json : {
             R"({"EffectObjectBase": {"despawnTime": 0.3}})",
             R"({"VfxEnergyBead": {}})",
             R"({"AnimationEffectObject": {}, "Particles": {},
                 "Clips": {"start": "fade", "states": {"fade": {"tracks": [["opacity", [[0, 1], [0.3, 0]]]]}}}})",
             R"({"EffectDie": {}, "Clips": {"start": "die", "states": {"die": {"events": [[0.3, "DieEffect"]]}}}})",
             R"({"SkeletonEffectDie": {},
                 "children": [{"name": "SkeletonAni", "Skeleton": {"asset": "Hero", "animation": "attack1s-1"}}]})",
         }) {
        const Loan effect = Spawn(json, {3, 0});
        RunSeconds(0.15);
        EXPECT_TRUE(effect) << json;
        RunSeconds(1.5);
        EXPECT_FALSE(effect) << json;
    }
}

TEST_F(BattleVisuals, AnEffectThatIsSwitchedOffStaysUnseenWhateverItsClipFadesIn)
{
    PrefsUtil::SetInt("saved_is_effect_visible", 0);
    const Loan effect =
        Spawn(R"({"AnimationEffectObject": {"despawnTime": 0.1, "effectOptionKey": "saved_is_effect_visible"},
        "Clips": {"start": "rise", "states": {"rise": {"tracks": [["opacity", [[0, 0], [1, 1]]]]}}}})");
    RunSeconds(0.5);
    // Halfway through the clip the opacity would be well above 0, so the setting has to win over
    // the track. The effect still lives out its time: it is gone at 1.1 seconds, the clip's one
    // second plus the 0.1 given.
    EXPECT_EQ(effect->opacity, 0);
    RunSeconds(0.6);
    EXPECT_FALSE(effect);
}

TEST_F(BattleVisuals, AnEffectThatIsSwitchedOnAgainIsAsFaintAsItsTemplateSays)
{
    PrefsUtil::SetInt("saved_is_effect_visible", 0);
    // Borrowed while switched off and returned at once, so the effect goes back hidden. The next
    // loan must show the 0.4 of the template, neither the 0 left over nor a full 1.
    Spawn(R"({"opacity": 0.4, "EffectObjectBase": {"effectOptionKey": "saved_is_effect_visible"}})").GiveBack();
    PrefsUtil::SetInt("saved_is_effect_visible", 1);
    EXPECT_EQ(PoolyManager::Instance()->Spawn(PoolType::VFX, "Effect1")->opacity, 0.4f);
}

TEST_F(BattleVisuals, AMarkerStaysUprightBelowTurnedAndMirroredParents)
{
    for (const float mirrored : {1, -1}) {
        // Doubled braces are how fmt writes a single one; the lone pair takes the scale. Turned by
        // 30 degrees, an uncorrected marker would lean half a unit to the side.
        const Object& figure = Make(fmt::format(
            R"({{"scale": [{}, 1], "rotation": 30, "children": [{{"name": "Marker", "LookAtCam": {{}}}}]}})",
            mirrored));
        RunFrames(1);
        const Vec2 up = figure.FindNamed("Marker")->WorldTransform().yAxis;
        EXPECT_LT(Distance(up, {0, 1}), 1e-5) << mirrored;
    }
}

TEST_F(BattleVisuals, ASecondShakeStillEndsAtRest)
{
    Object& camera = Make(R"({"position": [1, 2], "FollowCamera": {}})");
    for (int shake = 0; shake < 2; ++shake) {
        camera.Get<Clips>()->onEvent("Shake");
        RunSeconds(0.7);
        // At 0.7 seconds the camera is still off its place, so the second shake starts in the
        // middle of the first. Taking that shaken place for its rest would leave the camera askew
        // at the end.
        EXPECT_NE(camera.drawOffset, Vec2{});
    }
    RunSeconds(0.4);
    EXPECT_EQ(camera.position + camera.drawOffset, (Vec2{1, 2}));
}

TEST_F(BattleVisuals, FourOfNineDecorationsStay)
{
    Object& map = Make(R"({"children": [{"name": "Grass", "repeat": 900, "RandomFlip": {}}]})");
    RunFrames(1);
    // Four ninths of 900 are 400. If each is drawn independently, the standard deviation is about
    // 15, so a margin of 60 is four of them and chance will hardly fail the test.
    EXPECT_NEAR(std::ranges::count_if(map.Children(), [](const auto& grass) { return grass->IsActive(); }), 400, 60);
}

TEST_F(BattleVisuals, ASkeletonPlaysInTurnAndEndsWithItsLastAnimation)
{
    const std::string_view json = R"({"Skeleton": {"asset": "Pet"},
        "ActiveBase": {"animations": [["attack1", 0.5], {"name": "attack3", "delay": 0.2, "repeat": "loop"}]}})";
    const Loan cutShort = Spawn(json);
    RunSeconds(0.9);
    EXPECT_EQ(cutShort->Get<Skeleton>()->Playing(), "attack3");
    // Given back in the middle of the second animation, so that the next loan has to begin again
    // with the first.
    cutShort.GiveBack();

    const Loan effect = PoolyManager::Instance()->Spawn(PoolType::VFX, "Effect1");
    EXPECT_EQ(effect->Get<Skeleton>()->Playing(), "attack1");
    RunSeconds(1.1);
    EXPECT_TRUE(effect);
    RunSeconds(0.2);
    // The last animation is marked as a loop, yet the effect goes back between 1.1 and 1.3 seconds
    // instead of staying out for good.
    EXPECT_FALSE(effect);
}

TEST_F(BattleVisuals, ABossesWarningAndBallCanBeSkeletonsAndTheBallStirsForAsLongAsItFlies)
{
    constexpr std::string_view Ball = R"({"Skeleton": {"asset": "MutationBoss"}, "Collider": {}, "EnergyBall": {}})";
    world.MakeCurrent();
    PoolyManager::Instance()->Spawn(PoolType::BossVFX, PoolInfo{std::make_shared<Template>("Ball", Ball)});
    EXPECT_EQ(SpawnWarning("Ball", {}, 2)->Get<Skeleton>()->timeScale, 0.5f);
    const Loan ball = SpawnAttack("Ball", {});
    ball->Get<EnergyBall>()->SetState(EnergyBall::State::Fire);
    int rounds = 0;
    ball->Get<Skeleton>()->onCompleted.Listen(*ball->Get<Skeleton>(), [&](std::string_view) { ++rounds; });
    // Two full lengths and a little more: the 0.1 lets the second round be counted. The animation
    // must still be playing, as the ball is in flight.
    RunSeconds(ball->Get<Skeleton>()->LengthOf("attack2") * 2 + 0.1);
    EXPECT_EQ(ball->Get<Skeleton>()->Playing(), "attack2");
    EXPECT_EQ(rounds, 2);
}

} // namespace
