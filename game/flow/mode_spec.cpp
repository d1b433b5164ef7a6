/*
 * Keeps one row of differences for each scene type and finds rows by type, by the scene being
 * played, or by the name that a left scene gives. Rows stand at the index of their enum value,
 * which is checked at compile time, so finding one by type needs no search. The table is constant
 * and lasts as long as the program, so the references and pointers handed out stay valid.
 */
#include "game/flow/mode_spec.h"

#include "game/core/game_manager.h"
#include "game/core/scene_type.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

using enum SceneType;
using enum LoadingDisplay;
using enum MonsterEntry;

// A row names only the columns in which it differs from the usual.
constexpr std::array Modes{
    ModeSpec{.type = None},
    ModeSpec{.type = TitleScene},
    ModeSpec{
        .type = TownScene,
        .loadingDisplay = Progress,
        .hud =
            {.menus = true, .autoButton = false, .sleepButton = false, .playModeDelay = {}, .asksForNickname = true}},
    ModeSpec{
        .type = BattleScene, .loadingDisplay = Progress, .hud = {.menus = true, .logFades = true, .fallsAsleep = true}},
    ModeSpec{.type = StoryScene,
             .loadingDisplay = Progress,
             .hud = {.tutorial = false,
                     .autoButton = false,
                     .sleepButton = false,
                     .presets = false,
                     .petGauges = false,
                     .chatButton = false,
                     .logFades = true,
                     .paysTimeAway = false},
             .lendsSkills = true},
    ModeSpec{.type = BuildingScene,
             .loadingDisplay = ShownByEntrance,
             .monsterEntry = Points,
             .leftAs = "building",
             .popupOnReturn = UIType::PopupBuilding,
             .defeatText = "적을 처치하지못해 빌딩에서 나갑니다",
             .ownPresets = "building"},
    ModeSpec{.type = SupplyScene,
             .loadingDisplay = ShownByEntrance,
             .leftAs = "supply",
             .defeatText = "보급로에서 나갑니다",
             .ownPresets = "supply"},
    ModeSpec{.type = DefenseScene,
             .monsterEntry = RightEdge,
             .entryHeights = {-2.3f, 0.58f},
             .leftAs = "defense",
             .defeatText = "적을 처치하지못해 지하방어에서 나갑니다",
             .ownPresets = "defense"},
    ModeSpec{.type = MutationScene,
             .leftAs = "mutation",
             .defeatText = "적을 처치하지못해 돌연변이 레이드에서 나갑니다",
             .hud = {.playModeDelay = {}, .startsHidden = true, .logFades = true},
             .ownPresets = "mutation"},
    ModeSpec{.type = MimicScene,
             .loadingDisplay = ShownByEntrance,
             .leftAs = "mimic",
             .defeatText = "차원의 연구소에서 나갑니다",
             .ownPresets = "mimic"},
    ModeSpec{.type = ForceScene,
             .loadingDisplay = ShownByEntrance,
             .monsterEntry = Points,
             .leftAs = "force",
             .popupOnReturn = UIType::PopupForceDailyDungeon,
             .hud = {.playModeDelay = {}},
             .ownPresets = "force"},
    ModeSpec{.type = InfiniteDefenseScene,
             .monsterEntry = RightEdge,
             .entryHeights = {-2.8f, 1.6f},
             .leftAs = "infinite_defense",
             .defeatText = "적을 처치하지못해 무한방어에서 나갑니다",
             .ownPresets = "infinite_defense"},
    ModeSpec{.type = OnlineRaidScene,
             .loadingDisplay = ShownByEntrance,
             .hud = {.tutorial = false},
             .ownPresets = "multi_raid"},
    ModeSpec{.type = PrisonScene,
             .loadingDisplay = ShownByEntrance,
             .leftAs = "prison",
             .defeatText = "적을 처치하지못해 감옥에서 나갑니다",
             .hud = {.playModeDelay = 2},
             .ownPresets = "prison"},
    ModeSpec{.type = DamageMeterScene,
             .monsterEntry = AsTarget,
             .leftAs = "damageMeter",
             .hud = {.playModeDelay = 2},
             .ownPresets = "damage_meter",
             .sharesSkillPreset = true},
};

// Both checks are needed. The loop proves that row n holds the type of value n, so two swapped
// rows fail it. It can't notice a type added at the end of the enum without a row, which is what
// the count is for.
constexpr bool HasOneRowForEachType()
{
    for (size_t row = 0; row < Modes.size(); ++row)
        if (Modes[row].type != static_cast<SceneType>(row))
            return false;
    // Names are counted by the commas between them: the 15 rows need 14 commas. A comma after the
    // last name would count as one more type and fail the check.
    return std::ssize(Modes) == std::ranges::count(EnumNames(None), ',') + 1;
}

static_assert(HasOneRowForEachType(), "Each SceneType needs a row, in the order of the enum.");

} // namespace

const ModeSpec& ModeOf(SceneType type)
{
    // SceneType::None is a valid argument and gives the first row, which holds the defaults. A
    // value beyond the last row makes at() throw instead of reading past the table.
    return Modes.at(static_cast<size_t>(type));
}

const ModeSpec& CurrentMode()
{
    // The type is read at each call. A reference kept while the scene type changes goes on
    // describing the earlier scene, so it has to be fetched again after a move.
    return ModeOf(GameManager::Instance()->sceneType);
}

const ModeSpec* ModeLeftAs(std::string_view from)
{
    // Names have to be unique among the rows, as the first match wins. "building" finds the row of
    // BuildingScene, while "title" and "main" stand in no row and give null.
    const auto found = std::ranges::find(Modes, from, &ModeSpec::leftAs);
    // Rows that give no name have an empty leftAs, so an empty argument would match the very first
    // row. The test for it turns that match into null.
    return from.empty() || found == Modes.end() ? nullptr : &*found;
}

} // namespace game
