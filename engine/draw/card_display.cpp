/*
 * Draws frames through SDL's accelerated renderer. `Present` lays all stamps of a frame into a
 * texture of the frame's own size, then stretches that onto its place in the window. Bitmaps
 * become textures on first use and are cached by id. `MayHaveGraphicsCard` is a cheap guess that
 * opens nothing; `OpenCardDisplay` makes the renderer and returns null if it turns out unsuitable,
 * or to be OpenGL in software.
 */
#include "engine/base/log.h"
#include "engine/draw/cache.h"
#include "engine/draw/display.h"
#include "engine/draw/sdl.h"

#include <cstring>
#include <utility>

namespace engine {
namespace {

constexpr CacheLimits ForTextures{.bytes = 64 << 20, .idleFrames = 300};
constexpr std::string_view CardDevices[]{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"};
constexpr const char* SoftwareOpenGls[]{"llvmpipe", "softpipe", "swrast", "Software Rasterizer"};
constexpr unsigned GlRenderer = 0x1f01;

std::string_view NamedRenderer()
{
    const char* name = SDL_GetHint(SDL_HINT_RENDER_DRIVER);
    return name ? name : "";
}

bool IsOpenGlInSoftware()
{
    // This needs the context that creating a renderer has made current. Without OpenGL there is no
    // function to ask, and the answer is false.
    const auto getString = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    const char* name = getString ? getString(GlRenderer) : nullptr;
    return name && std::ranges::any_of(SoftwareOpenGls, [&](const char* part) { return std::strstr(name, part); });
}

/// For colours that are already multiplied by alpha, which SDL's own modes would do again.
SDL_BlendMode Blending(bool additive)
{
    // The source counts in full, as its alpha is already in it. At alpha 128, a channel of 128
    // over 200 gives 128 + 200 * 127 / 255, about 228; additive, it gives 328, cut off at 255.
    const SDL_BlendFactor below = additive ? SDL_BLENDFACTOR_ONE : SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA;
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, below, SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE, below,
                                      SDL_BLENDOPERATION_ADD);
}

Bitmap Silhouette(Bitmap bitmap)
{
    for (Pixel& pixel : bitmap.pixels)
        pixel = (pixel >> 24) * 0x01010101;
    return bitmap;
}

class CardDisplay : public Display {
public:
    explicit CardDisplay(sdl::Owned<SDL_Renderer> renderer) : renderer(std::move(renderer)) {}

private:
    void Present(const Frame& frame, const PixelRect&, const PixelRect& inWindow) override
    {
        // The target is made anew when the frame's rectangle changes, and so for the first frame
        // too.
        if (std::exchange(pictureRect, frame.rect) != frame.rect)
            picture = NewTexture(SDL_TEXTUREACCESS_TARGET, frame.rect);
        Begin(picture.get());
        for (const Stamp& stamp : frame.stamps)
            Lay(stamp);

        Begin(nullptr);
        const SDL_Rect place = sdl::RectOf(inWindow);
        SDL_RenderCopy(renderer.get(), picture.get(), nullptr, &place);
        SDL_RenderPresent(renderer.get());
        // Comes after the last stamp, as the sweep spares what this frame has used.
        textures.EndFrame();
    }

    void Begin(SDL_Texture* target)
    {
        // The target goes first, because the clip and the clearing apply to whichever target is
        // set.
        SDL_SetRenderTarget(renderer.get(), target);
        SDL_RenderSetClipRect(renderer.get(), nullptr);
        SDL_SetRenderDrawColor(renderer.get(), 0, 0, 0, SDL_ALPHA_OPAQUE);
        SDL_RenderClear(renderer.get());
    }

    void Lay(const Stamp& stamp)
    {
        const SDL_Rect clip = sdl::RectOf(stamp.area);
        SDL_RenderSetClipRect(renderer.get(), stamp.area == AreaOf(*stamp.bitmap, stamp.place) ? nullptr : &clip);

        const Color tint = stamp.shade.tint;
        // A flash blends towards white in two passes: the picture dimmed by the flash, then its
        // white silhouette added at that strength. At 0.25 an opaque channel of 0.4 gives 0.3 +
        // 0.25 = 0.55.
        const Color dimmed = Lerp(tint, {0, 0, 0, tint.a}, stamp.shade.flash);
        DrawQuad(stamp, TextureOf(*stamp.bitmap, false), dimmed, stamp.shade.additive);
        if (stamp.shade.flash > 0)
            DrawQuad(stamp, TextureOf(*stamp.bitmap, true), Color{.a = tint.a}.Faded(stamp.shade.flash), true);
    }

    void DrawQuad(const Stamp& stamp, SDL_Texture* texture, Color tint, bool additive)
    {
        // The tint has to be multiplied by its own alpha as well, since the blending takes source
        // colours in full; otherwise a faded stamp would keep its brightness.
        const Color factor = tint * Color{tint.a, tint.a, tint.a};
        const auto corner = [&](float u, float v) {
            const Vec2 point = stamp.place * Vec2{u * stamp.bitmap->width, v * stamp.bitmap->height};
            return SDL_Vertex{{point.x, point.y}, {factor.r, factor.g, factor.b, factor.a}, {u, v}};
        };
        const SDL_Vertex corners[]{corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)};
        constexpr int Triangles[]{0, 1, 2, 0, 2, 3};
        // SDL refuses a null texture here, so a bitmap whose texture could not be made is left
        // out. Passed on, it would be drawn as a plain coloured quad.
        if (SDL_SetTextureBlendMode(texture, Blending(additive)) == 0)
            SDL_RenderGeometry(renderer.get(), texture, corners, std::size(corners), Triangles, std::size(Triangles));
    }

    SDL_Texture* TextureOf(const Bitmap& bitmap, bool white)
    {
        // Picture and silhouette of one bitmap are separate entries. A known id is not uploaded
        // again, so pixels must not change under the same id. A failed texture is remembered too,
        // and not tried again until its entry is dropped.
        const CacheKey key{bitmap.id, white};
        if (const auto* known = textures.Find(key))
            return known->get();
        sdl::Owned<SDL_Texture> texture = NewTexture(SDL_TEXTUREACCESS_STATIC, bitmap.Rect());
        // The silhouette is a temporary that lives until this call ends, by which time SDL has
        // copied its pixels.
        SDL_UpdateTexture(texture.get(), nullptr, white ? Silhouette(bitmap).pixels.data() : bitmap.pixels.data(),
                          bitmap.width * sizeof(Pixel));
        return textures.Add(key, std::move(texture), bitmap.pixels.size() * sizeof(Pixel)).get();
    }

    sdl::Owned<SDL_Texture> NewTexture(SDL_TextureAccess access, const PixelRect& size)
    {
        sdl::Owned<SDL_Texture> texture(
            SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_ARGB8888, access, size.Width(), size.Height()));
        if (!texture)
            LogError("The graphics card refuses a picture: {}", SDL_GetError());
        SDL_SetTextureScaleMode(texture.get(), SDL_ScaleModeLinear);
        return texture;
    }

    // Declared before the textures so that it is destroyed after them: SDL frees a renderer's
    // textures along with it, and they would then be freed twice.
    sdl::Owned<SDL_Renderer> renderer;
    Cache<sdl::Owned<SDL_Texture>> textures{ForTextures};
    sdl::Owned<SDL_Texture> picture;
    PixelRect pictureRect;
};

} // namespace

bool MayHaveGraphicsCard()
{
    // A renderer named in SDL's hint decides the matter without a look at the devices.
    if (!NamedRenderer().empty())
        return NamedRenderer() != "software";
    return std::ranges::any_of(CardDevices, [](std::string_view device) {
        // With an error code a path that cannot be examined counts as absent and does not throw.
        std::error_code unreadable;
        return std::filesystem::exists(device, unreadable);
    });
}

std::unique_ptr<Display> OpenCardDisplay(SDL_Window& window)
{
    sdl::Owned<SDL_Renderer> renderer(SDL_CreateRenderer(
        &window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE | SDL_RENDERER_PRESENTVSYNC));
    // A renderer that cannot do the blending for multiplied colours would draw every soft edge
    // wrongly, so it is turned down here.
    if (!renderer || SDL_SetRenderDrawBlendMode(renderer.get(), Blending(false)) != 0)
        return nullptr;
    // Asked after the renderer exists, as its context is needed. A renderer chosen by name is kept
    // even if it runs in software.
    if (NamedRenderer().empty() && IsOpenGlInSoftware())
        return nullptr;
    return std::make_unique<CardDisplay>(std::move(renderer));
}

} // namespace engine
