/*
 * Plays the start of the game from boot to hero with the driver's commands: terms, sign-in,
 * nickname, pack downloads and the title's touch. The helpers of the fixture each cover one
 * stretch and leave off where the next begins, so a test strings them together and then damages,
 * refuses or delays something. Restarts keep the data folder, which is how the tests tell what was
 * remembered. The last tests check the popups of the title and the rules for terms and nicknames.
 */
#include "engine/app/input.h"
#include "engine/asset/assets.h"
#include "engine/scene/template.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "engine/widget/inspect.h"
#include "game/account/legal_texts.h"
#include "game/account/terms_popup.h"
#include "game/battle/player.h"
#include "game/chat/nickname_popup.h"
#include "game/core/game_manager.h"
#include "game/core/system_util.h"
#include "game/data/data_manager.h"
#include "game/data/nickname.h"
#include "game/startup/boot.h"
#include "game/ui/ui_manager.h"
#include "tests/support/driven.h"
#include "tests/support/log_of.h"
#include "tests/support/logged_errors.h"

#include <fstream>

using namespace game;
using namespace testing;

namespace {

/// What the scripts in scripts/title cannot reach or see.
struct Title : DrivenTest {
    Title() : DrivenTest(game::Boot) {}

    // Leaves the game on the title, half a second after it asks for a touch, so that a tap on
    // TouchStartPanel can follow at once.
    void ChooseName()
    {
        Play({"until nickname 6", "type NickName Hunter7", "tap Confirm", "until Touch 1", "run 0.5"});
    }
    void SignInWithGoogle() { Play({"until Google 6", "tap GoogleLogin", "until agent@ 6", "tap Account1"}); }

    // The device is set before anything else, and both boxes are ticked because Confirm is refused
    // with only one.
    void AgreeOnPhone()
    {
        Play({R"(device {"system": "android"})", "until agree 6", "tap Service/Agree", "tap Privacy/Agree",
              "tap Confirm"});
    }

    void StartOnPhone()
    {
        AgreeOnPhone();
        SignInWithGoogle();
        ChooseName();
    }

    // A fighter may exist behind the loading screen, so both conditions are needed.
    static bool IsHeroShown() { return Fighter::Local() && !UIManager::Instance()->IsLoadingScreen(); }

    // The callback holds this fixture, so it must not be called after the test has ended.
    std::function<void(bool)> Note()
    {
        return [this](bool isConfirm) { answers.push_back(isConfirm); };
    }

    // The popups' answers in the order they were given, true for confirmed.
    std::vector<bool> answers;
};

/// As a failing disk does: the file's date stays.
void SpoilUnnoticed(const std::filesystem::path& file, std::string_view word)
{
    // Read before the write, which would change it.
    const auto date = last_write_time(file);
    // The word must occur in the file. Only its first byte is replaced, so "stageNo" becomes
    // "?tageNo" and the file's size stays too.
    const size_t place = ReadFile(file).value().find(word);
    // Opening for both reading and writing keeps the rest of the contents. The stream is a
    // temporary, so it is flushed and closed before the old date is put back.
    std::fstream(file, std::ios::in | std::ios::out).seekp(place) << '?';
    last_write_time(file, date);
}

TEST(Intro, IsShortWhereTheLayoutWantsItSo)
{
    driver::Driver driver([](World& world) {
        // The layout is replaced before Boot, so that the intro already finds the short one. The
        // limit of 2 seconds below is what tells it from the longer intro, for which ChooseName
        // allows 6.
        world.Get<Assets>().AddFile("IntroScene.json", R"({"Canvas": {}, "SceneIntro": {"isShort": true}, "children": [
            {"name": "Logo"}, {"name": "Connecting", "active": false, "children": [{"name": "Awaited", "Label": {}}]}]})");
        Boot(world);
    });
    EXPECT_NO_THROW(driver.Do("until nickname 2"));
}

TEST_F(Title, TheFirstTouchLeadsToTheHeroWhileMoreTouchesChangeNothing)
{
    ChooseName();
    // Looked up once, since the panel may be gone after the first touch. The later presses go to
    // the same place by way of the raw input.
    const Vec2 middle = PressPoint(FindOnScreen("TouchStartPanel"));
    // Each press and each release gets a frame of its own, so the 20 touches take 40 frames.
    for (int touch = 0; touch < 20; ++touch)
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) {
            Service<Input>().Push(PointerEvent{kind, middle});
            RunFrames(1);
        }
    EXPECT_TRUE(RunUntil(IsHeroShown, 5));
}

TEST_F(Title, DownloadsADamagedPackAgainAndNoOther)
{
    ChooseName();
    Do("close");
    // The game is closed by now, so nothing reads the packs while they change. Appending alters
    // size and date, unlike SpoilUnnoticed.
    for (const auto& file : std::filesystem::directory_iterator(platform.dataFolder / "packs"))
        if (file.path().filename().string().starts_with("map."))
            std::ofstream(file.path(), std::ios::app) << "rubbish";

    std::vector<std::string> fetched;
    // Only requests for packs are kept, so a single entry proves that the undamaged ones were not
    // fetched again.
    services.Watch([&](const backend::Request& request) {
        if (request.Path().ends_with(".tar"))
            fetched.emplace_back(request.Path());
    });
    Play({"restart", "until Touch 6", "run 0.5", "tap TouchStartPanel"});
    EXPECT_TRUE(RunUntil(IsHeroShown, 5));
    EXPECT_THAT(fetched, ElementsAre("/packs/map.tar"));
}

TEST_F(Title, FetchesAnewWhatCannotBeRead)
{
    ChooseName();
    Do("close");
    // The number is how often the title must be touched before the hero appears. The damaged ui
    // pack takes a second touch, while the other two need just one.
    const std::tuple<const char*, const char*, int> damages[] = {
        {"first.", "UICanvasTitle", 1}, {"table.", "stageNo", 1}, {"ui.", "UICanvasMainUI", 2}};
    for (const auto& [pack, word, touches] : damages) {
        for (const auto& file : std::filesystem::directory_iterator(platform.dataFolder / "packs"))
            if (file.path().filename().string().starts_with(pack))
                SpoilUnnoticed(file, word);
        // Made anew for each pack, so that an error logged for one cannot stand in for the next.
        const LoggedErrors errors;
        Do("restart");
        for (int touch = 0; touch < touches; ++touch)
            Play({"until Touch 20", "run 0.5", "tap TouchStartPanel", "run 5"});
        EXPECT_TRUE(RunUntil(IsHeroShown, 5)) << pack;
        EXPECT_FALSE(errors.lines.empty());
    }
}

TEST_F(Title, NamesATableThatCannotBeReadAndNeverStarts)
{
    const LoggedErrors errors;
    // The tables have come by then, and are read when the last pack has.
    Play({"delay object.tar 3", "until nickname 6", "run 1"});
    Service<Assets>().AddFile("PetInfoData.csv", "no,such\ncolumns,\"");
    Play({"until (PetInfoData) 5", "tap Ok"});
    EXPECT_TRUE(HasQuit());
}

TEST_F(Title, APlayerWhoDeletedTheAccountIsForgotten)
{
    StartOnPhone();
    Instantiate("DeleteAccount", &FindOnScreen("CanvasTitle"));
    Play({"run 0.1", "hold Hold 3.5"});
    ASSERT_TRUE(HasQuit());

    Do("restart");
    // The button for signing in and the nickname window must both come again. If the old account
    // were still known, these helpers would wait in vain.
    SignInWithGoogle();
    ChooseName();
}

TEST_F(Title, AMemberFindsTheHeroAgainWhenThePlatformsFileIsDamaged)
{
    StartOnPhone();
    Do("close");
    // Opening the file for writing empties it, so all that remains is a brace that is never
    // closed.
    std::ofstream(platform.dataFolder / "account_platform.json") << "{";
    const LoggedErrors errors;
    Do("restart");
    SignInWithGoogle();
    // The title is reached without ChooseName, so the sign-in led to the member who already has a
    // name.
    Play({"until Touch 2"});
}

TEST_F(Title, TheLogTellsWhatKeepsAPlayerOut)
{
    const std::string log = LogOf([this] {
        // The missing push token must not stop the start, as the terms and the sign-in come after
        // it. The refused login then does.
        Do("fail push/token");
        AgreeOnPhone();
        Do("refuse account/login 403");
        SignInWithGoogle();
        Do("run 1");
    });
    for (const char* line : {"SVC_CheckAppConfig End", "Waiting for the push token", "sign the player in with Google",
                             "has not signed the player in"})
        EXPECT_THAT(log, HasSubstr(line));
}

TEST_F(Title, ALoginToTheStagingServicesIsNotTriedOnTheLiveOnes)
{
    StartOnPhone();
    // Stands for a last login that was not made on the live services. The sign-in must be asked
    // for once more, and after the second restart the title comes without it, so the new login was
    // kept.
    PlainSettings().Set("LASTSVLIVE", int64_t{0});
    Play({"close", "restart"});
    SignInWithGoogle();
    Play({"until Touch 2", "close", "restart", "until Touch 6"});
}

TEST_F(Title, HidesMostOfAGuestsIdAndCopiesAllOfIt)
{
    std::string copied;
    platform.writeClipboard = [&](const std::string& text) { copied = text; };
    ChooseName();
    // The label shows the first eight characters and masks the rest, while the clipboard gets the
    // whole id.
    EXPECT_EQ(Play({"tap Copy", "until copied 1", "read Id"}),
              "Account ID: " + copied.substr(0, 8) + "-****-****-****");
    EXPECT_EQ(copied, SystemUtil::GetUUID().Reveal());
}

TEST_F(Title, TermsToAgreeToNeedBothBoxesEachTime)
{
    ChooseName();
    // With only one box ticked, Confirm brings the reminder and leaves the popup open; ticking the
    // other completes it. The second popup starts with empty boxes again and is left with the back
    // key, which answers false. With true as the first argument, Confirm is enough.
    ShowTerms(false, Note());
    Play({"run 0.3", "tap Service/Agree", "tap Confirm", "until \"Please agree\" 1", "tap Ok", "tap Privacy/Agree",
          "tap Confirm", "run 0.1"});
    ShowTerms(false, Note());
    Play({"run 0.3", "tap Confirm", "until \"Please agree\" 1", "tap Ok", "key back", "run 0.1"});
    ShowTerms(true, Note());
    Play({"run 0.3", "tap Confirm", "run 0.1"});
    EXPECT_THAT(answers, ElementsAre(true, false, true));
}

TEST_F(Title, ARenameMustDifferIsSentOnceAndCanBeCancelled)
{
    ChooseName();
    ShowNickName(true, Note());
    // Hunter7 is the name already held, so it is refused before Cancel answers false.
    Play({"run 0.3", "type NickName Hunter7", "tap Confirm", "until already 1", "tap Cancel", "run 0.1"});

    int sent = 0;
    services.Watch([&](const backend::Request& request) { sent += request.Path().ends_with("user_proc.php"); });
    ShowNickName(true, Note());
    // The delay keeps the first request under way while the second enter arrives, which must not
    // send another.
    Play({"run 0.3", "delay user_proc 0.5", "type NickName Hunter8", "key enter", "key enter", "run 1"});
    EXPECT_EQ(sent, 1);
    EXPECT_EQ(DataManager::Instance()->account.nick, "Hunter8");
    EXPECT_THAT(answers, ElementsAre(false, true));
}

TEST_F(Title, TheTermsBreakTheirPagesAfterArticles12And25)
{
    Game();
    EXPECT_THAT(TermsString(0).ToString(), AllOf(HasSubstr("Article 12."), Not(HasSubstr("Article 13."))));
    EXPECT_THAT(TermsString(1).ToString(), AllOf(StartsWith("Article 13."), Not(HasSubstr("Article 26."))));
    EXPECT_THAT(TermsString(2).ToString(), AllOf(StartsWith("Article 26."), HasSubstr("Article 37.")));
    // There are three pages, and an index past the last gives an empty text instead of failing.
    EXPECT_EQ(TermsString(3).ToString(), "");
}

TEST(Nickname, ControlCharactersAndBrokenBytesAreRefused)
{
    // A line break, a tab, a mark that reverses the writing direction, a space without width, and
    // a byte that UTF-8 never uses.
    for (const std::string_view nick : {"a\nb", "a\tb", "ab\u202e", "a\u200bb", "ab\xff"})
        EXPECT_TRUE(NicknameFault(nick)) << nick;
    // Single Hangul vowels, Japanese repetition marks, and letters from near both ends of the kana
    // and ideograph ranges, where a wrong bound would show first.
    for (const std::string_view nick : {"ㅣㅣ", "々〆〤ー", "ぁゔァヴ一龥"})
        EXPECT_FALSE(NicknameFault(nick)) << nick;
}

} // namespace
