#include "programs/week/ledger.h"

#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/server/pending_saves.h"

namespace week {
namespace {

using namespace game;

constexpr int FramesASecond = 60;
/// A change waits five seconds at most, and may then have to wait for a save that failed to be tried again.
constexpr size_t SecondsUntilSafe = 20;

template <class... Args>
[[noreturn]] void Fail(fmt::format_string<Args...> format, Args&&... args)
{
    throw std::runtime_error(fmt::format(format, std::forward<Args>(args)...));
}

double CountClaims(const PlayerData& player)
{
    double claims = 0;
    for (const auto& step : player.tutorials)
        claims += step.isAchieve;
    for (const auto& quest : player.questList)
        claims += static_cast<double>(quest.achieveCount);
    return claims;
}

void CheckAmounts(const PlayerData& player)
{
    for (int type = 0; const Currency* currency = Currency::Of(static_cast<MoneyType>(type)); ++type)
        if (const double held = currency->Held(player.goods); !(held >= 0) || std::isinf(held))
            Fail("the purse holds {} {}", held, currency->code);
    const auto checkCounts = [](const auto& list) {
        for (const auto& item : list)
            if (item.count < 0)
                Fail("{} copies of {} are held", item.count, item.code);
    };
    checkCounts(player.weaponList);
    checkCounts(player.armorList);
    checkCounts(player.hatList);
    checkCounts(player.ororaList);
}

} // namespace

Ledger::Standing Ledger::CurrentStanding()
{
    const PlayerData& player = *DataManager::Instance();
    Standing standing{{"the best stage", player.account.maxStage}, {"the count of claims", CountClaims(player)}};
    for (const auto& status : player.statusList)
        standing["the stat " + status.code] = status.level;
    for (const auto& skill : player.skillList)
        standing["the skill " + skill.code] = skill.own;
    for (const auto& opening : player.openingList)
        standing[fmt::format("the opening {} {}", opening.type, opening.index)] = opening.use;
    return standing;
}

void Ledger::Watch(bool areSavesHindered)
{
    const GameManager* game = GameManager::Existing();
    if (!game || !game->isInitUserData)
        return;
    const PlayerData& player = *DataManager::Instance();
    CheckAmounts(player);
    if (std::exchange(isReturning, false)) {
        CheckWhatCameBack(CurrentStanding());
        safe = CurrentStanding();
        mostDiamondsByClaims.clear();
    }
    double& mostDiamonds = mostDiamondsByClaims[CountClaims(player)];
    mostDiamonds = std::max(mostDiamonds, player.goods.diamond);

    if (areSavesHindered || PendingSaves::Instance()->IsSealed())
        recent.clear();
    else if (++frames % FramesASecond == 0)
        recent.push_back(CurrentStanding());
    if (recent.size() > SecondsUntilSafe) {
        safe = std::move(recent.front());
        recent.pop_front();
    }
}

void Ledger::NoteEnd(bool wasClean)
{
    if (wasClean && !recent.empty())
        safe = std::move(recent.back());
    recent.clear();
    isReturning = true;
}

void Ledger::CheckWhatCameBack(const Standing& standing) const
{
    for (const auto& [name, least] : safe)
        if (const auto found = standing.find(name); found == standing.end() || found->second < least)
            Fail("{} was {} and has come back as {}", name, least, found == standing.end() ? 0 : found->second);

    const PlayerData& player = *DataManager::Instance();
    const auto seen = mostDiamondsByClaims.find(CountClaims(player));
    if (seen != mostDiamondsByClaims.end() && player.goods.diamond > seen->second)
        Fail("{} diamonds have come back with claims that never had more than {}", player.goods.diamond, seen->second);
}

} // namespace week
