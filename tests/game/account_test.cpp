/*
 * Plays through the account's life in a booted game: agreeing to policies, signing in, deleting,
 * push messages, rewarded videos and reports. Commands such as "tap", "hold" and "refuse" act as
 * the player or disturb the services, while AnswerTo and Await bring back what the game's calls
 * return. The fixture notes the path of each request, so tests can tell which server was asked and
 * in what order. Restart starts the game again with what it had stored, which shows what is
 * remembered.
 */
#include "engine/asset/assets.h"
#include "engine/scene/template.h"
#include "engine/widget/graphic.h"
#include "engine/widget/inspect.h"
#include "game/account/account_manager.h"
#include "game/account/analytics.h"
#include "game/account/bridge/replies.h"
#include "game/account/device_services.h"
#include "game/account/links.h"
#include "game/account/rewarded_video.h"
#include "game/account/stand_ins/attribution_service.h"
#include "game/account/stand_ins/social_network.h"
#include "game/core/localized_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/stored_login.h"
#include "game/core/system_util.h"
#include "game/server/network_manager.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/await.h"
#include "tests/support/driven.h"

using namespace game;
using namespace testing;

namespace {

/// All that the title would have set up, and a screen with the button that deletes the account.
void BootAccount(World& world)
{
    // Comes first, since the popups and the template at the end are taken from the mounted assets.
    world.Get<Assets>().MountAllShipped();
    LocalizedManager::Instance();
    StartDeviceServices();
    for (const UIType type : {UIType::PopupSystem, UIType::PopupToast})
        UIManager::Instance()->LoadUI(type, true);
    // Sends the calls to the game server to the address of the test's own services.
    NetworkManager::Instance()->currentServer = world.platform.serviceAddress;
    AccountManager::Instance()->Init_RODI(true);
    Template("Settings", R"({"Canvas": {}, "Rect": {}, "children": [{"use": "DeleteAccount"}]})").Instantiate();
}

struct AccountTest : DrivenTest {
    AccountTest() : DrivenTest(BootAccount)
    {
        platform.facts.system = System::Android;
        // The list belongs to the fixture and not to the game, so it goes on growing across a
        // Restart.
        services.Watch([this](const backend::Request& request) { paths.emplace_back(request.Path()); });
    }

    // The comma has Game() run first, so the game is there before its account manager is asked
    // for.
    AccountManager& Account() { return Game(), *AccountManager::Instance(); }
    int Requests(std::string_view part) const
    {
        // Counts since the start of the test, so a part that fits two paths, such as "leave",
        // counts both.
        return std::ranges::count_if(paths, Matches(HasSubstr(std::string(part))));
    }

    /// What the call answers while the player does these things.
    template <class T>
    T AnswerTo(Task<T> call, std::initializer_list<std::string_view> commands)
    {
        const Answer<T> answer;
        // The call and the answer are passed as arguments because the lambda itself is gone after
        // this line, while its routine may still be waiting. Copies of an Answer share one result,
        // so the one kept here sees what the routine puts in.
        StartRoutine([](Task<T> call, Answer<T> answer) -> Routine { answer(co_await call); }(std::move(call), answer));
        // Gives the call time to bring up its dialog before the commands touch it.
        Do("run 0.5");
        Play(commands);
        return Await(Game(), [](Answer<T> answer) -> Task<T> { co_return co_await answer; }(answer));
    }

    /// With platform and game server. Gives the player's number there.
    std::string SignIn(Auth auth = Auth::Google, std::string_view choice = "tap Account1")
    {
        const bool isApple = auth == Auth::Apple;
        EXPECT_TRUE(AnswerTo(Account().RODI_LoginByProvider(isApple), {choice}));
        // The platform's sign-in has to come first, for it provides the id that is stored here and
        // that the game server asks for next.
        PrefsUtil::SetString(StoredLogin::Id, Account().UserId(isApple));
        EXPECT_TRUE(Await(Game(), NetworkManager::API().Login(auth, Account().UserId(isApple))));
        Do("run 0.5"); // What lies under the account's button takes no hasty tap.
        return PrefsUtil::GetString("UID", "");
    }

    std::vector<std::string> paths;
};

TEST_F(AccountTest, ThePoliciesNeedBothAgreementsAndAreAskedOnce)
{
    const RoutineHandle asking = StartRoutine(Account().RODI_CheckTermPrivacy());
    // With one agreement out of two, neither Confirm nor the back key may end the question.
    Play({"run 0.5", "tap Service/Agree", "tap Confirm", "key back", "run 0.5"});
    EXPECT_TRUE(asking.IsRunning());
    Play({"tap Privacy/Agree", "tap Confirm", "run 0.1"});
    EXPECT_FALSE(asking.IsRunning());

    Restart();
    // The routine ends within its first step, as the answer was stored before the restart.
    EXPECT_FALSE(StartRoutine(Account().RODI_CheckTermPrivacy()).IsRunning());
    EXPECT_THAT(Play({"run 0.5", "tree"}), Not(HasSubstr("PlatformPolicies")));
}

TEST_F(AccountTest, ADesktopIsAskedForNoPolicies)
{
    platform.facts.system = System::Desktop;
    EXPECT_FALSE(StartRoutine(Account().RODI_CheckTermPrivacy()).IsRunning());
    EXPECT_THAT(Play({"run 0.5", "tree"}), Not(HasSubstr("PlatformPolicies")));
}

TEST_F(AccountTest, EachAccountIsAPlayerOfItsOwnAndTheLastIsRemembered)
{
    EXPECT_FALSE(AnswerTo(Account().RODI_AutoLogin(), {}));
    // Four sign-ins but three players: the first and the third use the same account and must get
    // the same number. The list is worked off from left to right, so Apple is the last and the one
    // to be remembered.
    const std::set players{SignIn(), SignIn(Auth::Google, "tap Account2"), SignIn(), SignIn(Auth::Apple)};
    EXPECT_EQ(players.size(), 3);

    const std::string appleId = Account().UserId(true);
    // Nothing is tapped after the restart, so the id can only come from what was stored.
    Restart();
    ASSERT_TRUE(AnswerTo(Account().RODI_AutoLogin(), {}));
    EXPECT_EQ(Account().UserId(true), appleId);
    EXPECT_TRUE(Await(Game(), NetworkManager::API().Login(Auth::Apple, appleId)));
}

TEST_F(AccountTest, ASignInThatIsGivenUpRefusedOrCutOffFailsAndLeavesNothingBehind)
{
    for (const auto& [mishap, choice, why] :
         {std::tuple{"run 0", "key back", "USER_CANCEL (500)"},
          {"run 0", "tap Close", "USER_CANCEL (500)"},
          {"refuse account/login 403", "tap Account1", "HTTP_STATUS_FAIL (200), HTTP 403"},
          {"fail account/login", "tap Account1", "TIMEOUT (100)"},
          {"delay account/login 60", "tap Account1", "TIMEOUT (100)"}}) {
        const PlatformReply reply = AnswerTo(Account().RODI_LoginByProvider(false), {mishap, choice});
        EXPECT_FALSE(reply);
        EXPECT_EQ(KelvoPlus::CodesInWords(reply.text.Reveal()), why);
    }
    // None of the five attempts may have stored a login that would be taken up later.
    EXPECT_FALSE(AnswerTo(Account().RODI_AutoLogin(), {}));
    EXPECT_EQ(Account().rodiLoginId, "");
}

TEST_F(AccountTest, OnlyAnUnbrokenHoldOfThreeSecondsDeletesTheAccountAndOnlyOnce)
{
    const std::string player = SignIn();
    RedDotNotificationManager::Instance()->OnNotification(RedDotKey::Skill);
    // Together the two holds last 5.8 seconds, well over three, but letting go starts the count
    // again. The gauge must be back at 0 and no request sent.
    Play({"hold Hold 2.9", "hold Hold 2.9", "run 4"});
    EXPECT_EQ(FindOnScreen("Bar").Get<Gauge>()->Value(), 0);
    EXPECT_EQ(Requests("leave"), 0);

    // Long enough for two holds of three seconds, yet there must be one deletion.
    Do("hold Hold 8");
    EXPECT_TRUE(HasQuit());
    // The platform is asked first and the game server second. Both paths contain "leave", hence
    // the count of 2 below.
    EXPECT_THAT(std::vector(paths.end() - 2, paths.end()),
                ElementsAre("/account/leave", EndsWith("user_leave_proc.php")));
    EXPECT_EQ(Requests("leave"), 2);
    EXPECT_EQ(PrefsUtil::GetString(StoredLogin::FcmToken), "");

    Restart();
    EXPECT_FALSE(RedDotNotificationManager::Instance()->GetIconActive(RedDotKey::Skill)) << "the next player's";
    EXPECT_EQ(PrefsUtil::GetString(StoredLogin::Id), "");
    EXPECT_FALSE(AnswerTo(Account().RODI_AutoLogin(), {}));
    // The same account gets a new number, which shows that the old player is gone from the server
    // as well.
    EXPECT_NE(SignIn(), player);
}

TEST_F(AccountTest, ADeletionThatFailsSaysSoAndCanBeFinished)
{
    SignIn();
    Play({"refuse account/leave 500", "hold Hold 3.1", "until could not be deleted 1", "run 5"});
    // While the platform refuses, the game server must not be asked, or the player would be lost
    // and the account would remain.
    EXPECT_EQ(Requests("user_leave"), 0);

    Play({"refuse user_leave 504", "hold Hold 3.1", "until could not be deleted 1", "run 5"});
    // The stored id stays after a failure at the second server, so the deletion can be tried again
    // and completed.
    EXPECT_NE(PrefsUtil::GetString(StoredLogin::Id), "");
    Do("hold Hold 4");
    EXPECT_TRUE(HasQuit());
}

TEST_F(AccountTest, ADeletionWhoseReplyIsLostIsDoneAllTheSame)
{
    SignIn();
    Play({"lose user_leave", "hold Hold 8"});
    EXPECT_TRUE(HasQuit());
    // The first request was carried out and its answer lost. The game asks once more, and that
    // must count as done and not as an error.
    EXPECT_EQ(Requests("user_leave"), 2);
}

TEST_F(AccountTest, AGuestIsDeletedWithoutThePlatform)
{
    platform.facts.system = System::Desktop;
    Game();
    ASSERT_TRUE(Await(Game(), NetworkManager::API().Login(Auth::Guest, SystemUtil::GetUUID().Reveal())));
    Do("hold Hold 4");
    EXPECT_TRUE(HasQuit());
    // A guest has no account on the platform, so the game server alone is asked.
    EXPECT_EQ(Requests("/account/"), 0);
}

TEST_F(AccountTest, TheWaitForAPushTokenEndsEvenIfNoneComes)
{
    Do("fail push/token");
    EXPECT_EQ(Await(Game(), Account().FcmToken()), "");
    Restart();
    const std::string token = Await(Game(), Account().FcmToken());
    EXPECT_NE(token, "");

    // An empty token replaces the one in memory but must not overwrite the stored one.
    Service<PushService>().onToken("");
    EXPECT_EQ(PushManager::Instance()->token, "");
    EXPECT_EQ(PrefsUtil::GetString(StoredLogin::FcmToken), token);
}

TEST_F(AccountTest, APushMessageBecomesANotificationAMinuteLater)
{
    // The first message is sent while the connection is cut and is given more than its minute to
    // show up.
    Play({"run 1", "cut push", "announce phones Nobody hears this", "run 61"});
    Service<PushService>().onMessage({"only data"});
    // The next check comes at 59 seconds and the last allows two more, so the delay has to be
    // about one minute.
    Play({"announce phones Come back", "run 59"});
    EXPECT_FALSE(IsTextShown("Gateward:"));
    Do("until Gateward: Come back 2");
    EXPECT_NE(GoogleServiceManager::Instance()->googleId, "");
}

TEST_F(AccountTest, AVideoRewardsOnlyWhenWatchedToItsEndAndAlwaysAnswers)
{
    Game();
    RewardedVideo& video = *RewardedVideo::Instance();
    const auto watch = [&](std::initializer_list<std::string_view> commands) {
        // Each showing needs a video that has been loaded, so this waits up to two seconds for the
        // next one.
        EXPECT_TRUE(RunUntil([&] { return video.IsLoadedRewardAD(); }, 2));
        return AnswerTo(video.ShowRewardedVideo(), commands);
    };
    video.InitAD();
    // Asked for right after the start, when no video is ready. The call must still answer, with a
    // no.
    EXPECT_FALSE(AnswerTo(video.ShowRewardedVideo(), {}));
    EXPECT_TRUE(watch({"until Reward earned 6", "tap Close"}));
    EXPECT_FALSE(watch({"run 1", "tap Close"}));
    // Ten seconds would be enough to earn the reward, but time spent in a pause does not count as
    // watching.
    EXPECT_FALSE(watch({"pause 10", "run 0.1", "key back"}));
    Game().platform.facts.reachability = Reachability::None;
    EXPECT_FALSE(watch({}));
}

TEST_F(AccountTest, TheServicesOfThePublisherNeedTheirKeys)
{
    Do("run 0.1");
    EXPECT_TRUE(Service<SocialNetwork>().isInitialized);
    EXPECT_FALSE(RewardedVideo::Instance()->ValidateAD()) << "it has not been started";
    // The valid key has nine hexadecimal digits. The second is one short, and the third has the
    // length but ends in a letter that is no such digit.
    for (const auto& [key, isValid] : {std::pair("0a1B2c3D4", true), {"0a1B2c3D", false}, {"0a1B2c3Dx", false}}) {
        Service<VideoService>().Init(key);
        EXPECT_EQ(RewardedVideo::Instance()->ValidateAD(), isValid) << key;
    }

    Restart();
    // Changed between the restart and the first steps, since 0.1 seconds are enough for the
    // service to start, as the beginning of this test shows.
    KelvoPlus::KelvoPlusSettings::Instance().facebook.appId = "";
    Do("run 0.1");
    EXPECT_FALSE(Service<SocialNetwork>().isInitialized);
}

TEST_F(AccountTest, OnlyTheWatchedDaysSinceInstallingAreReported)
{
    Game();
    for (int day = 0; day <= 4; ++day) {
        // Called on each of the days 0 to 4, but reports are expected for 0, 1 and 3 alone.
        Analytics::Instance()->LogEventAF_InstallDayPass();
        Game().platform.utcAtStart += std::chrono::hours(day == 0 ? 13 : 24); // The first day ends at midnight.
        // A short pause lets the game notice that the clock has moved.
        Do("pause 0.1");
    }
    Analytics::Instance()->LogEventAF("named", {{"two words", "a b"}});

    const auto& events = Service<AttributionService>().events;
    const auto named = [](const char* name) { return testing::Field(&AttributionService::Entry::name, name); };
    ASSERT_THAT(events, ElementsAre(named("tr_app_start"), named("tr_d0_play"), named("tr_d1_play"),
                                    named("tr_d3_play"), named("named")));
    // The space in the key becomes an underscore, while the value keeps its own.
    EXPECT_THAT(events.back().values, ElementsAre(Pair("two_words", "a b")));
}

TEST_F(AccountTest, LinksGoByTheSystemAndTheLanguage)
{
    std::vector<std::string> opened;
    // Notes the pages instead of opening them. The store's link follows the system and the
    // community's the language, so both are changed before the second round.
    Game().platform.openWebPage = [&](const std::string& page) { opened.push_back(page); };
    OpenAppStoreMarket();
    OpenOfficialCommunity();
    Game().platform.facts.system = System::Ios;
    LocalizedManager::Instance()->ChangeGameLanguage(Language::Japanese);
    OpenAppStoreMarket();
    OpenOfficialCommunity();
    EXPECT_THAT(opened, ElementsAre(EndsWith("android"), EndsWith("English"), EndsWith("ios"), EndsWith("Japanese")));
}

} // namespace
