#pragma once

#include <string>

namespace game::KelvoPlus::KPUtils {

/// Stands in the log for a key, a token or a password.
constexpr const char* Masked = "***";

constexpr int IndentWidth = 3; ///< Of JSON that is laid out.

/// These two are silent unless the settings' log level is DEBUG.
void Log(const std::string& line);
void LogWarning(const std::string& line);

/// Breaks and indents at every bracket and comma, also inside texts.
std::string ArrangeJSON(std::string_view json);

} // namespace game::KelvoPlus::KPUtils
