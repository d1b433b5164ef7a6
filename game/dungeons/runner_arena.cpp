/*
 * Keeps a crowd of runners on the field and ends the run when one gets through. A derived run
 * calls BeginWaves first, which empties the field and resets the count and the clock, and then
 * SendRunner for each runner. BattleManager's monsterArray is the shared measure of the crowd:
 * SendRunner adds to it and waits while it is full, and a death takes one out and so lets the next
 * come. A runner that reaches the line calls EndDefense, which hands the time played to the
 * derived class.
 */
#include "game/dungeons/runner_arena.h"

#include "engine/asset/assets.h"
#include "engine/scene/template.h"
#include "game/battle/battle_manager.h"
#include "game/battle/fighter.h"
#include "game/battle/map_binding.h"
#include "game/battle/monster_places.h"
#include "game/core/pooly_manager.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"

namespace game {
namespace {

/// Made in advance; the pool grows with the crowd.
constexpr int StockedRunners = 40;
/// A dead runner is not used again at once, or the hits on their way to it would strike its next life.
constexpr double RestSeconds = 1.1;

/// The HUD's gauge of a defense, with the kills on it.
class DefenseProgress : public HudPanel {
public:
    void Show() const { defenseProgressPanel.SetActive(true); }
    void SetDefenseGaugeUpdate(double amount) const { defenseGauge->SetValue(amount); }
    void SetKills(int64_t kills) const { defenseCountTxt->SetText(Tr("처치수 : {0}개", kills)); }

    // Setup only hides the panel, so it stays out of sight until a defense calls Show.
    void Setup(bool) override { AllDispose(); }
    void AllDispose() override { defenseProgressPanel.SetActive(false); }

    VIEWS(defenseProgressPanel, defenseGauge, defenseCountTxt)

private:
    View<> defenseProgressPanel;
    View<Gauge> defenseGauge;
    View<Label> defenseCountTxt;
};

} // namespace

COMPONENT(DefenseProgress);

void RunnerArena::OnCreated()
{
    DungeonArena::OnCreated();
    rules.isDefense = true;
}

void RunnerArena::Prepare(MapBinding& map)
{
    goalX = map.secondsSpawnPos->WorldPosition().x;
    PoolyManager::Instance()->Spawn(PoolType::Monster, PoolInfo{Load<Template>(runnerTemplate), StockedRunners});
}

void RunnerArena::BeginWaves(Text name)
{
    BattleManager::Instance()->UnloadMonsters();
    if (Fighter* hero = Fighter::Local())
        hero->StandAt({});
    kills = 0;
    startedAt = Time().Seconds();

    Hud<BossBar>().Open({.name = std::move(name), .showsHp = false, .showsTime = false});
    Hud<DefenseProgress>().Show();
    Hud<DefenseProgress>().SetKills(0);
    SetProgress(0);
}

Task<> RunnerArena::SendRunner(double hp, int order)
{
    std::vector<Ref<Monster>>& runners = BattleManager::Instance()->monsterArray;
    // Checked again after each frame, since the number falls only as runners die. `mostRunners`
    // must be above 0: at 0 this would wait without end.
    while (std::ssize(runners) >= mostRunners)
        co_await NextFrame();

    const Loan copy =
        PoolyManager::Instance()->Spawn(PoolType::Monster, runnerTemplate, MonsterPlaces::GetDefenseRandomSpawn());
    // If the pool gives no copy, or one without a DefMonster, the task ends and nothing joins the
    // crowd.
    if (DefMonster* runner = copy ? copy->Get<DefMonster>() : nullptr) {
        runners.push_back(runner);
        runner->spawnOrder = order;
        runner->SetOut(hp, Evasion(), goalX, [this] { EndDefense(); });
    }
}

void RunnerArena::SetProgress(double share)
{
    Hud<DefenseProgress>().SetDefenseGaugeUpdate(share);
}

void RunnerArena::OnMonsterDied(Monster& monster)
{
    // Taken out at once, so that its place is free while the body still rests. This is done even
    // after the run has ended; the kill below is not counted then.
    std::erase_if(BattleManager::Instance()->monsterArray,
                  [&](const Ref<Monster>& runner) { return runner.Get() == &monster; });
    if (!IsRunning())
        return;
    run.StartBeside(ReturnToPool(monster.Owner()));
    Hud<DefenseProgress>().SetKills(++kills);
    OnRunnerKilled(static_cast<DefMonster&>(monster));
}

Routine RunnerArena::ReturnToPool(Ref<Object> runner)
{
    co_await Seconds(RestSeconds);
    // The object may have gone during the wait, so the reference is tested again.
    if (runner)
        Pool::Despawn(*runner);
}

void RunnerArena::EndDefense()
{
    // Several runners may cross; only the call that really ends the run reports a result.
    if (EndRun())
        OnDefenseEnded(Time().Seconds() - startedAt);
}

void RunnerArena::OnRunEnded()
{
    Hud<DefenseProgress>().AllDispose();
    for (const Ref<Monster>& runner : BattleManager::Instance()->monsterArray)
        if (runner)
            static_cast<DefMonster&>(*runner).Taunt();
}

} // namespace game
