#pragma once

#include "game/game.h"

namespace game {

enum class SceneType;
enum class UIType;

/// What covers a scene while its assets load.
enum class LoadingDisplay {
    SelfFilling,    ///< The panel that fills its gauge and closes by itself.
    Progress,       ///< The panel whose gauge follows the loading.
    ShownByEntrance ///< The popup from which the scene is entered has shown a panel already.
};

/// Where the monsters of a scene appear.
enum class MonsterEntry {
    Area,      ///< Anywhere in the map's spawn area.
    Points,    ///< On the map's three points, unless there are more monsters than that.
    RightEdge, ///< At the edge from which runners start, within `ModeSpec::entryHeights`.
    AsTarget   ///< Where a boss would stand, turned round.
};

/// What the HUD shows and does when a scene has set it up. As it stands, it is that of a dungeon.
struct HudSpec {
    bool menus = false; ///< The goods bar, the menu's buttons and the stage's name.
    bool tutorial = true;
    bool autoButton = true;
    bool sleepButton = true;
    bool presets = true;
    bool petGauges = true;
    bool chatButton = true;
    std::optional<double> playModeDelay = 1; ///< Seconds until the stored play mode applies; none if the run sets it.
    bool startsHidden = false;               ///< The whole HUD and the stick wait for the run to begin.
    bool logFades = false;
    bool fallsAsleep = false; ///< The sleep screen opens by itself.
    bool asksForNickname = false;
    bool paysTimeAway = true; ///< Else it stays due until a scene that does.
};

/// How one type of scene differs from the others. Code that would branch on a `SceneType` reads a column instead.
struct ModeSpec {
    SceneType type;
    LoadingDisplay loadingDisplay = LoadingDisplay::SelfFilling;

    MonsterEntry monsterEntry = MonsterEntry::Area;
    std::pair<float, float> entryHeights; ///< The lowest and the highest.

    std::string_view leftAs;             ///< What it gives as `SceneArgs::from` when the player leaves it.
    std::optional<UIType> popupOnReturn; ///< The stage opens this for a player who comes back.
    std::string_view defeatText;         ///< Told to a player who leaves it without having won.

    HudSpec hud;

    /// The name under which the player's skill, job and ability presets for it are kept; empty if it has none of its
    /// own.
    std::string_view ownPresets;
    bool sharesSkillPreset = false; ///< Its skill preset becomes the ordinary one, and can be changed during a run.
    bool lendsSkills = false;       ///< The slots hold six skills to try out, by hand, in place of the player's.
};

const ModeSpec& ModeOf(SceneType type);
/// Of the scene that is played, or has begun to load: `GameManager::sceneType`.
const ModeSpec& CurrentMode();
inline const HudSpec& CurrentHud()
{
    return CurrentMode().hud;
}
/// None if no scene goes by that name.
const ModeSpec* ModeLeftAs(std::string_view from);

} // namespace game
