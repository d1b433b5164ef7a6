/*
 * Runs the desktop shell from platform lookup to window close without showing anything, then
 * checks the frame pacer and the input translation on their own. The fixture gives each test a
 * fresh home folder and SDL's dummy video driver, so RunInWindow can start, store things and end
 * inside the test process. Tests that reach a running game work through its setup callback, which
 * receives the World and usually queues SDL_QUIT to end the run. Environment variables belong to
 * the whole process, so changes go through Set, which lets the destructor undo them.
 */
#include "engine/desktop/desktop.h"
#include "engine/desktop/pacer.h"
#include "engine/desktop/window_input.h"
#include "engine/draw/screen.h"
#include "engine/store/files.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

#include <SDL.h>
#include <csignal>

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

/// Has a home of its own and a display that shows nothing, and leaves the environment as it was.
struct DesktopTest : testing::Test {
    DesktopTest()
    {
        // HOME has to be replaced before a test calls DesktopPlatform, or the player's real
        // settings and data would be read and written.
        Set("HOME", home.path);
        Set("SDL_VIDEODRIVER", "dummy");
        Set("SDL_RENDER_DRIVER", "software");
        for (const char* name : {"XDG_DATA_HOME", "XDG_CONFIG_HOME", "LC_ALL", "LC_MESSAGES", "LANG"})
            Set(name, "");
    }

    ~DesktopTest() override
    {
        // A nullopt means that the variable did not exist before, so it is removed rather than set
        // to something. The folder still exists here, since members are destroyed after this body.
        for (const auto& [name, value] : before)
            value ? setenv(name.c_str(), value->c_str(), true) : unsetenv(name.c_str());
    }

    // Changes a variable for the rest of the test and remembers what it was before the first
    // change.
    void Set(const char* name, const std::string& value)
    {
        const char* old = std::getenv(name);
        // try_emplace keeps the first entry, so setting a name twice still restores the value from
        // before the test. The old value is copied because setenv may invalidate the pointer from
        // getenv.
        before.try_emplace(name, old ? std::optional<std::string>(old) : std::nullopt);
        setenv(name, value.c_str(), true);
    }

    // SDL copies the event into its queue, so the address of the parameter need not outlive the
    // call.
    static void Send(SDL_Event event) { SDL_PushEvent(&event); }

    TemporaryFolder home;
    std::map<std::string, std::optional<std::string>> before;
};

TEST_F(DesktopTest, DataLieWhereTheXdgRulesSay)
{
    const std::filesystem::path usual = home.path / ".local/share/game";
    // A relative path is ignored in favour of the usual folder, while an absolute one is taken and
    // gets the game's name appended: "/data" becomes "/data/game".
    for (const auto& [value, folder] : {std::pair("", usual), {"relative", usual}, {"/data", "/data/game"}}) {
        Set("XDG_DATA_HOME", value);
        EXPECT_EQ(DesktopPlatform("game").dataFolder, folder);
    }
}

TEST_F(DesktopTest, FactsComeFromTheMachineUnlessTheSettingsFileSaysOtherwise)
{
    Set("LANG", "ko_KR.UTF-8");
    // POSIX counts these offsets westward, so "KST-9" is nine hours ahead of UTC, which gives the
    // 540 minutes below.
    Set("TZ", "KST-9");
    const std::filesystem::path file = home.path / ".config/game/platform.json";
    // The file names the system alone. Language and offset must therefore still come from the
    // environment, which shows that settings are merged field by field.
    ASSERT_TRUE(WriteFileAtomically(file, R"({"system": "android"})"));
    EXPECT_TRUE(SameFields(DesktopPlatform("game").facts,
                           {.system = System::Android, .language = "ko_KR", .utcOffsetMinutes = 540}));

    const LoggedErrors errors;
    // JSON that breaks off must not cost the facts of the machine. It is reported in exactly one
    // line, which names the file.
    ASSERT_TRUE(WriteFileAtomically(file, R"({"system": )"));
    EXPECT_EQ(DesktopPlatform("game").facts.language, "ko_KR");
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("platform.json")));
}

TEST_F(DesktopTest, ARestartBootsANewWorldAndTheCloseButtonAsksTheGame)
{
    std::vector<uint64_t> seeds;
    // The setup callback runs once for each World, so the number of seeds counts the worlds that
    // were booted.
    const int status = RunInWindow("Test", DesktopPlatform("game"), [&](World& world) {
        seeds.push_back(world.platform.seed);
        // Only the first world answers the close request, with a restart. The second sets no
        // handler, so the same SDL_QUIT ends the run there and the loop cannot go on forever.
        if (seeds.size() == 1)
            world.onCloseRequest = [&] { world.End(Ending::Restart); };
        world.RunAt(Phase::Input, [] { Send({.type = SDL_QUIT}); });
    });
    EXPECT_EQ(status, 0);
    // Stops the test before the indexing below if a world is missing.
    ASSERT_EQ(seeds.size(), 2);
    EXPECT_NE(seeds[0], seeds[1]);
}

TEST_F(DesktopTest, AClosedTerminalAsksTheGameToo)
{
    bool wasAsked = false;
    RunInWindow("Test", DesktopPlatform("game"), [&](World& world) {
        world.onCloseRequest = [&] {
            wasAsked = true;
            world.End(Ending::Quit);
        };
        // The default action of SIGHUP would kill the process, so this passes only if RunInWindow
        // has installed its handler before setup. The handler of the game is set first because
        // raise returns only after the signal was handled.
        std::raise(SIGHUP);
    });
    EXPECT_TRUE(wasAsked);
}

TEST_F(DesktopTest, TheWindowLeavesRoomForItsFrameAtFirstAndAfterALargerScreen)
{
    // The first run sees the size chosen without any history, the second one the size after a
    // window that was left twice as large as the desktop. Both must stay below the usable bounds.
    for (int run = 0; run < 2; ++run) {
        RunInWindow("Test", DesktopPlatform("game"), [](World& world) {
            SDL_Rect desktop;
            ASSERT_EQ(SDL_GetDisplayUsableBounds(0, &desktop), 0);
            EXPECT_LT(world.Get<Screen>().windowWidth, desktop.w);
            EXPECT_LT(world.Get<Screen>().windowHeight, desktop.h);
            SDL_Event shown;
            // Peeking leaves the event in the queue for the game. It is read merely to learn the
            // window's ID, which the World does not hand out here.
            ASSERT_EQ(SDL_PeepEvents(&shown, 1, SDL_PEEKEVENT, SDL_WINDOWEVENT, SDL_WINDOWEVENT), 1);
            SDL_SetWindowSize(SDL_GetWindowFromID(shown.window.windowID), 2 * desktop.w, 2 * desktop.h);
            Send({.type = SDL_QUIT});
        });
    }
}

TEST_F(DesktopTest, TheWindowComesBackInTheSizeItWasLeft)
{
    std::vector<int> widths;
    // Both runs share the fixture's home folder, so the second can find what the first has stored.
    // The first width must differ from 700, or the second would prove nothing.
    for (int run = 0; run < 2; ++run) {
        RunInWindow("Test", DesktopPlatform("game"), [&](World& world) {
            widths.push_back(world.Get<Screen>().windowWidth);
            SDL_Event shown;
            ASSERT_EQ(SDL_PeepEvents(&shown, 1, SDL_PEEKEVENT, SDL_WINDOWEVENT, SDL_WINDOWEVENT), 1);
            SDL_SetWindowSize(SDL_GetWindowFromID(shown.window.windowID), 700, 400);
            Send({.type = SDL_QUIT});
        });
    }
    EXPECT_THAT(widths, ElementsAre(testing::Ne(700), 700));
}

TEST_F(DesktopTest, WithoutADisplayItSaysWhatHelps)
{
    // SDL has no video driver of this name, so its start fails. The FAIL in the callback shows
    // that the game's setup is not reached in that case.
    Set("SDL_VIDEODRIVER", "none");
    const LoggedErrors errors;
    EXPECT_NE(RunInWindow("Test", DesktopPlatform("game"), [](World&) { FAIL(); }), 0);
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("xvfb-run")));
}

TEST_F(DesktopTest, WithoutItsOwnContentItEndsAndNamesWhatIsMissing)
{
    Platform platform = DesktopPlatform("game");
    // The home folder holds no packs, so the engine's own content cannot be found there.
    platform.shippedPacks = home.path;
    const LoggedErrors errors;
    EXPECT_NE(RunInWindow("Test", platform, [](World&) { FAIL(); }), 0);
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("builtin.tar")));
}

TEST_F(DesktopTest, OnAKoreanSystemIbusIsLeftAloneUnlessThePlayerAsksForIt)
{
    // Plays one short run under the given locale and reports what the variable holds afterwards.
    // The pointer leads into the environment, so it has to be compared before the next change.
    const auto methodOn = [&](const char* locale) {
        Set("LANG", locale);
        RunInWindow("Test", DesktopPlatform("game"), [](World&) { Send({.type = SDL_QUIT}); });
        return std::getenv("SDL_IM_MODULE");
    };
    // A method that is already chosen survives even on a Korean system.
    Set("SDL_IM_MODULE", "ibus");
    EXPECT_STREQ(methodOn("ko_KR.UTF-8"), "ibus");
    // Removing it directly is fine because Set has already noted the original for the destructor.
    // The Japanese run has to come before the Korean one, which leaves "fcitx" behind in the
    // environment.
    unsetenv("SDL_IM_MODULE");
    EXPECT_STREQ(methodOn("ja_JP.UTF-8"), nullptr);
    EXPECT_STREQ(methodOn("ko_KR.UTF-8"), "fcitx");
}

TEST(Pacer, StepsWhatIsDueButAtMostFourFramesAndLosesNoRealTime)
{
    Pacer pacer;
    const auto take = [&](Ticks now, bool paused = false) { return pacer.TakeDue(now, paused, false); };
    EXPECT_THAT(take(0), ElementsAre(0));
    EXPECT_THAT(take(999), ElementsAre());
    // A frame is 1000 ticks. Of the 2500, two frames are taken and 500 ticks stay behind, so the
    // next is due at 3000.
    EXPECT_THAT(take(2500), ElementsAre(1000, 1000));
    EXPECT_EQ(pacer.NextDue(), 3000);
    // 58,000 ticks have passed since 2000. Four frames are the limit, so the first carries the
    // surplus: 55,000 + 3 * 1000 = 58,000.
    EXPECT_THAT(take(60'000), ElementsAre(55'000, 1000, 1000, 1000));
    // While paused, all the time that has passed comes as a single step, so nothing piles up for
    // the moment the pause ends.
    EXPECT_THAT(take(72'000, true), ElementsAre(12'000));
    EXPECT_THAT(take(73'000), ElementsAre(1000));
}

TEST(Pacer, MakesUpForAPictureThatHadToWaitUnlessThereIsInput)
{
    constexpr Ticks Second = TicksPerSecond;
    struct Case {
        Ticks wait;
        Ticks passed;
        bool paused;
        bool hasInput;
        size_t frames;
    };
    // The limit is four frames plus those that fit into the noted wait. A quarter second at 60
    // frames a second is 15 due, within 15 + 4. If a whole second has passed, 60 are due but 19
    // are taken. A negative wait adds nothing, and a very long one adds no more than 60. Input
    // cancels the allowance.
    for (const Case& c : {Case{Second / 4, Second / 4, false, false, 15}, // All that is due.
                          {Second / 4, Second / 4, false, true, 4},
                          {Second / 4, Second / 4, true, false, 1},
                          {Second / 4, Second, false, false, 15 + 4}, // The machine is slow besides.
                          {-Second, Second, false, false, 4},         // Several threads were drawing.
                          {9 * Second, 9 * Second, false, false, 60 + 4}}) {
        Pacer pacer;
        // The first call sets the starting time against which the later ones are measured.
        pacer.TakeDue(0, false, false);
        pacer.NoteWait(c.wait);
        EXPECT_EQ(pacer.TakeDue(c.passed, c.paused, c.hasInput).size(), c.frames) << c.wait << " of " << c.passed;
        EXPECT_EQ(pacer.TakeDue(c.passed + Second, false, false).size(), 4) << "a wait counts once";
    }
}

TEST(WindowInput, PlacesAreOnTheCanvasAndEachFingerKeepsItsNumber)
{
    // The canvas is 1920 units wide, so one pixel is two units. The picture is then 540 pixels
    // high, which leaves bars of (740 - 540) / 2 = 100 pixels above and below it.
    const Screen screen{.windowWidth = 960, .windowHeight = 740};
    WindowInput input;
    const auto pointer = [&](SDL_Event event) {
        return std::get<PointerEvent>(input.Translate(event, screen).value());
    };
    const auto finger = [&](Uint32 type, SDL_FingerID id) {
        return pointer({.tfinger = {.type = type, .fingerId = id}}).pointer;
    };

    // Pixel row 100 is therefore the top edge of the canvas, y = 540. The y axis points up, which
    // turns a movement of -10 pixels into +20 units.
    EXPECT_EQ(pointer({.motion = {.type = SDL_MOUSEMOTION, .x = 0, .y = 100}}).position, (Vec2{-960, 540}));
    EXPECT_EQ(pointer({.motion = {.type = SDL_MOUSEMOTION, .x = 959, .xrel = 30, .yrel = -10}}).moved, (Vec2{60, 20}));
    // SDL gives finger places as shares of the window from 0 to 1. This movement also gives finger
    // 70 the number 1, on which the lines below build.
    EXPECT_EQ(pointer({.tfinger = {.type = SDL_FINGERMOTION, .fingerId = 70, .x = 1, .y = 0.5}}).position,
              (Vec2{960, 0}));
    EXPECT_EQ(finger(SDL_FINGERDOWN, 0), 2);
    // A lifted finger still reports its own number and frees it afterwards. Finger 71 therefore
    // gets the 1, while finger 0 keeps its 2 throughout.
    EXPECT_EQ(finger(SDL_FINGERUP, 70), 1);
    EXPECT_EQ(finger(SDL_FINGERMOTION, 0), 2);
    EXPECT_EQ(finger(SDL_FINGERDOWN, 71), 1);
}

TEST(WindowInput, TheKeyThatEndsAKoreanSyllableComesAfterIt)
{
    using Told = std::pair<Uint32, std::string>;
    const auto typed = [](const char* text) { return Told(SDL_TEXTINPUT, text); };
    const auto open = [](const char* text) { return Told(SDL_TEXTEDITING, text); };
    const Told key(SDL_KEYDOWN, "");
    const Told click(SDL_MOUSEBUTTONDOWN, "");

    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_EVENTS), 0);
    WindowInput input;
    // Queues the given events, polls once, and returns type and text of what came out in its
    // order.
    const auto poll = [&](const std::vector<Told>& reported) {
        for (const auto& [type, text] : reported) {
            // Setting one member zeroes the rest of the text event. That supplies the terminator
            // which copy does not write, as long as the text is shorter than SDL's fixed buffer.
            SDL_Event event{.text = {.type = type}};
            text.copy(event.text.text, text.size());
            SDL_PushEvent(&event);
        }
        std::vector<Told> polled;
        for (const SDL_Event& event : input.Poll())
            polled.emplace_back(event.type, event.text.text);
        return polled;
    };

    EXPECT_THAT(poll({key, typed("1"), open("간")}), ElementsAre(key, typed("1"), open("간")));
    // The input method reports the finished syllables after the key that ended them. They move in
    // front of that key together with the edits between them, while key, space and click keep
    // their order. The edit for the next syllable stays last.
    EXPECT_THAT(poll({key, typed(" "), click, typed("가"), open("나"), typed("나"), open(""), open("ㄷ")}),
                ElementsAre(typed("가"), open("나"), typed("나"), open(""), key, typed(" "), click, open("ㄷ")));
    EXPECT_THAT(poll({key, click}), ElementsAre(key, click)) << "nothing may be held for longer";
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

TEST(WindowInput, TheHangulKeyMayStandInThePlaceOfTheRightAlt)
{
    // The scan code says right Alt, while the key code says Hangul. The key code has to win.
    const SDL_Keysym pressed{.scancode = SDL_SCANCODE_RALT, .sym = SDL_SCANCODE_TO_KEYCODE(SDL_SCANCODE_LANG1)};
    const auto meant = WindowInput().Translate({.key = {.type = SDL_KEYDOWN, .keysym = pressed}}, Screen());
    ASSERT_TRUE(meant);
    EXPECT_EQ(std::get<KeyEvent>(*meant).key, Key::Hangul);
}

} // namespace
