/*
 * Shows one item and carries out the craft whose tab is selected. Each tab has a row in a table
 * that pairs the function describing the offer with the player's method performing it, so what is
 * shown and what is done come from the same row. An action does not redraw the popup itself: the
 * listeners on the player's gear and goods do. As redrawing reads the item, Open has to come
 * before any of these events.
 */
#include "gallery/equipment/item_popup.h"

#include "engine/draw/particles.h"
#include "engine/widget/clips.h"
#include "gallery/player.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/data/items.h"

namespace gallery {
namespace {

constexpr Color Lacking = Color::Rgb(0xff7b6b);

/// What a tab says of an item.
struct Offer {
    Text change;
    Text gain;
    Text price;
    // Stays false in an offer given only its first two texts, which leaves the price blank and the
    // button disabled.
    bool possible = false;
};

Text Amount(double amount)
{
    return Raw(game::GameUtil::GetCommaFormat(amount));
}

Text Stones(const Text& amount)
{
    return Tr("<sprite=AtlasUI/ico_post_magic_stone>  {0}", amount);
}

Text HeldOfNeeded(double held, double needed)
{
    // Only the held part is coloured, and only when it falls short: 2 of 4 colours the 2, while 4
    // of 4 colours nothing.
    return (held < needed ? Colored(Amount(held), Lacking) : Amount(held)) + Raw(" / ") + Amount(needed);
}

Offer OfferToEnhance(const Player& player, const Item& item)
{
    if (item.level == TopLevel)
        return {Tr("Lv. {0}", item.level), Tr("최고 레벨입니다.")};
    return {Tr("Lv. {0} ▶ Lv. {1}", item.level, item.level + 1),
            Tr("공격력 {0} ▲ {1}", Amount(WornAttack(item)), Amount(AttackOfNextLevel(item))),
            Stones(HeldOfNeeded(player.Goods().stones, EnhanceCost(item))), player.CanEnhance(item)};
}

Offer OfferToMerge(const Player& player, const Item& item)
{
    const Item* next = player.NextAfter(item);
    // Without a better item there is nothing to merge into, and the code below reads the name and
    // copies of the next one.
    if (!next)
        return {Tr(item.info->name), Tr("이보다 좋은 장비는 없습니다.")};
    return {Tr("{0} ▶ {1}", Tr(item.info->name), Tr(next->info->name)),
            Tr("{0} {1}개 ▲ 1", Tr(next->info->name), next->copies),
            Tr("재료  {0}", HeldOfNeeded(item.copies, CopiesToMerge)), player.CanMerge(item)};
}

Offer OfferToDismantle(const Player& player, const Item& item)
{
    // Yield and need are both for a single copy, so one spare copy is enough.
    return {Tr("{0} ▶ {1}", Tr(item.info->name), Stones(Amount(DismantleYield(item)))),
            Tr("마정석 {0} ▲ {1}", Amount(player.Goods().stones), Amount(DismantleYield(item))),
            Tr("재료  {0}", HeldOfNeeded(item.copies, 1)), item.copies > 0};
}

/// A tab of the popup.
struct Craft {
    std::string_view verb;
    std::string_view sound;
    Offer (*offer)(const Player&, const Item&);
    bool (Player::*perform)(Item&);
};

// In the order of the tabs, as the selected index picks the row. A new tab needs its row at the
// same place.
constexpr Craft Crafts[] = {
    {"강화하기", game::Sfx::Enchant, OfferToEnhance, &Player::Enhance},
    {"합성하기", game::Sfx::ItemSyn, OfferToMerge, &Player::Merge},
    {"분해하기", game::Sfx::ItemDecom, OfferToDismantle, &Player::Dismantle},
};

} // namespace

GALLERY_COMPONENT(ItemPopup);

void ItemPopup::OnCreated()
{
    Service<Player>().onGearChanged.Listen(*this, [this] { Refresh(); });
    Service<Player>().onGoodsChanged.Listen(*this, [this] { Refresh(); });
    crafts->onChanged.Listen(*this, [this](int) { Refresh(); });
    wear->onClick.Listen(*this, [this] { ToggleWorn(); });
    hold.Attach(*act, HoldFromPress, [this] { Act(); });
}

void ItemPopup::Open(Item& chosen)
{
    item = &chosen;
    Refresh();
}

void ItemPopup::Refresh()
{
    itemName->SetText(Tr(item->info->name));
    grade->SetText(Tr(game::GameUtil::GetItemGradeName(item->Grade())));
    grade.Owner().Get<Panel>()->style.color = game::GameUtil::GetItemGradeColor(item->Grade());
    card->Show(item->AsRecord());
    wornEffect.value->SetText(Tr("공격력 +{0}", Amount(WornAttack(*item))));
    ownedEffect.value->SetText(Tr("공격력 +{0:0.##}%", OwnedPercent(*item)));
    held.value->SetText(Tr("{0} / {1}", item->copies, CopiesToMerge));
    wear->SetText(Tr(item->worn ? "장착 해제" : "장착하기"));
    // An item not yet obtained can be looked at here, but not put on.
    wear->SetInteractable(item->obtained);

    // Taken without a check, so one tab must be on. The group sees to that when it is created,
    // provided it has toggles.
    const Craft& craft = Crafts[*crafts->Selected()];
    const Offer offer = craft.offer(Service<Player>(), *item);
    change->SetText(offer.change);
    gain->SetText(offer.gain);
    price->SetText(offer.price);
    act->SetText(Tr(craft.verb));
    act->SetInteractable(offer.possible);
}

void ItemPopup::ToggleWorn()
{
    Service<Player>().SetWorn(*item, !item->worn);
    game::PlaySound(game::Sfx::ItemEquip);
}

void ItemPopup::Act()
{
    const Craft& craft = Crafts[*crafts->Selected()];
    // The player's method decides again whether the craft can be done. On false the hold is
    // blocked, and the return skips the craft's own sound and the celebration.
    if (!(Service<Player>().*craft.perform)(*item)) {
        hold.Block();
        return game::PlaySound(game::Sfx::Error);
    }
    game::PlaySound(craft.sound);
    card.Owner().Get<Clips>()->Play("cheer");
    card.Owner().Find<Particles>()->Play();
}

} // namespace gallery
