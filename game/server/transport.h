#pragma once

#include "engine/app/event.h"
#include "engine/app/world.h"
#include "engine/routine/routine.h"
#include "game/core/rand_util.h"
#include "game/core/secret.h"
#include "game/data/wire/envelope.h"
#include "game/server/codec.h"
#include "game/server/reply.h"

namespace game {

enum class Indicator { WhenLate, AtOnce, Never };

/// Shows the player that the game is waiting for the server, for as long as it lives.
class BusyIndicator : RoutineOwner {
public:
    explicit BusyIndicator(Indicator when, std::string_view path = {});
    ~BusyIndicator();

    static Indicator AtOnceIf(bool isAsked) { return isAsked ? Indicator::AtOnce : Indicator::WhenLate; }

private:
    void Show();

    bool isInFlight;
    bool isShown = false;
};

/// One request to the game server.
struct Call {
    std::string_view path;    ///< An `Endpoint`.
    std::optional<Form> form; ///< A post without one has no body, and is not repeated when no reply comes.
    std::string tag;          ///< Tells what it is for, where requests are listed: many share a path.
    Indicator indicator = Indicator::WhenLate;
    bool isRetry = false; ///< The player knows that it has failed before, and hears only of worse.
    /// The game goes on without its reply. The player is neither made to wait nor told of a failure, unless the server
    /// has shut the game.
    bool isOptional = false;
    std::optional<std::string> record; ///< A packed record, which is the body in place of a form.
    bool isGet = false;                ///< The form is the query. Of the reply's envelope nothing is taken over.

    std::string Name() const { return tag.empty() ? std::string(path) : fmt::format("{} ({})", path, tag); }
};

/// Throws a `DataError` if a reply that is no refusal lacks what its caller needs. Nothing of it is then taken over.
template <class Record>
using ReplyCheck = void (*)(const Record&);

/// Brings calls to the game server and their replies back: it signs, sends again, takes over the envelope and tells the
/// player of errors.
class Transport {
public:
    Transport();

    /// The token is kept in memory only: every run signs in anew.
    void SetLogin(Secret token, std::string_view userIndex);
    const Secret& Token() const { return token; }
    const Cipher& Ciphers() const { return cipher; }

    /// Every reply that could be read, also one that has the request sent again. It comes as MessagePack.
    Event<const Call&, std::string_view> replied;

    template <class Record>
    Task<Reply<Record>> SendPost(Call call, ReplyCheck<Record> check = nullptr)
    {
        Record record;
        const Reply<> outcome = co_await Send(std::move(call), [&](std::string_view bytes) -> const DBData::BaseData& {
            record = FromMessagePack<Record>(bytes, "the reply");
            if (check && !IsRefusal(record))
                check(record);
            return record;
        });
        if (!outcome)
            co_return outcome.Error();
        co_return std::move(record);
    }

private:
    using Decode = std::function<const DBData::BaseData&(std::string_view messagePack)>;

    static bool IsRefusal(const DBData::BaseData& envelope);

    Task<Reply<>> Send(Call call, Decode decode);
    Task<Reply<>> Exchange(Call call, Decode decode);
    HttpRequest RequestFor(Call& call);
    /// These two give none to have the request sent again.
    std::optional<Reply<>> Judge(const Call& call, int httpStatus, const DBData::BaseData& envelope, int& failures);
    std::optional<Reply<>> JudgeUnreadable(const Call& call, int httpStatus, int& failures);

    WireSettings settings;
    Secret token;
    Cipher cipher;
    GameRandom nonces{0};
    int failureRetryCount = 0; ///< Bad replies in a row, to whichever requests that are not optional.
};

template <class Record = DBData::BaseData>
Task<Reply<Record>> SendPost(Call call, ReplyCheck<Record> check = nullptr)
{
    return Service<Transport>().SendPost<Record>(std::move(call), check);
}

/// Asks without changing anything, on either side.
template <class Record = DBData::BaseData>
Task<Reply<Record>> SendNetworkGet(std::string_view path, Form data = {})
{
    return SendPost<Record>({.path = path, .form = std::move(data), .indicator = Indicator::Never, .isGet = true});
}

/// For `SendPost`: a request that is one record.
template <class T>
Call GetRequestHelper(std::string_view path, const T& data)
{
    return {.path = path, .record = Compress(ToMessagePack(data))};
}

/// With the pass phrase of this login.
inline const Cipher& Ciphers()
{
    return Service<Transport>().Ciphers();
}

} // namespace game
