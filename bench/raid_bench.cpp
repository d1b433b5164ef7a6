/*
 * Measures the pictures of one member in a raid of four while the largest wave is out. The wave
 * table is changed as the raid gathers, then the chosen member gets ready and the game runs until
 * the whole wave has appeared. Some pictures are drawn unmeasured before the counters are read,
 * and the traffic and incomplete frames are reported as differences over the measured loop.
 */
#include "bench/session.h"
#include "game/battle/room_objects.h"
#include "game/data/tables/table_manager.h"
#include "tests/support/raid_party.h"

using namespace game;

namespace {

constexpr int MeasuredSeconds = 20;

/// Level 1 begins with as many monsters as the largest wave has. They neither fall nor march off.
void BeginWithTheLargestWave()
{
    Tables& tables = *TableManager::Instance();
    // The change is made in a copy of the rows and handed back at the end. `wave` refers into that
    // copy, so it must not be used after the move. With waves of 10, 25 and 40 monsters, the first
    // wave of raid 1 would get 40.
    std::vector rows = tables.multiRaidWaveInfoData.Rows();
    const int first = tables.multiRaidInfoData.Find(1)->waveList.front();
    TableData::MultiRaidWaveInfo& wave = *std::ranges::find(rows, first, &TableData::MultiRaidWaveInfo::index);
    wave.monCount = std::ranges::max(rows, {}, &TableData::MultiRaidWaveInfo::monCount).monCount;
    wave.monHp = 1e30f;
    tables.multiRaidWaveInfoData.SetCollection(std::move(rows));
}

bool IsWholeWaveOut()
{
    const OnlineRaidWaveInfo* wave = OnlineRaidBattleManager::Instance()->CurWaveInfo();
    // False as long as there is no current wave, so it can be asked from the start.
    return wave && Service<RoomObjects>().GetRoomObjCount() == wave->monsterCount;
}

/// A picture of the master, who sends the most. Its time includes the other three members' frames and the service.
void RaidOfFourInTheLargestWave(benchmark::State& state)
{
    Session session;
    if (!GatherRaid(session, std::array<std::string, 4>{"", "Bo", "Cy", "Dee"}, BeginWithTheLargestWave))
        return state.SkipWithError("the raid did not gather");
    session.TakeUp("");
    session.Game();
    MultiManager::Instance()->SetReady();
    if (!session.RunUntil(IsWholeWaveOut, 60))
        return state.SkipWithError("the wave did not come");
    // Lets the first pictures pass, so that what they load does not count.
    for (int frame = 0; frame < Session::FramesBeforeOpening; ++frame)
        session.Picture();

    const Pictures& pictures = session.Game().Get<Pictures>();
    const int64_t incompleteBefore = pictures.incompleteFrames;
    const RoomTraffic before = RoomClient::Main().Traffic();
    for (auto _ : state)
        session.Picture();
    const RoomTraffic after = RoomClient::Main().Traffic();
    state.counters["incomplete"] = static_cast<double>(pictures.incompleteFrames - incompleteBefore);
    state.counters["MB_of_sprites"] = pictures.BytesHeld() / 1e6;
    // Dividing by the seconds is right only because the iterations are fixed at that many seconds
    // of frames, one picture each.
    state.counters["sent_bytes_a_second"] = static_cast<double>(after.sentBytes - before.sentBytes) / MeasuredSeconds;
    state.counters["received_bytes_a_second"] =
        static_cast<double>(after.receivedBytes - before.receivedBytes) / MeasuredSeconds;
}
BENCHMARK(RaidOfFourInTheLargestWave)
    ->Iterations(MeasuredSeconds* Session::FramesPerSecond)
    ->Unit(benchmark::kMillisecond);

} // namespace
