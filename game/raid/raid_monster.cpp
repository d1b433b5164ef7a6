/*
 * Gives raid monsters their strength, walk, shared damage and end. On activation a monster takes
 * its hit points from the running wave, and without one it falls at once. Navigate walks only on
 * the master's copy, while chosen goals go to the other copies so that any of them can take over.
 * Defense monsters head for the end line, where a trigger strip makes them cost the raid time.
 */
#include "game/raid/raid_monster.h"

#include "game/avatar/network_player.h"
#include "game/battle/battle_messages.h"
#include "game/core/rand_util.h"
#include "game/data/tables/table_manager.h"
#include "game/raid/raid_battle_manager.h"

namespace game {
namespace {

constexpr float LongestStartDelay = 2;
/// This close to its goal, it is there.
constexpr float GoalGap = 0.2f;

const OnlineRaidWaveInfo* RunningWave()
{
    const OnlineRaidBattleManager* raid = OnlineRaidBattleManager::Instance();
    return raid ? raid->CurWaveInfo() : nullptr;
}

/// The strip of the map before a defense's end line.
class RaidDefMonsterTriggerControl : public Component {
    void OnContactEnter(Collider& other) override
    {
        if (NetworkDefMonster* monster = other.Owner().Get<NetworkDefMonster>())
            monster->ReductionTime();
    }
};

} // namespace

COMPONENT(NetworkMonster);
COMPONENT(NetworkDefMonster);
COMPONENT(RaidDefMonsterTriggerControl);

const RoomCall<NetworkMonster, Vec2> NetworkMonster::goalCall{"SetNavGoal", To::Others, From::Controller,
                                                              &NetworkMonster::SetNavGoal};

void NetworkMonster::OnCreated()
{
    SharedMonster::OnCreated();
    Subscribe(*this, BattleStateType::Stop, [this] { Fall(); });
}

void NetworkMonster::OnActivated()
{
    SharedMonster::OnActivated();
    const OnlineRaidWaveInfo* wave = RunningWave();
    if (!wave)
        return Fall();

    OnlineRaidBattleManager& raid = *OnlineRaidBattleManager::Instance();
    raid.AddMonsterCount();
    Setup({.hp = wave->monHp, .evasion = raid.MultiRaidInfo().evasion, .isShared = true});
    hpBar->Show(HpShare());
}

// Looks the row up by the object's name. The empty row is static so that the returned reference
// stays valid, and its default values stand in for a name that the table lacks.
const TableData::MultiRaidMonInfo& NetworkMonster::Row() const
{
    static const TableData::MultiRaidMonInfo none;
    const auto rows =
        TableManager::Instance()->multiRaidMonInfoData.Where(&TableData::MultiRaidMonInfo::monName, Owner().name);
    return rows.empty() ? none : *rows.front();
}

void NetworkMonster::OnSharedHit(int attacker, std::string_view skillCode, MonsterHit hit)
{
    // Nobody is credited with more than the monster had left.
    hit.loss = std::min(hit.loss, currentHp);
    TakeHit(skillCode, hit);
    // A hit of 500 on a monster with 120 left adds 120 here. If the attacker has left the room,
    // the raid's total below still counts the loss.
    if (NetworkPlayer* avatar = NetworkPlayer::OfActor(attacker))
        avatar->totalDamage += hit.loss;
    if (OnlineRaidBattleManager* raid = OnlineRaidBattleManager::Instance())
        raid->DamageTotalMonsterHp(hit.loss);
    if (currentHp <= 0)
        Fall();
}

void NetworkMonster::OnFallen()
{
    // It stays, unseen, until the master has removed it.
    Owner().opacity = 0;
    Owner().Get<Collider>()->SetEnabled(false);
    // Without a running wave it vanishes with no animation.
    if (RunningWave())
        StartDieAnimation();
}

Routine NetworkMonster::Navigate()
{
    SetMoveSpeed(Row().monSpeed);
    co_await Seconds(RoundedWait(RandUtil::Range(0.0f, LongestStartDelay)));

    const auto mayWalk = [this] { return IsMine() && !isMoveStop; };
    while (true) {
        co_await Until(mayWalk);
        // A copy that has just become the master's usually has the old master's goal already and
        // walks on towards it.
        if (!navGoal)
            ChooseGoal();
        const auto isThere = [this] { return Distance(Position(), *navGoal) <= GoalGap; };
        WalkTowards(*navGoal);
        // Also ends when the role is lost or a pattern holds the monster, and when the agent stops
        // short of the goal. So the distance is tested again before OnGoalReached.
        co_await Until([&] { return !mayWalk() || isThere() || agent->HasArrived(); });
        agent->Stop();
        if (IsMine() && isThere())
            OnGoalReached();

        co_await Seconds(RoundedWait(RandUtil::Range(waitingMinTime, waitingMaxTime)));
        if (IsMine())
            ChooseGoal();
    }
}

void NetworkMonster::ChooseGoal()
{
    // Set here directly, because goalCall goes only to the others.
    SetNavGoal(GetRandomNavGal());
    goalCall.Send(*this, *navGoal);
}

Vec2 NetworkMonster::GetRandomNavGal() const
{
    const OnlineRaidWaveInfo* wave = RunningWave();
    return wave ? EngineRandom().PointIn(wave->onlineRaidMapInfo->monsterSpawnPoint->Bounds()) : Position();
}

Vec2 NetworkDefMonster::GetRandomNavGal() const
{
    const OnlineRaidWaveInfo* wave = RunningWave();
    // Keeps its own x and takes the line's y: from (3, 8) with the line at y = -5 it heads for (3,
    // -5).
    return wave ? Vec2{Position().x, wave->onlineRaidMapInfo->defMonsterEndPoint->WorldPosition().y} : Position();
}

void NetworkDefMonster::ReductionTime()
{
    // The strip may be touched on every copy, but only the master's reports it. The view's number
    // tells the raid which monster it was.
    if (OnlineRaidBattleManager* raid = OnlineRaidBattleManager::Instance(); raid && IsMine())
        raid->ReductionTime(Owner().Get<RoomView>()->ViewId());
}

} // namespace game
