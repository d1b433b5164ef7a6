#pragma once

#include "engine/net/network.h"
#include "engine/record/msgpack.h"
#include "game/data/wire/account.h"

/// How records become the fields of a post and the body of a reply. Both ends of the wire use this one definition.
/// Whatever reads takes bytes from anyone, and throws a `DataError` if they are not what they should be.
namespace game {

/// What client and server must agree on.
struct WireSettings {
    static constexpr const char* File = "WireSettings.json"; ///< In the pack "builtin".

    std::string iv; ///< 16 characters.
    std::string salt;
    std::string separator;
    FIELDS(iv, salt, separator)

    static WireSettings Read(std::string_view json);
};

struct FormValue {
    std::string key;
    std::optional<std::string> value; ///< An empty text is posted; none is not.
};

using Form = std::vector<FormValue>;

/// What is posted of a form: the first value of each key, in order.
Pairs GetParam(const Form& form);

/// Whether posts to this path, such as "/game/api/pay_proc.php", carry a signature.
bool IsSignedPath(std::string_view path);

constexpr size_t MostUnpackedBytes = 16 << 20;

/// One raw LZF block.
std::string Compress(std::string_view bytes);
std::string Decompress(std::string_view block, size_t mostBytes = MostUnpackedBytes);

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);

/// Of the joined parts, as 32 lower-case digits.
std::string Md5Sum(std::initializer_list<std::string_view> parts);

template <class Record>
Record DecodeReply(std::string_view body)
{
    return FromMessagePack<Record>(Decompress(body), "a reply");
}

/// Enciphers and signs with the pass phrase of one login. The fixed start value and MD5 are what the wire prescribes:
/// they tie a form to its login, and only TLS keeps it secret.
class Cipher {
public:
    static constexpr int FirstNonce = 100'000'000;
    static constexpr int EndOfNonces = 999'999'999;

    Cipher(WireSettings settings, std::string_view token, std::string_view userIndex);

    /// A single text as a field.
    std::string Encrypt(std::string_view text) const;
    std::string Decrypt(std::string_view field) const;

    /// A list, or a record, as a field.
    template <class T>
    std::string EncryptData(const T& data) const
    {
        return EncryptPacked(ToMessagePack(data));
    }
    std::string EncryptPacked(std::string_view messagePack) const;
    std::string DecryptPacked(std::string_view field, size_t mostBytes = MostUnpackedBytes) const;

    /// The purse as a field: each amount is enciphered, the whole is not. Fractions are dropped.
    std::string EncryptGoods(const DBData::Goods& goods) const;
    /// All amounts must be there.
    DBData::Goods DecryptGoods(std::string_view field) const;

    /// Appends the four fields of the signature. The server takes two posts with the same values and the same `nonce`
    /// for one: draw it afresh for each request, and keep it for that request's resends.
    void Sign(Form& form, int nonce) const;
    bool IsSigned(const Pairs& posted) const;

private:
    WireSettings settings;
    std::string passphrase;
};

} // namespace game
