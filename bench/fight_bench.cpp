#include "bench/heap.h"
#include "bench/session.h"
#include "game/battle/fighter.h"
#include "game/battle/stage_arena.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"

using namespace game;

namespace {

/// So that every run covers the same half minute of the fight.
constexpr int MeasuredFrames = 1800;
constexpr int HuntSeconds = 40;
constexpr int SkillCount = 20;
constexpr int LongestSkillSeconds = 4;
constexpr int StagesOfPlace = 10;
constexpr int ChangeSeconds = 4;

void FightPicture(benchmark::State& state)
{
    Session session;
    for (auto _ : state)
        session.Picture();
}
BENCHMARK(FightPicture)->Iterations(MeasuredFrames)->Unit(benchmark::kMillisecond);

/// All but the margins of the fight is hidden.
void PictureBehindThePage(benchmark::State& state)
{
    Session session;
    session.Do("tap Store");
    session.Do("run 1");
    for (auto _ : state)
        session.Picture();
}
BENCHMARK(PictureBehindThePage)->Iterations(MeasuredFrames)->Unit(benchmark::kMillisecond);

void HourWithoutPictures(benchmark::State& state)
{
    Session session;
    for (auto _ : state)
        session.RunSeconds(3600);
}
BENCHMARK(HourWithoutPictures)->Iterations(1)->Unit(benchmark::kSecond);

/// At the pace of play, from the moment that he is seen.
void Hunt(benchmark::State& state)
{
    Session session;
    for (auto _ : state)
        session.ReportWorstFrame(state, HuntSeconds, [] {});
}
BENCHMARK(Hunt)->Apply(WorstFrame);

/// Leaves the hero with this skill alone, or with none.
void Equip(std::string_view code)
{
    OwnedList<GameData::Skill>& skills = DataManager::Instance()->skillList;
    for (GameData::Skill& skill : skills) {
        skill.own = true;
        skill.slot1 = skill.code == code ? 1 : 0;
    }
    Fighter::Local()->skillBook.Bind(skills, TableManager::Instance()->skillInfoData, 0);
}

/// In the middle of a hunt in which no skill has been seen yet.
void FirstCast(benchmark::State& state)
{
    Session session;
    Equip("");
    for (int frame = 0; frame < 2 * Session::FramesPerSecond; ++frame)
        session.Picture();

    const std::string code = TableManager::Instance()->skillInfoData.Rows().at(state.range()).code;
    Fighter::Local()->onCast.Listen(*Fighter::Local(), [&](const auto& skill) { state.SetLabel(skill.code); });
    for (auto _ : state)
        session.ReportWorstFrame(state, LongestSkillSeconds, [&] { Equip(code); });
}
BENCHMARK(FirstCast)->DenseRange(0, SkillCount - 1)->Apply(WorstFrame);

/// Until the hunt goes on among the monsters of another place.
void ChangeOfPlace(benchmark::State& state)
{
    Session session;
    for (auto _ : state)
        session.ReportWorstFrame(state, ChangeSeconds,
                                 [&] { StageArena::Current()->RefreshNextStageInfoApply(state.range()); });
}
BENCHMARK(ChangeOfPlace)->ArgName("stage")->DenseRange(5, 185, 3 * StagesOfPlace)->Apply(WorstFrame);

/// Half an hour, each minute in another place, of which the last seconds are drawn. The heap includes the services
/// and the picture.
void MemoryOverStages(benchmark::State& state)
{
    constexpr int Minutes = 30;
    constexpr int DrawnSeconds = 4;
    constexpr int MinutesOfReport = 5;
    Session session;
    for (auto _ : state) {
        for (int minute = 1; minute <= Minutes; ++minute) {
            StageArena::Current()->RefreshNextStageInfoApply(minute * StagesOfPlace);
            session.RunSeconds(60 - DrawnSeconds);
            for (int frame = 0; frame < DrawnSeconds * Session::FramesPerSecond; ++frame)
                session.Picture();
            if (minute % MinutesOfReport == 0)
                state.counters[fmt::format("MB_at_{:02}", minute)] = HeapMegabytes();
        }
    }
}
BENCHMARK(MemoryOverStages)->Iterations(1)->Unit(benchmark::kSecond);

/// Without pictures, whose caches have their own limits. The heap includes the services.
void MemoryOverEightHours(benchmark::State& state)
{
    constexpr int Hours = 8;
    Session session;
    for (auto _ : state) {
        for (int hour = 1; hour <= Hours; ++hour) {
            session.RunSeconds(3600);
            state.counters[fmt::format("MB_at_{}", hour)] = HeapMegabytes();
        }
    }
}
BENCHMARK(MemoryOverEightHours)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
