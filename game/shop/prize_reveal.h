#pragma once

#include "engine/routine/task.h"
#include "game/ui/item_card.h"

// How things that were drawn come to light: the layouts "PrizeBox" and "GachaSlot".

namespace game {

/// One prize, which slams into its place whenever it is shown.
class UIElement_Gacha : public Component {
public:
    void SetData(std::string_view goodsType, std::string_view goodsCode, Text count);
    /// As one of so many, which together fill some 1700 x 740 around their parent's middle.
    void Place(int index, int count);
    static int Columns(int count);

    VIEWS(face, back, star, heroEffect, legendEffect)

private:
    void OnActivated() override;

    View<RewardSlot> face;
    View<Image> back;
    std::vector<View<>> star;
    View<> heroEffect;
    View<> legendEffect;
    std::string_view sound;
};

/// The crate that rattles and bursts open.
class GachaBox : public Component {
public:
    /// It is shown only for as long as this takes.
    Task<> Open(SpriteName bodySprite, SpriteName lidSprite, double seconds);

    VIEWS(crate, body, lid, light)

private:
    void Pose(float share);

    View<> crate;
    View<Image> body;
    View<Image> lid;
    View<> light;
};

} // namespace game
