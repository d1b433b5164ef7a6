/*
 * Shows table rows as cells and spends the player's goods when one is opened. UIPopup_Opening
 * switches between the tabs; each OpeningAdapter feeds the rows of one type to OpeningItem cells,
 * and SystemOpeningUI runs the draw. The rules sit in OpenWithMaterials and OpenSystem, which
 * change the player held by DataManager; the views here only ask them, report a refusal and see to
 * the upload. An opening by materials awaits its save, while a draw queues it. The material lists
 * refill on events heard only while they are shown, so they also refill when activated.
 */
#include "engine/draw/particles.h"
#include "engine/scene/template.h"
#include "engine/widget/clips.h"
#include "engine/widget/list_view.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/claim_guard.h"
#include "game/core/rand_util.h"
#include "game/data/data_manager.h"
#include "game/data/materials.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/growth/buying.h"
#include "game/growth/opening_rules.h"
#include "game/hud/growth_popup.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/ui/gated_tabs.h"
#include "game/ui/item_card.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/stage_gate.h"
#include "game/ui/ui_manager.h"

// The popup in which things are opened for good: two lists of skills and potentials, and the draw for systems.

namespace game {
namespace {

using TableData::ExOpenInfo;
using TableData::SystemOpenInfo;

// Tabs count from 0 in the order that UIPopup_Opening gives them. The two material lists have to
// stand before this one, because ShowTab tells them apart by a smaller number.
constexpr int SystemTab = 2;
/// These tabs show layouts of the folder `gear`, which are made when they are first chosen.
const std::map<int, std::string_view> GuestPages = {{3, "ArtifactPage"}, {4, "RaidArtifactPage"}};

// How long a drawn system stays in view before ShowResult puts the ready text back.
constexpr double ResultSeconds = 1.2;

// Looked up by the code of a row. A code that is missing here advances no guide step.
const std::map<std::string_view, GuideType> GuideSteps = {
    {SkillCode::Speed, GuideType::GUIDE_OPENING_SKILL_SPEED},
    {SkillCode::ShadowAlter, GuideType::GUIDE_OPENING_SKILL_SHADOW_ALTER},
    {SkillCode::RoundAttack, GuideType::GUIDE_OPENING_SKILL_ROUND_ATTACK},
    {SkillCode::XLunge, GuideType::GUIDE_OPENING_SKILL_XLUNGE},
    {"add_atk", GuideType::GUIDE_OPENING_BLESS},
};

// The tutorial and the guide are counted apart, so one row may advance both, either or neither.
void CountSteps(const ExOpenInfo& row)
{
    if (row.code == SkillCode::Move)
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_SKILL_OPENING, 1);
    if (const auto step = GuideSteps.find(row.code); step != GuideSteps.end())
        QuestManager::AddGuideProgressPoint(step->second, 1);
}

// Shows one opening and buys it on a press. Whether it is opened and whether its materials are
// held is read from the player again at each fill.
class OpeningItem : public Component {
public:
    void SetItemData(const ExOpenInfo& row)
    {
        // Only the address is kept, for the press that may come much later, so the row has to
        // outlive its stay in this cell.
        openingInfo = &row;
        openImage->SetSprite({OpensSkill(row) ? "AtlasIcon" : "AtlasOpening", row.imagePath});
        titleTxt->SetText(Tr(row.name));
        contentTxt->SetText(row.content.empty() ? Text() : Tr(row.content2));

        const PlayerData& player = *DataManager::Instance();
        const Materials materials = Materials::Of(row);
        const bool isOpened = IsOpened(player, row);
        completeView.SetActive(isOpened);
        price.SetActive(!isOpened);
        ShowMaterials(material, materials);
        // The look is no more than a hint: OpenWithMaterials checks the materials again when the
        // button is pressed.
        openingUseBtn->SetLook(materials.AreHeld(player) ? "buyButton" : "greyButton");
    }

    VIEWS(openImage, cheer, titleTxt, contentTxt, price, material, openingUseBtn, completeView)

private:
    void OnCreated() override
    {
        openingUseBtn->OnBusyClick(*this, ButtonRestSeconds, [this] { Start(OpeningUse()); });
    }

    // Opens the row in the player's data first, shows that, and then uploads it. All ways out
    // before the change leave without a save.
    Routine OpeningUse()
    {
        const ExOpenInfo& row = *openingInfo;
        // Being a local of the coroutine, the guard is held until the awaited save has ended. If
        // it cannot be taken, the press does nothing.
        const ClaimGuard guard = ClaimGuard::Take();
        // Skills and potentials have locks of their own. A locked menu ends the press before
        // anything is spent.
        if (!guard ||
            GameUtil::IsMenuLock(OpensSkill(row) ? MenuLock::SYSTEM_OPENING1 : MenuLock::SYSTEM_OPENING2, true))
            co_return;

        const Attempt<GoodsReceipt> opened = OpenWithMaterials(*DataManager::Instance(), row);
        // The steps ask only that the materials are at hand.
        if (opened || opened.refusal == SkillWithoutRecord || opened.refusal == MaterialsMismatch)
            CountSteps(row);
        // This refusal is shown as a plain toast; the others go through TellRefusal.
        if (opened.refusal == SkillWithoutRecord)
            co_return UIManager::Instance()->ShowToast(Tr(opened.refusal));
        if (!opened)
            co_return TellRefusal(opened.refusal);

        // Begins with what the receipt names. Money is marked in addition, whatever was spent, and
        // the quest list joins only for a skill, whose opening has just counted for a quest.
        Change change = Change::Of(opened.result);
        change.money = true;
        if (OpensSkill(row)) {
            QuestManager::AddQuestProgressPoint(QuestType::QUEST_SKILL_ADD, 1);
            change.lists.insert(Upload::Quest);
            RedDotNotificationManager::Instance()->OnNotification(RedDotKey::Skill);
        }
        // Sound, effect and dots come before the save is awaited, so the player sees them without
        // waiting for the server.
        PlaySound(Sfx::Open);
        cheer->Play();
        RefreshOpeningDots();
        co_await NetworkManager::API().SaveItemProc(change, {.isShowingIndicator = true});
    }

    View<Image> openImage;
    View<Particles> cheer;
    View<Label> titleTxt, contentTxt;
    View<> price, completeView;
    std::vector<View<MaterialSlot>> material;
    View<Button> openingUseBtn;
    // Null until the first SetItemData. OpeningUse follows it unchecked, so a cell has to be
    // filled before it can be pressed.
    const ExOpenInfo* openingInfo = nullptr;
};

/// Comes after the `ListView` of its object, and fills it with the openings of one type.
class OpeningAdapter : public Component {
public:
    // Chooses the rows that Refill fetches. It is compared with the type of the rows, as "skill"
    // is in OpensSkill.
    std::string type;
    FIELDS(type)

private:
    void OnCreated() override
    {
        ListView& list = Owner().GetOrAdd<ListView>();
        list.Show<OpeningItem>(0, [this](OpeningItem& item, int index) { item.SetItemData(*rows[index]); });
        list.onDragBegin.Listen(*this, [] { Publish(ToolTipBind::Hide); });
        SubscribeWhileShown(*this, List::Opening, [this] { Refill(); });
        // The fight behind the popup goes on dropping materials.
        SubscribeWhileShown(*this, UI::TopGoodsRefresh, [this] { Refill(); });
    }

    /// It begins at the first row that can be opened now, or else at the first that is still to be opened.
    void OnActivated() override
    {
        // Changes made while the list was hidden were not heard, so the rows are fetched anew, and
        // before the searches below go through them.
        Refill();
        const PlayerData& player = *DataManager::Instance();
        const auto isLocked = [&](const ExOpenInfo* row) { return !IsOpened(player, *row); };
        const auto isReady = [&](const ExOpenInfo* row) {
            return isLocked(row) && Materials::Of(*row).AreHeld(player);
        };
        // Two passes are needed, because a ready row may stand behind one that lacks materials.
        // With rows that are opened, lacking and ready, the first pass finds index 2; if the third
        // lacks materials too, the second pass finds index 1.
        auto first = std::ranges::find_if(rows, isReady);
        if (first == rows.end())
            first = std::ranges::find_if(rows, isLocked);
        Owner().GetOrAdd<ListView>().ScrollToItem(first - rows.begin());
    }

    // The rows are replaced before the count is set, since the cells are filled by indexing into
    // them.
    void Refill()
    {
        rows = TableManager::Instance()->exOpenInfoData.GetOpeningList(type);
        Owner().GetOrAdd<ListView>().SetCount(rows.size());
    }

    std::vector<const ExOpenInfo*> rows;
};

// Shows one system with its level and the bonus that the level gives. Level 0 stands for a system
// not yet held and switches the cell to its dim look.
class SystemOpeningItem : public Component {
public:
    void SetItemData(const SystemOpenInfo& row)
    {
        const GameData::SystemOpening* opening = DataManager::Instance()->systemOpeningList.Find(row.type);
        // A record can be there before its system is held, so `use` decides. Without a record or
        // without `use` the level reads as 0.
        const int level = opening && opening->use ? opening->level : 0;
        // Rounds to one decimal. A value of 0.25 at level 3 gives 0.75, then 7.5, then 8, and is
        // shown as 0.8. In the default rounding mode a tie goes to the even digit, so level 1
        // gives 2.5, then 2, and is shown as 0.2.
        const float bonus = std::nearbyint(double{row.value * level} * 10) / 10;
        titleTxt->SetText(Tr(row.title));
        descTxt->SetText(Tr(row.content));
        systemImg->SetSprite({"AtlasOpening", row.image_path});
        systemImg->shade.tint = level > 0 ? imgEnableColor : imgDisableColor;
        statsTxt->SetText(level > 0 ? Raw(Format("{0}%", bonus)) : Tr("미보유 "));
        statsTxt->style.color = level > 0 ? txtEnableColor : txtDisableColor;
        levelTxt->SetText(Raw(fmt::format("+{}", level)));
        levelTxt.SetActive(level > 0);
        enableParticle.SetActive(level > 0);
    }

    // The enable colours apply from level 1 on, the disable colours at level 0.
    Color imgEnableColor = White;
    Color imgDisableColor = Color::Rgb(0x5a6280);
    Color txtEnableColor = Color::Rgb(0xffc24b);
    Color txtDisableColor = Color::Rgb(0x8792b5);
    FIELDS(imgEnableColor, imgDisableColor, txtEnableColor, txtDisableColor)
    VIEWS(titleTxt, descTxt, statsTxt, levelTxt, systemImg, enableParticle)

private:
    View<Label> titleTxt, descTxt, statsTxt, levelTxt;
    View<Image> systemImg;
    View<> enableParticle;
};

// Holds the draw button, the stage on which the drawn system appears, and the list of all systems.
// The stage has two states, set by ShowResult and ShowReady, which must undo each other.
class SystemOpeningUI : public Component {
public:
    VIEWS(titleTxt, contentTxt, systemOpenImg, bgParticle, completeParticle, systemOpenBtn, help, systemList)

private:
    void OnCreated() override
    {
        // ShowHoldings takes the count from the same Rows(), so the index stays within them.
        systemList->Show<SystemOpeningItem>(0, [](SystemOpeningItem& cell, int index) {
            cell.SetItemData(TableManager::Instance()->systemOpenInfoData.Rows()[index]);
        });
        // Draw gives its refusal back to the button instead of telling the player itself.
        systemOpenBtn->OnHold(HoldFromPress, MenuLock::SYSTEM_OPENING3, [this] { return Draw(); });
        help->onClick.Listen(*this, [] { PopUpToolTip(); });
    }

    // A result that was cut off by closing never reaches its own ShowReady, so the stage is put
    // back here.
    void OnActivated() override
    {
        ShowHoldings();
        ShowReady();
    }

    Attempt<> Draw()
    {
        const auto drawn = OpenSystem(*DataManager::Instance(), *TableManager::Instance(), RandUtil::Shared());
        if (!drawn)
            return {drawn.refusal};
        // The save is queued and not awaited, so that a held button can go on to the next draw at
        // once.
        PendingSaves::Instance()->Add({.lists = {Upload::SystemOpening}, .money = true}, Owner());
        PlaySound(Sfx::Enchant);
        // Each draw spends soul stones and may bring a system to its last level, so both the cells
        // and the price button have to be renewed.
        ShowHoldings();
        // Restarting drops the wait of the previous result. Otherwise its ShowReady would cut the
        // new one short when draws follow each other quickly.
        showing.Restart(ShowResult(drawn.result));
        return {};
    }

    void ShowHoldings()
    {
        const PlayerData& player = *DataManager::Instance();
        const Tables& tables = *TableManager::Instance();
        systemList->SetCount(tables.systemOpenInfoData.Rows().size());
        // Asks the same two things as OpenSystem: at least 10,000 soul stones, and some system
        // still below its last level.
        systemOpenBtn->Show("soul_stone", Raw(GameUtil::GetSeparatedDigits(SystemOpeningPrice)),
                            player.goods.soulstone >= SystemOpeningPrice &&
                                !SystemsThatCanRise(player, tables).empty());
    }

    Routine ShowResult(const SystemOpenInfo* row)
    {
        titleTxt->SetText(Tr("{0} 획득!", Tr(row->title)));
        contentTxt->SetText(Tr(row->content));
        systemOpenImg->SetSprite({"AtlasOpening", row->image_path});
        systemOpenImg.SetActive(true);
        systemOpenImg.Owner().GetOrAdd<Clips>().Play("in");
        bgParticle.SetActive(false);
        completeParticle->Play();
        co_await Seconds(ResultSeconds);
        ShowReady();
    }

    // Reverses all that ShowResult switches on. A view added to one of the two needs its
    // counterpart in the other.
    void ShowReady()
    {
        titleTxt->SetText(Tr("시스템 개방 준비 완료!"));
        contentTxt->SetText({});
        systemOpenImg.SetActive(false);
        bgParticle.SetActive(true);
        completeParticle->Stop();
    }

    // Builds one line for each row of the table, with the rate and the last level as the table has
    // them, whatever the player holds.
    static void PopUpToolTip()
    {
        Text lines;
        for (const SystemOpenInfo& row : TableManager::Instance()->systemOpenInfoData)
            lines += Tr("{0} : {1}% (MAX Lv. {2})", Tr(row.content), row.success_rate, row.maxl_level) + Raw("\n");
        UIManager::Instance()->ShowTooltip(Tr("시스템개방 확률표"), lines, {}, true);
    }

    View<Label> titleTxt, contentTxt;
    View<Image> systemOpenImg;
    View<> bgParticle;
    View<Particles> completeParticle;
    View<PriceButton> systemOpenBtn;
    View<Button> help;
    View<ListView> systemList;
    // Ends with the view, so a result cannot run on while the tab is hidden.
    RoutineGroup showing{this, Step::Frame, EndsOn::Deactivation};
};

class UIPopup_Opening : public GrowthPopup {
public:
    void Open() override
    {
        // Asked at each opening, since the player may have passed the stage since the last one.
        systemLock.SetActive(!SystemGate().IsOpen());
        // Opening the popup need not change the tab, so the current page is prepared by hand, as
        // onChanged would do it.
        ShowTab(tabs->Current());
    }

    VIEWS(tabs, page, systemLock, toolTipTxt, close)

private:
    void OnCreated() override
    {
        // The order gives the tabs their numbers. SystemTab, the keys of GuestPages and the
        // indices of `page` all depend on it.
        tabs->Order({"Skills", "Potentials", "Systems", "Artifacts", "RaidArtifacts"});
        // Only the system tab asks the gate; the others are let in without it.
        tabs->admits = [](int tab) { return tab != SystemTab || SystemGate().Admit(); };
        tabs->onChanged.Listen(*this, [this](int chosen) { ShowTab(chosen); });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    static StageGate SystemGate()
    {
        return {TableManager::Instance()->commonData.GetSystemOpeningUnlockStage(),
                "{0}스테이지 돌파 완료 후 시스템 개방이 활성화됩니다."};
    }

    void ShowTab(int tab)
    {
        // The page's children show whether its layout has been made, so choosing the tab again
        // does not make a second one.
        if (GuestPages.contains(tab) && page[tab]->Children().empty())
            Instantiate(GuestPages.at(tab), &*page[tab], true);
        toolTipTxt.SetActive(tab < SystemTab);
        // Closes a tooltip that belongs to the page just left.
        Publish(ToolTipBind::Hide);
        RefreshOpeningDots();
    }

    View<GatedTabs> tabs;
    // Indexed by the number of the tab, so it needs an entry at least for each key of GuestPages.
    std::vector<View<>> page;
    View<> systemLock, toolTipTxt;
    View<Button> close;
};

} // namespace

COMPONENT(OpeningItem);
COMPONENT(OpeningAdapter);
COMPONENT(SystemOpeningItem);
COMPONENT(SystemOpeningUI);
COMPONENT(UIPopup_Opening);

} // namespace game
