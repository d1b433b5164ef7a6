#include "engine/widget/input_field.h"
#include "gallery/gallery.h"
#include "game/battle/damage_glyphs.h"

namespace gallery {
namespace {

/// Shows what is typed as a pictured damage number: in a row of cells, and in the colours of each type of attack, with
/// another glyph beside it.
class NumbersPage : public Component {
public:
    VIEWS(entry, cells, number)

private:
    void OnStarted() override
    {
        entry->onChanged.Listen(*this, [this](const std::string& text) { Show(text); });
        entry->SetValue(Raw("1억2345만").ToString());
        for (int glyph = 1; const View<game::DamageFontBinder>& binder : number)
            binder->SetChangeWing(std::to_string(glyph++));
    }

    void Show(std::string_view text)
    {
        cells->SetText(text);
        for (int type = 0; const View<game::DamageFontBinder>& binder : number)
            binder->SetText(static_cast<game::AttackType>(type++), text);
    }

    View<InputField> entry;
    View<game::DamText> cells;
    std::vector<View<game::DamageFontBinder>> number;
};

GALLERY_COMPONENT(NumbersPage);

} // namespace
} // namespace gallery
