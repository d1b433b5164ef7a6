/*
 * Fills a card from an item, setting every view on each call so that nothing of an item shown
 * before remains.
 */
#include "gallery/equipment/item_card.h"

namespace gallery {

GALLERY_COMPONENT(ItemCard);

void ItemCard::Show(const Item& item)
{
    back->SetSprite({"AtlasUI", fmt::format("Slot_Frame{}", item.Grade())});
    picture->SetSprite({"AtlasThumnail", item.info->imagePath});
    level->SetText(item.level > 0 ? Tr("+{0}", item.level) : Text());
    for (int i = 0; i < std::ssize(star); ++i)
        star[i].SetActive(i < item.Stars());
    // The cast keeps the fraction: 3 copies of 4 give 0.75, where whole numbers would give 0.
    copies->SetValue(static_cast<double>(item.copies) / CopiesToMerge);
    ready.SetActive(item.copies >= CopiesToMerge);
    worn.SetActive(item.worn);
    locked.SetActive(!item.obtained);
}

} // namespace gallery
