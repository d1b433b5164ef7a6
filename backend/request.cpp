#include "backend/request.h"

#include <algorithm>

namespace backend {

std::string_view Request::Header(std::string_view name) const
{
    const auto lower = [](unsigned char letter) { return std::tolower(letter); };
    for (const auto& [key, value] : headers)
        if (std::ranges::equal(key, name, {}, lower, lower))
            return value;
    return {};
}

} // namespace backend
