/*
 * Finds the font that has a character, tells how far the pen moves on, and renders the glyph into
 * a bitmap. Render asks Find, which remembers what Search has found, and Search opens fonts
 * through Face, which remembers them as well. Fonts that cannot be scaled hold coloured pictures,
 * which are shrunk or enlarged; the others are rendered from their outlines.
 */
#include "engine/draw/fonts.h"

#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/draw/raster.h"

#include <freetype/freetype.h>
#include <freetype/ftadvanc.h>
#include <freetype/ftglyph.h>
#include <freetype/ftoutln.h>
#include <freetype/ftstroke.h>

#include <cstring>

namespace engine {
namespace {

struct FontFile {
    std::string_view path;
    bool hasTypefaces;
    std::string_view package; ///< Empty for a font that is merely welcome.
};

// These values are indices into FontFiles, so both must keep the same order.
enum Font : size_t { Regular, Bold, Emoji, Spare };

constexpr std::array FontFiles{
    FontFile{"opentype/noto/NotoSansCJK-Regular.ttc", true, "fonts-noto-cjk"},
    FontFile{"opentype/noto/NotoSansCJK-Bold.ttc", true, "fonts-noto-cjk"},
    FontFile{"truetype/noto/NotoColorEmoji.ttf", false, "fonts-noto-color-emoji"},
    FontFile{"truetype/dejavu/DejaVuSans.ttf", false, ""},
};

constexpr char32_t FirstEmoji = 0x1f300;
constexpr char32_t LastEmoji = 0x1faff;
// Both the pen's step and the width of the picture: at size 20 an emoji is 24 pixels wide.
constexpr float EmojiAdvance = 1.2f;
constexpr float AdvanceWithoutFont = 0.6f;

/// FreeType counts in 64ths of a pixel.
FT_Pos To64ths(float pixels)
{
    return std::lround(pixels * 64);
}

Bitmap ToBitmap(const FT_Bitmap& rendered, int left, int aboveBaseline)
{
    Bitmap bitmap(rendered.width, rendered.rows);
    bitmap.left = left;
    // FreeType counts upwards from the baseline and bitmaps count downwards, so a glyph that rises
    // 10 pixels gets a top of -10.
    bitmap.top = -aboveBaseline;
    for (int y = 0; y < bitmap.height && bitmap.width > 0; ++y) {
        const uint8_t* row = rendered.buffer + y * rendered.pitch;
        // Coloured pixels are copied as they are. A grey cover is repeated in all four bytes, so
        // 0x80 becomes 0x80808080, half-covered white with its colour already multiplied by alpha.
        if (rendered.pixel_mode == FT_PIXEL_MODE_BGRA)
            std::memcpy(bitmap.Row(y), row, bitmap.width * sizeof(Pixel));
        else
            std::transform(row, row + bitmap.width, bitmap.Row(y), [](Pixel cover) { return cover * 0x01010101; });
    }
    return bitmap;
}

/// Emoji come as pictures of one size.
Bitmap RenderPicture(FT_Face face, uint32_t index, float size)
{
    // FreeType returns nonzero on failure. A picture without width must stop here too, as the
    // scale is divided by it.
    if (FT_Select_Size(face, 0) || FT_Load_Glyph(face, index, FT_LOAD_COLOR) || face->glyph->bitmap.width == 0)
        return {};
    Bitmap picture = ToBitmap(face->glyph->bitmap, 0, face->glyph->bitmap_top);
    const float scale = size * EmojiAdvance / picture.width;
    const Vec2 corner{0, std::round(picture.top * scale)};
    const Vec2 wanted{std::ceil(picture.width * scale), std::ceil(picture.height * scale)};
    // Halving first leaves the warp to shrink by less than two to one. A picture 100 wide that
    // should be 24 goes to 50, then 25, and the warp does the rest.
    while (picture.width >= 2 * wanted.x)
        picture = picture.Halved();
    return Warp(picture, Affine::Of(corner, 0, {wanted.x / picture.width, wanted.y / picture.height}));
}

void Grow(FT_Glyph& glyph, float pixels)
{
    FT_Stroker stroker;
    if (FT_Stroker_New(glyph->library, &stroker))
        return;
    FT_Stroker_Set(stroker, To64ths(pixels), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Takes the outer border and replaces the glyph with it, freeing the old one. If this or the
    // stroker fails, the glyph keeps its own shape.
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    FT_Stroker_Done(stroker);
}

Bitmap RenderOutline(FT_Face face, uint32_t index, const GlyphLook& look)
{
    FT_Glyph glyph;
    // With both resolutions 0 FreeType assumes 72 dots per inch, so the size in points is one in
    // pixels. Embedded bitmaps are refused because the stroker needs an outline.
    if (FT_Set_Char_Size(face, 0, To64ths(look.size), 0, 0) ||
        FT_Load_Glyph(face, index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(face->glyph, &glyph))
        return {};
    // Captured by reference, since growing and rendering both put another glyph into the variable,
    // and the last one is to be freed.
    const ScopeGuard free([&] { FT_Done_Glyph(glyph); });

    if (look.outline > 0)
        Grow(glyph, look.outline);
    FT_Vector shift{To64ths(look.shift), 0};
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true))
        return {};
    const auto* rendered = reinterpret_cast<FT_BitmapGlyph>(glyph);
    return ToBitmap(rendered->bitmap, rendered->left, rendered->top);
}

} // namespace

Fonts::Fonts()
{
    FT_Init_FreeType(&library);
}

Fonts::~Fonts()
{
    // This closes the faces opened from the library too, so they are not freed one by one.
    FT_Done_FreeType(library);
}

void Fonts::SetTypeface(Typeface chosen)
{
    typeface = chosen;
    // The key of a glyph does not name the typeface, so the old answers would be wrong. Faces are
    // kept under their typeface and can stay. References from Find end here.
    glyphs.clear();
}

const Fonts::Glyph& Fonts::Find(char32_t character, bool bold)
{
    // The lowest bit tells bold from regular: 'A', which is 65, is kept under 130 and 131.
    const auto [place, isNew] = glyphs.try_emplace(character * 2 + bold);
    if (isNew)
        place->second = Search(character, bold);
    return place->second;
}

Fonts::Glyph Fonts::Search(char32_t character, bool bold)
{
    const auto glyphOf = [](FT_Face face, uint32_t index) {
        if (!FT_IS_SCALABLE(face))
            return Glyph{face, index, EmojiAdvance, true};
        FT_Fixed advance = 0;
        // Unscaled advances are in font units, so 500 in a font of 1000 units per em gives 0.5 of
        // the text's size.
        FT_Get_Advance(face, index, FT_LOAD_NO_SCALE, &advance);
        return Glyph{face, index, static_cast<float>(advance) / face->units_per_EM};
    };

    const Font wanted = bold ? Bold : Regular;
    const bool isEmoji = character >= FirstEmoji && character <= LastEmoji;
    // Emoji try their own font first. After that come the wanted weight, the other weight, the
    // emoji font and the spare one; a font named twice costs just a second lookup.
    for (const Font font : {isEmoji ? Emoji : wanted, wanted, bold ? Regular : Bold, Emoji, Spare})
        if (FT_Face face = Face(font))
            if (const uint32_t index = FT_Get_Char_Index(face, character))
                return glyphOf(face, index);

    // A font's first glyph is the box that stands for what it lacks.
    return Face(wanted) ? glyphOf(Face(wanted), 0) : Glyph{.advance = AdvanceWithoutFont};
}

FT_Face Fonts::Face(size_t font)
{
    const FontFile& file = FontFiles[font];
    const int face = file.hasTypefaces ? static_cast<int>(typeface) : 0;
    const auto [place, isNew] = faces.try_emplace({font, face});
    // A font that does not open stays in the map as null, so it is tried and reported once, not
    // for each character.
    if (isNew) {
        const std::filesystem::path path = World::Current().platform.fontFolder / file.path;
        if (FT_New_Face(library, path.c_str(), face, &place->second) && !file.package.empty())
            LogError("{}: this font is missing or broken; the package {} brings it", path.string(), file.package);
    }
    return place->second;
}

Bitmap Fonts::Render(const GlyphLook& look)
{
    const Glyph& glyph = Find(look.character, look.bold);
    // Pictures have no outline to grow, so asking for one gives an empty bitmap.
    if (!glyph.face || (glyph.colored && look.outline > 0))
        return {};
    return glyph.colored ? RenderPicture(glyph.face, glyph.index, look.size)
                         : RenderOutline(glyph.face, glyph.index, look);
}

} // namespace engine
