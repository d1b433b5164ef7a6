// The force temple: each weekday has its own, which is climbed anew from its first floor.

#include "engine/scene/template.h"
#include "engine/widget/list_view.h"
#include "game/battle/fight_controls.h"
#include "game/battle/fighter.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/dates.h"
#include "game/core/rand_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/daily_entry.h"
#include "game/dungeons/daily_rules.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/dungeons/floor_arena.h"
#include "game/dungeons/floor_row.h"
#include "game/hud/banners.h"
#include "game/hud/scene_moves.h"
#include "game/hud/ui_control_manager.h"
#include "game/skills/skill_manager.h"
#include "game/ui/help_text.h"
#include "game/ui/item_card.h"
#include "game/ui/popup_openers.h"

namespace game {
namespace {

using TableData::DailyDungeon;

constexpr double BannerDelay = 1.5;
/// From the start of the fight until the boss who cannot be hurt begins to tire.
constexpr double DrainDelay = 1.5;
constexpr double ResetNoticeSeconds = 1;

constexpr std::string_view Help[] = {
    "[요일별 획득 가능한 포스 종류]",
    "- 월: 파수 (기본공격력 증가)",
    "- 화: 마력 (스킬공격력 증가)",
    "- 수: 신성 (일반 몬스터 추가 피해)",
    "- 목: 암흑 (보스 추가 피해)",
    "- 금~일: 전체 (각 25%)",
    "",
    "* 일반 몬스터/보스 추가 피해 수치는 전투력에 포함되지 않습니다. 신성/암흑 포스 착용 시 전투력이 떨어질 수 "
    "있습니다.",
    "",
    "[층별 획득 가능한 포스 등급]",
    "* 괄호는 등급별 확률입니다. (단위: %)",
    "- 1층: 일반 (100)",
    "- 2층: 일반~고급 (60:40)",
    "- 3층: 일반~희귀 (60:30:10)",
    "- 4층: 일반~영웅 (59:30:10:1)",
    "- 5층: 고급~전설 (59:30:10:1)",
};

// Set on entering and read by the arena and the result popup. It keeps the day that was chosen
// when the date changes during a fight: the fight goes on in the old temple, and a retry is turned
// down.
struct TempleVisit {
    int playYoil = 0; ///< The weekday on which the player came in.
};

int Today()
{
    return DataManager::Instance()->yoil;
}

const GameData::DailyResetDungeon& Record()
{
    return DailyRecord(*DataManager::Instance(), TempleRecord);
}

int MaxFloor()
{
    return TempleFloors(*TableManager::Instance());
}

const DailyDungeon* FloorOf(int weekday, int level)
{
    return TableManager::Instance()->dailyDungeonInfo.GetDailyDungeon(weekday, level);
}

const TableData::MonsterInfo* MonsterOf(const DailyDungeon* floor)
{
    const auto& monsters = TableManager::Instance()->dailyDungeonMonsterInfoData;
    // Passes a missing floor on as a missing monster, so callers need one test: if there is a
    // monster, there is a floor too.
    return floor ? monsters.GetDailyDungeonMonsterInfo(floor->monCode) : nullptr;
}

Text DayName(int weekday)
{
    return Tr(GameUtil::GetYoilName(weekday));
}

void ShowHelp()
{
    UIManager::Instance()->ShowTooltip(Tr("포스신전 안내"), TrLines(Help), {}, true);
}

// The player may look at each floor of today's temple, but can enter only the one that his record
// has reached. `stageYoil` and `stageLevel` hold what is on view, and ShowFloor draws from them.
class UIPopup_ForceDailyDungeon : public EntryPopup {
public:
    VIEWS(BaseViews<EntryPopup>(this), weekdays, portrait, stageNameTxt, stageLevelTxt, monsterInfoTxt, monsterDescTxt,
          stageDescTxt, reward1, reward2, reward2NameTxt, toolTip, prevLevelBtn, nextLevelBtn)

private:
    void OnCreated() override
    {
        EntryPopup::OnCreated();
        toolTip->onClick.Listen(*this, ShowHelp);
        prevLevelBtn->onClick.Listen(*this, [this] { Browse(stageLevel - 1); });
        nextLevelBtn->onClick.Listen(*this, [this] { Browse(stageLevel + 1); });
    }

    void Refresh() override
    {
        // The day is read once for each refresh, so that the list, the texts and the visit
        // recorded on entering agree.
        stageYoil = Today();
        // Each temple has one first floor, so these rows serve as the list of weekdays.
        const auto firstFloors = TableManager::Instance()->dailyDungeonInfo.Where(&DailyDungeon::level, 1);
        weekdays->Show<FloorRow>(firstFloors.size(), [this, firstFloors](FloorRow& row, int index) {
            const bool isToday = firstFloors[index]->daily == stageYoil;
            // The other days are listed but locked, and a tap on one only shows a notice. Today's
            // row leads back to the current floor after browsing.
            row.Show(DayName(firstFloors[index]->daily), {.isChosen = isToday, .isLocked = !isToday}, [this, isToday] {
                isToday ? Browse(Record().playLevel)
                        : UIManager::Instance()->ShowToast(Tr("오픈 날짜를 확인해주세요."));
            });
        });
        ShowFloor(Record().playLevel);
    }

    void Browse(int level)
    {
        PlaySound(Sfx::Click);
        // Capped from above first and then raised to 1, so the result is at least 1 even without
        // any floors. With five floors, 6 becomes 5 and 0 becomes 1.
        ShowFloor(std::max(std::min(level, MaxFloor()), 1));
    }

    void ShowFloor(int level)
    {
        stageLevel = level;
        const DailyDungeon* floor = FloorOf(stageYoil, level);
        const TableData::MonsterInfo* monster = MonsterOf(floor);
        stageNameTxt->SetText(Tr("{0} 포스 신전 {1}층 정보", DayName(stageYoil), level));
        stageLevelTxt->SetText(Tr("{0}층", level));
        prevLevelBtn.SetActive(level > 1);
        nextLevelBtn.SetActive(level < MaxFloor());
        // All three must hold: the floor has a monster, entries are left, and it is the floor that
        // the record stands at. Any other floor is for reading only.
        SetEnterable(monster && Record().playCount > 0 && level == Record().playLevel);
        // Everything below reads the floor and the monster, and this one test covers both.
        if (!monster)
            return;

        portrait->SetSprite({"AtlasMonsterBook", monster->thumbnail});
        monsterInfoTxt->SetText(Tr("출현 정보 : {0} {1}마리", Tr(monster->name), floor->monCount));
        monsterDescTxt->SetText(Tr("몬스터 특징 : {0}", Tr(floor->mon_desc)));
        stageDescTxt->SetText(Tr(floor->s_desc));
        reward1->Show("buff_coin", "buff_coin", Raw(GameUtil::GetSeparatedDigits(floor->rewardCount)));
        // Only the likeliest piece is shown here; the real one is drawn when the floor is cleared.
        reward2->Show("equip", LikeliestOrora(*floor));
        reward2NameTxt->SetText(Tr(floor->rewardForce));
    }

    bool MayEnter() override
    {
        // The state of the button dates from the last ShowFloor, so the entries are counted again
        // on entering.
        return Spec().IsUnlocked() && IsOutsideDungeons() && HasEntriesLeft(Record().playCount);
    }

    void OnEntering() override
    {
        // The day on view is stored, not a fresh reading, so that the player gets the temple he
        // saw.
        Service<TempleVisit>().playYoil = stageYoil;
        CountDailyEntry(QuestType::DAILY_QUEST_DUNGEON_FORCE, GuideType::GUIDE_DUNGEON_FORCE_ONE_CHALLENGE);
    }

    View<ListView> weekdays;
    View<Image> portrait;
    View<Label> stageNameTxt;
    View<Label> stageLevelTxt;
    View<Label> monsterInfoTxt;
    View<Label> monsterDescTxt;
    View<Label> stageDescTxt;
    View<RewardSlot> reward1;
    View<RewardSlot> reward2;
    View<Label> reward2NameTxt;
    View<Button> toolTip;
    View<Button> prevLevelBtn;
    View<Button> nextLevelBtn;
    int stageYoil = 0;
    int stageLevel = 1;
};

class UIPopup_ForceDailyDungeonClear : public ResultPopup {
public:
    void SetData(const DailyDungeon& floor, const std::string& orora)
    {
        floorTxt->SetText(Tr("{0} 포스 신전 {1}층", DayName(floor.daily), floor.level));
        reward1->Show("buff_coin", "buff_coin", Raw(fmt::format("x{}", floor.rewardCount)));
        reward2->Show("equip", orora);
        reward2NameTxt->SetText(GoodsName("equip", orora));
        // There is nothing to go on to after the top floor.
        retryBtn.SetActive(floor.level < MaxFloor());
    }

    VIEWS(BaseViews<ResultPopup>(this), floorTxt, reward1, reward2, reward2NameTxt)

private:
    Routine Retry() override
    {
        // The day is compared with that of the visit. If it has changed, the notice stays for a
        // moment and the player is then led out instead of into another day's temple.
        if (Today() == Service<TempleVisit>().playYoil)
            co_return co_await ResultPopup::Retry();
        UIManager::Instance()->ShowToast(Tr("던전이 초기화 되었습니다. 이전 화면으로 돌아갑니다."));
        co_await Seconds(ResetNoticeSeconds);
        // The popup may have been closed during the wait, and then the scene must not be changed
        // under the player.
        if (IsActive())
            GoPrevMoveScene(true);
    }

    View<Label> floorTxt;
    View<RewardSlot> reward1;
    View<RewardSlot> reward2;
    View<Label> reward2NameTxt;
};

MonsterTraits TraitsOf(const DailyDungeon& floor, const TableData::MonsterInfo& monster)
{
    // One text sets the hit rules, so at most one of the four flags is true, and an unknown type
    // leaves them all false. `info` is a copy, so changing its code below leaves the table alone.
    MonsterTraits traits{.info = monster,
                         .hp = floor.monHp,
                         .hitRules = {.isBasicAttackBanTypeDungeon = floor.stageType == "baseAtkBan",
                                      .isSkillBanTypeDungeon = floor.stageType == "skillBan",
                                      .isForceTimeBoss = floor.stageType == "bossEscape",
                                      .isHitTypeDungeon = floor.stageType == "hit"},
                         .isDungeonBoss = monster.type == "boss"};
    // The temple's codes are its own: its first monster is not the one that newcomers are asked to hunt.
    traits.info.code = 0;
    // These kinds take their speed and their pauses from the floor's row and do not track.
    // "monChase" has no hit rule of its own and differs only in this.
    if (traits.hitRules.isForceTimeBoss || traits.hitRules.isHitTypeDungeon || floor.stageType == "monChase") {
        traits.isDontTracking = true;
        traits.fixedSpeed = floor.monSpeed;
        traits.fixedPause = floor.idleCoolTime;
    }
    return traits;
}

// BeginFloor picks the row and describes the fight, OnFightBegins adds the draining gauge where
// the floor needs one, and OnFloorCleared pays for that same row.
class TempleArena : public FloorArena {
    Floor BeginFloor(bool isRetry) override
    {
        const int weekday = Service<TempleVisit>().playYoil;
        goingForceInfo = FloorOf(weekday, Record().playLevel);
        const TableData::MonsterInfo* monster = MonsterOf(goingForceInfo);
        // Without a monster there is nothing to fight or to clear, so the floor fails here with
        // its day and number.
        if (!monster)
            throw DataError("the temple of day {} has no floor {}", weekday, Record().playLevel);

        const DailyDungeon& row = *goingForceInfo;
        const MonsterTraits traits = TraitsOf(row, *monster);
        // Set anew for each floor, to false as well, since the next one may be of another type.
        rules.isManualOnly = traits.hitRules.isForceTimeBoss;
        Hud<FightControls>().GetPlayModeStatus();
        // The floor's description is announced on the first entry only, not on a retry.
        if (!isRetry)
            ShowStageView(Tr(row.s_desc), BannerDelay);
        return {.bar = {Tr("{0} 포스 신전 {1}층", DayName(weekday), row.level), PortraitOf(*monster)},
                .monsterTemplate = traits.isDungeonBoss ? "BossMonster002" : "ExtraMonster001",
                .count = row.monCount,
                .traits = traits,
                .seconds = row.time};
    }

    void OnFightBegins() override
    {
        // BeginFloor sets this rule for the boss who cannot be hurt and for no other, so it also
        // tells whether the gauge has to run by time.
        if (rules.isManualOnly)
            run.StartBeside(BossHpTimer(goingForceInfo->monHp));
    }

    // For this boss the hit points of the row are read as seconds, and the gauge falls with time
    // instead of damage. With 20 it waits 1.5 seconds, stands at 15 / 20 = 0.75 five seconds
    // later, and is empty after 21.5 in all. It moves only the gauge and does not end the floor.
    Routine BossHpTimer(double seconds)
    {
        co_await Seconds(DrainDelay);
        // With 0 or less the loop is skipped, so there is no division by zero.
        for (double left = seconds; left > 0; left -= Time().Delta()) {
            SetGauge(left / seconds);
            co_await NextFrame();
        }
        // The loop stops before it draws an empty gauge, so that is done here.
        SetGauge(0);
    }

    void OnFloorCleared() override
    {
        if (Fighter* hero = Fighter::Local())
            hero->Owner().Get<SkillManager>()->CancelContinueBuffSkill();
        // The floor is that of the visit while the day is today's; the two differ if the date
        // changed during the fight.
        const TemplePay pay = ClearTempleFloor(*DataManager::Instance(), *TableManager::Instance(), *goingForceInfo,
                                               Today(), RandUtil::Shared());
        QuestManager::AddEventQuestTodayProgressPoint(EventQuestType::EQUIP_FORCE_GET, 1);
        QuestManager::AddQuestTodayProgressPoint(QuestType::DAILY_QUEST_DUNGEON_FORCE, 1);
        PendingSaves::Instance()->Send(Change::Of(pay.receipt));
        // Comes after the payment, because the piece it shows is the one that was drawn there.
        ShowPopup<UIPopup_ForceDailyDungeonClear>(Spec().result, *goingForceInfo, pay.orora);
    }

    // Points to a row of the table and is not owned. It is kept so that the payment and the popup
    // speak of the floor that was fought, whatever level the record holds by then.
    const DailyDungeon* goingForceInfo = nullptr;
};

} // namespace

COMPONENT(UIPopup_ForceDailyDungeon);
COMPONENT(UIPopup_ForceDailyDungeonClear);
COMPONENT(TempleArena);

} // namespace game
