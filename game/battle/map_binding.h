#pragma once

#include "engine/motion/collider.h"
#include "engine/scene/view.h"
#include "game/game.h"

namespace game {

/// The places of one stretch of the co-operative raid's map.
struct OnlineRaidMapInfo {
    std::vector<View<>> playerPointGroup;
    View<Collider> monsterSpawnPoint;
    View<Collider> defMonsterSpawnPoint;
    View<> defMonsterEndPoint;
    VIEWS(playerPointGroup, monsterSpawnPoint, defMonsterSpawnPoint, defMonsterEndPoint)
};

/// On every map: where the camera may look and where fighters are placed.
/// Its colliders only measure: they are switched off, so that nothing touches or finds them.
class MapBinding : public Component {
public:
    /// A stage's map is bare until it is dressed as the place of the stage's map code. Call it whenever the map has
    /// come out of its pool: it also lets go of the pictures of the place that was shown before.
    void Dress(int64_t mapCode);
    /// A moment before `Dress`, this has the place's pictures decoded on the side, so that the change holds no frame.
    static void Prepare(int64_t mapCode);
    /// The same for a map that wears its scenery from the start, or for a stretch of one.
    static void Prepare(const Object& map);

    View<Collider> bounding; ///< The camera's view stays inside it.

    // Where up to three monsters appear, except in these modes:
    //   supply raid       the cart's start, its goal, the hero
    //   defense           the animated object, the runners' goal, and nobody: the hero begins at the origin
    //   mutation dungeon  the camera's goal, its start, the hero
    View<> firstSpawnPos;
    View<> secondsSpawnPos;
    View<> thirdSpawnPos;

    View<Collider> randomSpawnArea;
    std::vector<OnlineRaidMapInfo> onlineRaidMapInfos;
    VIEWS(bounding, firstSpawnPos, secondsSpawnPos, thirdSpawnPos, randomSpawnArea, onlineRaidMapInfos)

private:
    Ref<Object> place;
};

} // namespace game
