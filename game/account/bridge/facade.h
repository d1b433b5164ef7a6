#pragma once

#include "game/game.h"

namespace game::KelvoPlus {

using StringMap = std::map<std::string, std::string>;
using FacadeValue = std::variant<std::monostate, bool, int32_t, int64_t, std::string, StringMap>;

/// The platform's own library, whose methods are called by name. What it cannot answer at once it answers later, as a
/// message to `KPAnswers`.
class KPFacade {
public:
    virtual ~KPFacade() = default;
    /// Throws if it has no such method.
    virtual FacadeValue Call(std::string_view method, const std::vector<FacadeValue>& arguments) = 0;
};

} // namespace game::KelvoPlus
