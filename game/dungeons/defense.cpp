// The underground defense: its levels, its 240 runners and its moon stones.

#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "engine/widget/list_view.h"
#include "game/battle/battle_manager.h"
#include "game/battle/map_binding.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/constants.h"
#include "game/core/event_bus.h"
#include "game/core/prefs_util.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/data/presets.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/floor_row.h"
#include "game/dungeons/key_popups.h"
#include "game/dungeons/key_rules.h"
#include "game/dungeons/runner_arena.h"
#include "game/flow/mode_spec.h"
#include "game/ui/popup_openers.h"

namespace game {
namespace {

using GameUtil::GetCommaFormat;

/// Counted from 0.
constexpr std::string_view SelectedLevelKey = "saved_select_defense_level";

constexpr double WaveSeconds = 2;
constexpr double SubwayPeriod = 10;
constexpr double SubwaySeconds = 2;

/// By their numbers, whatever the order of their rows.
TableData::CommonData::List Levels()
{
    TableData::CommonData::List levels = TableManager::Instance()->commonData.GetDefenseLevels();
    std::ranges::sort(levels, {}, &TableData::Common::index);
    return levels;
}

/// With the job and the abilities that the player has chosen for the defense.
double PowerInDefense()
{
    const StatPages pages = PagesOf(ModeOf(SceneType::DefenseScene).ownPresets);
    return ComputeStats(*DataManager::Instance(), *TableManager::Instance(), pages).PowerDmg();
}

class UIPopup_DefenseClear : public KeyResultPopup {
public:
    void SetData(const DefenseRun& run, double playTime)
    {
        Announce();
        title->SetText(IsSweep() || run.isFull ? Tr("소탕 성공") : Tr("소탕 실패"));
        killCountTxt->SetText(Tr("{0}마리", GetCommaFormat(run.kills)));
        playTimeTxt->SetText(PlayTimeText(playTime));
        rewardCountTxt->SetText(Tr("달의 원석 {0}개", GetCommaFormat(run.stones)));
        bonusRewardCountTxt->SetText(Tr("달의 원석 {0}개", GetCommaFormat(run.Bonus())));
    }

    VIEWS(BaseViews<KeyResultPopup>(this), killCountTxt, playTimeTxt, rewardCountTxt, bonusRewardCountTxt)

private:
    View<Label> killCountTxt;
    View<Label> playTimeTxt;
    View<Label> rewardCountTxt;
    View<Label> bonusRewardCountTxt;
};

class DefenseLevelRow : public FloorRow {
public:
    View<Label> minDmgTxt;
    VIEWS(BaseViews<FloorRow>(this), minDmgTxt)
};

class UIPopup_Defense : public KeyEntryPopup {
public:
    VIEWS(BaseViews<KeyEntryPopup>(this), levels, levelNameTxt, myDmgTxt, recommendTxt)

private:
    void OnCreated() override
    {
        KeyEntryPopup::OnCreated();
        SubscribeWhileShown(*this, UI::DefenseDmgRefresh, [this] { Refresh(); });
    }

    void Open() override
    {
        Refresh();
        levels->ScrollToItem(selected.value_or(0));
    }

    void Refresh() override
    {
        DataManager& player = *DataManager::Instance();
        const DefenseRun best = BestDefenseRun(player);
        ShowBestRun(DungeonRecord(player, DefenseRecord), Tr("처치 : {0}", best.kills),
                    Tr("획득 달의원석 : {0}", best.stones));

        power = PowerInDefense();
        selected = OpenLevel(PrefsUtil::GetInt(SelectedLevelKey));
        if (selected)
            PrefsUtil::SetInt(SelectedLevelKey, *selected);

        const TableData::Common* level = selected ? Levels()[*selected] : nullptr;
        SetEnterable(level);
        levelNameTxt->SetText(level ? Tr(level->title) : Text{});
        recommendTxt->SetText(level ? Tr("권장 전투력 {0}이상", GetCommaFormat(level->value2)) : Text{});
        myDmgTxt->SetText(Tr("나의 전투력 {0}", GameUtil::GetDamageFormat(power)));
        levels->Show<DefenseLevelRow>(Levels().size(), [this](DefenseLevelRow& row, int tab) { FillRow(row, tab); });
    }

    /// The one that is asked for if the player's power opens it, or else the highest that it does.
    std::optional<int> OpenLevel(int asked) const
    {
        const auto rows = Levels();
        std::optional<int> open;
        for (int tab = 0; tab < std::ssize(rows) && open != asked; ++tab)
            if (rows[tab]->value1 <= power)
                open = tab;
        return open;
    }

    void FillRow(DefenseLevelRow& row, int tab)
    {
        const TableData::Common& level = *Levels()[tab];
        const Text need = Tr("전투력 {0} 이상", GetCommaFormat(level.value1));
        const bool isLocked = level.value1 > power;
        row.minDmgTxt->SetText(need);
        row.Show(Tr(level.title), {.isChosen = tab == selected, .isLocked = isLocked}, [this, tab, isLocked, need] {
            if (isLocked)
                return UIManager::Instance()->ShowToast(need, Sfx::Error);
            PlaySound(Sfx::Click);
            PrefsUtil::SetInt(SelectedLevelKey, tab);
            Refresh();
        });
    }

    bool MayEnter() override { return selected && KeyEntryPopup::MayEnter(); }

    Task<bool> Sweep(int) override
    {
        DataManager& player = *DataManager::Instance();
        const DefenseRun best = BestDefenseRun(player);
        SaveKeyPayment(DungeonType::Defense, PayDefense(player, *TableManager::Instance(), best));
        ShowPopup<UIPopup_DefenseClear>(Spec().result, best, 0.0);
        co_return true;
    }

    View<ListView> levels;
    View<Label> levelNameTxt;
    View<Label> myDmgTxt;
    View<Label> recommendTxt;
    double power = 0;
    std::optional<int> selected; ///< The tab; none if no level is open.
};

/// From its place at the right to the same place at the left, again and again.
Routine PassingSubway(Ref<Object> train)
{
    for (const Vec2 start = train->position; train;) {
        train->position = start;
        train->SetActive(true);
        MoveTo(*train, {-start.x, start.y}, SubwaySeconds, {.ease = Ease::Linear});
        co_await Seconds(SubwaySeconds);
        if (train)
            train->SetActive(false);
        co_await Seconds(SubwayPeriod - SubwaySeconds);
    }
}

class DefenseArena : public RunnerArena {
    void OnCreated() override
    {
        RunnerArena::OnCreated();
        rules.stepsWhileHunting = true;
    }

    void Prepare(MapBinding& map) override
    {
        RunnerArena::Prepare(map);
        Start(PassingSubway(*map.firstSpawnPos));
    }

    const TableData::Defense* Order(int order) const
    {
        return TableManager::Instance()->defenseInfo.GetDefense(level, order);
    }

    Task<> Run(bool) override
    {
        level = PrefsUtil::GetInt(SelectedLevelKey) + 1;
        stones = 0;
        const auto rows = Levels();
        BeginWaves(Tr(level >= 1 && level <= std::ssize(rows) ? rows[level - 1]->title : "지하방어"));

        if (!Order(1))
            throw DataError("defense {} has no waves", level);

        double sent = 0;
        for (int order = 1; const TableData::Defense* row = Order(order); ++order)
            for (const int count : row->Counts())
                for (int runner = 0; runner < count; ++runner) {
                    co_await SendRunner(row->hp, order);
                    SetProgress(++sent / IntDefine::MaxDefenseMonsterCount);
                    co_await Seconds(WaveSeconds / count);
                }

        // With all the waves, the last runner's death ends it.
        co_await Until([] { return BattleManager::Instance()->monsterArray.empty(); });
        EndDefense();
    }

    bool IsFull() const { return kills >= IntDefine::MaxDefenseMonsterCount; }

    void OnRunnerKilled(const DefMonster& runner) override
    {
        if (const TableData::Defense* row = Order(runner.spawnOrder))
            stones += row->reward_count;
        if (IsFull())
            EndDefense();
    }

    void OnDefenseEnded(double playTime) override
    {
        const DefenseRun result{kills, stones, IsFull()};
        if (HasKeys()) {
            DataManager& player = *DataManager::Instance();
            RecordDefense(player, *TableManager::Instance(), level, result);
            SaveKeyPayment(DungeonType::Defense, PayDefense(player, *TableManager::Instance(), result));
        }
        ShowPopup<UIPopup_DefenseClear>(Spec().result, result, playTime);
    }

    int level = 1;
    int64_t stones = 0;
};

} // namespace

COMPONENT(DefenseLevelRow);
COMPONENT(UIPopup_Defense);
COMPONENT(UIPopup_DefenseClear);
COMPONENT(DefenseArena);

} // namespace game
