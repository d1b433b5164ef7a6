// Components that fit a template's camera or widget to the device: for whoever makes a scene for other screens than the
// usual ones. The game's own templates use none yet. The safe area is `Placement::safe`.

#include "engine/app/world.h"
#include "engine/draw/camera.h"
#include "engine/scene/template.h"
#include "engine/widget/rect.h"
#include "game/game.h"

namespace game {
namespace {

constexpr float PortraitAspect = 9.0f / 16;

/// Puts bars around its camera's picture, for a scene that is made for a screen held upright, 9 by 16. The scene's
/// canvases fill the window, and are as narrow as that.
class CameraResolution : public Component {
    void OnCreated() override { whole = Owner().GetOrAdd<Camera>().viewport; }

    void OnActivated() override
    {
        Service<Screen>().leastCanvasWidth = 0;
        Fit();
    }

    void Tick() override { Fit(); } // The window may have changed.
    void OnDeactivated() override { Service<Screen>().leastCanvasWidth = LeastCanvasWidth; }

    void Fit() const
    {
        const Screen& screen = Service<Screen>();
        const float ratio = static_cast<float>(screen.windowWidth) / screen.windowHeight / PortraitAspect;
        Box& viewport = Owner().Get<Camera>()->viewport;
        viewport = whole;
        float Vec2::* const barred = ratio < 1 ? &Vec2::y : &Vec2::x;
        viewport.min.*barred = (1 - std::min(ratio, 1 / ratio)) / 2;
        viewport.max.*barred = 1 - viewport.min.*barred;
    }

    Box whole; ///< Its camera's viewport without the bars.
};

/// Zooms its camera so that a pixel of art takes a whole number of the screen's.
class PixelPerfect : public Component {
public:
    int refHeight = CanvasHeight; ///< Each so many lines of the screen add one to that number.
    int ppu = PixelsPerUnit;
    FIELDS(refHeight, ppu)

private:
    void OnStarted() override
    {
        const int lines = Service<Screen>().Lines();
        const int scale = std::max(lines / std::max(refHeight, 1), 1);
        const float size = static_cast<float>(lines) / (scale * std::max(ppu, 1)) * 0.5f;
        if (Camera* camera = Owner().Get<Camera>())
            camera->orthographicSize = std::nearbyint(size * 100.0) / 100;
    }
};

/// Shifts its object, or one below it, on iOS alone.
class PosAutoMove_iOS : public Component {
public:
    Vec2 moveVec;
    std::string target;
    FIELDS(moveVec, target)

private:
    void OnStarted() override
    {
        Object* moved = target.empty() ? &Owner() : Owner().FindNamed(target);
        if (!moved || World::Current().platform.facts.system != System::Ios)
            return;
        if (Rect* rect = moved->Get<Rect>())
            rect->MoveTo(rect->Placed().at + moveVec);
        else
            moved->position += Affine::Of({}, moved->rotation).Direction(moveVec);
    }
};

COMPONENT(CameraResolution);
COMPONENT(PixelPerfect);
COMPONENT(PosAutoMove_iOS);

} // namespace
} // namespace game
