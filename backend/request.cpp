/*
 * Finds headers, query values and form fields in a request; of repeated names the first counts.
 */
#include "backend/request.h"

#include "engine/net/address.h"

#include <algorithm>

namespace backend {
namespace {

constexpr int MostFields = 100;

}

std::string_view Request::Header(std::string_view name) const
{
    // Takes an unsigned char because `std::tolower` is undefined for negative values other than
    // EOF.
    const auto lower = [](unsigned char letter) { return std::tolower(letter); };
    for (const auto& [key, value] : headers)
        if (std::ranges::equal(key, name, {}, lower, lower))
            return value;
    return {};
}

Pairs Request::Query() const
{
    const size_t mark = target.find('?');
    return mark == target.npos ? Pairs() : DecodeForm(std::string_view(target).substr(mark + 1));
}

std::optional<Pairs> Request::PostedForm() const
{
    // Counted before decoding, so an oversized form is never decoded: 99 separators, or 100
    // fields, still pass.
    return std::ranges::count(body, '&') < MostFields ? std::optional(DecodeForm(body)) : std::nullopt;
}

const std::string* FindField(const Pairs& form, std::string_view key)
{
    const auto found = std::ranges::find(form, key, &Pairs::value_type::first);
    return found == form.end() ? nullptr : &found->second;
}

} // namespace backend
