#pragma once

#include "engine/widget/text.h"
#include "game/game.h"

namespace game {

/// Each line is translated on its own and followed by a line break; an empty one stays empty.
inline Text TrLines(std::span<const std::string_view> lines)
{
    Text text;
    for (const std::string_view line : lines)
        text += (line.empty() ? Text{} : Tr(line)) + Raw("\n");
    return text;
}

} // namespace game
