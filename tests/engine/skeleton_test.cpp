/*
 * Plays the animations of a small three-bone doll and checks its events, poses, skins and error
 * messages. The fixture adds the atlas and skeleton texts as files first, since making the object
 * loads them by name, and then listens for events and completed animations. Hear stores these with
 * the frame number, so tests can state exactly when each came, at 60 frames to the second. Shown
 * and Hand read the current pose: the sprites in slot order, and the place of the last one.
 */
#include "engine/skeleton/skeleton.h"

#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr std::string_view DollAtlas = R"({"sprites": {
    "shadow": {"size": [1, 1]}, "shirt": {"size": [1, 1]}, "mail": {"size": [1, 1]}, "coat": {"size": [1, 1]},
    "fist": {"size": [1, 1]}, "palm": {"size": [1, 1]}, "glove": {"size": [1, 1]}}})";

// At rest the hand lies at (0, 50) + (-20, 0) = (-20, 50), the numbers the tests start from. Bones
// name a parent listed before them, and a slot's looks are keyed by name, with "" as the usual
// one.
constexpr std::string_view Doll = R"({
    "atlas": "Doll",
    "bounds": [[-30, 0], [10, 80]],
    "bones": [["body", ""], ["arm", "body", [[0, 50]]], ["hand", "arm", [[-20, 0]]]],
    "slots": [["shadow", "body", false], ["trunk", "body"], ["hand", "hand"]],
    "skins": {
        "default": {"slots": {"shadow": {"": "shadow"}, "trunk": {"": "shirt"}, "hand": {"": "fist", "open": "palm"}}},
        "knight": {"slots": {"trunk": {"": "mail"}, "hand": {"": "glove"}}},
        "tall": {"slots": {"trunk": {"": "coat"}}, "joints": {"arm": [0, 70]}}},
    "animations": {
        "idle": {"length": 0.5, "events": [[0, "breath"]]},
        "strike": {"length": 0.5, "events": [[0.2, "hit"], [0.5, "rest"]],
                   "bones": {"arm": [[0], [0.5, [[0, 0], -90], "even"]]}},
        "jump": {"length": 1, "bones": {"body": [[0], [1, [[0, 300]], "even"]], "arm": [[0, [[0, 0], 180]]]}},
        "vanish": {"length": 1, "slots": {"hand": [[0, "open"], [1, "open", 0]]}}}})";

struct SkeletonTest : WorldTest {
    SkeletonTest()
    {
        Service<Assets>().AddFile("Doll.atlas.json", std::string(DollAtlas));
        Service<Assets>().AddFile("Doll.skeleton.json", std::string(Doll));
        doll = Make(R"({"Skeleton": {"asset": "Doll"}})").Get<Skeleton>();
        doll->onEvent.Listen(*doll, [this](auto, std::string_view event) { Hear(event); });
        doll->onCompleted.Listen(*doll, [this](std::string_view name) { Hear(fmt::format("{} ends", name)); });
    }

    void Hear(std::string_view what) { heard.push_back(fmt::format("{}: {}", world.clock.frame, what)); }

    std::vector<std::string> Shown() const
    {
        std::vector<std::string> names;
        for (const Skeleton::Part& part : doll->Pose())
            names.push_back(part.sprite->name);
        return names;
    }

    // Takes the last part of the pose, which is the hand as long as that slot is shown; the pose
    // must not be empty. Rounding removes the small errors that rotation leaves.
    Vec2 Hand() const
    {
        const Vec2 place = doll->Pose().back().place.origin;
        return {std::round(place.x), std::round(place.y)};
    }

    Ref<Skeleton> doll;
    std::vector<std::string> heard;
};

// Events at 0.2 s and 0.5 s fall in frames 12 and 30, and the one at the very end comes before the
// completion. The last pose turns the arm by -90 degrees, which takes the hand from (-20, 50) to
// (0, 70), until Stop restores the rest pose.
TEST_F(SkeletonTest, PlayedOnceItTellsItsEventsAndItsEndAndHoldsTheLastPose)
{
    doll->Play("strike");
    RunSeconds(2);
    EXPECT_THAT(heard, ElementsAre("12: hit", "30: rest", "30: strike ends"));
    EXPECT_EQ(Hand(), Vec2(0, 70));
    EXPECT_EQ(doll->Playing(), "strike");
    EXPECT_FLOAT_EQ(doll->LengthOf("strike"), 0.5f);
    EXPECT_EQ(doll->FirstEventTime("strike"), 0.2f);
    EXPECT_EQ(doll->FirstEventTime("jump"), std::nullopt);

    doll->Stop();
    EXPECT_EQ(Hand(), Vec2(-20, 50));
}

// One frame at scale 70 covers 70 / 60 = 1.17 s, so rounds of 0.5 s end twice and begin three
// times, and all of it is told in order.
TEST_F(SkeletonTest, ALoopMissesNoRoundHoweverFastItRuns)
{
    doll->timeScale = 70;
    doll->Play("idle", Repeat::Loop);
    RunFrames(1);
    EXPECT_THAT(heard, ElementsAre("1: breath", "1: idle ends", "1: breath", "1: idle ends", "1: breath"));
}

TEST_F(SkeletonTest, TimeStandsStillWhileItIsFrozenOrHidden)
{
    doll->Play("strike");
    doll->timeScale = 0;
    RunFrames(100);
    doll->timeScale = 2;
    doll->Owner().SetActive(false);
    RunFrames(100);
    doll->Owner().SetActive(true);
    RunFrames(6);
    EXPECT_THAT(heard, ElementsAre("206: hit"));
}

TEST_F(SkeletonTest, PlayCutsShortWhatRuns)
{
    doll->Play("strike");
    RunFrames(6);
    doll->Play("jump");
    RunSeconds(3);
    EXPECT_THAT(heard, ElementsAre("66: jump ends"));
}

// The body rises 300 in 60 frames, 5 in each. The pose is renewed in frames 2 and 4 only, so the
// height goes from 50 to 60 and then to 70, without 55 or 65.
TEST_F(SkeletonTest, PosesChangeEverySecondFrame)
{
    doll->Play("jump");
    std::vector<float> heights;
    for (int frame = 0; frame < 4; ++frame) {
        RunFrames(1);
        heights.push_back(Hand().y);
    }
    EXPECT_THAT(heights, ElementsAre(50, 60, 60, 70));
}

TEST_F(SkeletonTest, LaterSkinsLieOverEarlierOnesAndLeaveNothingBehind)
{
    doll->SetSkins({"knight", "tall"});
    EXPECT_THAT(Shown(), ElementsAre("shadow", "coat", "glove"));
    EXPECT_EQ(Hand(), Vec2(-20, 70));

    doll->SetSkins({});
    EXPECT_THAT(Shown(), ElementsAre("shadow", "shirt", "fist"));
    EXPECT_EQ(Hand(), Vec2(-20, 50));
}

// Only the default skin has an "open" look. Knight gives the hand just its usual one, and that
// still covers the palm of the skin below. Halfway the alpha is about 128 of 255; at 0 the part is
// left out of the pose altogether.
TEST_F(SkeletonTest, ASlotChangesItsLookWhereTheSkinHasOneAndFades)
{
    doll->Play("vanish");
    RunSeconds(0.5);
    EXPECT_EQ(Shown().back(), "palm");
    EXPECT_NEAR(doll->Pose().back().shade.tint.a, 128, 1);
    doll->SetSkins({"knight"});
    EXPECT_EQ(Shown().back(), "glove");
    RunSeconds(0.5);
    EXPECT_THAT(Shown(), ElementsAre("shadow", "mail"));
}

// Mirroring swaps the sides as well as the signs: x from -30 to 10 becomes -10 to 30. The false in
// the shadow's slot keeps it from flashing.
TEST_F(SkeletonTest, FlipMirrorsPoseAndBoundsAndTheShadowDoesNotFlash)
{
    doll->flipped = true;
    doll->flash = 1;
    EXPECT_EQ(Hand(), Vec2(20, 50));
    EXPECT_EQ(doll->Bounds(), Box({-10, 0}, {30, 80}));
    EXPECT_EQ(doll->Pose().front().shade.flash, 0);
    EXPECT_EQ(doll->Pose().back().shade.flash, 1);
}

TEST_F(SkeletonTest, ATemplateGivesSkinsAndTheFirstAnimation)
{
    doll = Make(R"({"Skeleton": {"asset": "Doll", "skins": ["knight"], "animation": "idle"}})").Get<Skeleton>();
    EXPECT_THAT(Shown(), ElementsAre("shadow", "mail", "glove"));
    EXPECT_EQ(doll->Playing(), "idle");
}

// At scale 100 a frame covers 1.67 s, enough for three hits, but after the first the listener has
// changed the data or destroyed the owner, and no more may follow. The destroying case comes last
// because the loop uses doll again in each round.
TEST_F(SkeletonTest, AListenerMayEndTheObjectOrItsData)
{
    const std::function<void()> endings[] = {[&] { doll->SetData(""), Service<Assets>().ReleaseUnused(); },
                                             [&] { doll->Owner().Destroy(); }};
    for (const auto& ending : endings) {
        Object& listener = Object::Create("Listener");
        doll->SetData("Doll");
        doll->onEvent.Listen(listener, [&](auto, auto) { ending(); });
        doll->timeScale = 100;
        doll->Play("strike", Repeat::Loop);
        heard.clear();
        RunFrames(2);
        EXPECT_THAT(heard, ElementsAre(testing::EndsWith("hit")));
        listener.Destroy();
    }
}

// A missing animation leaves the running one alone, and a missing skin does not keep the next from
// being applied. A missing file is logged once, not again by Play or by the frames that follow.
TEST_F(SkeletonTest, WhatIsMissingIsOneErrorAndPlayGoesOn)
{
    LoggedErrors errors;
    doll->Play("strike");
    doll->Play("dance");
    doll->SetSkins({"pirate", "knight"});
    EXPECT_EQ(doll->Playing(), "strike");
    EXPECT_EQ(Shown().back(), "glove");

    doll->SetData("Nobody");
    doll->Play("strike");
    RunSeconds(1);
    EXPECT_THAT(Shown(), IsEmpty());
    EXPECT_THAT(errors.lines,
                ElementsAre("Doll.skeleton.json: no animation \"dance\" for Test",
                            "Doll.skeleton.json: no skin \"pirate\" for Test", HasSubstr("Nobody.skeleton.json")));
}

// The first case is a circle of bones, caught because a parent must be listed earlier. The last
// three are an event after the end, a bone without keys and keys out of order. Every round puts a
// new text under the same name, which SetData has to read afresh.
TEST_F(SkeletonTest, ABrokenFileIsRefusedWithThePlace)
{
    const std::pair<std::string, std::string> cases[] = {
        {R"({"bones": [["hand", "arm"], ["arm", "hand"]]})", "before the bone hand: there is no \"arm\""},
        {R"({"slots": [["hat", "head"]]})", "slots.hat: there is no \"head\""},
        {R"({"skins": {"red": {"slots": {"hat": {}}}}})", "skins.red.slots: there is no \"hat\""},
        {R"({"animations": {"idle": {}}})", "animations.idle: needs a length"},
        {R"({"animations": {"idle": {"length": 1, "events": [[2, "late"]]}}})", "animations.idle.events"},
        {R"({"bones": [["a"]], "animations": {"idle": {"length": 1, "bones": {"a": []}}}})", "idle.bones.a"},
        {R"({"bones": [["a"]], "animations": {"idle": {"length": 1, "bones": {"a": [[1], [0]]}}}})", "idle.bones.a"},
    };
    for (const auto& [text, place] : cases) {
        LoggedErrors errors;
        Service<Assets>().AddFile("Broken.skeleton.json", text);
        doll->SetData("Broken");
        EXPECT_THAT(errors.lines, ElementsAre(testing::AllOf(HasSubstr("Broken.skeleton.json"), HasSubstr(place))));
    }
}

} // namespace
