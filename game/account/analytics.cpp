/*
 * Records events for the attribution service and works out how many days ago the game was
 * installed. Starting sets the service's keys, reports the start, launches the social network on
 * its own routine and counts the days. Events are appended to the service's list, and the day
 * count is what LogEventAF_InstallDayPass goes by.
 */
#include "game/account/analytics.h"

#include "engine/store/settings.h"
#include "game/account/publisher_settings.h"
#include "game/account/stand_ins/attribution_service.h"
#include "game/account/stand_ins/social_network.h"
#include "game/core/dates.h"

namespace game {
namespace {

constexpr std::array WatchedDays{0, 1, 3, 7, 14, 30};
constexpr std::string_view InstallDateKey = "INSTALL_DATE";

} // namespace

void Analytics::OnStarted()
{
    LogInfo("[SVC] LocalizedMgr CustomStart!");
    const PublisherSettings settings = PublisherSettings::Shipped();
    Service<AttributionService>().developerKey = settings.attributionKey;
    Service<AttributionService>().storeAppId = settings.storeAppId;
    LogEventAF("tr_app_start");
    Start(StartSocialNetwork());
    CountDays();
}

Routine Analytics::StartSocialNetwork()
{
    SocialNetwork& network = Service<SocialNetwork>();
    if (!network.isInitialized)
        co_await network.Initialize();
    LogInfo("The social network's SDK is {}",
            network.isInitialized ? "initialised" : "not initialised: it has no app id");
}

void Analytics::OnPaused(bool paused)
{
    // The date may have changed while the game was in the background.
    if (!paused)
        CountDays();
}

void Analytics::CountDays()
{
    using std::chrono::days;
    // Cut to whole days, so calendar days count: installed at 23:50 and opened at 00:10, the game
    // is on day 1.
    const DateTime today = floor<days>(GameUtil::LocalNow());
    const auto installed = GameUtil::GetDateTimeFormat(PlainSettings().Get<std::string>(InstallDateKey).value_or(""));
    // A missing or unreadable date is replaced by today's, which makes this day 0.
    if (!installed)
        PlainSettings().Set(InstallDateKey, GameUtil::DateTimeText(today));
    dayFromInstall = duration_cast<days>(today - installed.value_or(today)).count();
}

void Analytics::LogEventAF(std::string name, const std::map<std::string, std::string>& values)
{
    AttributionService::Entry& event = Service<AttributionService>().events.emplace_back(std::move(name));
    for (const auto& [given, value] : values) {
        std::string key = given;
        // The key "boss name" is recorded as "boss_name".
        std::ranges::replace(key, ' ', '_');
        event.values[key] = value;
    }
}

void Analytics::LogEventAF_InstallDayPass()
{
    // Day 3 reports "tr_d3_play"; day 2 is not in the list and reports nothing.
    if (std::ranges::count(WatchedDays, dayFromInstall) > 0)
        LogEventAF(fmt::format("tr_d{}_play", dayFromInstall));
}

} // namespace game
