/*
 * Turns sprite names into shared sprites, from an atlas's JSON table or from a single picture
 * file, both fetched through Load. Constructing an Atlas checks its entries and builds the name
 * map that later lookups search. The pointers that FindSprite hands out share ownership of the
 * whole atlas or picture, so a sprite stays valid as long as one is held.
 */
#include "engine/draw/sprite.h"

#include "engine/asset/assets.h"
#include "engine/record/json.h"

namespace engine {
namespace {

constexpr float LargestSide = 8192;

struct AtlasEntry {
    int page = 0;
    Vec2 corner;
    Vec2 size;
    Vec2 pivot;
    Insets border;
    FIELDS(page, corner, size, pivot, border)

    std::array<float, 5> Place() const { return {float(page), corner.x, corner.y, size.x, size.y}; }

    // A side below 1, or one that is not a number, fails the comparison, and two opposite corners
    // must lie on the page.
    bool LiesOnPage() const
    {
        constexpr Box Page{{}, {LargestSide, LargestSide}};
        return size.x >= 1 && size.y >= 1 && Page.Contains(corner) && Page.Contains(corner + size);
    }
};

struct AtlasFile {
    std::map<std::string, AtlasEntry> sprites;
    FIELDS(sprites)
};

struct Atlas {
    static constexpr std::string_view Suffix = ".atlas.json";

    Atlas(std::string_view atlas, std::string_view text)
    {
        const std::string file = std::string(atlas).append(Suffix);
        // Sprites that look the same lie on the same place, and are held once.
        std::map<std::array<float, 5>, int32_t> pictureIds;
        for (const auto& [name, entry] : FromJson<AtlasFile>(text, file).sprites) {
            if (!entry.LiesOnPage()) {
                LogError("{}: sprites.{}: no page has such a place", file, name);
                // A bad entry costs only itself; the others still load.
                continue;
            }
            Sprite& sprite = sprites[name] = {
                name, entry.size, entry.pivot, entry.border, fmt::format("{}-{}", atlas, entry.page), entry.corner};
            // The first sprite at a place keeps its new id and later ones take it over: two names
            // for page 0, corner (10, 20), size (32, 32) share one id, though their pivots and
            // borders may differ.
            sprite.id = pictureIds.try_emplace(entry.Place(), sprite.id).first->second;
        }
    }

    std::map<std::string, Sprite> sprites;
};

Sprite SpriteOf(std::string_view bytes, std::string_view source)
{
    const PictureFile file(bytes, source);
    BitmapPtr bitmap = Finish(file.Cut(file.Rect()));
    const Vec2 size{float(bitmap->width), float(bitmap->height)};
    // The page stays empty, since the pixels travel in `loose`; the name stays empty too unless
    // the caller sets it.
    return {.size = size, .pivot = size / 2, .loose = std::move(bitmap)};
}

/// A picture that belongs to no atlas. Its name is that of its file.
struct LoosePicture {
    static constexpr std::string_view Suffix = "";

    LoosePicture(std::string_view file, std::string_view bytes) : sprite(SpriteOf(bytes, file)) { sprite.name = file; }

    Sprite sprite;
};

bool IsPictureFile(std::string_view name)
{
    return name.ends_with(".png") || name.ends_with(".jpg");
}

} // namespace

std::optional<SpriteName> SpriteName::Parse(std::string_view text)
{
    if (text.empty())
        return SpriteName{};
    if (IsPictureFile(text) && text.find('/') == text.npos)
        return SpriteName{.name = std::string(text)};
    // The first slash divides, so "a/b/c" is sprite "b/c" of atlas "a"; "/b", "a/" and a bare "a"
    // are refused.
    const size_t slash = text.find('/');
    if (slash == text.npos || slash == 0 || slash + 1 == text.size())
        return std::nullopt;
    return SpriteName{std::string(text.substr(0, slash)), std::string(text.substr(slash + 1))};
}

std::string SpriteName::ToString() const
{
    return name.empty() || atlas.empty() ? name : atlas + '/' + name;
}

SpritePtr FindSprite(const SpriteName& name)
{
    if (name.atlas.empty() && IsPictureFile(name.name)) {
        const auto picture = Load<LoosePicture>(name.name);
        // Points at the member but shares ownership of the picture around it.
        return picture ? SpritePtr(picture, &picture->sprite) : nullptr;
    }
    const auto atlas = name.name.empty() ? nullptr : Load<Atlas>(name.atlas);
    if (!atlas)
        return nullptr;
    if (const auto found = atlas->sprites.find(name.name); found != atlas->sprites.end())
        return {atlas, &found->second};
    LogError("{}{}: there is no sprite \"{}\"", name.atlas, Atlas::Suffix, name.name);
    return nullptr;
}

bool HasSprite(const SpriteName& name)
{
    // Has is asked first, so that an unknown atlas is not loaded; a missing name is not logged as
    // FindSprite would.
    const auto atlas = Service<Assets>().Has<Atlas>(name.atlas) ? Load<Atlas>(name.atlas) : nullptr;
    return atlas && atlas->sprites.contains(name.name);
}

std::vector<std::string> SpriteNamesIn(std::string_view atlasName)
{
    std::vector<std::string> names;
    if (const auto atlas = Load<Atlas>(atlasName))
        for (const auto& [name, sprite] : atlas->sprites)
            names.push_back(name);
    return names;
}

SpritePtr DecodeSprite(std::string_view bytes)
{
    try {
        return std::make_shared<const Sprite>(SpriteOf(bytes, "a picture from outside"));
    } catch (const DataError& error) {
        LogWarning("{}", error.what());
        return nullptr;
    }
}

} // namespace engine
