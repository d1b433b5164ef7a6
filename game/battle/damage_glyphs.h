#pragma once

#include "engine/scene/view.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "game/core/attack_type.h"
#include "game/game.h"

// A damage number in pictures, one a character. The fight's own numbers are texts, which can be translated: see
// `DamageManager`. These are for templates that want the pictured look, and the gallery shows them.

namespace game {

/// A row of images, each of which shows one character.
class DamText : public Component {
public:
    /// Cells beyond the text are hidden. A character without a picture leaves its cell as it was.
    void SetText(std::string_view damage);

    std::string spriteFormat; ///< What its sprites' names begin with.
    FIELDS(spriteFormat)
    VIEWS(textImage)

private:
    void OnActivated() override { Owner().SetWorldPosition({}); }

    std::vector<View<Image>> textImage;
};

/// A label of glyphs in the colours of a type of attack. It goes back to its pool a moment after it was shown.
class DamageFontBinder : public Component {
public:
    /// One sprite tag a character; nothing for an unknown type.
    static std::string GetFormat(AttackType attackType, std::string_view damage);

    void SetText(AttackType attackType, std::string_view damage);
    /// Shows the glyph of this number beside it.
    void SetChangeWing(std::string_view code);

    Vec2 defaultPosition;
    Color defaultColor;
    float despawnTime = 0.45f; ///< 0: it stays until its owner ends it.
    FIELDS(defaultPosition, defaultColor, despawnTime)
    VIEWS(damageFont, wing)

private:
    void OnActivated() override;
    Routine WaitDespawn();

    View<Label> damageFont;
    OptionalView<Label> wing;
};

} // namespace game
