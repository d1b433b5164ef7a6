/*
 * Reads the fields of a request and moves a player's lists to and from the database. Text finds a
 * field, the cipher opens it where needed, and OrRefuse turns bad data into a refusal. The readers
 * that decipher need the cipher to be set beforehand.
 */
#include "backend/api/call.h"

#include "game/data/wire/purse.h"

namespace backend {
namespace {

constexpr size_t MostListBytes = 256 << 10;

/// In a field, bad data is the client's fault and not ours.
auto OrRefuse(auto read)
{
    // A Refusal thrown inside is no DataError and passes through unchanged.
    try {
        return read();
    } catch (const DataError& error) {
        LogWarningOnce("A request is refused: {}", error.what());
        throw Refusal::Invalid();
    }
}

} // namespace

const std::string& Call::Text(std::string_view key) const
{
    const std::string* value = FindField(form, key);
    if (!value) {
        LogWarningOnce("A request to {} lacks the field {}", request.Path(), key);
        throw Refusal::Invalid();
    }
    return *value;
}

std::string Call::Deciphered(std::string_view key) const
{
    return OrRefuse([&] { return cipher->Decrypt(Text(key)); });
}

DBData::Goods Call::Purse(std::string_view key) const
{
    return OrRefuse([&] { return cipher->DecryptGoods(Text(key)); });
}

std::string Call::List(std::string_view key) const
{
    return OrRefuse([&] {
        // The size limit is given to the unpacking itself, and the content is checked only
        // afterwards.
        std::string bytes = cipher->DecryptPacked(Text(key), MostListBytes);
        if (!IsList(key, bytes))
            throw Refusal::Invalid();
        ExpectReadable({{std::string(key), bytes}});
        return bytes;
    });
}

std::optional<std::string> Call::StoredList(int64_t owner, std::string_view key) const
{
    return database.Row<std::string>("SELECT bytes FROM lists WHERE player = ? AND key = ?", {owner, key});
}

void Call::StoreList(std::string_view key, std::string_view bytes) const
{
    // An upload equal to what is stored leaves the row untouched.
    database.Run("INSERT INTO lists VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET bytes = ?3 WHERE bytes != ?3",
                 {playerId, key, Blob{bytes}});
}

} // namespace backend
