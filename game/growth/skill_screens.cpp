/*
 * Shows the hero's skills and lets the player raise them and place them into presets.
 * UIElement_Skill and SkillPop draw from copies of the opened skills, while UIPopup_SkillInfo
 * works on a shared record. Pressing a SkillItem opens that popup and marks the skill through
 * Select, whose event makes the page copy the skills again. From the popup the code of the skill
 * goes on to UIPopup_SkillRegist, which writes slots into the player's list. Changes are made in
 * memory first and are then queued in PendingSaves or sent by SaveSkill.
 */
#include "engine/draw/particles.h"
#include "engine/widget/list_view.h"
#include "game/battle/skill_book.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/presets.h"
#include "game/data/quest_manager.h"
#include "game/data/stats/skill_traits.h"
#include "game/data/tables/table_manager.h"
#include "game/growth/buying.h"
#include "game/growth/preset_tabs.h"
#include "game/growth/skill_rules.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/ui/ask.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_type.h"

// The side page of the hero's skills and its short form `SkillPop`, the popup that shows and raises one, and the popup
// that puts it into a slot.

namespace game {
namespace {

using GameData::Skill;

/// Counts from 1. It is the popup's own memory, and only the first skill changes the preset that the hero fights with.
constexpr std::string_view LastPresetKey = "saved_last_skill_regist_preset";

bool IsAnySkillPlaced()
{
    // The three fields are the slots in the three presets, and 0 means none.
    const auto isPlaced = [](const Skill& skill) { return skill.slot1 || skill.slot2 || skill.slot3; };
    return std::ranges::any_of(DataManager::Instance()->skillList, isPlaced);
}

/// A first skill goes into the preset that the dungeons begin with.
int PresetToOpen()
{
    // The stored number counts from 1 and the result from 0: a stored 2 gives 1, and a missing
    // entry gives 0. The clamp catches numbers that no longer fit, such as a stored 0, which would
    // give -1.
    const int preset = IsAnySkillPlaced() ? PrefsUtil::GetInt(LastPresetKey, 1) - 1 : 0;
    return std::clamp(preset, 0, SkillPresetCount - 1);
}

void ShowIcon(Image& image, std::string_view code)
{
    const std::string& icon = SkillRow(code).atlasPath;
    // A skill without an icon path clears the image, so that the icon of the previous skill does
    // not stay in a reused view.
    image.SetSprite(icon.empty() ? nullptr : FindSprite({"AtlasIcon", icon}));
}

/// Moves the list's highlight; an empty code takes it away.
void Select(std::string_view code)
{
    for (Skill& skill : DataManager::Instance()->skillList)
        skill.selected = skill.code == code;
    // UIElement_Skill copies the skills again on this event. Without it the new mark would not
    // reach its cells.
    Publish(List::Skill);
}

Text GetSkillInfoDesc(const SkillAtLevel& skill)
{
    return Describe(skill, skill.row.desc, TraitsOf(skill.row.code).description);
}

// Places one skill, known by its code, into the slots of the chosen preset. A press on a slot
// takes effect at once; the complete button only saves and closes.
class UIPopup_SkillRegist : public UIPop {
public:
    void SetData(std::string skillCode)
    {
        // Has to be set before the tab is chosen, because ShowSlots marks the slot that holds this
        // code.
        code = std::move(skillCode);
        ShowIcon(*placed, code);
        nameTxt->SetText(Tr(SkillRow(code).name));
        // Takes the same way as a press on a tab, so opening the popup also plays the click and
        // stores the preset.
        SetTabNotify(PresetToOpen());
    }

    VIEWS(placed, nameTxt, presets, slot, resetBtn, completeBtn, close)

private:
    struct Slot {
        View<> addIco;
        View<Image> skillImg;
        View<Label> number;
        View<> selection;
        VIEWS(addIco, skillImg, number, selection)
    };

    void OnCreated() override
    {
        // Slots count from 1 as in the player's data, and the views from 0. The number is captured
        // by value, so each button keeps its own.
        for (int number = 1; number <= SkillSlotCount; ++number) {
            const Slot& view = slot[number - 1];
            view.number->SetText(Raw(std::to_string(number)));
            view.number.Owner().FindAbove<Button>()->onClick.Listen(*this, [this, number] { Register(number); });
        }
        presets.OnChosen(*this, [this](int chosen) { SetTabNotify(chosen); });
        resetBtn->OnBusyClick(*this, ButtonRestSeconds, [this] { asking.Restart(AskToReset()); });
        completeBtn->onClick.Listen(*this, [this] {
            CountForMission();
            // Sent in the background, so the popup closes without waiting for the answer.
            InBackground(NetworkManager::API().SaveSkill(false));
            ClosePopup();
        });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    void SetTabNotify(int chosen)
    {
        preset = chosen;
        // Lights the tab without notifying, or else this method would be called again from within
        // itself.
        presets.Show(preset);
        PrefsUtil::SetInt(LastPresetKey, preset + 1);
        PlaySound(Sfx::Click);
        ShowSlots();
    }

    void ShowSlots()
    {
        const OwnedList<Skill>& skills = DataManager::Instance()->skillList;
        for (int number = 1; number <= SkillSlotCount; ++number) {
            // Looks for the skill whose field for this preset holds the number. As numbers begin
            // at 1, the 0 of a skill without a place never matches.
            const auto holder = std::ranges::find(skills, number, SlotInPreset[preset]);
            const bool isFilled = holder != skills.end();
            const Slot& view = slot[number - 1];
            view.addIco.SetActive(!isFilled);
            view.skillImg.SetActive(isFilled);
            // Marks the slot only if it holds the skill that the popup was opened for.
            view.selection.SetActive(isFilled && holder->code == code);
            if (isFilled)
                ShowIcon(*view.skillImg, holder->code);
        }
    }

    void Register(int number)
    {
        PlaySound(Sfx::Click);
        // Must be asked before RegisterSkill, after which a skill is placed and the first time can
        // no longer be told.
        if (!IsAnySkillPlaced())
            StorePreset(PresetKind::Skill, {}, preset);
        RegisterSkill(*DataManager::Instance(), code, preset, number);
        CountForMission();
        // Queued, since the player may press several slots one after another.
        PendingSaves::Instance()->Add({.lists = {Upload::Skill}}, Owner());
        ShowSlots();
        Publish(UI::SkillSlotRefresh);
    }

    Routine AskToReset()
    {
        PlaySound(Sfx::Click);
        // Any answer but consent leaves the preset as it is.
        if (!co_await Ask({Tr("스킬 단축키를 초기화하시겠습니까?"), SystemMessageType::OKCANCEL}, true))
            co_return;
        // Read only after the answer, so it is the preset chosen at that moment. Skills keep their
        // slots in the others.
        ResetPreset(*DataManager::Instance(), preset);
        ShowSlots();
        Publish(UI::SkillSlotRefresh);
        InBackground(NetworkManager::API().SaveSkill(false));
    }

    static void CountForMission() { QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_SKILL_SHORTCUT, 1); }

    View<Image> placed;
    View<Label> nameTxt;
    PresetTabs presets;
    std::array<Slot, SkillSlotCount> slot;
    View<Button> resetBtn, completeBtn, close;
    std::string code;
    int preset = 0;
    RoutineGroup asking{this};
};

// Shows one skill and raises it while the button is held. It must get its skill by SetData before
// it is of use, and it removes the highlight from the list when it closes.
class UIPopup_SkillInfo : public UIPop {
public:
    void SetData(Skill& shown)
    {
        enhanceBtn->Block();
        // Shared ownership keeps the skill alive for as long as the popup refers to it, even if
        // the list lets go of it.
        skill = DataManager::Instance()->skillList.Share(shown);
        // Writes to the skill itself and not just to the display: level 0 becomes 1, and a level
        // above the highest is cut down to it.
        skill->level = std::clamp(skill->level, 1, IntDefine::MaxSkillLevel);
        Refresh();
    }

    void Close() override { Select(""); }

    VIEWS(title, skillImg, cheer, level, type, coolTime, ownOptionTxt, useOption, registerBtn, enhanceBtn, close)

private:
    void OnCreated() override
    {
        enhanceBtn->OnHold(HoldFromPress, MenuLock::SKILL_UPGRADE, [this] { return Enhance(); });
        // The purchase may be reported after the popup has been closed, and then no toast should
        // appear.
        enhanceBtn->onBought.Listen(*this, [this] {
            if (IsActive())
                UIManager::Instance()->ShowToast(Tr("강화가 완료되었습니다."));
        });
        registerBtn->OnBusyClick(*this, ButtonRestSeconds, [this] {
            PlaySound(Sfx::Click);
            SetSkillRegisterDataChanged();
        });
        // The same popup can be asked for by an event, without a press on the button here.
        SubscribeWhileShown(*this, Register::Skill, [this] { SetSkillRegisterDataChanged(); });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    void SetSkillRegisterDataChanged() const { ShowPopup<UIPopup_SkillRegist>(UIType::PopupSkillRegist, skill->code); }

    void Refresh() override
    {
        const TableData::SkillInfo& info = SkillRow(skill->code);
        // Grows in proportion to the level: a skillUseAtk of 3 at level 4 is shown as 12.
        const float attack = skill->skillUseAtk * skill->level;
        ShowIcon(*skillImg, skill->code);
        title->SetText(Tr(info.name));
        type.Show(Tr(info.type));
        level.Show(Raw(std::to_string(skill->level)));
        coolTime.Show(Tr("{0}초", info.skillCoolTime));
        ownOptionTxt->SetText(GetSkillInfoDesc({info, skill->level}));
        useOption.Show(Tr("공격력 {0}% 증가", attack));

        // RaiseSkill charges by the same function, so the button shows what will be paid. No cost
        // means the last level.
        if (const std::optional<int> cost = SkillUpgradeCost(*TableManager::Instance(), *skill))
            enhanceBtn->Show("soul_stone", Raw(GameUtil::GetCommaFormat(*cost)),
                             DataManager::Instance()->goods.soulstone >= *cost);
        else
            enhanceBtn->Show(Raw("MAX"), false);
    }

    Attempt<> Enhance()
    {
        const Attempt<> attempt = RaiseSkill(*DataManager::Instance(), *TableManager::Instance(), *skill);
        if (!attempt)
            return attempt;
        PendingSaves::Instance()->Add({.lists = {Upload::Skill}, .money = true}, Owner());
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_SKILL_UPGRADE, 1);
        // The raise changes both the level and the next price, so the popup is redrawn before a
        // held button goes on.
        Refresh();
        cheer->Play();
        PlaySound(Sfx::Enchant);
        return attempt;
    }

    View<Label> title, ownOptionTxt;
    View<Image> skillImg;
    View<Particles> cheer;
    ValueRow level, type, coolTime, useOption;
    View<Button> registerBtn, close;
    View<PriceButton> enhanceBtn;
    // Begins as an empty skill, so the pointer is not null even before SetData.
    std::shared_ptr<Skill> skill = std::make_shared<Skill>();
};

class SkillItem : public Component {
public:
    void SetItemData(const Skill& skill)
    {
        // The code is kept and not the address, because the skill passed in belongs to the page's
        // copies, which each refresh replaces.
        code = skill.code;
        ShowIcon(*skillImg, code);
        titleTxt->SetText(Tr(SkillRow(code).name));
        typeTxt->SetText(Tr(SkillRow(code).type));
        levelTxt->SetText(Raw(std::to_string(skill.level)));
        selectObj.SetActive(skill.selected);
    }

    VIEWS(skillImg, titleTxt, typeTxt, levelTxt, selectObj)

private:
    void OnCreated() override
    {
        Owner().GetOrAdd<Button>().onClick.Listen(*this, [this] {
            // Looks up the player's own record, which the popup needs for raising, and does
            // nothing if it is gone.
            Skill* skill = DataManager::Instance()->GetCurrentSkill(code);
            if (!skill)
                return;
            PlaySound(Sfx::Click);
            ShowPopup<UIPopup_SkillInfo>(UIType::PopupSkillInfo, *skill);
            // A skill that is already marked needs no new event, and the list is spared a refresh.
            if (!skill->selected)
                Select(skill->code);
        });
    }

    View<Image> skillImg;
    View<Label> titleTxt, typeTxt, levelTxt;
    View<> selectObj;
    std::string code;
};

// Gives copies, so later changes to the player show only after the next call. Level 0 is how a
// skill that is not yet opened is told.
std::vector<Skill> OpenedSkills()
{
    std::vector<Skill> opened = DataManager::Instance()->skillList.ToVector();
    std::erase_if(opened, [](const Skill& skill) { return skill.level <= 0; });
    return opened;
}

/// Lists the skills that the player has opened.
class UIElement_Skill : public UIBase {
public:
    void Open() override
    {
        skills->Show<SkillItem>(0, [this](SkillItem& cell, int index) { cell.SetItemData(opened[index]); });
        Refresh();
    }

    void Close() override
    {
        // Leaving the page also puts out the red dot, as the player has then seen what is new.
        Select("");
        RedDotNotificationManager::Instance()->OffNotification(RedDotKey::Skill);
    }

    VIEWS(skills)

private:
    void OnCreated() override
    {
        SubscribeWhileShown(*this, List::Skill, [this] { Refresh(); });
    }

    /// For a player whose skills have never come: even a newcomer has all of them, at level 0.
    Routine LoadSkill()
    {
        co_await NetworkManager::API().Load(Upload::Skill);
        Refresh();
    }

    void Refresh() override
    {
        // Several refreshes may come while the skills are loading, and only one load runs.
        // LoadSkill refreshes while it is itself still running, so an empty answer does not start
        // another load at once.
        if (DataManager::Instance()->skillList.empty())
            loading.StartUnlessRunning(LoadSkill());
        // Replaced before the count is set, because the cells index into it.
        opened = OpenedSkills();
        skills->SetCount(opened.size());
    }

    View<ListView> skills;
    std::vector<Skill> opened;
    RoutineGroup loading{this};
};

/// A row of the player's first skills. The one that is pressed is lit, and a view of its details comes up, from which
/// that of the quick settings opens.
class SkillPop : public Component {
public:
    Color noneColor = Clear;
    Color activeColor;
    FIELDS(noneColor, activeColor)
    VIEWS(skill, skillDetailView, titleTxt, ownOptionTxt, endBtn, settingQuickBtn, skillQuickPop, endSettingBtn)

private:
    struct SkillButton {
        View<Image> skillImg;
        View<Panel> selectView, selectView2;
        VIEWS(skillImg, selectView, selectView2)

        Button& Pressed() const { return *skillImg.Owner().FindAbove<Button>(); }
    };

    void OnCreated() override
    {
        // Buttons count from 1 here, which leaves 0 free to mean none.
        for (size_t what = 1; what <= skill.size(); ++what)
            skill[what - 1].Pressed().onClick.Listen(*this, [this, what] { SelectSkillButton(what); });
        endBtn->onClick.Listen(*this, [this] { EndButton(); });
        settingQuickBtn->onClick.Listen(*this, [this] { skillQuickPop.SetActive(true); });
        endSettingBtn->onClick.Listen(*this, [this] { skillQuickPop.SetActive(false); });
    }

    void OnActivated() override
    {
        opened = OpenedSkills();
        // Cut to the number of buttons. With 3 skills and 5 buttons, 3 stay and the last two
        // buttons are hidden; with 8 skills, the last 3 are left out.
        opened.resize(std::min(opened.size(), skill.size()));
        for (size_t i = 0; i < skill.size(); ++i) {
            skill[i].Pressed().Owner().SetActive(i < opened.size());
            if (i < opened.size())
                ShowIcon(*skill[i].skillImg, opened[i].code);
        }
        // Begins with no button lit and the details hidden, whatever was open the last time.
        EndButton();
    }

    /// Counted from 1; 0 lights none.
    void Light(size_t what)
    {
        // Both panels of a button get the same tint. For 2 the button at index 1 is lit, and all
        // others are cleared.
        for (size_t i = 0; i < skill.size(); ++i)
            skill[i].selectView->tint = skill[i].selectView2->tint = i + 1 == what ? activeColor : noneColor;
    }

    void SelectSkillButton(size_t what)
    {
        // The index is in range because buttons without a skill are hidden in OnActivated.
        const SkillAtLevel shown{SkillRow(opened[what - 1].code), opened[what - 1].level};
        Light(what);
        titleTxt->SetText(Tr(shown.row.name));
        ownOptionTxt->SetText(GetSkillInfoDesc(shown));
        skillDetailView.SetActive(true);
    }

    // Also serves as the starting state. It does not touch skillQuickPop, which has its own button
    // for closing.
    void EndButton()
    {
        Light(0);
        skillDetailView.SetActive(false);
    }

    std::vector<SkillButton> skill;
    View<> skillDetailView, skillQuickPop;
    View<Label> titleTxt, ownOptionTxt;
    View<Button> endBtn, settingQuickBtn, endSettingBtn;
    std::vector<Skill> opened;
};

} // namespace

COMPONENT(UIElement_Skill);
COMPONENT(SkillItem);
COMPONENT(UIPopup_SkillInfo);
COMPONENT(UIPopup_SkillRegist);
COMPONENT(SkillPop);

} // namespace game
