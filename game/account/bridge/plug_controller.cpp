#include "game/account/bridge/plug_controller.h"

#include "game/account/bridge/diagnostics.h"
#include "game/account/bridge/settings.h"
#include "game/account/stand_ins/local_facade.h"

#include <fmt/ranges.h>

namespace game::KelvoPlus {
namespace {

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

void KPPlugController::CheckAuthCredential()
{
    KPUtils::Log("KP::checkAuthCredential");
}

} // namespace game::KelvoPlus
