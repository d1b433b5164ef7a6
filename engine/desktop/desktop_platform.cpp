#include "engine/desktop/desktop.h"

#include "engine/app/utf8.h"
#include "engine/base/log.h"
#include "engine/draw/sdl.h"
#include "engine/record/json.h"
#include "engine/sound/speakers.h"
#include "engine/store/files.h"

#include <pwd.h>
#include <unistd.h>

#include <random>

namespace engine {
namespace {

std::string Variable(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::filesystem::path Home()
{
    if (const std::string home = Variable("HOME"); !home.empty())
        return home;
    const passwd* user = getpwuid(getuid());
    return user ? user->pw_dir : std::filesystem::current_path();
}

/// The XDG rules count a variable that is empty or relative as unset.
std::filesystem::path XdgFolder(const char* variable, std::string_view inHome)
{
    const std::filesystem::path folder = Variable(variable);
    return folder.is_absolute() ? folder : Home() / inHome;
}

int UtcOffsetMinutes()
{
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    tzset();
    localtime_r(&now, &local);
    return static_cast<int>(local.tm_gmtoff / 60);
}

PlatformFacts Facts(const std::filesystem::path& settings)
{
    PlatformFacts facts;
    facts.language = LocaleLanguage().value_or(facts.language);
    facts.utcOffsetMinutes = UtcOffsetMinutes();
    if (const auto text = ReadFile(settings))
        LogFailureOf([&] { ReadJsonText(*text, Value::Of(facts), settings.string(), UnknownKeys::Refuse); },
                     [] { return "the platform's settings"; });
    return facts;
}

/// Addresses come from servers, and the desktop would open files and programs just as readily.
void OpenWebPage(const std::string& address)
{
    if (!address.starts_with("https://") && !address.starts_with("http://"))
        LogWarning("Not opened, as it is no web page: {}", address);
    else if (SDL_OpenURL(address.c_str()) != 0)
        LogWarning("The browser cannot be opened: {}", SDL_GetError());
}

} // namespace

std::optional<std::string> LocaleLanguage()
{
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const std::string locale = Variable(variable);
        const std::string language = locale.substr(0, locale.find_first_of(".@"));
        if (language == "C" || language == "POSIX")
            break;
        if (!language.empty())
            return language;
    }
    return std::nullopt;
}

Platform DesktopPlatform(const std::string& appName)
{
    std::random_device entropy;
    return {
        .facts = Facts(XdgFolder("XDG_CONFIG_HOME", ".config") / appName / "platform.json"),
        .dataFolder = XdgFolder("XDG_DATA_HOME", ".local/share") / appName,
        .shippedPacks = PacksBesideProgram(),
        .seed = uint64_t{entropy()} << 32 | entropy(),
        .speakers = MakeDeviceSpeakers(),
        .wallClock = [] { return std::chrono::floor<std::chrono::milliseconds>(std::chrono::system_clock::now()); },
        .openWebPage = OpenWebPage,
        .writeClipboard = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); },
        .readClipboard = [] { return utf8::Repair(sdl::Owned<char>(SDL_GetClipboardText()).get()); },
    };
}

} // namespace engine
