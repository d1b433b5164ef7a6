#include "game/account/bridge/diagnostics.h"

#include "game/account/bridge/settings.h"

namespace game::KelvoPlus::KPUtils {
namespace {

void Write(engine::LogLevel level, const std::string& line)
{
    if (KelvoPlusSettings::Instance().logLevel == LogLevel::DEBUG)
        WriteLog(level, line);
}

} // namespace

void Log(const std::string& line)
{
    Write(engine::LogLevel::Info, line);
}

void LogWarning(const std::string& line)
{
    Write(engine::LogLevel::Warning, line);
}

std::string ArrangeJSON(std::string_view json)
{
    std::string text;
    int depth = 0;
    const auto breakLine = [&](int deeper) {
        text += '\n' + std::string(std::max(depth += deeper, 0) * IndentWidth, ' ');
    };
    for (const char letter : json) {
        if (letter == '}' || letter == ']')
            breakLine(-1);
        text += letter;
        if (letter == '{' || letter == '[')
            breakLine(1);
        else if (letter == ',')
            breakLine(0);
    }
    return text;
}

} // namespace game::KelvoPlus::KPUtils
