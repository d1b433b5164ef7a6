/*
 * Checks the life of objects in a scene: the order of component hooks, destruction, scene loads,
 * messages, pooled copies and tweens. A Witness writes a line to the Diary service for every hook
 * it gets, and Lines() hands over what has gathered and empties it, so each check sees only what
 * happened since the last. Tests that need to act in the middle of a hook set diary.onLine, which
 * is called from within that hook and may throw or destroy objects. Destroyed objects are freed
 * only while frames run, so many tests run one before they look for "destroyed".
 */
#include "engine/scene/messages.h"
#include "engine/scene/pool.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct Diary {
    std::vector<std::string> lines;
    std::function<void(const std::string& line)> onLine;
};

struct Witness : Component {
    // The line is built and stored before onLine is called, because the callback may throw or
    // destroy the owner. Nothing of this component is touched after it.
    void Note(std::string_view hook)
    {
        Diary& diary = Service<Diary>();
        const std::string line = fmt::format("{} {}", Owner().name, hook);
        diary.lines.push_back(line);
        if (diary.onLine)
            diary.onLine(line);
    }

    void OnCreated() override { Note("created"); }
    void OnActivated() override { Note("activated"); }
    void OnStarted() override { Note("started"); }
    void PhysicsTick() override { Note("step"); }
    void Tick() override { Note("tick"); }
    void LateTick() override { Note("late"); }
    void OnDeactivated() override { Note("deactivated"); }
    void OnDestroyed() override { Note("destroyed"); }
};
COMPONENT(Witness);

Routine UntilStopped(std::function<void()> atTheEnd)
{
    const ScopeGuard end(atTheEnd);
    // Nobody else holds this Answer, so it is never given and the routine can end only by being
    // stopped. That makes atTheEnd a sign of the moment of stopping.
    co_await Answer<>();
}

struct News {
    int number;
};

constexpr std::string_view Family = R"({"Witness": {}, "children": [{"name": "Child", "Witness": {}}]})";

struct SceneTest : WorldTest {
    // The callbacks capture locals of the test body, which are gone by now. Hooks that fire later,
    // while the base fixture is torn down, must not reach them.
    ~SceneTest() override { diary.onLine = nullptr; }

    std::vector<std::string> Lines() { return std::exchange(diary.lines, {}); }

    Pool& MakePool(Stocking stocking)
    {
        Pool& pool = Object::Create("Pool").Add<Pool>();
        pool.Stock(std::make_shared<Template>("Bat", R"({"Witness": {}, "scale": [2, 2]})"), stocking);
        return pool;
    }

    Diary& diary = Service<Diary>();
};

} // namespace

// The unnamed namespace is closed and reopened so that this line stands at global scope. News
// remains visible here, as it belongs to the same source file.
CHANNEL(News);

namespace {

// Children are created before their parent but activated after it. The child is switched off
// before the first frame and so never gets "started". The first frame has no physics step; in the
// second the step comes ahead of tick and late.
TEST_F(SceneTest, HooksComeInTheirOrder)
{
    Object& parent = Make(Family);
    EXPECT_THAT(Lines(), ElementsAre("Child created", "Test created", "Test activated", "Child activated"));
    parent.FindNamed("Child")->SetActive(false);
    RunFrames(2);
    EXPECT_THAT(Lines(), ElementsAre("Child deactivated", "Test started", "Test tick", "Test late", "Test step",
                                     "Test tick", "Test late"));
}

// Deactivation goes from child to parent, and child stays filled until both have had that hook. By
// "destroyed" it is empty. The second Destroy and the SetActive leave no lines, and parent may
// still be used here because its memory is freed only in the next frame.
TEST_F(SceneTest, DestroyingHidesAndEmptiesReferencesAtOnceAndFreesLater)
{
    Object& parent = Make(Family);
    const Ref<Witness> child = parent.FindNamed("Child")->Get<Witness>();
    Lines();
    diary.onLine = [&](const std::string& line) { EXPECT_EQ(static_cast<bool>(child), line.ends_with("deactivated")); };
    parent.Destroy();
    parent.Destroy();
    parent.SetActive(true);
    EXPECT_THAT(Lines(), ElementsAre("Child deactivated", "Test deactivated"));
    EXPECT_TRUE(child.WasDestroyed());
    EXPECT_FALSE(Ref<Witness>().WasDestroyed());
    EXPECT_EQ(Service<Scene>().Root().Find<Witness>(), nullptr);
    RunFrames(1);
    EXPECT_THAT(Lines(), ElementsAre("Test destroyed", "Child destroyed"));
}

// Tries 2 objects, 6 hooks and 2 victims, 24 cases in all. Wherever the destruction strikes,
// activations and deactivations must balance for each object and "destroyed" must come exactly
// once.
TEST_F(SceneTest, AnyHookMayDestroyAnyObject)
{
    for (const std::string who : {"Test", "Child"}) {
        for (const std::string hook : {"activated", "started", "step", "tick", "late", "deactivated"}) {
            for (const std::string victim : {"Test", "Child"}) {
                SCOPED_TRACE(fmt::format("{} {} destroys {}", who, hook, victim));
                // Instantiated inactive, so that both references are filled before "activated" can
                // fire.
                const Ref<Object> parent = Template("Test", Family).Instantiate(nullptr, false);
                const Ref<Object> doomed = victim == "Test" ? parent.Get() : parent->FindNamed(victim);
                diary.onLine = [&](const std::string& line) {
                    if (doomed && line == who + ' ' + hook)
                        doomed->Destroy();
                };
                parent->SetActive(true);
                // Three frames, since the physics step does not come in the first one.
                RunFrames(3);
                if (parent)
                    parent->Destroy();
                RunFrames(1);

                const auto count = [lines = Lines()](const std::string& line) {
                    return std::ranges::count(lines, line);
                };
                for (const std::string name : {"Test", "Child"}) {
                    EXPECT_EQ(count(name + " activated"), count(name + " deactivated"));
                    EXPECT_EQ(count(name + " destroyed"), 1);
                }
                diary.onLine = nullptr;
            }
        }
    }
}

TEST_F(SceneTest, AFailingHookIsLoggedAndTheFrameGoesOn)
{
    Make(Family);
    const LoggedErrors errors;
    diary.onLine = [](const std::string& line) {
        if (line == "Test tick")
            throw std::runtime_error("broken");
    };
    RunFrames(1);
    EXPECT_THAT(errors.lines, ElementsAre("Witness of Test: broken"));
    EXPECT_EQ(Lines().back(), "Child late");
}

TEST_F(SceneTest, LoadingASceneSparesOnlyTheMarked)
{
    Service<Assets>().AddFile("Park.json", "{}");
    const Ref<Object> parent = Make(Family);
    const Ref<Object> child = parent->FindNamed("Child");
    child->SurviveSceneLoads();
    Service<Scene>().Load("Park");
    EXPECT_FALSE(parent);
    EXPECT_TRUE(child && child->IsActive());
    EXPECT_NE(Service<Scene>().Root().FindNamed("Park"), nullptr);
}

// The manager must still exist when the hook of another object runs, so no object may be destroyed
// before that hook is done. What the hook creates belongs to the ending scene and goes with it.
TEST_F(SceneTest, HooksOfAnEndingSceneFindAllOfItAndLeaveNothingToTheNext)
{
    Service<Assets>().AddFile("Park.json", "{}");
    Make(R"({"Witness": {}})");
    const Ref<Object> manager = Object::Create("Manager");
    Ref<Object> farewell;
    diary.onLine = [&](const std::string& line) {
        if (line != "Test deactivated")
            return;
        EXPECT_TRUE(manager);
        farewell = Object::Create("Farewell");
    };
    Service<Scene>().Load("Park");
    EXPECT_TRUE(farewell.WasDestroyed());
}

// Late is never activated, as its parent is already destroyed, but its routine still starts. It
// has to be stopped before the "destroyed" hook, while the component is whole.
TEST_F(SceneTest, WhatIsAddedToADestroyedObjectEndsBeforeItIsFreed)
{
    Object& parent = Object::Create("Parent");
    parent.Destroy();
    Witness& late = Object::Create("Late", &parent).Add<Witness>();
    late.Start(UntilStopped([&] { diary.lines.push_back("stopped"); }));
    RunFrames(1);
    EXPECT_THAT(Lines(), ElementsAre("Late created", "stopped", "Late destroyed"));
}

// The destructor body runs before the member kept is gone, so the reference can still be used. It
// runs only when the keeper is freed, hence a second frame for the object it destroys in turn.
TEST_F(SceneTest, ADestructorMayDestroyOtherObjects)
{
    struct Keeper : Component {
        ~Keeper() override { kept->Destroy(); }
        Ref<Object> kept;
    };
    Object& keeper = Object::Create("Keeper");
    keeper.Add<Keeper>().kept = Make(R"({"Witness": {}})");
    keeper.Destroy();
    RunFrames(2);
    EXPECT_EQ(Lines().back(), "Test destroyed");
}

// The compared point lies off the child's origin, so a wrong rotation, scale or mirroring shows as
// well as a wrong position. The -2 mirrors the old parent.
TEST_F(SceneTest, ANewParentCanKeepTheWorldPose)
{
    Object& from = Make(R"({"position": [1, 2], "rotation": 90, "scale": [-2, 2]})");
    Object& to = Make(R"({"position": [5, 0], "scale": [0.5, 0.5]})");
    Object& child = Make(R"({"position": [1, 0]})", &from);
    const Vec2 before = child.WorldTransform() * Vec2{3, 4};
    child.SetParent(&to, Object::Keep::WorldPose);
    EXPECT_NEAR(Distance(child.WorldTransform() * Vec2{3, 4}, before), 0, 1e-4);
}

// The 50 new subscriptions make the list of listeners grow while it is being walked. The nested
// News 2 reaches both listeners; then both owners are destroyed, so second never hears News 1,
// whose delivery is still under way, and News 3 finds nobody.
TEST_F(SceneTest, ListenersMayPublishJoinAndDieDuringDelivery)
{
    std::vector<std::string> heard;
    Object& first = Object::Create("first", nullptr, false);
    Object& second = Object::Create("second");
    Subscribe<News>(first, [&](const News& news) {
        heard.push_back(fmt::format("first {}", news.number));
        if (news.number != 1)
            return;
        for (int i = 0; i < 50; ++i)
            Subscribe<News>(second, [](const News&) {});
        Publish(News{2});
        second.Destroy();
        first.Destroy();
    });
    Subscribe<News>(second, [&](const News& news) { heard.push_back(fmt::format("second {}", news.number)); });
    Publish(News{1});
    Publish(News{3});
    EXPECT_THAT(heard, ElementsAre("first 1", "first 2", "second 2"));
}

TEST_F(SceneTest, AFailingListenerStopsNeitherThePublisherNorTheOthers)
{
    int heard = 0;
    const Object& owner = Object::Create("Listener");
    Subscribe<News>(owner, [](const News&) { throw std::runtime_error("broken"); });
    Subscribe<News>(owner, [&](const News&) { ++heard; });
    const LoggedErrors errors;
    Publish(News{1});
    EXPECT_EQ(heard, 1);
    EXPECT_THAT(errors.lines, ElementsAre("a listener to News: broken"));
}

// Creating another TestWorld makes it the current one, so News 1 does not reach this listener. The
// fixture's world has to be made current again before News 2, and its clock still stands at frame
// 0.
TEST_F(SceneTest, TwoWorldsShareNothing)
{
    int heard = 0;
    Subscribe<News>(Object::Create("Listener"), [&](const News&) { ++heard; });
    {
        TestWorld other;
        Publish(News{1});
        other.RunFrames(5);
        world.MakeCurrent();
    }
    Publish(News{2});
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(Time().frame, 0);
}

// With a limit of 1 both loans are for the same copy, as the missing second "created" shows.
// Giving back the first loan again must not take the copy from the second. A new loan starts from
// the template: scale is 2, 2 again, and the copy is back under the pool.
TEST_F(SceneTest, ALoanIsEmptyOnceItsCopyWentBack)
{
    Pool& pool = MakePool({.size = 1, .limit = 1});
    EXPECT_THAT(Lines(), ElementsAre("Bat created"));
    const Loan first = pool.Spawn("Bat", Vec2{3, 0}, &Object::Create("Hero"));
    first->scale = {};
    EXPECT_FALSE(pool.Spawn("Bat"));
    first.GiveBack();

    const Loan second = pool.Spawn("Bat");
    first.GiveBack();
    EXPECT_FALSE(first);
    ASSERT_TRUE(second);
    EXPECT_EQ(second->Path(), "Pool/Bat");
    EXPECT_EQ(second->scale, (Vec2{2, 2}));
    EXPECT_THAT(Lines(), ElementsAre("Bat activated", "Bat deactivated", "Bat activated"));
}

// Of three loans with a limit of 2, Refuse leaves the third empty, while Recycle takes the copy
// from the first to fill it.
TEST_F(SceneTest, APoolGrowsToItsLimitAndThenRefusesOrRecyclesItsOldest)
{
    for (const WhenFull whenFull : {WhenFull::Refuse, WhenFull::Recycle}) {
        Pool& pool = MakePool({.size = 1, .limit = 2, .whenFull = whenFull});
        const std::array loans{pool.Spawn("Bat"), pool.Spawn("Bat"), pool.Spawn("Bat")};
        EXPECT_EQ(static_cast<bool>(loans[0]), whenFull == WhenFull::Refuse);
        EXPECT_TRUE(loans[1]);
        EXPECT_EQ(static_cast<bool>(loans[2]), whenFull == WhenFull::Recycle);
        pool.DespawnAll();
        EXPECT_EQ(pool.CountOut("Bat"), 0);
    }
}

// The limit of 1 is the proof: Pet could get no copy if Hero's had been lost with Hero. Once the
// pool is destroyed, the copy goes too, although Pet still has it.
TEST_F(SceneTest, APoolOutlivesItsBorrowersAndItsCopiesDoNotOutliveIt)
{
    Pool& pool = MakePool({.size = 1, .limit = 1});
    Object& hero = Object::Create("Hero");
    pool.Spawn("Bat", {}, &hero);
    hero.Destroy();
    const Ref<Object> copy = pool.Spawn("Bat", {}, &Object::Create("Pet")).Get();
    ASSERT_TRUE(copy);
    pool.Owner().Destroy();
    RunFrames(1);
    EXPECT_FALSE(copy);
}

// The hero's routine is stopped by Destroy, and its guard returns the bat in the middle of that.
// The bat then no longer counts as part of the hero, so its own routine runs on.
TEST_F(SceneTest, ACopyThatItsDyingBorrowerGivesBackKeepsItsRoutines)
{
    Pool& pool = MakePool({});
    Object& hero = Object::Create("Hero");
    const Loan bat = pool.Spawn("Bat", {}, &hero);
    const RoutineHandle lifelong = bat->Get<Witness>()->Start(UntilStopped([] {}));
    hero.Add<Component>().Start(UntilStopped([bat] { bat.GiveBack(); }));
    hero.Destroy();
    EXPECT_TRUE(lifelong.IsRunning());
}

TEST_F(SceneTest, ATweenDoesNotReachIntoTheNextLoan)
{
    Pool& pool = MakePool({.limit = 1});
    const Loan first = pool.Spawn("Bat");
    MoveTo(*first, {10, 0}, 1);
    first.GiveBack();
    const Loan second = pool.Spawn("Bat", Vec2{0, 3});
    RunSeconds(1);
    EXPECT_EQ(second->position, (Vec2{0, 3}));
}

// Position and opacity run side by side. A move of length 0 ends inside the call, so "in" is noted
// at once and "out" never. The fade ends after 0.25 + 1 = 1.25 s, which is 0.5 + 0.75.
TEST_F(SceneTest, ATweenReplacesTheOneOfItsPropertyAndDropsItsCompletion)
{
    std::vector<std::string> done;
    Object& object = Object::Create("Menu");
    MoveTo(object, {10, 0}, 1, {.ease = Ease::Linear, .onDone = [&] { done.push_back("out"); }});
    FadeTo(object, 0, 1, {.delay = 0.25, .onDone = [&] { done.push_back("faded"); }});
    RunSeconds(0.5);
    EXPECT_NEAR(object.position.x, 5, 1e-4);
    MoveTo(object, {1, 1}, 0, {.onDone = [&] { done.push_back("in"); }});
    EXPECT_THAT(done, ElementsAre("in"));
    RunSeconds(0.75);
    EXPECT_THAT(done, ElementsAre("in", "faded"));
    EXPECT_EQ(object.position, (Vec2{1, 1}));
    EXPECT_EQ(object.opacity, 0);
}

// The scale tween destroys the object after 0.1 s, while the move still has 0.9 s to go.
TEST_F(SceneTest, ATweenMayDestroyItsObject)
{
    const Ref<Object> object = Object::Create("Toast");
    ScaleTo(*object, {}, 0.1, {.onDone = [&] { object->Destroy(); }});
    MoveTo(*object, {7, 0}, 1);
    RunSeconds(1);
    EXPECT_FALSE(object);
}

} // namespace
