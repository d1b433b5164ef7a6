/*
 * Computes SHA-256 hashes and writes bytes as hexadecimal text.
 */
#include "engine/asset/digest.h"

#include <openssl/sha.h>

namespace engine {

std::string ToHex(std::string_view bytes)
{
    constexpr std::string_view Digits = "0123456789abcdef";
    std::string text;
    // Unsigned matters: 0xe2 must shift to index 14 for "e2", where a signed char could give a
    // negative index.
    for (const unsigned char byte : bytes)
        text += {Digits[byte >> 4], Digits[byte & 15]};
    return text;
}

std::string Sha256Hex(std::string_view bytes)
{
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest);
    return ToHex({reinterpret_cast<const char*>(digest), sizeof digest});
}

} // namespace engine
