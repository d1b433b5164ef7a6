// The entrance to the two mutation bosses, with their grades.

#include "engine/scene/template.h"
#include "engine/widget/list_view.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/items.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/dungeons/mutation_help.h"
#include "game/dungeons/mutation_result.h"
#include "game/dungeons/mutation_rules.h"
#include "game/hud/banners.h"
#include "game/hud/growth_popup.h"
#include "game/server/network_manager.h"
#include "game/server/transport.h"
#include "game/ui/gated_tabs.h"
#include "game/ui/item_card.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

/// Of the server's time: the tiers are good for a minute.
constexpr size_t ComparedTimeLength = 16;
constexpr std::string_view TiersMissing = "티어 정보를 불러오지 못했습니다.";
constexpr int NumbersOfAGrade = 4;
constexpr int HighestRewardGrade = 6;

/// Those of the server that the table has rewards for.
std::span<const DBData::DayTier> DayTiers()
{
    const std::span tiers = DataManager::Instance()->tierInfo.dayTier;
    // Cutting to the shorter list lets one index serve both the tiers and the reward rows: 12
    // tiers against 10 rows give 10. The span looks into the live list, so fetch it anew and do
    // not keep it across a reload.
    return tiers.first(std::min(tiers.size(), TableManager::Instance()->raidInfo2Data.Rows().size()));
}

size_t GradeCount(int level)
{
    // This is the bound for each row index used below. For the second boss it can change whenever
    // the tiers are loaded again.
    return level == 1 ? TableManager::Instance()->raidInfoData.Rows().size() : DayTiers().size();
}

Text Score(double score)
{
    return Raw(GameUtil::GetDamageFormat(score));
}

Text GearRange(int lowest, int highest)
{
    // Gear numbers start at 1 and run four to a grade. Number 5 gives (5 - 1) / 4 + 1 = grade 2
    // and 5 - 4 = 1 star; number 24 gives grade 6 with 4 stars. Above 24 the grade stays at 6 and
    // the stars count on, so 25 has 5.
    const auto gradeOf = [](int number) {
        return number < 1 ? HighestRewardGrade : std::min((number - 1) / NumbersOfAGrade + 1, HighestRewardGrade);
    };
    const auto name = [&](int number) { return Tr(GameUtil::MutationGradeText(gradeOf(number))); };
    const auto stars = [&](int number) { return number - NumbersOfAGrade * (gradeOf(number) - 1); };
    return Tr("{0} {1}등급~{2} {3}등급", name(lowest), stars(lowest), name(highest), stars(highest));
}

// One row of the grade list. It holds no grade itself: the popup fills it by index through
// SetItemData and hands it the action for its info button.
class MutationGradeInfoItem : public Component {
public:
    // The index must be below GradeCount(level), since the rows are read without a check.
    void SetItemData(int level, int index, std::string_view ownTier)
    {
        std::string_view tier;
        if (level == 1) {
            const TableData::RaidInfo& grade = TableManager::Instance()->raidInfoData.Rows()[index];
            tier = grade.tier;
            gradeText->SetText(Tr("{0}등급", tier));
            tierText->SetText(Tr("최고 점수 {0} 이상", Score(grade.tierValue)));
        } else {
            const DBData::DayTier& dayTier = DayTiers()[index];
            // The second boss's tiers are told apart by their code, while the label shows their
            // translated name. The icon and the mark on the player's own row go by the code.
            tier = dayTier.code;
            gradeText->SetText(Tr(dayTier.tier));
            tierText->SetText(Tr("{0} 이상", Score(dayTier.max)));
        }
        gradeIcon->SetSprite(MutationGradeIcon(level, tier));
        ownMark.SetActive(tier == ownTier);
    }

    std::function<void()> onInfo;
    VIEWS(gradeIcon, gradeText, tierText, ownMark, itemInfoBtn)

private:
    void OnCreated() override
    {
        // The handler looks up onInfo at the click, so refilling a row replaces its action without
        // adding a second listener. It has to be set before the button can be pressed, as calling
        // an empty function throws.
        itemInfoBtn->onClick.Listen(*this, [this] { onInfo(); });
    }

    View<Image> gradeIcon;
    View<Label> gradeText;
    View<Label> tierText;
    View<> ownMark;
    View<Button> itemInfoBtn;
};

/// What a grade pays. It is stacked, so that the back key closes it alone.
class MutationRewardTooltip : public UIBase {
public:
    void Show(int shownLevel, int row)
    {
        // Without this the upper bound of the clamp below would be -1, under its lower bound,
        // which std::clamp does not allow.
        if (GradeCount(shownLevel) == 0)
            return;
        level = shownLevel;
        // The arrows rely on this clamp to stop at the ends: with 10 grades, a step forward from
        // row 9 asks for 10 and stays at 9.
        tooltipIndex = std::clamp(row, 0, static_cast<int>(GradeCount(level)) - 1);
        level == 1 ? ShowGrade() : ShowTier();
        RegisterPopup();
    }

    VIEWS(tooltipTitleText, line, leftBtn, rightBtn, closeTooltipBtn)

private:
    struct Line {
        void Show(Text name, Text amount) const
        {
            caption->SetText(std::move(name));
            value->SetText(std::move(amount));
        }

        View<Label> caption;
        View<Label> value;
        VIEWS(caption, value)
    };

    void OnCreated() override
    {
        leftBtn->onClick.Listen(*this, [this] { Turn(-1); });
        rightBtn->onClick.Listen(*this, [this] { Turn(1); });
        closeTooltipBtn->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    void Turn(int step)
    {
        PlaySound(Sfx::Click);
        Show(level, tooltipIndex + step);
    }

    void ShowGrade()
    {
        const TableData::RaidInfo& grade = TableManager::Instance()->raidInfoData.Rows()[tooltipIndex];
        const int draws = grade.rewardCount;
        tooltipTitleText->SetText(Tr("{0}등급 보상", grade.tier));
        // The table's amounts are for one draw. A minimum of 5 with 3 draws is shown as 15, while
        // the chance in the next line is left as it is.
        line[0].Show(GoodsName("soul_stone"), Tr("{0}~{1}", grade.soulMin * draws, grade.soulMax * draws));
        line[1].Show(GoodsName("roul_key"),
                     Tr("{0}~{1} ({2}%)", grade.rouletteMin * draws, grade.rouletteMax * draws, grade.rouletteRate));
        line[2].Show(Tr("장비"), GearRange(grade.itemGradeMin, grade.itemGradeMax));
        // ShowTier may have hidden this line, so it has to be switched on again.
        line[2].value.Owner().Parent()->SetActive(true);
    }

    void ShowTier()
    {
        const TableData::RaidInfo2& pay = TableManager::Instance()->raidInfo2Data.Rows()[tooltipIndex];
        // The tier's name and its pay are matched by position alone, which holds because DayTiers
        // is cut to the length of the reward table.
        tooltipTitleText->SetText(Tr("{0}등급 보상", Tr(DayTiers()[tooltipIndex].tier)));
        line[0].Show(GoodsName("awaken_coin"), Raw(std::to_string(pay.awaken_coin)));
        line[1].Show(GoodsName("roul_key"), Raw(std::to_string(pay.rouletteGoods)));
        line[2].Show(GoodsName("honor_coin"), Raw(std::to_string(pay.honor_coin)));
        // The third line appears only while the season flag is "Y".
        line[2].value.Owner().Parent()->SetActive(DataManager::Instance()->raidSeason == "Y");
    }

    View<Label> tooltipTitleText;
    std::array<Line, 3> line;
    View<Button> leftBtn;
    View<Button> rightBtn;
    View<Button> closeTooltipBtn;
    int level = 1;
    int tooltipIndex = 0;
};

// The entrance popup. Opening it or changing the tab leads to ChoiceMap, which draws the grades
// from what is already loaded and, if that is out of date, starts a load that draws them again.
// Entering hands the level and the free flag over through the MutationChoice service; a sweep
// settles at once with the best score.
class UIPopup_Mutation : public EntryPopup {
public:
    VIEWS(BaseViews<EntryPopup>(this), tabs, poster, rankStateOpenObj, rankStateCloseObj, gradeIcon, gradeText,
          currentMaxScoreText, grades, tooltipPanel, freeBtn, helpBtn)

private:
    // Levels count from 1 and tabs from 0, so this depends on the tab order set in OnCreated.
    int Level() const { return tabs->Current() + 1; }
    static double Best() { return DataManager::Instance()->account.maxRaid; }
    static bool ReachesSecondBoss() { return TableManager::Instance()->raidInfoData.GetJoinCheckRaid2Score(Best()); }

    void OnCreated() override
    {
        EntryPopup::OnCreated();
        tabs->Order({"MutantTab", "GoblinTab"});
        // The tabs keep quiet on a refusal because AdmitsSecondBoss shows its own message when the
        // score is too low.
        tabs->refusesSilently = true;
        tabs->admits = [](int tab) { return tab == 0 || AdmitsSecondBoss(); };
        tabs->onChanged.Listen(*this, [this](int) { ChoiceMap(); });
        freeBtn->onClick.Listen(*this, [this] { GoMutationFreeMode(); });
        helpBtn->onClick.Listen(*this, [] { ShowMutationHelp(DayTiers()); });
    }

    static bool AdmitsSecondBoss()
    {
        if (!IsMutationUnlocked(2))
            return false;
        if (!ReachesSecondBoss())
            UIManager::Instance()->ShowToast(Tr("돌연변이 LL등급을 찍은 유저만 입장 가능합니다."));
        return ReachesSecondBoss();
    }

    void Open() override
    {
        BeginVisit();
        // The second boss's tab must not be showing for a player whose best score does not admit
        // him. ChoiceMap is called below in either case, so the popup is filled even if no tab
        // changes.
        if (!ReachesSecondBoss())
            tabs->Open(0);
        ChoiceMap();
    }

    void Close() override
    {
        tierLoad.Stop(); // Whoever leaves no longer waits for them.
        tooltipPanel->ClosePopup();
        EntryPopup::Close();
        // The damage view is left alone while the player is entering a run or another content
        // popup is open.
        if (!isEntering && !UIManager::Instance()->IsOpenUI(UIType::PopupContent))
            ShowAtkDmgView(false);
    }

    void ChoiceMap()
    {
        ShowGrades();
        // The empty case needs its own test, because every string starts with an empty one and the
        // first load would never begin. After that, a new load starts only when the server's time
        // no longer begins with the stored stamp.
        if (tiersLoadedAt.empty() || !DataManager::Instance()->sTime.starts_with(tiersLoadedAt))
            tierLoad.Restart(LoadServerTierInfo());
    }

    Routine LoadServerTierInfo()
    {
        // Later loads run unseen, since the list already shows the earlier tiers.
        const BusyIndicator busy(tiersLoadedAt.empty() ? Indicator::WhenLate : Indicator::Never);
        // On a failure the stamp stays as it was, so the next ChoiceMap tries again.
        if (!co_await NetworkManager::API().LoadTier())
            co_return TellRefusal(TiersMissing);
        tiersLoadedAt = DataManager::Instance()->sTime.substr(0, ComparedTimeLength);
        // Filled once and not replaced by later loads. The rows follow the newest tiers, but the
        // player's own tier does not.
        if (firstTiers.empty())
            firstTiers = DataManager::Instance()->tierInfo.dayTier;
        ShowGrades();
    }

    void ShowGrades()
    {
        const GradeLadder ladder(Level(), *TableManager::Instance(), firstTiers);
        // The ladder is local, so its answer is copied into the member. This must come before the
        // list is filled, as the rows compare themselves with it.
        ownTier = ladder.TierOf(Best());
        grades->Show<MutationGradeInfoItem>(GradeCount(Level()), [this](MutationGradeInfoItem& row, int index) {
            row.SetItemData(Level(), index, ownTier);
            row.onInfo = [this, index] {
                PlaySound(Sfx::Click);
                tooltipPanel->Show(Level(), index);
            };
        });
        // The next grade to reach stands over the player's own.
        const auto own = std::ranges::find(ladder.grades, ownTier, &MutationGradeData::tier);
        // Two rows above the player's own are scrolled to: place 5 gives row 3, and place 1 gives
        // -1, raised to 0. A tier that is not found counts as the place after the last. The test
        // for an empty list keeps the clamp's bounds in order.
        if (grades->Count() > 0)
            grades->ScrollToItem(std::clamp<int>(own - ladder.grades.begin() - 2, 0, grades->Count() - 1));
        Refresh();
    }

    void Refresh() override
    {
        poster->SetSprite({"AtlasMutation", fmt::format("portrait{}", Level())});
        rankStateOpenObj.SetActive(Best() > 0);
        rankStateCloseObj.SetActive(Best() <= 0);
        currentMaxScoreText->SetText(Score(Best()));
        if (!ownTier.empty())
            gradeIcon->SetSprite(MutationGradeIcon(Level(), ownTier));
        const std::span tiers = DayTiers();
        // The own tier comes from the first load but is looked up in the current list, so its code
        // may be absent there. The text is then left empty.
        const auto named = std::ranges::find(tiers, ownTier, &DBData::DayTier::code);
        gradeText->SetText(Level() == 1 ? Tr("{0}등급", ownTier) : named != tiers.end() ? Tr(named->tier) : Text{});

        const int left = SecondMutationEntries(*DataManager::Instance());
        // Only the second boss has a limited number of entries. With 2 of 3 left, its button shows
        // (2/3).
        SetEnterable(Level() == 1 || left > 0);
        if (Level() == 2 && left > 0)
            enterBtn->SetText(
                Tr("입장하기 ({0}/{1})", left, TableManager::Instance()->commonData.GetMutation2LimitCount()));
    }

    void GoMutationFreeMode()
    {
        // The flag is up only during this call, so MayEnter and OnEntering have to be reached
        // before Enter returns. Clearing it keeps the next ordinary entry from being taken for a
        // free one.
        isFreePress = true;
        Enter();
        isFreePress = false;
    }

    // TurnAway runs only when there are no grades, and its result then becomes the answer.
    bool HasGrades() const { return GradeCount(Level()) > 0 || TurnAway(TiersMissing); }

    bool MayEnter() override
    {
        // The checks stop at the first that fails, so payment is looked at last, and a free entry
        // skips it.
        return IsMutationUnlocked(Level()) && IsOutsideDungeons(false) && HasGrades() &&
               (isFreePress || CanPayMutation(Level(), 1));
    }

    // The arena copies this when it is created, so it has to be written before then.
    void OnEntering() override { Service<MutationChoice>() = {Level(), isFreePress}; }

    bool MaySweep(int times) override
    {
        return IsMutationUnlocked(Level()) && HasGrades() && CanPayMutation(Level(), times);
    }

    Task<bool> Sweep(int times) override
    {
        // Those that follow from the result popup count for no quest.
        if (!UIManager::Instance()->IsOpenUI(Spec().result))
            CountMutationQuests();
        // No fight takes place: the best score stands in for a played one, and the number of
        // sweeps is passed on for the settlement to handle.
        SettleMutation({.level = Level(), .score = Best(), .times = times, .isSweep = true});
        co_return true;
    }

    View<GatedTabs> tabs;
    View<Image> poster;
    View<> rankStateOpenObj;
    View<> rankStateCloseObj;
    View<Image> gradeIcon;
    View<Label> gradeText;
    View<Label> currentMaxScoreText;
    View<ListView> grades;
    View<MutationRewardTooltip> tooltipPanel;
    View<Button> freeBtn;
    View<Button> helpBtn;

    std::string ownTier;
    std::vector<DBData::DayTier> firstTiers; ///< The player's own tier goes by the scores that were loaded first.
    std::string tiersLoadedAt;
    bool isFreePress = false;
    // Restarting replaces a load that is still running, so two of them do not overlap.
    RoutineGroup tierLoad{this, Step::RealTime};
};

} // namespace

COMPONENT(MutationGradeInfoItem);
COMPONENT(MutationRewardTooltip);
COMPONENT(UIPopup_Mutation);

} // namespace game
