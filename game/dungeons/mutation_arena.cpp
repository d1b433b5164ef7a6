// A run against a mutation boss, and the bar that shows its life.

#include "engine/draw/camera.h"
#include "engine/scene/template.h"
#include "game/battle/fight_controls.h"
#include "game/battle/fighter.h"
#include "game/battle/map_binding.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/dungeon_arena.h"
#include "game/dungeons/dungeon_counter.h"
#include "game/dungeons/mutation_monster.h"
#include "game/dungeons/mutation_result.h"
#include "game/dungeons/mutation_rules.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"
#include "game/server/network_manager.h"
#include "game/skills/buffs.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr float CameraZoom = 1;
// This is the time constant of a gradual approach and not a fixed duration. Each physics step
// closes PhysicsStep / TrailSeconds of the remaining gap, so a step of 0.02 s would close a tenth
// of it and leave about a third after 0.2 s.
constexpr float TrailSeconds = 0.2f;

// The opening: once it can be seen, the camera rests on the boss, and then travels to the hero.
constexpr double OpeningRest = 1;
constexpr float CameraSpeed = 50.0f / 60;
constexpr double PlayModeDelay = 1;

/// The bar that the boss is on, in its colour, over the colour of the next; and the grade of the score so far.
class BossRaidBar : public HudPanel {
public:
    void Open()
    {
        // Only the trailing gauge is filled here. The main gauge, the colours and the count keep
        // their old state until ShowBar is called, so a caller has to follow this with ShowBar.
        bossRaidHpSubGauge->SetValue(1);
        bossRaidHpPanel.SetActive(true);
        trail.Restart(BossRaidHpbarSubGauge());
    }

    /// Full again. Bars are counted from 0.
    void ShowBar(size_t bar)
    {
        bossRaidHpGauge->bar.color = ColorOf(bar);
        // The trailing gauge's track takes the next colour, moved 45% of the way to black. The
        // trailing value is not reset with the bar, but climbs back towards 1 over the following
        // physics steps.
        bossRaidHpSubGauge->track.color = Lerp(ColorOf(bar + 1), Black, NextColorDimming);
        // Bar 0 reads "x1", and the number rises as bars are broken.
        bossRaidHpLevelCountTxt->SetText(Raw(fmt::format("x{}", bar + 1)));
        SetRaidBossGaugeUpdate(1);
    }

    void SetRaidBossGaugeUpdate(double amount) { bossRaidHpGauge->SetValue(amount); }
    void ShowGrade(const SpriteName& icon) { bossHpBarClassImg->SetSprite(icon); }

    void Setup(bool) override { AllDispose(); }
    void AllDispose() override
    {
        trail.Stop();
        bossRaidHpPanel.SetActive(false);
    }

    VIEWS(bossRaidHpPanel, bossRaidHpGauge, bossRaidHpSubGauge, bossRaidHpLevelCountTxt, bossHpBarClassImg)

private:
    static constexpr float NextColorDimming = 0.45f;

    static Color ColorOf(size_t bar)
    {
        const auto& steps = TableManager::Instance()->raidHpStepColorData.Rows();
        // Colours repeat when there are more bars than rows: with 5 rows, bar 5 takes row 0 again.
        // An empty table or a code that cannot be parsed gives white.
        return steps.empty() ? White : Color::Parse(steps[bar % steps.size()].hpColorCode).value_or(White);
    }

    Routine BossRaidHpbarSubGauge()
    {
        while (true) {
            co_await NextPhysicsStep();
            bossRaidHpSubGauge->SetValue(
                std::lerp(bossRaidHpSubGauge->Value(), bossRaidHpGauge->Value(), PhysicsStep / TrailSeconds));
        }
    }

    View<> bossRaidHpPanel;
    View<Gauge> bossRaidHpGauge;
    View<Gauge> bossRaidHpSubGauge;
    View<Label> bossRaidHpLevelCountTxt;
    View<Image> bossHpBarClassImg;
    RoutineGroup trail{this, Step::Physics};
};

/// All damage is score. The run ends with its clock, which every broken bar fills up again.
class MutationArena : public DungeonArena {
    void OnCreated() override
    {
        DungeonArena::OnCreated();
        rules = {.petAimsAtEdge = true, .cameraZoom = CameraZoom};
    }

    std::string MapName() const override { return choice.level == 1 ? "MapMutation" : "MapMutation2"; }
    Character* Boss() const override { return boss.Get(); }

    void Prepare(MapBinding& shown) override
    {
        map = shown;
        boss = shown.Owner().Find<MutationMonster>();
        // The monster has already raised its bar index and refilled its life when it raises this
        // event, so the handler draws the new bar.
        boss->onBarBroken.Listen(*this, [this] {
            Hud<BossRaidBar>().ShowBar(boss->Bar());
            Hud<BossBar>().SetCurrentAdventTimer(1);
        });
    }

    Task<> Run(bool) override
    {
        if (!boss)
            co_return Lose();
        mutationScore = 0;
        boss->Initialize(Evasion());
        co_await Approach();

        UIControlManager::Instance()->SetShown(true);
        UIManager::Instance()->SetActiveJoyStick(true);
        Hud<BossBar>().Open({.showsHp = false});
        Hud<BossRaidBar>().Open();
        Hud<BossRaidBar>().ShowBar(0);
        ShowScore(true);
        HoldHero(false);
        StartClock({.seconds = MutationAdventTime, .isLinear = true}, [this] { EndMutation(); });
        // This comes last because the boss ignores damage until its patterns run. No score can
        // build up before the clock and the bars are in place.
        boss->Play();

        co_await Seconds(PlayModeDelay);
        Hud<FightControls>().GetPlayModeStatus();
    }

    Routine Approach()
    {
        const Ref<Fighter> hero = Fighter::Local();
        const Ref<Camera> camera = Camera::Main();
        HoldHero(true);
        hero->StandAt(map->thirdSpawnPos->WorldPosition());
        hero->figure->SetFlipX(true);
        // The first spawn point serves as the camera's moving target. It is put at the second one,
        // where the camera rests, and is then pushed towards the hero.
        Object& carrier = *map->firstSpawnPos;
        carrier.SetWorldPosition(map->secondsSpawnPos->WorldPosition());

        // A new hero takes the camera in his first frame.
        co_await NextFrame();
        UIManager::Instance()->SetActiveJoyStick(false);
        camera->follow = carrier;
        co_await Until([] { return !UIManager::Instance()->IsLoadingScreen(); });
        co_await Seconds(OpeningRest);
        // The goal is read once, which works because the hero is held in place meanwhile. At 50/60
        // units per second, a distance of 5 units takes 6 seconds.
        for (const Vec2 goal = hero->Position(); Distance(carrier.WorldPosition(), goal) > 0.01f;) {
            carrier.SetWorldPosition(MoveTowards(carrier.WorldPosition(), goal, CameraSpeed * Time().Delta()));
            co_await NextFrame();
        }
        camera->follow = hero->Owner();
    }

    void Strike(Fighter& striker, HitRequest request) override
    {
        // The box must be read before the request is moved away. The point has to be set before
        // the strike, as it decides where on the boss the hit is shown.
        boss->AimHitsFrom(request.box.Center());
        DungeonArena::Strike(striker, std::move(request));
    }

    void OnMonsterHurt(Monster& monster, double loss, int) override
    {
        // The factor is 1 for the first boss and comes from the table for the second: a loss of
        // 500 with a factor of 3 adds 1500.
        mutationScore += loss * mutationAddScore;
        Hud<BossRaidBar>().SetRaidBossGaugeUpdate(monster.HpShare());
        ShowScore(false);
    }

    void ShowScore(bool init)
    {
        Hud<DungeonCounter>().SetScore(mutationScore, init);
        // The exchange stores the new tier while comparing it with the old one, so the icon is set
        // only when the tier changes. As shownTier starts empty, an empty first tier leaves the
        // image alone.
        if (const std::string_view tier = ladder.TierOf(mutationScore); tier != std::exchange(shownTier, tier))
            Hud<BossRaidBar>().ShowGrade(MutationGradeIcon(choice.level, tier));
    }

    void OnRunEnded() override
    {
        // Once its patterns are stopped, the boss's Damage returns at once, so later hits on it
        // add nothing to the score.
        if (boss)
            boss->Stop();
        if (Fighter* hero = Fighter::Local()) {
            hero->StopAutoMode();
            hero->MoveStop();
        }
        ClearAllMutationDeBuff();
        Hud<BossRaidBar>().AllDispose();
        Hud<DungeonCounter>().AllDispose();
    }

    void EndMutation()
    {
        // Saving, quests and settlement below happen only for a call in which EndRun succeeds.
        if (!EndRun())
            return;
        double& best = DataManager::Instance()->account.maxRaid;
        // This is worked out before the record is overwritten, because the settlement still needs
        // the answer. A score equal to the best does not count as a change.
        const bool isScoreChange = !choice.isFreeMode && mutationScore > best;
        if (isScoreChange)
            best = mutationScore;
        // Each run outside free mode is sent, even one below the best score. It goes in the
        // background, so the settlement does not wait for the reply.
        if (!choice.isFreeMode)
            InBackground(NetworkManager::API().SavedRaid(mutationScore));
        CountMutationQuests();
        SettleMutation({.level = choice.level,
                        .score = mutationScore,
                        .isFreeMode = choice.isFreeMode,
                        .isScoreChange = isScoreChange});
    }

    // A copy taken when the arena is created, so a later write to the service cannot alter a run
    // under way. It must stay declared above the ladder and the factor, whose initialisers read
    // it.
    const MutationChoice choice = Service<MutationChoice>();
    const GradeLadder ladder{choice.level, *TableManager::Instance(), DataManager::Instance()->tierInfo.dayTier};
    const int mutationAddScore = choice.level == 2 ? TableManager::Instance()->commonData.GetMutationAddScore() : 1;

    Ref<MapBinding> map;
    Ref<MutationMonster> boss;
    double mutationScore = 0;
    std::string_view shownTier;
};

} // namespace

COMPONENT(BossRaidBar);
COMPONENT(MutationArena);

} // namespace game
