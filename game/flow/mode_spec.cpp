#include "game/flow/mode_spec.h"

#include "game/flow/scene_move_manager.h"

namespace game {
namespace {

using enum SceneType;
using enum LoadingDisplay;
using enum MonsterEntry;

// A row names only the columns in which it differs from the usual.
constexpr std::array Modes{
    ModeSpec{.type = None},
    ModeSpec{.type = TitleScene},
    ModeSpec{.type = TownScene, .loadingDisplay = Progress},
    ModeSpec{.type = BattleScene, .loadingDisplay = Progress},
    ModeSpec{.type = StoryScene, .loadingDisplay = Progress},
    ModeSpec{.type = BuildingScene,
             .loadingDisplay = ShownByEntrance,
             .monsterEntry = Points,
             .leftAs = "building",
             .popupOnReturn = UIType::PopupBuilding},
    ModeSpec{.type = SupplyScene, .loadingDisplay = ShownByEntrance},
    ModeSpec{.type = DefenseScene, .monsterEntry = RightEdge, .entryHeights = {-2.3f, 0.58f}},
    ModeSpec{.type = MutationScene},
    ModeSpec{.type = MimicScene, .loadingDisplay = ShownByEntrance},
    ModeSpec{.type = ForceScene,
             .loadingDisplay = ShownByEntrance,
             .monsterEntry = Points,
             .leftAs = "force",
             .popupOnReturn = UIType::PopupForceDailyDungeon},
    ModeSpec{.type = InfiniteDefenseScene, .monsterEntry = RightEdge, .entryHeights = {-2.8f, 1.6f}},
    ModeSpec{.type = OnlineRaidScene, .loadingDisplay = ShownByEntrance},
    ModeSpec{.type = PrisonScene, .loadingDisplay = ShownByEntrance},
    ModeSpec{.type = DamageMeterScene, .monsterEntry = AsTarget},
};

constexpr bool HasOneRowForEachType()
{
    for (size_t row = 0; row < Modes.size(); ++row)
        if (Modes[row].type != static_cast<SceneType>(row))
            return false;
    return std::ssize(Modes) == std::ranges::count(EnumNames(None), ',') + 1;
}

static_assert(HasOneRowForEachType(), "Each SceneType needs a row, in the order of the enum.");

} // namespace

const ModeSpec& ModeOf(SceneType type)
{
    return Modes.at(static_cast<size_t>(type));
}

const ModeSpec& CurrentMode()
{
    return ModeOf(SceneMoveManager::Instance()->currentSceneType);
}

const ModeSpec* ModeLeftAs(std::string_view from)
{
    const auto found = std::ranges::find(Modes, from, &ModeSpec::leftAs);
    return from.empty() || found == Modes.end() ? nullptr : &*found;
}

} // namespace game
