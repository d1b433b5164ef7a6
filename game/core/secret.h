#pragma once

#include <string>

namespace game {

/// Whoever knows this text can play as somebody else. No log line and no label takes it; what sends or stores it says
/// so by `Reveal`.
class Secret {
public:
    Secret() = default;
    explicit Secret(std::string text) : text(std::move(text)) {}

    const std::string& Reveal() const { return text; }

private:
    std::string text;
};

} // namespace game
