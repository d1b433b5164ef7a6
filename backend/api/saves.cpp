/*
 * Answers reads of the player's state and takes in the client's saves. A read gives either
 * everything or the one part that is named, with stored lists passed on in their packed form. Both
 * kinds of save run through Save, which claims mail, settles named debts, stores lists, accepts
 * the purse and reports refused goods, in that order. FormKeys() is the set of list names that
 * reading and saving share.
 */
#include "backend/api/saves.h"

#include "backend/api/debts.h"
#include "backend/api/mail.h"
#include "backend/api/rankings.h"
#include "game/data/uploads.h"
#include "game/data/wire/progress.h"

namespace backend {
namespace {

// MessagePack writes an array or a map without entries as a single byte.
constexpr std::string_view EmptyArray = "\x90";
constexpr std::string_view EmptyMap = "\x80";
constexpr std::string_view Passes[] = {"pass_user", "season_user", "event_user"};

/// A list that is asked for, stored and answered under different names.
struct Alias {
    // In turn: the value of the field "read", the key under which the list is stored, and the name
    // in the reply.
    std::string_view read;
    std::string_view list;
    std::string_view member;
};

constexpr Alias Aliases[] = {{"infqu_today", "infqu_today", "infqu"},
                             {"system_ability", "system_ability", "ability"},
                             {"CostumeDataInfo", "costume", "costume"},
                             {"collection", "book", "book"},
                             {"status", "stats", "stats"}};

void ReadWholePlayer(Call& call)
{
    const Player& player = call.player;
    call.reply.Add("money", player.money).Add("user", player.user).Add("adrand", player.adrand);
    call.reply.Add("post_list", player.mail).Add("post_cnt", static_cast<int>(player.mail.size()));
    call.reply.Add("myrank", OwnRanks(call)).Add("dayraid", TodaysRaidRanking(call));
    // Lists that were never stored are left out of the reply, unlike in ReadList, which answers
    // with an empty one.
    for (const std::string_view key : FormKeys())
        if (const auto list = call.StoredList(key))
            call.reply.AddPacked(key, *list);

    // Set on the running call as well as in the session's row, so that the rest of this call sees
    // it too. The condition in the statement spares a write when the mark is already there.
    call.hasReadPlayer = true;
    call.database.Run("UPDATE sessions SET has_read_player = 1 WHERE player = ? AND NOT has_read_player",
                      {call.playerId});
}

void ReadList(Call& call, std::string_view read)
{
    const Alias* alias = std::ranges::find(Aliases, read, &Alias::read);
    // A name without an alias stands for all three. The check below then refuses whatever is not a
    // known list.
    const Alias names = alias != std::end(Aliases) ? *alias : Alias{read, read, read};
    if (std::ranges::count(FormKeys(), names.list) == 0)
        throw Refusal::Invalid();

    const std::optional<std::string> list = call.StoredList(names.list);
    // A pass is answered by the members of its first row, put straight into the reply, or by those
    // of a default one.
    if (std::ranges::count(Passes, read) > 0) {
        const auto rows = RowsOf<DBData::PassUser>(list);
        call.reply.AddMembers(rows.empty() ? DBData::PassUser() : rows.front());
    } else {
        call.reply.AddPacked(names.member, list ? *list : IsList(names.list, EmptyMap) ? EmptyMap : EmptyArray);
    }
}

std::map<std::string, double> GainsOfItems(const std::optional<std::string>& before, const std::string& after)
{
    // Counts are summed by code, so a code may stand in several rows. From a:3, b:1 to a:5 the
    // gains are a:2 and b:-1.
    std::map<std::string, double> gains;
    for (const DBData::Gear& item : RowsOf<DBData::Gear>(after))
        gains[item.code] += item.count;
    for (const DBData::Gear& item : RowsOf<DBData::Gear>(before))
        gains[item.code] -= item.count;
    return gains;
}

std::vector<std::string_view> SplitIds(std::string_view ids)
{
    std::vector<std::string_view> parts;
    // "12,15" gives "12" at 0 and "15" at 3. A comma at the end adds no empty part, but two in a
    // row do. The parts are views, so the text must outlive them.
    for (size_t at = 0; at < ids.size(); at += parts.back().size() + 1) {
        if (parts.size() == DBData::MostIdsAtOnce)
            throw Refusal::Invalid();
        parts.push_back(ids.substr(at, ids.find(',', at) - at));
    }
    return parts;
}

/// What both kinds of save have in common. The debts that this post makes or names come before those it may settle.
void Save(Call& call, std::string_view purseKey)
{
    if (call.Has("postidx")) {
        GoodsList goods = ClaimMail(call.player, SplitIds(call.Deciphered("postidx")));
        // A list that travels with the claim already holds its share.
        std::erase_if(goods, [&](const DBData::GoodsItem& line) { return call.Has(ListOf(line)); });
        Owe(call.player, goods);
    }
    if (call.Has("payidx"))
        for (const std::string_view id : SplitIds(call.Text("payidx")))
            SettleNamed(call.player, id);
    SaveLists(call);
    if (call.Has(purseKey))
        AcceptPurse(call.player, call.Purse(purseKey));
    if (call.Has("last_refresh")) {
        if (!GameUtil::GetDateTimeFormat(call.Text("last_refresh")))
            throw Refusal::Invalid();
        call.player.user.refreshTime = call.Text("last_refresh");
    }
    // The exchange empties the list, so that refused goods are reported once.
    call.reply.Add("error_item", std::exchange(call.switches.refusedGoods, {}));
}

} // namespace

void ReadPlayer(Call& call)
{
    if (!call.Has("read"))
        return ReadWholePlayer(call);
    const std::string& read = call.Text("read");
    if (read == "time" || read == "user")
        call.reply.Add("user", call.player.user);
    else if (read == "money")
        call.reply.Add("money", call.player.money);
    else if (read == "adrand")
        call.reply.Add("adrand", call.player.adrand);
    else
        ReadList(call, read);
}

void SaveItems(Call& call)
{
    Save(call, "money");
}

void SaveMoney(Call& call)
{
    Save(call, "data");
    // Sent back after the save, so the client sees the purse as it was left by AcceptPurse.
    call.reply.Add("money", call.player.money);
}

void SaveLists(Call& call)
{
    for (const std::string_view key : FormKeys()) {
        if (!call.Has(key))
            continue;
        const std::string list = call.List(key);
        // This must come before the new list is stored: the gains are measured against the old
        // one, and would all be zero afterwards.
        if (IsOwed(call.player, key))
            SettleList(call.player, key, GainsOfItems(call.StoredList(key), list));
        call.StoreList(key, list);
    }
}

} // namespace backend
