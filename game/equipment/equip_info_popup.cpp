/*
 * Shows one item in a popup and carries out what its three tabs offer. The rules it calls change
 * the player's data, while the popup picks the counts, words the refusals, books the result and
 * redraws itself through Show. Enhancing runs step by step for as long as the button is held;
 * synthesis and dismantling run once per click and share Finish. The batch buttons change nothing
 * here: they hand a list of items to a second popup, which closes together with this one.
 */
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/data/data_manager.h"
#include "game/data/items.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/equipment/batch_popup.h"
#include "game/equipment/equipment_rules.h"
#include "game/equipment/gear_popup.h"
#include "game/server/pending_saves.h"
#include "game/ui/gated_tabs.h"
#include "game/ui/goods_icons.h"
#include "game/ui/red_dots.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

using GameData::Gear;
using GameUtil::GetUnitFormat;
using TableData::GearInfo;
using Deed = EquipExpectationType;

// The values are positions in the list given to tabs->Order, so both must keep the same order.
enum Tab { UpgradeTab, SynthesisTab, DismantleTab };

constexpr Color LackingColor = Color::Rgb(0xff7b6b);
constexpr double SmallGain = 100;

// This is read with at(), which throws for a missing key, so a kind that can be worn through this
// popup needs an entry.
const std::map<Upload, TutorialType> TutorialStepsOfWearing = {
    {Upload::Weapon, TutorialType::TUTORIAL_WEAPON_OWN},
    {Upload::Armor, TutorialType::TUTORIAL_ARMOR_OWN},
    {Upload::Hat, TutorialType::TUTORIAL_HAT_OWN},
};

// Items that are not listed here simply advance no guide step.
const std::map<std::string_view, GuideType> GuideStepsOfWearing = {
    {"w_item20", GuideType::GUIDE_EQUIP_WEAPON_4_STAR_LEGEND_OWN},
    {"w_item23", GuideType::GUIDE_EQUIP_WEAPON_3_STAR_MYTH_OWN},
    {"w_item24", GuideType::GUIDE_EQUIP_WEAPON_4_STAR_MYTH_OWN},
    {"d_item24", GuideType::GUIDE_EQUIP_ARMOR_4_STAR_MYTH_OWN},
    {"h_item24", GuideType::GUIDE_EQUIP_HAT_4_STAR_MYTH_OWN},
};

struct Effects {
    Text worn, obtained;
    int level = 0; ///< Of the row that they come from.
};

Text ObtainedEffects(const GearInfo& row)
{
    // The attack line is shown in any case; the other lines appear only if their value is above
    // zero.
    Text text = Tr("공격력 {0}% 증가", GetUnitFormat(row.useAtk));
    for (const auto& [line, value] : {std::pair{"영혼타 피해 {0}% 증가", row.useSoulDmg},
                                      {"파수타 피해 {0}% 증가", row.useWardDmg},
                                      {"명중 {0}% 증가", row.useAddPlayerHit}})
        if (value > 0)
            text += Raw("\n") + Tr(line, GetUnitFormat(value));
    return text;
}

/// The table's last row stands in for one that is missing.
Effects EffectsIn(const auto& table, const Gear& gear, std::string_view lines, auto bonus, std::string_view chanceLine,
                  auto chance)
{
    // The level returned is that of the row really used, so after a fallback it can differ from
    // the level of the gear. An empty table gives empty texts and level 0.
    const auto* found = table.Find(gear.code, gear.level);
    const auto* row = found ? found : table.Last();
    if (!row)
        return {};
    // The member pointers let one template serve three tables whose second bonus and chance lie in
    // differently named fields.
    Text worn = Tr(lines, GetUnitFormat(row->ownAtk), GetUnitFormat(row->*bonus));
    if (row->*chance > 0)
        worn += Raw("\n") + Tr(chanceLine, FormatValue(row->*chance, "F"));
    return {worn, ObtainedEffects(*row), row->level};
}

Effects EffectsOf(const Tables& tables, const Gear& gear)
{
    using namespace TableData;
    switch (GearScreens::Of(gear.code).upload) {
    case Upload::Weapon:
        return EffectsIn(tables.weaponInfoData, gear, "공격력 {0}% 증가\n기본공격 {1}% 증가",
                         &WeaponInfo::ownBaseAddAtk, "치명타 확률 {0}% 증가", &WeaponInfo::ownCriRate);
    case Upload::Armor:
        return EffectsIn(tables.armorInfoData, gear, "공격력 {0}% 증가\n스킬 피해 {1}% 증가",
                         &ArmorInfo::ownSkillAddAtk, "영혼타 확률 {0}% 증가", &ArmorInfo::ownSoulRate);
    default:
        // Whatever is neither a weapon nor an armor is looked up as a hat.
        return EffectsIn(tables.hatInfoData, gear, "공격력 {0}% 증가\n공격속도 {1}% 증가", &HatInfo::ownAtkSpeed,
                         "관통타 확률 {0}% 증가", &HatInfo::ownBlessRate);
    }
}

Text LevelText(int level)
{
    // Awakening is counted from the cap: two levels above MaxEquipLevel reads as 각성 2, while
    // MaxEquipLevel itself still reads as Lv.
    return level > IntDefine::MaxEquipLevel ? Tr("각성 {0}", level - IntDefine::MaxEquipLevel) : Tr("Lv. {0}", level);
}

/// What an item adds to the attack for having been obtained, and for being worn.
float AttackFrom(const GearInfo& row, bool isWorn)
{
    // The bonus for obtaining counts in both cases and the bonus for wearing comes on top, so the
    // gain shown for a level depends on whether the item is worn.
    return row.useAtk + (isWorn ? row.ownAtk : 0);
}

/// The first items gain less than one percent a level, which the short form of amounts would cut off.
Text GainText(float attack, float nextAttack)
{
    // A gain of 0.25 is below SmallGain and is written out as 0.25; from 100 on the short unit
    // form is used.
    const double gain = nextAttack - attack;
    return Tr("공격력 {0}% ▲ {1}%", GetUnitFormat(attack),
              gain < SmallGain ? FormatValue(gain, "0.##") : GetUnitFormat(gain));
}

/// One weapon, armor or hat, with a tab each for enhancing, synthesizing and dismantling it.
class UIPopup_EquipInfo : public GearPopup {
public:
    void SetData(std::shared_ptr<Gear> record) override
    {
        // The hold is stopped before the record is swapped, so a press that began on one item
        // cannot go on enhancing the next.
        hold.Block();
        // The level is capped on the shared record itself, before the base class gets it.
        record->level = std::min(record->level, TopEquipLevel);
        GearPopup::SetData(std::move(record));
        // The popup may still stand on a tab that Admits refuses for this grade, so it goes back
        // to the one that is open to all items.
        if (IsWardGrade(gear->code))
            tabs->Open(UpgradeTab);
    }

    void Close() override
    {
        // The expectation popup was filled from the item shown here, so it must not outlive this
        // one.
        UIManager::Instance()->CloseUI(UIType::PopupEquipExpectation);
        GearPopup::Close();
    }

    VIEWS(BaseViews<GearPopup>(this), tabs, majang, awakenCoin, soulstone, levelTxt, gainTxt, enhanceMaterialImg,
          enhancePriceTxt, enhanceBtn, synthesis, next, dismantle, stones)

private:
    void OnCreated() override
    {
        GearPopup::OnCreated();
        tabs->Order({"UpgradeTab", "SynthesisTab", "DismantleTab"});
        // Admits shows its own toast, so the tabs need not report a refusal as well.
        tabs->refusesSilently = true;
        tabs->admits = [this](int tab) { return Admits(tab); };
        // Which currencies are shown depends on the open tab as well as on the level, so a change
        // of tab needs this without a full Show.
        tabs->onChanged.Listen(*this, [this](int) { ShowCurrencies(); });
        // The event can arrive before any record has been set, hence the test for gear.
        Subscribe(*this, UI::EquipPopupRefresh, [this] {
            if (gear)
                Show(Choices::Reset);
        });

        hold.Attach(*enhanceBtn, HoldFromPress, [this] { TakeEnhanceStep(); });
        TellEnhancements(hold, *this);
        // All steps of a press are one deed.
        hold.onSuccess.Listen(*this, [this] {
            // The level is read after the press. One that ends exactly at MaxEquipLevel was not an
            // awakening, so it leaves no log.
            if (gear->level > IntDefine::MaxEquipLevel)
                PendingSaves::Instance()->Add(
                    {.log = fmt::format("awaken_{}", DataManager::Instance()->goods.awakenCoin)}, Owner());
        });

        // The selector counts syntheses, not copies: a choice of 3 uses 3 * CopiesOfASynthesis
        // copies and makes 3 items.
        synthesis.selector->onChanged.Listen(
            *this, [this](int64_t count) { synthesis.ShowAmounts(count * CopiesOfASynthesis, count); });
        synthesis.act->OnBusyClick(*this, ButtonRestSeconds, [this] { SynthesizeChosen(); });
        synthesis.batch->OnBusyClick(*this, ButtonRestSeconds, [this] { PreviewSynthesis(); });

        // The selector counts copies here, and the stones shown come from the same function that
        // Dismantle pays by.
        dismantle.selector->onChanged.Listen(*this, [this](int count) {
            dismantle.ShowAmounts(count, DismantleYield(*TableManager::Instance(), gear->code, count));
        });
        dismantle.act->OnBusyClick(*this, ButtonRestSeconds, [this] { DismantleChosen(); });
        dismantle.batch->OnBusyClick(*this, ButtonRestSeconds, [this] { PreviewDismantle(); });
    }

    bool Admits(int tab) const
    {
        // Enhancing is open to every grade; only ward grade items are kept out of the other two
        // tabs.
        if (tab == UpgradeTab || !IsWardGrade(gear->code))
            return true;
        UIManager::Instance()->ShowToast(Tr(tab == SynthesisTab ? "파수 등급 장비는 합성이 불가능 합니다."
                                                                : "파수 등급 장비는 분해가 불가능 합니다."));
        return false;
    }

    void Show(Choices choices) override
    {
        GearPopup::Show(choices);
        const Tables& tables = *TableManager::Instance();
        const Effects effects = EffectsOf(tables, *gear);
        ownOptionTxt->SetText(effects.worn);
        useOptionTxt->SetText(effects.obtained);
        if (!FindGearInfo(tables, gear->code, gear->level))
            nameTxt->SetText(Tr("{0}(+{1}", nameTxt->GetText(), effects.level));

        ShowCurrencies();
        ShowUpgrade();
        ShowSynthesis(choices);
        ShowDismantle(choices);
    }

    void ShowCurrencies()
    {
        const bool isDismantling = tabs->Current() == DismantleTab;
        // At exactly MaxEquipLevel the awakening currency is shown already, because the next step
        // is the first awakening.
        majang.SetActive(!isDismantling && gear->level < IntDefine::MaxEquipLevel);
        awakenCoin.SetActive(!isDismantling && gear->level >= IntDefine::MaxEquipLevel);
        soulstone.SetActive(isDismantling);
    }

    void OnWearToggled() override
    {
        // The guide advances only if the item is worn after the toggle, whereas the tutorial point
        // below is given for taking it off too.
        if (const auto step = GuideStepsOfWearing.find(gear->code); gear->own && step != GuideStepsOfWearing.end())
            QuestManager::AddGuideProgressPoint(step->second, 1);
        QuestManager::AddTutorialProgressPoint(TutorialStepsOfWearing.at(Kind().upload), 1);
        Publish(PlayerSkin::Costume);
        // The orora go along, so the stats are worked out although the page is still open.
        PendingSaves::Instance()->Add(
            {.lists = {Kind().upload, Upload::Orora, Upload::Costume, Upload::Skin}, .tag = "save_equip_own_changed"});
    }

    void ShowUpgrade()
    {
        const Tables& tables = *TableManager::Instance();
        const GameData::Goods& goods = DataManager::Instance()->goods;
        // There is no price at the top level, without a row for the current level, or if the row
        // names no known currency.
        const std::optional<UpgradeInfo> price = GetUpgradeInfo(tables, *gear);
        const GearInfo* now = FindGearInfo(tables, gear->code, gear->level);
        const GearInfo* then = price ? FindGearInfo(tables, gear->code, gear->level + 1) : nullptr;

        levelTxt->SetText(LevelText(gear->level) + (price ? Raw("  ▶  ") + LevelText(gear->level + 1) : Text()));
        // A next row is looked up only if there is a price, and a price exists only if the current
        // row was found, so now is not null here.
        gainTxt->SetText(then ? GainText(AttackFrom(*now, gear->own), AttackFrom(*then, gear->own)) : Text());
        enhanceBtn->SetText(Tr(gear->level < IntDefine::MaxEquipLevel ? "강화하기" : "각성 강화하기"));
        enhanceBtn->SetLook(price && price->IsCoveredBy(goods) ? "primaryButton" : "greyButton");
        // A price of zero is treated like none: the icon is hidden and the label reads MAX.
        const bool isPriced = price && price->cost > 0;
        enhanceMaterialImg.SetActive(isPriced);
        if (!isPriced)
            return enhancePriceTxt->SetText(Raw("MAX"));

        const Text held = Raw(GameUtil::GetCommaFormat(price->currency->Held(goods)));
        LoadGoodsImg(*enhanceMaterialImg, price->currency->code);
        // The held amount changes color when it falls short; the cost beside it keeps its own.
        enhancePriceTxt->SetText((price->IsCoveredBy(goods) ? held : Colored(held, LackingColor)) +
                                 Raw(" / " + GameUtil::GetCommaFormat(price->cost)));
    }

    void TakeEnhanceStep()
    {
        DataManager& player = *DataManager::Instance();
        // The price is read before Enhance raises the level, so it still describes the step being
        // tried, both for the awakening lock and for the wording of a refusal.
        const std::optional<UpgradeInfo> price = GetUpgradeInfo(*TableManager::Instance(), *gear);
        const bool isAwakening = price && price->IsAwakening();
        // Awakening needs both menus unlocked, the general one and its own. Either lock also ends
        // the hold, or the step would be tried again and again.
        if (GameUtil::IsMenuLock(MenuLock::EQUIP_UPGRADE, true) ||
            (isAwakening && GameUtil::IsMenuLock(MenuLock::EQUIP_AWAKEN_UPGRADE, true)))
            return hold.Block();
        if (!Enhance(player, *TableManager::Instance(), gear->code)) {
            hold.Block();
            // The cases are told apart in this order: no price means that no further level can be
            // bought, otherwise the text names the stone that is lacking.
            return TellRefusal(!price        ? "강화레벨이 최대 수치입니다."
                               : isAwakening ? "각성석이 부족합니다."
                                             : "마정석이 부족합니다.");
        }

        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_EQUIP_UPGRADE, 1);
        QuestManager::AddQuestProgressPoint(QuestType::QUEST_EQUIP_LEVEL_UP, 1);
        // Owner() ties the save to this popup, as it does for the log in onSuccess.
        PendingSaves::Instance()->Add({.lists = {Kind().upload, Upload::Quest, Upload::QuestToday}, .money = true},
                                      Owner());
        hold.NoteSuccess();
        PlaySound(Sfx::Enchant);
        Cheer();
        // The level has changed, and with it the price, the effects and perhaps the currency, so
        // everything is drawn again.
        Show(Choices::Reset);
        // Awakening costs rarer stones, so it takes a press of its own.
        if (gear->level == IntDefine::MaxEquipLevel)
            hold.Block();
    }

    /// Whether this item, or one before it, has so many copies.
    bool HasCopiesUpToHere(int copies) const
    {
        // The list includes the item itself, so this can be true while the shown item has no
        // copies at all.
        return std::ranges::any_of(ItemsUpTo(*DataManager::Instance(), gear->code),
                                   [copies](const Gear* item) { return item->count >= copies; });
    }

    void ShowSynthesis(Choices choices)
    {
        const Gear* target = SynthesisTarget(*DataManager::Instance(), gear->code);
        // The division drops the remainder; copies that do not fill a synthesis stay with the
        // item. Without a target the count is 0, which makes the selector unusable.
        const int most = target ? gear->count / CopiesOfASynthesis : 0;
        // A selector that had nothing to offer holds no choice of the player's.
        const bool keepsCount = choices == Choices::Keep && synthesis.selector->isUsable;
        // This must follow keepsCount, which needs the flag as it was before this redraw.
        synthesis.selector->isUsable = most > 0;
        // A fresh selector starts at the most possible. Kept choices are passed along with the new
        // limit.
        synthesis.selector->Reset(keepsCount ? synthesis.selector->Count() : most, most);
        // The batch covers earlier items too, so its button can be lit while the selector for this
        // item is not usable.
        synthesis.batch->SetLook(target && HasCopiesUpToHere(CopiesOfASynthesis) ? "quietButton" : "greyButton");
        synthesis.from->Show({.code = gear->code, .use = true, .count = gear->count});
        synthesis.arrow.SetActive(target);
        synthesis.obtainedTxt.SetActive(target);
        next.SetActive(target);
        if (target)
            next->Show({.code = target->code, .use = true, .count = target->count});
    }

    void SynthesizeChosen()
    {
        DataManager& player = *DataManager::Instance();
        const int count = synthesis.selector->Count();
        // An unusable selector means that there is no target or too few copies, so this comes
        // before the check that the feature is open.
        if (!synthesis.selector->isUsable)
            return TellRefusal("장비를 합성할 수 없습니다.");
        if (IsShut(Deed::Synthesis))
            return;
        if (!SynthesisTarget(player, gear->code))
            return TellRefusal("합성할 대상이 존재하지 않습니다.");
        // The count was read before this call because Finish redraws and thereby resets the
        // selector.
        if (!Finish(Deed::Synthesis, Synthesize(player, *TableManager::Instance(), gear->code, count), count))
            return;

        Cheer();
        AnnounceOpenings(1);
    }

    void PreviewSynthesis()
    {
        // The refusals go from the lasting to the passing: no target at all, then too few copies,
        // then a feature that is shut. The popup opens only if none applies.
        if (!SynthesisTarget(*DataManager::Instance(), gear->code))
            TellRefusal("장비를 합성할 수 없습니다.");
        else if (!HasCopiesUpToHere(CopiesOfASynthesis))
            TellRefusal("합성 가능한 장비가 없습니다.");
        else if (!IsShut(Deed::Synthesis))
            ShowEquipExpectation(Deed::Synthesis, ItemsToSynthesize(*DataManager::Instance(), gear->code));
    }

    void ShowDismantle(Choices choices)
    {
        // Unlike synthesis this starts at 0, so dismantling takes a deliberate choice of how many.
        dismantle.selector->Reset(choices == Choices::Keep ? dismantle.selector->Count() : 0, gear->count);
        // One copy is enough to dismantle, so the test is for 1 and not for CopiesOfASynthesis.
        dismantle.batch->SetLook(HasCopiesUpToHere(1) ? "quietButton" : "greyButton");
        dismantle.from->Show({.code = gear->code, .use = true, .count = gear->count});
        stones->Show("soul_stone", "");
    }

    void DismantleChosen()
    {
        const int count = dismantle.selector->Count();
        // With a count of 0 the question of precious items is skipped. Dismantle then yields
        // nothing, returns no receipt, and Finish tells the player.
        if (IsShut(Deed::Dismantle) || (count > 0 && IsTooPrecious()))
            return;
        Finish(Deed::Dismantle, Dismantle(*DataManager::Instance(), *TableManager::Instance(), gear->code, count),
               count);
    }

    void PreviewDismantle()
    {
        if (!HasCopiesUpToHere(1))
            TellRefusal("분해 할수 있는 장비가 없습니다.");
        else if (!IsShut(Deed::Dismantle) && !IsTooPrecious())
            ShowEquipExpectation(Deed::Dismantle, ItemsUpTo(*DataManager::Instance(), gear->code));
    }

    /// Without a receipt the rule has refused. The tutorial and the daily quest count presses, the event counts items.
    bool Finish(Deed deed, const std::optional<GoodsReceipt>& receipt, int count)
    {
        // Callers must not celebrate or announce anything when this returns false, since nothing
        // was exchanged.
        if (!receipt) {
            RefuseForLack(deed);
            return false;
        }
        // The 1 stands for the press and count for the items.
        BookExchange(deed, *receipt, 1, count);
        AnnounceDone(deed);
        // The copies are gone by now, so the selectors are set anew rather than kept at a choice
        // that may exceed what is left.
        Show(Choices::Reset);
        return true;
    }

    View<GatedTabs> tabs;
    View<> majang;
    View<> awakenCoin;
    View<> soulstone;

    View<Label> levelTxt;
    View<Label> gainTxt;
    View<Image> enhanceMaterialImg;
    View<Label> enhancePriceTxt;
    View<Button> enhanceBtn;
    // Enhancing steps run through this; it must be blocked whenever the item changes or a step is
    // refused.
    HoldToRepeat hold;

    GearExchange synthesis;
    View<ItemCard> next;
    GearExchange dismantle;
    View<RewardSlot> stones;
};

} // namespace

COMPONENT(UIPopup_EquipInfo);

} // namespace game
