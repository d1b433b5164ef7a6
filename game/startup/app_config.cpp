#include "game/startup/app_config.h"

#include "game/account/publisher_settings.h"
#include "game/chat/chat.h"
#include "game/core/dates.h"
#include "game/core/localized_manager.h"
#include "game/core/plain_text.h"
#include "game/core/version.h"
#include "game/startup/web_queue.h"

#include <nlohmann/json.hpp>

#include <strings.h>

namespace game {
namespace {

constexpr const char* SettingsFile = "ServiceSettings.json";
constexpr const char* ConfigPath = "/app-config.json";
constexpr const char* LocalizationPath = "/localized/LocalizedDataFile.json";

/// The services that this build belongs to. A game server without an address is found at the file host's.
struct ServiceSettings {
    std::optional<std::string> liveServer;
    std::optional<std::string> stagingServer;
    std::string roomAppId;
    std::string chatProjectId;
    FIELDS(liveServer, stagingServer, roomAppId, chatProjectId)
};

/// What the configuration says to one version of the client. People write it by hand, so `true` may be "True".
/// A member that cannot be read throws a `DataError`.
class Entry {
public:
    /// The entry of this version, or else of the highest below it. The others may hold anything.
    Entry(const Json& document, const std::string& version)
    {
        const Json entries = document.contains("version") ? document["version"] : Json::object();
        std::optional<std::string> chosen;
        for (const auto& [name, entry] : entries.items())
            if (VersionCompare(version, name) > 0 && (!chosen || VersionCompare(name, *chosen) > 0))
                chosen = name;
        if (entries.contains(version))
            chosen = version;
        if (!chosen || !entries.is_object())
            throw DataError("there is no entry for version {}", version);
        LogInfo("SVC_CheckAppConfig Version : {}", *chosen);
        members = entries[*chosen];
    }

    bool Has(const char* key) const { return members.contains(key) && !members[key].is_null(); }

    std::string TextOf(const char* key) const
    {
        if (!Has(key))
            throw DataError("\"{}\" is missing", key);
        return members[key].is_string() ? members[key].get<std::string>() : members[key].dump();
    }

    bool FlagOf(const char* key) const
    {
        const std::string text(GameUtil::Trim(TextOf(key)));
        const bool isTrue = strcasecmp(text.c_str(), "true") == 0;
        if (!isTrue && strcasecmp(text.c_str(), "false") != 0)
            throw DataError("\"{}\" is neither true nor false", key);
        return isTrue;
    }

    /// In UTC: "2026-01-05 12:30:00", "2026-01-05T12:30:00Z", or a day alone.
    UtcTime TimeOf(const char* key) const
    {
        std::string text = TextOf(key);
        std::ranges::replace(text, 'T', ' ');
        std::erase(text, 'Z');
        for (const auto read : {GameUtil::GetDateTimeFormat, GameUtil::GetDateTimeFormat2})
            if (const std::optional<DateTime> time = read(text))
                return UtcTime(time->time_since_epoch());
        throw DataError("\"{}\" is no date", key);
    }

private:
    Json members;
};

AppConfig ConfigOf(const Entry& entry, const Platform& platform)
{
    const auto settings = ShippedSettings<ServiceSettings>(SettingsFile);
    AppConfig config{.serverRoom = settings.roomAppId, .serverChat = settings.chatProjectId};
    config.rodiLive = !entry.FlagOf(platform.facts.system == System::Ios ? "dq_ios" : "dq");
    config.serverApi =
        (config.rodiLive ? settings.liveServer : settings.stagingServer).value_or(platform.serviceAddress);
    config.localized = entry.TextOf("localized");
    if (entry.Has("ev_start"))
        config.eventStartDateTime = entry.TimeOf("ev_start");
    if (entry.Has("ev_end"))
        config.eventEndDateTime = entry.TimeOf("ev_end");
    config.inspectSVC = entry.Has("inspect") && entry.FlagOf("inspect");
    config.noticeSVC = entry.Has("notice") ? entry.TextOf("notice") : "";
    return config;
}

/// All of it or nothing.
bool Apply(std::string_view document)
{
    const Platform& platform = World::Current().platform;
    try {
        Service<AppConfig>() = ConfigOf(Entry(ParseJson(document, ConfigPath), platform.facts.version), platform);
        Service<ChatProject>().id = Service<AppConfig>().serverChat;
        return true;
    } catch (const DataError& error) {
        LogWarning("the app configuration cannot be used: {}", error.what());
        return false;
    }
}

Task<std::optional<std::string>> Download(const char* path)
{
    return NetRequestUrl({World::Current().platform.serviceAddress + path});
}

} // namespace

Task<bool> SVC_CheckAppConfig()
{
    const std::optional<std::string> document = co_await Download(ConfigPath);
    if (!document || !Apply(*document))
        co_return false;
    if (VersionCompare(Service<AppConfig>().localized, LocalizedManager::Instance()->DataVersion()) > 0)
        if (const std::optional<std::string> translations = co_await Download(LocalizationPath))
            LocalizedManager::Instance()->UpdateLocalizedData(*translations);
    co_return true;
}

std::string GetBundleVersionCode()
{
    return std::to_string(World::Current().platform.facts.buildNumber);
}

bool IsInternetConnected()
{
    return World::Current().platform.facts.reachability != Reachability::None;
}

} // namespace game
