#include "game/server/envelope.h"

#include "engine/net/address.h"
#include "game/core/game_manager.h"
#include "game/core/plain_text.h"
#include "game/data/data_manager.h"
#include "game/data/record_kinds.h"
#include "game/server/day_rollover.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/server/time_away.h"

namespace game {
namespace {

using DBData::BaseData;

struct Copy {
    std::string BaseData::* from;
    std::string DataManager::* to;
    EnvelopeUse since;
};

constexpr Copy Copies[] = {
    {&BaseData::sTime, &DataManager::sTime, EnvelopeUse::Times},
    {&BaseData::lastUpdate, &DataManager::lastUpdate, EnvelopeUse::Times},
    {&BaseData::hotTime, &DataManager::hotTime, EnvelopeUse::Times},
    {&BaseData::quitTitle, &DataManager::quitTitle, EnvelopeUse::Times},
    {&BaseData::raidSeason, &DataManager::raidSeason, EnvelopeUse::Times},
    {&BaseData::raidLock, &DataManager::raidLock, EnvelopeUse::Login},
    {&BaseData::goldBuff, &DataManager::goldBuff, EnvelopeUse::Login},
    {&BaseData::attackBuff, &DataManager::attackBuff, EnvelopeUse::Login},
    {&BaseData::majangBuff, &DataManager::majangBuff, EnvelopeUse::Login},
    {&BaseData::equipBuff, &DataManager::equipBuff, EnvelopeUse::Login},
    {&BaseData::goldBuffDate, &DataManager::goldBuffDate, EnvelopeUse::Login},
    {&BaseData::attackBuffDate, &DataManager::attackBuffDate, EnvelopeUse::Login},
    {&BaseData::majangBuffDate, &DataManager::majangBuffDate, EnvelopeUse::Login},
    {&BaseData::equipBuffDate, &DataManager::equipBuffDate, EnvelopeUse::Login},
    {&BaseData::refreshTime, &DataManager::refreshTime, EnvelopeUse::Whole},
};

/// What has become due since the player was loaded: the lists of a pass or event that has opened, and in another week
/// the ranks.
Routine LoadWhatIsDue()
{
    for (const Upload list : MissingLists(*DataManager::Instance()))
        co_await NetworkManager::API().Load(list, true);
    if (AreRanksOutdated())
        co_await NetworkManager::API().LoadMyRank();
}

} // namespace

void ApplyEnvelope(const BaseData& envelope, EnvelopeUse use)
{
    DataManager& data = *DataManager::Instance();
    NetworkManager& network = *NetworkManager::Instance();
    for (const auto& [from, to, since] : Copies)
        if (use >= since && !(envelope.*from).empty())
            data.*to = envelope.*from;
    if (!envelope.sTime.empty())
        NoteServerTime();
    data.rock = envelope.rock;
    if (data.rock)
        data.rock->link = WebLink(data.rock->link);
    // One that is refused is asked for again with a later reply, but not with that refusal.
    if (PendingSaves::Instance()->savedGoods)
        Tagged("load_what_is_due").StartUnlessRunning(LoadWhatIsDue(), {{&network, Step::RealTime}});
    if (network.storePage.empty())
        network.storePage = WebLink(envelope.storeLink);
    if (use != EnvelopeUse::Times)
        data.yoil = envelope.yoil;
    if (use != EnvelopeUse::Whole)
        return;

    const GameManager& game = *GameManager::Instance();
    if (!envelope.sTime.empty())
        LogFailureOf(CheckNextDayInitData, [] { return "the new day"; });
    if (game.isUILoadComplete)
        network.buffsArrived();
}

bool IsAppVersionCheck(const BaseData& envelope, std::string_view appVersion)
{
    for (std::string_view rest = envelope.version; !rest.empty();) {
        const std::string_view accepted = rest.substr(0, rest.find('|'));
        if (GameUtil::Trim(accepted) == GameUtil::Trim(appVersion))
            return true;
        rest.remove_prefix(std::min(accepted.size() + 1, rest.size()));
    }
    return envelope.quitTitle == appVersion;
}

bool HasStatus(const BaseData& envelope, std::string_view upperCaseStatus)
{
    return std::ranges::equal(envelope.status, upperCaseStatus, {},
                              [](unsigned char letter) { return std::toupper(letter); });
}

std::string WebLink(const std::string& link)
{
    return link.starts_with("http") && Address::Parse(link) ? link : "";
}

} // namespace game
