/*
 * Brings the game from a new World to the title. Boot readies the translations and device services
 * and loads the intro scene, where SceneIntro runs a single routine, TimeCheck. That routine opens
 * the storage, mounts the first pack, loads the title's interface behind the logo and moves on to
 * the title scene. The steps depend on this order, and a failure in either of the first two ends
 * the game instead of going on.
 */
#include "game/startup/boot.h"

#include "engine/asset/downloads.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "engine/widget/label.h"
#include "game/account/device_services.h"
#include "game/core/audio_manager.h"
#include "game/core/localized_manager.h"
#include "game/core/scene_type.h"
#include "game/flow/load_manager.h"
#include "game/flow/scene_move_manager.h"
#include "game/server/storage_trouble.h"
#include "game/startup/title_download.h"
#include "game/ui/ask.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

constexpr double LongDownloadSeconds = 2;
constexpr double LogoSeconds = 3.8;
constexpr double ShortLogoSeconds = 0.5;
constexpr double LogoFadeSeconds = 0.4;
constexpr double TitlePictureSeconds = 0.3;

/// A damaged account is set aside only if the player agrees to start with a new one. False if the game ends here.
Task<bool> OpenStorage()
{
    const Platform& platform = World::Current().platform;
    // Tries until the storage opens or the player gives up. After Damaged, agreeing makes the next
    // call openStorage(true), which may set the file aside; after other trouble the next call is a
    // plain retry.
    for (bool setsAside = false; const auto trouble = platform.openStorage(setsAside);) {
        // Decided anew in each round, so consent given for a damaged file doesn't carry over to a
        // different trouble.
        setsAside = trouble == StorageTrouble::Damaged;
        Text text = Tr(WordsFor(*trouble));
        if (setsAside)
            text += Raw("\n") + Tr("파일 이름에 .broken을 붙여 보관하고 새 계정으로 시작할까요?");

        // TimeCheck queues this popup for loading only later, so it is loaded here before it is
        // needed.
        UIManager::Instance()->LoadUI(UIType::PopupSystem, true);
        if (!co_await Ask({.text = WithFolder(text, platform.serviceFolder),
                           .type = SystemMessageType::OKCANCEL,
                           .okText = setsAside ? Tr("새 계정으로 시작") : Tr("다시 시도"),
                           .cancelText = Tr("게임 종료")})) {
            World::Current().End(Ending::Quit);
            co_return false;
        }
    }
    co_return true;
}

/// Shows the studio's logo, which comes with the program, and fetches what the title needs.
class SceneIntro : public Component {
public:
    bool isShort = false; ///< The logo is only glanced at, and the title follows at once.
    FIELDS(isShort)
    VIEWS(logo, connecting, awaited)

private:
    // Runs before TimeCheck starts, so the logo's sound already has the player's volume.
    void OnCreated() override { AudioManager::Instance()->SetMasterVolume(); }
    void OnStarted() override { Start(TimeCheck()); }

    Task<bool> DownloadFirstPack()
    {
        awaited->SetText(
            Tr("{0}에서 게임 데이터가 오기를 기다리고 있습니다.", World::Current().platform.serviceAddress));
        // The panel appears only if mounting takes longer than two seconds.
        CallLater("explain the wait", LongDownloadSeconds, [this] { connecting.SetActive(true); });
        const PackState state = co_await Service<Downloads>().Mount({"first"});
        // Cancelled before the panel is hidden; a call still pending would bring it up again over
        // the logo.
        CancelCalls("explain the wait");
        connecting.SetActive(false);
        co_return state != PackState::Missing;
    }

    Routine TimeCheck()
    {
        // OpenStorage has already ended the World when it returns false, so there is nothing left
        // to do here.
        if (!co_await OpenStorage())
            co_return;
        if (!co_await DownloadFirstPack()) {
            UIManager::Instance()->LoadUI(UIType::PopupSystem, true);
            // If there is a reason why packs cannot be kept, the player is told that one;
            // otherwise the failure is put down to being offline.
            const std::optional<Text> reason = WhyPacksAreNotKept();
            co_return co_await (reason ? TellAndEnd(*reason, Ending::Quit) : TellOfflineAndQuit());
        }

        LoadManager& loader = *LoadManager::Instance();
        loader.AddLoadAsset({AssetType::UI, "PopupSystem", true});
        loader.AddLoadAsset({AssetType::UI, "PopupToast", true});
        loader.AddLoadAsset({AssetType::UI, "CanvasTitle"});
        loader.AssetLoadStart(false);

        PlaySound("로고");
        const double logoSeconds = isShort ? ShortLogoSeconds : LogoSeconds;
        // The fade ends exactly with the wait below: it starts at 3.4 of 3.8 seconds, or at 0.1 of
        // 0.5 for the short logo. Neither duration may be less than the fade's, or the delay would
        // be negative.
        FadeTo(*logo, 0, LogoFadeSeconds, {.delay = logoSeconds - LogoFadeSeconds});
        co_await Seconds(logoSeconds);

        logo.SetActive(false);
        UIManager::Instance()->Show(UIType::CanvasTitle);
        co_await Seconds(isShort ? 0 : TitlePictureSeconds);

        // The title's picture is up already; a loading screen would only flash over it.
        SceneMoveManager::Instance()->Move(SceneType::TitleScene, {}, {.isLoading = false});
    }

    View<> logo;
    View<> connecting;
    View<Label> awaited;
};

} // namespace

COMPONENT(SceneIntro);

void Boot(World& world)
{
    // The result is not used; the call has the manager in place before the device services and the
    // scene start.
    LocalizedManager::Instance();
    StartDeviceServices();
    world.Get<Scene>().Load("IntroScene");
}

} // namespace game
