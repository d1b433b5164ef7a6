#pragma once

#include "engine/draw/sprite.h"
#include "game/game.h"

namespace engine {
class Image;
} // namespace engine

namespace game {

struct Tables;

/// The picture of a reward; an empty name if there is none. Only gear, costumes and artifact pieces need their code.
SpriteName GoodsIcon(const Tables& tables, std::string_view goodsType, std::string_view goodsCode = "");

// These put the sprite in and show the object; an empty name changes nothing. An atlas is read inside the call that
// first needs it, so there is no waiting for one.
void LoadImage(Image& target, const SpriteName& sprite);
void LoadGoodsImg(Image& target, std::string_view goodsType, std::string_view goodsCode = "");

} // namespace game
