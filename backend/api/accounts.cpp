/*
 * Ties a request to a player. Signing in checks the claim, finds or creates the player's row,
 * loads it into the call and opens a session; later requests come through Authenticate, which
 * finds the player by the token's hash and sets up the cipher that the updates need to read their
 * scores. The updates and TakeNickname work on the player held in the call, so its id and record
 * must be loaded first. Nicknames have a table of their own, which TakeNickname keeps in step with
 * the record.
 */
#include "backend/api/accounts.h"

#include "backend/account_platform.h"
#include "backend/api/debts.h"
#include "backend/api/rankings.h"
#include "backend/api/saves.h"
#include "engine/app/utf8.h"
#include "engine/asset/digest.h"
#include "game/data/nickname.h"
#include "game/data/records.h"
#include "game/data/wire/player_replies.h"

#include <strings.h>

namespace backend {
namespace {

constexpr std::string_view Guest = "guest";
constexpr size_t LongestUserId = 200;
constexpr size_t LongestNation = 8;
// A few superseded sessions are kept so that an older device is told that somebody signed in
// elsewhere. Once its row is gone, it hears that the login has expired.
constexpr int RememberedSessions = 16;

struct Session {
    int64_t player = 0;
    bool isNewest = false;
    bool hasReadPlayer = false;
    FIELDS(player, Keyed(isNewest, "is_newest"), Keyed(hasReadPlayer, "has_read_player"))
};

std::optional<Session> FindSession(Database& database, std::string_view token)
{
    // A session is the newest if no other of the same player has a higher id. A later sign-in thus
    // supersedes the earlier ones without touching their rows.
    return database.Row<Session>(
        "SELECT player, has_read_player, id = (SELECT max(id) FROM sessions WHERE player = own.player) AS is_newest "
        "FROM sessions AS own WHERE token_hash = ?",
        {Sha256Hex(token)});
}

/// A guest has only its id to show; a member needs the word of the account platform.
void ExpectVouchedFor(const Call& call, std::string_view provider)
{
    // For a guest the second half is not evaluated, so a request without "accesstoken" passes. A
    // member who lacks that field is refused by Text before any token is looked up.
    if (provider != Guest &&
        !IsAccessTokenGood(call.database, provider, {call.Text("userid"), call.Text("accesstoken")}, call.now))
        throw Refusal{"777", "계정을 확인할 수 없습니다. 다시 로그인해 주세요."};
}

Player StoredPlayer(Database& database, int64_t id)
{
    // The call to value() throws if no row has this id, so callers need an id that is known to
    // exist.
    return FromMessagePack<Player>(database.Row<std::string>("SELECT record FROM players WHERE id = ?", {id}).value(),
                                   "a stored player");
}

void LoadPlayer(Call& call, int64_t id)
{
    call.playerId = id;
    call.player = StoredPlayer(call.database, id);
}

int64_t FindOrRegister(const Call& call, std::string_view provider, const std::string& userHash)
{
    if (const auto id = call.database.Row<int64_t>("SELECT id FROM players WHERE provider = ? AND user_hash = ?",
                                                   {provider, userHash}))
        return *id;
    // Reached when nobody has this pair of provider and hash. The nation is thus read at
    // registration alone, and a later sign-in with another one leaves the record as it is.
    Player player = NewPlayer(call.data, call.now);
    if (call.Has("nation"))
        player.nation = utf8::Cut16(call.Text("nation"), LongestNation);
    // NULL lets the database choose the id, which the same statement hands back.
    return *call.database.Row<int64_t>("INSERT INTO players VALUES (NULL, ?, ?, ?) RETURNING id",
                                       {provider, userHash, Blob{ToMessagePack(player)}});
}

// Turns the signed-in account into the saved player but keeps its own id, which must already be in
// the call. The record is copied first, because TakeNickname then writes the nickname that was
// really granted into it.
void Become(Call& call, const SavedPlayer& saved)
{
    call.player = saved.player;
    // If somebody else holds the name, the player arrives without one. An empty name is never
    // inserted into the table, so it meets no rival there.
    if (!TakeNickname(call, saved.player.user.nick))
        TakeNickname(call, "");
    // StoreList replaces just the keys it is given. Without this, lists that the saved player
    // lacks would survive from the account's earlier life.
    call.database.Run("DELETE FROM lists WHERE player = ?", {call.playerId});
    for (const auto& [key, bytes] : saved.lists)
        call.StoreList(key, bytes);
}

std::string OpenSession(const Call& call)
{
    const std::string token = NewToken();
    call.database.Run("INSERT INTO sessions (token_hash, player) VALUES (?, ?)", {Sha256Hex(token), call.playerId});
    // The new row is already in and counts among the 16 kept: with 16 before, there are now 17,
    // and the one with the lowest id goes.
    call.database.Run("DELETE FROM sessions WHERE player = ?1 AND id NOT IN "
                      "(SELECT id FROM sessions WHERE player = ?1 ORDER BY id DESC LIMIT ?2)",
                      {call.playerId, RememberedSessions});
    return token;
}

/// The client writes a score of 0 as an empty text.
template <class T>
T ScoreIn(const Call& call, std::string_view key)
{
    const std::string text = call.Deciphered(key);
    return text.empty() ? 0 : Call::NotNegative<T>(text);
}

void UpdateStage(Call& call)
{
    DBData::Account& user = call.player.user;
    user.stage = call.Count("stage");
    // The current stage may fall, the best one may not: with 120 stored, an upload of 90 leaves
    // 120. The score is posted afterwards, when the record holds both new values.
    user.maxStage = std::max(user.maxStage, ScoreIn<int>(call, "maxstage"));
    PostStageScore(call);
}

void UpdateNickname(Call& call)
{
    // The form of the name is judged before its availability, so a faulty one never reaches the
    // table. Both refusals let the client play on.
    const std::string& nick = call.Text("nickname");
    if (const auto fault = game::NicknameFault(nick))
        throw Refusal::Ordinary(std::string(*fault));
    if (!TakeNickname(call, nick))
        throw Refusal::Ordinary("이미 사용 중인 닉네임입니다.");
}

void UpdateRaidScore(Call& call)
{
    const double score = ScoreIn<double>(call, "maxraid");
    // The record keeps the best score, but the ranking is handed the score of this request, even
    // if it is lower.
    call.player.user.maxRaid = std::max(call.player.user.maxRaid, score);
    PostRaidScore(call, score);
}

void UpdateDefenseScore(Call& call)
{
    DBData::Account& user = call.player.user;
    // The best score is stored as text, and one that cannot be read counts as 0. With "50" stored
    // and 70 uploaded the result is "70"; with 30 uploaded it stays "50". The date is renewed in
    // either case.
    const int best = std::max(ScoreIn<int>(call, "maxdefense"), ParseNumber<int>(user.maxDefense).value_or(0));
    user.maxDefense = std::to_string(best);
    user.defenseDate = call.NowText();
    PostDefenseScore(call, best);
    call.reply.Add("max", user.maxDefense);
}

struct Update {
    std::string_view type;
    void (*apply)(Call&);
};

// Maps the "type" field to its handler. The lambdas capture nothing, which lets them convert to
// the plain function pointers that Update holds.
constexpr Update Updates[] = {
    {"stage_update", UpdateStage},
    {"nick_update", UpdateNickname},
    {"jobpage_update", [](Call& call) { call.player.user.jobPage = std::to_string(call.Count("jobpage")); }},
    {"maxraid_update", UpdateRaidScore},
    {"defense_update", UpdateDefenseScore},
    {"startgame_update", [](Call& call) { call.player.startGame = "Y"; }},
    {"pet_open_update", [](Call& call) { call.player.user.petOpen = "Y"; }},
    {"money_update", SaveMoney},
};

} // namespace

// The results are thrown away, as what matters is whether reading them fails. The try block spans
// the whole function, so a DataError from any of the three steps becomes a DatabaseError that
// names the player and marks the storage as damaged.
void ExamineRecords(Database& database, int64_t playerId)
try {
    const SavedPlayer saved = TakeOut(database, playerId);
    GameData::Account::From(saved.player.user);
    ExpectReadable(saved.lists);
} catch (const DataError& error) {
    throw DatabaseError(fmt::format("player {} is unreadable: {}", playerId, error.what()), StorageTrouble::Damaged);
}

void LogIn(Call& call)
{
    const std::string& provider = call.Text("type");
    const std::string& userId = call.Text("userid");
    // The length is counted in bytes and checked before the id is hashed or looked up.
    if (userId.empty() || userId.size() > LongestUserId)
        throw Refusal::Invalid();
    ExpectVouchedFor(call, provider);

    const int64_t id = FindOrRegister(call, provider, Sha256Hex(userId));
    // Comes before anything is changed in the record or a session is opened, so unreadable data
    // ends the sign-in here.
    ExamineRecords(call.database, id);
    LoadPlayer(call, id);
    // The exchange empties the shared slot at once, so that the next account to sign in does not
    // become the same player too.
    if (const auto saved = std::exchange(call.arrival, std::nullopt))
        Become(call, *saved);
    // Must follow Become, which replaces the whole record. Debts that a saved player brings along
    // are then mailed as well.
    MailDebts(call.player, call.now);
    call.Say(DBData::Login{.token = OpenSession(call),
                           .userIdx = std::to_string(call.playerId),
                           .nick = call.player.user.nick,
                           .startGame = call.player.startGame,
                           .geoIp = call.player.nation});
}

// An unknown token and a superseded one get different codes, so the client can tell an expired
// login from a sign-in elsewhere. The cipher comes last because it is made from the token and the
// player id, which LoadPlayer sets.
void Authenticate(Call& call)
{
    const std::string_view token = call.request.Header("Authorization");
    const auto session = FindSession(call.database, token);
    if (!session)
        throw Refusal{"777", "로그인이 만료되었습니다. 게임을 다시 시작합니다."};
    if (!session->isNewest)
        throw Refusal{"409", "다른 기기에서 로그인했습니다."};

    LoadPlayer(call, session->player);
    call.hasReadPlayer = session->hasReadPlayer;
    call.cipher.emplace(call.data.Wire(), token, std::to_string(call.playerId));
}

std::optional<Caller> FindCaller(Database& database, std::string_view token)
{
    const auto session = FindSession(database, token);
    // Unlike Authenticate, this gives no reason: an unknown token and a superseded one both yield
    // nothing. A player without a nickname is still a caller, with an empty name.
    if (!session || !session->isNewest)
        return std::nullopt;
    const auto nick = database.Row<std::string>("SELECT nick FROM nicknames WHERE player = ?", {session->player});
    return Caller{session->player, nick.value_or("")};
}

bool IsBarredFromChat(Database& database, int64_t playerId)
{
    return GameUtil::IsTrue(StoredPlayer(database, playerId).user.chatBlock);
}

void UpdateAccount(Call& call)
{
    const Update* update = std::ranges::find(Updates, call.Text("type"), &Update::type);
    if (update == std::end(Updates))
        throw Refusal::Invalid();
    update->apply(call);
}

void DeleteAccount(Call& call)
{
    // The user id must belong to the player of this session. The provider is taken from the stored
    // row and not from the request, so a member cannot pass as a guest and skip the check of the
    // token.
    const auto provider = call.database.Row<std::string>("SELECT provider FROM players WHERE id = ? AND user_hash = ?",
                                                         {call.playerId, Sha256Hex(call.Text("userid"))});
    if (!provider)
        throw Refusal::Invalid();
    ExpectVouchedFor(call, *provider);
    call.database.Run("DELETE FROM players WHERE id = ?", {call.playerId});
}

bool TakeNickname(Call& call, const std::string& nick)
{
    // Names in the ranking data are reserved whatever their case: "Ace" there also blocks "ACE".
    // The player's own row is left out of the second check, so keeping one's name succeeds.
    const auto isSame = [&](const Ranker& ranker) { return strcasecmp(ranker.nick.c_str(), nick.c_str()) == 0; };
    if (std::ranges::any_of(call.data.Rankings().rankers, isSame) ||
        call.database.Row<int>("SELECT 1 FROM nicknames WHERE nick = ? AND player != ?", {nick, call.playerId}))
        return false;
    // The old row goes first, so a player has one nickname at most, and none after choosing an
    // empty one.
    call.database.Run("DELETE FROM nicknames WHERE player = ?", {call.playerId});
    if (!nick.empty())
        call.database.Run("INSERT INTO nicknames VALUES (?, ?)", {call.playerId, nick});
    call.player.user.nick = nick;
    return true;
}

} // namespace backend
