/*
 * Measures the screens for costumes, artifacts, rings and ororas: how they open, how their lists
 * scroll, and what opening artifact bundles costs in the rules and in pictures. Each case starts
 * its own Session, and the screen cases then fill the ring box before they open anything. A case
 * with a tab opens the screen first and then taps the tab.
 */
#include "bench/session.h"
#include "game/core/constants.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/equipment/gear_popup.h"
#include "game/gear/artifact_popups.h"
#include "game/gear/artifact_rules.h"
#include "game/gear/ring_popup.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/popup_openers.h"
#include "game/ui/ui_type.h"

using namespace game;

namespace {

constexpr int Bundles = IntDefine::GachaCountMaxAdvanced;
constexpr int RevealFrames = 90;

// Overwrites the rings that are in the list and leaves their number as it is. They share one code,
// but the uuids count up from "1", so that no two rings are the same.
void FillRingBox()
{
    for (int number = 0; GameData::Ring & ring : DataManager::Instance()->ringList)
        ring = {.uuid = std::to_string(++number), .code = "r_item6", .subOptions = {4, {"criDmg", 3}}};
}

void OpenWardrobe()
{
    ShowPopup(UIType::PopupCostume);
}

void OpenOpenings()
{
    ShowPopup(UIType::PopupOpening);
}

void OpenEquipment()
{
    Hud<SideMenu>().OpenSideView(SidePage::Equip);
}

void OpenRing()
{
    // Shows the first ring of the list, which GearScreenOpens has just had filled.
    ShowRingInfo(DataManager::Instance()->ringList[0]);
}

void OpenOrora()
{
    OwnedList<GameData::Gear>& ororas = DataManager::Instance()->ororaList;
    ShowPopup<GearPopup>(UIType::PopupOroraInfo, ororas.Share(ororas[0]));
}

void OpenBundles()
{
    OpenArtifactGacha(Bundles);
}

/// In a game that has never shown the screen. With a tab, from the tap on that.
void GearScreenOpens(benchmark::State& state, void (*open)(), std::string tab = "")
{
    Session session;
    FillRingBox();
    // With no tab the opening itself is measured. Otherwise the screen opens before the measuring,
    // and only the tap and what follows it count.
    if (tab.empty())
        return session.ReportOpening(state, open);
    open();
    session.ReportOpening(state, [&] { session.Do("tap " + tab); });
}

// The arguments are passed on in a plain call, so the default for `tab` holds where none is given.
#define OPENS(name, ...) BENCHMARK_CAPTURE(GearScreenOpens, name, __VA_ARGS__)->Apply(WorstFrame)
OPENS(wardrobe, OpenWardrobe);
OPENS(artifacts, OpenOpenings, "Tabs/Artifacts");
OPENS(rings, OpenEquipment, "RingTab");
OPENS(ring, OpenRing);
OPENS(orora, OpenOrora);
OPENS(bundles, OpenBundles);

/// Without a popup, the list is that of the side page.
void GearListScrolls(benchmark::State& state, void (*open)(), std::string tab, std::optional<UIType> popup)
{
    Session session;
    FillRingBox();
    open();
    session.RunSeconds(1);
    session.Do("tap " + tab);
    // The popup can be found only after open() has shown it, so its owner is looked up here and
    // not passed in.
    session.Scroll(state, popup ? UIManager::Instance()->FindComponent(*popup)->Owner() : Hud<SideMenu>().Owner());
}

#define SCROLLS(name, ...) BENCHMARK_CAPTURE(GearListScrolls, name, __VA_ARGS__)->Unit(benchmark::kMillisecond)
SCROLLS(wardrobe, OpenWardrobe, "HatTab", UIType::PopupCostume);
SCROLLS(artifacts, OpenOpenings, "Tabs/Artifacts", UIType::PopupOpening);
SCROLLS(rings, OpenEquipment, "RingTab", std::nullopt);

void NinetyBundlesAreOpened(benchmark::State& state)
{
    Session session;
    DataManager& player = *DataManager::Instance();
    for (auto _ : state) {
        // Fills the purse again, because opening the bundles spends the coins and the next
        // iteration needs as many.
        player.goods.artifactCoin = Bundles;
        benchmark::DoNotOptimize(
            Artifacts::OpenBundles(player, *TableManager::Instance(), Bundles, RandUtil::Shared()));
    }
}
BENCHMARK(NinetyBundlesAreOpened)->Unit(benchmark::kMicrosecond);

void NinetyPiecesAreRevealed(benchmark::State& state)
{
    Session session;
    OpenBundles();
    for (auto _ : state)
        session.Picture();
}
// The popup opens before the loop and the iterations are fixed, so each run measures the same
// first 90 pictures of the reveal.
BENCHMARK(NinetyPiecesAreRevealed)->Iterations(RevealFrames)->Unit(benchmark::kMillisecond);

} // namespace
