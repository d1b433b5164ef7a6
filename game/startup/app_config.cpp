/*
 * Downloads the configuration, picks the entry that fits this client's version and turns it into
 * the shared AppConfig. The text passes through Entry::Of, which chooses and reads the entry, and
 * ConfigOf, which combines it with the shipped service settings. Apply then stores the result and
 * hands the chat and room ids to their services. Only after that can the offered version of the
 * translations be compared with the one at hand, and newer ones be fetched.
 */
#include "game/startup/app_config.h"

#include "game/chat/chat.h"
#include "game/core/dates.h"
#include "game/core/localized_manager.h"
#include "game/core/plain_text.h"
#include "game/core/version.h"
#include "game/rooms/room_line.h"
#include "game/server/service_settings.h"
#include "game/startup/web_queue.h"

#include <nlohmann/json.hpp>

#include <strings.h>

namespace game {
namespace {

// Both paths begin with a slash, as Download appends them directly to the service address.
constexpr const char* ConfigPath = "/app-config.json";
constexpr const char* LocalizationPath = "/localized/LocalizedDataFile.json";

/// "True" in any letter case, as people write it.
struct Flag {
    bool isSet = false;

    static std::optional<Flag> Parse(std::string_view text)
    {
        // The copy gives strcasecmp the closing zero that a string_view need not have. " TRUE " is
        // read as set, while "yes" is neither word and gives no value.
        const std::string word(GameUtil::Trim(text));
        const bool isSet = strcasecmp(word.c_str(), "true") == 0;
        return isSet || strcasecmp(word.c_str(), "false") == 0 ? std::optional(Flag{isSet}) : std::nullopt;
    }

    std::string ToString() const { return isSet ? "true" : "false"; }
};

/// "2026-01-05 12:30:00", "2026/1/5 12:30", "2026-01-05T21:30:00.000+09:00" or a day alone, in UTC if it doesn't say.
struct Moment {
    UtcTime time;

    // Brings the variants to one form, reads the day and then whatever optional parts follow.
    // "2026-01-05T21:30:00.000+09:00" becomes "2026-01-05 21:30:00+09:00"; taking off the offset
    // of 32400 seconds leaves 12:30:00 UTC.
    static std::optional<Moment> Parse(std::string_view written)
    {
        using namespace std::chrono;
        std::string text(GameUtil::Trim(written));
        std::ranges::replace(text, '/', '-');
        std::ranges::replace(text, 'T', ' ');
        // If no other character follows the digits, the count is larger than the rest of the text,
        // and erase stops at its end.
        if (const size_t fraction = text.find('.'); fraction != text.npos)
            text.erase(fraction, text.find_first_not_of("0123456789", fraction + 1) - fraction);

        tm read{};
        const char* rest = strptime(text.c_str(), "%Y-%m-%d", &read);
        // A part that doesn't match leaves the position where it was, so the next is tried there.
        // A day with only a zone behind it is therefore accepted.
        for (const char* optional : {" %H:%M", ":%S", "%z"})
            if (const char* end = rest ? strptime(rest, optional, &read) : nullptr)
                rest = end;
        // strptime counts years from 1900 and months from 0. It also lets a day such as February
        // 30 pass, which only ok() refuses. Text left over after the last part makes the whole
        // value invalid.
        const year_month_day date = year(read.tm_year + 1900) / (read.tm_mon + 1) / read.tm_mday;
        // A year of two digits would be one of the first century.
        if (!rest || *rest || !date.ok() || text.find('-') != 4)
            return {};
        // Calculates from the calendar day rather than with mktime, which would bring in the
        // device's time zone. Without a written zone tm_gmtoff is still 0.
        return Moment{sys_days(date) + hours(read.tm_hour) + minutes(read.tm_min) +
                      seconds(read.tm_sec - read.tm_gmtoff)};
    }

    std::string ToString() const
    {
        return GameUtil::DateTimeText(DateTime(floor<std::chrono::seconds>(time.time_since_epoch())));
    }
};

/// What the configuration says to one version of the client.
struct Entry {
    // Without a value this differs from "false": ConfigOf refuses an entry that lacks the flag for
    // its platform.
    std::optional<Flag> staging;
    std::optional<Flag> stagingOnIos;
    // These defaults leave the period open on that side, so an entry without dates is always
    // within it.
    Moment eventStart{UtcTime::min()};
    Moment eventEnd{UtcTime::max()};
    Flag maintenance;
    std::string notice;
    std::optional<std::string> localized;
    FIELDS(Keyed(Lenient(staging), "dq"), Keyed(Lenient(stagingOnIos), "dq_ios"),
           Keyed(Lenient(eventStart), "ev_start"), Keyed(Lenient(eventEnd), "ev_end"),
           Keyed(Lenient(maintenance), "inspect"), Lenient(notice), localized)

    /// The entry of this version, or else of the highest below it. The others may hold anything.
    static Entry Of(const Json& document, const std::string& version)
    {
        const Json entries = document.contains("version") ? document["version"] : Json::object();
        std::optional<std::string> chosen;
        // For version 1.4.0 and entries 1.2.0, 1.3.0 and 1.5.0, the second replaces the first and
        // the third is passed over as too high. An entry named exactly like the version overrides
        // this below.
        for (const auto& [name, entry] : entries.items())
            if (VersionCompare(version, name) > 0 && (!chosen || VersionCompare(name, *chosen) > 0))
                chosen = name;
        if (entries.contains(version))
            chosen = version;
        // A JSON array would get through the loop with its indices as names, so the kind is
        // checked as well.
        if (!chosen || !entries.is_object())
            throw DataError("there is no entry for version {}", version);
        LogInfo("SVC_CheckAppConfig Version : {}", *chosen);

        Json members = entries[*chosen];
        // Numbers and booleans become text, so a bare true is read by Flag::Parse just like
        // "true". Strings stay as they are, because dump would put quotes around them.
        for (Json& member : members)
            if (member.is_primitive() && !member.is_string() && !member.is_null())
                member = member.dump();
        Entry entry;
        ReadJson(members, Value::Of(entry), ConfigPath, UnknownKeys::Skip);
        return entry;
    }
};

AppConfig ConfigOf(const Entry& entry, const Platform& platform)
{
    // On iOS a missing "dq_ios" is an error; "dq" doesn't stand in for it.
    const std::optional<Flag>& staging = platform.facts.system == System::Ios ? entry.stagingOnIos : entry.staging;
    if (!staging || !entry.localized)
        throw DataError("it has to name the services and the version of the translations");

    const ServiceSettings settings = ServiceSettings::Shipped();
    // The one flag decides both members: staging "true" gives rodiLive false and the address of
    // DebugServer. The room and chat ids are the shipped ones either way.
    return {.rodiLive = !staging->isSet,
            .serverApi =
                settings.AddressOf(staging->isSet ? ServerType::DebugServer : ServerType::Release_Ko_01_Server),
            .serverRoom = settings.roomAppId,
            .serverChat = settings.chatProjectId,
            .eventStartDateTime = entry.eventStart.time,
            .eventEndDateTime = entry.eventEnd.time,
            .inspectSVC = entry.maintenance.isSet,
            .noticeSVC = entry.notice,
            .localized = *entry.localized};
}

/// All of it or nothing.
bool Apply(std::string_view document)
{
    const Platform& platform = World::Current().platform;
    try {
        // The right side is worked out first, so a DataError leaves the previous configuration and
        // both ids untouched.
        Service<AppConfig>() = ConfigOf(Entry::Of(ParseJson(document, ConfigPath), platform.facts.version), platform);
        Service<ChatProject>().id = Service<AppConfig>().serverChat;
        Service<RoomApplication>().id = Service<AppConfig>().serverRoom;
        return true;
    } catch (const DataError& error) {
        LogWarning("the app configuration cannot be used: {}", error.what());
        return false;
    }
}

Task<NetRequestUrlResult> Download(const char* path)
{
    return NetRequestUrl({World::Current().platform.serviceAddress + path});
}

Task<> UpdateLocalizedData()
{
    LogInfo("======UpdateLocaizedData Start=========");
    if (const NetRequestUrlResult translations = co_await Download(LocalizationPath); translations.isSuccess) {
        LocalizedManager::Instance()->UpdateLocalizedData(translations.value);
        LogInfo("======UpdateLocaizedData End=========");
    }
}

} // namespace

Task<bool> SVC_CheckAppConfig()
{
    LogInfo("======SVC_CheckAppConfig Start=========");
    const NetRequestUrlResult document = co_await Download(ConfigPath);
    if (!document.isSuccess || !Apply(document.value))
        co_return false;
    if (VersionCompare(Service<AppConfig>().localized, LocalizedManager::Instance()->DataVersion()) > 0)
        co_await UpdateLocalizedData();
    else
        LogInfo("======SVC_CheckAppConfig End=========");
    co_return true;
}

std::string GetBundleVersionCode()
{
    return std::to_string(World::Current().platform.facts.buildNumber);
}

bool IsInternetConnected()
{
    // Only reads what the platform reports; no request is made.
    return World::Current().platform.facts.reachability != Reachability::None;
}

} // namespace game
