#pragma once

#include "engine/draw/camera.h"
#include "engine/scene/pool.h"
#include "gallery/fight/hero.h"
#include "game/core/singletons.h"

namespace gallery {

/// The field of the first page: a map, the hero, monsters that keep coming through portals, and now and then a boss.
class Hunt : public game::BelongSingletons<Hunt> {
public:
    static constexpr int KillsForBoss = 100;

    /// The name of a template, and for a stage's map the code of one of its places. Everybody stays where they are.
    void ShowMap(std::string_view name, int64_t code = 0);
    const std::string& MapName() const { return map; }
    int64_t MapCode() const { return mapCode; }
    /// A source text, or the map's own name if no stage is played there.
    std::string_view PlaceName() const;
    int Stage() const { return stage; }

    /// Since the last boss; at `KillsForBoss` the next one comes by itself.
    int Kills() const { return kills; }
    /// Unless one is here or on its way.
    void SummonBoss() { bossFight.StartUnlessRunning(FightBoss()); }
    bool IsBossFight() const { return bossFight.IsRunning(); }
    Monster* Boss() const { return boss ? boss->Get<Monster>() : nullptr; }

    /// Each monster says when it has died.
    void Bury(const Monster& monster);

    Event<> onPlaceChanged;
    Event<> onBossBeaten;

    View<Hero> hero;
    View<Pool> pool;
    int monsterCount = 24;
    Box ground; ///< Where monsters appear and stroll.
    FIELDS(map, mapCode, stage, kills, monsterCount, ground)
    VIEWS(hero, pool, camera)

private:
    void OnStarted() override;
    Routine SendReinforcements();
    Routine FightBoss();
    void AddMonster(Vec2 at);

    View<Camera> camera;
    std::string map;
    int64_t mapCode = 0;
    Ref<Object> scenery;
    int stage = 1;
    int kills = 0;
    int monstersAlive = 0;
    Loan boss;
    RoutineGroup bossFight{this};
};

} // namespace gallery
