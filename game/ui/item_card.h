#pragma once

#include "engine/scene/view.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "game/data/records.h"
#include "game/ui/item_slot.h"

// The three ways in which goods are shown. Each has a layout of its name, as in `"use": "RewardSlot"`, which a screen
// may resize, and whose parts it may hide.

namespace game {

struct Material;
struct Materials;

/// What all three have: the picture of some goods on the frame of their grade, with an item's stars.
class GoodsFace : public Component {
public:
    /// Type and code are those of a reward's line.
    void ShowGoods(std::string_view goodsType, std::string_view goodsCode = "");

    VIEWS(back, picture, star)

protected:
    View<Image> back;
    View<Image> picture;
    std::vector<View<Image>> star;
};

/// One of the player's weapons, armors, hats or orora, with its level and how near its copies are to the next use.
class ItemCard : public GoodsFace {
public:
    void Show(const GameData::Gear& gear);

    Color enableColor = White;
    Color disableColor = Color::Rgb(0xb4bcd4); ///< The picture's while the item is worn.
    FIELDS(enableColor, disableColor)
    VIEWS(BaseViews<GoodsFace>(this), grade, level, awakened, awakenLevel, copies, ready, countTxt, worn, locked,
          selection)

private:
    void ShowLevel(const GameData::Gear& gear);
    void ShowCopies(const GameData::Gear& gear);

    View<Label> grade;
    View<Label> level;
    View<> awakened;
    View<Label> awakenLevel;
    View<Gauge> copies;
    View<Gauge> ready; ///< Lies over `copies`, in a brighter colour.
    View<Label> countTxt;
    View<> worn;
    View<> locked;
    View<> selection;
};

/// Goods that the player gets, or could get.
class RewardSlot : public GoodsFace {
public:
    /// With the line's count as amounts are written.
    void Show(const GameData::GoodsItem& line);
    /// For a screen that words the count in its own way, or leaves it out.
    void Show(std::string_view goodsType, std::string_view goodsCode, Text count = {});

    VIEWS(BaseViews<GoodsFace>(this), countTxt)

private:
    View<Label> countTxt;
};

/// How much of a material the player holds of what is needed. A press shows its window's `SlotToolTip`.
class MaterialSlot : public GoodsFace {
public:
    void Show(const Material& material, SlotToolTip::Direction tipSide = SlotToolTip::Direction::Left);

    VIEWS(BaseViews<GoodsFace>(this), gauge, countTxt)

private:
    View<Gauge> gauge;
    View<Label> countTxt;
};

/// Fills as many slots as there are materials and hides the rest.
void ShowMaterials(std::span<const View<MaterialSlot>> slots, const Materials& materials,
                   SlotToolTip::Direction tipSide = SlotToolTip::Direction::Left);

/// The name of a reward; empty if it has none.
Text GoodsName(std::string_view goodsType, std::string_view goodsCode = "");

} // namespace game
