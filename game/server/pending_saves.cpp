/*
 * Collects changes as entries in a queue and posts them in rounds. Callers queue an entry and ask
 * for a round, at once or after a delay, and a round that has not begun is shared by all who ask.
 * The lane runs rounds and the requests of BetweenSaves in turn. A failed entry stays queued for a
 * later round, while a good reply updates the digests and savedGoods, which tell what is still
 * unsaved.
 */
#include "game/server/pending_saves.h"

#include "game/data/data_manager.h"
#include "game/data/record_kinds.h"
#include "game/data/wire/player_replies.h"
#include "game/server/endpoints.h"
#include "game/server/goods_recovery.h"
#include "game/server/list_rules.h"
#include "game/server/transport.h"

namespace game {
namespace {

constexpr double DebounceSeconds = 1;
constexpr double LongestDebounceSeconds = 5;
constexpr double FirstRetrySeconds = 2;
constexpr double LongestRetrySeconds = 60;

constexpr std::string_view ItemSaveName = "items";

size_t DigestOf(std::string_view packed)
{
    return std::hash<std::string_view>()(packed);
}

std::map<Upload, std::string> PackLists(const PlayerData& player, const std::set<Upload>& lists)
{
    std::map<Upload, std::string> packed;
    for (const Upload list : lists)
        if (std::optional<std::string> records = PackUpload(player, list))
            packed.emplace(list, std::move(*records));
    return packed;
}

Form SaveForm(const PlayerData& player, const Change& change, const std::map<Upload, std::string>& packed)
{
    Form form;
    if (change.money)
        form.push_back({"money", Ciphers().EncryptGoods(player.goods)});
    for (const auto& [list, records] : packed)
        form.push_back({std::string(FormKey(list)), Ciphers().EncryptPacked(records)});
    for (const FormValue& text :
         Form{{"item_msg", change.log}, {"payidx", change.payIdx}, {"last_refresh", change.lastRefresh}})
        if (!text.value->empty())
            form.push_back(text);
    return form;
}

} // namespace

Form SaveForm(const PlayerData& player, const Change& change)
{
    return SaveForm(player, change, PackLists(player, change.lists));
}

Saving PendingSaves::Add(const Change& change, Ref<Object> screen)
{
    const Saving saving = QueueAndWatch(Announced(change));
    // Each Add moves this on, and the routine already running looks at the new value: changes at 0
    // s and 0.8 s go out at 1.8 s, not at 1 s.
    stillAt = Time().real + ToTicks(DebounceSeconds);
    // A null screen must not get in, since SendWhenStill takes it for a hidden one and would not
    // wait.
    if (screen && std::ranges::count(screens, screen) == 0)
        screens.push_back(screen);
    debounce.StartUnlessRunning(SendWhenStill());
    return saving;
}

Saving PendingSaves::Send(const Change& change, FollowUp followUp)
{
    return QueueAndSend(Announced(change, std::move(followUp)));
}

Saving PendingSaves::SendSoon(const Change& change)
{
    CallLater("send soon", 0, [this] { AskForRound(true); }, Step::RealTime);
    return QueueAndWatch(Announced(change));
}

Saving PendingSaves::SendQuietly(const Change& change, FollowUp followUp)
{
    return QueueAndSend(Quiet(change, std::move(followUp)));
}

Saving PendingSaves::SendFact(std::string name, Form form, std::string tag, FollowUp followUp)
{
    return QueueAndSend(
        {.name = std::move(name), .change = {.tag = std::move(tag)}, .fact = std::move(form), .followUps = {followUp}});
}

Saving PendingSaves::Flush()
{
    return AskForRound(false);
}

bool PendingSaves::IsUnsaved(Upload list) const
{
    const std::optional<std::string> packed = PackUpload(*DataManager::Instance(), list);
    return packed && (WaitingItems().lists.contains(list) || !IsSaved(list, *packed));
}

bool PendingSaves::IsMoneyUnsaved() const
{
    return savedGoods && (WaitingItems().money || !SameFields(*savedGoods, DataManager::Instance()->goods));
}

Change PendingSaves::Unsaved() const
{
    Change unsaved{.money = IsMoneyUnsaved()};
    std::ranges::copy_if(LoadedLists(), std::inserter(unsaved.lists, unsaved.lists.end()),
                         [this](Upload list) { return IsUnsaved(list); });
    return unsaved;
}

void PendingSaves::NoteLoaded(Upload list)
{
    savedDigests[list] = DigestOf(PackUpload(*DataManager::Instance(), list).value_or(""));
}

bool PendingSaves::IsSaved(Upload list, std::string_view packed) const
{
    const auto saved = savedDigests.find(list);
    return saved != savedDigests.end() && saved->second == DigestOf(packed);
}

std::map<Upload, std::string> PendingSaves::Pack(const Change& change) const
{
    std::set<Upload> lists = change.lists;
    if (change.withAllElse)
        std::ranges::copy(LoadedLists(), std::inserter(lists, lists.end()));
    std::map<Upload, std::string> packed = PackLists(*DataManager::Instance(), lists);
    // Lists named by the change go even if they equal their digest; those that only withAllElse
    // brought in stay if they differ. With Status named, and Status and Book both unchanged,
    // Status is sent and Book is not.
    std::erase_if(packed, [&](const auto& each) {
        return !change.lists.contains(each.first) && IsSaved(each.first, each.second);
    });
    return packed;
}

Change PendingSaves::WaitingItems() const
{
    const auto items = std::ranges::find(queue, ItemSaveName, &Entry::name);
    return items == queue.end() ? Change() : items->change;
}

void PendingSaves::LateTick()
{
    if (!unshown.IsEmpty())
        RefreshHoldings(std::exchange(unshown, {}));
}

PendingSaves::Entry PendingSaves::Quiet(const Change& change, FollowUp followUp)
{
    return {.name = std::string(ItemSaveName),
            .change = WithCompanions(change),
            .isQuiet = true,
            .followUps = {std::move(followUp)}};
}

PendingSaves::Entry PendingSaves::Announced(const Change& change, FollowUp followUp)
{
    unshown.Merge(change);
    Entry entry = Quiet(change, std::move(followUp));
    entry.isQuiet = false;
    return entry;
}

void PendingSaves::Queue(Entry entry)
{
    std::erase(entry.followUps, nullptr);
    const auto older = std::ranges::find(queue, entry.name, &Entry::name);
    if (entry.name.empty() || older == queue.end())
        return queue.push_back(std::move(entry));

    // The merged entry keeps the older one's place in the queue. A newer fact replaces the older
    // form, but the follow-ups and waiters of both are kept and get the same reply.
    older->change.Merge(entry.change);
    older->isQuiet &= entry.isQuiet;
    older->fact = std::move(entry.fact);
    std::ranges::move(entry.followUps, std::back_inserter(older->followUps));
    std::ranges::move(entry.waiters, std::back_inserter(older->waiters));
}

Saving PendingSaves::QueueAndWatch(Entry entry)
{
    const Saving saving = entry.waiters.emplace_back();
    Queue(std::move(entry));
    return saving;
}

Saving PendingSaves::QueueAndSend(Entry entry)
{
    const Saving saving = QueueAndWatch(std::move(entry));
    AskForRound(true);
    return saving;
}

Saving PendingSaves::AskForRound(bool isRetry)
{
    const bool isFirst = !askedRound;
    if (isFirst)
        askedRound = Round{};
    askedRound->isRetry &= isRetry;
    const Saving outcome = askedRound->outcome;
    if (isFirst)
        lane.Enqueue(SendAskedRound());
    return outcome;
}

Routine PendingSaves::SendWhenStill()
{
    const auto isHidden = [](const Ref<Object>& screen) { return !screen || !screen->IsActive(); };
    const Ticks latest = Time().real + ToTicks(LongestDebounceSeconds);
    // Never in the step that made the change, which may not be complete yet.
    co_await RealSeconds(0);
    co_await Until([&] { return Time().real >= std::min(stillAt, latest) || std::ranges::any_of(screens, isHidden); });
    screens.clear();
    AskForRound(true);
}

Routine PendingSaves::SendAgainLater()
{
    // The wait doubles with each attempt, 2, 4, 8, 16 and 32 s, and then stays at 60 s, as 64 is
    // over the limit. A round that succeeds starts it over at 2 s.
    co_await RealSeconds(std::min(std::ldexp(FirstRetrySeconds, failedAttempts++), LongestRetrySeconds));
    AskForRound(true);
}

Routine PendingSaves::SendAskedRound()
{
    // A request that waits behind this begins with a round of its own, which will do for both.
    if (askedRound && waitingRequests == 0)
        co_await SendRound();
}

Task<Reply<>> PendingSaves::PrepareTurn(Change savedFirst)
{
    // From here on this request no longer promises a coming round, so whoever asks after its round
    // has begun gets one of their own.
    --waitingRequests;
    Saving items;
    // Even an empty change joins the waiting items, to learn their result apart from that of the
    // facts. With no items the answer is given at once, or the co_await below would never end.
    if (!savedFirst.IsEmpty() || !WaitingItems().IsEmpty())
        items = QueueAndWatch(Quiet(savedFirst));
    else
        items({});

    const Reply<> all = co_await SendRound();
    const bool isOnlyAFactRefused = !all && !seal && !all.Error().EndsGame();
    co_return isOnlyAFactRefused ? co_await items : all;
}

Task<Reply<>> PendingSaves::SendRound()
{
    // Taken out before anything is sent, so those who ask from now on get a new round. A request's
    // turn may find none asked for, and then uses a fresh one.
    const Round round = std::exchange(askedRound, {}).value_or(Round{});
    Reply<> outcome = co_await SendEach(round.isRetry);
    // With an empty queue SendEach reports success, so the seal has to be looked at here too.
    if (seal)
        outcome = *seal;

    if (outcome) {
        failedAttempts = 0;
        retry.Stop();
    } else if (!seal) {
        retry.StartUnlessRunning(SendAgainLater());
    }
    round.outcome(outcome);
    co_return outcome;
}

Task<Reply<>> PendingSaves::SendEach(bool isRetry)
{
    Reply<> outcome;
    std::deque<Entry> failed;
    // The count is fixed at the start: if 3 wait and one of another name is added during the
    // second post, 3 are sent and the fourth stays for the next round.
    for (size_t left = queue.size(); left > 0; --left) {
        Entry entry = std::move(queue.front());
        queue.pop_front();

        // One save that is refused does not hold up the others; a server that is gone need not be asked again.
        Reply<> sent = seal ? *seal : outcome;
        // Waiters are taken off after an attempt, so an entry that has some holds a request not
        // tried before. It isn't sent as a retry, even in a retry round.
        if (sent || (!seal && !sent.Error().EndsGame()))
            sent = co_await Shielded(Post(&entry, isRetry && entry.waiters.empty()));

        const std::vector<Saving> waiters = std::exchange(entry.waiters, {});
        if (!sent) {
            // A later success doesn't clear this, so one failure makes the whole round fail and
            // leads to a retry.
            outcome = sent;
            failed.push_back(std::move(entry));
        }
        for (const Saving& waiter : waiters)
            waiter(sent);
    }
    // Failed entries go first and newer ones are merged into them, so the order is kept and a
    // newer fact wins over a failed one.
    for (Entry& newer : std::exchange(queue, std::move(failed)))
        Queue(std::move(newer));
    co_return outcome;
}

Task<Reply<>> PendingSaves::Post(const Entry* entry, bool isRetry)
{
    const PlayerData& player = *DataManager::Instance();
    // Copied before the wait, as the player may spend meanwhile: with 500 gold sent and 450 left
    // when the reply comes, savedGoods must be 500 for the difference to count as unsaved.
    const DBData::Goods goods = player.goods;
    Change change = entry->change;
    change.money = savedGoods && (change.money || (change.withAllElse && !SameFields(*savedGoods, goods)));
    const std::map<Upload, std::string> packed = Pack(change);

    const bool isFact = !entry->fact.empty();
    const Reply<DBData::PostInfo> reply = co_await SendPost<DBData::PostInfo>({
        .path = isFact ? Endpoint::UserProc : Endpoint::ItemProc,
        .form = isFact ? entry->fact : SaveForm(player, change, packed),
        .tag = change.tag,
        .indicator = isRetry || entry->isQuiet ? Indicator::Never : Indicator::WhenLate,
        .isRetry = isRetry,
    });
    if (!reply)
        co_return reply.Error();

    if (change.money)
        savedGoods = goods;
    for (const auto& [list, records] : packed)
        savedDigests[list] = DigestOf(records);
    RecoveryGoodsItem(reply->errorItem);
    // An exception that reached Shielded would mark a save that has arrived as failed, and it
    // would be sent again.
    for (const FollowUp& followUp : entry->followUps)
        LogFailureOf([&] { followUp(*reply); }, [] { return "what follows a save"; });
    co_return {};
}

} // namespace game
