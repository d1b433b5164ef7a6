/*
 * Runs the screens on which a held button rolls slots or ability cores anew. While the button is
 * held it calls the tab's `Act`, which checks, and then either rolls at once through the appraisal
 * rules or opens a question and leaves the roll to its answer. Each successful roll queues a save.
 * A roll made by holding is celebrated through the button's `onBought`, one made from the question
 * by the question itself. Since `Act` can also succeed without rolling, each tab records its own
 * rolls in `owedShine` or `rollsOfPress`.
 */
#include "engine/app/world.h"
#include "engine/draw/particles.h"
#include "engine/widget/list_view.h"
#include "game/core/audio_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/rand_util.h"
#include "game/data/items.h"
#include "game/data/presets.h"
#include "game/data/quest_manager.h"
#include "game/growth/appraisal_texts.h"
#include "game/growth/growth_tab.h"
#include "game/growth/preset_tabs.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_manager.h"

// The three tabs with one gold button that is held to roll anew: job ranks, titles and ability cores.

namespace game {

ENUM_NAMES(SlotKind, job, title)

namespace {

using GameData::JobStatus;

constexpr std::string_view NothingChosen = "재평가 대상을 선택해주세요.";
// The slots' button acts every frame, so this pause is what limits a hold to about 20 rolls a
// second.
constexpr double SecondsBetweenRolls = 0.05;
constexpr double ShineDelay = 0.25;
constexpr float ShineStrength = 0.6f;

/// From this learning step on every core is mythic, so losing one is not worth a question.
constexpr int FirstAllMythicStep = 4;
constexpr int FirstGlowingGrade = 4;
// Letters and colors are indexed by grade minus one: grade 1 takes F and the first color, grade 6
// takes A and the last.
constexpr std::string_view CoreGradeLetters = "FEDCBA";
constexpr std::string_view CoreGradeColors[] = {"#E0E0E0", "#FFAD00", "#01FC10", "#00B6FF", "#A578FF", "#FF008C"};

/// All in which the tabs of jobs and titles differ, beyond their rules and texts.
struct SlotPolicy {
    MenuLock lock;
    std::string_view currency;
    std::string_view lockedSlotToast;
    std::string_view skipQuestionKey; ///< The setting by which an S is rolled away unasked.
};

constexpr SlotPolicy JobPolicy{MenuLock::JOB_UPGRADE, "soul_stone", "무한의 빌딩 클리어를 통하여 활성화 해주세요.",
                               "saved_job_popupview"};
constexpr SlotPolicy TitlePolicy{MenuLock::AUTHORITY_UPGRADE, "moon_stone",
                                 "무한의 감옥 클리어를 통하여 활성화 해주세요.", "saved_authority_popupview"};

void ShowHelp(Text title, Text body)
{
    constexpr Vec2 Size{1100, 860};
    UIManager::Instance()->ShowTooltip(std::move(title), std::move(body), Size, true);
}

// The common part of the tabs: the gold button, the help button and the question before a roll
// that would lose something good. Derived tabs pass their own roll to `AskFirst` and mark its
// result in `Celebrate`.
class AppraisalTab : public GrowthTab {
public:
    VIEWS(reappraise, oddsHelp)

protected:
    Event<>& OnRelease() const { return reappraise.Owner().GetOrAdd<Button>().onRelease; }

    /// It ends the hold. The box closes with the tab, as when a boss comes by itself.
    Attempt<> AskFirst(Text question, Text okText, std::function<Attempt<>()> roll)
    {
        // By the time of the answer `Act` has long returned, so a refusal has to be told here, and
        // the dots and the celebration are seen to here as well.
        const auto onOk = [this, roll] {
            if (const Attempt<> attempt = roll(); !attempt)
                return TellRefusal(attempt.refusal);
            RefreshOpeningDots();
            Celebrate();
        };
        // Without this the button would call `Act` again on its next turn and ask the same
        // question once more.
        reappraise->Block();
        UIManager::Instance()->ShowMessageBox(
            {.text = std::move(question),
             .type = SystemMessageType::OKCANCEL,
             .onOk = onOk,
             .okText = std::move(okText),
             .cancelText = Tr("유지하기"),
             .isMoot = [tab = Ref<AppraisalTab>(this)] { return !tab || !tab->IsActive(); }},
            true);
        // Not a refusal, although nothing was rolled yet.
        return {};
    }

    /// Marks the result, once the rolling has ended.
    virtual void Celebrate() = 0;

    View<PriceButton> reappraise;
    View<Button> oddsHelp;
};

class JobItem : public Component {
public:
    // Fills an open slot's row, or shows a locked one with the hint on how to open it. The early
    // return leaves grade, bonus and selection as they were, since the locked row has no use for
    // them.
    void SetItemData(SlotKind kind, const JobStatus& slot, bool isSelected)
    {
        const bool isOpen = IsSlotOpen(*DataManager::Instance(), slot);
        open.SetActive(isOpen);
        locked.SetActive(!isOpen);
        if (!isOpen)
            return locked->SetText(AppraisalText::SlotHint(*TableManager::Instance(), kind, slot.index));

        const std::string_view letter = AppraisalText::GradeLetter(slot.grade);
        gradeFrame->SetSprite(SpriteName{"AtlasStats", fmt::format("ConectJobGradeFrame_{}", letter)});
        grade->SetSprite(SpriteName{"AtlasStats", fmt::format("ConectJobGrade_{}", letter)});
        bonus->SetText(AppraisalText::SlotRow(kind, slot));
        selected.SetActive(isSelected);
        // Ends the shine of a roll once the selection has moved to another row.
        if (!isSelected)
            shine->strength = 0;
    }

    void ReappraisalEffect()
    {
        shine->strength = ShineStrength;
        shine->Restart();
        sparks->Play();
    }

    // Has to be set before the row can be tapped, as the click handler calls it without a test.
    std::function<void()> onTap;
    VIEWS(open, locked, gradeFrame, grade, bonus, selected, shine, sparks)

private:
    void OnCreated() override
    {
        Owner().Get<Button>()->onClick.Listen(*this, [this] {
            const std::function<void()> tap = onTap; // A tap fills the row anew, and with it `onTap`.
            tap();
        });
    }

    View<> open;
    View<Label> locked;
    View<Image> gradeFrame, grade;
    View<Label> bonus;
    View<> selected;
    View<Shine> shine;
    View<Particles> sparks;
};

/// The job ranks, which have five pages, or the titles, which have one.
class UIElement_Slots : public AppraisalTab {
public:
    SlotKind kind = SlotKind::Job;
    FIELDS(kind)
    VIEWS(BaseViews<AppraisalTab>(this), rank, floor, rankHelp, presetRow, slots, skipQuestion)

private:
    void OnCreated() override
    {
        GrowthTab::OnCreated();
        // The policy is read once here, so `kind` has to be final before the tab is created. The
        // other uses of it follow `kind` at the time of the call.
        reappraise->OnHold(HoldEveryFrame, Policy().lock, [this] { return Act(); });
        reappraise->onBought.Listen(*this, [this] { Celebrate(); });
        OnRelease().Listen(*this, [this] {
            if (kind == SlotKind::Job)
                QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_JOB_UPGRADE, 1);
        });
        rankHelp->onClick.Listen(
            *this, [this] { ShowHelp(rank->GetText(), AppraisalText::RankHelp(*TableManager::Instance(), kind)); });
        oddsHelp->onClick.Listen(*this, [this] {
            ShowHelp(Tr("재평가 안내"), AppraisalText::SlotOddsHelp(*TableManager::Instance(), kind));
        });
        skipQuestion->onChanged.Listen(*this,
                                       [this](bool skip) { PrefsUtil::SetBool(Policy().skipQuestionKey, skip); });
        presetRow.OnChosen(*this, [this](int chosen) { SwitchPage(chosen); });
        // The first row uses the layout with "First" before its name if there is one, and
        // otherwise the common row.
        slots->templateOf = [this](int place) {
            return place == 0 ? LayoutOr("First" + slots->row, slots->row) : slots->row;
        };
        slots->Show<JobItem>(0, [this](JobItem& row, int place) {
            row.Owner().name = slots->row; // Whoever counts the rows begins with the first.
            // The slot is looked up by place at each fill, so the row shows the result of the
            // latest roll.
            if (const JobStatus* slot = SlotAt(place))
                row.SetItemData(kind, *slot, selection == place);
            row.onTap = [this, place] { Select(place); };
        });
    }

    void OnActivated() override
    {
        DataManager& player = *DataManager::Instance();
        // The saved page may lie outside the presets: with five of them, a saved 7 becomes 4.
        // Titles have no presets and stay on page 0.
        if (const int pages = presetRow.preset.size(); pages > 0) {
            page = std::clamp(player.account.jobPage, 0, pages - 1);
            presetRow.Show(page);
        }
        // Set without notice, so that showing the setting does not run `onChanged` and store it
        // again.
        skipQuestion->SetOn(PrefsUtil::GetBool(Policy().skipQuestionKey), Notify::Nobody);
        RedDotNotificationManager::Instance()->OffNotification(RedDotKey::Job);
        // An empty list is taken as not loaded yet. The stack is fetched along with it, because a
        // top roll needs the earlier best values.
        if (player.jobStatusList.empty()) {
            Start(Fetch(Upload::Job));
            Start(Fetch(Upload::JobStack));
        }
        selection.reset();
        Redraw();
    }

    // Derives all that is shown from the player's data and the selection, so it can be called
    // after any change. With nothing selected the price reads 0 and the button is shown as not
    // affordable.
    void Redraw() override
    {
        DataManager& player = *DataManager::Instance();
        const Tables& tables = *TableManager::Instance();
        const int64_t reached = TowerFloor(player, kind);
        // Below the first floor with a job rank, `RankOfFloor` would fall back to the last rank of
        // the table, so this case is caught before.
        const bool hasNoRank = kind == SlotKind::Job && reached < tables.commonData.GetJobGradeOpenFloor();
        rank->SetText(hasNoRank ? Tr("미오픈") : AppraisalText::RankName(kind, RankOfFloor(tables, kind, reached)));
        floor->SetText(Tr("{0}층", reached));
        slots->SetCount(SlotsOf(player, kind, page).size());

        const JobStatus* slot = SlotAt(selection);
        reappraise->Show(Policy().currency, Tr("{0}", slot ? SlotPrice(tables, *slot) : 0),
                         slot && CheckSlot(player, tables, *slot));
    }

    const SlotPolicy& Policy() const { return kind == SlotKind::Job ? JobPolicy : TitlePolicy; }

    // Turns a place of the shown page into its slot, or null if nothing is selected or the place
    // is past the end. The slot is searched anew at each call, so no pointer is kept while lists
    // are reloaded.
    JobStatus* SlotAt(std::optional<int> place) const
    {
        const std::vector<JobStatus*> shown = SlotsOf(*DataManager::Instance(), kind, page);
        return place && *place < std::ssize(shown) ? shown[*place] : nullptr;
    }

    /// The page that is shown is the one in force.
    void SwitchPage(int chosen)
    {
        PlaySound(Sfx::Click);
        page = chosen;
        InBackground(NetworkManager::API().SavedJobPage(chosen));
        // The same place means another slot on the new page, so the selection must not carry over
        // to it.
        selection.reset();
        Redraw();
    }

    void Select(int place)
    {
        const JobStatus* slot = SlotAt(place);
        // A missing slot is answered like a locked one, and the earlier selection stays.
        if (!slot || !IsSlotOpen(*DataManager::Instance(), *slot))
            return TellRefusal(Policy().lockedSlotToast);
        PlaySound(Sfx::Click);
        reappraise->Block(); // Another finger may still hold it, for the slot before.
        selection = place;
        Redraw();
    }

    // Called every frame of a hold. The checks run before the question, so the player is not asked
    // about a roll that would be refused.
    Attempt<> Act()
    {
        // Between two rolls this answers with success, as a refusal here would be taken for a
        // failed purchase.
        if (Time().game < restsUntil)
            return {};
        JobStatus* slot = SlotAt(selection);
        if (!slot)
            return {NothingChosen};
        if (const Attempt<> checked = CheckSlot(*DataManager::Instance(), *TableManager::Instance(), *slot); !checked)
            return checked;
        // Grades of 5 and above are asked about, or with the setting on only grade 6. The top
        // grade is thus asked about in either case.
        const int firstAskedGrade = skipQuestion->IsOn() ? TopAppraisalGrade : TopAppraisalGrade - 1;
        if (slot->grade < firstAskedGrade)
            return Roll(*slot);

        // Keeps a copy of the slot, not a pointer. When the answer comes, the selected slot has to
        // have the same id, otherwise the roll would hit a slot the player was not asked about.
        return AskFirst(AppraisalText::SlotQuestion(kind, *slot), Tr("재평가"), [this, asked = *slot] {
            JobStatus* chosen = SlotAt(selection);
            return chosen && chosen->Id() == asked.Id() ? Roll(*chosen) : Attempt<>{NothingChosen};
        });
    }

    Attempt<> Roll(JobStatus& slot)
    {
        const Attempt<> attempt =
            ReappraiseSlot(*DataManager::Instance(), *TableManager::Instance(), RandUtil::Shared(), slot);
        if (!attempt)
            return attempt;

        // The stack goes along with the slots, because a top grade changes both, and the money
        // because stones were paid.
        PendingSaves::Instance()->Add({.lists = {Upload::Job, Upload::JobStack}, .money = true}, Owner());
        PlaySound("직급음");
        restsUntil = Time().game + ToTicks(SecondsBetweenRolls);
        // Noted at each roll, but a hold shines only once, after its last one.
        owedShine = selection;
        // A shine still waiting from the press before would otherwise start in the middle of the
        // new rolls.
        CancelCalls("shine");
        return {};
    }

    void Celebrate() override
    {
        // Taking the place also clears it, so a press that rolled nothing, or only opened the
        // question, does not shine for an earlier roll.
        const std::optional<int> rolled = std::exchange(owedShine, std::nullopt);
        if (!rolled)
            return;
        CallLater("shine", ShineDelay, [this, rolled] {
            // During the delay the player may have selected another slot or page, and the list may
            // have no row for the place. In each case the shine is dropped.
            if (Object* row = rolled == selection ? slots->RowOf(*rolled) : nullptr)
                row->Get<JobItem>()->ReappraisalEffect();
        });
    }

    View<Label> rank, floor;
    View<Button> rankHelp;
    PresetTabs presetRow; ///< Empty for the titles.
    View<ListView> slots;
    View<Toggle> skipQuestion;
    int page = 0;
    std::optional<int> selection; ///< A place in the shown page.
    // Game time before which `Act` does not roll again.
    Ticks restsUntil = 0;
    std::optional<int> owedShine; ///< The place that was rolled in this press.
};

class AbilityItem : public Component {
public:
    void SetItemData(const GameData::AbilityStatus& core)
    {
        // A core that was never rolled has grade 0 and is drawn as grade 1, which also keeps the
        // index into letters and colors from 0 to 5.
        const int shownGrade = core.grade >= 1 && core.grade <= TopAppraisalGrade ? core.grade : 1;
        // An unknown or empty stat takes the icon of the first one, "atk".
        const std::string_view stat = std::ranges::count(CoreStats, core.type) > 0 ? core.type : CoreStats[0];
        icon->SetSprite(
            SpriteName{"AtlasStats", fmt::format("ability_core_{}_{}", stat, CoreGradeLetters[shownGrade - 1])});
        grade->SetText(
            Colored(Tr(GameUtil::GetItemGradeName(shownGrade)), *Color::Parse(CoreGradeColors[shownGrade - 1])));
        bonus->SetText(AppraisalText::CoreCard(core));

        // The remembered grade is replaced even if it does not glow. Going from 4 to 3 and back to
        // 4 starts the glow anew, while a refill with the same grade leaves a running glow alone.
        const bool isNewGrade = std::exchange(glowingGrade, shownGrade) != shownGrade;
        if (shownGrade < FirstGlowingGrade)
            glow->Stop();
        else if (isNewGrade || !glow->IsPlaying())
            glow->Play(fmt::format("grade{}", shownGrade));
    }

    VIEWS(icon, grade, bonus, glow)

private:
    View<Image> icon;
    View<Label> grade, bonus;
    View<Particles> glow;
    // Starts at 0, which no shown grade equals, so the first fill counts as a new grade.
    int glowingGrade = 0;
};

/// Five presets of three cores. The one that is shown is the one in force.
class UIElement_Ability : public AppraisalTab {
public:
    VIEWS(BaseViews<AppraisalTab>(this), presets, core, learning, lockCores, askIfAlike, sparks)

private:
    void OnCreated() override
    {
        GrowthTab::OnCreated();
        reappraise->OnHold(HoldFromFirstTick, MenuLock::ABILITY_UPGRADE, [this] { return Act(); });
        // Reading the count also resets it for the next press. A hold that rolled 12 times gets no
        // sparks, and neither does one that ended in a question, for which the count is 0.
        reappraise->onBought.Listen(*this, [this] {
            if (std::exchange(rollsOfPress, 0) == 1)
                Celebrate();
        });
        OnRelease().Listen(*this, [this] {
            // A release also reaches the handler when nothing was rolled; the guide counts it as
            // long as the tab is open and has cores.
            if (IsActive() && !Cores().empty())
                QuestManager::AddGuideProgressPoint(GuideType::GUIDE_ABILITY_ONE_CHALLENGE, 1);
        });
        oddsHelp->onClick.Listen(
            *this, [] { ShowHelp(Tr("재평가 안내"), AppraisalText::CoreHelp(*TableManager::Instance())); });
        // The key is built when the switch is flipped, so the setting goes to the preset shown at
        // that moment.
        lockCores->onChanged.Listen(*this, [](bool on) { PrefsUtil::SetBool(KeyOfPreset("lock"), on); });
        askIfAlike->onChanged.Listen(*this, [](bool on) { PrefsUtil::SetBool(KeyOfPreset("coresame"), on); });
        presets.OnChosen(*this, [this](int chosen) {
            PlaySound(Sfx::Click);
            reappraise->Block(); // Another finger may still hold it, for the cores before.
            rollsOfPress = 0;
            // The page has to change before the lines below: the redraw reads it for the cores and
            // the setting keys, and the attributes are refreshed because another preset is now in
            // force.
            DataManager::Instance()->abilityPage = chosen;
            StorePreset(PresetKind::Ability, {}, chosen);
            DataManager::Attr().Refresh();
            Redraw();
        });
    }

    void OnActivated() override
    {
        RedDotNotificationManager::Instance()->OffNotification(RedDotKey::Ability);
        if (DataManager::Instance()->abilityStatus.data.empty())
            Start(Fetch(Upload::Ability));
        Redraw();
    }

    void Redraw() override
    {
        const DataManager& player = *DataManager::Instance();
        const Tables& tables = *TableManager::Instance();
        presets.Show(Page());
        lockCores->SetOn(PrefsUtil::GetBool(KeyOfPreset("lock")), Notify::Nobody);
        askIfAlike->SetOn(PrefsUtil::GetBool(KeyOfPreset("coresame")), Notify::Nobody);

        const std::vector<GameData::AbilityStatus*> cores = Cores();
        // Places without a core are hidden, so a list that is still empty shows none.
        for (size_t place = 0; place < core.size(); ++place) {
            core[place].SetActive(place < cores.size());
            if (place < cores.size())
                core[place]->SetItemData(*cores[place]);
        }

        const int step = player.abilityStatus.step;
        // At the last step there is no count to reach, and the text leaves out the progress.
        const std::optional<int> rolls = RollsOfLearningStep(tables, step);
        learning->SetText(rolls ? Tr("학습 {0}단계 [{1}/{2}]", step, player.abilityStatus.exp, *rolls)
                                : Tr("학습 {0}단계", step));
        reappraise->Show("link_coin", Tr("{0}", tables.commonData.GetAbilityCost()),
                         !cores.empty() && CheckCores(player, tables));
    }

    static int Page() { return DataManager::Instance()->abilityPage; }
    static std::vector<GameData::AbilityStatus*> Cores() { return CoresOf(*DataManager::Instance(), Page()); }
    static std::string KeyOfPreset(std::string_view option)
    {
        return fmt::format("saved_ability_{}{}", option, Page());
    }

    // The lock comes first, so a locked preset gives that answer even if coins are missing too.
    // The question is put before each roll of a hold, so a hold stops by itself once it has drawn
    // something worth asking about.
    Attempt<> Act()
    {
        if (lockCores->IsOn())
            return {"코어가 잠겨있습니다."};
        if (Cores().empty())
            return {NothingChosen};
        if (const Attempt<> checked = CheckCores(*DataManager::Instance(), *TableManager::Instance()); !checked)
            return checked;

        if (const std::optional<Text> question = Question()) {
            // The rolls before the question no longer count, as a roll made from the question
            // celebrates on its own.
            rollsOfPress = 0;
            return AskFirst(*question, Tr("코어교체"),
                            [this, asked = Page()] { return asked == Page() ? Roll() : Attempt<>{NothingChosen}; });
        }
        const Attempt<> attempt = Roll();
        // Refused attempts do not count, so one roll followed by a refusal for lack of coins is
        // still a single roll.
        rollsOfPress += attempt ? 1 : 0;
        return attempt;
    }

    // Says what the player should be asked before the shown cores are lost, or nothing. Three
    // alike cores are asked about at every learning step if the switch is on. A top grade is asked
    // about at steps 0 to 3, whatever the switch says.
    std::optional<Text> Question() const
    {
        const std::vector<GameData::AbilityStatus*> cores = Cores();
        if (askIfAlike->IsOn() && AreCoresAlike(cores))
            return Tr("현재 3개의 동일한 능력치 증가 코어를 획득한 상태입니다. 교체하시겠습니까?");
        if (DataManager::Instance()->abilityStatus.step < FirstAllMythicStep &&
            std::ranges::count(cores, TopAppraisalGrade, &GameData::AbilityStatus::grade) > 0)
            return Tr(
                "<color=#ff0069>신화</color> 등급이 등록된 상태입니다. 코어 교체를 하는 경우 기존에 등록된 내용이 "
                "초기화 됩니다. 교체 하시겠습니까?");
        return std::nullopt;
    }

    void Celebrate() override { sparks->Play(); }

    // Rolls the shown page and queues the save of the cores and the coins. It does not count or
    // celebrate, since that depends on whether the hold or the question called it.
    Attempt<> Roll()
    {
        const Attempt<> attempt =
            ReappraiseCores(*DataManager::Instance(), *TableManager::Instance(), RandUtil::Shared(), Page());
        if (!attempt)
            return attempt;

        PendingSaves::Instance()->Add({.lists = {Upload::Ability}, .money = true}, Owner());
        PlaySound(Sfx::Open);
        return {};
    }

    PresetTabs presets;
    // The places of the layout, filled from the first on.
    std::vector<View<AbilityItem>> core;
    View<Label> learning;
    View<Toggle> lockCores, askIfAlike;
    View<Particles> sparks;
    int rollsOfPress = 0; ///< Only a single roll is celebrated.
};

} // namespace

COMPONENT(JobItem);
COMPONENT(UIElement_Slots);
COMPONENT(AbilityItem);
COMPONENT(UIElement_Ability);

} // namespace game
