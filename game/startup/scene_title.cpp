/*
 * Runs the title screen as one routine, from the first loading to the move into play. `Enter`
 * starts the load of the title's own assets, the loader's callback leads to `Initialize`, and that
 * opens the canvas and starts `Run`. `Run` then takes its steps strictly in turn, except that the
 * packs download beside the nickname question. A step that returns false ends the routine, and the
 * scene goes no further. The configuration must come first, since it names the servers that the
 * later steps talk to.
 */
#include "game/startup/scene_title.h"

#include "game/account/account_manager.h"
#include "game/account/analytics.h"
#include "game/account/links.h"
#include "game/chat/nickname_popup.h"
#include "game/core/audio_manager.h"
#include "game/core/constants.h"
#include "game/core/plain_text.h"
#include "game/core/prefs_util.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/flow/load_manager.h"
#include "game/flow/scene_move_manager.h"
#include "game/server/network_manager.h"
#include "game/startup/app_config.h"
#include "game/startup/title_download.h"
#include "game/startup/title_login.h"
#include "game/ui/ask.h"
#include "game/ui/red_dots.h"
#include "game/ui/touch_effect.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

constexpr double StartWaitSeconds = 0.5;
constexpr std::string_view Music = "Title";
constexpr std::string_view TermsKey = "Terms";

void Report(std::string event)
{
    Analytics::Instance()->LogEventAF(std::move(event));
}

Task<bool> FetchAppConfig()
{
    // Without a connection nothing is reported, so a start event with no matching completion
    // stands for a configuration that was asked for and did not come.
    if (!IsInternetConnected())
        co_return false;
    Report("tr_download_start");
    const bool hasCome = co_await SVC_CheckAppConfig();
    if (hasCome)
        Report("tr_download_Complete");
    co_return hasCome;
}

/// False if the game ends here.
Task<bool> CheckAppConfig()
{
    // A missing connection and a configuration that fails to arrive both end here, with the same
    // message.
    if (!co_await FetchAppConfig()) {
        co_await TellOfflineAndQuit();
        co_return false;
    }

    const AppConfig& config = Service<AppConfig>();
    if (config.inspectSVC) {
        // Maintenance ends the game on every system. Only Android gets a restart in place of a
        // quit.
        const bool restarts = World::Current().platform.facts.system == System::Android;
        co_await TellAndEnd(Tr("Server maintenance is in progress."), restarts ? Ending::Restart : Ending::Quit);
        co_return false;
    }
    // A notice does not stop the player: the answer is ignored, and the start goes on once the box
    // is closed.
    if (!config.noticeSVC.empty())
        co_await Ask({Tr(config.noticeSVC)});
    co_return true;
}

void UseConfiguredServices()
{
    // Must run after the configuration has come and before `CheckVersion`, which is the first step
    // to call the game server.
    const AppConfig& config = Service<AppConfig>();
    NetworkManager& network = *NetworkManager::Instance();
    network.currentServer = config.serverApi;
    network.storePage = StorePage();
    network.communityPage = CommunityPage();
    AccountManager::Instance()->Init_RODI(config.rodiLive);
}

bool IsLatest(const DBData::BaseData& system, std::string_view appVersion)
{
    const std::string_view listed = system.version;
    // The last entry of a list parted by `|` counts: "1.0|1.1" gives "1.1". Without a `|`, `rfind`
    // returns `npos`, which wraps to 0 when 1 is added, so the whole text is taken.
    const std::string_view latest = listed.substr(listed.rfind('|') + 1);
    // `quitTitle` names a second version that passes as up to date. It is compared as it stands,
    // without trimming, unlike the first.
    return GameUtil::Trim(latest) == GameUtil::Trim(appVersion) || system.quitTitle == appVersion;
}

/// False if the server does not answer, or takes this version no more; the player has been told of that.
Task<bool> CheckVersion()
{
    const auto system = co_await NetworkManager::API().LoadSystem();
    if (!system)
        co_return false;

    // The question stays for a player who comes back from the store without an update.
    if (!IsLatest(*system, World::Current().platform.facts.version))
        while (co_await Ask({.text = Tr("최신 버전이 아닙니다. \r\n업데이트 하시겠습니까?"),
                             .type = SystemMessageType::OKCANCEL,
                             .okText = Tr("업데이트"),
                             .cancelText = Tr("게임하기")}))
            OpenAppStoreMarket();
    co_return true;
}

Task<> TermsCheck()
{
    // Only phones are asked, and only until the key holds something other than 0. A missing key
    // counts as 0.
    if (!World::Current().platform.facts.IsMobile() || PlainSettings().Get<int>(TermsKey).value_or(0) != 0)
        co_return;
    co_await AccountManager::Instance()->RODI_CheckTermPrivacy();
    Report("tr_termspopup");
    // Stored after the popup has come back, so a game closed in the middle of it asks again at the
    // next start.
    PlainSettings().Set(TermsKey, int64_t{1});
}

Task<> NickNameCheck()
{
    Report("tr_create_account");
    Analytics::Instance()->LogEventAF_InstallDayPass();

    // A reference, not a copy: the welcome below must read the name as it is after the popup,
    // while here it is still empty.
    const std::string& nick = DataManager::Instance()->account.nick;
    if (!nick.empty())
        co_return;
    RedDotNotificationManager::Instance()->AllClearNotificationData(); // Those of an account that was lost would stay.
    const Answer<bool> named;
    ShowNickName(false, named);
    // Holds the routine until the popup answers. The value of the answer is not used.
    co_await named;
    UIManager::Instance()->ShowToast(Tr("{0}님 접속을 환영합니다.", nick));
}

/// The prologue until it has been played. Then where the player last left the game.
SceneType FirstPlayScene()
{
    // Anything but "Y" leads to the prologue, an empty value included.
    if (NetworkManager::API().startGame != "Y")
        return SceneType::StoryScene;
    return PrefsUtil::GetInt(PrefsKey::LastEnter) == 1 ? SceneType::BattleScene : SceneType::TownScene;
}

} // namespace

void SceneTitle::Enter(const SceneArgs&)
{
    LogInfo("SceneTitle Enter");
    AudioManager::Instance()->SetMasterVolume();
    UIManager& ui = *UIManager::Instance();
    ui.SetActiveJoyStick(false);
    ui.CloseUI(UIType::CanvasMainUI);
    LoadingProcess();
}

void SceneTitle::LoadingProcess()
{
    LoadManager& loader = *LoadManager::Instance();
    // Set before `AssetLoadStart`, so that the callback is in place however soon the load ends.
    // `Initialize` opens the canvas that is queued in the next line.
    loader.loadingEndCallBack = [this] { Initialize(); };
    loader.AddLoadAsset({AssetType::UI, "CanvasTitle"});
    loader.AddLoadAsset({AssetType::Scene, "TitleScene"});
    for (const char* window : {"PopupSystem", "PopupToast", "PopupTerms", "PopupNickName"})
        loader.AddLoadAsset({AssetType::UI, window, true});
    loader.AssetLoadStart(false);
}

void SceneTitle::Initialize()
{
    canvas = UIManager::Instance()->OpenUI<UICanvasTitle>(UIType::CanvasTitle);
    AudioManager::Instance()->PlayBGM(std::string(Music));
    MouseTouchEffect::Instance()->StartTouchEffect();
    Start(Run());
}

// Every early `co_return` leaves the canvas open, because the step that failed has already shown
// its message or is ending the game. A new step that needs the game server belongs after
// `UseConfiguredServices`, and one that needs an account belongs after `Login`.
Routine SceneTitle::Run()
{
    canvas->ShowConnecting();
    canvas->ExplainWait(
        Tr("{0}에서 서비스 설정이 오기를 기다리고 있습니다.", World::Current().platform.serviceAddress));
    if (!co_await CheckAppConfig())
        co_return;
    UseConfiguredServices();
    canvas->ExplainWait(Tr("게임 서버({0})의 응답을 기다리고 있습니다.", Service<AppConfig>().serverApi));
    if (!co_await CheckVersion())
        co_return;
    canvas->ExplainWait({});
    co_await TermsCheck();
    if (!co_await Login(canvas))
        co_return;

    // The packs come while a newcomer thinks of a name.
    canvas->ShowSignedIn();
    // Started, not awaited, so it runs on while the name is asked for. The two meet at
    // `TouchToStart`: `PrepareAssets` calls `ShowReady` on the canvas once packs and tables are
    // in.
    Start(PrepareAssets(canvas));
    co_await NickNameCheck();

    co_await canvas->TouchToStart();
    AudioManager::Instance()->Stop(Music);
    PlaySound(Sfx::Click);
    co_await Seconds(StartWaitSeconds);

    Report("tr_loading");
    SceneMoveManager::Instance()->Move(FirstPlayScene(), {.from = "title"});
}

void SceneTitle::Terminate()
{
    UIManager::Instance()->CloseUI(UIType::CanvasTitle);
    SceneMoveManager::Instance()->ClearScene();
    UIManager::Instance()->ReleaseMemory();
}

void SceneTitle::EscapeEvent()
{
    UIManager& ui = *UIManager::Instance();
    // The order decides what one press closes: first an open box, then the terms, and last comes
    // the exit question. That one appears only while the canvas waits for a touch or for the
    // choice of a provider, so during a download the press does nothing. `canvas` is tested
    // because the press can come before `Initialize` has opened it.
    if (ui.BackOutOfBox())
        return;
    if (ui.IsOpenUI(UIType::PopupTerms))
        ui.FindComponent(UIType::PopupTerms)->ClosePopup();
    else if (canvas && (canvas->IsWaitingForTouch() || canvas->IsAskingForProvider()))
        ui.ShowExitQuestion();
}

} // namespace game
