// The building and the prison: their floor list, their fight and their result.

#include "engine/scene/template.h"
#include "engine/widget/list_view.h"
#include "game/account/analytics.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/dungeons/floor_arena.h"
#include "game/dungeons/floor_row.h"
#include "game/dungeons/key_rules.h"
#include "game/dungeons/tower_rules.h"
#include "game/growth/appraisal_texts.h"
#include "game/server/network_manager.h"
#include "game/ui/item_card.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/stage_gate.h"

namespace game {
namespace {

using TableData::TowerFloor;

constexpr int ReportedFloors[] = {10, 20, 30, 35, 40, 45, 50, 55, 60, 65, 70, 75, 80};

// The prison looks its rank up among the titles, the building among the jobs, so the same rank can
// read differently in each.
Text RankIn(const Tower& tower, std::string_view rank)
{
    return AppraisalText::RankName(tower.isPrison ? SlotKind::Title : SlotKind::Job, rank);
}

// A Tower holds just a flag and a reference to the tables, so it is made afresh at each use and
// has no progress of its own to go stale.
Tower TowerOf(SceneType scene)
{
    return {scene, *TableManager::Instance()};
}

int64_t NextFloor(const Tower& tower)
{
    return tower.NextFloor(*DataManager::Instance());
}

// The message appears only when the next floor lies past the last open one. With a last floor of
// 80, a record at 80 passes silently and one at 81 is told to wait for an update.
bool HasOpenFloor(const Tower& tower)
{
    return NextFloor(tower) <= tower.LastFloor() || TurnAway("업데이트 예정입니다.");
}

const TableData::MonsterInfo* MonsterOf(const TowerFloor& floor)
{
    return TableManager::Instance()->monsterInfoData.GetMonsterInfo(floor.monCode);
}

// Analytics and quests are tested apart, so one floor can feed both: floor 10 logs tr_ib_10 and
// also adds a tutorial point, while floor 20 is just logged.
void CountBuildingClear(int round)
{
    if (std::ranges::count(ReportedFloors, round))
        Analytics::Instance()->LogEventAF(fmt::format("tr_ib_{}", round));
    if (round == 10)
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_BUILDING_10_CLEAR, 1);
    else if (round == 30)
        QuestManager::AddGuideProgressPoint(GuideType::GUIDE_BUILDING_30_STAGE_CLEAR, 1);
    else if (round == 40)
        QuestManager::AddGuideProgressPoint(GuideType::GUIDE_BUILDING_40_STAGE_CLEAR, 1);
}

void CountPrisonClear(int round)
{
    if (round == 10)
        QuestManager::AddGuideProgressPoint(GuideType::GUIDE_PRISON_10_STAGE_CLEAR, 1);
}

// Shows the floor list and the details of the chosen floor. Open picks the next floor, a tap on a
// row moves stageNo, and Refresh redraws everything from it. Other floors can be looked at, but
// the enter button works for the next one alone.
class UIPopup_Tower : public EntryPopup {
public:
    /// A floor is cleared only once, so this sweeps the supply raid. No button leads here.
    Task<bool> GetSweep() override
    {
        if (!HasKeys())
            co_return false;
        EntryPopup* supply = OpenEntry(SceneType::SupplyScene);
        // The supply raid needs an earlier best run to sweep, so without one this stops before the
        // other popup's sweep starts.
        if (!supply || !HasBestRun(DungeonRecord(*DataManager::Instance(), SupplyRecord)))
            co_return false;
        co_return co_await supply->GetSweep();
    }

    VIEWS(BaseViews<EntryPopup>(this), floors, portrait, stageNumberTxt, myGradeTxt, monsterInfoTxt, recommendTxt,
          nextGradeInfoTxt, reward, rewardNameTxt)

private:
    void Open() override
    {
        const Tower tower = TowerOf(scene);
        stageNo = NextFloor(tower);
        // The list is stretched to the next floor when the table is shorter. With 100 rows and
        // floor 101 next, it shows 101 rows, so the scroll below has a row to go to.
        floors->Show<FloorRow>(std::max(tower.Floors().GetMaxRound(), stageNo),
                               [this](FloorRow& row, int index) { FillRow(row, index + 1); });
        // Rows count from 0 and floors from 1, so floor 7 is row 6.
        floors->ScrollToItem(static_cast<int>(stageNo) - 1);
        Refresh();
    }

    void FillRow(FloorRow& row, int round)
    {
        // Read again for each row, so a redraw follows the record. With floor 5 next, row 4 is
        // cleared, 5 is neither cleared nor locked, and 6 is locked.
        const int64_t next = NextFloor(TowerOf(scene));
        row.Show(Tr("{0}층", round),
                 {.isChosen = round == stageNo, .isCleared = round < next, .isLocked = next < round}, [this, round] {
                     PlaySound(Sfx::Click);
                     stageNo = round;
                     Refresh();
                 });
    }

    void Refresh() override
    {
        const Tower tower = TowerOf(scene);
        const TowerFloor floor = tower.Floor(stageNo);
        const int64_t next = NextFloor(tower);
        enterBtn->SetInteractable(stageNo == next);
        // A floor below the next one has been cleared and one above it is not open yet. With floor
        // 5 next, 5 offers entry, 4 reads CLEAR and 6 says that it cannot be entered.
        enterBtn->SetText(stageNo == next ? Tr("입장하기") : stageNo < next ? Raw("CLEAR") : Tr("입장 불가"));

        stageNumberTxt->SetText(Tr("{0}층", floor.round));
        myGradeTxt->SetText(RankIn(tower, floor.grade));
        // No value means that the rank stays the same, which is shown as its own text instead of a
        // rank name.
        const std::optional<std::string> promotion = tower.Promotion(floor);
        const Text grade = promotion ? RankIn(tower, *promotion) : Tr("변화없음");
        nextGradeInfoTxt->SetText(tower.isPrison ? Tr("클리어 시 칭호 : {0}", grade)
                                                 : Tr("클리어 시 직급 : {0}", grade));
        recommendTxt->SetText(Tr("추천 난이도 : {0} 스테이지", floor.recommend));
        if (const TableData::MonsterInfo* monster = MonsterOf(floor)) {
            monsterInfoTxt->SetText(Tr("출현 정보 : {0} {1}마리", Tr(monster->name), floor.count));
            portrait->SetSprite({"AtlasMonsterBook", monster->thumbnail});
        }
        // The count is rounded up for display, so 2.5 is shown as 3. The reward itself is not
        // changed by this.
        reward->Show(floor.goodsType, floor.goodsCode, Raw(fmt::format("X{}", std::ceil(floor.goodsCount))));
        rewardNameTxt->SetText(GoodsName(floor.goodsType, floor.goodsCode));
        // The rows must be redrawn too, because the mark of the chosen floor depends on stageNo.
        floors->Refresh();
    }

    // The open floor is tested last, so its message is not shown to a player whom one of the first
    // two conditions already stops.
    bool MayEnter() override { return Spec().IsUnlocked() && IsOutsideDungeons() && HasOpenFloor(TowerOf(scene)); }

    View<ListView> floors;
    View<Image> portrait;
    View<Label> stageNumberTxt;
    View<Label> myGradeTxt;
    View<Label> monsterInfoTxt;
    View<Label> recommendTxt;
    View<Label> nextGradeInfoTxt;
    View<RewardSlot> reward;
    View<Label> rewardNameTxt;
    int64_t stageNo = 1; ///< The floor that is shown.
};

class UIPopup_TowerClear : public ResultPopup {
public:
    // The floor must be the one just beaten. It comes from the caller because the record has moved
    // on by now and would give the floor above.
    void SetData(const TowerFloor& floor, bool hasNextFloor, const std::optional<std::string>& promotion)
    {
        floorTxt->SetText(Tr("{0}층", floor.round));
        reward->Show(floor.goodsType, floor.goodsCode, Raw(fmt::format("x{}", floor.goodsCount)));
        gradeTxt.SetActive(promotion.has_value());
        // Filled in even without a promotion; the label is hidden then, so the empty rank is not
        // seen.
        gradeTxt->SetText(Tr("{0}으로 승급", RankIn(TowerOf(scene), promotion.value_or(""))));
        retryBtn.SetActive(hasNextFloor);
    }

    VIEWS(BaseViews<ResultPopup>(this), floorTxt, reward, gradeTxt)

private:
    // The record already stands on the floor above the cleared one, so this asks whether that
    // floor is open. A retry therefore goes on upwards.
    bool MayRetry() override { return Spec().IsUnlocked() && HasOpenFloor(TowerOf(scene)); }

    View<Label> floorTxt;
    View<RewardSlot> reward;
    View<Label> gradeTxt;
};

// Runs the fight for the next floor. Both steps derive the floor from the player's record, so the
// record must stay unchanged between the start of the fight and the clear.
class TowerArena : public FloorArena {
    Floor BeginFloor(bool) override
    {
        const Tower tower = TowerOf(Spec().scene);
        const TowerFloor row = tower.Floor(NextFloor(tower));
        const TableData::MonsterInfo* monster = MonsterOf(row);
        // The portrait and the traits below dereference the monster, so a floor whose code has no
        // entry must stop here.
        if (!monster)
            throw DataError("there is no monster {}", row.monCode);

        const bool isPrison = tower.isPrison;
        return {.bar = {isPrison ? Tr("무한의 감옥 {0}층", row.round) : Tr("무한의 빌딩 {0}층", row.round),
                        PortraitOf(*monster)},
                .monsterTemplate = isPrison ? "BossMonster002" : "HologramMonster",
                .count = row.count,
                .traits = {.info = *monster, .hp = row.bossHp, .isDungeonBoss = isPrison},
                .seconds = tower.AdventTime()};
    }

    void OnFloorCleared() override
    {
        const Tower tower = TowerOf(Spec().scene);
        // Must be read before Clear, which raises the record. After clearing floor 12, NextFloor
        // gives 13, and the quests and the result would speak of the wrong floor.
        const TowerFloor floor = tower.Floor(NextFloor(tower));
        const GoodsReceipt receipt = tower.Clear(*DataManager::Instance());
        tower.isPrison ? CountPrisonClear(floor.round) : CountBuildingClear(floor.round);
        // The save is not awaited, so the result popup opens without waiting for the server.
        InBackground(NetworkManager::API().SaveItemProc(
            {.lists = receipt.lists, .money = true},
            {.isDungeonBuilding = !tower.isPrison, .isDungeonPrison = tower.isPrison}));

        // The building's last floor promotes nobody.
        const bool hasNextFloor = floor.round < tower.LastFloor();
        // With a last floor of 80, clearing 80 in the building yields no promotion without a
        // lookup, while the prison still looks its title up.
        const auto promotion = hasNextFloor || tower.isPrison ? tower.Promotion(floor) : std::nullopt;
        RedDotNotificationManager::Instance()->Refresh(receipt);
        // A strong newcomer is promoted before the tab of the ranks lets him in.
        if (promotion && !tower.isPrison &&
            StageGate{TableManager::Instance()->commonData.GetJobUnlockStage()}.IsOpen())
            RedDotNotificationManager::Instance()->OnNotification(RedDotKey::Job);
        ShowPopup<UIPopup_TowerClear>(Spec().result, floor, hasNextFloor, promotion);
    }
};

} // namespace

COMPONENT(UIPopup_Tower);
COMPONENT(UIPopup_TowerClear);
COMPONENT(TowerArena);

} // namespace game
