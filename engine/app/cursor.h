#pragma once

namespace engine {

/// What a World wishes of the mouse.
struct Cursor {
    bool locked = false; ///< Hidden, and kept inside the window.
};

} // namespace engine
