#pragma once

#include "engine/scene/template.h"
#include "game/game.h"

// For code that puts an object into a layout by itself, and has to know when it is laid out.

namespace game {

namespace GameUtil {

/// Puts a copy of the template beside `place`, on the same spot, at the same scale, and in the same size unless the
/// template has its own. None if either is missing.
Object* LoadTemplate(const Template* source, const Object* place);

} // namespace GameUtil

/// Notes how far its object's life has come, and calls back a moment after it has started, when it is laid out.
class ObjectStateWatcher : public Component {
public:
    /// Takes the place of the one before. On an object that has started already, the moment begins now.
    void AddCallbackStart(std::function<void()> callback);

    bool isAwake = false;
    bool isEnable = false; ///< Whether it is shown.
    bool isStart = false;

private:
    void OnCreated() override { isAwake = true; }
    void OnActivated() override { isEnable = true; }
    void OnStarted() override;
    void OnDeactivated() override { isEnable = false; }
    void CallSoon();

    std::function<void()> callbackStart;
};

} // namespace game
