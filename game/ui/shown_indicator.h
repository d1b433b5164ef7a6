#pragma once

#include "game/ui/ui_manager.h"

namespace game {

/// Keeps the busy indicator up for as long as it lives, so a routine that is stopped cannot leave it on the screen.
class ShownIndicator {
public:
    ShownIndicator() { windows->ShowIndicator(); }
    ShownIndicator(const ShownIndicator&) = delete;
    ShownIndicator& operator=(const ShownIndicator&) = delete;

    ~ShownIndicator()
    {
        if (windows)
            windows->CloseIndicator();
    }

private:
    Ref<UIManager> windows = UIManager::Instance();
};

} // namespace game
