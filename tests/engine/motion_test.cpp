/*
 * Checks shape queries, trigger contacts, moving bodies and agents that find their way. Objects
 * are placed through the fixture on one layer and inside one walkable outline, the world is run
 * for some frames or seconds, and then positions or the contacts heard are compared. Contacts are
 * written down as signed names, so a single list shows who was met, how often and in which order.
 * Several tests change the world from within a contact callback, where objects and components may
 * vanish while others still wait to be told.
 */
#include "engine/motion/motion.h"
#include "engine/scene/pool.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Toucher : Component {
    void OnContactEnter(Collider& other) override
    {
        // The contact is noted before onEnter runs, because the callback may destroy this very
        // component.
        heard.push_back("+" + other.Owner().name);
        if (onEnter)
            onEnter(other);
    }
    void OnContactExit(Collider& other) override { heard.push_back("-" + other.Owner().name); }

    std::vector<std::string> heard;
    std::function<void(Collider&)> onEnter;
};

struct MotionTest : WorldTest {
    Toucher& Place(std::string name, Vec2 position, std::string_view collider, std::string tag = "")
    {
        Object& object = Make(fmt::format(R"({{"layer": "monster", "Collider": {}}})", collider));
        object.name = std::move(name);
        object.tag = std::move(tag);
        object.position = position;
        return object.Add<Toucher>();
    }

    static std::vector<std::string> Names(const std::vector<Collider*>& hits)
    {
        std::vector<std::string> names;
        for (const Collider* hit : hits)
            names.push_back(hit->Owner().name);
        return names;
    }

    Object& map = Make(R"({"WalkArea": {"outline": [[-5, -5], [5, -5], [5, 0], [0, 5], [-5, 5]]}})");
};

TEST_F(MotionTest, QueriesKnowTheShapes)
{
    Place("box", {}, R"({"size": [2, 2]})");
    Place("circle", {}, R"({"shape": "circle", "size": [2, 2]})");
    // Scaled by 2, the capsule is 2 wide and 4 high around (0, 2), with its round top centred on
    // (0, 3). The point (0.9, 3.9) is inside its bounding box but about 1.27 from that centre,
    // beyond the radius of 1.
    Place("capsule", {}, R"({"shape": "capsule", "size": [1, 2], "offset": [0, 1]})").Owner().scale = {-2, 2};

    EXPECT_THAT(Names(OverlapCircle({0.9f, -0.9f}, 0.1f, "monster")), ElementsAre("box"));
    EXPECT_THAT(Names(OverlapBox({0, 4}, {0.1f, 0.1f}, "monster")), ElementsAre("capsule"));
    EXPECT_THAT(Names(OverlapBox({0.9f, 3.9f}, {0.1f, 0.1f}, "monster")), IsEmpty());
    // The capsule overlaps this box as well, but the limit of 2 keeps out the one that was made
    // last.
    EXPECT_THAT(Names(OverlapBox({}, {1, 1}, "monster", 2)), ElementsAre("box", "circle"));
    EXPECT_THAT(OverlapBox({}, {1, 1}, "Default"), IsEmpty());
    EXPECT_EQ(BoxCast({0, -2}, {1, 2.5f}, "monster").at(1).point, (Vec2{0, -1}));
}

TEST_F(MotionTest, ABodyPassesThroughATrigger)
{
    Toucher& area = Place("area", {}, R"({"isTrigger": true})", "area");
    Place("twin", {}, R"({"isTrigger": true})", "area");
    Toucher& walker = Place("walker", {-2, 0}, "{}");
    walker.Owner().Add<Body>().velocity = {1, 0};
    RunSeconds(2);
    EXPECT_THAT(area.heard, ElementsAre("+walker"));
    RunSeconds(2);
    EXPECT_THAT(walker.heard, ElementsAre("+area", "+twin", "-area", "-twin"));
}

TEST_F(MotionTest, ATallTriggerMeetsEachBodyOnceWhereverItStands)
{
    Toucher& beam = Place("beam", {}, R"({"isTrigger": true, "size": [1, 400]})");
    Place("far below", {0, -150}, "{}");
    Place("tall", {}, R"({"size": [1, 9]})");
    Place("beside", {2, 2}, "{}");
    Place("above", {0, 2}, "{}");
    RunFrames(2);
    EXPECT_THAT(beam.heard, ElementsAre("+far below", "+tall", "+above"));
}

TEST_F(MotionTest, AContactEndsWhenEitherSideIsSwitchedOffAndBeginsAgainWhenItReturns)
{
    Toucher& area = Place("area", {}, R"({"isTrigger": true})");
    Toucher& monster = Place("monster", {}, "{}");
    RunFrames(2);
    area.Owner().SetActive(false);
    // No frame runs between the switch and this check, so both sides must be told of the ending at
    // once. The same goes for Destroy below.
    EXPECT_THAT(monster.heard, ElementsAre("+area", "-area"));
    area.Owner().SetActive(true);
    RunFrames(2);
    monster.Owner().Destroy();
    EXPECT_THAT(area.heard, ElementsAre("+monster", "-monster", "+monster", "-monster"));
}

TEST_F(MotionTest, ASideMayDieAsTheContactBegins)
{
    Toucher& missile = Place("missile", {}, R"({"isTrigger": true})");
    Toucher& first = Place("first", {}, "{}");
    Toucher& second = Place("second", {}, "{}");
    // The missile is gone before its first target has been told, so neither target may hear of it,
    // even with more frames to come.
    missile.onEnter = [&](Collider&) { missile.Owner().Destroy(); };
    RunFrames(5);
    EXPECT_THAT(first.heard, IsEmpty());
    EXPECT_THAT(second.heard, IsEmpty());
}

TEST_F(MotionTest, NoComponentIsLeftBelievingInAContactThatAnotherHasEnded)
{
    Toucher& first = Place("monster", {}, "{}");
    const Toucher& second = first.Owner().Add<Toucher>();
    Place("tornado", {}, R"({"isTrigger": true})");
    // This ends the contact while its beginning is still being told. A beginning told to the
    // second component after that would never be followed by an ending.
    first.onEnter = [](Collider& other) { other.Owner().SetActive(false); };
    RunFrames(5);
    EXPECT_THAT(first.heard, ElementsAre("+tornado", "-tornado"));
    EXPECT_THAT(second.heard, testing::Not(testing::Contains("+tornado")));
}

TEST_F(MotionTest, AComponentThatRemovesItselfDoesNotTakeTheNextOnesTurn)
{
    Toucher& first = Place("monster", {}, "{}");
    const Toucher& second = first.Owner().Add<Toucher>();
    Place("tornado", {}, R"({"isTrigger": true})");
    // Removing a component in the middle of the round must not make the round skip the one after
    // it.
    first.onEnter = [&](Collider&) { first.Remove(); };
    RunFrames(5);
    EXPECT_THAT(second.heard, ElementsAre("+tornado"));
}

TEST_F(MotionTest, ABodyIsDrawnEvenlyAndSlidesAlongTheOutline)
{
    Object& hero = Make(R"({"Body": {"velocity": [3, 0], "staysInWalkArea": true}})");
    RunFrames(2);
    for (int frame = 0; frame < 12; ++frame) {
        const float before = hero.DrawnTransform().origin.x;
        RunFrames(1);
        // At 3 units a second and 60 frames a second each frame has to advance the drawn place by
        // 0.05.
        EXPECT_NEAR(hero.DrawnTransform().origin.x - before, 3.0 / 60, 1e-4);
    }
    // Heading right from (0, 4), the hero meets the slanted edge x + y = 5 at (1, 4) and slides
    // down it to the corner (5, 0), where the upright edge stops it.
    hero.position = {0, 4};
    RunSeconds(10);
    EXPECT_NEAR(Distance(hero.position, {5, 0}), 0, 0.01);
}

TEST_F(MotionTest, AnAgentKeepsItsWayWhenTheNewGoalIsOffTheMap)
{
    Agent& agent = *Make(R"({"Agent": {"speed": 2}})").Get<Agent>();
    EXPECT_TRUE(agent.SetDestination({-4, 0}));
    // The outline ends at x + y = 5, so (4, 4) is outside. The refusal must leave the earlier goal
    // in force, 4 units away and reached after 2 seconds at speed 2.
    EXPECT_FALSE(agent.SetDestination({4, 4}));
    RunSeconds(1);
    EXPECT_NEAR(agent.Owner().position.x, -2, 1e-3);
    EXPECT_FALSE(agent.HasArrived());
    RunSeconds(1.1);
    EXPECT_TRUE(agent.HasArrived());
    EXPECT_EQ(agent.Owner().position, (Vec2{-4, 0}));
}

TEST_F(MotionTest, TheAgentWithTheGreaterNumberGivesWay)
{
    Object& standing = Make(R"({"Agent": {"radius": 0.5}})");
    Object& yielding = Make(R"({"Agent": {"radius": 0.5, "avoidancePriority": 52}})");
    RunSeconds(2);
    EXPECT_EQ(standing.position, Vec2{});
    // Both agents start on the same point, and the one that yields has to stop at the sum of the
    // radii, 0.5 + 0.5 = 1.
    EXPECT_NEAR(yielding.position.Length(), 1, 0.01);
}

TEST_F(MotionTest, AnOutlineWithADentIsAnError)
{
    const LoggedErrors errors;
    Make(R"({"WalkArea": {"outline": [[0, 0], [4, 0], [1, 1], [0, 4]]}})");
    EXPECT_EQ(errors.lines.size(), 1u);
}

} // namespace
