/*
 * Lets the player call the pet and then open and raise its skills. UIElement_Pet shows a cover or
 * the list, depending on the account, and each PetSkillItem shows either the materials for opening
 * its skill or the level and price of the next raise. Both purchases are made by the functions of
 * skill_rules on the player held by DataManager. An opening awaits its save, while a raise only
 * queues it so that the button can be held. The page renews itself when the pet skills or the
 * goods are announced as changed.
 */
#include "engine/draw/particles.h"
#include "engine/widget/list_view.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/claim_guard.h"
#include "game/core/event_bus.h"
#include "game/core/plain_text.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/growth/buying.h"
#include "game/growth/skill_rules.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/ui/item_card.h"
#include "game/ui/ui_base.h"

namespace game {
namespace {

using TableData::PetSkillInfo;

constexpr double SpawnRestSeconds = 1;
constexpr Color EarnedPip = Color::Rgb(0xffc24b);
constexpr Color OpenPip = Color::Rgb(0x2f3b66);

// Reads the account at each call. Spawn waits on this function, so a remembered answer would never
// let it go on.
bool IsPetOpen()
{
    return GameUtil::IsTrue(DataManager::Instance()->account.petOpen);
}

// One cell with two faces, of which exactly one is shown: openRoot before the skill is opened,
// skillRoot after it.
class PetSkillItem : public Component {
public:
    void SetItemData(const PetSkillInfo& row)
    {
        info = &row;
        const GameData::PetSkill* skill = Record();
        const bool isOpened = skill && skill->use;
        skillImg->SetSprite({"PetSkillAtlas", row.name});
        openRoot.SetActive(!isOpened);
        skillRoot.SetActive(isOpened);
        // ShowLevel gets a reference, which is sound because isOpened already implies a record.
        isOpened ? ShowLevel(*skill) : ShowOpening();
    }

    VIEWS(skillImg, cheer, titleTxt, contentTxt, openRoot, material, openingUseBtn, skillRoot, pip, levelBtn)

private:
    void OnCreated() override
    {
        openingUseBtn->OnBusyClick(*this, ButtonRestSeconds, [this] { Start(Open()); });
        levelBtn->OnHold(HoldFromPress, MenuLock::STATS_UPGRADE, [this] { return Raise(); });
    }

    // Looked up anew at each use instead of being kept. It is null for a skill without a record;
    // Raise can do without a check because its button stands in skillRoot, which is shown only for
    // a record in use.
    GameData::PetSkill* Record() const { return DataManager::Instance()->petSkillList.Find(info->code); }

    void ShowOpening()
    {
        const Materials materials = PetSkillMaterials(*info);
        titleTxt->SetText(Tr(info->name));
        contentTxt->SetText(Tr(info->content));
        ShowMaterials(material, materials, SlotToolTip::Direction::Right);
        openingUseBtn->SetLook(materials.AreHeld(*DataManager::Instance()) ? "buyButton" : "greyButton");
    }

    void ShowLevel(const GameData::PetSkill& skill)
    {
        const Tables& tables = *TableManager::Instance();
        // Two questions to the same table: this row gives the effect at the present level, while
        // the price is null when no further level can be bought, even if the row exists.
        const TableData::PetInfo* now = tables.petInfoData.Find(skill.code, skill.level);
        const TableData::PetInfo* price = PetSkillPrice(tables, skill);
        // At level 3 this reads "Lv. 3" while a price is left, and "Lv. MAX" without one.
        titleTxt->SetText(Tr(info->name) + Raw(" Lv. " + (price ? std::to_string(skill.level) : "MAX")));
        contentTxt->SetText(Tr(info->desc, now ? now->value : 0));
        // Places count from 0, so level 3 lights places 0 to 2. A level beyond the number of pips
        // lights them all.
        for (int place = 0; place < std::ssize(pip); ++place)
            pip[place]->shade.tint = place < skill.level ? EarnedPip : OpenPip;
        if (price)
            levelBtn->Show(price->costType, Raw(GameUtil::GetCommaFormat(price->cost)),
                           CanPay(*DataManager::Instance(), *price));
        else
            levelBtn->Show(Raw("MAX"), false);
    }

    // Spends the materials and opens the skill in memory before the save is sent. The guard lasts
    // to the end of the coroutine, so it also covers the wait for the server.
    Routine Open()
    {
        const ClaimGuard guard = ClaimGuard::Take();
        if (!guard)
            co_return;
        const Attempt<GoodsReceipt> opened = OpenPetSkill(*DataManager::Instance(), *info);
        if (!opened)
            co_return TellRefusal(opened.refusal);

        PlaySound(Sfx::Open);
        cheer->Play();
        // The tooltip may belong to a material slot, and those slots give way to the level once
        // the skill is opened.
        Publish(ToolTipBind::Hide);
        RefreshOpeningDots();
        co_await NetworkManager::API().SaveItemProc({.lists = opened.result.lists, .money = true},
                                                    {.isShowingIndicator = true});
    }

    Attempt<> Raise()
    {
        const Attempt<> attempt = RaisePetSkill(*DataManager::Instance(), *TableManager::Instance(), *Record());
        // A refusal goes back to the button before anything is queued or played.
        if (!attempt)
            return attempt;
        PendingSaves::Instance()->Add({.lists = {Upload::PetSkill}, .money = true}, Owner());
        PlaySound(Sfx::Enchant);
        cheer->Play();
        return attempt;
    }

    View<Image> skillImg;
    View<Particles> cheer;
    View<Label> titleTxt, contentTxt;
    View<> openRoot, skillRoot;
    std::vector<View<MaterialSlot>> material;
    View<Button> openingUseBtn;
    std::vector<View<Image>> pip;
    View<PriceButton> levelBtn;
    const PetSkillInfo* info = nullptr;
};

/// The side page of the pet: first a cover on which it is called, then its skills.
class UIElement_Pet : public UIBase {
public:
    void Open() override { Refresh(); }

    VIEWS(skills, lockView, spawnBtn)

private:
    void OnCreated() override
    {
        skills->Show<PetSkillItem>(0, [this](PetSkillItem& item, int index) { item.SetItemData(*rows[index]); });
        skills->onDragBegin.Listen(*this, [] { Publish(ToolTipBind::Hide); });
        // Pressing again replaces the routine that is still waiting, so there is never a second
        // one beside it.
        spawnBtn->OnBusyClick(*this, SpawnRestSeconds, [this] { spawning.Restart(Spawn()); });
        SubscribeWhileShown(*this, List::PetSkill, [this] { Refresh(); });
        SubscribeWhileShown(*this, UI::TopGoodsRefresh, [this] { Refresh(); });
    }

    void Refresh() override
    {
        // Emptied first, as each refresh goes through the whole table again.
        rows.clear();
        for (const PetSkillInfo& row : TableManager::Instance()->petSkillInfoData)
            rows.push_back(&row);
        // Rows with the same index keep the order of the table.
        std::ranges::stable_sort(rows, {}, &PetSkillInfo::index);
        lockView.SetActive(!IsPetOpen());
        skills.SetActive(IsPetOpen());
        // Comes after the rows are complete, since the cells are filled from them by index.
        skills->SetCount(rows.size());
    }

    Routine Spawn()
    {
        co_await NetworkManager::API().SavePetOpen();
        co_await Until(IsPetOpen); // A save that failed arrives later by itself.
        PlaySound(Sfx::Open);
        // The page hears its own event and lifts the cover in Refresh. If it is hidden by then,
        // Open does so the next time.
        Publish(List::PetSkill);
    }

    View<ListView> skills;
    View<> lockView;
    View<Button> spawnBtn;
    std::vector<const PetSkillInfo*> rows;
    RoutineGroup spawning{this};
};

} // namespace

COMPONENT(PetSkillItem);
COMPONENT(UIElement_Pet);

} // namespace game
