#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace engine {

/// None if there is no such file or it cannot be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

/// Makes the folder if need be. Whenever the program dies, the file holds either its old or its new bytes, and only
/// its owner can read it. A failure is logged as a warning and leaves the old file.
[[nodiscard]] bool WriteFileAtomically(const std::filesystem::path& file, std::string_view bytes);

} // namespace engine
