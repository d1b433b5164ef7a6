/*
 * Packs, enciphers and signs what travels between game and server, and undoes or checks the same.
 * A `Cipher` belongs to one login, because its key comes from the token and the user's index.
 * Records go through LZF, Base64, AES and Base64 again; the purse enciphers each amount by itself
 * and then packs the whole. Input that doesn't fit raises `DataError`, which `IsSigned` alone
 * turns into a plain false.
 */
#include "game/server/codec.h"

#include "engine/asset/digest.h"
#include "engine/record/json.h"
#include "game/core/amount_text.h"
#include "game/core/parse_number.h"
#include "game/data/wire/purse.h"

#include <algorithm>
#include <cstring>
#include <lzf.h>
#include <openssl/evp.h>
#include <utility>

namespace game {
namespace {

constexpr size_t BlockBytes = 16;
constexpr size_t MostPurseBytes = 64 << 10;

constexpr std::string_view SignedPaths[] = {"/game/api/pay_proc.php",     "/game/api/coupon_proc.php",
                                            "/game/api/item_proc_v2.php", "/game/api/roulette_proc.php",
                                            "/game/api/draw_proc.php",    "/game/api/user_proc.php"};
// `Sign` appends the fields in this order and `IsSigned` reads them by position, so both depend on
// it.
constexpr std::array<std::string_view, 4> SignatureKeys{"proc", "hash", "hash2", "base128"};

const unsigned char* In(std::string_view bytes)
{
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

unsigned char* Out(std::string& bytes)
{
    return reinterpret_cast<unsigned char*>(bytes.data());
}

// The order gives the numbers that OpenSSL expects: 0 deciphers, 1 enciphers.
enum Direction { Deciphering, Enciphering };

/// AES-256 in CBC mode, with PKCS#7 padding.
std::string RunAes(Direction direction, std::string_view input, std::string_view key, std::string_view iv)
{
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes, so one spare block is enough: 16 bytes of text become 32.
    std::string output(input.size() + BlockBytes, '\0');
    int head = 0;
    int tail = 0;
    // OpenSSL takes the iv as a bare pointer and reads 16 bytes, hence the check on its length.
    // The last call fails if the padding is wrong, as it nearly always is under another login's
    // key.
    if (iv.size() != BlockBytes ||
        !EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, In(key), In(iv), direction) ||
        !EVP_CipherUpdate(context.get(), Out(output), &head, In(input), input.size()) ||
        !EVP_CipherFinal_ex(context.get(), Out(output) + head, &tail))
        throw DataError("a field does not fit this login's cipher");
    output.resize(head + tail);
    return output;
}

/// Calls `visit(key, amount)` for each amount of the purse, which is a `double` or an `int64_t`.
void ForEachAmount(DBData::Goods& goods, auto visit)
{
    // Every field that isn't a `double` is read as an `int64_t`, so `Goods` may hold no third
    // type. `visit` gets the field itself and can write to it, as `DecryptGoods` does.
    for (const Field& field : FieldsOf<DBData::Goods>()) {
        const Value amount = field.In(&goods);
        if (std::holds_alternative<shape::Plain<double>>(amount.type.shape))
            visit(field.key, shape::Plain<double>::At(amount.address));
        else
            visit(field.key, shape::Plain<int64_t>::At(amount.address));
    }
}

std::string AmountText(double amount)
{
    // The fraction is cut, not rounded: 1234.9 is written as 1234 would be.
    return GameUtil::GetThousandCommaText(std::trunc(amount));
}

std::string AmountText(int64_t amount)
{
    return std::to_string(amount);
}

/// The signed text also holds the values that were not posted because their key came twice.
bool HoldsInOrder(std::string_view signedText, std::span<const Pairs::value_type> fields)
{
    for (const auto& [key, value] : fields) {
        // It nearly always comes next. Unlike `find`, `memmem` takes linear time whatever the texts are.
        const void* found = signedText.starts_with(value)
                                ? signedText.data()
                                : memmem(signedText.data(), signedText.size(), value.data(), value.size());
        if (!found)
            return false;
        // Drops all up to the end of the match, so the next value must come later. In "abc", "a"
        // then "c" passes, but "c" then "a" fails.
        signedText.remove_prefix(static_cast<const char*>(found) - signedText.data() + value.size());
    }
    return true;
}

} // namespace

WireSettings WireSettings::Read(std::string_view json)
{
    const auto settings = FromJson<WireSettings>(json, File);
    if (settings.iv.size() != BlockBytes)
        throw DataError("{}: iv must be {} characters long", File, BlockBytes);
    return settings;
}

Pairs GetParam(const Form& form)
{
    Pairs posted;
    // The first value of a key wins. A field without a value is skipped and doesn't block a later
    // one with the same key.
    for (const auto& [key, value] : form)
        if (value && std::ranges::find(posted, key, &Pairs::value_type::first) == posted.end())
            posted.emplace_back(key, *value);
    return posted;
}

bool IsSignedPath(std::string_view path)
{
    return std::ranges::find(SignedPaths, path) != std::end(SignedPaths);
}

std::string Compress(std::string_view bytes)
{
    // At worst LZF adds one byte to every 32.
    std::string block(bytes.size() + bytes.size() / 16 + 16, '\0');
    // The buffer starts at its worst size and shrinks to what was written: 320 bytes of input get
    // room for 356.
    block.resize(lzf_compress(bytes.data(), bytes.size(), block.data(), block.size()));
    return block;
}

std::string Decompress(std::string_view block, size_t mostBytes)
{
    if (block.empty())
        throw DataError("a compressed block is empty");
    // A block does not say how long it becomes.
    for (size_t room = block.size() * 8;; room *= 2) {
        // A block of 100 bytes is tried with room for 800, then 1600 and so on, never above
        // `mostBytes`. With a limit of 1000 the second try gets 1000 and is the last.
        std::string bytes(std::min(room, mostBytes), '\0');
        errno = 0;
        bytes.resize(lzf_decompress(block.data(), block.size(), bytes.data(), bytes.size()));
        if (!bytes.empty())
            return bytes;
        // `E2BIG` means that the room was too small and a larger try may work; any other failure
        // would only repeat itself.
        if (errno != E2BIG)
            throw DataError("a compressed block is broken");
        if (room >= mostBytes)
            throw DataError("a compressed block holds more than {} bytes", mostBytes);
    }
}

std::string ToBase64(std::string_view bytes)
{
    // The library also writes a closing zero byte, hence the 1. Five bytes need 8 letters and room
    // for 9.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(EVP_EncodeBlock(Out(text), In(bytes), bytes.size()));
    return text;
}

std::string FromBase64(std::string_view text)
{
    // The library skips blanks at the ends and reads "=" as a zero anywhere; neither is Base64.
    const size_t padding = text.size() - std::min(text.find('='), text.size());
    std::string bytes(text.size() / 4 * 3, '\0');
    // `padding` counts from the first "=" to the end, so "Q=Q=" has 3 and is refused. The
    // decoder's length includes the padding's zero bytes and must match in full; "QQ==" gives 3
    // bytes, of which 1 is kept.
    if (text.size() % 4 != 0 || padding > 2 || (padding > 0 && !text.ends_with('=')) ||
        (!text.empty() && !std::cmp_equal(EVP_DecodeBlock(Out(bytes), In(text), text.size()), bytes.size())))
        throw DataError("a field is not Base64");
    bytes.resize(bytes.size() - padding);
    return bytes;
}

// Hashes the parts as if they were one text, without having to join them.
std::string Md5Sum(std::initializer_list<std::string_view> parts)
{
    const std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    if (!EVP_DigestInit_ex(context.get(), EVP_md5(), nullptr))
        throw std::runtime_error("this system's OpenSSL offers no MD5");
    for (const std::string_view part : parts)
        EVP_DigestUpdate(context.get(), part.data(), part.size());
    std::string digest(16, '\0');
    EVP_DigestFinal_ex(context.get(), Out(digest), nullptr);
    return ToHex(digest);
}

// The sum's 32 hex letters serve as the 32 bytes of the AES-256 key. `settings` must be declared
// before `passphrase`, which reads the separator from it.
Cipher::Cipher(WireSettings given, std::string_view token, std::string_view userIndex)
    : settings(std::move(given)), passphrase(Md5Sum({token, settings.separator, userIndex}))
{}

std::string Cipher::Encrypt(std::string_view text) const
{
    return ToBase64(RunAes(Enciphering, text, passphrase, settings.iv));
}

std::string Cipher::Decrypt(std::string_view field) const
{
    return RunAes(Deciphering, FromBase64(field), passphrase, settings.iv);
}

std::string Cipher::EncryptPacked(std::string_view messagePack) const
{
    return Encrypt(ToBase64(Compress(messagePack)));
}

// Undoes the steps of `EncryptPacked` in reverse; `mostBytes` limits the unpacked size.
std::string Cipher::DecryptPacked(std::string_view field, size_t mostBytes) const
{
    return Decompress(FromBase64(Decrypt(field)), mostBytes);
}

std::string Cipher::EncryptGoods(const DBData::Goods& goods) const
{
    DBData::GoodsData data;
    // `ForEachAmount` wants a purse it may change, so it gets a copy.
    DBData::Goods amounts = goods;
    ForEachAmount(amounts, [&](const std::string& key, auto amount) { data[key] = Encrypt(AmountText(amount)); });
    return ToBase64(Compress(ToMessagePack(data)));
}

DBData::Goods Cipher::DecryptGoods(std::string_view field) const
{
    auto data = FromMessagePack<DBData::GoodsData>(Decompress(FromBase64(field), MostPurseBytes), "the purse");
    DBData::Goods goods;
    ForEachAmount(goods, [&]<class Number>(const std::string& key, Number& amount) {
        const std::string text = Decrypt(data[key]);
        // Empty text counts as 0. Anything else must parse as the field's own number type, or the
        // whole purse is refused.
        const std::optional<Number> number = text.empty() ? 0 : ParseNumber<Number>(text);
        if (!number)
            throw DataError("the purse: {} is no amount", key);
        amount = *number;
    });
    return goods;
}

// Call this last, since `IsSigned` expects the signature at the end. With the values "1" and "2"
// and the nonce 7, the sum covers the salt, "12" and "7".
void Cipher::Sign(Form& form, int nonce) const
{
    std::string values;
    for (const FormValue& field : form)
        if (field.value)
            values += *field.value;
    const std::string nonceText = std::to_string(nonce);
    const std::array<std::string, SignatureKeys.size()> signature{"true", Encrypt(values), Encrypt(nonceText),
                                                                  Md5Sum({settings.salt, values, nonceText})};
    for (size_t i = 0; i < signature.size(); ++i)
        form.push_back({std::string(SignatureKeys[i]), signature[i]});
}

bool Cipher::IsSigned(const Pairs& posted) const
{
    // With fewer than four fields this span is shorter than the keys, so the comparison fails
    // before any index is used.
    const auto signature = std::span(posted).last(std::min(posted.size(), SignatureKeys.size()));
    if (!std::ranges::equal(signature, SignatureKeys, {}, &Pairs::value_type::first))
        return false;
    // A field that isn't Base64 or doesn't decipher makes the form unsigned instead of raising an
    // error.
    try {
        const std::string values = Decrypt(signature[1].second);
        return Md5Sum({settings.salt, values, Decrypt(signature[2].second)}) == signature[3].second &&
               HoldsInOrder(values, std::span(posted).first(posted.size() - signature.size()));
    } catch (const DataError&) {
        return false;
    }
}

} // namespace game
