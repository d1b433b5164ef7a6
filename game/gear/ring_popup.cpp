/*
 * Shows one ring in a popup and carries out what its buttons ask; it also offers a ring's card and
 * option lines to other code. The popup holds a uuid and no pointer, so Shown looks the ring up
 * anew for each click, hold step and redraw. Wearing, locking and enhancing end in BookChange,
 * which queues a save. Dismantling runs as a coroutine that may wait for an answer, looks the ring
 * up again, sends its save and then closes the popup.
 */
#include "game/gear/ring_popup.h"

#include "engine/draw/particles.h"
#include "game/data/items.h"
#include "game/data/materials.h"
#include "game/equipment/batch_popup.h"
#include "game/gear/ring_rules.h"
#include "game/gear/screen_kit.h"
#include "game/server/pending_saves.h"
#include "game/ui/ask.h"
#include "game/ui/gated_tabs.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

using namespace ScreenKit;
using GameData::Ring;

constexpr std::string_view MythicRing = "r_item6";
constexpr std::string_view OptionPattern = "{0} {1}% 증가";
// The place of "DismantleTab" in the order given to `tabs`, counted from 0. The two must change
// together.
constexpr int DismantleTab = 1;

// Shared by the queued saves and the one that Dismantle waits for. It includes the purse even when
// a change, such as a lock, costs nothing.
const Change RingChange{.lists = {Upload::Ring}, .money = true};

/// One ring, to be worn, locked, enhanced or dismantled. While it shows one that is gone, its buttons do nothing.
class UIPopup_RingInfo : public UIPop {
public:
    void SetData(const Ring& ring)
    {
        // Comes before the new uuid is stored, so that a press held on the last ring doesn't spend
        // on this one.
        hold.Block();
        uuid = ring.uuid;
        Show();
    }

    void Close() override
    {
        // A dismantled ring is no longer found, so there is no mark to clear. The list is told
        // either way.
        if (Ring* ring = Shown())
            ring->selected = false;
        Publish(List::Ring);
    }

    VIEWS(nameTxt, gradeTxt, card, sparks, smoke, ownOptionTxt, useOptionTxt, equipBtn, lockBtn, closeBtn, tabs,
          linkCoin, enhanceRateTxt, price, enhanceBtn, dismantle, bricks)

private:
    void OnCreated() override
    {
        // Looks the ring up at the moment of the click and passes it to the handler, so the
        // handlers can take a reference and need no null check of their own.
        const auto onClick = [this](Button& button, void (UIPopup_RingInfo::*act)(Ring&)) {
            button.OnBusyClick(*this, ButtonRestSeconds, [this, act] {
                if (Ring* ring = Shown())
                    (this->*act)(*ring);
            });
        };
        onClick(*equipBtn, &UIPopup_RingInfo::ToggleWear);
        onClick(*lockBtn, &UIPopup_RingInfo::ToggleLock);
        onClick(*dismantle.act, &UIPopup_RingInfo::AskToDismantle);
        closeBtn->onClick.Listen(*this, CloseDetailPopups);
        tabs->Order({"UpgradeTab", "DismantleTab"});
        tabs->onChanged.Listen(*this, [this](int tab) { linkCoin.SetActive(tab != DismantleTab); });

        hold.Attach(*enhanceBtn, HoldFromPress, [this] { TakeEnhanceStep(); });
        TellEnhancements(hold, *this);
        // Apart from SetData, this event is what calls Show. The handlers that change the ring
        // don't redraw it themselves.
        Subscribe(*this, UI::TopGoodsRefresh, [this] { Show(); });
    }

    Ring* Shown() const { return Rings::Find(Holdings(), uuid); }

    void Show()
    {
        // The event may come while the popup is inactive. Then, or when the ring is gone, what was
        // last drawn stays as it is.
        const Ring* ring = Owner().IsActive() ? Shown() : nullptr;
        if (!ring)
            return;
        const TableData::EquipInfo* item = Catalogue().equipInfoData.GetEquipInfo(ring->code);
        nameTxt->SetText(item ? Tr(item->name) : Text());
        gradeTxt->SetText(item ? Tr(item->grade) : Text());
        gradeTxt.Owner().GetOrAdd<Panel>().style.color =
            GameUtil::GetItemGradeColor(GameUtil::GetItemNumber(ring->code));
        card->Show(AsCard(*ring));
        equipBtn->SetText(Tr(ring->own ? "장착해제" : "장착하기"));
        equipBtn->SetLook(ring->own ? "quietButton" : "buyButton");
        lockBtn->SetText(Tr(ring->isLock ? "잠금해제" : "분해잠금"));
        lockBtn->SetLook(ring->isLock ? "buyButton" : "quietButton");
        ShowOptions(*ring);
        ShowPrice(Rings::NextLevel(Catalogue(), *ring));
        ShowYield(*ring);
    }

    void ShowOptions(const Ring& ring)
    {
        std::vector<Text> lines;
        for (const Ring::Option& option : ring.subOptions)
            if (const std::optional<Text> line = SubOptionLine(option))
                lines.push_back(*line);
        ownOptionTxt->SetText(MainOptionLine(ring).value_or(Text()));
        useOptionTxt->SetText(lines.empty() ? Tr("보유 효과 없음") : Lines(lines));
    }

    void ShowPrice(const TableData::RinglevelInfo* level)
    {
        // Without a next level the list stays empty, so no price is shown beside the text for the
        // maximum.
        Materials materials;
        if (level)
            materials.lines = {{"money", "link_coin", static_cast<double>(level->cost_link_coin)},
                               {"money", "artifact3_coin", static_cast<double>(level->cost_artifact3_coin)}};
        ShowMaterials(price, materials);
        enhanceRateTxt->SetText(level ? Tr("성공 확률 {0}%", level->successValue) : Tr("강화 MAX"));
        enhanceBtn->SetLook(level && Rings::CanPay(Holdings(), *level) ? "primaryButton" : "greyButton");
    }

    void ShowYield(const Ring& ring)
    {
        // The same two conditions under which Rings::Dismantle refuses, so the grey look agrees
        // with the rule.
        const bool isKept = ring.isLock || ring.own;
        dismantle.from->Show(AsCard(ring));
        bricks->Show("artifact3_coin", "");
        dismantle.ShowAmounts(1, Rings::DismantleYield(Catalogue(), ring));
        dismantle.lit.SetActive(!isKept);
        dismantle.act->SetLook(isKept ? "greyButton" : "primaryButton");
    }

    void BookChange() { PendingSaves::Instance()->Add(RingChange, Owner()); }

    void ToggleWear(Ring& ring)
    {
        PlaySound(Sfx::ItemEquip);
        // A refusal means that the limit of worn rings is reached, since ToggleWorn returns false
        // for no other reason. Nothing has changed then, so nothing is booked.
        if (Rings::ToggleWorn(Holdings(), ring))
            BookChange();
        else
            Tell(Tr("링 최대 장착수를 초과하였습니다."));
    }

    void ToggleLock(Ring& ring)
    {
        PlaySound(Sfx::ItemEquip);
        ring.isLock = !ring.isLock;
        BookChange();
    }

    void TakeEnhanceStep()
    {
        Ring* ring = Shown();
        // A hold calls this again and again, and the ring may vanish or move between two steps, so
        // each step finds it anew.
        if (!ring || GameUtil::IsMenuLock(MenuLock::RING_LOCK, true))
            return hold.Block();
        // AtMaximum and Lacking return early because they cost nothing. Failed goes on to
        // BookChange as Raised does, since the price is gone either way, and it leaves the hold
        // unblocked.
        switch (Rings::Enhance(Holdings(), Catalogue(), *ring, RandUtil::Shared())) {
        case Enhancement::AtMaximum: hold.Block(); return TellRefusal("강화레벨이 최대 수치입니다.");
        // Lacking is reported after a level has been found, and nothing has changed since, so this
        // second search finds it too.
        case Enhancement::Lacking: hold.Block(); return TellWhatLacks(*Rings::NextLevel(Catalogue(), *ring));
        case Enhancement::Failed:
            Tell(Tr("강화가 실패하였습니다."));
            smoke->Play();
            break;
        case Enhancement::Raised:
            hold.NoteSuccess();
            PlaySound(Sfx::Enchant);
            sparks->Play();
        }
        BookChange();
    }

    static void TellWhatLacks(const TableData::RinglevelInfo& level)
    {
        // Both checks run: a player short of both currencies is told of each, the link coins
        // first.
        if (Holdings().goods.linkCoin < level.cost_link_coin)
            TellRefusal("링크스톤이 부족합니다.");
        if (Holdings().goods.artifact3Coin < level.cost_artifact3_coin)
            TellRefusal("마력벽돌이 부족합니다.");
    }

    void AskToDismantle(Ring& ring)
    {
        // For a ring that is both locked and worn, the lock is the reason given.
        if (ring.isLock || ring.own)
            return Tell(Tr(ring.isLock ? "분해 잠금 상태입니다." : "착용 상태입니다."));
        // Passes the uuid by value and not the ring, because the list may change while the
        // question is open.
        Start(Dismantle(ring.uuid, ring.code == MythicRing));
    }

    Routine Dismantle(std::string doomed, bool asksFirst)
    {
        const SystemMessage question{.text = Tr("신화 링을 분해 하시겠습니까?"),
                                     .type = SystemMessageType::OKCANCEL,
                                     .okText = Tr("분해하기"),
                                     .cancelText = Tr("유지하기"),
                                     .isMoot = [popup = Ref(this)] { return !popup || !popup->IsActive(); }};
        // Other rings skip the question and go straight on to the checks below.
        if (asksFirst && !co_await Ask(question, true))
            co_return;
        Ring* ring = Rings::Find(Holdings(), doomed);
        // The order matters: Rings::Dismantle comes last, so nothing is destroyed while the
        // exchange is shut. It also tests lock and wear again, which may have changed during the
        // wait.
        if (IsShut(EquipExpectationType::Dismantle) || !ring || !Rings::Dismantle(Holdings(), Catalogue(), *ring))
            co_return;

        AnnounceDone(EquipExpectationType::Dismantle);
        co_await PendingSaves::Instance()->Send(RingChange);
        // During the save the popup may have been handed another ring. It closes only if it still
        // shows the dismantled one.
        if (uuid == doomed)
            ClosePopup();
    }

    View<Label> nameTxt;
    View<Label> gradeTxt;
    View<ItemCard> card;
    View<Particles> sparks;
    View<Particles> smoke;
    View<Label> ownOptionTxt;
    View<Label> useOptionTxt;
    View<Button> equipBtn;
    View<Button> lockBtn;
    View<Button> closeBtn;
    View<GatedTabs> tabs;
    View<> linkCoin;

    View<Label> enhanceRateTxt;
    std::array<View<MaterialSlot>, 2> price;
    View<Button> enhanceBtn;
    HoldToRepeat hold;

    GearExchange dismantle;
    View<RewardSlot> bricks;
    std::string uuid;
};

} // namespace

COMPONENT(UIPopup_RingInfo);

void ShowRingInfo(const Ring& ring)
{
    ShowPopup<UIPopup_RingInfo>(UIType::PopupRingInfo, ring);
}

GameData::Gear AsCard(const Ring& ring)
{
    // The card has one level, so it shows the levels gained by all sub-options together. The clamp
    // turns a negative sum, as from a sub-option at level 0, into 0.
    const int level = static_cast<int>(std::clamp<int64_t>(Rings::EnhanceCount(ring), 0, IntDefine::MaxEquipLevel));
    return {.code = ring.code, .level = level, .own = ring.own, .use = true, .selected = ring.selected};
}

std::optional<Text> MainOptionLine(const Ring& ring)
{
    // The table supplies just the wording here; the value is the ring's own.
    const TableData::RingInfo* row = Rings::FindRow(Catalogue(), ring);
    return row ? std::optional(Tr(OptionPattern, Tr(row->desc), GameUtil::GetUnitFormat(ring.option.value)))
               : std::nullopt;
}

std::optional<Text> SubOptionLine(const Ring::Option& option)
{
    // Unlike the main option, a sub-option takes its value from the table row for its type and
    // level.
    const TableData::RingSubInfo* row = Catalogue().ringSubInfoData.Find(option.statsType, option.level);
    return row ? std::optional(Tr(OptionPattern, Tr(row->desc), row->value)) : std::nullopt;
}

} // namespace game
