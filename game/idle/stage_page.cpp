/*
 * Lists the stages by place on a side page and takes the hero to the one that is pressed.
 * `SetUpList` builds `places` and `tree` side by side, so branch i of the tree is place i, and
 * this must stay so. For each row the list asks for a template and has `Fill` load it with a place
 * or a stage. Pressing a place folds the tree through `ExpandOnly`; pressing a stage goes to
 * `EnterStage`.
 */
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "engine/widget/list_view.h"
#include "game/battle/stage_arena.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/data/items.h"
#include "game/data/tables/base_table_list.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/boss_bar.h"
#include "game/hud/scene_moves.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/item_card.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

using TableData::StageInfo;

constexpr int LastDropWithOwnFrame = 20;
constexpr int FrameOfOtherDrops = 6;
// One mark for each drop slot, which also sets the number of slots in `StageItem`. The mark "w_"
// and the number 7 name "w_item7".
constexpr std::array DropMarks{"w_", "d_", "h_"};

constexpr float LockedLineOpacity = 100 / 255.f;
constexpr float UnchosenOpacity = 0.75f;

const GameData::Account& Progress()
{
    return DataManager::Instance()->account;
}

// The kind "map_thumb" and map 3 give "bg_map_thumb_3".
SpriteName MapPicture(std::string_view kind, int mapCode)
{
    return {"AtlasStageList", fmt::format("bg_{}_{}", kind, mapCode)};
}

void EnterStage(int stageNo)
{
    UIManager& windows = *UIManager::Instance();
    // Comes before all else, so a locked stage is refused in every mode.
    if (stageNo > Progress().maxStage)
        return windows.ShowToast(Tr("해당 스테이지의 진입 조건을 충족하지 못하였습니다."), Sfx::Error);
    PlaySound(Sfx::Click);

    StageArena* arena = StageArena::Current();
    // Outside the stages the way in depends on the mode. This stands before the test for the
    // current stage, so a player who is elsewhere can go back to it.
    if (!arena)
        return GameManager::Instance()->IsMultiMode() ? EnterQuickStage(stageNo) : LeaveRunForStage(stageNo);
    if (stageNo == Progress().stage)
        return windows.ShowToast(Tr("현재 스테이지입니다."));
    Hud<SideMenu>().EndSideView(false);
    windows.chatPanel.CloseIfOpen();
    arena->RefreshNextStageInfoApply(stageNo);
}

/// The list tells six grades apart, one fewer than the equipment's page.
class StageDropItem : public GoodsFace {
public:
    void SetInfo(std::string_view mark, int number)
    {
        ShowGoods("equip", fmt::format("{}item{}", mark, number));
        // Numbers 1 to 20 take the frame of their grade; 0 or 21 get frame 6, which then also
        // serves as the grade for the stars.
        const bool hasOwnFrame = number >= 1 && number <= LastDropWithOwnFrame;
        const int grade = hasOwnFrame ? GameUtil::GetItemGrade(number) : FrameOfOtherDrops;
        back->SetSprite({"AtlasUI", fmt::format("Slot_Frame{}", grade)});
        for (int i = 0; i < std::ssize(star); ++i)
            star[i].SetActive(i < GameUtil::GetItemStarCount(number, grade));
    }
};

/// The row of a stage, named "Stage" and its number.
class StageItem : public Component {
public:
    void SetItemData(const StageInfo& stage)
    {
        stageNo = stage.stageNo;
        Owner().name = fmt::format("Stage{}", stageNo);
        // With a `maxStage` of 12, stage 11 is open and marked as cleared, 12 is open without the
        // mark, and 13 is locked.
        const bool isOpen = stageNo <= Progress().maxStage;
        const bool isChoice = stageNo == Progress().stage;

        stageTitle->SetText(Tr("스테이지 {0}", stageNo));
        stageTitle.Owner().opacity = isChoice && isOpen ? 1 : UnchosenOpacity;
        monsterName->SetText(stage.monsterName.empty() ? Text() : Tr("출몰 : {0}", Tr(stage.monsterName)));
        choiceObj.SetActive(isChoice);
        clearObj.SetActive(stageNo < Progress().maxStage);
        bossTag.SetActive(isOpen);
        lockView.SetActive(!isOpen);
        connectLine->opacity = isOpen ? 1 : LockedLineOpacity;

        thumbnailImg->SetSprite(MapPicture("map_thumb", stage.mapCode));
        const TableData::MonsterInfo* boss = TableManager::Instance()->monsterInfoData.GetMonsterInfo(stage.bossCode);
        // A boss code that is not in the table clears the picture, so the row does not keep that
        // of the stage it showed before.
        bossImg->SetSprite(boss ? FindSprite(PortraitOf(*boss)) : nullptr);
        for (size_t i = 0; i < drop.size(); ++i)
            drop[i]->SetInfo(DropMarks[i], stage.dropItemGrade);
    }

    VIEWS(stageTitle, monsterName, choiceObj, clearObj, bossTag, lockView, connectLine, thumbnailImg, bossImg, drop)

private:
    void OnCreated() override
    {
        // `stageNo` is read at the press, so one handler serves whatever stage the row shows by
        // then.
        Owner().Get<Button>()->onClick.Listen(*this, [this] { EnterStage(stageNo); });
    }

    View<Label> stageTitle, monsterName;
    View<> choiceObj, clearObj, bossTag, lockView, connectLine;
    View<Image> thumbnailImg, bossImg;
    std::array<View<StageDropItem>, DropMarks.size()> drop;
    int stageNo = 0;
};

using Place = std::vector<const StageInfo*>;

/// The row of a place, named "Place" and its map code.
class StageTreeHeaderItem : public Component {
public:
    void SetItemData(const Place& place, bool isFirst, bool isExpanded)
    {
        // A place must hold at least one stage. Those from `SetUpList` do, as a place arises there
        // from its first stage.
        const StageInfo& first = *place.front();
        Owner().name = fmt::format("Place{}", first.mapCode);
        bg->SetSprite(MapPicture("stage_header", first.mapCode));
        headerTitleTxt->SetText(Tr(first.mapName));
        range->SetText(Raw(fmt::format("{} - {}", first.stageNo, place.back()->stageNo)));
        line.SetActive(!isFirst);
        // A negative scale turns the arrow upside down.
        arrow->scale.y = isExpanded ? -1 : 1;
    }

    std::function<void()> onPressed;
    VIEWS(bg, headerTitleTxt, range, line, arrow)

private:
    void OnCreated() override
    {
        // The handler is copied, as it fills this row anew.
        Owner().Get<Button>()->onClick.Listen(*this, [this] { std::function{onPressed}(); });
    }

    View<Image> bg;
    View<Label> headerTitleTxt, range;
    View<> line, arrow;
};

/// The side page with all stages by their places, of which one at most is folded out.
class UIElement_Stage : public UIBase {
public:
    void Open() override
    {
        // The list is built at the first opening and kept.
        if (!stages->IsSetUp())
            SetUpList();
        const StageInfo* current = TableManager::Instance()->stageInfoData.GetStageInfo(Progress().stage);
        // Without a current stage no place matches, and the list is just refreshed.
        const auto place = std::ranges::find_if(
            places, [&](const Place& each) { return current && each.front()->mapCode == current->mapCode; });
        if (place == places.end())
            return stages->Refresh();

        const int branch = static_cast<int>(place - places.begin());
        // Folded before scrolling, because the row numbers depend on which branch is open.
        ExpandOnly(branch);
        // With the header in row 2, index 5 leads to row 7. Index 1 leads to the header itself,
        // which keeps the name of the place in view.
        stages->ScrollToItem(tree.HeaderRow(branch) + (current->index == 1 ? 0 : current->index));
    }

    VIEWS(stages)

private:
    /// The fight goes on beside the page, and a boss may fall.
    void Tick() override
    {
        // Stores the new stage and compares the old one in one step, so the rows are refreshed on
        // a change and not each frame.
        if (const int64_t stage = Progress().stage; std::exchange(shownStage, stage) != stage)
            stages->Refresh();
    }

    void SetUpList()
    {
        const Tables& tables = *TableManager::Instance();
        BaseTableList<const StageInfo*, &StageInfo::mapCode> stagesOfMap;
        // Stages of maps beyond the unlock limit are left out, and so are their places. The list
        // keeps pointers to the table's rows, so the table must outlive the page.
        for (const StageInfo& stage : tables.stageInfoData.Rows())
            if (stage.mapCode <= tables.commonData.GetStageListUnlock())
                stagesOfMap.LoadTableByDicList(&stage);
        for (const auto& [mapCode, place] : stagesOfMap.dataDicList) {
            places.push_back(place);
            tree.branches.push_back({static_cast<int>(place.size())});
        }

        // Must agree with `Fill`, which expects a `StageItem` on rows with a child and a header on
        // the others.
        stages->templateOf = [this](int row) { return tree.At(row)->child ? "StageItem" : "StageHeader"; };
        stages->Show(tree.Count(), [this](Object& object, int row) { Fill(object, *tree.At(row)); });
    }

    void Fill(Object& object, TreeRows::Place at)
    {
        if (at.child)
            return object.Get<StageItem>()->SetItemData(*places[at.branch][*at.child]);
        StageTreeHeaderItem& header = *object.Get<StageTreeHeaderItem>();
        header.SetItemData(places[at.branch], at.branch == 0, tree.branches[at.branch].expanded);
        // Set at every filling, since a row may come to show another place. `at` is copied,
        // because it ends with this call.
        header.onPressed = [this, at] { OnExpandClicked(at.branch); };
    }

    void OnExpandClicked(int branch)
    {
        PlaySound(Sfx::Click);
        // Pressing the open place folds it, which leaves none open.
        if (tree.branches[branch].expanded)
            return ExpandOnly(std::nullopt);
        ExpandOnly(branch);
        stages->ScrollToItem(tree.HeaderRow(branch));
    }

    void ExpandOnly(std::optional<int> branch)
    {
        // An empty `branch` equals no index, so every place is folded. The list is then told its
        // new number of rows.
        for (int i = 0; i < std::ssize(tree.branches); ++i)
            tree.branches[i].expanded = i == branch;
        stages->SetCount(tree.Count());
    }

    View<ListView> stages;
    std::vector<Place> places;
    TreeRows tree;
    int64_t shownStage = 0;
};

} // namespace

COMPONENT(StageDropItem);
COMPONENT(StageItem);
COMPONENT(StageTreeHeaderItem);
COMPONENT(UIElement_Stage);

} // namespace game
