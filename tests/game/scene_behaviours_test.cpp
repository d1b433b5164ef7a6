/*
 * Builds small objects from JSON, lets frames or input events pass and checks what their
 * behaviours did to cameras, positions, scenes, effects and sounds. The fixture sets the window
 * size, presses keys and watches a value over time. Some expectations depend on the time that
 * earlier waits in the same test have used up, so the waits and the expected numbers have to be
 * changed together.
 */
#include "engine/app/cursor.h"
#include "engine/draw/camera.h"
#include "engine/widget/label.h"
#include "game/battle/hit_feedback.h"
#include "game/core/audio_manager.h"
#include "game/core/pooly_manager.h"
#include "game/core/scene_behaviours.h"
#include "tests/support/real_tables.h"
#include "tests/support/widget_test.h"

namespace game {
namespace {

struct SceneBehaviours : WidgetTest {
    void SetWindow(int width, int height)
    {
        Service<Screen>().windowWidth = width;
        Service<Screen>().windowHeight = height;
    }

    void Press(Key key)
    {
        // Both the press and the release are sent, so that the next `Press` of the same key starts
        // from a released one.
        Send(KeyEvent{key});
        Send(KeyEvent{key, false});
    }

    /// The least and the most that a value is over so many seconds.
    std::pair<float, float> SpanOf(const float& value, int seconds)
    {
        // `value` is a reference and is read anew after each frame, so it has to belong to an
        // object that outlives the call. A copy would give a span of zero.
        std::pair span{value, value};
        for (int frame = 0; frame < seconds * 60; ++frame) {
            RunFrames(1);
            span = {std::min(span.first, value), std::max(span.second, value)};
        }
        return span;
    }
};

TEST_F(SceneBehaviours, AnUprightPictureGetsBarsOnTheSidesThatAreTooLong)
{
    // The picture is kept at 1080 by 1920. In a height of 2400 it fills 1920 / 2400 = 0.8, which
    // leaves 0.1 above and below. At 1536 by 2048 it is 2048 * 9 / 16 = 1152 wide, or 0.75 of the
    // window, which leaves 0.125 on each side.
    const std::tuple<int, int, Box> cases[] = {
        {1080, 1920, {{0, 0}, {1, 1}}}, {1080, 2400, {{0, 0.1f}, {1, 0.9f}}}, {1536, 2048, {{0.125f, 0}, {0.875f, 1}}}};
    Object& camera = Make(R"({"Camera": {}, "CameraResolution": {}})");
    for (const auto& [width, height, expected] : cases) {
        SetWindow(width, height);
        RunFrames(1);
        const Box viewport = camera.Get<Camera>()->viewport;
        EXPECT_LT(Distance(viewport.min, expected.min) + Distance(viewport.max, expected.max), 1e-6) << height;
        EXPECT_EQ(Service<Screen>().InWindow().Height(), height);
    }
    camera.Destroy();
    // Without the camera the screen no longer takes up the full 2048 of the last case.
    EXPECT_LT(Service<Screen>().InWindow().Height(), 2048);
}

TEST_F(SceneBehaviours, APixelPerfectCameraZoomsInWholeSteps)
{
    // The size is half the height divided by `ppu` and by a whole zoom step. 720 is below
    // `refHeight` but the step stays at 1, giving 360 / 100 = 3.6. 2559 is still at step 1, with
    // its half taken as 1280; 2560 is twice `refHeight`, so step 2 gives 6.4.
    for (const auto& [height, size] : {std::pair{720, 3.6f}, {2559, 12.8f}, {2560, 6.4f}}) {
        SetWindow(height * 2, height);
        const Object& camera = Make(R"({"Camera": {}, "PixelPerfect": {"refHeight": 1280, "ppu": 100}})");
        RunFrames(1);
        EXPECT_FLOAT_EQ(camera.Get<Camera>()->orthographicSize, size) << height;
    }
}

TEST_F(SceneBehaviours, OnlyIosShiftsAWidget)
{
    for (const System system : {System::Android, System::Ios}) {
        world.platform.facts.system = system;
        MakeCanvas(R"({"name": "Bar", "Rect": ["center", 10, 10], "PosAutoMove_iOS": {"moveVec": [0, 30]}})");
        EXPECT_EQ(The("Bar").OnScreen().Center().y, system == System::Ios ? 30 : 0);
    }
}

TEST_F(SceneBehaviours, BobbingAndWobblingGoOnBothWaysWhereverTheyStart)
{
    for (const float y : {0.0f, 0.3f, 1.0f, -7.7f}) {
        const Object& buoy = Make(fmt::format(R"({{"position": [0, {}], "Whigle": {{}}}})", y));
        RunSeconds(3);
        // The one second watched here has to hold a full swing, since both ends are expected
        // around the starting height and not around zero.
        const auto [low, high] = SpanOf(buoy.position.y, 1);
        EXPECT_NEAR(low, y - 1.05, 0.06) << y;
        EXPECT_NEAR(high, y + 1.05, 0.06) << y;
    }

    const Object& jelly = Make(R"({"scale": [-2, 1], "Womble": {}})");
    // The scale swings by a fifth of its own size, from -2.4 to -1.6, and keeps its sign. As it is
    // negative, the least value is the widest.
    const auto [widest, narrowest] = SpanOf(jelly.scale.x, 5);
    EXPECT_NEAR(widest, -2.4, 0.02);
    EXPECT_NEAR(narrowest, -1.6, 0.02);
    EXPECT_NEAR(SpanOf(jelly.rotation, 3).first, -20, 1);
}

TEST_F(SceneBehaviours, AProjectileFliesAlongItsOwnAxesUntilItsTimeIsUp)
{
    // Turned by 90 degrees, the dart's own x axis points up. It covers 3 units in 1.5 seconds, so
    // it moves at 2 per second, and the length 5 of `direction` does not count as speed.
    const Ref<Object> dart = Make(R"({"rotation": 90, "SimpleProjectileMovement": {"direction": [5, 0]},
                                      "SelfDestruct": {"selfdestructIn": 2}})");
    // A time of 0 means that the object is never destroyed.
    const Ref<Object> lasting = Make(R"({"SelfDestruct": {"selfdestructIn": 0}})");
    RunSeconds(1.5);
    EXPECT_LT(Distance(dart->position, {0, 3}), 0.01);
    RunSeconds(1);
    EXPECT_FALSE(dart);
    EXPECT_TRUE(lasting);
}

TEST_F(SceneBehaviours, TheMouseIsCaughtTurnsAThingAndIsFreed)
{
    const Object& thing = Make(R"({"OrientView": {}, "CursorLock": {}})");
    // A drag of 1200 to the right turns `scale.x` from 1 to -1, and another 1200 turns it back to
    // 1. The second move reports an unchanged position, so the turn has to come from the distance
    // given with the event.
    Finger(Kind::Down, {-600, 0});
    Finger(Kind::Move, {600, 0});
    EXPECT_TRUE(Service<Cursor>().locked);
    EXPECT_NEAR(thing.scale.x, -1, 0.001);
    Send(PointerEvent{Kind::Move, {600, 0}, 0, Vec2{1200, 0}}); // Locked, it goes on beyond the window's edge.
    Finger(Kind::Up, {600, 0});
    EXPECT_NEAR(thing.scale.x, 1, 0.001);
    Press(Key::Back);
    EXPECT_FALSE(Service<Cursor>().locked);
}

TEST_F(SceneBehaviours, ScenesOnTrialCountTheirTimeAndGoRound)
{
    Scene& scene = Service<Scene>();
    Service<Assets>().AddFile("Wait.json", R"({"ChangeSceneCountdown": {"waitForSeconds": 1, "sceneToLoad": "Run"}})");
    Service<Assets>().AddFile("Run.json", R"({"Continue": {"scenes": ["Wait", "Run"]}, "Canvas": {}, "children": [
        {"name": "Score", "Label": {}, "Score": {}}, {"name": "Panel", "active": false}]})");
    scene.Load("Wait");
    ASSERT_TRUE(RunUntil([&] { return scene.LoadedName() == "Run"; }, 1.1));
    RunSeconds(2.5);
    // Ten points a second make 25 in 2.5 seconds. Winning stops the count, or the second that
    // follows would raise it to 35.
    scene.Root().Find<Continue>()->WinCondition();
    RunSeconds(1);
    EXPECT_EQ(Read("Score"), "Score:25");
    EXPECT_TRUE(scene.Root().FindNamed("Panel")->IsActive());

    Press(Key::F2);
    EXPECT_EQ(Read("Score"), "Score:0");
    // `Run` is the last of the listed scenes, so the next one is the first again.
    Press(Key::Tab);
    EXPECT_EQ(scene.LoadedName(), "Wait");
}

TEST_F(SceneBehaviours, AurasAreLimitedByKind)
{
    GameUtil::ShowAttackEffect(AttackType::Basic, {}); // before there is a pool
    for (const char* aura : {"VFXCriticalAura", "VFXPenetrateAura"})
        PoolyManager::Instance()->Spawn(PoolType::VFX, {Load<Template>(aura), 2});
    // No frame passes between the 20 hits, so none can end in the meantime, and those beyond the
    // limit of 15 add no aura.
    for (int hit = 0; hit < 20; ++hit)
        GameUtil::ShowAttackEffect(AttackType::Critical, {});
    GameUtil::ShowAttackEffect(AttackType::WardAtk, {});

    const Pool& pool = *PoolyManager::Instance()->GetPool(PoolType::VFX);
    EXPECT_EQ(pool.CountOut("VFXCriticalAura"), 15);
    EXPECT_EQ(pool.CountOut("VFXPenetrateAura"), 1);
}

TEST_F(SceneBehaviours, EveryHitSoundExists)
{
    // An attack type of value 5 must play nothing. As the sound is silent here, the check at the
    // end shows that the calls below reached the player.
    GameUtil::MonsterHitSound("base_atk", static_cast<AttackType>(5));
    EXPECT_FALSE(AudioManager::Instance()->IsPlaying("기본공격타격음"));

    // A sound that the content lacks is an error.
    for (const char* code : {"base_atk", "arrow"})
        GameUtil::MonsterHitSound(code, AttackType::WardAtk);
    for (const TableData::SkillInfo& skill : RealTables().skillInfoData)
        GameUtil::MonsterHitSound(skill.code, AttackType::WardAtk);
    EXPECT_TRUE(AudioManager::Instance()->IsPlaying("기본공격타격음"));
}

} // namespace
} // namespace game
