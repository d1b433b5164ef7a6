#include "engine/widget/input_field.h"
#include "engine/widget/slider.h"
#include "gallery/gallery.h"
#include "game/battle/damage_glyphs.h"
#include "game/data/stats/combat_stats.h"

namespace gallery {
namespace {

constexpr double PlainHit = 10'000;

/// Shows what is typed as a pictured damage number: in a row of cells, and in the colours of each type of attack, with
/// another glyph beside it. Below them is what a hit of 10,000 would be as a ward hit, which the fight never rolls.
class NumbersPage : public Component {
public:
    VIEWS(entry, cells, number, wardTxt, wardDmg, wardHit)

private:
    void OnStarted() override
    {
        entry->onChanged.Listen(*this, [this](const std::string& text) { Show(text); });
        entry->SetValue(Raw("1억2345만").ToString());
        for (int glyph = 1; const View<game::DamageFontBinder>& binder : number)
            binder->SetChangeWing(std::to_string(glyph++));
        wardDmg->onChanged.Listen(*this, [this](float percent) { ShowWardHit(percent); });
        ShowWardHit(wardDmg->Value());
    }

    void Show(std::string_view text)
    {
        cells->SetText(text);
        for (int type = 0; const View<game::DamageFontBinder>& binder : number)
            binder->SetText(static_cast<game::AttackType>(type++), text);
    }

    void ShowWardHit(float percent)
    {
        wardTxt->SetText(Tr("파수타 피해 {0}% 증가", percent));
        const game::CombatStats stats{.wardDmg = static_cast<int64_t>(percent)};
        wardHit->SetText(game::AttackType::WardAtk, fmt::format("{:.0f}", PlainHit * stats.GetWardDmg()));
    }

    View<InputField> entry;
    View<game::DamText> cells;
    std::vector<View<game::DamageFontBinder>> number;
    View<Label> wardTxt;
    View<Slider> wardDmg;
    View<game::DamageFontBinder> wardHit;
};

GALLERY_COMPONENT(NumbersPage);

} // namespace
} // namespace gallery
