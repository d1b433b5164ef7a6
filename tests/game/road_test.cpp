/*
 * A random walk through the start of the game, repeated for several seeds. The first phase waits a
 * moment, checks the language on screen and does some mischief, again and again; the second ends
 * the trouble and only follows the screen until the hero stands in the world. Commands go through
 * Try, which tolerates those the present screen cannot take and notes the rest in the shared
 * story. Choices come from one seeded generator, so any added or removed draw changes everything
 * that follows for that seed.
 */
#include "engine/app/input.h"
#include "engine/app/utf8.h"
#include "engine/widget/inspect.h"
#include "game/battle/player.h"
#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/startup/boot.h"
#include "game/ui/ui_manager.h"
#include "tests/support/driven.h"

#include <random>

using namespace game;
using namespace testing;

namespace {

constexpr int Mischiefs = 60;
// With 0.3 seconds a step this allows at least 180 seconds of game time to arrive.
constexpr int PatienceInSteps = 600;

constexpr std::array Targets{"Ok",
                             "PopupSystem/Cancel",
                             "Terms",
                             "Language",
                             "Option[2]",
                             "Option[3]",
                             "Copy",
                             "PopupTerms/Confirm",
                             "PopupTerms/Cancel",
                             "PopupNickName/Confirm",
                             "TouchStartPanel",
                             "GoogleLogin",
                             "PlatformAccounts/Close",
                             "Account1",
                             "Service/Agree"};
constexpr std::array Requests{"manifest", "first.tar", ".tar",      "app-config", "game_info", "account/login",
                              "push",     "login.php", "user_proc", "user_info",  "item_proc", ".php"};
// Each holds one {} for a name from Requests. The text is parsed only at run time, so a second {}
// would throw instead of failing to compile.
constexpr std::array Mishaps{"fail {}",       "fail {} 5",     "lose {}",       "lose {} 5",     "delay {} 3",
                             "delay {} 40",   "refuse {} 204", "refuse {} 404", "refuse {} 409", "refuse {} 500",
                             "refuse {} 503", "refuse {} 504", "refuse {} 777", "refuse {} 800"};

/// Whatever a player and the network have done on the way in, one who then does as the screen says gets to the hero.
struct Road : DrivenTest, WithParamInterface<int> {
    // Odd seeds play on Android and even ones on the desktop.
    Road() : DrivenTest(game::Boot) { platform.facts.system = GetParam() % 2 ? System::Android : System::Desktop; }

    bool Try(const std::string& command)
    {
        // InspectError alone counts as "not possible now"; any other exception still fails the
        // test.
        try {
            Do(command);
        } catch (const InspectError&) {
            return false;
        }
        // Failed commands and reads are left out, which keeps the story to what was really done.
        story += command.starts_with("read") ? "" : command + '\n';
        return true;
    }

    // Takes one step at most, trying what may lie on top first: popups, then the consent boxes,
    // the name, and last the buttons that lead on.
    void DoAsTheScreenSays()
    {
        if (Try("tap PopupSystem/Cancel") || Try("tap Ok") || Try("tap PopupTerms/Confirm"))
            return;
        for (const std::string box : {"PlatformPolicies/Service/Agree", "PlatformPolicies/Privacy/Agree"})
            if (Try("read " + box) && Do("read " + box).ends_with("off") && Try("tap " + box))
                return;
        // Does not return after typing, so the confirming button can be tapped in the same call.
        if (Try("read NickName") && Do("read NickName") != "Hunter7" && Try("tap NickName"))
            Service<Input>().Push(TextEvent{"Hunter7"});
        for (const char* button :
             {"PlatformPolicies/Confirm", "Account1", "GoogleLogin", "PopupNickName/Confirm", "TouchStartPanel"})
            if (Try(fmt::format("tap {}", button)))
                return;
    }

    void DoMischief()
    {
        const auto pick = [&](const auto& list) { return list[dice() % list.size()]; };
        // Out of 20 faces, 7 do as the screen says and 7 tap at random, so the walk gets far
        // enough to disturb later screens too.
        switch (dice() % 20) {
        case 0: Try(pick(std::array{"restart", "pause 0.2", "pause 30", "key enter"})); break;
        case 1: story += "(the window is closed)\n", Game().RequestClose(); break;
        case 2 ... 3: Try("key back"); break;
        case 4 ... 5: Try(fmt::format(fmt::runtime(pick(Mishaps)), pick(Requests))); break;
        case 6 ... 12: DoAsTheScreenSays(); break;
        default:
            // Most targets are absent from any given screen; six tries make it likelier that one
            // tap lands.
            for (int tries = 0; tries < 6 && !Try(fmt::format("tap {}", pick(Targets))); ++tries) {
            }
        }
    }

    /// And starts the game again if it has ended. Nobody waits for the logo.
    void Wait(double seconds)
    {
        // Every step asks HasQuit afresh, because running on may be what ends the game.
        if (!HasQuit())
            Try(fmt::format("run {}", seconds));
        if (!HasQuit() && Try("read Logo") && !Try("read Ok"))
            Try("run 4");
        if (HasQuit())
            Try("restart");
    }

    bool ShowsKorean()
    {
        // Removes the language's own name once, as the language choice may show it. After
        // decoding, any Hangul syllable left is text that was not translated.
        std::string screen = Do("tree");
        if (const size_t languageName = screen.find("한국어"); languageName != screen.npos)
            screen.erase(languageName, std::strlen("한국어"));
        return std::ranges::any_of(utf8::Decode(screen), [](char32_t c) { return U'가' <= c && c <= U'힣'; });
    }

    bool HasArrived()
    {
        Game();
        // There may be no UI manager yet, so the pointer is tested before anything is asked of it.
        const UIManager* ui = UIManager::Existing();
        return ui && Fighter::Local() && !ui->IsActiveIndicator() && ui->IsEnableEscape();
    }

    std::mt19937 dice{static_cast<unsigned>(GetParam())};
    std::string story; ///< What was done, for whoever has to find out why it went wrong.
};

TEST_P(Road, LeadsToTheHeroAfterAnyMischief)
{
    for (int step = 0; step < Mischiefs; ++step) {
        Wait(std::array{0.0, 0.02, 0.1, 0.4, 1.0}[dice() % 5]);
        ASSERT_FALSE(ShowsKorean()) << story << Do("tree");
        DoMischief();
    }

    Try("mend");
    // Kept apart so that a failure prints the mischief without the hundreds of steps of the second
    // phase.
    const std::string mischief = story;
    // The comma makes each round wait before it looks, the first one included.
    for (int step = 0; Wait(0.3), !HasArrived(); ++step) {
        ASSERT_LT(step, PatienceInSteps) << mischief << Do("tree") << Do("routines");
        DoAsTheScreenSays();
    }
    // Arriving is not enough: the name typed on the way must have become the account's.
    EXPECT_EQ(DataManager::Instance()->account.nick, "Hunter7") << story;
}

INSTANTIATE_TEST_SUITE_P(Seeds, Road, Range(0, 6));

} // namespace
