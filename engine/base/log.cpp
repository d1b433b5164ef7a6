#include "engine/base/log.h"

#include <cxxabi.h>
#include <spdlog/logger.h>
#include <spdlog/sinks/stdout_color_sinks.h>

#include <atomic>
#include <mutex>
#include <unordered_set>

namespace engine {
namespace {

constexpr size_t MostRememberedLines = 1000;

struct Log {
    spdlog::logger output{"", std::make_shared<spdlog::sinks::stderr_color_sink_mt>()};
    std::mutex mutex;
    ErrorTrap::Handler trap;
    std::unordered_set<std::string> writtenOnce;
    std::atomic<int> errorCount = 0;

    Log() { output.set_pattern("%Y-%m-%d %T.%e %^%l%$: %v"); }

    bool IsNew(const std::string& line)
    {
        if (writtenOnce.size() == MostRememberedLines)
            writtenOnce.clear();
        return writtenOnce.insert(line).second;
    }
};

Log& TheLog()
{
    static Log log;
    return log;
}

spdlog::level::level_enum OutputLevel(LogLevel level)
{
    constexpr std::array Levels{spdlog::level::info, spdlog::level::warn, spdlog::level::err};
    return Levels[static_cast<size_t>(level)];
}

} // namespace

void WriteLog(LogLevel level, const std::string& line)
{
    level == LogLevel::Error ? WriteLogOnce(level, line) : TheLog().output.log(OutputLevel(level), line);
}

void WriteLogOnce(LogLevel level, const std::string& line)
{
    Log& log = TheLog();
    const std::scoped_lock lock(log.mutex);
    log.errorCount += level == LogLevel::Error;
    if (level == LogLevel::Error && log.trap)
        log.trap(line);
    else if (log.IsNew(line))
        log.output.log(OutputLevel(level), line);
}

void SetLowestLogLevel(LogLevel level)
{
    TheLog().output.set_level(OutputLevel(level));
}

int CountErrors()
{
    return TheLog().errorCount;
}

std::string TypeName(const std::type_info& type)
{
    const std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                      std::free);
    const std::string name = full.get();
    const size_t colon = name.rfind(':', name.find('<'));
    return colon == name.npos ? name : name.substr(colon + 1);
}

ErrorTrap::ErrorTrap(Handler handler)
{
    const std::scoped_lock lock(TheLog().mutex);
    previous = std::exchange(TheLog().trap, std::move(handler));
}

ErrorTrap::~ErrorTrap()
{
    const std::scoped_lock lock(TheLog().mutex);
    TheLog().trap = std::move(previous);
}

} // namespace engine
