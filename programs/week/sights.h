#pragma once

#include "game/core/scene_type.h"

#include <set>

namespace week {

/// What all players of a run have met.
struct Sights {
    struct Widget {
        int presses = 0;
        int untriedBehind = 0; ///< How many widgets that nobody had pressed its last press has brought into reach.

        /// What is untried comes first, and then what leads to it.
        float Appeal() const;
    };

    /// The labels that were hard to read, and the scenes and windows that nobody has acted in.
    void Print(bool withUntriedWidgets) const;

    std::map<std::string, Widget> widgetsByPath;
    std::map<std::string, std::string> flawsByPath;
    std::set<game::SceneType> scenes;
    int errands = 0; ///< They are run in turn.
};

} // namespace week
