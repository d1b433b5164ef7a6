/*
 * Runs the prologue's fight and the portal that ends it. `Begin` sets the rules and spawns hero,
 * map and robots, and must come first, because kills are not counted without a canvas. Each death
 * raises `killCount`, and the last one saves the progress and lights the portal. From then on,
 * kills and contacts meet in `OfferTheWayOut`, which picks between button and arrow.
 */
#include "game/story/story_arena.h"

#include "engine/motion/collider.h"
#include "engine/scene/template.h"
#include "game/battle/battle_manager.h"
#include "game/battle/fighter.h"
#include "game/battle/monster.h"
#include "game/core/audio_manager.h"
#include "game/data/stats/compute_stats.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/training_robot.h"
#include "game/hud/log_manager.h"
#include "game/server/network_manager.h"
#include "game/story/story_canvas.h"

#include <numbers>

namespace game {
namespace {

/// None comes back, so the mission is to beat them all.
constexpr int RobotCount = 50;
constexpr double RobotHp = 20'000'000'000;
/// So many come to the hero by themselves. Else they would stand out of sight, or under the buttons.
constexpr int LastRobots = 10;

// The arrow circles the hero's middle.
constexpr Vec2 HeroMiddle{0, 0.45f};
constexpr float ArrowDistance = 0.95f;

bool IsHero(const Collider& collider)
{
    return collider.Owner().Get<Fighter>() != nullptr;
}

} // namespace

COMPONENT(StoryArena);

void StoryArena::Begin(UICanvasStory& storyCanvas)
{
    canvas = storyCanvas;
    rules.isManualOnly = true;
    // The table's value is a percentage on top of normal speed: 30 gives 1.3.
    rules.attackSpeed = 1 + GetStoryHatAttackSpeed(*TableManager::Instance()) * 0.01f;

    BattleManager::RevealScene();
    BattleManager& battle = *BattleManager::Instance();
    battle.SpawnPlayer();
    battle.MapSpawn("MapFirstDungeon");
    battle.MonsterSpawn("ExtraMonster001", RobotCount, [] {
        return MonsterTraits{.info = TrainingRobot(), .hp = RobotHp, .hitRules = {.isStory = true}};
    });
}

bool StoryArena::IsStoryDungeonComplete() const
{
    return killCount >= RobotCount;
}

void StoryArena::SetStoryMonsterKill()
{
    if (!canvas || IsStoryDungeonComplete())
        return;
    canvas->StoryMonsterCount(++killCount);
    // Only the fiftieth kill gets past this line, and the check at the top turns away any later
    // one, so the ending runs once.
    if (!IsStoryDungeonComplete())
        return;

    // Not awaited: the portal opens without waiting for the server's reply.
    InBackground(NetworkManager::API().SaveStartGame());
    canvas->StoryEnd();
    lit.SetActive(true);
    PlaySound(Sfx::Portal);
    OfferTheWayOut();
}

void StoryArena::OnContactEnter(Collider& other)
{
    if (!IsHero(other))
        return;
    // Kept even before the mission is complete. A hero who already stands in the portal at the
    // last kill gets the button at once, with no new contact needed.
    isHeroInPortal = true;
    if (!IsStoryDungeonComplete())
        ShowLog(Tr("미션완료시 이동이 가능합니다."));
    OfferTheWayOut();
}

void StoryArena::OnContactExit(Collider& other)
{
    if (!IsHero(other))
        return;
    isHeroInPortal = false;
    OfferTheWayOut();
}

void StoryArena::OfferTheWayOut() const
{
    if (!canvas || !IsStoryDungeonComplete())
        return;
    canvas->SetTownEnterActive(isHeroInPortal);
    arrow.SetActive(!isHeroInPortal);
}

void StoryArena::LateTick()
{
    // True from the fortieth kill on, as 50 - 40 = 10. The call is repeated at every tick for each
    // robot still alive.
    if (RobotCount - killCount <= LastRobots)
        for (const Ref<Monster>& robot : BattleManager::Instance()->monsterArray)
            if (robot && robot->IsLive())
                robot->TargetTrackingStart();

    const Fighter* hero = Fighter::Local();
    if (!hero || !arrow->IsActive())
        return;
    const Vec2 way = Owner().WorldPosition() - hero->Position();
    const float angle = std::atan2(way.y, way.x);
    // With the portal straight to the right, the angle is 0 and the arrow sits at the hero's
    // position plus (0.95, 0.45), unrotated. With it straight above, the offset is (0, 1.4) and
    // the rotation 90 degrees.
    arrow->SetWorldPosition(hero->Position() + HeroMiddle + Vec2{std::cos(angle), std::sin(angle)} * ArrowDistance);
    arrow->rotation = angle * 180 / std::numbers::pi_v<float>;
}

} // namespace game
