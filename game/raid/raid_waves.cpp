/*
 * Runs the raid's waves so that all members keep in step. InitWaveInfo reads the waves from the
 * tables and SetMapInfo ties each to a stretch of the map; both must come before the first round.
 * StartRound starts WaveRoutine, which reports its steps and waits for the others, then starts the
 * next round or finishes the game. The master makes the monsters and places the avatars, while
 * each member keeps its own count of monsters and hit points.
 */
#include "engine/app/random.h"
#include "engine/app/world.h"
#include "game/avatar/network_player.h"
#include "game/battle/room_objects.h"
#include "game/core/audio_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"
#include "game/raid/raid_battle_manager.h"
#include "game/raid/raid_panel.h"
#include "game/rooms/room_client.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

using Raid = OnlineRaidBattleManager;

constexpr double SecondsBeforeWave = 1;
constexpr double SecondsBetweenMonsters = 0.1;
constexpr double SecondsAfterWave = 1.5;
constexpr float MostSecondsToLineUp = 20;

constexpr int RoundOfLastMusic = 4;
constexpr std::string_view LastMusic = "연합맵";

/// None if the tables lack a row that it needs, or name no monster for it.
std::optional<OnlineRaidWaveInfo> WaveOf(int index)
{
    const Tables& tables = *TableManager::Instance();
    const TableData::MultiRaidWaveInfo* row = tables.multiRaidWaveInfoData.Find(index);
    if (!row || (row->monList.empty() && row->monCount > 0))
        return std::nullopt;

    OnlineRaidWaveInfo wave{.waveNumber = index,
                            .isDefense = row->waveType == "Defense",
                            .map = row->map,
                            .monHp = row->monHp,
                            .monsterCount = row->monCount,
                            .isStartPosition = row->stringPosition == "reset",
                            .reduction = static_cast<float>(row->reduction),
                            .desc = row->desc};
    for (const int monster : row->monList) {
        const TableData::MultiRaidMonInfo* kind = tables.multiRaidMonInfoData.Find(monster);
        if (!kind)
            return std::nullopt;
        wave.monList.push_back(kind->monName);
    }
    return wave;
}

// The stretch's object is found as the parent of its end point, which must therefore be its direct
// child.
Object& ObjectOf(const OnlineRaidMapInfo& stretch)
{
    return *stretch.defMonsterEndPoint->Parent();
}

// Playing here means the end of this wave: monsters are made only after all have reached
// Wave_MapLoad, so the master no longer shows the state left from the last wave.
bool HasMasterEndedWave()
{
    const RaidMember* master = RaidMember::OfActor(RoomClient::Main().MasterActorNumber());
    return master && master->State() == OnlineRaidPlayerState::Playing;
}

} // namespace

const Raid::Call<int> Raid::startRoundCall{"RPC_StartRound", To::AllBuffered, From::Controller, &Raid::OnStartRound};
const Raid::Call<int> Raid::wavePlayerSpawnCall{"RPC_WavePlayerSpawn", To::AllBuffered, From::Controller,
                                                &Raid::OnWavePlayerSpawn};
/// On the raid's own object, as the monster is often gone before the call comes back to the master. And not at once, as
/// he may have lost the role: then the next master sends it.
const Raid::Call<int, float> Raid::reductionCall{"RPC_ReductionTime", To::All, From::Controller,
                                                 &Raid::OnReductionTime};

bool OnlineRaidBattleManager::InitWaveInfo()
{
    const RoomInfo* room = RoomClient::Main().CurrentRoom();
    const TableData::MultiRaidInfo* level =
        room ? TableManager::Instance()->multiRaidInfoData.Find(room->properties.Number("Level")) : nullptr;
    if (!level)
        return false;

    multiRaidInfo = *level;
    for (const int index : level->waveList) {
        const std::optional<OnlineRaidWaveInfo> wave = WaveOf(index);
        if (!wave) {
            LogError("the tables lack a row for the raid's wave {}", index);
            // One bad wave voids the whole raid, so that no round is played with a gap.
            waves.clear();
            break;
        }
        waves.push_back(*wave);
    }
    return !waves.empty();
}

void OnlineRaidBattleManager::SetMapInfo(MapBinding& shownMap)
{
    const std::vector<OnlineRaidMapInfo>& stretches = shownMap.onlineRaidMapInfos;
    if (stretches.empty())
        return LogError("{} has no places for a raid", shownMap.Owner().name);
    // The table counts stretches from 1, and a number out of range takes the nearest: of three, 0
    // gives the first and 5 the third. The waves point into the map's own list, which must not
    // change while they are in use.
    for (OnlineRaidWaveInfo& wave : waves)
        wave.onlineRaidMapInfo = &stretches[std::clamp<int64_t>(wave.map, 1, std::ssize(stretches)) - 1];
    map = shownMap;
}

const OnlineRaidWaveInfo* OnlineRaidBattleManager::CurWaveInfo() const
{
    return map && round > 0 ? &waves[round - 1] : nullptr;
}

// Reports the step when called, not when awaited; LineUp needs that, as it only polls the result.
Until OnlineRaidBattleManager::EveryoneAt(OnlineRaidPlayerState step)
{
    RaidMember::SetOnlineRaidPlayerState(step);
    return Until([step] {
        // The end of a wave has a lower number than the steps before it.
        return RaidMember::Everyone([step](const RaidMember& member) {
            return step == OnlineRaidPlayerState::Playing ? member.State() == step : member.HasReached(step);
        });
    });
}

Until OnlineRaidBattleManager::EveryoneInRound(int number)
{
    RaidMember::SetOnlineRaidPlayerRound(number);
    return Until([number] {
        return RaidMember::Everyone([number](const RaidMember& member) { return member.Round() == number; });
    });
}

// From the second round on each member gets here by itself, and the master's call brings along
// those who have not. Whichever comes second is turned down in OnStartRound.
void OnlineRaidBattleManager::StartRound(int next)
{
    OnStartRound(next);
    if (IsMaster())
        startRoundCall.Send(*this, next);
}

void OnlineRaidBattleManager::OnStartRound(int next)
{
    // Round 3 is due only if 2 is both begun and cleared. A repeated call for 3 finds round at 3
    // and is dropped, and so is one that comes while wave 2 is still running.
    const bool isDue = next == round + 1 && wavesCleared == round && !HasClearedAllWaves();
    if (multiGameState != MultiGameState::GameStart || isEndOnlineRaid || !isDue)
        return;
    const OnlineRaidWaveInfo& wave = waves[round++];
    // Now and not later: a member that lags behind may be sent monsters and hits before its routine is there.
    monsterTotalCount = 0;
    maxMonsterHp = currMonsterHp = wave.monHp * wave.monsterCount;
    waveRoutine.Restart(WaveRoutine(wave));
}

Routine OnlineRaidBattleManager::WaveRoutine(OnlineRaidWaveInfo wave)
{
    using enum OnlineRaidPlayerState;

    // After a wave no member leaves Playing before all are in the next round, since one that still
    // waits at the end of the last wave needs to see everyone at Playing at once.
    co_await EveryoneInRound(round);
    ShowMapOf(wave);
    Hud<BossBar>().SetBossGaugeUpdate(1);
    Hud<RaidPanel>().OnlineRaidWaveNumber(round);
    if (round == RoundOfLastMusic) {
        AudioManager::Instance()->StopAll();
        AudioManager::Instance()->PlayBGM(std::string(LastMusic));
    }
    co_await EveryoneAt(Wave_MapLoad);

    if (wave.isStartPosition)
        co_await LineUp(round, Wave_PlayerSpawn);
    co_await Seconds(SecondsBeforeWave);

    UIManager::Instance()->ShowToast(Tr(wave.desc));
    co_await SpawnMonsters(wave);
    co_await Until([] { return Service<RoomObjects>().GetRoomObjCount() == 0; });
    // round counts from 1, so as an index it already names the next wave.
    if (round < std::ssize(waves))
        MapBinding::Prepare(ObjectOf(*waves[round].onlineRaidMapInfo));
    co_await Seconds(SecondsAfterWave);
    // Set before Playing is reported, as the master's call for the next round can arrive during
    // that wait and is dropped unless this wave counts as cleared.
    wavesCleared = round;
    co_await EveryoneAt(Playing);

    // StartRound restarts the group that runs this routine, so nothing may follow it.
    if (HasClearedAllWaves())
        SetGameState(MultiGameState::GameFinish);
    else
        StartRound(round + 1);
}

/// All members count the monsters as they come, so whoever becomes the master meanwhile makes the rest. A master who
/// loses the role counts some that the service turns down, and makes too few should he get it back. So the others also
/// stop counting when the master reports the end of the wave.
Task<> OnlineRaidBattleManager::SpawnMonsters(OnlineRaidWaveInfo wave)
{
    const OnlineRaidMapInfo& places = *wave.onlineRaidMapInfo;
    const Box area = (wave.isDefense ? places.defMonsterSpawnPoint : places.monsterSpawnPoint)->Bounds();
    while (monsterTotalCount < wave.monsterCount && !HasMasterEndedWave()) {
        if (IsMaster()) {
            const std::string& kind = wave.monList[EngineRandom().Range(0, static_cast<int>(wave.monList.size()))];
            RoomClient::Main().InstantiateRoomObject(kind, EngineRandom().PointIn(area));
        }
        co_await Seconds(SecondsBetweenMonsters);
    }
}

void OnlineRaidBattleManager::DamageTotalMonsterHp(double damage)
{
    // A wave without monsters has a total of 0, by which the bar's share cannot be divided. With
    // 20 monsters of 500 the total is 10000, and a first hit of 2500 leaves the bar at 0.75.
    if (maxMonsterHp <= 0)
        return;
    currMonsterHp = std::max(0.0, currMonsterHp - damage);
    Hud<BossBar>().SetBossGaugeUpdate(currMonsterHp / maxMonsterHp);
}

void OnlineRaidBattleManager::ReductionTime(int viewId)
{
    if (const OnlineRaidWaveInfo* wave = CurWaveInfo())
        reductionCall.Send(*this, viewId, wave->reduction);
}

void OnlineRaidBattleManager::OnReductionTime(int viewId, float seconds)
{
    const OnlineRaidWaveInfo* wave = CurWaveInfo();
    // Time is taken once for each viewId, and no more than the wave's own figure: 10 seconds sent
    // against a reduction of 5 take 5. The id is entered last, so a call that fails the other
    // checks does not use it up.
    if (wave && seconds > 0 && gotThrough.insert(viewId).second)
        Hud<BossBar>().MinusAdventTimer(std::min(seconds, wave->reduction));
}

void OnlineRaidBattleManager::ShowMapOf(const OnlineRaidWaveInfo& wave) const
{
    // Compares addresses, so the loop needs references and the wave's pointer must lead into this
    // same list.
    for (const OnlineRaidMapInfo& stretch : map->onlineRaidMapInfos)
        ObjectOf(stretch).SetActive(&stretch == wave.onlineRaidMapInfo);
}

/// The master places the avatars for everybody. If it is gone before it has done so, each member does it alone.
Task<> OnlineRaidBattleManager::LineUp(int forRound, OnlineRaidPlayerState step)
{
    if (IsMaster())
        wavePlayerSpawnCall.Send(*this, forRound);
    const Until everyone = EveryoneAt(step);
    // Polled frame by frame instead of awaited, so that the wait can be given up after 20 seconds.
    for (float waited = 0; waited < MostSecondsToLineUp && !everyone.await_ready(); waited += Time().Delta())
        co_await NextFrame();
    if (!arePlayersPlaced)
        OnWavePlayerSpawn(forRound);
    arePlayersPlaced = false;
}

void OnlineRaidBattleManager::OnWavePlayerSpawn(int forRound)
{
    if (!map || forRound < 1 || forRound > std::ssize(waves))
        return;
    std::vector<NetworkPlayer*> avatars = NetworkPlayer::All();
    // All members sort alike and so give each avatar the same point, whoever does the placing.
    // Avatars beyond the last point stay where they are.
    std::ranges::sort(avatars, {}, &NetworkPlayer::ActorNumber);
    const std::vector<View<>>& points = waves[forRound - 1].onlineRaidMapInfo->playerPointGroup;
    for (size_t place = 0; place < std::min(avatars.size(), points.size()); ++place)
        avatars[place]->PlaceAt(points[place]->WorldPosition());
    arePlayersPlaced = true;
}

} // namespace game
