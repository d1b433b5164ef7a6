#include "engine/scene/template.h"
#include "game/account/publisher_settings.h"
#include "game/account/rewarded_video.h"
#include "game/core/amount_text.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/hud/growth_popup.h"
#include "game/server/network_manager.h"
#include "game/shop/purchase.h"
#include "game/ui/gated_tabs.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

struct Tab {
    Catalogue catalogue;
    std::optional<MenuLock> lock;
};

/// The draws need no catalogue, but have the main one ready for the next tab.
constexpr Tab Tabs[] = {
    {Catalogue::Main},
    {Catalogue::Main, MenuLock::SHOP_GAME},
    {Catalogue::Package, MenuLock::SHOP_PACKAGE},
    {Catalogue::Main, MenuLock::SHOP_MONEY},
    {Catalogue::Main, MenuLock::SHOP_MILEAGE},
    {Catalogue::Event, MenuLock::SHOP_EVENT2},
    {Catalogue::Honor, MenuLock::SHOP_HONOR},
};

/// By the server's clock.
std::string Today()
{
    const std::string& time = DataManager::Instance()->sTime;
    return time.substr(0, time.find(' '));
}

/// The shop's frame: tabs, purse and the loading of the catalogues. Its pages fill themselves.
class UIPopup_Store : public GrowthPopup {
public:
    void Open() override
    {
        loadedOn.erase(Catalogue::Main);
        loadedOn.erase(Shown());
        ShowTab();
    }

    VIEWS(tabs, mileage, event2Coin, honorCoin, close)

private:
    void OnCreated() override
    {
        tabs->Order({"DrawTab", "GameTab", "PackageTab", "MoneyTab", "MileageTab", "EventTab", "HonorTab"});
        tabs->admits = [](int tab) { return !Tabs[tab].lock || !GameUtil::IsMenuLock(*Tabs[tab].lock, true); };
        tabs->onChanged.Listen(*this, [this](int) { ShowTab(); });
        close->onClick.Listen(*this, [this] { ClosePopup(); });
        // This also comes at midnight, when the limits start again.
        SubscribeWhileShown(*this, UI::AdsGachaViewRefresh, [this] { ShowTab(); });
    }

    void OnStarted() override { RewardedVideo::Instance()->InitAD(); }

    Catalogue Shown() const { return Tabs[tabs->Current()].catalogue; }

    void ShowTab()
    {
        event2Coin.SetActive(Shown() == Catalogue::Event);
        honorCoin.SetActive(Shown() == Catalogue::Honor);
        mileage.SetActive(Shown() != Catalogue::Event && Shown() != Catalogue::Honor);
        if (std::exchange(loadedOn[Shown()], Today()) != Today())
            Start(Load(Shown()));
    }

    Routine Load(Catalogue catalogue)
    {
        if (!co_await LoadCatalogue(catalogue))
            loadedOn.erase(catalogue);
    }

    View<GatedTabs> tabs;
    View<> mileage;
    View<> event2Coin;
    View<> honorCoin;
    View<Button> close;
    std::map<Catalogue, std::string> loadedOn; ///< The day on which each was last asked for.
};

/// An older page of the shop, to which no button of the game leads. It asks for the products whenever it is shown.
class UIElement_Store : public UIBase {
public:
    VIEWS(close)

private:
    void OnCreated() override
    {
        close->onClick.Listen(*this, [this] { Owner().Destroy(); });
    }

    void OnActivated() override { InBackground(LoadCatalogue(Catalogue::Main)); }

    View<Button> close;
};

/// What the law asks for, for those who first registered in Japan: which diamonds were paid for, and two notices.
class JapaneseNotices : public Component {
public:
    VIEWS(diamonds, commercialLaw, paymentLaw)

private:
    void OnCreated() override
    {
        diamonds->OnBusyClick(*this, ShowDiamonds);
        commercialLaw->onClick.Listen(*this, [] { OpenPage(&PublisherSettings::commercialLawPage); });
        paymentLaw->onClick.Listen(*this, [] { OpenPage(&PublisherSettings::paymentLawPage); });
    }

    void OnStarted() override
    {
        const auto lowerCase = [](unsigned char letter) { return std::tolower(letter); };
        Owner().SetActive(std::ranges::equal(NetworkManager::API().firstNation, std::string_view("jp"), {}, lowerCase));
    }

    static void OpenPage(std::string PublisherSettings::* page)
    {
        World::Current().platform.openWebPage(PublisherSettings::Shipped().*page);
    }

    static Routine ShowDiamonds()
    {
        const Reply<DiamondBalance> balance = co_await NetworkManager::API().DiaCheckFreePurchase();
        LogInfo("DiaCheckFreePurchase {} : {}", static_cast<bool>(balance), balance ? "" : balance.Error().statusECode);
        if (!balance)
            co_return;
        const auto amount = [](double held) { return GameUtil::GetCommaFormat(std::max(held, 0.0)); };
        UIManager::Instance()->ShowTooltip(Tr("다이아 보유 현황"), Tr("무료 다이아: {0}", amount(balance->free)) +
                                                                       Raw("\n") +
                                                                       Tr("유료 다이아: {0}", amount(balance->paid)));
    }

    View<Button> diamonds;
    View<Button> commercialLaw;
    View<Button> paymentLaw;
};

} // namespace

COMPONENT(UIPopup_Store);
COMPONENT(UIElement_Store);
COMPONENT(JapaneseNotices);

} // namespace game
