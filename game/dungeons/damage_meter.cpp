// The damage meter: half a minute against a robot that never falls. Its records stay on the device.

#include "engine/draw/camera.h"
#include "engine/scene/template.h"
#include "engine/widget/toggle.h"
#include "game/battle/battle_manager.h"
#include "game/battle/fighter.h"
#include "game/battle/monster.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/dungeons/dungeon_arena.h"
#include "game/dungeons/dungeon_counter.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/dungeons/training_robot.h"
#include "game/hud/boss_bar.h"
#include "game/hud/boss_button.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/popup_openers.h"

namespace game {
namespace {

constexpr float DamageMeterTime = 30;
// Between two runs.
constexpr float FadeOutSeconds = 1.5f;
constexpr double RespawnDelay = 2;

// Holds a `Target::type`, 1 or 2. The popups and the arena pass the choice and the results to each
// other through stored values like this one.
constexpr std::string_view TypeKey = "DamageMeterType";
// One count for both targets, overwritten by each finished run, whereas the damage totals are kept
// apart.
constexpr std::string_view HitCountKey = "saved_damagemeter_hitcount";

/// One of the two targets, with the settings that hold its totals.
struct Target {
    int type;
    std::string_view prevKey;
    std::string_view maxKey;
};

constexpr Target NormalTarget{1, "saved_damagemeter_normal_prev_damage", "saved_damagemeter_normal_max_damage"};
constexpr Target BossTarget{2, "saved_damagemeter_boss_prev_damage", "saved_damagemeter_boss_max_damage"};

// Any stored value other than 2 stands for the normal target.
bool IsBossChosen()
{
    return PlainSettings().Get<int>(TypeKey) == BossTarget.type;
}

const Target& ChosenTarget()
{
    return IsBossChosen() ? BossTarget : NormalTarget;
}

std::string Stored(std::string_view key)
{
    return GameUtil::GetCommaFormat(PrefsUtil::GetDouble(key));
}

class UIPopup_DamageMeter : public EntryPopup {
public:
    VIEWS(BaseViews<EntryPopup>(this), targets, txtNormalPrevDamage, txtNormalMaxDamage, txtBossPrevDamage,
          txtBossMaxDamage)

private:
    void OnCreated() override
    {
        EntryPopup::OnCreated();
        targets->onChanged.Listen(*this, [](int place) {
            PlaySound(Sfx::Click);
            Choose(place == 0 ? NormalTarget : BossTarget);
        });
    }

    void Refresh() override
    {
        txtNormalPrevDamage->SetText(Tr("최근 일반 기록 : {0}", Stored(NormalTarget.prevKey)));
        txtNormalMaxDamage->SetText(Tr("최고 일반 기록 : {0}", Stored(NormalTarget.maxKey)));
        txtBossPrevDamage->SetText(Tr("최근 보스 기록 : {0}", Stored(BossTarget.prevKey)));
        txtBossMaxDamage->SetText(Tr("최고 보스 기록 : {0}", Stored(BossTarget.maxKey)));
        // Nobody is notified, because `onChanged` would play the click sound at each refresh.
        // `Choose` then writes the setting back, which turns any other value than 2 into 1.
        targets->Select(IsBossChosen() ? 1 : 0, Notify::Nobody);
        Choose(ChosenTarget());
    }

    static void Choose(const Target& target) { PlainSettings().Set(TypeKey, int64_t{target.type}); }

    bool MayEnter() override { return true; }
    /// It is opened from the menu, so it never leads back to the hub.
    void Close() override {}

    View<ToggleGroup> targets;
    View<Label> txtNormalPrevDamage;
    View<Label> txtNormalMaxDamage;
    View<Label> txtBossPrevDamage;
    View<Label> txtBossMaxDamage;
};

class UIPopup_DamageMeterClear : public ResultPopup {
public:
    VIEWS(BaseViews<ResultPopup>(this), txtTotalDamage, txtHitCount, txtMaxDamage)

private:
    // The numbers come from the settings and not from the arena, so `Finish` has to store them
    // before it shows this popup.
    void Open() override
    {
        txtTotalDamage->SetText(Raw(Stored(ChosenTarget().prevKey)));
        txtHitCount->SetText(Raw(Stored(HitCountKey)));
        txtMaxDamage->SetText(Raw(Stored(ChosenTarget().maxKey)));
    }

    // The wait is as long as the fade, so the restart happens behind a black screen. If the popup
    // has been closed in the meantime, no new run begins.
    Routine Retry() override
    {
        if (Camera* camera = Camera::Main())
            camera->FadeToBlack(FadeOutSeconds);
        co_await Seconds(FadeOutSeconds);
        if (IsActive())
            co_await ResultPopup::Retry();
    }

    View<Label> txtTotalDamage;
    View<Label> txtHitCount;
    View<Label> txtMaxDamage;
};

// `Run` places the target and starts the clock, `OnMonsterHurt` adds up the hits, and `Finish`
// stores the totals when the time is up. Nothing else here writes the records, so a run that is
// cut short leaves them as they were.
class DamageMeterArena : public DungeonArena {
    Task<> Run(bool isRetry) override
    {
        totalDamage = totalHitCount = 0;
        Hud<BossButton>().ShowWithdrawal(Tr("이대로 철수하면 기록이 저장되지 않습니다.\r\n철수하시겠습니까?"));
        Hud<BossBar>().Open({.name = Tr("데미지 측정"), .showsHp = false});
        Hud<DungeonCounter>().SetScore(0, true);
        BattleManager& battle = *BattleManager::Instance();
        // The old target is gone and the hero back in place before the delay, and the scene is
        // revealed only after it, so the player sees neither step.
        if (isRetry) {
            battle.UnloadMonsters();
            ResetHero();
            co_await Seconds(RespawnDelay);
            BattleManager::RevealScene();
        }

        // The health is the largest double, about 1.8e308, because nothing here ends a run on a
        // kill; that is left to the clock.
        const MonsterTraits traits{.info = TrainingRobot(IsBossChosen()),
                                   .hp = std::numeric_limits<double>::max(),
                                   .evasion = Evasion(),
                                   .navigates = false,
                                   .fixedSpeed = 0,
                                   .showsHpBar = false};
        if (!IsBossChosen())
            battle.MonsterSpawn("ExtraMonster001", 1, [&] { return traits; });
        else if ((bossMonster = battle.BossSpawn("BossMonster001", traits)))
            bossMonster->Face({});
        // Started last, so that neither the delay of a retry nor the spawning eats into the thirty
        // seconds.
        StartClock({DamageMeterTime}, [this] { Finish(); });
    }

    /// The preset can be changed during a run, so the skills of all three are made ready.
    static void ResetHero()
    {
        if (Fighter* hero = Fighter::Local()) {
            hero->StandAt({});
            for (const GameData::Skill& skill : DataManager::Instance()->skillList)
                hero->skillBook.SetSkillCoolTime(skill.code, 0);
        }
    }

    // Null while no boss is active, as in a run against the normal target, which is never kept in
    // `bossMonster`.
    Character* Boss() const override { return bossMonster && bossMonster->IsActive() ? bossMonster.Get() : nullptr; }

    void OnMonsterHurt(Monster&, double loss, int hitCount) override
    {
        // Hits outside the running time are dropped, so the total that `Finish` stores is the one
        // last shown on the counter.
        if (!IsRunning())
            return;
        totalDamage += loss;
        totalHitCount += hitCount;
        Hud<DungeonCounter>().SetScore(totalDamage, false);
    }

    void Finish()
    {
        if (!EndRun())
            return;
        const Target& target = ChosenTarget();
        PrefsUtil::SetDouble(HitCountKey, totalHitCount);
        PrefsUtil::SetDouble(target.prevKey, totalDamage);
        // The old best is read before it is replaced: with 500 on record, a run of 420 stores 420
        // as the latest result and leaves the best at 500.
        PrefsUtil::SetDouble(target.maxKey, std::max(totalDamage, PrefsUtil::GetDouble(target.maxKey)));
        ShowPopup(Spec().result);
    }

    Ref<Monster> bossMonster;
    double totalDamage = 0;
    int totalHitCount = 0;
};

} // namespace

COMPONENT(UIPopup_DamageMeter);
COMPONENT(UIPopup_DamageMeterClear);
COMPONENT(DamageMeterArena);

} // namespace game
