#include "game/startup/boot.h"

#include "engine/asset/downloads.h"
#include "engine/routine/tween.h"
#include "engine/scene/template.h"
#include "game/account/device_services.h"
#include "game/core/audio_manager.h"
#include "game/core/load_manager.h"
#include "game/core/scene_move_manager.h"
#include "game/startup/localized_manager.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double LogoSeconds = 3.8;
constexpr double LogoFadeSeconds = 0.4;
constexpr double TitlePictureSeconds = 0.3;

/// Shows the studio's logo, which is all that comes with the program, and fetches what the title needs.
class SceneIntro : public Component {
public:
    VIEWS(logo)

private:
    void OnCreated() override { AudioManager::Instance()->SetMasterVolume(); }
    void OnStarted() override { Start(TimeCheck()); }

    Routine TimeCheck()
    {
        if (co_await Service<Downloads>().Mount({"first"}) == PackState::Missing) {
            LogWarning("The game cannot start without its first pack");
            co_return World::Current().End(Ending::Quit);
        }

        LoadManager& loader = *LoadManager::Instance();
        loader.AddLoadAsset({AssetType::UI, "PopupSystem", true});
        loader.AddLoadAsset({AssetType::UI, "PopupToast", true});
        loader.AddLoadAsset({AssetType::UI, "CanvasTitle"});
        loader.AssetLoadStart(false);

        PlaySound("로고");
        FadeTo(*logo, 0, LogoFadeSeconds, {.delay = LogoSeconds - LogoFadeSeconds});
        co_await Seconds(LogoSeconds);

        logo.SetActive(false);
        UIManager::Instance()->Show(UIType::CanvasTitle);
        co_await Seconds(TitlePictureSeconds);

        // The title's picture is up already; a loading screen would only flash over it.
        SceneMoveManager::Instance()->Move(SceneType::TitleScene, {}, {.isLoading = false});
    }

    View<> logo;
};

} // namespace

COMPONENT(SceneIntro);

void Boot(World& world)
{
    LocalizedManager::Instance();
    StartDeviceServices();
    world.Get<Scene>().Load("IntroScene");
}

} // namespace game
