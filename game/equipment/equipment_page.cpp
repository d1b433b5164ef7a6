/*
 * Lists the player's gear by kind and opens the detail popup of the item that is clicked. The page
 * decides which tabs may open and runs GearWork while it is active. In a tab the adapter fills its
 * ListView with cells from the player's own list. A click finds the item by the code stored as the
 * cell's name, selects it, shows the popup and publishes the list's event, which the adapter
 * answers by setting the count again.
 */
#include "engine/scene/template.h"
#include "engine/widget/list_view.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/equipment/gear_popup.h"
#include "game/server/list_rules.h"
#include "game/ui/gated_tabs.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/stage_gate.h"

namespace game {
namespace {

using GameData::Gear;

// These are positions in the order given to tabs->Order and must follow it.
constexpr int OroraTab = 3;
constexpr int RingTab = 4;

/// One cell of a list. It bears the code of the item that it shows as its name.
class EquipItem : public Component {
public:
    void SetItemData(const Gear& gear)
    {
        Owner().name = gear.code;
        Owner().Get<ItemCard>()->Show(gear);
    }

private:
    void OnCreated() override
    {
        Owner().Get<Button>()->onClick.Listen(*this, [this] { Choose(Owner().name); });
    }

    static void Choose(std::string code)
    {
        DataManager& player = *DataManager::Instance();
        const Gear* chosen = FindGear(player, code);
        // Items not yet obtained are listed too, but a click on one only plays the error sound.
        if (!chosen || !chosen->use)
            return PlaySound(Sfx::Error);

        PlaySound(Sfx::Click);
        OwnedList<Gear>& list = player.*GearKind::Of(code)->list;
        // The whole list is walked so that the old selection is cleared in the same pass.
        for (Gear& gear : list)
            gear.selected = &gear == chosen;
        // The popup gets a share of the record in the list, not a copy, so changes show on both
        // sides.
        ShowPopup<GearPopup>(GearScreens::Of(code).popup, list.Share(*chosen));
        Publish(GearScreens::Of(code).list);
    }
};

/// All weapons, armor, hats or orora, obtained or not, on the `ListView` beside it.
class GearAdapter : public Component {
public:
    std::string kind; ///< A `GearKind::mark`.
    FIELDS(kind)

private:
    void OnCreated() override
    {
        view = Owner().Get<ListView>();
        if (GearKind::Of(kind)->upload != Upload::Orora)
            view->templateOf = [this](int index) {
                const int lastLine = (std::ssize(Records()) - 1) / view->columns;
                return index / view->columns == lastLine ? LayoutOr("Last" + view->row, view->row) : view->row;
            };
        // The view starts empty; its count is set on activation and whenever the list's event
        // arrives.
        view->Show<EquipItem>(0, [this](EquipItem& cell, int index) {
            if (index < std::ssize(Records()))
                cell.SetItemData(Records()[index]);
        });
        SubscribeWhileShown(*this, GearScreens::Of(kind).list, [this] { view->SetCount(Records().size()); });
    }

    void OnActivated() override
    {
        NoteSeen();
        view->SetCount(Records().size());
    }

    void OnDeactivated() override
    {
        // Noted again on leaving, for dots that were raised while the list was open.
        NoteSeen();
        for (Gear& gear : Records())
            gear.selected = false;
    }

    void NoteSeen() const { RedDotNotificationManager::Instance()->OffNotification(GearScreens::Of(kind).redDot); }
    OwnedList<Gear>& Records() const { return DataManager::Instance()->*GearKind::Of(kind)->list; }

    View<ListView> view;
};

/// The side page with a tab for each kind of gear, and one for the rings.
class UIElement_Equip : public UIBase {
public:
    VIEWS(tabs)

private:
    void OnCreated() override
    {
        tabs->Order({"WeaponTab", "ArmorTab", "HatTab", "OroraTab", "RingTab"});
        tabs->refusesSilently = true;
        tabs->admits = Admits;
        tabs->onChanged.Listen(*this, [](int) { CloseDetailPopups(); });
    }

    void OnActivated() override { Service<GearWork>().Begin(); }
    void OnDeactivated() override { Service<GearWork>().End(); }

    static bool Admits(int tab)
    {
        const DataManager& player = *DataManager::Instance();
        // A locked menu is answered before the stage gate, so a player sees one reason at a time.
        if ((tab == RingTab && player.IsMenuLock(MenuLock::RING_LOCK)) ||
            (tab == OroraTab && player.IsMenuLock(MenuLock::ORORA_UPGRADE))) {
            UIManager::Instance()->ShowToast(Tr("업데이트 예정입니다"));
            return false;
        }
        return tab != RingTab || StageGate{TableManager::Instance()->commonData.GetRingUnlockStage()}.Admit();
    }

    View<GatedTabs> tabs;
};

} // namespace

COMPONENT(EquipItem);
COMPONENT(GearAdapter);
COMPONENT(UIElement_Equip);

} // namespace game
