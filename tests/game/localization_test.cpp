/*
 * Checks translated texts, version comparison, the remote configuration, the queue of web requests
 * and the views that follow the language. The Localization tests offer a configuration and a text
 * file through test services, run the game's check, and then look at the texts and at AppConfig.
 * Restart begins the game anew over the same data folder, which shows what was really stored. The
 * view tests build objects from layouts and compare sprites, names or pixels.
 */
#include "engine/draw/sprite_renderer.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "game/core/localized_manager.h"
#include "game/core/version.h"
#include "game/startup/app_config.h"
#include "game/startup/web_queue.h"
#include "tests/support/await.h"
#include "tests/support/driven.h"
#include "tests/support/picture_test.h"
#include "tests/support/test_services.h"

using namespace game;
using namespace std::chrono;
using testing::ElementsAre;

namespace {

// Builds a text file with a single row, the one for "확인". The given version is the file's own,
// which may differ from the one that the configuration announces.
std::string FileSaying(std::string_view ok, std::string_view version)
{
    return fmt::format(R"({{"version": "{}", "new": 1, "LocalizedList": [{{"key": "확인", "en": "{}"}}]}})", version,
                       ok);
}

TEST(Translations, ATextFindsItsRowWhateverItsWhiteSpace)
{
    // Covers a repeated key, where the first row counts, an empty key, which must match nothing,
    // and a key that differs from another only by a leading space.
    const Translations translations(R"({"LocalizedList": [
        {"key": "확인", "en": "OK", "jp": ""}, {"key": "확인", "en": "second"}, {"key": "", "en": "nothing"},
        {"key": " 확인", "en": "exact"}, {"key": "하나\n둘\n셋", "en": "lines"}]})",
                                    "test");
    // An exact match goes first, so " 확인" finds its own row. Only then are outer white space and
    // the kind of line ending ignored. A text without a row comes back unchanged, white space
    // included.
    const std::pair<const char*, const char*> cases[] = {{"확인", "OK"},
                                                         {"  확인\r\n", "OK"},
                                                         {" 확인", "exact"},
                                                         {"하나\r\n둘\r셋 ", "lines"},
                                                         {" 없음\r\n", " 없음\r\n"},
                                                         {"", ""},
                                                         {" ", " "}};
    for (const auto& [text, english] : cases)
        EXPECT_EQ(translations.Translate(text, Language::English), english);
    // The row exists but its Japanese is empty, and that is returned as it is, without falling
    // back to the key.
    EXPECT_EQ(translations.Translate("확인", Language::Japanese), "");
}

TEST(Versions, CompareNumberByNumber)
{
    // Only as many parts as the first version has are compared, and parts that the second lacks
    // count as 0. So 1.2 equals 1.2.7, but 1.2.7 is above 1.2: the order of the arguments matters.
    const std::tuple<const char*, const char*, int> cases[] = {
        {"1.10.0", "1.9.9", 1}, {"1.0.4", "1.0.5", -1}, {"1.0.4", "1.0.4", 0}, {"1.2", "1.2.7", 0},
        {"1.2.7", "1.2", 1},    {"1.2.0", "1.2", 0},    {"1.x", "1.1", -1},    {"", "1", 0}};
    for (const auto& [first, second, order] : cases)
        EXPECT_EQ(VersionCompare(first, second), order) << first << " against " << second;
}

/// Starts of one installation.
struct Localization : DrivenTest {
    Localization() : DrivenTest([](World&) { LocalizedManager::Instance(); }) {}

    // The comma runs Game() before Tr looks up the text.
    std::string Ok() { return Game(), Tr("확인").ToString(); }
    bool Check() { return Await(Game(), SVC_CheckAppConfig()); }
    const AppConfig& Config() { return Game().Get<AppConfig>(); }

    // Announces a version for 1.0.4 and sets the file that is then served. The two are separate so
    // that a test can serve a file that does not keep what was announced.
    void OfferTexts(std::string file, std::string_view version)
    {
        OfferConfig(fmt::format(R"({{"version": {{"1.0.4": {{"dq": false, "localized": "{}"}}}}}})", version));
        services.Change([&](backend::Switches& switches) { switches.localization = file; });
    }

    void OfferConfig(std::string document)
    {
        services.Change([&](backend::Switches& switches) { switches.appConfig = document; });
    }

    const std::filesystem::path savedCopy = platform.dataFolder / "testResource/LocalizedData.json";
};

TEST_F(Localization, TheSystemChoosesTheFirstLanguage)
{
    // The first case starts without a stored language and stores none. The later ones start with
    // an unknown name and end with the chosen language in its place. Korean and mainland Chinese
    // systems get English.
    const std::tuple<const char*, const char*, const char*> cases[] = {{"en_GB", "Cancel", "none"},
                                                                       {"ko_KR", "Cancel", "English"},
                                                                       {"zh_CN", "Cancel", "English"},
                                                                       {"ja_JP", "キャンセル", "Japanese"},
                                                                       {"zh_TW", "取消", "ChineseTraditional"}};
    for (const auto& [locale, cancel, stored] : cases) {
        platform.facts.language = locale;
        Restart();
        EXPECT_EQ(Tr("취소").ToString(), cancel) << locale;
        EXPECT_EQ(PlainSettings().Get<std::string>("SELECTLANGUAGE").value_or("none"), stored) << locale;
        // An unknown name is no choice, so the next start has to go by the system again.
        PlainSettings().Set("SELECTLANGUAGE", std::string("Klingon"));
    }
}

TEST_F(Localization, AChoiceHoldsAtOnceAndOverTheSystemsAtTheNextStart)
{
    Play({R"(device {"language": "ja_JP"})", "restart"});
    // A Text keeps its parts and is translated when it is read, so the same object follows the
    // switch to English below. The Raw part stays Korean although a translation for it exists.
    const Text date = Tr("{0}년 {1}월 {2}일", 2026, 1, 5) + Raw("확인");
    EXPECT_EQ(date.ToString(), "2026年1月5日확인");
    Do("language English");
    EXPECT_EQ(date.ToString(), "2026-1-5확인");

    // The device still says Japanese, so Korean after the restart can come only from the stored
    // choice.
    Play({"language Korean", "restart"});
    EXPECT_EQ(Tr("System/Sys_QuitGame").ToString(), "게임을 종료하시겠습니까?");
}

TEST_F(Localization, NewerTextsAreDownloadedOnceAndKept)
{
    // This check asks for no download, so the failure stays armed and strikes the first one, after
    // the newer texts are offered. That is why "OK" is seen once more before "Fine".
    Do("fail LocalizedDataFile");
    EXPECT_TRUE(Check()) << "the built-in texts are the host's";

    OfferTexts(FileSaying("Fine", "99.0.0"), "99.0.0");
    EXPECT_TRUE(Check()) << "the game can do without them";
    EXPECT_EQ(Ok(), "OK");
    EXPECT_TRUE(Check());
    EXPECT_EQ(Ok(), "Fine");

    // The texts are there after the restart before any check has run, so they come from the saved
    // copy. The armed failure shows that no new download is needed for them.
    Play({"restart", "fail LocalizedDataFile"});
    EXPECT_EQ(Ok(), "Fine");
    EXPECT_EQ(Tr("취소").ToString(), "Cancel") << "what the file lacks is still translated";
    EXPECT_TRUE(Check());
}

TEST_F(Localization, ABadDownloadLeavesTheLastGoodTexts)
{
    const std::string good = FileSaying("Fine", "99.0.0");
    OfferTexts(good, "99.0.0");
    ASSERT_TRUE(Check());

    // In order: cut off, empty, not JSON, no list, a list of the wrong form, a byte that is not
    // UTF-8, and a whole file whose own version is older than announced. The game must carry on
    // with the last good texts each time.
    for (const std::string& bad :
         std::vector<std::string>{FileSaying("Cut", "99.0.1").substr(0, 60), "", "<html>", R"({"version": "99.0.1"})",
                                  R"({"version": "99.0.1", "LocalizedList": {"확인": "Other form"}})",
                                  FileSaying("\xff", "99.0.1"), FileSaying("Stale", "98.0.0")}) {
        OfferTexts(bad, "99.0.1");
        EXPECT_TRUE(Check()) << bad;
        EXPECT_EQ(Ok(), "Fine") << bad;
        // The saved copy is compared byte for byte, so a bad file must not be written over it even
        // for a while that outlasts the check.
        EXPECT_EQ(ReadFile(savedCopy), good) << bad;
    }
}

TEST_F(Localization, ASavedCopyThatIsNotNewerOrIsBrokenGivesWayToTheBuiltInTexts)
{
    // The game has to be running before the manager can tell the version of the built-in texts.
    Game();
    // An equal version is not newer, so the built-in "OK" wins over "Same".
    ASSERT_TRUE(WriteFileAtomically(savedCopy, FileSaying("Same", LocalizedManager::Instance()->DataVersion())));
    Restart();
    EXPECT_EQ(Ok(), "OK");

    ASSERT_TRUE(WriteFileAtomically(savedCopy, FileSaying("Cut", "99.0.0").substr(0, 60)));
    Restart();
    EXPECT_EQ(Ok(), "OK");
    // A broken copy is also deleted, so it is not met again at the next start.
    EXPECT_FALSE(std::filesystem::exists(savedCopy));
}

TEST_F(Localization, TheConfigurationOfTheOwnOrTheNextLowerVersionIsTaken)
{
    // Flags may be written as text in either case, members that are not known are ignored, and an
    // entry of another form, as for 2.0.0, must not spoil the rest.
    OfferConfig(R"({"version": {
        "1.0.10": {"dq": "TRUE", "dq_ios": false, "localized": "0", "notice": "ten", "inspect": "True",
                   "ev_start": "2026-02-01T09:30:00Z", "ev_end": "2026-03-01"},
        "1.0.3": {"dq": false, "localized": "0", "notice": "three", "new": []},
        "1.0.4": {"dq": false, "localized": "0", "notice": "four"},
        "2.0.0": "of a form to come"}})");
    // Without an entry of its own, a version takes the highest one below it: 1.0.9 gets that of
    // 1.0.4. For 1.1.0 it is 1.0.10, which only a comparison by numbers places above 1.0.4.
    for (const auto& [version, notice] : {std::pair("1.0.3", "three"), {"1.0.9", "four"}, {"1.1.0", "ten"}}) {
        Game().platform.facts.version = version;
        EXPECT_TRUE(Check());
        EXPECT_EQ(Config().noticeSVC, notice);
    }
    // The loop leaves 1.1.0 in place, so these are the values of entry 1.0.10. The flag rodiLive
    // is the opposite of "dq", so "TRUE" makes it false.
    EXPECT_EQ(std::tuple(Config().rodiLive, Config().inspectSVC), std::tuple(false, true));
    EXPECT_EQ(Config().eventStartDateTime, sys_days(2026y / 2 / 1) + 9h + 30min);
    EXPECT_EQ(Config().eventEndDateTime, sys_days(2026y / 3 / 1));

    // On iOS "dq_ios" is read in place of "dq", and its false makes rodiLive true.
    Game().platform.facts.system = System::Ios;
    EXPECT_TRUE(Check());
    EXPECT_TRUE(Config().rodiLive);
    EXPECT_EQ(Config().serverApi, platform.serviceAddress);
}

TEST_F(Localization, TheTimesOfAnEventMayBeWrittenInManyWays)
{
    const UtcTime morning = sys_days(2026y / 2 / 1) + 9h + 30min;
    // A time without a zone is taken as UTC, and an offset is subtracted: 18:30 at +09:00 is
    // 09:30, and so is 04:30 at -0500. Fractions of a second are dropped, and a date alone means
    // midnight.
    const std::pair<const char*, UtcTime> cases[] = {
        {"2026-02-01 09:30:00", morning},
        {"2026-02-01T09:30", morning},
        {" 2026/2/1 9:30 ", morning},
        {"2026-02-01T18:30:00.250+09:00", morning},
        {"2026-02-01 04:30 -0500", morning},
        {"2026-02-01T09:30:15.1234567Z", morning + 15s},
        {"2026/02/01", sys_days(2026y / 2 / 1)},
        {"2026-02-01Z", sys_days(2026y / 2 / 1)},
        {"0001-01-01T00:00:00", sys_days(1y / 1 / 1)},
    };
    for (const auto& [text, time] : cases) {
        OfferConfig(
            fmt::format(R"({{"version": {{"1.0.4": {{"dq": false, "localized": "0", "ev_end": "{}"}}}}}})", text));
        EXPECT_TRUE(Check());
        EXPECT_EQ(Config().eventEndDateTime, time) << text;
    }
}

TEST_F(Localization, AConfigurationThatCannotBeUsedChangesNothing)
{
    // Gives the configuration known values first. Several of the bad ones carry "dq": true, which
    // would turn rodiLive false if any part of them were applied.
    Do(R"(server {"notice": "good"})");
    ASSERT_TRUE(Check());
    // Besides broken JSON and wrong forms, these include an entry only for a higher version, a
    // missing "dq" or "localized", and a "dq" that is a number. Each must fail the check as a
    // whole.
    for (const char* bad :
         {"", "[]", R"({"version": {"1.0.4": {"dq": true, "loc)", R"({"version": [1]})", R"({"version": "1.0.4"})",
          R"({"version": {"1.0.4": 7}})", R"({"version": {"1.0.5": {"dq": true, "localized": "0"}}})",
          R"({"version": {"1.0.4": {"dq": true}}})", R"({"version": {"1.0.4": {"localized": "0"}}})",
          R"({"version": {"1.0.4": {"dq": 1, "dq_ios": true, "localized": "0"}}})",
          R"({"version": {"1.0.4": {"dq": true, "localized": {}}}})"}) {
        OfferConfig(bad);
        EXPECT_FALSE(Check()) << bad;
        EXPECT_EQ(std::tuple(Config().rodiLive, Config().noticeSVC), std::tuple(true, "good")) << bad;
    }
}

TEST_F(Localization, WhatIsOptionalInTheConfigurationMayBeBroken)
{
    const auto told = [this] {
        return std::tuple(Config().eventStartDateTime, Config().eventEndDateTime, Config().inspectSVC,
                          Config().noticeSVC);
    };
    // The defaults leave an event open at both ends, so a broken date limits nothing, and a broken
    // "inspect" does not shut players out.
    const auto nothing = std::tuple(UtcTime::min(), UtcTime::max(), false, "");
    // A broken optional member falls back to its default while the check still succeeds. A date
    // has to exist, as 30 February does not, and needs its year first and in four digits.
    for (const char* member :
         {R"("ev_end": "")", R"("ev_start": "02/01/2026")", R"("ev_end": "2026-02-30")", R"("ev_end": "26-02-01")",
          R"("ev_end": "2026-02-01 9 o'clock")", R"("ev_start": 20260201)", R"("inspect": 0)",
          R"("inspect": "perhaps")", R"("notice": ["text"])", R"("dq_ios": "")"}) {
        OfferConfig(fmt::format(R"({{"version": {{"1.0.4": {{"dq": false, "localized": "0", {}}}}}}})", member));
        EXPECT_TRUE(Check()) << member;
        EXPECT_EQ(told(), nothing) << member;
    }
}

struct WebQueue : OnlineTest {
    // Takes the request by value because the routine goes on after the caller's temporary is gone.
    // Answers are noted in the order in which they arrive, which need not be the order of asking.
    Routine Ask(NetRequestUrlData request)
    {
        const NetRequestUrlResult result = co_await NetRequestUrl(request);
        answered.push_back(result.isSuccess);
        reason += result.isSuccess ? "" : result.value + '\n';
    }

    std::vector<bool> answered;
    std::string reason;
};

TEST_F(WebQueue, RequestsGoOneByOneAndAFailureHoldsUpNone)
{
    // The first reply would take 100 seconds, so the queue has to give up on it by itself.
    services.Inject({.kind = backend::Fault::Delay, .path = "manifest", .seconds = 100});
    StartRoutine(Ask({"services.test/packs/manifest.json"}));
    StartRoutine(Ask({"services.test/nowhere", Pairs{{"a", "b c"}}}));
    StartRoutine(Ask({"services.test/app-config.json"}));

    RunSeconds(29);
    // After 29 seconds only the first request has gone out. The time limit falls within the next
    // two, and then the other two are sent and answered at once.
    EXPECT_EQ(requests.size(), 1);
    RunSeconds(2);
    EXPECT_THAT(answered, ElementsAre(false, false, true));
    EXPECT_EQ(reason, "NETWORK_TIMEOUT\nHTTP 404\n");
    // A request with pairs is sent as POST with a form body, in which the space becomes a plus.
    EXPECT_EQ(std::tie(requests.at(1).method, requests.at(1).body), std::tuple("POST", "a=b+c"));
}

TEST_F(WebQueue, AHaltedQueueGoesOnOrIsEmptiedAndWhoeverWaitsIsAnswered)
{
    // The columns are whether the queue was halted, whether it may go on, and the answers as they
    // arrive. Emptying a halted queue answers both with failure, so nobody is left waiting.
    const std::tuple<bool, bool, std::vector<bool>> cases[] = {
        {false, true, {true, true}},
        {false, false, {false, true}}, // The one that is out still comes, after the other has been dropped.
        {true, true, {true, true}},
        {true, false, {false, false}}};
    for (const auto& [isHalted, allow, expected] : cases) {
        answered.clear();
        for (const char* address : {"services.test/app-config.json", "services.test/packs/manifest.json"})
            StartRoutine(Ask({address}));
        if (isHalted)
            Tagged(WebQueueTag).Stop();
        NetRequestRetry(allow);
        RunSeconds(1);
        EXPECT_EQ(answered, expected) << isHalted << allow;
    }
}

struct LocalizedViews : PictureTest {
    static void Choose(Language language) { LocalizedManager::Instance()->ChangeGameLanguage(language); }
};

TEST_F(LocalizedViews, APictureFollowsTheLanguageWhenItIsShown)
{
    // The Japanese sprite replaces those of both components, while other languages keep the two
    // from the layout.
    Object& object = Make(R"({"Image": {"sprite": "Test/red"}, "SpriteRenderer": {"sprite": "Test/blue"},
                              "LocalizeImage": {"spriteLanguage": [["Japanese", "Test/green"]]}})");
    const auto shown = [&] {
        return object.Get<Image>()->GetSprite()->name + ' ' + object.Get<SpriteRenderer>()->sprite.name;
    };
    Choose(Language::Japanese);
    RunFrames(1);
    EXPECT_EQ(shown(), "green green");

    Choose(Language::English);
    // The picture is chosen when the object becomes active, so it is switched off and on to take
    // up the new language. The originals must then return, red and blue.
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(shown(), "red blue");
}

TEST_F(LocalizedViews, APickerForTestersTakesWhatBelongsToItAlong)
{
    // Makes a new page for each mode and lists the children that are still active. In a live game
    // the picker hides itself and the heading named in its list, while the coupon, not named
    // there, stays.
    const auto shown = [this](bool isLive) {
        Service<AppConfig>().rodiLive = isLive;
        Object& page = Make(R"({"Canvas": {}, "children": [
            {"name": "Heading"}, {"name": "Coupon"},
            {"name": "Picker", "style": "dropDown",
             "LocalizedSelectLanguage": {"onlyDebugShow": true, "listHideObjectOnRelease": ["Heading"]}}]})");
        std::string names;
        for (const auto& child : page.Children())
            names += child->IsActive() ? child->name + ' ' : "";
        return names;
    };
    EXPECT_EQ(shown(false), "Heading Coupon Picker ");
    EXPECT_EQ(shown(true), "Coupon ");
}

TEST_F(LocalizedViews, JapaneseAndChineseWriteACharacterEachInTheirOwnWay)
{
    // Both characters exist in either language under the same code but are drawn differently, so
    // only the choice of font can change the picture.
    Make(R"({"Canvas": {}, "children": [{"name": "Sample", "Label": {"text": "骨直", "size": 600}}]})");
    const auto pictureIn = [&](Language language) {
        Choose(language);
        RunFrames(1);
        return screen.TakePicture().pixels;
    };
    const auto japanese = pictureIn(Language::Japanese);
    EXPECT_TRUE(pictureIn(Language::ChineseTraditional) != japanese);
    // Going back must give the first picture again, which shows that the difference came from the
    // language and not from the passing of frames.
    EXPECT_TRUE(pictureIn(Language::Japanese) == japanese);
}

} // namespace
