/*
 * Carries a player between the database and a JSON file. Lists are MessagePack in the database and
 * plain JSON under "lists" in the file, beside the fields of `Player`.
 */
#include "backend/api/player_file.h"

#include <nlohmann/json.hpp>

namespace backend {
namespace {

struct StoredList {
    std::string key;
    std::string bytes;
    FIELDS(key, bytes)
};

} // namespace

// Only reads, and deletes nothing. The id must exist, as `value()` throws on a missing row.
SavedPlayer TakeOut(Database& database, int64_t id)
{
    const std::string record = database.Row<std::string>("SELECT record FROM players WHERE id = ?", {id}).value();
    SavedPlayer saved{FromMessagePack<Player>(record, "the account")};
    for (StoredList& list : database.Rows<StoredList>("SELECT key, bytes FROM lists WHERE player = ?", {id}))
        saved.lists[list.key] = std::move(list.bytes);
    return saved;
}

std::string WritePlayerFile(Database& database, std::string_view nickname)
{
    // Without a nickname, the player of the newest session is meant.
    const auto id = nickname.empty() ? database.Row<int64_t>("SELECT player FROM sessions ORDER BY id DESC LIMIT 1")
                                     : database.Row<int64_t>("SELECT player FROM nicknames WHERE nick = ?", {nickname});
    if (!id)
        throw DataError("there is no such player");

    const SavedPlayer saved = TakeOut(database, *id);
    Json file = ParseJson(ToJson(saved.player), "a player");
    for (const auto& [key, bytes] : saved.lists) {
        try {
            file["lists"][key] = Json::from_msgpack(bytes);
        } catch (const Json::exception& error) {
            throw DataError("the list {} cannot be written as JSON: {}", key, error.what());
        }
    }
    // Text that is not valid UTF-8 gets replacement characters, where the default handler would
    // throw and no file would be written.
    return file.dump(2, ' ', false, Json::error_handler_t::replace);
}

SavedPlayer ReadPlayerFile(std::string_view json, const std::string& source, Player defaults)
{
    Json file = ParseJson(json, source);
    if (!file.is_object())
        throw DataError("{}: expected an object", source);

    SavedPlayer saved{std::move(defaults)};
    // A file without "lists" is fine: the lookup adds a null, which has no items to go through. On
    // anything but an object it would throw, hence the check above.
    for (const auto& [key, list] : file["lists"].items()) {
        Json::to_msgpack(list, saved.lists[key]);
        if (!IsList(key, saved.lists[key]))
            throw DataError("{}/lists/{}: a player has no such list", source, key);
    }
    ExpectReadable(saved.lists, source + "/lists");
    // `Player` has no field for the lists, so they go before the rest is read into it.
    file.erase("lists");
    file.erase("unpaidRankings"); // In older files. They belong to scores, which no file brings along.
    // Mail in the file replaces that of `defaults` instead of mixing with it; without any, the
    // default mail stays.
    if (file.contains("mail"))
        saved.player.mail.clear();
    ReadJson(file, Value::Of(saved.player), source);
    return saved;
}

} // namespace backend
