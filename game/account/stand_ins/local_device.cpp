#include "game/account/stand_ins/local_device.h"

#include "game/core/system_util.h"

namespace game::KelvoPlus {
namespace {

constexpr int32_t Connected = 1;

/// The stand-in takes these, and has nothing to do.
constexpr std::string_view Reports[] = {"initialize", "setProperties",   "logTrackingEvent",      "eventTracking",
                                        "sendelk",    "sendDownloadLog", "setUserIdAndProperties"};

/// What the player allows, stored under the name of the method that asks for it.
struct Consent {
    std::string_view query;
    bool usual;
    std::string_view setter; ///< Or the start of its name.
    size_t place;            ///< Among the setter's arguments.
};

constexpr Consent Consents[] = {
    {"isAdvertiseTerm", false, "setAdvertisePolicy", 0},
    {"isAdvertiseNightTerm", false, "setAdvertisePolicy", 1},
    {"isPushAllow", true, "setPushAllow", 0},
    {"isLocalPushAllow", true, "setLocalPushAllow", 0},
};

std::string AlarmCall(int32_t alarmId)
{
    return fmt::format("alarm {}", alarmId);
}

} // namespace

std::optional<FacadeValue> LocalDevice::Call(std::string_view method, const Arguments& arguments)
{
    bool isSetter = false;
    for (const Consent& consent : Consents) {
        if (method == consent.query)
            return store.Get<bool>(consent.query).value_or(consent.usual);
        if (method.starts_with(consent.setter)) {
            store.Set(consent.query, arguments.At<bool>(consent.place));
            isSetter = true;
        }
    }

    if (method == "hasPermission")
        return store.Has(arguments.Text(0));
    if (method == "checkNetworkStatus")
        return Connected;
    if (method == "getAdvertisingID") {
        if (!store.Has("advertisingId"))
            store.Set("advertisingId", SystemUtil::NewGuid());
        return store.Get<std::string>("advertisingId").value_or("");
    }

    if (method == "registerAlarm")
        RegisterAlarm(arguments.At<int32_t>(0), arguments.At<int64_t>(1), arguments.Text(2));
    else if (method == "cancelAlarm")
        CancelCalls(AlarmCall(arguments.At<int32_t>(0)));
    else if (method == "cancelAllAlarm")
        for (const int32_t alarmId : std::exchange(alarmIds, {}))
            CancelCalls(AlarmCall(alarmId));
    else if (method == "checkInspection")
        answers.OnEvent(R"(main|onInspection|{"inspection_yn":"N"})");
    else if (!isSetter && std::ranges::count(Reports, method) == 0)
        return std::nullopt;
    return FacadeValue();
}

void LocalDevice::GrantPermissions(std::string_view names)
{
    for (const auto name : std::views::split(names, ':'))
        store.Set(std::string_view(name.begin(), name.end()), true);
}

void LocalDevice::RegisterAlarm(int32_t alarmId, int64_t milliseconds, std::string message)
{
    const auto ring = [this, message] {
        if (Call("isLocalPushAllow", {{}}) == FacadeValue(true))
            answers.OnEvent("main|onReceiveNotification|" + message);
    };
    alarmIds.insert(alarmId);
    CancelCalls(AlarmCall(alarmId));
    CallLater(AlarmCall(alarmId), milliseconds / 1000.0, ring, Step::RealTime);
}

} // namespace game::KelvoPlus
