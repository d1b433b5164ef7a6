#pragma once

#include "engine/draw/bitmap.h"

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

/// The typefaces of one World. A character comes from the first that has it; each is opened when it is first needed.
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

    const Glyph& Find(char32_t character, bool bold);
    /// White unless the glyph has colours of its own, and placed around the pen.
    Bitmap Render(const GlyphLook& look);

private:
    Glyph Search(char32_t character, bool bold);
    FT_FaceRec_* Face(size_t font);

    FT_LibraryRec_* library = nullptr;
    std::unordered_map<size_t, FT_FaceRec_*> faces;
    std::unordered_map<uint32_t, Glyph> glyphs;
};

} // namespace engine
