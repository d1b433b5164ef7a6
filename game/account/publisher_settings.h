#pragma once

#include "engine/asset/assets.h"
#include "engine/record/json.h"
#include "game/game.h"

namespace game {

/// A file of settings in the pack "builtin"; the defaults if there is none.
template <class Settings>
Settings ShippedSettings(const std::string& file)
{
    return FromJson<Settings>(Service<Assets>().Bytes(file).value_or("{}"), file);
}

/// The game's addresses and keys with stores, communities and the services of a phone.
struct PublisherSettings {
    static PublisherSettings Shipped() { return ShippedSettings<PublisherSettings>("PublisherSettings.json"); }

    std::string appStorePage;
    std::string playStorePage;
    std::optional<std::string> communityPage;
    std::optional<std::string> japaneseCommunityPage;
    std::string commercialLawPage; ///< This and the next are notices that the shop owes to players in Japan.
    std::string paymentLawPage;
    std::string attributionKey;
    std::string storeAppId;
    std::string videoAppKey;
    std::string pushTopic;
    FIELDS(appStorePage, playStorePage, communityPage, japaneseCommunityPage, commercialLawPage, paymentLawPage,
           attributionKey, storeAppId, videoAppKey, pushTopic)
};

} // namespace game
