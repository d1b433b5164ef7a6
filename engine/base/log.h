#pragma once

#include <fmt/format.h>

#include <functional>
#include <stdexcept>
#include <string>
#include <typeinfo>

namespace engine {

/// A file or message that is not what it should be. The text names the source and the place in it.
struct DataError : std::runtime_error {
    template <class... Args>
    explicit DataError(fmt::format_string<Args...> format, Args&&... args)
        : std::runtime_error(fmt::format(format, std::forward<Args>(args)...))
    {}
};

enum class LogLevel { Info, Warning, Error };

void WriteLog(LogLevel level, const std::string& line);
void WriteLogOnce(LogLevel level, const std::string& line);
void SetLowestLogLevel(LogLevel level);
/// How many errors have been logged since the program started.
int CountErrors();

template <class... Args>
void LogInfo(fmt::format_string<Args...> format, Args&&... args)
{
    WriteLog(LogLevel::Info, fmt::format(format, std::forward<Args>(args)...));
}

/// Trouble from outside that the program is made to cope with: a server that is gone, no sound device.
template <class... Args>
void LogWarning(fmt::format_string<Args...> format, Args&&... args)
{
    WriteLog(LogLevel::Warning, fmt::format(format, std::forward<Args>(args)...));
}

/// The same for trouble that may come back with every message. In one run, the same line is written only once.
template <class... Args>
void LogWarningOnce(fmt::format_string<Args...> format, Args&&... args)
{
    WriteLogOnce(LogLevel::Warning, fmt::format(format, std::forward<Args>(args)...));
}

/// A fault of the program or its content. It fails the running test; in play the same line is written only once.
template <class... Args>
void LogError(fmt::format_string<Args...> format, Args&&... args)
{
    WriteLog(LogLevel::Error, fmt::format(format, std::forward<Args>(args)...));
}

/// A type's name without its namespace.
std::string TypeName(const std::type_info& type);

/// Runs `work`. An exception ends it alone and is logged with what `describe()` says was being done.
void LogFailureOf(auto&& work, auto&& describe)
{
    try {
        work();
    } catch (const std::exception& error) {
        LogError("{}: {}", describe(), error.what());
    }
}

/// While it lives, the errors of every thread go to its handler in place of the log. The newest trap wins.
class ErrorTrap {
public:
    using Handler = std::function<void(const std::string& line)>;

    explicit ErrorTrap(Handler handler);
    ErrorTrap(const ErrorTrap&) = delete;
    ~ErrorTrap();

private:
    Handler previous;
};

} // namespace engine
