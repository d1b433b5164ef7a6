#include "game/account/bridge/plug_controller.h"

#include "engine/record/json.h"
#include "game/account/bridge/diagnostics.h"
#include "game/account/bridge/settings.h"
#include "game/account/stand_ins/local_facade.h"

#include <fmt/ranges.h>

namespace game::KelvoPlus {
namespace {

struct AnalyticsProperty {
    bool use_analytics = false;
    FIELDS(use_analytics)
};

std::string PlatformName(Permission permission)
{
    return "android.permission." + NameOf(permission);
}

std::string ForLog(const FacadeValue& value)
{
    return std::visit(Overloaded{[](std::monostate) { return std::string(); },
                                 [](const auto& held) { return fmt::format("{}", held); }},
                      value);
}

} // namespace

void KPPlugController::OnCreated()
{
    Owner().name = "KelvoPlus";
    kpFacade = MakeLocalFacade(*this);
    kpFacade->Call("initialize", {});
}

FacadeValue KPPlugController::Send(std::string_view method, Arguments arguments, const char* operation)
{
    std::string line = fmt::format("KP::{}", operation);
    std::vector<FacadeValue> values;
    for (auto& argument : arguments) {
        if (auto* id = std::get_if<Id>(&argument)) {
            values.push_back(Register(std::move(id->handler), id->slot));
        } else if (const auto* secret = std::get_if<Secret>(&argument)) {
            values.push_back(secret->Reveal());
            line += fmt::format(" {}", KPUtils::Masked);
        } else {
            line += ' ' + ForLog(values.emplace_back(std::get<FacadeValue>(argument)));
        }
    }
    KPUtils::Log(line);
    return kpFacade->Call(method, values);
}

bool KPPlugController::SendFederated(std::string_view method, Arguments arguments, const char* operation)
{
    if (!KelvoPlusSettings::Instance().fbauth.firebaseAuthUse) {
        KPUtils::Log(fmt::format("KP::{}", operation));
        KPUtils::Log("KP::Set Firebase Auth Use Property for use Firebase Auth API");
        return false;
    }
    KPUtils::Log(fmt::format("KP::AOS {}", method));
    Send(method, std::move(arguments), operation);
    return true;
}

void KPPlugController::SendProperties(Str json, const char* operation)
{
    KPUtils::Log(fmt::format("KP::{} - jsonString:\n{}", operation, PropertiesForLog(json)));
    usesAnalytics = FromJson<AnalyticsProperty>(json, "the properties", UnknownKeys::Skip).use_analytics;
    kpFacade->Call("setProperties", {json});
}

void KPPlugController::SetAdvertisePolicy(bool ads, bool atNight, std::variant<bool, std::string> isShowOrNation)
{
    Send("setAdvertisePolicy", {ads, atNight, std::visit([](auto held) { return FacadeValue(held); }, isShowOrNation)});
}

void KPPlugController::OpenTermsAndPolicy(Str nation, Str anchor)
{
    Send("openTermsAndPolicy", !anchor.empty()   ? Arguments{nation, anchor}
                               : !nation.empty() ? Arguments{nation}
                                                 : Arguments{});
}

void KPPlugController::SetUserIdAndProperties(Str userId, StringMap userProperties)
{
    if (userId.empty() || !usesAnalytics)
        throw std::invalid_argument("userId or Firebase Instance null");
    if (!userProperties.emplace("appId", std::to_string(KelvoPlusSettings::Instance().kelvoPlus.appId)).second)
        throw std::invalid_argument("the properties already have an \"appId\"");
    Send("setUserIdAndProperties", {userId, userProperties});
}

void KPPlugController::EventTracking(Str eventName, const StringMap& eventParam)
{
    if (eventName.empty() || eventParam.empty() || !usesAnalytics)
        throw std::invalid_argument("eventName or eventParam or Firebase Instance null");
    Send("eventTracking", {eventName, eventParam});
}

void KPPlugController::GrantPermissions(const std::vector<Permission>& permissions, Handler h)
{
    std::vector<std::string> names;
    std::ranges::transform(permissions, std::back_inserter(names), PlatformName);
    Send("grantPermissions", {Id{h}, fmt::to_string(fmt::join(names, ":"))});
}

std::vector<Permission> KPPlugController::HasPermissions(std::vector<Permission> permissions)
{
    std::erase_if(permissions,
                  [&](Permission each) { return Ask<bool>("hasPermission", {PlatformName(each)}, "HasPermissions"); });
    return permissions;
}

void KPPlugController::CheckAuthCredential()
{
    KPUtils::Log("KP::checkAuthCredential");
}

void KPPlugController::OpenWebView(Str, Handler)
{
    KPUtils::Log("KP::openWebView");
}

void KPPlugController::PushPublish(Str memberIds, Str message, Handler)
{
    KPUtils::Log(fmt::format("KP::PushSetAllow - memberIds:{}, message:{}", memberIds, message));
    throw std::logic_error("the platform has no method by which a client publishes a push message");
}

} // namespace game::KelvoPlus
