#pragma once

#include "engine/app/input.h"

namespace engine {

/// A key that `Key` has no name for goes by the character that it types without shift: `CharacterKey('1')`.
constexpr Key CharacterKey(char character)
{
    constexpr int AfterTheNamedOnes = 256;
    return static_cast<Key>(AfterTheNamedOnes + character);
}

} // namespace engine
