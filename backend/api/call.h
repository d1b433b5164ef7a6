#pragma once

#include "backend/api/player_file.h"
#include "backend/request.h"
#include "backend/switches.h"
#include "engine/app/random.h"
#include "game/core/parse_number.h"
#include "game/data/wire/account.h"
#include "game/data/wire/envelope.h"

namespace backend {

/// Thrown to answer a request with an error code, which tells the client how to react. Nothing of the request stays.
struct Refusal {
    std::string code;
    std::string message;

    /// The client shows the message and plays on.
    static Refusal Ordinary(std::string message) { return {"504", std::move(message)}; }
    /// The client loads the catalogue, or its count of advertisements, again.
    static Refusal Outdated() { return {"700", "상점이 새롭게 갱신되었습니다."}; }
    /// No sound client sends such a request; it starts afresh.
    static Refusal Invalid() { return {"777", "잘못된 요청입니다. 게임을 다시 시작합니다."}; }
};

/// One request to the game server while it is handled, inside its transaction.
struct Call {
    const Request& request;
    ServerTime now;
    Database& database;
    ServerData& data;
    Switches& switches;
    Random& random;
    std::optional<SavedPlayer>& arrival; ///< Whom the next account to sign in becomes.

    Pairs form;
    int64_t playerId = 0; ///< 0 until it is known who asks.
    Player player;        ///< Stored afterwards, if it has changed.
    std::optional<Cipher> cipher;
    bool hasReadPlayer = false; ///< Whether this login has loaded the whole player.
    MessagePackMap reply;       ///< The envelope is added to it.

    // Fields of the form. One that is missing or malformed is refused as invalid.
    bool Has(std::string_view key) const { return FindField(form, key) != nullptr; }
    const std::string& Text(std::string_view key) const;
    std::string Deciphered(std::string_view key) const;
    int Count(std::string_view key) const { return NotNegative<int>(Text(key)); }
    DBData::Goods Purse(std::string_view key) const;
    std::string List(std::string_view key) const;

    template <class T>
    static T NotNegative(std::string_view text)
    {
        const std::optional<T> number = ParseNumber<T>(text);
        if (!number || *number < 0)
            throw Refusal::Invalid();
        return *number;
    }

    /// Adds a reply record's own members to the reply, and leaves the envelope that it brings along aside.
    template <std::derived_from<DBData::BaseData> Record>
    void Say(Record record)
    {
        for (const Field& field : FieldsOf<Record>().subspan(FieldsOf<DBData::BaseData>().size()))
            reply.AddPacked(field.key, WriteMessagePack(field.In(&record)));
    }

    std::string NowText() const { return GameUtil::DateTimeText(now); }

    std::optional<std::string> StoredList(std::string_view key) const { return StoredList(playerId, key); }
    std::optional<std::string> StoredList(int64_t owner, std::string_view key) const;
    void StoreList(std::string_view key, std::string_view bytes) const;
};

/// The rows of a stored list. The client may have uploaded anything, and what is not rows of this kind reads as none.
template <class Row>
std::vector<Row> RowsOf(const std::optional<std::string>& list)
{
    // Each byte can become a whole row; the lists that the server looks into are short.
    constexpr size_t MostBytes = 32 << 10;
    try {
        return list && list->size() <= MostBytes ? FromMessagePack<std::vector<Row>>(*list) : std::vector<Row>();
    } catch (const DataError&) {
        return {};
    }
}

} // namespace backend
