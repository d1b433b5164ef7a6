/*
 * Lists the mails that the server keeps and claims them for the player. The page loads them into
 * the list held by DataManager, from which the rows, the count and the red dot are drawn. A row's
 * button and the button for all of them meet in GetReceivePostList, which drops the mails that
 * have expired or can't be granted, claims the rest in batches and then loads the list afresh.
 * Loads share one routine group in which a new load replaces the last; a claim runs outside it.
 */
#include "engine/widget/button.h"
#include "engine/widget/list_view.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/claim_guard.h"
#include "game/core/dates.h"
#include "game/core/event_bus.h"
#include "game/core/parse_number.h"
#include "game/data/data_manager.h"
#include "game/data/reward_grant.h"
#include "game/data/tables/table_manager.h"
#include "game/server/network_manager.h"
#include "game/server/synchronous_manager.h"
#include "game/ui/goods_icons.h"
#include "game/ui/red_dots.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

using GameData::GoodsItem;
using GameData::Post;
using Mails = std::vector<Post>;

constexpr double RowRestSeconds = 1;

/// A mail whose end cannot be read is left for the server to judge.
std::chrono::seconds TimeLeft(const Post& mail)
{
    const std::optional<DateTime> end = GameUtil::GetDateTimeFormat(mail.endDate);
    const std::optional<DateTime> now = GameUtil::GetDateTimeFormat(DataManager::Instance()->sTime);
    // The largest duration passes the expiry check, and TimeLeftText words it as more than a year.
    return end && now ? *end - *now : std::chrono::seconds::max();
}

Text TimeLeftText(std::chrono::seconds left)
{
    using namespace std::chrono;
    // Each figure is the whole time in that unit, rounded down, hence the remainders below: 93784
    // seconds are 1 day, 26 hours and 1563 minutes, which reads as 1 day and 2 hours.
    const int64_t inDays = left / days(1), inHours = left / hours(1), inMinutes = left / minutes(1);
    if (inDays >= 365)
        return Tr("1년이상 남음");
    if (inDays >= 1)
        return Tr("{0}일 {1}시간 남음", inDays, inHours % 24);
    if (inHours >= 1)
        return Tr("{0}시간 {1}분 남음", inHours, inMinutes % 60);
    // Everything below ten minutes gets the last text, and so does a mail whose time is already
    // over.
    return inMinutes >= 10 ? Tr("{0}분 남음", inMinutes) : Tr("10분 미만 남음");
}

/// Mileage comes along with purchases, and doesn't make a parcel of a single thing.
bool IsParcel(const std::vector<GoodsItem>& lines)
{
    const auto mileage = std::ranges::count(lines, "mileage", &GoodsItem::type);
    // A weapon with mileage is two lines and no parcel; two things with mileage are three lines
    // and one. Lines of nothing but mileage never make a parcel once they are counted here.
    return mileage == 0 ? lines.size() >= 2 : lines.size() >= 3 && mileage != std::ssize(lines);
}

// The three kinds of gear share one icon, so they are folded into one name; other types pass
// through unchanged.
std::string GetPostType(const std::string& type)
{
    return type == "weapon" || type == "armor" || type == "hat" ? "equip" : type;
}

SpriteName IconOf(const std::vector<GoodsItem>& lines)
{
    // This has to come first, since front() below needs at least one line.
    if (lines.empty())
        return {};
    if (IsParcel(lines))
        return {"AtlasUI", "ico_post_gift"};
    const GoodsItem& first = lines.front();
    const std::string type = GetPostType(first.type);
    if (type == "equip" || type == "costume")
        return {"AtlasUI", "ico_post_" + type};
    return GoodsIcon(*TableManager::Instance(), first.type, first.code);
}

// One unknown line holds back the whole mail, because a mail can only be claimed in one piece.
bool HoldsUnknownGoods(const Post& mail)
{
    return std::ranges::any_of(
        mail.item, [](const GoodsItem& line) { return GameUtil::IsUnknown(*TableManager::Instance(), line); });
}

void ShowExpiredAlertMessage(size_t expired, size_t all)
{
    // A lone mail is asked about first, since 1 of 1 would also match the second case. Then 3 of 3
    // says that all have expired, and 2 of 3 that some have.
    const Text message =
        all == 1 ? Tr("우편 수령 기간이 만료된 상품입니다.")
        : expired == all
            ? Tr("모든 우편의 수령 기간이 만료됐습니다.")
            : Tr("일부 우편의 수령 기간이 만료됐습니다.\n수령 기간이 지나지 않은 상품은 정상적으로 지급됩니다.");
    UIManager::Instance()->ShowStringMessageBox(
        {.text = Tr("<color=#229318>우편안내</color>{0}{0}{2}", "\n", "", message)});
}

class PostItem : public Component {
public:
    void SetItemData(const Post& shown)
    {
        // The row keeps a copy, because its button claims this mail later, when the held list may
        // have been loaded anew.
        mail = shown;
        productImg->SetSprite(IconOf(mail.item));
        const bool isOneThing = !mail.item.empty() && !IsParcel(mail.item);
        // A parcel shows no number, and neither does a count that can't be parsed. A single thing
        // is counted by its first line, the one that IconOf also goes by.
        const std::optional<double> count = isOneThing ? ParseNumber<double>(mail.item.front().count) : std::nullopt;
        countTxt->SetText(count ? Raw(GameUtil::GetCommaFormat(*count)) : Text());
        titleTxt->SetText(Tr(mail.title));
        contentTxt->SetText(Tr(mail.content));
        timeTxt->SetText(TimeLeftText(TimeLeft(mail)));
    }

    VIEWS(productImg, countTxt, titleTxt, contentTxt, timeTxt, receiveBtn)

private:
    // Defined further down, where UIElement_Post is complete.
    void OnCreated() override;

    View<Image> productImg;
    View<Label> countTxt, titleTxt, contentTxt, timeTxt;
    View<Button> receiveBtn;
    Post mail;
};

/// The side page with the mails that the server keeps.
class UIElement_Post : public UIBase {
public:
    void Open() override
    {
        // The mails already held are drawn at once, and the reply replaces them when it comes.
        Refresh();
        loading.Restart(GetPostDataRefresh());
    }

    // Started outside the loading group, so that a reload doesn't cut off a claim halfway.
    void Receive(Mails mails) { Start(GetReceivePostList(std::move(mails))); }

    VIEWS(listView, noMailObj, allReceiveBtn)

private:
    void OnCreated() override
    {
        // This only sets how a row is filled; Refresh sets how many there are. The index is
        // checked because the held list can have become shorter by the time a row is filled.
        listView->Show<PostItem>(0, [](PostItem& row, int index) {
            if (index < std::ssize(Held()))
                row.SetItemData(Held()[index]);
        });
        allReceiveBtn->OnBusyClick(*this, ButtonRestSeconds, [this] {
            if (Held().empty())
                return TellRefusal("수령할 우편이 없습니다.");
            Receive(Held().ToVector());
        });
        // The shop can be open over this page, and mails also arrive while the player is away.
        SubscribeWhileShown(*this, List::Post, [this] { loading.Restart(GetPostDataRefresh(true)); });
        SynchronousManager::Instance()->returnedFromAway.Listen(*this, [](TimeSpan) { Publish(List::Post); });
    }

    static OwnedList<Post>& Held() { return DataManager::Instance()->postList; }

    void Refresh() override
    {
        listView->SetCount(Held().size());
        noMailObj.SetActive(Held().empty());
    }

    void ShowMails()
    {
        Refresh();
        RedDotNotificationManager& dots = *RedDotNotificationManager::Instance();
        Held().empty() ? dots.OffNotification(RedDotKey::Post) : dots.OnNotification(RedDotKey::Post);
    }

    // A load that fails leaves the list and the red dot as they were.
    Routine GetPostDataRefresh(bool isOptional = false)
    {
        if (const Reply<DBData::PostInfo> reply = co_await NetworkManager::API().LoadPost(isOptional)) {
            Held().Load(reply->data);
            ShowMails();
        }
    }

    /// It goes on when the page is hidden, so that the mails cannot be claimed again while the server has them.
    Routine GetReceivePostList(Mails mails)
    {
        // The guard stays in the routine through all batches. Settle takes the same kind of guard,
        // so other rewards can't be claimed in the meantime.
        const ClaimGuard guard = ClaimGuard::Take();
        if (!guard || GameUtil::IsMenuLock(MenuLock::POST_REWARD, true))
            co_return;
        PlaySound(Sfx::Get);
        // The expiry check below measures against the server's time, so without an answer nothing
        // is claimed.
        if (!co_await NetworkManager::API().LoadTime())
            co_return;

        // Counted before the expired ones are erased, as the message compares the two numbers.
        const size_t all = mails.size();
        if (const size_t expired = std::erase_if(mails, [](const Post& mail) { return TimeLeft(mail).count() <= 0; }))
            ShowExpiredAlertMessage(expired, all);
        // The server forgets a mail once it is claimed, so what this version cannot grant is left with it.
        if (std::erase_if(mails, HoldsUnknownGoods))
            TellRefusal("현재 구현된 기능이 아닙니다.");
        std::ranges::reverse(mails); // The server takes the oldest first.
        // With a limit of 50, 120 mails would go as 50, 50 and 20. If the checks above have left
        // none, the loop is skipped and the page just reloads.
        while (!mails.empty()) {
            const auto last = mails.begin() + std::min(mails.size(), DBData::MostIdsAtOnce);
            // A batch that fails ends the claim: the earlier ones stay claimed, the rest isn't
            // sent, and the reload below shows what the server still has.
            if (!co_await NetworkManager::API().ClaimPost({mails.begin(), last}))
                break;
            mails.erase(mails.begin(), last);
            ShowMails();
        }
        loading.Restart(GetPostDataRefresh());
    }

    View<ListView> listView;
    View<> noMailObj;
    View<Button> allReceiveBtn;
    RoutineGroup loading{this};
};

void PostItem::OnCreated()
{
    // A single mail goes as a list of one, so it passes the same checks as a claim of them all.
    receiveBtn->OnBusyClick(*this, RowRestSeconds, [this] { Owner().FindAbove<UIElement_Post>()->Receive({mail}); });
}

} // namespace

COMPONENT(PostItem);
COMPONENT(UIElement_Post);

} // namespace game
