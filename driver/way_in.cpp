/*
 * Brings the game to a named scene and back, partly by the driver's own commands and partly
 * through the game's managers. Each stage takes many frames, so `WaitFor` runs the game until the
 * stage is reached. `Go` passes the title if it is there, waits for the player to arrive, clears
 * the notices and only then uses the entrance of the scene.
 */
#include "driver/commands.h"

#include "engine/asset/downloads.h"
#include "game/core/constants.h"
#include "game/core/game_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/scene_type.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/hud_messages.h"
#include "game/scenes/scene_table.h"
#include "game/server/network_manager.h"
#include "game/startup/canvas_title.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace driver {
namespace {

constexpr int FramesToNextGreeting = 6;
constexpr std::string_view NewcomersName = "Driver";

// A quit ends the wait just as lost patience does. The error shows the screen, as that mostly
// tells what stood in the way.
void WaitFor(Driver& driver, std::string_view what, const std::function<bool()>& holds)
{
    if (!driver.RunUntil(holds, UsualPatience))
        throw CommandError("{} did not come within {} s; the screen has:\n{}", what, UsualPatience, VisibleTree());
}

game::SceneType CurrentScene()
{
    return game::SceneMoveManager::Instance()->currentSceneType;
}

bool IsAtTitle()
{
    // `None` counts as the title, so that `Go` also works right after a start.
    return CurrentScene() == game::SceneType::None || CurrentScene() == game::SceneType::TitleScene;
}

bool HasArrived()
{
    // All three are needed: the scene's type alone does not tell that the player's data is there
    // and the loading screen gone.
    return !IsAtTitle() && game::GameManager::Instance()->isInitUserData &&
           !game::UIManager::Instance()->IsLoadingScreen();
}

/// As a guest does; a phone's terms and sign-in are left to the script.
void PassTheTitle(Driver& driver, game::SceneType goal)
{
    driver.Game().Get<Downloads>().Borrow(driver.platform.shippedPacks);
    const auto asksForName = [] { return game::UIManager::Instance()->IsOpenUI(game::UIType::PopupNickName); };
    const auto invitesTouch = [] {
        const auto* canvas = game::UIManager::Instance()->FindComponent<game::UICanvasTitle>(game::UIType::CanvasTitle);
        // Without a canvas the answer is no, so this can be asked in any frame of the wait.
        return canvas && canvas->IsWaitingForTouch() && canvas->IsReady();
    };
    // Either may come first: the question for a name, or the invitation if none is needed.
    WaitFor(driver, "the title", [&] { return asksForName() || invitesTouch(); });
    if (asksForName()) {
        driver.RunSeconds(1);
        // A copy taken up by name plays under that name, so several copies can be told apart.
        // "type" takes the rest of the line, blanks included.
        driver.Do(fmt::format("type NickName {}", driver.ClientName().empty() ? NewcomersName : driver.ClientName()));
        driver.Do("tap Confirm");
        WaitFor(driver, "the title's invitation", invitesTouch);
    }
    // Must be set before the tap below. The town stores 0 and other goals 1, while for the story
    // both settings stay as they are.
    if (goal != game::SceneType::StoryScene) {
        game::NetworkManager::API().startGame = "Y";
        game::PrefsUtil::SetInt(game::PrefsKey::LastEnter, goal == game::SceneType::TownScene ? 0 : 1);
    }
    driver.Do("tap TouchStartPanel");
}

/// A script that is about the notices reaches them without `go`.
void DismissNotices(Driver& driver)
{
    WaitFor(driver, "the greetings", [] { return game::GameManager::Instance()->isDoneShowingPopup; });
    if (game::UIManager::Instance()->IsOpenUI(game::UIType::PopupEvent)) {
        game::UIManager::Instance()->FindComponent(game::UIType::PopupEvent)->ClosePopup();
        // Gives the game a few frames after the closing before anything else is asked of it.
        driver.RunFrames(FramesToNextGreeting);
    }
}

} // namespace

void Go(Driver& driver, Words& words)
{
    const std::string name = words.Next();
    // Checked before the game is touched, so a wrong name costs no start.
    const std::optional<game::SceneType> scene = FromName<game::SceneType>(name);
    if (!scene)
        throw CommandError("\"{}\" is none of {}", name, EnumNames(game::SceneType{}));

    driver.Game();
    if (IsAtTitle())
        PassTheTitle(driver, *scene);
    WaitFor(driver, "the player's arrival", HasArrived);
    DismissNotices(driver);
    // The title may have led straight to the goal, and then no way back is pushed.
    if (CurrentScene() != *scene) {
        game::SceneMoveManager::Instance()->PushScene({.from = "main"});
        if (!game::UseEntrance(*scene))
            throw CommandError("{} has no entrance", name);
    }
    // The type can change while the scene still loads, so both are asked.
    WaitFor(driver, name, [&] { return CurrentScene() == *scene && HasArrived(); });
}

void Return(Driver& driver, Words&)
{
    driver.Game();
    if (IsAtTitle())
        throw CommandError("the game is still at the title");
    game::SceneMoveManager& scenes = *game::SceneMoveManager::Instance();
    // Whoever is there already stays, as nobody can enter the town from within.
    if (scenes.WayBack() != CurrentScene()) {
        // Both events go out before the pop, while the scene to be left is still the current one.
        game::Publish(game::HudEvent::LeavingRun);
        game::Publish(game::HudEvent::LeavingRoom);
        scenes.PopScene();
    }
    // Holds at once, without a frame, if the player stayed and is already settled.
    WaitFor(driver, "the scene that was left", HasArrived);
}

} // namespace driver
