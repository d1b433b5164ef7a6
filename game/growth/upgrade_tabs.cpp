/*
 * Fills the rows of both tabs from table definitions and turns a held button into purchases. A row
 * finds the player's record by its key, lets the upgrade rules charge for it, then credits quests
 * and hands the change to PendingSaves. The stat rows share the chosen step through UpgradeChoice.
 * The connector rows share one routine handle through ConnectResultShow, so a new attempt waits
 * until the last result has been shown.
 */
#include "engine/draw/particles.h"
#include "engine/widget/list_view.h"
#include "engine/widget/toggle.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/rand_util.h"
#include "game/data/quest_manager.h"
#include "game/data/upgrade_cost.h"
#include "game/growth/growth_tab.h"
#include "game/growth/upgrade_rules.h"
#include "game/server/pending_saves.h"
#include "game/ui/red_dots.h"

// The two tabs whose rows each have a button that is held to buy levels: the gold stats and the connector.

namespace game {
namespace {

using TableData::Common;

// The toggle's choice is an index into this, so the toggles must stand in the same order and
// number no more than these.
constexpr int StatSteps[] = {1, 10, 100};

/// The button only asks often; it is the showing of each result that sets the pace.
constexpr HoldClock ConnectHold{0, 0.05, 0.05};
/// Joining, fading in, standing and fading out take this long each.
constexpr double ConnectBeat = 0.12;
// Each half moves this far from the middle, so parted halves are 100 from each other.
constexpr float HalvesApart = 50;
// The banner's share of the result's opacity: at full showing the text has 1 and the banner 0.85.
constexpr float BannerOpacity = 0.85f;

// Keeps the stat's key rather than a pointer to its record, so that each drawing and each purchase
// looks the record up anew.
class StatsItem : public Component {
public:
    // The icon goes by the place in the list, not by the key: index 3 takes StatUpgrade_3.
    // Reordering the table's list therefore changes which icon a stat gets.
    void SetItemData(const Common& definition, int index)
    {
        DataManager& player = *DataManager::Instance();
        code = definition.type;
        icon->SetSprite(SpriteName{"AtlasStats", fmt::format("StatUpgrade_{}", index)});
        const GameData::Status* stat = player.statusList.Find(code);
        // A stat the player has no record of counts as locked, which also guards the use of the
        // pointer further down.
        const bool isOpen = stat && IsGoldStatOpen(player, definition);
        open.SetActive(isOpen);
        locked.SetActive(!isOpen);
        icon.Owner().opacity = isOpen ? 1 : 0.35f;
        if (!isOpen)
            return locked->SetText(Tr(definition.condition2));

        const StatOffer offer = OfferGoldStat(*TableManager::Instance(), *stat, Service<UpgradeChoice>().upgradeType);
        // The level shown is one less than the one stored: a stored 1 reads as Lv. 0.
        title->SetText(Tr(offer.next ? "{0} Lv. {1}" : "{0} Lv. {1}(MAX)", Tr(definition.title), stat->level - 1));
        current->SetText(ValueText(offer.current));
        next.SetActive(offer.next.has_value());
        // A hand that still holds the button hears from it that there is no more to gain.
        buy.SetActive(offer.next || buy.Owner().GetOrAdd<Button>().IsPressed());
        // At the last level the price is left as it was, since the button stays only for as long
        // as it is held.
        if (offer.next) {
            next->SetText(ValueText(*offer.next));
            // Gold equal to the price is enough, just as in RaiseGoldStat, which refuses only when
            // there is less.
            buy->Show(Raw(GameUtil::GetUnitFormat(offer.price)), offer.price <= player.goods.gold);
        }
    }

    VIEWS(icon, open, locked, title, current, next, buy, sparks)

private:
    void OnCreated() override
    {
        buy->OnHold(HoldFromPress, MenuLock::STATS_UPGRADE, [this] { return Buy(); });
        // Hides the button that was kept for the holding hand. Whether the next value is showing
        // tells if the stat can still rise, as SetItemData last left it.
        buy.Owner().GetOrAdd<Button>().onRelease.Listen(*this, [this] { buy.SetActive(next.Owner().IsActiveSelf()); });
    }

    Text ValueText(double value) const
    {
        // Rate stats get one decimal, so 12.5 reads 12.5%. The others get a shortened amount, with
        // a percent sign for all but atk.
        if (IsRateStat(code))
            return Raw(Format("{0:0.0}%", value));
        return Raw(GameUtil::GetUnitFormat(value) + (code == "atk" ? "" : "%"));
    }

    Attempt<> Buy()
    {
        DataManager& player = *DataManager::Instance();
        GameData::Status* stat = player.statusList.Find(code);
        if (!stat)
            return {NotOffered};

        // A newcomer who is short of gold is not held up: the press counts.
        const int step = Service<UpgradeChoice>().upgradeType;
        if (code == "atk")
            QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_ATK_UPGRADE, step);
        // The quest counts levels really gained: a step of 100 with 30 left adds 30, while the
        // tutorial above is given the full step.
        const int levelBefore = stat->level;
        if (const Attempt<> attempt = RaiseGoldStat(player.goods, *TableManager::Instance(), *stat, step); !attempt)
            return attempt;

        QuestManager::AddQuestProgressPoint(QuestManager::GetStatsQuestType(code), stat->level - levelBefore);
        // Level and gold are handed over together, since the purchase has changed both.
        PendingSaves::Instance()->Add({.lists = {Upload::Status}, .money = true}, Owner());
        if (stat->level < LastLevelOf(*stat)) {
            sparks->Play();
            PlaySound(Sfx::Enchant);
        }
        return {};
    }

    View<Image> icon;
    View<> open;
    View<Label> locked, title, current, next;
    View<PriceButton> buy;
    View<Particles> sparks;
    std::string code;
};

/// The gold stats, with the choice of how many levels a press buys.
class UIElement_Upgrade : public GrowthTab {
public:
    VIEWS(steps, stats)

private:
    void OnCreated() override
    {
        GrowthTab::OnCreated();
        // The choice lives in a service outside this tab, so a newly created tab has to put it
        // back to one level.
        Service<UpgradeChoice>().upgradeType = StatSteps[0];
        steps->onChanged.Listen(*this, [this](int choice) {
            Service<UpgradeChoice>().upgradeType = StatSteps[choice];
            RedDotNotificationManager::Instance()->Refresh(RedDotKey::Upgrade);
            PlaySound(Sfx::Click);
            // Each row's price and next value depend on the step, so they have to be worked out
            // again.
            Redraw();
        });
        stats->Show<StatsItem>(0, [this](StatsItem& row, int index) { row.SetItemData(*definitions[index], index); });
    }

    void Redraw() override
    {
        // Replaced before the count is set, because the row callback uses its index on this list.
        definitions = TableManager::Instance()->StatsList();
        stats->SetCount(definitions.size());
    }

    View<ToggleGroup> steps;
    View<ListView> stats;
    std::vector<const Common*> definitions;
};

/// Empty for a line that has no column.
std::string ConnectBonus(std::string_view line, const TableData::Connect& level)
{
    // The keys have to match a line's type letter by letter, with a single n: conect3 gives
    // buffGold. A new kind of line needs an entry here, or its bonus stays empty.
    const std::pair<std::string_view, FormatArgument> bonuses[] = {
        {"conect0", int64_t{level.atk}},    {"conect1", int64_t{level.addSkillDmg}},
        {"conect2", int64_t{level.addDmg}}, {"conect3", int64_t{level.buffGold}},
        {"conect4", level.criRate},         {"conect5", level.blessRate},
        {"conect6", level.soulRate},
    };
    for (const auto& [type, bonus] : bonuses)
        if (type == line)
            return FormatValue(bonus);
    return "";
}

/// The showing of the last attempt's result. While it runs, the buttons of all lines wait.
struct ConnectResultShow {
    // The same routine that the attempting row keeps as its own; each new attempt, from whichever
    // row, replaces it.
    RoutineHandle routine;
};

// A row has two looks, halves parted or joined, and a result that fades over them. Its own handle
// holds back redrawing, while the shared one holds back attempts from every row.
class ConectItem : public Component {
public:
    // The definition is taken over even during a showing; PlayAnim draws it at its end.
    void SetItemData(const Common& shown)
    {
        definition = shown;
        if (!showing.IsRunning()) // The new level would give the result away.
            Redraw();
    }

    VIEWS(left, right, title, level, bonus, chance, buy, banner, result, joining, success, failure)

private:
    void OnCreated() override
    {
        // While a result is being shown, the button gets the same answer as for a success, not a
        // refusal, and nothing is charged.
        buy->OnHold(ConnectHold, MenuLock::CONNECT_UPGRADE,
                    [this] { return Service<ConnectResultShow>().routine.IsRunning() ? Attempt<>() : Connect(); });
        buy.Owner().GetOrAdd<Button>().onRelease.Listen(*this, [this] {
            // PlayAnim parts the halves and redraws at its end when the button is no longer
            // pressed, so a release during the showing leaves both to it.
            if (showing.IsRunning())
                return;
            SetJoined(false);
            Redraw();
        });
    }

    // The showing ends with deactivation, perhaps halfway through a fade. Coming back therefore
    // starts from parted halves, an invisible result and the current level.
    void OnActivated() override
    {
        SetJoined(false);
        FadeResult(0);
        Redraw();
    }

    void Redraw()
    {
        DataManager& player = *DataManager::Instance();
        const Tables& tables = *TableManager::Instance();
        const GameData::Connect* line = player.connectList.Find(definition.type);
        if (!line)
            return;

        left->SetSprite(SpriteName{"AtlasStats", fmt::format("ContentLine_{}_0", line->type)});
        right->SetSprite(SpriteName{"AtlasStats", fmt::format("ContentLine_{}_1", line->type)});
        title->SetText(Tr(definition.title));
        level->SetText(Tr("+{0}", line->level));
        // Without a row for this level there are no numbers to fill in, so the bonus is left
        // blank.
        const TableData::Connect* row = tables.connectData.GetConnect(line->level);
        bonus->SetText(row ? Tr(definition.condition1, ConnectBonus(line->type, *row)) : Text());

        const std::optional<int> price = ConnectPrice(tables, *line);
        chance->SetText(price ? Tr("성공확률 {0}%", line->successRate) : Raw("MAX"));
        // A held button outlives the last level here too, until a redraw finds it released.
        buy.SetActive(price || buy.Owner().GetOrAdd<Button>().IsPressed());
        if (price)
            buy->Show(Raw(GameUtil::GetSeparatedDigits(*price)), *price <= player.goods.moonstone);
    }

    Attempt<> Connect()
    {
        DataManager& player = *DataManager::Instance();
        GameData::Connect* line = player.connectList.Find(definition.type);
        if (!line)
            return {NotOffered};
        const Attempt<bool> attempt =
            AttemptConnect(player.goods, *TableManager::Instance(), RandUtil::Shared(), *line);
        // Only a refusal leaves here. A failed roll goes on, since it has cost moon stones and
        // raised the chance, and so must be saved, shown and credited to the tutorial like a
        // success.
        if (!attempt)
            return {attempt.refusal};

        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_CONNECT, 1);
        PendingSaves::Instance()->Add({.lists = {Upload::Connect}, .money = true}, Owner());
        showing = Start(PlayAnim(attempt.result), Step::Frame, EndsOn::Deactivation);
        // One handle guards this row's drawing, the other the buttons of all rows; setting only
        // the first would let another row start an attempt meanwhile.
        Service<ConnectResultShow>().routine = showing;
        return {};
    }

    /// The halves stay joined from one attempt of a hold to the next.
    Routine PlayAnim(bool isSuccess)
    {
        success->Stop();
        failure->Stop();
        // The first showing of a hold takes four beats, 0.48 seconds; with the halves already
        // joined it takes three, 0.36 seconds.
        if (!isJoined) {
            SetJoined(true);
            joining->Play();
            co_await Seconds(ConnectBeat);
        }

        (isSuccess ? success : failure)->Play();
        PlaySound(isSuccess ? "커넥터성공음" : "커넥터실패음");
        // A failure shows only the text; FadeResult still sets the banner's opacity, which has no
        // effect while it is inactive.
        banner.SetActive(isSuccess);
        result->SetText(Tr("연결 {0}", Tr(isSuccess ? "성공" : "실패")));
        co_await Animate(ConnectBeat, Ease::OutQuad, [this](float share) { FadeResult(share); });
        co_await Seconds(ConnectBeat);
        co_await Animate(ConnectBeat, Ease::OutQuad, [this](float share) { FadeResult(1 - share); });

        // A button still held keeps the halves together for the next attempt. The redraw then
        // reveals the level and chance that SetItemData held back.
        SetJoined(buy.Owner().GetOrAdd<Button>().IsPressed());
        Redraw();
    }

    void SetJoined(bool joined)
    {
        isJoined = joined;
        const float gap = joined ? 0 : HalvesApart;
        left->Area().MoveTo({-gap, 0});
        right->Area().MoveTo({gap, 0});
    }

    void FadeResult(float opacity)
    {
        result.Owner().opacity = opacity;
        banner->opacity = opacity * BannerOpacity;
    }

    View<Image> left, right;
    View<Label> title, level, bonus, chance;
    View<PriceButton> buy;
    View<> banner;
    View<Label> result;
    View<Particles> joining, success, failure;
    // A whole copy, because later redraws need its title and bonus text as well as its key.
    Common definition;
    RoutineHandle showing;
    // Follows the halves' position, so that PlayAnim can tell whether the joining beat is still to
    // come.
    bool isJoined = false;
};

class ConectAdapter : public GrowthTab {
public:
    VIEWS(lines)

private:
    void OnCreated() override
    {
        GrowthTab::OnCreated();
        lines->Show<ConectItem>(0, [this](ConectItem& cell, int index) { cell.SetItemData(*definitions[index]); });
    }

    void OnActivated() override
    {
        // The fetch is not awaited, so the drawing below may still find the list empty.
        if (DataManager::Instance()->connectList.empty())
            Start(Fetch(Upload::Connect));
        Redraw();
    }

    void Redraw() override
    {
        definitions = TableManager::Instance()->ConnectList();
        // No rows before the player's lines are there, because a row without its record would draw
        // nothing.
        lines->SetCount(DataManager::Instance()->connectList.empty() ? 0 : definitions.size());
    }

    View<ListView> lines;
    std::vector<const Common*> definitions;
};

} // namespace

COMPONENT(StatsItem);
COMPONENT(UIElement_Upgrade);
COMPONENT(ConectItem);
COMPONENT(ConectAdapter);

} // namespace game
