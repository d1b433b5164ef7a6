/*
 * Carries a monster from its dressing through its life to its death and back. Setup, Revive and
 * the respawn wait meet in InitializedStatus, which refills the hit points, notes the home and
 * starts Navigate as the action. Die only deactivates the object, so the same one can live again.
 */
#include "game/battle/monster.h"

#include "game/battle/effect_object.h"
#include "game/battle/fighter.h"
#include "game/battle/monster_places.h"
#include "game/core/audio_manager.h"
#include "game/data/quest_manager.h"

namespace game {
namespace {

/// It stands at ease so long after its last move.
constexpr double IdleDelay = 0.1;

// Over its HP bar.
constexpr Vec2 MarksOffset{0, 0.18f};
constexpr Vec2 NumbersOffset{0, 0.2f};

/// The monster that a newcomer is asked to hunt.
constexpr int64_t NewcomersMonster = 1;

} // namespace

COMPONENT(Monster);

void Monster::OnCreated()
{
    agent = &Owner().GetOrAdd<Agent>();
}

void Monster::Setup(MonsterTraits newTraits)
{
    traits = std::move(newTraits);
    const TableData::MonsterInfo& info = traits.info;
    if (!info.addressablePath.empty()) {
        skeleton->SetData(info.addressablePath);
        if (skeleton->HasSkin(info.skinName))
            skeleton->SetSkins({info.skinName});
    }
    walkAnimation = skeleton->HasAnimation("run") ? "run" : "walk";

    const Vec2 shadowPlace{info.shadow_x, info.shadow_y}, shadowScale{info.shadow_scale_x, info.shadow_scale_y};
    // All zeros keep the template's shadow. As soon as either pair is set both are written, so a
    // row that moves the shadow must give its scale too.
    if (shadow && (shadowPlace != Vec2{} || shadowScale != Vec2{})) {
        shadow->position = shadowPlace;
        shadow->scale = shadowScale;
    }
    if (const Vec2 offset{info.hp_x, info.hp_y}; offset != Vec2{}) {
        hpBar->SetElementPosition(offset);
        marks->position = hpBar.Owner().position + MarksOffset;
        damageHUDPoint->position = hpBar.Owner().position + NumbersOffset;
    }
    if (IsActive())
        InitializedStatus();
}

void Monster::InitializedStatus()
{
    // A wait still running would revive it again in mid-life. WaitRespawn itself also gets here,
    // through Revive, with nothing left to do afterwards.
    CancelRespawn();
    currentHp = maxHp = traits.hp;
    actionState = ActionState::Idle;
    startPosition = lastPosition = Position();
    hpBar->Hide();
    Loop("idle");
    SetMoveSpeed(1);
    if (traits.navigates)
        Act(Navigate());
}

void Monster::Revive(Vec2 position)
{
    // The move comes first, because InitializedStatus takes the current position as home.
    Owner().SetWorldPosition(position);
    Owner().SetActive(true);
    InitializedStatus();
}

void Monster::Respawn(double waitDuration)
{
    // This group, unlike the others, is not bound to end on deactivation: the wait runs while the
    // dead monster is hidden.
    respawn.StartUnlessRunning(WaitRespawn(waitDuration));
}

Routine Monster::WaitRespawn(double duration)
{
    co_await Seconds(duration);
    // If the hero is held still now, the wait ends without a revival and is not repeated here.
    if (const Fighter* hero = Fighter::Local(); !hero || !hero->isRealignTime)
        Revive(MonsterPlaces::Instance()->GetMapRandomSpawn());
}

void Monster::Tick()
{
    if (Fighter::IsAggro() && !isBoss)
        JoinChase();
    // Each movement puts idlesAt 0.1 s ahead: last moved at 12.0, it idles from 12.1, so a single
    // still frame does not break the walk. Zero means that it already idles.
    if (const Vec2 position = Position(); position != std::exchange(lastPosition, position)) {
        idlesAt = Time().Seconds() + IdleDelay;
        Loop(walkAnimation);
    } else if (idlesAt > 0 && Time().Seconds() >= idlesAt) {
        idlesAt = 0;
        Loop("idle");
    }
}

void Monster::Loop(std::string_view animation)
{
    // Tick asks for the walk on each moving frame; playing it again would hold it at its
    // beginning.
    if (skeleton->Playing() != animation && skeleton->HasAnimation(animation))
        skeleton->Play(animation, Repeat::Loop);
}

void Monster::Die()
{
    actionState = ActionState::Die;
    Owner().SetActive(false);
    PlaySound("몬스터데스");
    StartDieAnimation();

    if (!isBoss && traits.info.code == NewcomersMonster) {
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_MONSTER_KILL, 1);
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_SLIME_KILL, 1);
    }
    QuestManager::AddQuestProgressPoint(QuestType::QUEST_MON_KILL, 1);
    QuestManager::AddQuestTodayProgressPoint(QuestType::DAILY_QUEST_MON_KILL, 1);
    QuestManager::AddEventQuestTodayProgressPoint(EventQuestType::QUEST_MON_KILL, 1);
    if (Arena* arena = Arena::Current())
        arena->OnMonsterDied(*this);
}

void Monster::StartDieAnimation() const
{
    const View<>& place = isBoss ? shadow : dieHUDPoint;
    if (IsShownInFight(PrefsKey::DieEffectVisible))
        SpawnEffect(dieEffect, place ? place->WorldPosition() : Position());
}

void Monster::OnDeactivated()
{
    hpBar->Hide();
}

} // namespace game
