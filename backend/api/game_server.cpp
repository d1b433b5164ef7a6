#include "backend/api/game_server.h"

#include "backend/api/accounts.h"
#include "backend/api/boards.h"
#include "backend/api/draws.h"
#include "backend/api/envelope.h"
#include "backend/api/mail.h"
#include "backend/api/rankings.h"
#include "backend/api/saves.h"
#include "backend/api/shop.h"
#include "backend/schema.h"
#include "engine/asset/digest.h"
#include "game/server/storage_trouble.h"

#include <random>

namespace backend {
namespace {

constexpr std::string_view ApiPath = "/game/api/";
constexpr int RememberedAnswers = 64;
constexpr size_t RequestKeyDigits = 32;

enum class Kind {
    Envelope, ///< The envelope is all there is to it; anyone may ask, at any time, also with GET.
    Login,
    Ask,
    Save, ///< The time that the player has been away counts from the last of these.
};

struct Route {
    std::string_view name;
    Kind kind;
    void (*handle)(Call&) = nullptr;
    std::string_view sameIf; ///< The field by which an unsigned request is known when it comes again.
};

constexpr Route Routes[] = {
    {"game_info.php", Kind::Envelope},
    {"time_info.php", Kind::Envelope},
    {"login.php", Kind::Login, LogIn},
    {"user_leave_proc.php", Kind::Ask, DeleteAccount},
    {"user_proc.php", Kind::Save, UpdateAccount},
    {"user_info.php", Kind::Ask, ReadPlayer},
    {"item_proc_v2.php", Kind::Save, SaveItems},
    {"user_diamond_info.php", Kind::Ask, CountDiamonds},
    {"shop_list_ios_v2.php", Kind::Ask, [](Call& call) { ListProducts(call, {"game", "money", "mileage"}); }},
    {"shop_list_ios_event.php", Kind::Ask, [](Call& call) { ListProducts(call, {"etc"}); }},
    {"shop_list_ios_honor.php", Kind::Ask, [](Call& call) { ListProducts(call, {"honor"}); }},
    {"shop_list_ios_v3.php", Kind::Ask, [](Call& call) { ListProducts(call, {"package"}); }},
    {"pay_proc.php", Kind::Save, Buy},
    {"draw_proc.php", Kind::Save, DrawEquipment},
    {"draw_proc_orora.php", Kind::Save, DrawOrora},
    {"roulette_proc.php", Kind::Save, PullSlotMachine},
    {"raiditem_proc.php", Kind::Ask, DrawRaidItems, "raidid"},
    {"coupon_proc.php", Kind::Ask, RedeemCoupon},
    {"post_list.php", Kind::Ask, ListMail},
    {"notice_list.php", Kind::Ask, ListNotices},
    {"chatting_list.php", Kind::Ask, ListChatChannels},
    {"chatting_proc.php", Kind::Ask, NameRaidChannel},
    {"rank.php", Kind::Ask, ListRankings},
    {"rank_tier.php", Kind::Ask, ListTiers},
};

const Route* RouteOf(const Request& request)
{
    if (!request.Path().starts_with(ApiPath))
        return nullptr;
    const Route* route = std::ranges::find(Routes, request.Path().substr(ApiPath.size()), &Route::name);
    if (route == std::end(Routes))
        return nullptr;
    return request.method == "POST" || (request.method == "GET" && route->kind == Kind::Envelope) ? route : nullptr;
}

/// A client that has heard nothing sends its request again. It then gets the first answer, and nothing happens twice.
/// `login` is the token, if that belongs to the request: a raid's reward may be asked for again after a restart.
void HandleOnce(Call& call, const Route& route, std::string_view sameIf, std::string_view login)
{
    const std::string key =
        Sha256Hex(fmt::format("{}{}{}", route.name, login, call.Text(sameIf))).substr(0, RequestKeyDigits);
    if (const auto members = call.database.Row<std::string>(
            "SELECT members FROM answers WHERE player = ? AND request = ?", {call.playerId, key})) {
        call.reply.AddPackedMembers(*members);
        return;
    }
    route.handle(call);
    const int64_t number =
        1 + *call.database.Row<int64_t>("SELECT max(number) FROM answers WHERE player = ?", {call.playerId});
    call.database.Run("INSERT INTO answers VALUES (?, ?, ?, ?)",
                      {call.playerId, number, key, Blob{call.reply.Bytes()}});
    // By its whole key: for a range, SQLite would first note the keys in a table made for that, in each save anew.
    call.database.Run("DELETE FROM answers WHERE player = ? AND number = ?",
                      {call.playerId, number - RememberedAnswers});
}

void Handle(Call& call, const Route& route)
{
    std::optional<Pairs> form = call.request.PostedForm();
    const bool needsSignature = IsSignedPath(call.request.Path());
    if (!form || (needsSignature && !call.cipher->IsSigned(*form)))
        throw Refusal::Invalid();
    call.form = std::move(*form);

    call.player.CatchUp(call.now);
    PayRankingRewards(call);
    PostStageScore(call);
    if (needsSignature)
        HandleOnce(call, route, "base128", call.request.Header("Authorization"));
    else if (!route.sameIf.empty())
        HandleOnce(call, route, route.sameIf, "");
    else
        route.handle(call);
    // Before that the client can't know yet how long the player was away: he may just be naming his hero.
    if (route.kind == Kind::Save && call.hasReadPlayer)
        call.player.lastUpdate = call.NowText();
    call.database.Run("UPDATE players SET record = ?2 WHERE id = ?1 AND record != ?2",
                      {call.playerId, Blob{ToMessagePack(call.player)}});
}

/// With the journals, which hold its latest records. What was set aside before may be another account, and stays.
void SetAside(const std::filesystem::path& file)
{
    std::string name = file.string() + ".broken";
    for (int number = 2; std::filesystem::exists(name); ++number)
        name = fmt::format("{}.broken{}", file.string(), number);
    std::filesystem::rename(file, name);
    for (const char* journal : {"-wal", "-shm"}) {
        std::error_code hadNone;
        std::filesystem::rename(file.string() + journal, name + journal, hadNone);
    }
}

/// The file can be sound around records that no longer are. It is of use while anybody's can be read.
void ExamineEverybody(Database& database)
{
    const auto isReadable = [&](int64_t player) {
        try {
            ExamineRecords(database, player);
            return true;
        } catch (const DatabaseError& error) {
            if (error.trouble != StorageTrouble::Damaged)
                throw;
            LogWarning("{}", error.what());
            return false;
        }
    };
    const auto players = database.Rows<int64_t>("SELECT id FROM players");
    if (!players.empty() && std::ranges::none_of(players, isReadable))
        throw DatabaseError("nobody's records are readable", StorageTrouble::Damaged);
}

std::optional<StorageTrouble> TroubleWith(auto&& work)
try {
    work();
    return std::nullopt;
} catch (const DatabaseError& error) {
    LogWarning("the services' database: {}", error.what());
    return error.trouble;
} catch (const std::filesystem::filesystem_error& error) {
    LogWarning("{}", error.what());
    return StorageTrouble::Unwritable;
}

Response Packed(const MessagePackMap& reply)
{
    return {200, "application/octet-stream", Compress(reply.Bytes())};
}

} // namespace

GameServer::GameServer(const ServiceOptions& options, Switches& switches)
    : data(options.packs, options.replacedFiles),
      random(std::random_device()(), std::random_device()()),
      databaseFile(options.dataFolder / "services.sqlite"),
      switches(switches)
{}

bool GameServer::Serves(const Request& request)
{
    return RouteOf(request) != nullptr;
}

Response GameServer::Answer(const Request& request, ServerTime now, const Fault* refusal)
{
    const Route& route = *RouteOf(request);
    Envelope envelope(switches, now, request.origin);
    try {
        const auto refuseIfTold = [&] {
            if (refusal)
                throw Refusal{refusal->code, refusal->message};
        };
        if (route.kind == Kind::Envelope) {
            refuseIfTold();
            return Packed(envelope.Around({}));
        }
        if (switches.maintenance)
            throw Refusal{"503", "서버 점검 중입니다."};

        Call call{request, now, Storage(), data, switches, random, arrival};
        call.database.Transact([&] {
            if (route.kind != Kind::Login) {
                Authenticate(call);
                envelope.Describe(call.player, call.hasReadPlayer);
            }
            refuseIfTold();
            Handle(call, route);
        });
        envelope.Describe(call.player, call.hasReadPlayer);
        return Packed(envelope.Around(std::move(call.reply)));
    } catch (const Refusal& reason) {
        envelope.Refuse(reason);
    } catch (const DatabaseError& error) {
        if (!error.trouble)
            throw;
        LogWarning("{}", error.what());
        envelope.Refuse({std::string(NotStoredCode), std::string(WordsFor(*error.trouble))});
    }
    return Packed(envelope.Around({}));
}

Database& GameServer::Storage()
{
    return database ? *database : database.emplace(databaseFile, Schema);
}

std::optional<StorageTrouble> GameServer::OpenStorage(bool setsAside)
{
    return TroubleWith([&] {
        database.reset();
        if (setsAside)
            SetAside(databaseFile);
        ExamineEverybody(Storage());
        Storage().Examine();
    });
}

std::optional<StorageTrouble> GameServer::ExamineStorage()
{
    return TroubleWith([&] { Storage().Examine(); });
}

} // namespace backend
