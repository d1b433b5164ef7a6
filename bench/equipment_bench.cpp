/*
 * Measures the equipment screens in a running game: how they open, how their lists scroll, and how
 * long synthesis and dismantling take for a huge stock. The small open functions reach the game
 * through its singletons, so they are called only once a Session exists. Session runs the
 * measuring loop for openings and scrolling, while the batch case has its own loop and calls the
 * rules without a screen.
 */
#include "bench/session.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/equipment/batch_popup.h"
#include "game/equipment/equipment_rules.h"
#include "game/equipment/gear_popup.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/popup_openers.h"
#include "game/ui/ui_type.h"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

constexpr int Copies = 1'000'000;

void OpenPage()
{
    Hud<SideMenu>().OpenSideView(SidePage::Equip);
}

void OpenDetail()
{
    // The popup shows the first weapon, so the list must not be empty.
    OwnedList<GameData::Gear>& weapons = DataManager::Instance()->weaponList;
    ShowPopup<GearPopup>(UIType::PopupEquipInfo, weapons.Share(weapons[0]));
}

void OpenPreview()
{
    ShowEquipExpectation(EquipExpectationType::Dismantle, ItemsUpTo(*DataManager::Instance(), "w_item20"));
}

void OpenCrafting()
{
    ShowPopup(UIType::PopupCrafting);
}

/// In a game that has never shown the screen.
void EquipmentScreenOpens(benchmark::State& state, void (*open)())
{
    Session session;
    session.ReportOpening(state, open);
}
BENCHMARK_CAPTURE(EquipmentScreenOpens, page, OpenPage)->Apply(WorstFrame);
BENCHMARK_CAPTURE(EquipmentScreenOpens, detail, OpenDetail)->Apply(WorstFrame);
BENCHMARK_CAPTURE(EquipmentScreenOpens, preview, OpenPreview)->Apply(WorstFrame);
BENCHMARK_CAPTURE(EquipmentScreenOpens, crafting, OpenCrafting)->Apply(WorstFrame);

void WeaponListScrolls(benchmark::State& state)
{
    Session session;
    OpenPage();
    // Lets the page run for a second before the measuring, so that its opening does not count as
    // scrolling.
    session.RunSeconds(1);
    session.Scroll(state, Hud<SideMenu>().Owner());
}
BENCHMARK(WeaponListScrolls)->Unit(benchmark::kMillisecond);

void RecipeListScrolls(benchmark::State& state)
{
    Session session;
    OpenCrafting();
    // The order matters: the popup gets a second to run before its tab is tapped.
    for (const char* command : {"run 1", "tap EquipTab"})
        session.Do(command);
    session.Scroll(state, UIManager::Instance()->FindComponent(UIType::PopupCrafting)->Owner());
}
BENCHMARK(RecipeListScrolls)->Unit(benchmark::kMillisecond);

/// With a million copies of each weapon.
void EquipmentBatch(benchmark::State& state, EquipExpectationType type)
{
    Session session;
    DataManager& player = *DataManager::Instance();
    const Tables& tables = *TableManager::Instance();
    std::vector<std::string> codes;
    // Collected once, outside the measured loop. Synthesis takes only the last code as its limit,
    // so there must be at least one, while dismantling takes the whole list.
    std::ranges::transform(ItemsUpTo(player, "w_item20"), std::back_inserter(codes), &GameData::Gear::code);
    for (auto _ : state) {
        // The batch uses up copies, so the counts are set again in each iteration. Otherwise the
        // later ones would find less to do than the first.
        for (GameData::Gear& weapon : player.weaponList)
            weapon.count = Copies;
        benchmark::DoNotOptimize(type == EquipExpectationType::Synthesis ? SynthesizeUpTo(player, tables, codes.back())
                                                                         : DismantleAll(player, tables, codes));
    }
}
BENCHMARK_CAPTURE(EquipmentBatch, synthesis, EquipExpectationType::Synthesis)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(EquipmentBatch, dismantling, EquipExpectationType::Dismantle)->Unit(benchmark::kMicrosecond);

} // namespace
