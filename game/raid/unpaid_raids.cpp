/*
 * Keeps a JSON list of raid results in the preferences. The three public functions read the whole
 * list, change it in memory and write it back, so nothing is held between calls.
 */
#include "game/raid/unpaid_raids.h"

#include "engine/base/log.h"
#include "engine/record/json.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/raid/raid_rules.h"

namespace game {
namespace {

constexpr std::string_view Key = "saved_unpaid_raids";
constexpr int MostArrivals = 5;

struct UnpaidRaid {
    std::string userId; ///< Others may play on this device.
    int arrivals = 0;
    GameData::MultiRaidClearInfo result;
    FIELDS(userId, arrivals, result)
};

/// Not the nickname, which he can change.
std::string OwnUserId()
{
    return PrefsUtil::GetString("UserID", "");
}

std::vector<UnpaidRaid> Load()
{
    std::vector<UnpaidRaid> raids;
    // The list is assigned only after parsing has succeeded, so a failure leaves it empty, not
    // half filled.
    LogFailureOf([&] { raids = FromJson<std::vector<UnpaidRaid>>(PrefsUtil::GetString(Key, "[]"), std::string(Key)); },
                 [] { return "the raids that are not paid yet"; });
    return raids;
}

void Save(const std::vector<UnpaidRaid>& raids)
{
    PrefsUtil::SetString(Key, ToJson(raids));
}

} // namespace

void RememberRaid(const GameData::MultiRaidClearInfo& result)
{
    std::vector<UnpaidRaid> raids = Load();
    // An id that is already listed keeps its entry, so remembering a raid twice does not restart
    // its count of arrivals.
    if (std::ranges::none_of(raids, [&](const UnpaidRaid& raid) { return raid.result.id == result.id; }))
        raids.push_back({OwnUserId(), 0, result});
    Save(raids);
}

void ForgetRaid(std::string_view id)
{
    std::vector<UnpaidRaid> raids = Load();
    std::erase_if(raids, [&](const UnpaidRaid& raid) { return raid.result.id == id; });
    Save(raids);
}

std::vector<GameData::MultiRaidClearInfo> RaidsToAskForAgain()
{
    const std::string userId = OwnUserId();
    std::vector<UnpaidRaid> raids = Load();
    std::vector<GameData::MultiRaidClearInfo> own;
    // The comparison adds 1 or 0, so raids of other users do not age.
    for (UnpaidRaid& raid : raids)
        raid.arrivals += raid.userId == userId;
    // The count has just been raised: a raid stored with 0 is named at counts 1 to 5 and dropped
    // at 6.
    std::erase_if(raids, [&](const UnpaidRaid& raid) {
        return raid.arrivals > MostArrivals || IsRaidPaid(*DataManager::Instance(), raid.result.id);
    });
    for (const UnpaidRaid& raid : raids)
        if (raid.userId == userId)
            own.push_back(raid.result);
    // The raised counts are stored before the caller can act on the list, so an arrival that ends
    // badly still counts.
    Save(raids);
    return own;
}

} // namespace game
