#pragma once

#include "engine/net/network.h"

#include <cstdint>

namespace engine {

/// A web address taken apart: "http", "https", "ws" or "wss", and nothing else.
struct Address {
    bool isSecure = false;
    std::string authority; ///< Host and port as they were written.
    std::string host;
    uint16_t port = 0;
    std::string target; ///< The path and its query.

    static std::optional<Address> Parse(std::string_view text);
};

/// As a browser posts a form.
std::string EncodeForm(const Pairs& form);
/// Takes any text: a percent sign that begins no escape stands for itself.
Pairs DecodeForm(std::string_view text);

} // namespace engine
