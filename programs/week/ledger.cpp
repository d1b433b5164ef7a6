/*
 * Judges a player's records frame by frame against what was seen before, and throws as soon as
 * they contradict it. Watch takes the purse and a hash of the claims; on the first frame after a
 * start it holds them against what was known before the end, otherwise against the frame before.
 * Once in 60 frames NoteSecond takes a full standing and moves the safe one forward through the
 * queue of recent seconds. NoteTrade and NoteEnd are told from outside, and change what the next
 * checks allow.
 */
#include "programs/week/ledger.h"

#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/server/day_rollover.h"
#include "game/server/pending_saves.h"

namespace week {
namespace {

using namespace game;

constexpr int FramesASecond = 60;
/// A change waits five seconds at most, and may then have to wait for a save that failed to be tried again.
constexpr size_t SecondsUntilSafe = 20;
/// The four turns of the schedule, a minute each.
constexpr size_t SecondsUntilLootIsSafe = 240 + SecondsUntilSafe;
constexpr size_t DateLength = 10;
// Multiplying before each addition makes the order count: from zero, the values 1 and 2 give
// 1000005, but 2 and 1 give 2000007. Overflow merely wraps, as the hash is unsigned.
constexpr size_t HashFactor = 1'000'003;

constexpr size_t Diamonds = static_cast<size_t>(MoneyType::Diamond);
constexpr size_t Tickets = static_cast<size_t>(MoneyType::RaidCoin);

template <class... Args>
[[noreturn]] void Fail(fmt::format_string<Args...> format, Args&&... args)
{
    throw std::runtime_error(fmt::format(format, std::forward<Args>(args)...));
}

/// The day of the daily records: none from when midnight is known until a reply renews them.
std::string Today()
{
    return IsNewDay() ? "" : DataManager::Instance()->sTime.substr(0, DateLength);
}

void CheckCounts(const PlayerData& player)
{
    for (const auto* list : {&player.weaponList, &player.armorList, &player.hatList, &player.ororaList})
        for (const auto& item : *list)
            if (item.count < 0)
                Fail("{} copies of {} are held", item.count, item.code);
    for (const auto& artifact : player.artifactList)
        if (std::min({artifact.uncommonPiece, artifact.rarePiece, artifact.epicPiece}) < 0)
            Fail("less than no pieces of the artifact {} are held", artifact.index);
    for (const auto& dungeon : player.dailyDungeonList)
        if (dungeon.playCount < 0)
            Fail("{} entries to {} are left", dungeon.playCount, dungeon.dungeonCode);
}

} // namespace

Ledger::Purse Ledger::PurseOf(const PlayerData& player)
{
    Purse purse;
    // The index in the purse is the MoneyType, and the first type without a currency ends the
    // loop. Written as !(held >= 0), the test catches NaN too, which held < 0 would let through.
    for (int type = 0; const Currency* currency = Currency::Of(static_cast<MoneyType>(type)); ++type)
        if (const double held = purse.emplace_back(currency->Held(player.goods)); !(held >= 0) || std::isinf(held))
            Fail("the purse holds {} {}", held, currency->code);
    return purse;
}

Ledger::Claims Ledger::ClaimsOf(const PlayerData& player)
{
    // StandingOf reads these letters, so Watch has to call this first.
    for (const auto& letter : player.postList)
        letters.insert(letter.idx);
    // Letters ever seen less letters still there are those that are gone: five seen and two left
    // add 3. The day is hashed too, so midnight alone makes new claims.
    Claims claims = std::hash<std::string>()(Today()) + letters.size() - player.postList.size();
    ForEachClaim(player, [&](const Mark& mark) { claims = claims * HashFactor + static_cast<int64_t>(mark.value); });
    return claims;
}

Ledger::Standing Ledger::StandingOf(const PlayerData& player) const
{
    Standing standing{Today()};
    const auto note = [&](const Mark& mark) {
        // Zeros are left out, and ExpectNoLess reads a missing name as 0.
        if (mark.value != 0)
            standing.byKind[mark.kind][mark.Name()] = mark.value;
    };
    ForEachClaim(player, note);
    ForEachGrowth(player, note);
    // A letter that is gone counts 1 from then on. If it came back, its mark would drop to 0 and
    // fail.
    for (const std::string& letter : letters)
        note({Mark::Claim, "the claim of the letter", letter, player.postList.Find(letter) ? 0.0 : 1.0});
    return standing;
}

void Ledger::Watch(bool areSavesHindered)
{
    const GameManager* game = GameManager::Existing();
    if (!game || !game->isInitUserData)
        return;
    const PlayerData& player = *DataManager::Instance();
    const Purse purse = PurseOf(player);
    const Claims claims = ClaimsOf(player);
    // The very first frame comes this way too, because lastPurse is still empty then and CheckRise
    // could not index it.
    if (std::exchange(isReturning, false)) {
        latest = StandingOf(player);
        ExpectNoLess(std::exchange(safe, latest), latest, "after a new start");
        CheckPurseThatCameBack(claims, purse);
        // These describe the run that has ended, so they are cleared only after the purse was
        // checked against them.
        mostByClaims.clear();
        tradedAt.clear();
    } else {
        CheckRise(claims, purse);
        CheckTickets(purse);
    }
    lastClaims = claims;
    lastPurse = purse;
    Purse& most = mostByClaims.try_emplace(claims, purse).first->second;
    std::ranges::transform(most, purse, most.begin(), std::ranges::max);

    if (++frames % FramesASecond == 0)
        NoteSecond(!areSavesHindered && !PendingSaves::Instance()->IsSealed());
}

void Ledger::NoteSecond(bool isSaving)
{
    const PlayerData& player = *DataManager::Instance();
    CheckCounts(player);
    const Standing earlier = std::exchange(latest, StandingOf(player));
    ExpectNoLess(earlier, latest, "a second later");
    // While saves are held up the queue starts over, and safe stays where it was until 21
    // standings in a row have come in.
    if (!isSaving)
        return recent.clear();

    recent.push_front(latest);
    if (recent.size() <= SecondsUntilSafe)
        return;
    // Loot is set aside before safe is overwritten, because it moves on more slowly: the other
    // kinds come from 20 seconds back, loot from 260 seconds back, or it stays as it was until the
    // queue is that long.
    auto safeLoot = std::move(safe.byKind[Mark::Loot]);
    if (recent.size() > SecondsUntilLootIsSafe) {
        safeLoot = std::move(recent.back().byKind[Mark::Loot]);
        recent.pop_back();
    }
    safe = recent[SecondsUntilSafe];
    safe.byKind[Mark::Loot] = std::move(safeLoot);
}

void Ledger::NoteTrade()
{
    isTrading = true;
    tradedAt.insert(lastClaims);
}

void Ledger::NoteEnd(bool wasClean)
{
    if (wasClean)
        safe = latest;
    recent.clear();
    isReturning = true;
}

void Ledger::ExpectNoLess(const Standing& earlier, const Standing& now, std::string_view when)
{
    for (int kind = 0; kind < Mark::KindCount; ++kind) {
        const auto& after = now.byKind[kind];
        // Daily claims are compared only within one day. The empty day after midnight differs from
        // the dates on both sides of it.
        if (earlier.byKind[kind] == after || (kind == Mark::DailyClaim && earlier.day != now.day))
            continue;
        for (const auto& [name, least] : earlier.byKind[kind])
            if (const double value = after.contains(name) ? after.at(name) : 0; value < least)
                Fail("{} was {}, and is {} {}", name, least, value, when);
    }
}

/// A reward that was saved without its claim could be taken again.
void Ledger::CheckPurseThatCameBack(Claims claims, const Purse& purse) const
{
    // Say a claim turned 100 diamonds into 600. If a kill brings back the old claims, no more than
    // 100 may come with them; 600 would mean that the reward was kept and its claim lost.
    const auto seen = mostByClaims.find(claims);
    if (seen == mostByClaims.end() || tradedAt.contains(claims))
        return;
    for (size_t type = 0; type < purse.size(); ++type)
        if (purse[type] > seen->second[type])
            Fail("{} {} have come back with claims that never had more than {}", purse[type],
                 Currency::Of(static_cast<MoneyType>(type))->code, seen->second[type]);
}

/// No monster drops diamonds: on the stage and in the town they come with a claim, a price or a trade.
void Ledger::CheckRise(Claims claims, const Purse& purse)
{
    // The trade is used up only if the first two tests have not settled the matter, so it excuses
    // one rise without a claim, however late that comes.
    if (purse[Diamonds] <= lastPurse[Diamonds] || claims != lastClaims || std::exchange(isTrading, false))
        return;
    const GameManager& game = *GameManager::Instance();
    // Any amount that fell counts as a price: 50 more diamonds with less gold pass, but with
    // nothing else lower they fail.
    const bool hasPaid = !std::ranges::equal(purse, lastPurse, std::greater_equal());
    if (!hasPaid && (game.IsBattleScene() || game.IsTownScene()))
        Fail("{} diamonds were paid, and nothing was claimed for them", purse[Diamonds] - lastPurse[Diamonds]);
}

/// Tickets are spent with a raid's reward, so a raid that is paid twice takes them twice.
void Ledger::CheckTickets(const Purse& purse)
{
    const bool isInRaid = GameManager::Instance()->IsMultiBattleSceneMode();
    // The exchange runs on every call, so only the step into a raid sets the flag, and the first
    // loss of tickets uses it up.
    if (!std::exchange(wasInRaid, isInRaid) && isInRaid)
        isRaidUnpaid = true;
    if (purse[Tickets] < lastPurse[Tickets] && !std::exchange(isRaidUnpaid, false))
        Fail("tickets were spent without a raid that was unpaid");
}

} // namespace week
