#pragma once

#include <string>

namespace engine {

/// Two lower-case digits a byte.
std::string ToHex(std::string_view bytes);

std::string Sha256Hex(std::string_view bytes);

} // namespace engine
