/*
 * Carries out requests to the game's server that take more than a single call: it checks what the
 * client can know beforehand, sends the request and hands back the reply. Failures leave as
 * exceptions, from Expect, Fail or Expected. Draws and claims that go through OnlyClaim hold one
 * shared guard until their coroutine ends, so that two of them cannot overlap. GetMessage has to
 * sign in and fill in the chat project before it passes on to ReadChat.
 */
#include "gallery/exhibits/server_errands.h"

#include "gallery/exhibits/console.h"
#include "game/account/account_manager.h"
#include "game/account/bridge/replies.h"
#include "game/account/rewarded_video.h"
#include "game/chat/chat.h"
#include "game/chat/chat_wire.h"
#include "game/core/claim_guard.h"
#include "game/core/prefs_util.h"
#include "game/core/stored_login.h"
#include "game/core/system_util.h"
#include "game/data/data_manager.h"
#include "game/data/draw_offers.h"
#include "game/data/reward_grant.h"
#include "game/data/tables/table_manager.h"
#include "game/idle/offline_reward.h"
#include "game/server/pending_saves.h"
#include "game/server/service_settings.h"
#include "game/shop/purchase.h"

namespace gallery {

using namespace game;

namespace {

constexpr int ChatLinesShown = 10;
constexpr double ChatPatience = 3; ///< The chat enters its channels a moment after it has connected.

// The caller must keep the result in a local variable. In a coroutine that variable lives in the
// frame, so the claim stays taken across each co_await until the coroutine returns or throws.
ClaimGuard OnlyClaim()
{
    ClaimGuard guard = ClaimGuard::Take();
    Expect(bool(guard), "Another purchase or claim is under way.");
    return guard;
}

} // namespace

void Expect(bool holds, const std::string& otherwise)
{
    if (!holds)
        throw std::runtime_error(otherwise);
}

void Fail(const NetworkError& error)
{
    // The textual code goes first if there is one; otherwise the numeric one stands in, so the
    // message still begins with a code.
    throw std::runtime_error(
        fmt::format("{} {}", error.statusECode.empty() ? std::to_string(error.statusCode) : error.statusECode,
                    error.errorMessage.ToString()));
}

Task<Reply<>> Login()
{
    // What waits is enciphered for the last login, and would be refused after this one.
    co_await PendingSaves::Instance()->Flush();
    if (!World::Current().platform.facts.IsMobile())
        co_return co_await Api().Login(Auth::Guest, SystemUtil::GetUUID().Reveal());

    AccountManager& account = *AccountManager::Instance();
    const PlatformReply signIn = co_await account.RODI_LoginByProvider(false);
    Expect(bool(signIn),
           "The account platform has not signed you in: " + KelvoPlus::CodesInWords(signIn.text.Reveal()));
    // Stored before the server is asked, so the id stays on the device even if the login below
    // fails.
    PrefsUtil::SetString(StoredLogin::Id, account.UserId(false));
    co_return co_await Api().Login(Auth::Google, account.UserId(false));
}

Task<> Enter()
{
    if (!Api().IsLogin())
        Expected(co_await Login());
    // With a login and loaded goods in place, Enter sends no request, so it can be called before
    // every errand.
    if (!PendingSaves::Instance()->savedGoods)
        Expected(co_await Api().LoadGoods(false));
}

Task<std::string> ReadChat(std::string channelId, int limit)
{
    ChattingControlManager& chat = *ChattingControlManager::Instance();
    chat.Connect();
    const double end = Time().RealSeconds() + ChatPatience;
    auto messages = co_await chat.GetMessage(channelId, limit);
    // An empty result means that the channel has not been entered yet. It is asked for again every
    // 0.1 s, for up to 3 s. The deadline is looked at only after a failed try, so a slow answer
    // that does arrive is still used.
    for (; !messages; messages = co_await chat.GetMessage(channelId, limit)) {
        Expect(Time().RealSeconds() <= end, fmt::format("The player is not in a channel \"{}\".", channelId));
        co_await RealSeconds(0.1);
    }

    std::string lines;
    for (const ChatMessage& message : *messages)
        lines += fmt::format("{} s ago, {}: {}\n", message.secondsAgo,
                             message.IsNotice() ? message.senderId : message.senderName, message.content);
    // A channel without messages is a success with a text of its own, unlike a channel the player
    // is not in, which has thrown above.
    co_return lines.empty() ? "Nobody has spoken there yet." : lines;
}

Task<std::string> GetMessage(std::string channelId)
{
    co_await Enter();
    Service<ChatProject>().id = ServiceSettings::Shipped().chatProjectId;
    co_return co_await ReadChat(channelId, ChatLinesShown);
}

// This is no coroutine: the reward is received at the call itself, not when the task is awaited,
// and its receipt becomes the change that is saved.
Task<Reply<>> SaveOfflineReward()
{
    return Api().SaveOfflineReward(Change::Of(ReceiveOfflineReward().receipt));
}

Task<Reply<DBData::PaymentInfo>> Buy(std::string idx)
{
    // The catalogues are loaded one by one and the search stops at the first hit, so an idx that
    // stood in two of them would be bought from the earlier.
    for (const Catalogue catalogue : {Catalogue::Main, Catalogue::Package, Catalogue::Event, Catalogue::Honor}) {
        Expect(co_await LoadCatalogue(catalogue), "The products cannot be loaded.");
        if (const DBData::Store* product = ProductsOf(catalogue).Find(idx)) {
            const std::optional<DBData::PaymentInfo> payment = co_await Buying(*product);
            Expect(payment.has_value(), "Nothing was bought.");
            co_return *payment;
        }
    }
    throw std::runtime_error(fmt::format("There is no product \"{}\". LoadStore and its siblings list them.", idx));
}

Task<Reply<DBData::GachaInfo>> DrawGear(std::string draw)
{
    // "weapon 30" gives the kind "weapon" and, from position 7, the count 30. Without a space the
    // kind takes the whole text, and the next substr throws because it would start past the end.
    const std::string kind = draw.substr(0, draw.find(' '));
    const int count = Parsed<int>(draw.substr(kind.size() + 1));
    const ClaimGuard guard = OnlyClaim();
    const int price = DrawPrice(kind, count).value();
    // This only spares a request that is bound to fail; no diamonds are deducted here.
    Expect(DataManager::Instance()->goods.diamond >= price, fmt::format("Diamonds needed: {}", price));
    co_return co_await Api().GetGacha(kind, count);
}

Task<Reply<DBData::GachaInfo>> OpenBonusBox()
{
    const ClaimGuard guard = OnlyClaim();
    // The guard is already held while the video runs, so no other claim can begin during it.
    if (World::Current().platform.facts.IsMobile())
        Expect(co_await RewardedVideo::Instance()->Watch(), "The video was not watched.");
    co_return co_await Api().GetAdsReward();
}

Task<Reply<DBData::VendingMachineInfo>> PullSlotMachine(int count)
{
    const ClaimGuard guard = OnlyClaim();
    Expect(DataManager::Instance()->goods.roulette >= count, fmt::format("Inhibitor pieces needed: {}", count));
    co_return co_await Api().LoadVendingMachine(count);
}

Task<Reply<GoodsReceipt>> ClaimMails()
{
    const ClaimGuard guard = OnlyClaim();
    std::vector<DBData::Post> mails = Expected(co_await Api().LoadPost()).data;
    // One unknown item is enough to leave the whole mail out, since a mail is claimed as a whole
    // and its other items cannot be taken alone.
    std::erase_if(mails, [](const DBData::Post& mail) {
        return std::ranges::any_of(
            mail.item, [](const auto& line) { return GameUtil::IsUnknown(*TableManager::Instance(), line); });
    });
    // Checked after the filter, so a box with nothing but unknown mails counts as empty too.
    Expect(!mails.empty(), "There is no mail.");
    // Without the minimum, resize would lengthen a short list with blank mails. What exceeds the
    // limit stays on the server for another call.
    mails.resize(std::min(mails.size(), DBData::MostIdsAtOnce));
    co_return co_await Api().ClaimPost(mails);
}

Task<Reply<DBData::RaidItem>> DrawRaidCards()
{
    return Api().SaveRaidReward({.level = 1,
                                 .rewardCount = 1,
                                 .raidId = SystemUtil::NewGuid(),
                                 .mode = "single",
                                 .rank = "1/1",
                                 .wave = "1",
                                 .nick = "gallery / gallery"});
}

} // namespace gallery
