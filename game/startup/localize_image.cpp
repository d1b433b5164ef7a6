/*
 * Swaps the sprite of an object with the player's language, from a list that pairs languages with
 * sprites. The object's own sprites are saved on start, before the first swap, and each later
 * activation chooses anew, so a language changed while the object was inactive shows when it comes
 * back.
 */
#include "engine/draw/sprite_renderer.h"
#include "engine/scene/template.h"
#include "engine/widget/image.h"
#include "game/core/localized_manager.h"

namespace game {
namespace {

/// For pictures with lettering: gives its object's `Image` or `SpriteRenderer` the sprite of the player's language.
class LocalizeImage : public Component {
public:
    struct LocalizedSpriteInfo {
        Language language = Language::Korean;
        SpriteName sprite;
        FIELDS(language, sprite)
    };

    std::vector<LocalizedSpriteInfo> spriteLanguage;
    std::optional<SpriteName> spriteDefault; ///< For the other languages; else they keep the object's own.
    FIELDS(spriteLanguage, spriteDefault)

private:
    void OnStarted() override
    {
        if (const Image* image = Owner().Get<Image>())
            ownImage = image->GetSprite();
        if (const SpriteRenderer* renderer = Owner().Get<SpriteRenderer>())
            ownSprite = renderer->sprite;
        // Until this is set, an activation does nothing: the own sprites are not saved yet, and a
        // swap then would lose them.
        isStart = true;
        InitView();
    }

    void OnActivated() override
    {
        if (isStart)
            InitView();
    }

    void InitView()
    {
        if (spriteLanguage.empty())
            return;
        const Language language = LocalizedManager::Instance()->CurLanguage();
        const auto found = std::ranges::find(spriteLanguage, language, &LocalizedSpriteInfo::language);
        // If only Korean and English are listed, a Japanese player gets `spriteDefault`. Without
        // that, `chosen` stays empty and the object's own sprite is put back below.
        const std::optional<SpriteName> chosen = found != spriteLanguage.end() ? found->sprite : spriteDefault;

        if (Image* image = Owner().Get<Image>())
            image->SetSprite(chosen ? FindSprite(*chosen) : ownImage);
        if (SpriteRenderer* renderer = Owner().Get<SpriteRenderer>())
            renderer->sprite = chosen.value_or(ownSprite);
    }

    SpritePtr ownImage;
    SpriteName ownSprite;
    bool isStart = false;
};

COMPONENT(LocalizeImage);

} // namespace
} // namespace game
