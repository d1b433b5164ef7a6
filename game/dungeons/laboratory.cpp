// The mimic laboratory: as many mimics as the hero can catch in the time, of which each kind pays its own currency.

#include "engine/scene/template.h"
#include "game/battle/battle_manager.h"
#include "game/battle/fighter.h"
#include "game/battle/monster.h"
#include "game/core/amount_text.h"
#include "game/core/rand_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/daily_entry.h"
#include "game/dungeons/daily_rules.h"
#include "game/dungeons/dungeon_arena.h"
#include "game/dungeons/dungeon_counter.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"
#include "game/ui/goods_icons.h"
#include "game/ui/popup_openers.h"

#include <numeric>

namespace game {
namespace {

// Bounds of the random value that a dead mimic's Respawn() is given.
constexpr float ShortestRespawn = 4;
constexpr float LongestRespawn = 6;
/// After the mimics of a further run have appeared.
constexpr double ReleaseDelay = 1;
constexpr float HpBarOffset = 0.35f;

/// By the place in `MimicKinds`.
constexpr std::string_view SpawnRateTexts[] = {"골드 {0}%", "소울 {0}%", "링크스톤 {0}%", "다이아 {0}%", "매회 1마리"};

// The entries still left, not those used: the popups allow a run only while it is above 0.
int PlayCount()
{
    return DailyRecord(*DataManager::Instance(), MimicRecord).playCount;
}

// With 2 entries left and a limit of 3 this reads "2/3".
Text CountLine()
{
    return Raw(fmt::format("{}/{}", PlayCount(), TableManager::Instance()->commonData.GetMimicLimitCount()));
}

Text Pieces(double amount)
{
    return Tr("{0}개", GameUtil::GetCommaFormat(amount));
}

/// One kind in a popup: its picture, a line about it, and what it pays.
struct MimicCard {
    View<Image> picture;
    View<Label> captionTxt;
    View<Image> goods;
    View<Label> amountTxt;
    VIEWS(picture, captionTxt, goods, amountTxt)

    void Show(const MimicKind& kind, Text caption, Text amount) const
    {
        picture->SetSprite({"AtlasDungeon", std::string(kind.name)});
        captionTxt->SetText(std::move(caption));
        LoadGoodsImg(*goods, kind.currency);
        amountTxt->SetText(std::move(amount));
    }
};

// The entry popup: a card for each kind with its spawn rate and its pay per kill, and the entries
// left.
class UIPopup_Mimic : public EntryPopup {
public:
    VIEWS(BaseViews<EntryPopup>(this), kind, playCountTxt)

private:
    void Refresh() override
    {
        SetEnterable(PlayCount() > 0);
        playCountTxt->SetText(CountLine());
        const Tables& tables = *TableManager::Instance();
        for (size_t place = 0; place < kind.size(); ++place) {
            // The cards, MimicKinds and SpawnRateTexts share one index, so a reordered or added
            // kind needs its text at the same place.
            const MimicKind& shown = MimicKinds[place];
            const TableData::DungeonMimic* row = tables.dungeonMimics.GetDungeonMimics(shown.name);
            const double pay = MimicPayPerKill(*DataManager::Instance(), tables, shown);
            // A kind without a table row shows a rate of 0. The last text has no placeholder and
            // ignores the rate. Gold is a bare number, while the other currencies are counted in
            // pieces.
            kind[place].Show(shown, Tr(SpawnRateTexts[place], row ? row->spawnRate : 0),
                             shown.currency == "gold" ? Raw(GameUtil::GetCommaFormat(pay)) : Pieces(pay));
        }
    }

    // The tests stop at the first failure, so the player is told one reason and not several.
    bool MayEnter() override { return Spec().IsUnlocked() && IsOutsideDungeons() && HasEntriesLeft(PlayCount()); }

    void OnEntering() override
    {
        CountDailyEntry(QuestType::DAILY_QUEST_DUNGEON_MIMIC, GuideType::GUIDE_DUNGEON_MIMIC_ONE_CHALLENGE);
    }

    std::array<MimicCard, MimicKinds.size()> kind;
    View<Label> playCountTxt;
};

// The result popup: the kills and earnings of the run by kind, with a dash where a kind paid
// nothing.
class UIPopup_MimicClear : public ResultPopup {
public:
    void SetData(const MimicPay& pay)
    {
        for (size_t place = 0; place < kind.size(); ++place)
            kind[place].Show(MimicKinds[place], Raw(fmt::format("x{}", pay.kills[place])),
                             pay.amounts[place] > 0 ? Pieces(pay.amounts[place]) : Raw("-"));
        NotifyPlayerCountView();
    }

    VIEWS(BaseViews<ResultPopup>(this), kind, playCountTxt)

private:
    void NotifyPlayerCountView() override { playCountTxt->SetText(CountLine()); }
    // Unlike MayEnter() this does not ask whether the player is outside the dungeons, as the popup
    // is opened from within one.
    bool MayRetry() override { return Spec().IsUnlocked() && HasEntriesLeft(PlayCount()); }

    std::array<MimicCard, MimicKinds.size()> kind;
    View<Label> playCountTxt;
};

/// The HUD's count of each kind.
class MimicCounters : public HudPanel {
public:
    // Called at the start of a run, where it also brings the panel into view, and again after each
    // death.
    void Show(const MimicKills& kills)
    {
        root.SetActive(true);
        for (size_t place = 0; place < kills.size(); ++place)
            count[place]->SetText(Raw(fmt::format("x {}", kills[place])));
    }

    void AllDispose() override { root.SetActive(false); }

    VIEWS(root, count)

private:
    View<> root;
    std::array<View<Label>, MimicKinds.size()> count;
};

// The hunt itself. Run() resets the counts and places the mimics, and the hero's first move or hit
// starts the clock. Each death is counted and the same monster is sent back with newly drawn
// traits, so the number of mimics stays level until the clock calls Finish(), which pays for the
// kills.
class MimicArena : public DungeonArena {
    Task<> Run(bool isRetry) override
    {
        // The three fields outlive a run, so a retry has to clear them before it spawns anything.
        kills = {};
        hasKeyMonster = false;
        // Stays off through the waits below, so that a stir during them cannot start the clock.
        isClockAtRest = false;
        Hud<BossBar>().Open({.name = Tr("차원의 연구소"), .showsHp = false});
        ShowKills();
        if (isRetry) {
            HoldHero(true);
            co_await Interlude();
        }

        const int count = TableManager::Instance()->commonData.GetMimicSpawnCount();
        // NextMimic() supplies the traits, so the mimics of one spawn can be of different kinds.
        BattleManager::Instance()->MonsterSpawn("ExtraMonster001", count, [this] { return NextMimic(); });
        if (isRetry)
            co_await Seconds(ReleaseDelay);
        HoldHero(false);
        // Comes last, once the hero is free; from here on OnHeroStirred() has an effect.
        isClockAtRest = true;
    }

    // Chooses the traits of a mimic: the key mimic on the first call of a run, a random kind
    // afterwards.
    MonsterTraits NextMimic()
    {
        const Tables& tables = *TableManager::Instance();
        const TableData::DungeonMimic* row = nullptr;
        // The exchange sets the flag while reading it, so the key mimic is asked for once in a
        // run, even if its row turns out to be absent.
        if (!std::exchange(hasKeyMonster, true))
            row = tables.dungeonMimics.GetDungeonMimics(MimicKinds[KeyMimic].name);
        // Reached on later calls, and on the first one if the key mimic has no row.
        if (!row)
            row = DrawMimic(tables, RandUtil::Range(0.0f, 10000.0f));
        if (!row)
            throw DataError("there are no mimics");
        // The row's name is also what OnMonsterDied() looks up in MimicKinds, so both must be
        // spelled alike for a kill to count.
        return {.info = {.name = row->name,
                         .hp_y = HpBarOffset,
                         .skinName = row->name,
                         .addressablePath = row->addressablePath},
                .hp = row->mimicHp,
                .evasion = Evasion(),
                .hitRules = {.isHitTypeDungeon = true},
                .isDontTracking = true,
                .fixedSpeed = static_cast<float>(row->mimicSpeed)};
    }

    /// The time runs from his first step or the first hit.
    void OnHeroStirred() override
    {
        // The exchange lowers the flag at the first stir, so later steps and hits do not start the
        // clock over. A stir after the end of the run starts nothing either.
        if (std::exchange(isClockAtRest, false) && IsRunning())
            StartClock({TableManager::Instance()->commonData.GetMimicPlayTime()}, [this] { Finish(); });
    }

    void OnMonsterHurt(Monster&, double, int) override { OnHeroStirred(); }

    void OnMonsterDied(Monster& mimic) override
    {
        const auto kind = std::ranges::find(MimicKinds, mimic.Traits().info.name, &MimicKind::name);
        // A name that is not in MimicKinds adds to no count, but the mimic still returns.
        if (kind != MimicKinds.end())
            ++kills[kind - MimicKinds.begin()];
        ShowKills();

        // Those that come back are no longer shy.
        MonsterTraits next = NextMimic();
        next.isDontTracking = false;
        // The new traits go in before the respawn, so the monster comes back as its new kind.
        mimic.Setup(std::move(next));
        // Drawn for each death, so mimics killed together need not return together.
        mimic.Respawn(RandUtil::Range(ShortestRespawn, LongestRespawn));
    }

    void ShowKills() const
    {
        Hud<MimicCounters>().Show(kills);
        Hud<DungeonCounter>().SetDungeonHUDText(
            Tr("총 처치 실험체 : {0}마리", std::accumulate(kills.begin(), kills.end(), 0)));
    }

    void Finish()
    {
        // Keeps a run that is already over from being paid.
        if (!EndRun())
            return;
        BattleManager::Instance()->UnloadMonsters();
        // Empty if the run cannot be paid; the player is then told that his entries do not
        // suffice.
        const std::optional<MimicPay> pay = PayMimicRun(*DataManager::Instance(), *TableManager::Instance(), kills);
        if (pay) {
            QuestManager::AddQuestTodayProgressPoint(QuestType::DAILY_QUEST_DUNGEON_MIMIC, 1);
            // Both the save and the red dots work from the receipt, so they cover just what this
            // payment changed.
            PendingSaves::Instance()->Send(Change::Of(pay->receipt));
            RedDotNotificationManager::Instance()->Refresh(pay->receipt);
        } else {
            TurnAway("입장횟수가 부족합니다.");
        }
        // Opened even without pay, so that the player still sees his kills.
        ShowPopup<UIPopup_MimicClear>(Spec().result, pay.value_or(MimicPay{.kills = kills}));
    }

    // By the place in MimicKinds, like the cards and the HUD's counters.
    MimicKills kills{};
    // Stays true after the key mimic's death; it tells that the run has had its turn, not that one
    // is alive.
    bool hasKeyMonster = false;
    bool isClockAtRest = false; ///< The hunt may begin, and has not.
};

} // namespace

COMPONENT(UIPopup_Mimic);
COMPONENT(UIPopup_MimicClear);
COMPONENT(MimicCounters);
COMPONENT(MimicArena);

} // namespace game
