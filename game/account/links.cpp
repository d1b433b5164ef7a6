#include "game/account/links.h"

#include "game/account/publisher_settings.h"
#include "game/core/localized_manager.h"

namespace game {

std::string StorePage()
{
    const PublisherSettings settings = PublisherSettings::Shipped();
    return World::Current().platform.facts.system == System::Ios ? settings.appStorePage : settings.playStorePage;
}

std::string CommunityPage()
{
    const PublisherSettings settings = PublisherSettings::Shipped();
    const bool isJapanese = LocalizedManager::Instance()->CurLanguage() == Language::Japanese;
    return isJapanese ? settings.japaneseCommunityPage : settings.communityPage;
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
