/*
 * Checks the bridge between the game and its login platform, with a recorder in the platform's
 * place. Calls go out through KPFacade::Call, those that want an answer with an id among their
 * arguments. Answers come back as text in the form id|event|payload through OnEvent, or in
 * numbered parts through OnEvent2, and the bridge finds the handler by the id. The fixture keeps
 * the calls and what the handlers heard. The tests without the fixture cover the settings file,
 * the reading of replies and the writing of parameters.
 */
#include "game/account/account_manager.h"
#include "game/account/bridge/params.h"
#include "game/account/bridge/plug_controller.h"
#include "game/account/bridge/replies.h"
#include "game/account/bridge/settings.h"
#include "game/core/localized_manager.h"
#include "game/server/network_manager.h"
#include "tests/support/await.h"
#include "tests/support/log_of.h"
#include "tests/support/logged_errors.h"
#include "tests/support/test_world.h"

using namespace game;
using namespace game::KelvoPlus;
using namespace std::string_literals;
using namespace testing;

namespace {

using Values = std::vector<FacadeValue>;

struct BridgeTest : WorldTest {
    // Belongs to the bridge but writes into the fixture through a reference, so it must not be
    // called once the fixture is gone.
    struct Recorder : KPFacade {
        explicit Recorder(BridgeTest& test) : test(test) {}

        FacadeValue Call(std::string_view method, const Values& arguments) override
        {
            // The call is noted before it is answered, since LastId reads the id from the newest
            // entry.
            test.calls.emplace_back(method, arguments);
            // The answer arrives before Call returns, so the bridge must have stored its handler
            // before it calls the platform.
            if (test.reply)
                test.bridge.OnEvent(test.LastId() + *test.reply);
            // True only when the camera permission is the sole argument; this is how
            // HasPermissions sees one permission granted and the others missing.
            return arguments == Values{"android.permission.CAMERA"s};
        }

        BridgeTest& test;
    };

    BridgeTest() { bridge.kpFacade = std::make_unique<Recorder>(*this); }

    // Both outcomes go into one list, so a test sees the order across handlers as well as the
    // words.
    KPEventHandler Noting()
    {
        return {[this](const std::string& msg) { heard.push_back("ok " + msg); },
                [this](const std::string& msg) { heard.push_back("fail " + msg); }};
    }

    // Needs at least one recorded call, and one whose first argument is text. Operations that send
    // the id elsewhere, as "request" does at its end, cannot be used with it.
    std::string LastId() const { return std::get<std::string>(calls.back().second.at(0)); }

    std::string SendLogin()
    {
        bridge.LoginByFirebaseAuth("GOOGLE", Noting());
        return LastId();
    }

    // The payload is joined to a text that starts with a bar because Call puts the id in front.
    // The reply stays set, so later calls in the same test get it too.
    bool LoginAnswered(std::string payload)
    {
        reply = "|onLogin|" + payload;
        return Await(world, account.RODI_AutoLogin()).isSuccess;
    }

    KPPlugController& bridge = *KPPlugController::Instance();
    AccountManager& account = *AccountManager::Instance();
    std::vector<std::pair<std::string, Values>> calls;
    std::vector<std::string> heard;
    std::optional<std::string> reply; ///< Given to every call at once, after its id.
};

// The two logins are answered in reverse order, and the payload keeps its own bars. The second
// answer to the first id finds no handler any more. The id "main", in small letters only, goes to
// the slot of the event, which still holds the login's handlers after both requests are answered
// and is not emptied by use: "ok " and "fail y" both come from it.
TEST_F(BridgeTest, AnAnswerReachesItsHandlerOnceAndAnUnaskedOneItsSlot)
{
    const std::string first = SendLogin(), second = SendLogin();
    for (const std::string& message :
         {second + "|onLoginFail|x", first + "|onLogin|a|b|c", first + "|onLogin|again", "MAIN|onLogin|loud"s,
          "main|onLogout|empty slot"s, "main|onNothing|"s, "main|onLogin|"s, "main|onLoginFail|y"s})
        bridge.OnEvent(message);
    EXPECT_THAT(heard, ElementsAre("fail x", "ok a|b|c", "ok ", "fail y"));
}

// "ok" and "fail" only tell the two listeners apart here. An event must have the id "main" to
// reach them, so the one from "other" is not heard.
TEST_F(BridgeTest, StandingListenersHearOnlyTheirOwnEvent)
{
    bridge.onViewClose.Listen(account, Noting().success);
    bridge.onForceClose.Listen(account, Noting().fail);
    for (const char* message :
         {"main|onViewClose|x", "main|onViewError|y", "other|onViewClose|z", "main|onForceClose|"})
        bridge.OnEvent(message);
    EXPECT_THAT(heard, ElementsAre("ok x", "fail "));
}

// The handler has to be taken out of the bridge before it runs; were it still stored, the inner
// answer would find it and run it a second time.
TEST_F(BridgeTest, AHandlerThatIsAnsweredFromWithinItselfRunsOnce)
{
    int runs = 0;
    bridge.GetPushGroup({[&](const std::string&) {
        // Answering only on the first run makes a failure show as a count of 2 instead of an
        // endless recursion.
        if (++runs == 1)
            bridge.OnEvent(LastId() + "|onPushGroup|");
    }});
    bridge.OnEvent(LastId() + "|onPushGroup|");
    EXPECT_EQ(runs, 1);
}

TEST_F(BridgeTest, PartsAreJoinedInOrderAndThoseThatDoNotFitAreDropped)
{
    const std::string head = SendLogin() + "|onLogin|";
    const LoggedErrors errors;
    // The last part comes first, and only the two numbers are split off, so the bar in "d|f"
    // belongs to the text.
    bridge.OnEvent2(head + "2|2|d|f");
    // In turn: a part already held, numbers outside 1 to 2, a total that differs from the first
    // part's, a number that is not one, a huge total, and a part without text. Each must be logged
    // once and leave the held part untouched.
    const char* misfits[] = {"2|2|twice", "3|2|past", "0|2|before", "1|3|other count", "one|2|x", "1|99999|x", "1|2"};
    for (const char* misfit : misfits)
        bridge.OnEvent2(head + misfit);
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_THAT(errors.lines, AllOf(SizeIs(std::size(misfits)), Each(StartsWith("OnEveent2 KPListener parse error."))));

    // The missing first part completes the message: "abc" and "d|f" give "abcd|f", with nothing of
    // the misfits in it.
    bridge.OnEvent2(head + "1|2|abc");
    // A message of one part is complete at once.
    bridge.OnEvent2(SendLogin() + "|onLogin|1|1|whole");
    bridge.OnEvent("no bars");
    EXPECT_THAT(heard, ElementsAre("ok abcd|f", "ok whole"));
    EXPECT_THAT(errors.lines.back(), StartsWith("OnEvent1 KPListener parse error. source:"));
}

// Both limits matter, because a part whose fellows never come would stay in memory. The first call
// sends one part of 2 << 20, or 2,097,152, characters; the loop opens 100 small messages under
// different ids and completes none.
TEST_F(BridgeTest, UnfinishedMessagesCannotGrowWithoutBound)
{
    const LoggedErrors errors;
    bridge.OnEvent2("id|onLogin|1|2|" + std::string(2 << 20, 'x'));
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("too long")));
    for (int i = 0; i < 100; ++i)
        bridge.OnEvent2(fmt::format("id{}|onLogin|1|2|x", i));
    EXPECT_THAT(errors.lines.back(), HasSubstr("too many"));
}

// An empty handler still takes up the id's place, as an empty text. The argument order can differ
// from that of the C++ call: SetPushGroup sends the language before the group, and Request sends
// its id last. An optional argument that is not given is left out instead of being sent empty.
TEST_F(BridgeTest, OperationsWithOddArgumentsSendThemAsThePlatformExpects)
{
    bridge.CheckPublisherPolicy({});
    bridge.CheckPublisherPolicy("", {});
    bridge.OpenTermsAndPolicy();
    bridge.OpenTermsAndPolicy("KR");
    bridge.OpenTermsAndPolicy("", "top");
    bridge.SetAdvertisePolicy(true, false, "JP");
    bridge.SetPushGroup("group", "ko", {});
    bridge.Request("path", "{}", "GET", true, "extra", {});
    // The second number goes out as int64_t, which the comparison tells apart from int.
    bridge.RegisterAlarm(1, 2, "{}");
    bridge.GrantPermissions({Permission::CAMERA, Permission::READ_SMS}, {});

    const decltype(calls) expected{
        {"checkPublisherPolicy", {""s}},
        {"checkPublisherPolicy", {""s, ""s}},
        {"openTermsAndPolicy", {}},
        {"openTermsAndPolicy", {"KR"s}},
        {"openTermsAndPolicy", {""s, "top"s}},
        {"setAdvertisePolicy", {true, false, "JP"s}},
        {"setPushGroup", {""s, "ko"s, "group"s}},
        {"request", {"path"s, "{}"s, "GET"s, true, "extra"s, ""s}},
        {"registerAlarm", {1, int64_t{2}, "{}"s}},
        {"grantPermissions", {""s, "android.permission.CAMERA:android.permission.READ_SMS"s}},
    };
    EXPECT_EQ(calls, expected);
    // The result lists the permissions that are missing, so the granted camera does not appear in
    // it.
    EXPECT_THAT(bridge.HasPermissions({Permission::CAMERA, Permission::RECORD_AUDIO}),
                ElementsAre(Permission::RECORD_AUDIO));
}

// The same event is refused before "use_analytics" is set and sent afterwards. An event without
// properties, an empty user id and a caller's own "appId" are refused as well; the bridge adds
// that last key itself, as the expected call shows.
TEST_F(BridgeTest, AnalyticsHearOnlyOfWhatIsNamedAndOnlyOnceTheyAreInUse)
{
    EXPECT_THROW(bridge.EventTracking("event", {{"a", "1"}}), std::invalid_argument);
    bridge.SetProperties(R"({"use_analytics": true})");
    // Removes the SetProperties call, so that the final comparison also proves that no refused
    // call reached the platform.
    calls.clear();
    EXPECT_THROW(bridge.EventTracking("event", {}), std::invalid_argument);
    EXPECT_THROW(bridge.SetUserIdAndProperties("", {}), std::invalid_argument);
    EXPECT_THROW(bridge.SetUserIdAndProperties("me", {{"appId", "1"}}), std::invalid_argument);
    EXPECT_THROW(bridge.SetProperties("{"), DataError);
    bridge.SetUserIdAndProperties("me");
    bridge.EventTracking("event", {{"a", "1"}});

    const decltype(calls) expected{{"setUserIdAndProperties", {"me"s, StringMap{{"appId", "1004"}}}},
                                   {"eventTracking", {"event"s, StringMap{{"a", "1"}}}}};
    EXPECT_EQ(calls, expected);
}

// Every value that must stay hidden contains the word SECRET, so one search covers them all. The
// other checks make sure that the calls were logged, since an empty log would pass that search
// too.
TEST_F(BridgeTest, TheLogShowsNoSecret)
{
    KelvoPlusSettings& settings = KelvoPlusSettings::Instance();
    settings.logLevel = KelvoPlus::LogLevel::DEBUG;
    settings.kelvoPlus = {7, "SECRET key", "SECRET secret"};
    const std::string log = LogOf([this] {
        account.Init_RODI(true);
        bridge.CheckOldMember("ann", "SECRET password", {});
        bridge.LoginByProviderSNS("FB", "1", "SECRET token", "SECRET too", {});
        bridge.OnEvent2("id|onLogin|1|2|SECRET chunk");
    });

    EXPECT_THAT(log,
                AllOf(HasSubstr("KP::Initialize - jsonString:\n{\n   \"app_id\":7,\n"),
                      HasSubstr("KP::CheckOldMember ann"), HasSubstr("OnEvent2 Msg : "), Not(HasSubstr("SECRET"))));
}

// The second Init_RODI must send nothing, whatever its argument. The JSON is compared as text,
// which fixes the order of the keys and the escaping of the quote in the app key.
TEST_F(BridgeTest, ThePlatformIsStartedOnceWithItsPropertiesInOrder)
{
    KelvoPlusSettings::Instance().kelvoPlus = {7, "k\"y", "s"};
    account.Init_RODI(false);
    account.Init_RODI(true);
    EXPECT_THAT(
        calls,
        ElementsAre(Pair(
            "setProperties",
            Values{
                R"({"app_id":7,"app_key":"k\"y","app_secret":"s","share_udid":false,"is_dsa":true,"firebase_auth_use":true,)"
                R"("use_analytics":true,"ios_use_facebook_ad_tracking":true,"target_server":3,"log_level":1,)"
                R"("external_platform_code":0,"android_target_market":0,"android_screen_orientation":0,)"
                R"("android_csboard_orientation":0})"s})));
    // Unset texts are written as null, while unset switches are left out. The platform code NONE
    // also drops its key, although the code 0 above is written, and the iOS and WSA values do not
    // appear here.
    EXPECT_EQ(
        (PropertyBuilder{.externalPlatformCode = PlatformCode::NONE, .iosScreenOrientation = 15, .wsaAppVersion = "1"}
             .ToJSON()),
        R"({"app_id":0,"app_key":null,"app_secret":null,"target_server":0,"log_level":0,)"
        R"("android_target_market":0,"android_screen_orientation":0,"android_csboard_orientation":0})");
}

TEST_F(BridgeTest, TheShippedSettingsAreValidAndOnlyTheFirstGapIsReported)
{
    EXPECT_TRUE(KelvoPlusSettings::Instance().IsValid());
    const LoggedErrors errors;
    // With only the app id given, key and secret are both missing, but the check stops at the key.
    EXPECT_FALSE(KelvoPlusSettings{.kelvoPlus = {7}}.IsValid());
    EXPECT_THAT(errors.lines, ElementsAre("You didn't specify a KelvoPlus App Key."));

    // Works on a copy, so the change of server does not touch the shared settings.
    KelvoPlusSettings settings = KelvoPlusSettings::Instance();
    EXPECT_EQ(settings.GetBaseUrl(), "");
    settings.targetServer = RODI_LIVE;
    EXPECT_EQ(settings.GetBaseUrl(), settings.liveBaseUrl);
}

// A misspelt key costs only its own value: the id 7 and the login switch are still read. A value
// of the wrong type, or a list in place of the object, gives up the whole file, so the switch is
// false even where the text says true. All three are logged.
TEST(KelvoPlusSettings, ASlipInTheFileKeepsNobodyFromSigningIn)
{
    const std::tuple<const char*, int, bool> cases[] = {
        {R"({"kelvoPlus": {"appId": 7, "apKey": "k"}, "fbauth": {"firebaseAuthUse": true}})", 7, true},
        {R"({"kelvoPlus": {"appId": "seven"}, "fbauth": {"firebaseAuthUse": true}})", 0, false},
        {R"(["a list"])", 0, false},
    };
    for (const auto& [text, appId, signsIn] : cases) {
        const LoggedErrors errors;
        TestWorld game;
        // The world must be current and hold the file before Instance is called, because the
        // settings are read from its assets.
        game.world.MakeCurrent();
        Service<Assets>().AddFile("KelvoPlusSettings.json", text);
        const KelvoPlusSettings& settings = KelvoPlusSettings::Instance();
        EXPECT_EQ(std::tuple(settings.kelvoPlus.appId, settings.fbauth.firebaseAuthUse), std::tuple(appId, signsIn));
        EXPECT_THAT(errors.lines.at(0), StartsWith("KelvoPlusSettings.json"));
    }
}

// No reply is set, so a call that did reach the platform would stay unanswered. The routines must
// therefore give up by themselves, and the empty list of calls shows that they never asked.
TEST_F(BridgeTest, WithProviderLoginSwitchedOffTheCallsFailInsteadOfWaiting)
{
    KelvoPlusSettings& settings = KelvoPlusSettings::Instance();
    settings.logLevel = KelvoPlus::LogLevel::DEBUG;
    settings.fbauth.firebaseAuthUse = false;
    EXPECT_THAT(LogOf([this] { bridge.LogoutByFirebaseAuth({}); }), HasSubstr("KP::LogoutByFirebaseAuth\n"));
    EXPECT_FALSE(Await(world, account.RODI_LoginByProvider(false)));
    EXPECT_FALSE(Await(world, account.RODI_AutoLogin()));
    EXPECT_FALSE(Await(world, account.RODI_LeaveMember()));
    EXPECT_THAT(calls, IsEmpty());
}

// The first login gives the Google id 12, the first of its list. The second has an empty Google
// list and keeps that id, while its Apple id "a.b.c" becomes "a_b_c". The nation is not kept in
// this way: an empty one turns "JP" into "G9". A member id may be a number or a text.
TEST_F(BridgeTest, ALoginKeepsTheIdsThatItDoesNotNameAndABrokenOneChangesNothing)
{
    ASSERT_TRUE(LoginAnswered(R"({"value": {"member": {"member_id": "m", "reg_nation": "JP"}, "access_token": "t1",
                                            "firebase_info": {"google_list": [12, 13]}}})"));
    EXPECT_EQ(NetworkManager::Instance()->nation, "JP");
    ASSERT_TRUE(LoginAnswered(R"({"value": {"member": {"member_id": 42, "reg_nation": ""}, "access_token": "t2",
                                            "firebase_info": {"google_list": [], "apple_list": ["a.b.c"]}}})"));
    // The fourth answer has a valid member id but no token. The login must read everything before
    // it stores anything, or the id would become 1.
    for (const char* broken : {"", "[1]", R"({"value": 3})", R"({"value": {"member": {"member_id": 1}}})", R"({"val)"})
        EXPECT_FALSE(LoginAnswered(broken)) << broken;

    EXPECT_EQ(account.rodiLoginId, "42");
    EXPECT_EQ(account.UserId(false), "12");
    EXPECT_EQ(account.UserId(true), "a_b_c");
    EXPECT_EQ(NetworkManager::Instance()->nation, "G9");
    EXPECT_EQ(NetworkManager::Instance()->accessToken.Reveal(), "t2");
}

TEST_F(BridgeTest, ThePolicyGoesByTheDevicesLanguageAndTheCustomerCentreByTheGames)
{
    world.platform.facts = {.system = System::Android, .language = "ja_JP"};
    LocalizedManager::Instance()->ChangeGameLanguage(Language::English);
    account.RODI_OpenCS();
    // Stopped at once because nobody answers; the call is already sent when the routine first
    // waits.
    StartRoutine(account.RODI_CheckTermPrivacy()).Stop();
    EXPECT_EQ(calls.at(0).second, (Values{"EN"s, "b"s}));
    EXPECT_EQ(calls.at(1).second.at(1), FacadeValue("JP"s));
}

// A code without a known name is given as its bare number, and text that is not a JSON object gets
// a fixed phrase instead of an error. ReadLink is stricter and throws DataError on an answer of
// the wrong shape.
TEST(PlatformReplies, TheirCodesAreNamedAndAForeignOneIsNotMisread)
{
    for (const auto& [answer, words] :
         {std::pair{R"({"response_code": 0})", "SUCCESS (0)"},
          {R"({"response_code": 300, "value": {"result_code": 10122}})",
           "LOGIC_FAIL (300), API_ERR_REQ_ILLEGAL_PASSWORD_MAX (10122)"},
          {R"({"response_code": 200, "value": {"http_status": 403}})", "HTTP_STATUS_FAIL (200), HTTP 403"},
          {R"({"response_code": 301})", "301"},
          {R"([300])", "an answer without a code"},
          {"<html>", "an answer without a code"}})
        EXPECT_EQ(CodesInWords(answer), words);
    EXPECT_THAT(AnswerInWords(R"({"value": {"access_token": "SECRET"}})"), Not(HasSubstr("SECRET")));

    EXPECT_EQ(ReadLink(R"({"value": {"error_params": "FB"}})").error_params, "FB");
    // Parameters that are not plain text are kept as their JSON text, so no kind of value is lost.
    EXPECT_EQ(ReadLink(R"({"value": {"error_params": ["FB", 1]}})").error_params, R"(["FB",1])");
    for (const char* foreign : {"", "<html>", R"({"value": "x"})", R"({"value": {"conflict_list": 1}})"})
        EXPECT_THROW(ReadLink(foreign), DataError) << foreign;
}

// Unset fields are left out, but an empty text is not treated alike everywhere: "provider" is
// written and "udid" is not. Switches have two formats, True or False for "use" and Y or N for the
// keys ending in "_yn". The item title and "allow" never reach the dictionary.
TEST(PlatformParams, OnlyWhatIsSetIsWrittenUnderThePlatformsKeyAndInItsFormat)
{
    EXPECT_THAT(KPParams().ToDictionary(), IsEmpty());
    KPParams params{.appVersion = "1.2",
                    .udid = "",
                    .code = "c",
                    .option3 = "o",
                    .provider = "",
                    .appId = 7,
                    .score = -5,
                    .use = false,
                    .ad = true,
                    .agreePrivacy = false,
                    .deviceCd = DeviceCd::ANDROID,
                    .platformCd = PlatformCd::IPAD,
                    .itemTitle = "kept here",
                    .allow = true};
    EXPECT_EQ(params.ToDictionary(), (StringMap{{"app_ver", "1.2"},
                                                {"code", "c"},
                                                {"option3", "o"},
                                                {"provider", ""},
                                                {"app_id", "7"},
                                                {"score", "-5"},
                                                {"use", "False"},
                                                {"ad_yn", "Y"},
                                                {"agree_privacy_yn", "N"},
                                                {"device_cd", "ANDROID"},
                                                {"platform_cd", "IPAD"}}));
    params.appleAuthCode = "other";
    EXPECT_THROW(params.ToDictionary(), std::invalid_argument) << "both have the key \"code\"";
}

// Each switch has its own format: "1", "Y" and "False" here. The item title is not written, and
// the empty AccessToken takes away the token given to the constructor.
TEST(PlatformParams, TheBuilderAlwaysNamesDeviceAndLocale)
{
    EXPECT_EQ(ParamBuilder().Build(), (StringMap{{"device_cd", "IPHONE"}, {"locale", "KR"}}));
    ParamBuilder builder("token");
    builder.AppFriendOnly(true).KPFriendOnly(true).Allow(false).Provider(ServiceProvider::kakao).Locale(Locale::JP);
    builder.Password("p").Depth(3).ItemTitle("kept here").AccessToken("");
    EXPECT_EQ(builder.Build(), (StringMap{{"app_friend_only", "1"},
                                          {"kp_friend_only", "Y"},
                                          {"allow", "False"},
                                          {"provider", "kakao"},
                                          {"passwd", "p"},
                                          {"depth", "3"},
                                          {"device_cd", "IPHONE"},
                                          {"locale", "JP"}}));
}

} // namespace
