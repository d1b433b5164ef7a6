/*
 * Takes web addresses apart and converts forms to and from their URL-encoded text. Parse matches
 * the scheme, cuts off the fragment, splits the authority from the target and then the port from
 * the host, and gives nullopt as soon as a part does not fit. EncodeForm and DecodeForm handle the
 * pairs between ampersands and leave the characters to AppendEscaped and to Unescaped, which
 * undoes it.
 */
#include "engine/net/address.h"

#include "engine/base/numbers.h"

#include <algorithm>
#include <array>
#include <cstring>

namespace engine {
namespace {

struct Scheme {
    std::string_view prefix;
    bool isSecure;
    uint16_t port;
};

constexpr std::array<Scheme, 4> Schemes{
    {{"http://", false, 80}, {"https://", true, 443}, {"ws://", false, 80}, {"wss://", true, 443}}};

bool IsUnreserved(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '.' ||
           c == '_';
}

void AppendEscaped(std::string& out, std::string_view text)
{
    constexpr std::string_view Digits = "0123456789ABCDEF";
    while (true) {
        // Copies a run of plain characters whole and then escapes the one that stopped it: "a b&"
        // becomes "a+b%26".
        const size_t plain = std::ranges::find_if_not(text, [](char c) { return IsUnreserved(c); }) - text.begin();
        out += text.substr(0, plain);
        if (plain == text.size())
            return;
        const unsigned char byte = text[plain];
        if (byte == ' ')
            out += '+';
        else
            out += {'%', Digits[byte >> 4], Digits[byte & 15]};
        text.remove_prefix(plain + 1);
    }
}

std::string Unescaped(std::string_view text)
{
    std::string out(text);
    // Pluses turn into spaces before escapes are decoded, so that an escaped plus, %2B, stays a
    // plus.
    for (size_t plus = 0; (plus = out.find('+', plus)) != out.npos;)
        out[plus] = ' ';

    // In place, as it only gets shorter.
    std::string_view rest = out;
    char* end = out.data();
    while (true) {
        const size_t plain = std::min(rest.find('%'), rest.size());
        // The write position never gets ahead of rest, since an escape shrinks from three bytes to
        // one. The two ranges can overlap, hence memmove.
        end = static_cast<char*>(std::memmove(end, rest.data(), plain)) + plain;
        rest.remove_prefix(plain);
        if (rest.empty())
            break;
        uint8_t byte = 0;
        const bool isEscape = rest.size() >= 3 && ReadNumber(rest.substr(1, 2), byte, 16);
        *end++ = isEscape ? static_cast<char>(byte) : '%';
        rest.remove_prefix(isEscape ? 3 : 1);
    }
    out.resize(end - out.data());
    return out;
}

} // namespace

std::optional<Address> Address::Parse(std::string_view text)
{
    const auto scheme = std::ranges::find_if(Schemes, [&](const Scheme& s) { return text.starts_with(s.prefix); });
    // Refusing spaces and control characters anywhere keeps line breaks out of the authority and
    // target, which go into a request's head.
    if (scheme == Schemes.end() || std::ranges::any_of(text, [](unsigned char c) { return c <= ' ' || c == 0x7f; }))
        return std::nullopt;
    text = text.substr(0, text.find('#')).substr(scheme->prefix.size());

    const std::string_view authority = text.substr(0, text.find_first_of("/?"));
    Address address{.isSecure = scheme->isSecure, .authority = std::string(authority), .port = scheme->port};
    address.target = text.substr(authority.size());
    // A query straight after the host gets its slash here: "?x=1" becomes "/?x=1".
    if (!address.target.starts_with('/'))
        address.target.insert(0, "/");

    std::string_view host = authority;
    // The last colon of a bracketed IPv6 host marks no port if the bracket closes the text.
    // Without a port the scheme's default stays.
    if (const size_t colon = host.rfind(':'); colon != host.npos && !host.ends_with(']')) {
        if (!ReadNumber(host.substr(colon + 1), address.port))
            return std::nullopt;
        host = host.substr(0, colon);
    }
    const bool isBracketed = host.starts_with('[') && host.ends_with(']');
    address.host = isBracketed ? host.substr(1, host.size() - 2) : host;
    const auto isAllowed = [&](char c) { return IsUnreserved(c) || (isBracketed && c == ':'); };
    if (address.host.empty() || !std::ranges::all_of(address.host, isAllowed))
        return std::nullopt;
    return address;
}

std::string EncodeForm(const Pairs& form)
{
    std::string text;
    for (const auto& [key, value] : form) {
        if (!text.empty())
            text += '&';
        AppendEscaped(text, key);
        text += '=';
        AppendEscaped(text, value);
    }
    return text;
}

Pairs DecodeForm(std::string_view text)
{
    Pairs form;
    while (!text.empty()) {
        const std::string_view pair = text.substr(0, text.find('&'));
        // A pair without "=" gets an empty value, and empty pairs are dropped: "a=1&&b" gives a
        // with 1 and b with nothing.
        const std::string_view key = pair.substr(0, pair.find('='));
        if (!pair.empty())
            form.emplace_back(Unescaped(key), Unescaped(pair.substr(std::min(key.size() + 1, pair.size()))));
        text.remove_prefix(std::min(pair.size() + 1, text.size()));
    }
    return form;
}

} // namespace engine
