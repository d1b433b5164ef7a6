#pragma once

#include "engine/draw/bitmap.h"

#include <map>
#include <unordered_map>

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace engine {

/// One character as it is to be rendered; all lengths are pixels.
struct GlyphLook {
    char32_t character;
    bool bold;
    float size;
    float outline; ///< If more than 0, the glyph is grown by this much on all sides.
    float shift;   ///< To the right, less than a pixel.
};

/// The countries write the characters they share in ways of their own. Each of these faces has all three scripts.
/// The numbers are their places in the font files.
enum class Typeface { Japanese = 0, Korean = 1, TraditionalChinese = 3 };

/// The fonts of one World. A character comes from the first that has it; each is opened when it is first needed.
class Fonts {
public:
    Fonts();
    Fonts(const Fonts&) = delete;
    ~Fonts();

    struct Glyph {
        FT_FaceRec_* face = nullptr; ///< None if there is no font at all.
        uint32_t index = 0;
        float advance = 0; ///< As a share of the text's size.
        bool colored = false;
    };

    void SetTypeface(Typeface typeface);
    Typeface CurrentTypeface() const { return typeface; }

    const Glyph& Find(char32_t character, bool bold);
    /// White unless the glyph has colours of its own, and placed around the pen.
    Bitmap Render(const GlyphLook& look);

private:
    Glyph Search(char32_t character, bool bold);
    FT_FaceRec_* Face(size_t font);

    FT_LibraryRec_* library = nullptr;
    Typeface typeface = Typeface::Korean;
    std::map<std::pair<size_t, int>, FT_FaceRec_*> faces; ///< By file and place in it.
    std::unordered_map<uint32_t, Glyph> glyphs;
};

} // namespace engine
