/*
 * Shows one orora in a popup built on GearPopup, and lets the player raise its level or break up
 * copies of it. Show draws both tabs from the tables. The enhance and dismantle handlers leave the
 * arithmetic to Ororas, tell the player of a refusal, and on success end in BookChange, which
 * queues the save and redraws. Wearing has its own path, OnWearToggled, which saves the list
 * without the purse.
 */
#include "game/data/items.h"
#include "game/data/materials.h"
#include "game/data/quest_manager.h"
#include "game/equipment/batch_popup.h"
#include "game/gear/orora_rules.h"
#include "game/gear/screen_kit.h"
#include "game/server/pending_saves.h"
#include "game/ui/red_dots.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"

namespace game {
namespace {

using namespace ScreenKit;
using TableData::OroraInfo;

constexpr int FirstLegendaryNumber = 17;
/// What a level beyond the highest is put back to.
constexpr int RepairedLevel = 70;
// From this value on, EffectLine uses the unit format: 9999 still goes through FormatValue, 10000
// through GetUnitFormat.
constexpr float FirstShortenedPercent = 10000;

// Grade 1 takes the first entry, since GetOroraGradeColor looks up grade - 1. A grade past the end
// gets White.
constexpr Color GradeTints[] = {Color::Rgb(0x2b3138), Color::Rgb(0x3e2113), Color::Rgb(0x19220c),
                                Color::Rgb(0x131933), Color::Rgb(0x5a1636), Color::Rgb(0x5a1636)};

const std::map<std::string_view, std::string_view> WornEffects = {
    {"baseAddAtk", "기본 공격력 {0}% 증가"},
    {"skillAddAtk", "스킬 공격력 {0}% 증가"},
    {"extraAddDmg", "일반 몬스터 피해 {0}% 증가"},
    {"bossAddDmg", "보스 몬스터 피해 {0}% 증가"},
};

// Pairs each column with its text, so that ShowEffects can loop over them. The order here is the
// order of the lines on screen.
constexpr std::pair<float OroraInfo::*, std::string_view> ObtainedEffects[] = {
    {&OroraInfo::useAtk, "공격력 {0}% 증가"},
    {&OroraInfo::useCri, "치명타 피해 {0}% 증가"},
    {&OroraInfo::useBless, "관통타 피해 {0}% 증가"},
    {&OroraInfo::useSoul, "영혼타 피해 {0}% 증가"},
    {&OroraInfo::useAcheiveGold, "골드 획득 {0}% 증가"},
};

Text EffectLine(std::string_view pattern, float percent)
{
    return Tr(pattern, percent >= FirstShortenedPercent ? GameUtil::GetUnitFormat(percent) : FormatValue(percent));
}

/// White, which tints nothing, for the highest grade.
Color GetOroraGradeColor(int grade)
{
    return grade >= 1 && grade <= std::ssize(GradeTints) ? GradeTints[grade - 1] : White;
}

/// One orora, with a tab each for enhancing and dismantling it.
class UIPopup_OroraInfo : public GearPopup {
public:
    void SetData(std::shared_ptr<GameData::Gear> record) override
    {
        // A press still held from the orora shown before must not go on to raise this one.
        hold.Block();
        // This changes the shared record itself, and comes before the base class receives it, so
        // what is drawn later is the corrected level.
        if (record->level > IntDefine::MaxOroraLevel)
            record->level = RepairedLevel;
        GearPopup::SetData(std::move(record));
    }

    VIEWS(BaseViews<GearPopup>(this), frame, material, enhanceMaterialImg, enhancePriceTxt, enhanceBtn, dismantle,
          stones)

private:
    void OnCreated() override
    {
        GearPopup::OnCreated();
        // Kept before the first Show, which overwrites the frame's colour and needs this one back
        // for an orora without a tint.
        plainTop = frame->style.color;
        hold.Attach(*enhanceBtn, HoldFromPress, [this] { TakeEnhanceStep(); });
        TellEnhancements(hold, *this);
        hold.onSuccess.Listen(
            *this, [] { QuestManager::AddGuideProgressPoint(GuideType::GUIDE_ORORA_UPGRADE_ONE_CHALLENGE, 1); });
        dismantle.selector->onChanged.Listen(*this, [this](int copies) {
            dismantle.ShowAmounts(copies, Ororas::DismantleYield(Catalogue(), *gear, copies));
        });
        dismantle.act->OnBusyClick(*this, ButtonRestSeconds, [this] { DismantleChosen(); });
    }

    void Show(Choices choices) override
    {
        GearPopup::Show(choices);
        const Color tint = GetOroraGradeColor(GameUtil::GetItemGrade(GameUtil::GetItemNumber(gear->code)));
        frame->style.color = tint == White ? plainTop : tint;
        const OroraInfo* row = Catalogue().ororaInfoData.GetOrora(gear->code, gear->level);
        // A level without a row is described by the table's last row instead, and the name then
        // gets that row's level.
        if (const OroraInfo* described = row ? row : Catalogue().ororaInfoData.Last()) {
            ShowEffects(*described);
            if (!row)
                nameTxt->SetText(Tr("{0}(+{1}", nameTxt->GetText(), described->level));
        }

        const std::optional<Enhancement> obstacle = Ororas::Obstacle(Holdings(), Catalogue(), *gear);
        const bool isTop = obstacle == Enhancement::AtMaximum;
        // Rounded up and at least 1, to agree with what Obstacle demands: a materialCount of 2.5
        // shows 3, and 0 shows 1.
        material->Show({"equip", gear->code, row ? std::max<double>(std::ceil(row->materialCount), 1) : 1});
        enhanceMaterialImg.SetActive(!isTop);
        // The row is read only below the maximum. Obstacle reports AtMaximum when there is no row,
        // so it can't be null here.
        enhancePriceTxt->SetText(Raw(isTop ? "MAX" : GameUtil::GetCommaFormat(row->upgradeCost)));
        enhanceBtn->SetLook(obstacle ? "greyButton" : "primaryButton");

        // Keep carries the chosen number over a redraw; any other choice starts again from 0.
        dismantle.selector->Reset(choices == Choices::Keep ? dismantle.selector->Count() : 0, gear->count);
        dismantle.from->Show({.code = gear->code, .use = true, .count = gear->count});
        stones->Show("buff_coin", "");
    }

    void ShowEffects(const OroraInfo& row)
    {
        const auto worn = WornEffects.find(row.ownType);
        ownOptionTxt->SetText(worn == WornEffects.end() ? Text() : EffectLine(worn->second, row.equipValue));

        std::vector<Text> lines;
        // A column at 0 or below gives no line, so the text lists just the effects that this row
        // grants.
        for (const auto& [column, pattern] : ObtainedEffects)
            if (row.*column > 0)
                lines.push_back(EffectLine(pattern, row.*column));
        useOptionTxt->SetText(Lines(lines));
    }

    void OnWearToggled() override
    {
        // By now `own` has its new value, so the guide counts putting on an orora numbered 17 or
        // higher, not taking it off.
        if (gear->own && GameUtil::GetItemNumber(gear->code) >= FirstLegendaryNumber)
            QuestManager::AddGuideProgressPoint(GuideType::GUIDE_ORORA_LEGEND_GRADE_OWN, 1);
        PendingSaves::Instance()->Add({.lists = {Upload::Orora}});
        Publish(Register::OroraRefresh);
    }

    void TakeEnhanceStep()
    {
        if (GameUtil::IsMenuLock(MenuLock::ORORA_UPGRADE, true))
            return hold.Block();
        // Anything but Raised has cost nothing, so the handler stops the hold and returns without
        // booking a change.
        if (const Enhancement result = Ororas::Enhance(Holdings(), Catalogue(), *gear); result != Enhancement::Raised) {
            hold.Block();
            return TellRefusal(result == Enhancement::AtMaximum ? "강화레벨이 최대 수치입니다."
                                                                : "포스 강화 재료가 부족합니다.");
        }
        hold.NoteSuccess();
        PlaySound(Sfx::Enchant);
        Cheer();
        BookChange();
    }

    void DismantleChosen()
    {
        const int copies = dismantle.selector->Count();
        // With 0 copies chosen the question of preciousness is skipped, and Ororas::Dismantle
        // refuses below.
        if (GameUtil::IsMenuLock(MenuLock::ORORA_DISMANTLE, true) || (copies > 0 && IsTooPrecious()))
            return;
        if (!Ororas::Dismantle(Holdings(), Catalogue(), *gear, copies))
            return RefuseForLack(EquipExpectationType::Dismantle);

        RedDotNotificationManager::Instance()->Refresh(RedDotKey::OpeningSystem);
        CountExchange(EquipExpectationType::Dismantle, 1, copies);
        AnnounceDone(EquipExpectationType::Dismantle);
        BookChange();
    }

    void BookChange()
    {
        PendingSaves::Instance()->Add({.lists = {Upload::Orora}, .money = true}, Owner());
        // The copies, the level or the purse have just changed, so prices and looks must be worked
        // out again. Reset also drops the number chosen for dismantling.
        Show(Choices::Reset);
    }

    View<Panel> frame;
    Color plainTop;
    View<MaterialSlot> material;
    View<> enhanceMaterialImg;
    View<Label> enhancePriceTxt;
    View<Button> enhanceBtn;
    HoldToRepeat hold;

    GearExchange dismantle;
    View<RewardSlot> stones;
};

} // namespace

COMPONENT(UIPopup_OroraInfo);

} // namespace game
