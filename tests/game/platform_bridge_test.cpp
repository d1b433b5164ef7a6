#include "engine/store/files.h"
#include "game/account/account_manager.h"
#include "game/account/bridge/plug_controller.h"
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
    struct Recorder : KPFacade {
        explicit Recorder(BridgeTest& test) : test(test) {}

        FacadeValue Call(std::string_view method, const Values& arguments) override
        {
            test.calls.emplace_back(method, arguments);
            if (test.reply)
                test.bridge.OnEvent(test.LastId() + *test.reply);
            return false;
        }

        BridgeTest& test;
    };

    BridgeTest() { bridge.kpFacade = std::make_unique<Recorder>(*this); }

    KPEventHandler Noting()
    {
        return {[this](const std::string& msg) { heard.push_back("ok " + msg); },
                [this](const std::string& msg) { heard.push_back("fail " + msg); }};
    }

    std::string LastId() const { return std::get<std::string>(calls.back().second.at(0)); }

    std::string SendLogin()
    {
        bridge.LoginByFirebaseAuth("GOOGLE", Noting());
        return LastId();
    }

    bool LoginAnswered(std::string payload)
    {
        reply = "|onLogin|" + payload;
        return Await(world, account.RODI_AutoLogin());
    }

    KPPlugController& bridge = *KPPlugController::Instance();
    AccountManager& account = *AccountManager::Instance();
    std::vector<std::pair<std::string, Values>> calls;
    std::vector<std::string> heard;
    std::optional<std::string> reply; ///< Given to every call at once, after its id.
};

TEST_F(BridgeTest, AnAnswerReachesItsHandlerOnceAndAnUnaskedOneItsSlot)
{
    const std::string first = SendLogin(), second = SendLogin();
    for (const std::string& message :
         {second + "|onLoginFail|x", first + "|onLogin|a|b|c", first + "|onLogin|again", "MAIN|onLogin|loud"s,
          "main|onLogout|empty slot"s, "main|onNothing|"s, "main|onLogin|"s, "main|onLoginFail|y"s})
        bridge.OnEvent(message);
    EXPECT_THAT(heard, ElementsAre("fail x", "ok a|b|c", "ok ", "fail y"));
}

TEST_F(BridgeTest, StandingListenersHearOnlyTheirOwnEvent)
{
    bridge.onViewClose.Listen(account, Noting().success);
    bridge.onForceClose.Listen(account, Noting().fail);
    for (const char* message :
         {"main|onViewClose|x", "main|onViewError|y", "other|onViewClose|z", "main|onForceClose|"})
        bridge.OnEvent(message);
    EXPECT_THAT(heard, ElementsAre("ok x", "fail "));
}

TEST_F(BridgeTest, AHandlerThatIsAnsweredFromWithinItselfRunsOnce)
{
    int runs = 0;
    bridge.GetPushGroup({[&](const std::string&) {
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
    bridge.OnEvent2(head + "2|2|d|f");
    const char* misfits[] = {"2|2|twice", "3|2|past", "0|2|before", "1|3|other count", "one|2|x", "1|99999|x", "1|2"};
    for (const char* misfit : misfits)
        bridge.OnEvent2(head + misfit);
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_THAT(errors.lines, AllOf(SizeIs(std::size(misfits)), Each(StartsWith("OnEveent2 KPListener parse error."))));

    bridge.OnEvent2(head + "1|2|abc");
    bridge.OnEvent2(SendLogin() + "|onLogin|1|1|whole");
    bridge.OnEvent("no bars");
    EXPECT_THAT(heard, ElementsAre("ok abcd|f", "ok whole"));
    EXPECT_THAT(errors.lines.back(), StartsWith("OnEvent1 KPListener parse error. source:"));
}

TEST_F(BridgeTest, UnfinishedMessagesCannotGrowWithoutBound)
{
    const LoggedErrors errors;
    bridge.OnEvent2("id|onLogin|1|2|" + std::string(2 << 20, 'x'));
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("too long")));
    for (int i = 0; i < 100; ++i)
        bridge.OnEvent2(fmt::format("id{}|onLogin|1|2|x", i));
    EXPECT_THAT(errors.lines.back(), HasSubstr("too many"));
}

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
    bridge.RegisterAlarm(1, 2, "{}");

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
    };
    EXPECT_EQ(calls, expected);
}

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
    EXPECT_EQ(PropertyBuilder{.externalPlatformCode = PlatformCode::NONE}.ToJSON(),
              R"({"app_id":0,"app_key":null,"app_secret":null,"target_server":0,"log_level":0,)"
              R"("android_target_market":0,"android_screen_orientation":0,"android_csboard_orientation":0})");
}

TEST_F(BridgeTest, TheLastCrashIsReportedWhenThePlatformStarts)
{
    ASSERT_TRUE(WriteFileAtomically(folder.path / "crash.txt", "Died of: Aborted"));
    EXPECT_THAT(LogOf([this] { account.Init_RODI(true); }), HasSubstr("UTC: Aborted"));
}

TEST_F(BridgeTest, TheShippedSettingsAreValidAndOnlyTheFirstGapIsReported)
{
    EXPECT_TRUE(KelvoPlusSettings::Instance().IsValid());
    const LoggedErrors errors;
    EXPECT_FALSE(KelvoPlusSettings{.kelvoPlus = {7}}.IsValid());
    EXPECT_THAT(errors.lines, ElementsAre("You didn't specify a KelvoPlus App Key."));
}

TEST_F(BridgeTest, WithProviderLoginSwitchedOffTheCallsFailInsteadOfWaiting)
{
    KelvoPlusSettings::Instance().fbauth.firebaseAuthUse = false;
    EXPECT_FALSE(Await(world, account.RODI_LoginByProvider(false)));
    EXPECT_FALSE(Await(world, account.RODI_AutoLogin()));
    EXPECT_FALSE(Await(world, account.RODI_LeaveMember()));
    EXPECT_THAT(calls, IsEmpty());
}

TEST_F(BridgeTest, ALoginKeepsTheIdsThatItDoesNotNameAndABrokenOneChangesNothing)
{
    ASSERT_TRUE(LoginAnswered(R"({"value": {"member": {"member_id": "m", "reg_nation": "JP"}, "access_token": "t1",
                                            "firebase_info": {"google_list": [12, 13]}}})"));
    EXPECT_EQ(NetworkManager::Instance()->nation, "JP");
    ASSERT_TRUE(LoginAnswered(R"({"value": {"member": {"member_id": 42, "reg_nation": ""}, "access_token": "t2",
                                            "firebase_info": {"google_list": [], "apple_list": ["a.b.c"]}}})"));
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
    StartRoutine(account.RODI_CheckTermPrivacy()).Stop();
    EXPECT_EQ(calls.at(0).second, (Values{"EN"s, "b"s}));
    EXPECT_EQ(calls.at(1).second.at(1), FacadeValue("JP"s));
}

} // namespace
