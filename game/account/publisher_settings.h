#pragma once

#include "game/core/shipped_settings.h"

namespace game {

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
