#include "game/server/pending_saves.h"

#include "game/data/data_manager.h"
#include "game/server/goods_recovery.h"
#include "game/server/transport.h"

namespace game {
namespace {

constexpr double DebounceSeconds = 1;
constexpr double FirstRetrySeconds = 2;
constexpr double LongestRetrySeconds = 60;
/// What is added while a save is on its way is sent after it, but a busy player must not hold up a trade for ever.
constexpr int MostRounds = 3;

constexpr std::string_view ItemSaveName = "items";

} // namespace

void Change::Merge(const Change& newer)
{
    lists.insert(newer.lists.begin(), newer.lists.end());
    money |= newer.money;
    if (log.empty())
        log = newer.log;
    // No two purchases meet here: each begins by sending all that waits.
    if (!newer.payIdx.empty())
        payIdx = newer.payIdx;
    if (!newer.lastRefresh.empty())
        lastRefresh = newer.lastRefresh;
}

Form SaveForm(const PlayerData& player, const Change& change)
{
    Form form;
    if (change.money)
        form.push_back({"money", Ciphers().EncryptGoods(player.goods)});
    for (const Upload list : change.lists)
        if (const std::optional<std::string> packed = PackUpload(player, list))
            form.push_back({std::string(FormKey(list)), Ciphers().EncryptPacked(*packed)});
    for (const FormValue& text :
         Form{{"item_msg", change.log}, {"payidx", change.payIdx}, {"last_refresh", change.lastRefresh}})
        if (!text.value->empty())
            form.push_back(text);
    return form;
}

Saving PendingSaves::Add(const Change& change, Ref<Object> screen)
{
    const Saving saving = QueueAndWatch(ItemSave(change));
    stillAt = Time().real + ToTicks(DebounceSeconds);
    if (screen && std::ranges::count(screens, screen) == 0)
        screens.push_back(screen);
    debounce.StartUnlessRunning(SendWhenStill());
    return saving;
}

Saving PendingSaves::Send(const Change& change, FollowUp followUp)
{
    const Saving saving = QueueAndWatch(ItemSave(change, std::move(followUp)));
    Flush();
    return saving;
}

Saving PendingSaves::SendFact(std::string name, Form form, FollowUp followUp)
{
    const Saving saving = QueueAndWatch({.name = std::move(name), .fact = std::move(form), .followUps = {followUp}});
    Flush();
    return saving;
}

Saving PendingSaves::Flush()
{
    const Saving outcome;
    lane.Enqueue(SendAllAndTell(outcome, false));
    return outcome;
}

bool PendingSaves::IsWaiting(Upload list) const
{
    return WaitingItems().lists.contains(list);
}

bool PendingSaves::IsWaiting(std::string_view factName) const
{
    return Waiting(factName) != nullptr;
}

Change PendingSaves::WaitingItems() const
{
    const Entry* items = Waiting(ItemSaveName);
    return items ? items->change : Change();
}

PendingSaves::Entry PendingSaves::ItemSave(const Change& change, FollowUp followUp)
{
    return {.name = std::string(ItemSaveName), .change = change, .followUps = {std::move(followUp)}};
}

const PendingSaves::Entry* PendingSaves::Waiting(std::string_view name) const
{
    const auto found = std::ranges::find(queue, name, &Entry::name);
    return found == queue.end() ? nullptr : &*found;
}

void PendingSaves::Queue(Entry entry)
{
    std::erase(entry.followUps, nullptr);
    const auto older = std::ranges::find(queue, entry.name, &Entry::name);
    if (entry.name.empty() || older == queue.end())
        return queue.push_back(std::move(entry));

    older->change.Merge(entry.change);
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

Routine PendingSaves::SendWhenStill()
{
    const auto isHidden = [](const Ref<Object>& screen) { return !screen || !screen->IsActive(); };
    // Never in the step that made the change, which may not be complete yet.
    co_await RealSeconds(0);
    co_await Until([&] { return Time().real >= stillAt || std::ranges::any_of(screens, isHidden); });
    screens.clear();
    Flush();
}

Routine PendingSaves::SendAgainLater()
{
    co_await RealSeconds(std::min(std::ldexp(FirstRetrySeconds, failedAttempts++), LongestRetrySeconds));
    lane.Enqueue(SendAllAndTell({}, true));
}

Routine PendingSaves::SendAllAndTell(Saving outcome, bool isRetry)
{
    outcome(co_await SendAll(isRetry));
}

Task<Reply<>> PendingSaves::SendAll(bool isRetry)
{
    Reply<> outcome = seal ? Reply<>(*seal) : Reply<>();
    for (int round = 0; round < MostRounds && !queue.empty() && (outcome || round == 0); ++round)
        outcome = co_await SendEach(isRetry);

    if (outcome) {
        failedAttempts = 0;
        retry.Stop();
    } else if (!seal) {
        retry.StartUnlessRunning(SendAgainLater());
    }
    co_return outcome;
}

Task<Reply<>> PendingSaves::SendEach(bool isRetry)
{
    Reply<> outcome;
    std::deque<Entry> failed;
    for (size_t left = queue.size(); left > 0; --left) {
        Entry entry = std::move(queue.front());
        queue.pop_front();

        // One save that is refused does not hold up the others; a server that is gone need not be asked again.
        Reply<> sent = seal ? *seal : outcome;
        if (sent || (!seal && !sent.Error().EndsGame()))
            sent = co_await Post(&entry, isRetry && entry.waiters.empty());

        const std::vector<Saving> waiters = std::exchange(entry.waiters, {});
        if (!sent) {
            outcome = sent;
            failed.push_back(std::move(entry));
        }
        for (const Saving& waiter : waiters)
            waiter(sent);
    }
    for (Entry& newer : std::exchange(queue, std::move(failed)))
        Queue(std::move(newer));
    co_return outcome;
}

Task<Reply<>> PendingSaves::Post(const Entry* entry, bool isRetry)
{
    const PlayerData& player = *DataManager::Instance();
    const DBData::Goods goods = player.goods;
    Change change = entry->change;
    change.money &= savedGoods.has_value();

    const bool isFact = !entry->fact.empty();
    const Reply<DBData::PostInfo> reply = co_await SendPost<DBData::PostInfo>({
        .path = isFact ? Endpoint::UserProc : Endpoint::ItemProc,
        .form = isFact ? entry->fact : SaveForm(player, change),
        .indicator = isRetry ? Indicator::Never : Indicator::WhenLate,
        .isRetry = isRetry,
    });
    if (!reply)
        co_return reply.Error();

    if (change.money)
        savedGoods = goods;
    RecoveryGoodsItem(reply->errorItem);
    for (const FollowUp& followUp : entry->followUps)
        LogFailureOf([&] { followUp(*reply); }, [] { return "what follows a save"; });
    co_return {};
}

} // namespace game
