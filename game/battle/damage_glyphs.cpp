/*
 * Shows a damage text as pictures, either with one image for each character or as a single label
 * full of sprite tags. Both ways decode the text into whole characters and use a character's index
 * in a table as its glyph number, so the order of each table must match its sprites.
 */
#include "game/battle/damage_glyphs.h"

#include "engine/app/utf8.h"
#include "engine/scene/pool.h"

namespace game {
namespace {

constexpr std::string_view Atlas = "AtlasDamageFont";

// In the order of their pictures.
const std::u32string CellCharacters =
    U"0123456789" + std::u32string{U'만', U'억', U'조', U'경', U'해', U'자', U'양', U'가', U'구', U'간'};
// Not interchangeable with the table above: '구' is 17 here but 18 there, as this one lacks '가' and
// ends with '정'.
const std::u32string SheetCharacters =
    U"0123456789" + std::u32string{U'만', U'억', U'조', U'경', U'해', U'자', U'양', U'구', U'간', U'정'};

// Where each type's run of glyphs begins. A critical "1만" becomes glyphs 24 and 33, from 23 + 1
// and 23 + 10.
const std::map<AttackType, size_t> FirstGlyphs{{AttackType::Penetrate, 0},
                                               {AttackType::Critical, 23},
                                               {AttackType::Basic, 46},
                                               {AttackType::SoulAtk, 66},
                                               {AttackType::WardAtk, 66}};

std::string SpriteTag(const auto& glyph)
{
    return fmt::format("<sprite={}/{}>", Atlas, glyph);
}

} // namespace

COMPONENT(DamText);
COMPONENT(DamageFontBinder);

void DamText::SetText(std::string_view damage)
{
    const std::u32string characters = utf8::Decode(damage);
    // The loop runs over the cells, so a text longer than the row loses its end.
    for (size_t cell = 0; cell < textImage.size(); ++cell) {
        textImage[cell].SetActive(cell < characters.size());
        const size_t glyph = cell < characters.size() ? CellCharacters.find(characters[cell]) : characters.npos;
        if (glyph != characters.npos)
            textImage[cell]->SetSprite(SpriteName{std::string(Atlas), spriteFormat + std::to_string(glyph)});
    }
}

std::string DamageFontBinder::GetFormat(AttackType attackType, std::string_view damage)
{
    std::string tags;
    if (const auto first = FirstGlyphs.find(attackType); first != FirstGlyphs.end())
        for (const char32_t character : utf8::Decode(damage))
            if (const size_t glyph = SheetCharacters.find(character); glyph != SheetCharacters.npos)
                tags += SpriteTag(first->second + glyph);
    return tags;
}

void DamageFontBinder::SetText(AttackType attackType, std::string_view damage)
{
    damageFont->SetText(Tr(GetFormat(attackType, damage)));
}

void DamageFontBinder::SetChangeWing(std::string_view code)
{
    // The code goes into the tag as it is, without a table or a type's first glyph.
    wing->SetText(Tr(SpriteTag(code)));
}

void DamageFontBinder::OnActivated()
{
    // Pooled copies are reused, so place and colour are set back at each showing.
    Owner().SetWorldPosition(defaultPosition);
    damageFont->style.color = defaultColor;
    // The wait ends with the deactivation, so a copy taken back early is not ended by its old wait
    // when it is shown again.
    if (despawnTime > 0)
        Start(WaitDespawn(), Step::Frame, EndsOn::Deactivation);
}

Routine DamageFontBinder::WaitDespawn()
{
    co_await Seconds(despawnTime);
    Pool::Despawn(Owner());
}

} // namespace game
