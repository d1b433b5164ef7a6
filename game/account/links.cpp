/*
 * Chooses the store and community pages by the phone's system and the player's language, and opens
 * them through the platform. The shipped settings are read at each call, and so is the language.
 */
#include "game/account/links.h"

#include "game/account/publisher_settings.h"
#include "game/core/localized_manager.h"

namespace game {

std::string StorePage()
{
    const PublisherSettings settings = PublisherSettings::Shipped();
    // Every system but iOS gets the Play store's page.
    return World::Current().platform.facts.system == System::Ios ? settings.appStorePage : settings.playStorePage;
}

std::string CommunityPage()
{
    const PublisherSettings settings = PublisherSettings::Shipped();
    const Language language = LocalizedManager::Instance()->CurLanguage();
    const auto& page = language == Language::Japanese ? settings.japaneseCommunityPage : settings.communityPage;
    // A Japanese player without a Japanese page gets the services' address, followed by
    // CommunityPath and the language's name, not the general communityPage.
    return page.value_or(
        fmt::format("{}{}{}", World::Current().platform.serviceAddress, CommunityPath, NameOf(language)));
}

void OpenAppStoreMarket()
{
    World::Current().platform.openWebPage(StorePage());
}

void OpenOfficialCommunity()
{
    World::Current().platform.openWebPage(CommunityPage());
}

} // namespace game
