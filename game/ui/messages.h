#pragma once

#include "engine/app/geometry.h"
#include "engine/widget/text.h"
#include "game/game.h"

namespace game {

enum class SystemMessageType {
    NONE, ///< The buttons stay as the last message had them.
    OKONLY,
    OKCANCEL,
};

/// One filling of the message box.
struct SystemMessage {
    Text text;
    SystemMessageType type = SystemMessageType::OKONLY;
    std::function<void()> onOk;
    std::function<void()> onCancel;
    Text okText;               ///< If empty, "확인", or "네" beside a cancel button.
    Text cancelText;           ///< If empty, "아니오".
    std::optional<Text> title; ///< "알림" unless given.
    /// With this the box has an input field, and OK tells what was typed.
    std::function<void(const std::string&)> onInput;
    /// Once this is true the box closes by itself and answers nothing, so its callbacks may use what this watches.
    std::function<bool()> isMoot;
    /// Whatever is answered ends or restarts the game, so the back key leaves it open.
    bool endsGame = false;
};

} // namespace game
