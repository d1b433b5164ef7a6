/*
 * Stocks the pools of a fight and puts the hero, the map, the monsters and the boss into the
 * scene. Effects, loot and damage texts are prepared on creation, while the rest is spawned on
 * request, after whatever was out of the same pool has been taken back. The map has to be spawned
 * before the monsters, because it sets the places where they appear. Once a frame the camera is
 * eased towards a point between hero and boss.
 */
#include "game/battle/battle_manager.h"

#include "engine/asset/assets.h"
#include "engine/draw/camera.h"
#include "game/battle/map_binding.h"
#include "game/battle/monster.h"
#include "game/battle/monster_places.h"
#include "game/battle/player.h"
#include "game/core/game_manager.h"
#include "game/core/pooly_manager.h"
#include "game/flow/load_manager.h"
#include "game/hud/boss_button.h"
#include "game/hud/ui_control_manager.h"

namespace game {
namespace {

constexpr double LoadingCloseDelay = 1;
constexpr float FadeInSeconds = 0.5f;

// A boss is summoned further from the hero than the camera sees, so it looks between the two.
constexpr float MostLookAside = 3;
// The share of the remaining way covered in a frame is the frame's time divided by this.
constexpr float LookAsideSeconds = 0.25f;

/// With how many copies each starts; the pool grows if a fight needs more.
constexpr std::pair<std::string_view, int> Effects[] = {
    {"VFXSwordAura", 15},   {"VFXCriticalAura", 15}, {"VFXSoulAtkAura", 15}, {"VFXPenetrateAura", 15},
    {"VFXPetSwordAura", 6}, {"VFXDie01", 12},        {"VFXLightning", 8},    {"VFXLootTaken", 4},
    {"VFXBossEnter", 1},    {"VFXBossDie", 1},       {"VFXEnergyBead", 8},
};
constexpr int LootCopies = 8;

/// Gives back what is out of that pool, and sees to it that it has so many copies of the template.
void Restock(PoolType type, const std::string& templateName, int count)
{
    // Taking back comes first, so a pool that is restocked with one copy never shows the old one
    // beside the new.
    PoolyManager::Instance()->DespawnAll(type);
    PoolyManager::Instance()->Spawn(type, PoolInfo{Load<Template>(templateName), count});
}

Loan SpawnAtOrigin(PoolType type, const std::string& templateName)
{
    Restock(type, templateName, 1);
    return PoolyManager::Instance()->Spawn(type, templateName, Vec2{});
}

} // namespace

void BattleManager::QueueAssets()
{
    // The effects come from the same table that OnCreated loads from, so a new entry there is
    // queued as well.
    LoadManager& loader = *LoadManager::Instance();
    for (const char* name : {"ExtraMonster001", "BossMonster001"})
        loader.AddLoadAsset({AssetType::Monster, name});
    loader.AddLoadAsset({AssetType::Object, "DropItem"});
    for (const auto& [name, copies] : Effects)
        loader.AddLoadAsset({AssetType::Object, std::string(name)});
}

void BattleManager::OnCreated()
{
    std::vector<PoolInfo> effects;
    for (const auto& [name, copies] : Effects)
        effects.push_back({Load<Template>(name), copies});
    PoolyManager::Instance()->Spawn(PoolType::VFX, effects);
    Restock(PoolType::Item, "DropItem", LootCopies);
    Instantiate("DamageTexts");
}

void BattleManager::SpawnPlayer()
{
    // If no copy can be had, the player known to GameManager stays as it was.
    if (const Loan hero = SpawnAtOrigin(PoolType::Player, "Player"))
        GameManager::Instance()->player = hero->Get<Player>();
}

MapBinding* BattleManager::MapSpawn(const std::string& templateName)
{
    enableMap = SpawnAtOrigin(PoolType::Map, templateName);
    MapBinding* binding = enableMap ? enableMap->Get<MapBinding>() : nullptr;
    // Without a binding the camera's bounds and the monsters' places remain those of the map
    // before.
    if (!binding)
        return nullptr;

    if (Camera* camera = Camera::Main())
        camera->bounds = binding->bounding->Bounds();
    MonsterPlaces::Instance()->onMap = {{binding->firstSpawnPos->WorldPosition(),
                                         binding->secondsSpawnPos->WorldPosition(),
                                         binding->thirdSpawnPos->WorldPosition()},
                                        binding->randomSpawnArea->Bounds()};
    return binding;
}

void BattleManager::MonsterSpawn(const std::string& templateName, int count,
                                 const std::function<MonsterTraits()>& traits)
{
    // This also takes back a boss that is out, so a boss meant to fight beside these monsters has
    // to be summoned after them.
    UnloadMonsters();
    Restock(PoolType::Monster, templateName, count);
    for (const Loan& copy : MonsterPlaces::Instance()->SpawnMonsters(templateName, count))
        if (Monster* monster = copy ? copy->Get<Monster>() : nullptr) {
            // Copies that are missing or have no Monster are skipped, so the array can be shorter
            // than the count, and traits are asked only for those that enter it.
            monsterArray.push_back(monster);
            monster->Setup(traits());
        }
}

Monster* BattleManager::BossSpawn(const std::string& templateName, const MonsterTraits& traits)
{
    // Only the boss pool is emptied here; the monsters in the array fight on.
    Restock(PoolType::Boss, templateName, 1);
    const Loan copy = MonsterPlaces::SpawnBoss(templateName);
    Monster* boss = copy ? copy->Get<Monster>() : nullptr;
    if (boss)
        boss->Setup(traits);
    return boss;
}

void BattleManager::UnloadMonsters()
{
    // The array is emptied before the loop begins, and pending respawns are called off before the
    // pools take the copies back, so that no dead monster returns to a field that has been
    // cleared.
    for (const Ref<Monster>& monster : std::exchange(monsterArray, {}))
        if (monster)
            monster->CancelRespawn();
    PoolyManager::Instance()->DespawnAll(PoolType::Monster);
    PoolyManager::Instance()->DespawnAll(PoolType::Boss);
}

void BattleManager::SetPlayerRealignStatusApply(bool isRealignTime)
{
    if (Fighter* hero = Fighter::Local())
        hero->isRealignTime = isRealignTime;
    Hud<BossButton>().SetInteractable(!isRealignTime);
}

void BattleManager::RevealScene()
{
    LoadManager::Instance()->CloseSimpleLoadingPanel(LoadingCloseDelay);
    if (Camera* camera = Camera::Main())
        camera->FadeBack(FadeInSeconds);
}

void BattleManager::LateTick()
{
    const Arena* arena = Arena::Current();
    const Character* boss = arena && arena->rules.prefersBoss ? arena->Boss() : nullptr;
    const Fighter* hero = Fighter::Local();
    // Half the way to the boss, or 0 without one, which lets the camera glide back to the hero.
    // With the boss 10 units to the right, half is 5 and is clamped to 3; from rest, a frame of
    // 0.02 s then moves the camera by 3 * 0.02 / 0.25 = 0.24.
    const float halfway = boss && hero ? (boss->Position().x - hero->Position().x) / 2 : 0;
    const float step = (std::clamp(halfway, -MostLookAside, MostLookAside) - lookAside) * Time().Delta();
    lookAside += step / LookAsideSeconds;
    if (Camera* camera = Camera::Main())
        camera->followOffset.x = lookAside;
}

} // namespace game
