/*
 * Shows the server's notices as a board of banners, on arrival and whenever ShowEvent is called.
 * ShowEvent fetches the notices and opens the popup with them or, if it is already open, only
 * swaps its rows. Each row then fetches its own picture, and closing the board hands the rows
 * blank notices so that they let go of them.
 */
#include "game/rewards/notice_board.h"

#include "engine/net/http.h"
#include "engine/widget/image.h"
#include "engine/widget/list_view.h"
#include "engine/widget/toggle.h"
#include "game/account/links.h"
#include "game/core/audio_manager.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/hud/arrival.h"
#include "game/server/network_manager.h"
#include "game/ui/popup_openers.h"
#include "game/ui/shown_indicator.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

/// Until then the board is out of sight, so that the first banners have come.
constexpr double AppearSeconds = 0.8;

/// A notice's banner. Its title stands in until the picture has come.
class EventItem : public Component {
public:
    void SetItemData(const DBData::Event& notice)
    {
        link = notice.link;
        titleTxt->SetText(Raw(notice.title));
        // Replaces a download that is still running for the row's former notice, so that its
        // picture can't arrive late.
        download.Restart(LoadImage(notice.image));
    }

    VIEWS(productImage, titleTxt)

private:
    void OnCreated() override
    {
        Owner().GetOrAdd<Button>().onClick.Listen(*this, [this] {
            PlaySound(Sfx::Click);
            if (!link.empty())
                World::Current().platform.openWebPage(link);
        });
    }

    // Holds its own copy of the address, as the notice may be gone while the fetch is awaited.
    Routine LoadImage(std::string address)
    {
        // Clears the former banner before the fetch; if that fails, the title simply stays.
        Show(nullptr);
        if (address.empty())
            co_return;
        if (const HttpReply reply = co_await Fetch({.address = address}); reply.IsOk())
            Show(DecodeSprite(reply.body));
    }

    void Show(SpritePtr banner)
    {
        // Has to read the banner before the next line moves it away.
        titleTxt.SetActive(!banner);
        productImage->SetSprite(std::move(banner));
    }

    View<Image> productImage;
    View<Label> titleTxt;
    std::string link;
    RoutineGroup download{this};
};

class UIPopup_Event : public UIPop {
public:
    // Opening also clears the tick box and the stored date, which a refresh of an open board
    // leaves as the player set them.
    void SetData(std::vector<DBData::Event> all)
    {
        OnRefreshData(std::move(all));
        // Set silently, or the handler would sound a click; the next line does the handler's other
        // half.
        checkbox->SetOn(false, Notify::Nobody);
        PutOff(false);
        QuestManager::AddTutorialProgressPoint(TutorialType::TUTORIAL_ROULETTE, 1);
    }

    void OnRefreshData(std::vector<DBData::Event> all)
    {
        notices->Show<EventItem>(all.size(), [all](EventItem& row, int index) { row.SetItemData(all[index]); });
    }

    /// The banners are large, and the board is seldom read again.
    void Close() override
    {
        for (EventItem* row : Owner().FindAll<EventItem>())
            row->SetItemData({});
    }

    VIEWS(notices, checkbox, community, close)

private:
    void OnCreated() override
    {
        checkbox->onChanged.Listen(*this, [](bool isOn) {
            PutOff(isOn);
            PlaySound(Sfx::Click);
        });
        community->onClick.Listen(*this, OpenOfficialCommunity);
        close->onClick.Listen(*this, [this] { ClosePopup(); });
    }

    static void PutOff(bool forADay)
    {
        PlainSettings().Set(NoticeSkipDateKey, forADay ? DataManager::Instance()->sTime : std::string());
    }

    View<ListView> notices;
    View<Toggle> checkbox;
    View<Button> community, close;
};

// If ShowEvent opened nothing, the wait is over at once and the arrival isn't held up.
Task<> GreetWithNotices(TimeSpan)
{
    co_await ShowEvent(true);
    co_await Until([] { return !UIManager::Instance()->IsOpenUI(UIType::PopupEvent); });
}

const OnArrival joined(ArrivalStep::NoticeBoard, GreetWithNotices);

} // namespace

COMPONENT(EventItem);
COMPONENT(UIPopup_Event);

Task<> ShowEvent(bool isFirstShowing)
{
    // The indicator lives until the routine ends, so it also goes away on the early return. The
    // first showing does without it.
    std::optional<ShownIndicator> busy;
    if (!isFirstShowing)
        busy.emplace();

    const Reply<DBData::EventData> notices = co_await NetworkManager::API().LoadEvent(!isFirstShowing);
    if (!notices)
        co_return;
    // Asked only after the fetch, since the board may have been opened or closed while the reply
    // was awaited.
    if (UIManager::Instance()->IsOpenUI(UIType::PopupEvent))
        UIManager::Instance()->FindComponent<UIPopup_Event>(UIType::PopupEvent)->OnRefreshData(notices->data);
    else
        ShowPopup<UIPopup_Event>(UIType::PopupEvent, notices->data);

    // Keeps the indicator up for as long as the board is still out of sight.
    if (busy)
        co_await Seconds(AppearSeconds);
}

} // namespace game
