/*
 * Runs the workshop, from its tabs to the making of an item. The popup decides which tabs may
 * open, each adapter fills a list with the recipes of one type, and a row turns a press into a
 * craft. A successful craft publishes List::Crafting, which makes the shown lists load their
 * recipes again. The save goes out at once but is awaited last, so the screen is updated without
 * waiting for the server.
 */
#include "engine/scene/template.h"
#include "engine/widget/list_view.h"
#include "game/account/links.h"
#include "game/core/audio_manager.h"
#include "game/core/claim_guard.h"
#include "game/core/dates.h"
#include "game/core/rand_util.h"
#include "game/data/data_manager.h"
#include "game/data/materials.h"
#include "game/data/quest_manager.h"
#include "game/data/record_channels.h"
#include "game/data/tables/table_manager.h"
#include "game/equipment/crafting_rules.h"
#include "game/equipment/gear_popup.h"
#include "game/equipment/recipe_row.h"
#include "game/hud/growth_popup.h"
#include "game/server/list_rules.h"
#include "game/server/pending_saves.h"
#include "game/ui/gated_tabs.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/stage_gate.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

using TableData::ManufactureInfo;

// The values are tab positions, so their order must match the names passed to tabs->Order, or
// Admits would test the wrong tab.
enum Tab { AwakenCoinTab, RingTab, EquipTab, CapsuleTab };

constexpr int RingRecipeCount = 6;
/// The server notes who has made one.
constexpr std::string_view BestRing = "r_item6";

/// Tells the player who is turned away.
bool MayCraft(const ManufactureInfo& recipe)
{
    // Tested before the type, so it holds for every kind of recipe.
    if (MakesSpareCopy(*DataManager::Instance(), recipe)) {
        UIManager::Instance()->ShowToast(Tr("하나만 있으면 충분합니다."));
        return false;
    }
    if (recipe.type == CraftingType::AwakenCoin)
        return !GameUtil::IsMenuLock(MenuLock::CRAFTING1, true);
    if (recipe.type != CraftingType::RingEquip)
        return true;
    if (GameUtil::IsMenuLock(MenuLock::CRAFTING_RING, true))
        return false;
    // A ring needs a free slot as well as an open menu. Without one the player is told that the
    // limit of rings is reached.
    if (FreeRingSlot(*DataManager::Instance()))
        return true;
    UIManager::Instance()->ShowToast(Tr("제조 가능한 링 갯수를 초과하였습니다."));
    return false;
}

// Must be called after Craft, since it reads what was made and the current number of awakening
// coins. Rings other than BestRing give an empty text.
std::string LogOf(const ManufactureInfo& recipe, const Crafted& crafted)
{
    if (crafted.ring)
        return crafted.ring->code == BestRing ? crafted.ring->code : "";
    if (recipe.type == CraftingType::AwakenCoin)
        return fmt::format("awaken_{}", DataManager::Instance()->goods.awakenCoin);
    return Tr("{0} 를 제작하였습니다.", recipe.goodsType).ToString();
}

/// A recipe for awakening stones, a ring or equipment.
class CraftingItem : public RecipeRow {
public:
    // Runs again at each refresh of the list, which dropped materials can trigger often. The ring
    // pictures are therefore restarted only for another recipe or when they have stopped;
    // otherwise the turning would jump back each time.
    void SetItemData(const ManufactureInfo& shown) override
    {
        RecipeRow::SetItemData(shown);
        if (shown.type == CraftingType::Equip)
            result->Show("equip", shown.goodsType);
        else if (shown.type == CraftingType::AwakenCoin)
            result->Show(GameUtil::RewardLine("awaken_coin", "", shown.goodsCount));
        else if (std::exchange(ringRecipe, shown.index) != shown.index || !ringTurns.IsRunning())
            ShowRings(std::clamp(shown.index, 1, RingRecipeCount));
    }

private:
    // Items are numbered from 1 and the animation's start from 0, so recipe 3 shows r_item3 and
    // starts at 2. The caller keeps the number within 1 to RingRecipeCount.
    void ShowRings(int number)
    {
        result->Show("equip", fmt::format("r_item{}", number));
        View<Image> picture;
        ViewBinder(result.Owner()).Bind("picture", picture);
        ringTurns.Restart(GameUtil::SetFinalRingStartAnimation(*picture, number - 1));
    }

    // Takes the recipe by value, because the row can be given another one while the routine waits.
    Routine Crafting(ManufactureInfo pressed) override
    {
        // Held until the routine ends, and so through the wait for the save. A press that gets no
        // guard stops at the next test, before MayCraft can show a message.
        const ClaimGuard guard = ClaimGuard::Take();
        if (!guard || !MayCraft(pressed))
            co_return;
        // The guide only asks the player to try.
        if (pressed.type == CraftingType::RingEquip)
            QuestManager::AddGuideProgressPoint(GuideType::GUIDE_CRAFTING_RING, 1);

        DataManager& player = *DataManager::Instance();
        // No value means that nothing was made, and the row then explains the refusal for the
        // pressed recipe.
        const std::optional<Crafted> crafted =
            Craft(player, *TableManager::Instance(), pressed, RandUtil::Shared(), GameUtil::GetUUID());
        if (!crafted)
            co_return Refuse(pressed);

        Change change = Change::Of(crafted->receipt);
        change.money = true;
        change.log = LogOf(pressed, *crafted);
        // The callback runs later and so keeps its own copy of the recipe. It shows no toast for a
        // ring, which is announced through Receive::Ring instead.
        const Saving saving = PendingSaves::Instance()->Send(change, [pressed](const DBData::BaseData&) {
            if (pressed.type != CraftingType::RingEquip)
                UIManager::Instance()->ShowToast(Tr("{0}이 완료되었습니다.", Tr(pressed.title)), Sfx::Get);
        });

        PlaySound(Sfx::Open);
        RedDotNotificationManager::Instance()->Refresh(crafted->receipt);
        // The shown lists load their recipes again, so the rows reflect what the craft has used
        // up.
        Publish(List::Crafting);
        if (crafted->ring)
            Publish(Receive::Ring, player.ringList.Share(*crafted->ring));
        // Waiting comes last, so the sound, the red dots and the lists do not hang on the server,
        // while the guard is still held.
        co_await saving;
    }

    int ringRecipe = 0;
    RoutineGroup ringTurns{this, Step::Slow, EndsOn::Deactivation};
};

/// The recipes of one type, on the `ListView` beside it.
class CraftingAdapter : public Component {
public:
    std::string type;
    FIELDS(type)

private:
    void OnCreated() override
    {
        view = Owner().Get<ListView>();
        // Starts with no rows, because recipes is empty until the first Refresh and the callback
        // indexes it directly.
        view->Show<RecipeRow>(0, [this](RecipeRow& row, int index) { row.SetItemData(*recipes[index]); });
        view->onDragBegin.Listen(*this, [] { Publish(ToolTipBind::Hide); });
        SubscribeWhileShown(*this, List::Crafting, [this] { Refresh(); });
        // The fight behind the popup goes on dropping materials.
        SubscribeWhileShown(*this, UI::TopGoodsRefresh, [this] { Refresh(); });
    }

    // Changes are followed only while the list is shown, so it catches up here on those it missed.
    void OnActivated() override { Refresh(); }

    void Refresh()
    {
        // Replaced before the count is set, since rows filled for the new count look up their
        // recipe here.
        recipes = TableManager::Instance()->manufactureInfoData.GetCoinCraftTypeInfos(type);
        view->SetCount(recipes.size());
    }

    View<ListView> view;
    std::vector<const ManufactureInfo*> recipes;
};

/// The workshop. Its last tab shows the shop's layout `CapsulePage`.
class UIPopup_Crafting : public UIPop {
public:
    VIEWS(tabs, craftRingInfo, help, close)

private:
    void OnCreated() override
    {
        tabs->Order({"AwakenCoinTab", "RingTab", "EquipTab", "CapsuleTab"});
        tabs->admits = Admits;
        // A tooltip or the ring information belongs to the tab being left, so both are put away on
        // each change.
        tabs->onChanged.Listen(*this, [this](int) {
            Publish(ToolTipBind::Hide);
            craftRingInfo.SetActive(false);
        });
        help->onClick.Listen(*this, OpenOfficialCommunity);
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    // Begin is paired with End in OnDeactivated, so the gear work spans the time that the popup is
    // active. Keep the two in step.
    void OnActivated() override
    {
        UIPop::OnActivated();
        BeginVisit();
        Service<GearWork>().Begin();
    }

    void OnDeactivated() override
    {
        UIPop::OnDeactivated();
        Service<GearWork>().End();
    }

    // Decides by position whether a tab may open; the awakening tab falls to the default and is
    // admitted. The lock is asked before the stage, so a shut tab does not also show the stage
    // message.
    static bool Admits(int tab)
    {
        const TableData::CommonData& common = TableManager::Instance()->commonData;
        switch (tab) {
        case RingTab:
            return !GameUtil::IsMenuLock(MenuLock::CRAFTING_RING, true) &&
                   StageGate{common.GetRingUnlockStage()}.Admit();
        case EquipTab: return !GameUtil::IsMenuLock(MenuLock::CRAFTING_EQUIP2, true);
        case CapsuleTab:
            // Asks without the lock's own message, because a shut capsule tab is announced below
            // as an update to come.
            if (!GameUtil::IsMenuLock(MenuLock::CRAFTING_CAPSULE, false))
                return StageGate{common.GetCapsuleUnlockStage()}.Admit();
            UIManager::Instance()->ShowToast(Tr("업데이트 예정입니다"));
            return false;
        default: return true;
        }
    }

    View<GatedTabs> tabs;
    View<> craftRingInfo;
    View<Button> help;
    View<Button> close;
};

} // namespace

COMPONENT(CraftingItem);
COMPONENT(CraftingAdapter);
COMPONENT(UIPopup_Crafting);

} // namespace game
