#pragma once

#include "game/core/singletons.h"
#include "game/data/wire/envelope.h"
#include "game/data/wire/purse.h"
#include "game/server/change.h"
#include "game/server/codec.h"
#include "game/server/server_errors.h"
#include "game/server/transport.h"

#include <deque>

namespace game {

/// Keeps what has changed and is not yet on the server. A screen changes the records and says so in the same step:
///
///     player.goods.gold -= price;
///     ++status.level;
///     PendingSaves::Instance()->Add({.lists = {Upload::Status}, .money = true}, Owner());
///
/// That is all it has to do. From then on:
/// - The change is never dropped. Saves go out one at a time and in order, each with all that has been added until then
///   and with the records as they are then; one that fails is sent again, also after the screen is gone.
/// - It goes out before any trade or load, and on a pause, a restart and a quit.
/// - Its lists bring their companions.
/// - The goods bar, the lists' pages and the stats are refreshed at the end of the frame, once for all that was
///   announced in it (list_rules.h).
/// - No load takes it back.
class PendingSaves : public Singletons<PendingSaves> {
public:
    /// Runs when the server has it, even if that takes several attempts and whoever asked for it is long gone.
    using FollowUp = std::function<void(const DBData::BaseData& reply)>;

    /// For a change that more may follow. It is sent once things have been still for a second, after five at the
    /// latest, when `screen` is hidden, or with any other save. Add it in the same step in which the records change, so
    /// that no save can carry the price without the thing bought.
    Saving Add(const Change& change, Ref<Object> screen = {});
    /// The same, but at once.
    Saving Send(const Change& change, FollowUp followUp = {});
    /// The same, but at the end of this step, with all else that changes in it: for what is told in the midst of that.
    Saving SendSoon(const Change& change);
    /// For saves in the background, which no screen waits for: nothing is refreshed, and a late reply shows no busy
    /// indicator.
    Saving SendQuietly(const Change& change, FollowUp followUp = {});
    /// One fact of the account. It takes the place of a waiting one of the same name, if it has a name.
    Saving SendFact(std::string name, Form form, std::string tag, FollowUp followUp = {});
    /// Sends whatever waits, as soon as the save under way has ended.
    Saving Flush();

    /// Whether it has changed here since it was last loaded or saved, announced or not: the fight tells nobody.
    bool IsUnsaved(Upload list) const;
    bool IsMoneyUnsaved() const;
    Change Unsaved() const;
    /// The list as it is now came from the server.
    void NoteLoaded(Upload list);
    Change WaitingItems() const;

    /// Runs a request that reads what the server holds: after all that waits has arrived there, and before any further
    /// save, which also waits for the caller's next step. However busy the player is, it waits only for the save under
    /// way and one more. A fact that the server refuses doesn't hold it up.
    template <class T>
    Task<Reply<T>> BetweenSaves(Task<Reply<T>> request, Change savedFirst = {})
    {
        const BusyIndicator busy(Indicator::WhenLate); // The save under way may be one that shows none.
        const Answer<Reply<T>> answer;
        ++waitingRequests;
        lane.Enqueue(TakeTurn(std::move(request), savedFirst, answer));
        co_return co_await answer;
    }

    /// The same for one by which the server changes the player's holdings. Everything is saved before it, as nothing
    /// can be afterwards if its reply is lost.
    template <class T>
    Task<Reply<T>> Trade(Task<Reply<T>> request)
    {
        if (!savedGoods)
            throw std::logic_error("a trade before the player is loaded would wipe the server's purse");
        return BetweenSaves(SealIfInDoubt(std::move(request)), {.money = true, .withAllElse = true});
    }

    /// Nothing more is sent in this run.
    void Seal(NetworkError why) { seal = std::move(why); }
    bool IsSealed() const { return seal.has_value(); }

    /// The purse as it was last loaded or saved. Until there is one, ours is not saved: it would wipe the server's.
    std::optional<DBData::Goods> savedGoods;

private:
    struct Entry {
        std::string name;
        Change change;
        Form fact; ///< Empty for the save of items, of which there is only ever one waiting.
        bool isQuiet = false;
        std::vector<FollowUp> followUps;
        std::vector<Saving> waiters;
    };

    /// One pass over all that waits when it begins.
    struct Round {
        Saving outcome;
        bool isRetry = true; ///< The player need not hear again of what has failed before.
    };

    void LateTick() override;

    Entry Announced(const Change& change, FollowUp followUp = {});
    static Entry Quiet(const Change& change, FollowUp followUp = {});
    void Queue(Entry entry);
    Saving QueueAndWatch(Entry entry);
    Saving QueueAndSend(Entry entry);
    Saving AskForRound(bool isRetry);

    Routine SendWhenStill();
    Routine SendAgainLater();
    Routine SendAskedRound();
    Task<Reply<>> SendRound();
    Task<Reply<>> SendEach(bool isRetry);
    Task<Reply<>> Post(const Entry* entry, bool isRetry);
    /// Sends all that waits. Only the items have to arrive.
    Task<Reply<>> PrepareTurn(Change savedFirst);

    template <class T>
    Routine TakeTurn(Task<Reply<T>> request, Change savedFirst, Answer<Reply<T>> answer)
    {
        if (const Reply<> saved = co_await PrepareTurn(savedFirst))
            answer(co_await Shielded(std::move(request)));
        else
            answer(saved.Error());
    }

    /// One that throws has failed, and the player is told of `failure` if that has words. Otherwise its save would be
    /// lost, or whoever waits for it would wait for ever.
    template <class T>
    static Task<Reply<T>> Shielded(Task<Reply<T>> request, NetworkError failure = {})
    {
        try {
            co_return co_await request;
        } catch (const std::exception& error) {
            LogError("request {}: {}", request.Name(), error.what());
        }
        OnErrorHandler(failure, {});
        co_return failure;
    }

    /// If the server may have acted without our knowing how, any further save could undo half of it.
    template <class T>
    Task<Reply<T>> SealIfInDoubt(Task<Reply<T>> request)
    {
        Reply<T> reply = co_await Shielded(std::move(request), UnreadableReplyError());
        if (!reply && reply.Error().EndsGame())
            Seal(reply.Error());
        co_return reply;
    }

    /// Whether the list was like that when it was last loaded or saved.
    bool IsSaved(Upload list, std::string_view packed) const;
    /// The lists that are to go with the change, each packed only once, for the form and for its digest.
    std::map<Upload, std::string> Pack(const Change& change) const;

    std::deque<Entry> queue;
    Change unshown;                  ///< What this frame has announced so far.
    std::optional<Round> askedRound; ///< Not begun yet, so everyone who asks meanwhile shares it.
    int waitingRequests = 0;
    std::map<Upload, size_t> savedDigests; ///< Of each list as it was last loaded or saved.
    std::optional<NetworkError> seal;
    std::vector<Ref<Object>> screens;
    Ticks stillAt = 0;
    int failedAttempts = 0;
    RoutineGroup lane{this, Step::RealTime};
    RoutineGroup debounce{this, Step::RealTime};
    RoutineGroup retry{this, Step::RealTime};
};

/// The fields of a save of items, with the records as they are now. A list that is not loaded is left out.
Form SaveForm(const PlayerData& player, const Change& change);

} // namespace game
