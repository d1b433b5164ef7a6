/*
 * Lists the player's rings and, separately, announces a ring that was just made. The adapter fills
 * its cells from a copy of the rings. A tap on a cell marks the ring in the player's own list,
 * opens its info and publishes `List::Ring`, on which the adapter copies and draws anew. The
 * announcement learns of a made ring through `Receive::Ring`, resets its option places and hands
 * the lines to a routine that fills them one after another.
 */
#include "engine/widget/list_view.h"
#include "game/data/record_channels.h"
#include "game/gear/ring_popup.h"
#include "game/gear/ring_rules.h"
#include "game/gear/screen_kit.h"
#include "game/ui/red_dots.h"

namespace game {
namespace {

using namespace ScreenKit;
using GameData::Ring;

/// From an option's sparkle to its text.
constexpr double SecondsToReveal = 0.3;

/// One place of the ring box.
class RingItem : public Component {
public:
    void SetItem(const Ring& ring)
    {
        uuid = ring.uuid;
        card.SetActive(!ring.code.empty());
        lockImg.SetActive(ring.isLock);
        if (!ring.code.empty())
            card->Show(AsCard(ring));
    }

    VIEWS(card, lockImg)

private:
    void OnCreated() override
    {
        Owner().GetOrAdd<Button>().onClick.Listen(*this, [this] { Choose(); });
    }

    void Choose() const
    {
        // The cell keeps just the uuid, since the ring it was filled from is a copy that the next
        // redraw replaces. If the ring is gone by now, the tap does nothing.
        const Ring* chosen = Rings::Find(Holdings(), uuid);
        if (!chosen)
            return;
        PlaySound(Sfx::Click);
        // Compares addresses, so `chosen` has to point into `ringList` itself. The same pass
        // clears the earlier mark.
        for (Ring& ring : Holdings().ringList)
            ring.selected = &ring == chosen;
        ShowRingInfo(*chosen);
        Publish(List::Ring);
    }

    View<ItemCard> card;
    View<> lockImg;
    std::string uuid;
};

/// The ring box, on the `ListView` beside it.
class RingAdapter : public Component {
    void OnCreated() override
    {
        view = Owner().Get<ListView>();
        view->Show<RingItem>(0, [this](RingItem& cell, int index) { cell.SetItem(rings.at(index)); });
        SubscribeWhileShown(*this, List::Ring, [this] { Redraw(); });
    }

    void OnActivated() override
    {
        RedDotNotificationManager::Instance()->OffNotification(RedDotKey::Ring);
        Redraw();
    }

    void OnDeactivated() override
    {
        RedDotNotificationManager::Instance()->OffNotification(RedDotKey::Ring);
        for (Ring& ring : Holdings().ringList)
            ring.selected = false;
    }

    void Redraw()
    {
        // The copy has to be replaced before the count is set, because the cells read `rings` by
        // index.
        rings = Rings::InShownOrder(Holdings());
        view->SetCount(rings.size());
    }

    View<ListView> view;
    std::vector<Ring> rings;
};

/// Shows itself over the crafting popup when a ring has been made, and reveals its options one by one.
class UIElement_CraftRingInfo : public UIBase {
public:
    VIEWS(titleTxt, ringImg, option, closeBtn)

private:
    struct Option {
        View<Label> optionTxt;
        View<> particle;
        VIEWS(optionTxt, particle)
    };

    void OnCreated() override
    {
        closeBtn->onClick.Listen(*this, [this] { SetActive(false); });
        Subscribe<std::shared_ptr<Ring>>(*this, Receive::Ring, [this](const std::shared_ptr<Ring>& ring) {
            if (ring && Owner().Parent()->IsActive())
                SetItem(*ring);
        });
    }

    void OnDeactivated() override { SetActive(false); }

    void SetItem(const Ring& ring)
    {
        SetActive(true);
        const TableData::EquipInfo* item = Catalogue().equipInfoData.GetEquipInfo(ring.code);
        titleTxt->SetText(item ? Tr("[{0}] {1} 획득!", Tr(item->grade), Tr(item->name)) : Text());
        ringImg->Show("equip", ring.code);
        for (const Option& line : option) {
            line.optionTxt->SetText(Raw("--"));
            line.particle.SetActive(false);
        }

        // Without a main option the sub options are left out too, and the places keep their "--".
        std::vector<std::optional<Text>> lines{MainOptionLine(ring)};
        if (lines.front())
            std::ranges::transform(ring.subOptions, std::back_inserter(lines), SubOptionLine);
        revealing.Restart(Reveal(std::move(lines)));
    }

    // Takes the lines by value, because the routine outlives the call that starts it and a
    // reference would dangle after the first wait. Lines beyond the places are dropped. A missing
    // line is passed over without a wait, so three present lines take 0.9 seconds.
    Routine Reveal(std::vector<std::optional<Text>> lines)
    {
        for (size_t i = 0; i < std::min(lines.size(), option.size()); ++i) {
            if (!lines[i])
                continue;
            option[i].particle.SetActive(true);
            co_await Seconds(SecondsToReveal);
            option[i].optionTxt->SetText(*lines[i]);
        }
    }

    View<Label> titleTxt;
    View<RewardSlot> ringImg;
    std::vector<Option> option; ///< The main one first.
    View<Button> closeBtn;
    RoutineGroup revealing{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace

COMPONENT(RingItem);
COMPONENT(RingAdapter);
COMPONENT(UIElement_CraftRingInfo);

} // namespace game
