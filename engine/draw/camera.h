#pragma once

#include "engine/draw/painter.h"
#include "engine/draw/screen.h"
#include "engine/scene/object.h"

namespace engine {

/// Shows the world around its object, under all canvases.
class Camera : public Component {
public:
    /// The active cameras in the order they draw: by `depth`, the lowest first.
    static std::vector<Camera*> All();
    /// The first of them, if there is any.
    static Camera* Main();

    /// The part of the world that it shows, leaving aside a shake.
    Box View() const;
    Vec2 WorldToCanvas(Vec2 point) const { return ToCanvas() * point; }

    /// Trembles by up to `strength` world units, less and less.
    void Shake(float seconds, float strength = 0.06f);
    /// Both start from how dark it is now. Canvases on the screen are not darkened.
    void FadeToBlack(float seconds) { FadeTo(1, seconds); }
    void FadeBack(float seconds) { FadeTo(0, seconds); }

    /// The painter measures in canvas units.
    void Draw(Painter& painter, float pixelsPerCanvasUnit) const;

    /// Half the height it shows, in world units. At this one an art pixel is a canvas unit.
    float orthographicSize = CanvasHeight / PixelsPerUnit / 2;
    LayerMask layers;
    Color background = Color::Rgb(0x10162c);
    Box viewport{{0, 0}, {1, 1}}; ///< In shares of the screen, from its lower left corner.
    int depth = 0;
    Vec2 followOffset;
    /// While it follows, it shows nothing outside these; if they are too small, their middle.
    std::optional<Box> bounds;
    FIELDS(orthographicSize, layers, background, viewport, depth, followOffset, bounds)

    Ref<Object> follow; ///< At the end of each frame the camera moves to where this is drawn.

private:
    struct Crew;

    void OnActivated() override;
    void OnDeactivated() override;

    void Advance();
    void FadeTo(float goal, float seconds);
    Box ViewportOnCanvas() const;
    Affine ToCanvas() const;
    Vec2 ShakeOffset() const;
    void DrawWorld(Painter& painter, float pixelsPerWorldUnit) const;

    Seat seat;
    float shakeSeconds = 0;
    float shakeLeft = 0;
    float shakeStrength = 0;
    float darkness = 0;
    float darknessGoal = 0;
    float fadeLeft = 0;
};

} // namespace engine
