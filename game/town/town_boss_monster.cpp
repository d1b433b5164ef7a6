/*
 * Runs the town boss as a mirror of the event's hit count. On activation it registers with the
 * event, and each tick it copies the hits left into its hit points, or removes itself if the event
 * has no place for it. A strike passes `Damage` on the striker's side and is counted in
 * `OnSharedHit`; the fall can come from there or from a tick.
 */
#include "game/town/town_boss_monster.h"

#include "engine/app/random.h"
#include "engine/scene/template.h"
#include "game/battle/effect_object.h"
#include "game/core/audio_manager.h"
#include "game/core/rand_util.h"
#include "game/rooms/room_client.h"
#include "game/town/town_battle_manager.h"
#include "game/town/town_elements.h"
#include "game/town/town_network_manager.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr float LongestStartDelay = 2;

} // namespace

COMPONENT(TownBossMonster);

const RoomCall<TownBossMonster, bool> TownBossMonster::flipCall{"SetFlipX", To::All, From::Controller,
                                                                &TownBossMonster::SetFlipX};

Vec2 TownBossMonster::GetRandAreaPosition()
{
    // Without a town map the result is the origin.
    const TownNetworkManager* network = TownNetworkManager::Existing();
    const TownElementControl* town = network ? network->TownElements() : nullptr;
    return town ? EngineRandom().PointIn(town->BossArea()) : Vec2{};
}

void TownBossMonster::OnActivated()
{
    SharedMonster::OnActivated();
    TownBattleManager* event = TownBattleManager::Instance();
    if (!event)
        return;
    // A second boss stays unregistered, so that `Tick` can tell it from the first and remove it.
    if (!event->Boss())
        event->AddBoss(*this);
    Setup({.hp = static_cast<double>(event->MaxScore()), .isShared = true});
    SpawnEffect("VFXBossEnter", Position());
}

void TownBossMonster::Tick()
{
    SharedMonster::Tick();
    TownBattleManager* event = TownBattleManager::Instance();
    // Once dying it must stop here, or zero hits left would call `Fall` again in every frame.
    if (!event || actionState == ActionState::Die)
        return;

    // Two masters in a row may each have brought one, and one that nobody can hurt would block the next summons.
    if (!event->Boss())
        event->AddBoss(*this);
    // `MayHaveBoss` also holds while this copy has yet to learn the event's state, so a newcomer
    // doesn't remove a running boss.
    if (event->Boss() != this || !event->MayHaveBoss())
        return RoomClient::Main().Destroy(*Owner().Get<RoomView>());

    // A newcomer learns of earlier hits only after he has seen it.
    currentHp = event->HitsLeft();
    if (currentHp <= 0)
        Fall();
    else if (currentHp < maxHp)
        hpBar->Show(HpShare());
}

Routine TownBossMonster::Navigate()
{
    co_await Seconds(RandUtil::Range(0.0f, LongestStartDelay));
    while (true) {
        // Only the copy that owns the boss picks goals; the others wait here until ownership comes
        // to them.
        co_await Until([this] { return IsMine() && moveSpeed > 0; });
        const Vec2 goal = GetRandAreaPosition();
        flipCall.Send(*this, Position().x < goal.x);
        SetMoveSpeed(moveSpeed);
        WalkTowards(goal);
        // Losing ownership also ends the walk, so that two copies don't steer at once.
        co_await Until([this] { return agent->HasArrived() || !IsMine(); });
        agent->Stop();
        co_await Seconds(RandUtil::Range(waitingMinTime, waitingMaxTime));
    }
}

void TownBossMonster::Damage(std::string_view skillCode, int hitCount, bool isHelperAttack)
{
    const TownBattleManager* event = TownBattleManager::Instance();
    if (!IsLive() || !event || event->GameState() != MultiGameState::GameStart)
        return;
    // Remembered for the toast in `OnFallen`, which only those who struck it get to see.
    isPartyLocalPlayer = true;
    SharedMonster::Damage(skillCode, hitCount, isHelperAttack);
}

void TownBossMonster::OnSharedHit(int attacker, std::string_view skillCode, MonsterHit hit)
{
    TownBattleManager* event = TownBattleManager::Instance();
    if (!event || !event->AddScore())
        return;
    // Replaces whatever loss the hit carried. With 50 points and 49 hits left it is 1; if 10
    // missed hits were learned since the last tick, 39 are left and it is 11.
    hit.loss = currentHp - event->HitsLeft();
    TakeHit(skillCode, hit);
    if (event->HitsLeft() > 0)
        return;

    Fall();
    if (attacker == RoomClient::Main().LocalActorNumber())
        TownBattleManager::RequestOwnership();
}

void TownBossMonster::OnFallen()
{
    // Only the registered boss may fill the score, as a surplus one would otherwise use up the
    // hits of the real one.
    if (TownBattleManager* event = TownBattleManager::Instance(); event && event->Boss() == this)
        event->OnBossFallen();
    skeleton->Play("die");
    PlaySound("몬스터데스");
    StartDieAnimation();
    if (isPartyLocalPlayer)
        UIManager::Instance()->ShowToast(Tr("검은토끼를 처치했습니다"));
}

} // namespace game
