/*
 * Keeps the player in the right chat channels and turns what arrives into two short logs and a
 * preview line. Once the client is connected, the channel list is fetched, the world, notice and
 * locality channels are entered, and the history is shown. The wanted town channel or raid room is
 * stored apart from the channel actually entered, so a room may be chosen before the list is
 * there; FollowLocality brings the two together. Player lines wait until a rank is known, and
 * incoming ones pass the block list before they reach a log.
 */
#include "game/chat/chat.h"

#include "game/avatar/network_player.h"
#include "game/chat/chat_block_list.h"
#include "game/chat/chat_client.h"
#include "game/chat/chat_lines.h"
#include "game/core/audio_manager.h"
#include "game/core/parse_number.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/hud_messages.h"
#include "game/rooms/room_client.h"
#include "game/server/network_manager.h"
#include "game/ui/stage_gate.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

// For each log by itself, so a busy world does not push out the lines of the room.
constexpr size_t MostShownLines = 50;
constexpr double ListRetrySeconds = 1;
constexpr double HistoryRetrySeconds = 0.5;
constexpr int HistoryOfRetry = 10;
/// Whoever comes so late still reads a notice, such as that the server restarts in ten minutes.
constexpr int NoticeLasts = 10 * 60;
constexpr int MostLateNotices = 10;

constexpr std::string_view Welcome = "<안내> 게이트워드 온라인에 오신것을 환영합니다.";
constexpr std::string_view NotSent = "메시지를 보내지 못했습니다.";

const GameData::Account& Account()
{
    return DataManager::Instance()->account;
}

int RankIn(const std::vector<DBData::RaidUser>& rows)
{
    // Having no row and having a rank that is not a number both count as 0, no rank.
    return rows.empty() ? 0 : ParseNumber<int>(rows.front().rank).value_or(0);
}

int GetDayRank()
{
    return RankIn(DataManager::Instance()->userInfoMyRank.day);
}

void Tell(std::string_view toast)
{
    UIManager::Instance()->ShowToast(Tr(toast));
}

/// A toast tells the player who may not.
bool MaySpeak()
{
    const bool isMuted = GameUtil::IsTrue(Account().chatBlock);
    if (isMuted)
        Tell("채팅이 차단된 사용자 입니다. 문의사항은 고객센터에 문의바랍니다.");
    return !isMuted;
}

StageGate ChatGate()
{
    // Without the table row the gate asks for stage 0.
    const TableData::Common* lock = TableManager::Instance()->commonData.GetStageUnLock("chatting");
    return {static_cast<int64_t>(lock ? lock->value1 : 0), "{0}스테이지 돌파 완료 후 채팅이 가능합니다"};
}

/// Operators write texts that the game may know in the player's language.
std::string TranslatedContent(const ChatMessage& message)
{
    return Tamed(Service<Translator>().Translate(message.content));
}

std::string FirstIdNamed(const std::vector<DBData::Channel>& channels, std::string_view part)
{
    // The name need only contain the part, and the first match wins, so the order of the server's
    // list decides between several.
    for (const DBData::Channel& channel : channels)
        if (channel.name.find(part) != part.npos)
            return channel.id;
    return "";
}

} // namespace

ChattingControlManager::ChattingControlManager() : client(std::make_unique<ChatClient>()) {}

ChattingControlManager::~ChattingControlManager() = default;

void ChattingControlManager::OnCreated()
{
    // The same event key carries two types: a town channel by its enum, a raid room by its chat
    // id. Choosing the present place again is ignored, as entering would clear the locality's log.
    Subscribe<ChannelChoiceType>(*this, ChannelType::ChatJoin, [this](ChannelChoiceType channel) {
        if (GetChannelValidation(channel) && channel != currentTownChannel)
            EnterLocalityChat(channel, "");
    });
    Subscribe<std::string>(*this, ChannelType::ChatJoin, [this](const std::string& id) {
        if (!id.empty() && id != currentChannelID)
            EnterLocalityChat(ChannelChoiceType::None, id);
    });
    RoomClient::Main().onDisconnected.Listen(*this, [this](DisconnectCause) { ExitTownChat(); });
    Subscribe(*this, PlayerInfoChange::NickName, [this] { client->SetNickName(Account().nick); });

    client->onConnected.Listen(*this, [this] { OnConnected(); });
    client->onMessageReceived.Listen(*this, std::bind_front(&ChattingControlManager::OnMessageReceived, this));
    client->onLineRefused.Listen(*this, [](ChatError error) {
        Tell(error == ChatError::TooFast ? "채팅이 너무 빠릅니다. 잠시 후 입력해 주세요." : NotSent);
    });
    NetworkManager::Instance()->shutOut.Listen(*this, [this] { Disconnect(); });
}

// Connection and channels

void ChattingControlManager::Connect()
{
    const std::string& project = Service<ChatProject>().id;
    // The flag is only set once there is a project id, so a call that comes too early does not use
    // up the start.
    if (project.empty() || std::exchange(hasStarted, true))
        return;
    SendSystemText(Tr(Welcome).ToString());
    client->Connect(project);
}

void ChattingControlManager::Disconnect()
{
    // A later Connect may start afresh. The listing is stopped before the client, or a retry still
    // waiting would go on to enter channels after the hang-up.
    hasStarted = false;
    listing.Stop();
    client->Disconnect();
}

void ChattingControlManager::OnConnected()
{
    client->SetNickName(Account().nick);
    // Restarting drops a listing left over from an earlier connection, so that only one at a time
    // fills the channel ids.
    listing.Restart(GetChannels());
}

Routine ChattingControlManager::GetChannels()
{
    auto listed = co_await NetworkManager::API().LoadChatList();
    // There is no limit to the retries; only a reply, a restart or Disconnect ends them.
    while (!listed) {
        co_await Seconds(ListRetrySeconds);
        listed = co_await NetworkManager::API().LoadChatList();
    }

    channelIds.clear();
    for (const DBData::Channel& channel : listed->channel.list)
        channelIds.emplace(channel.name, channel.id);
    worldChannel = FirstIdNamed(listed->channel.list, "World");
    noticeChannel = FirstIdNamed(listed->channel.list, "Notice");
    client->Enter(worldChannel);
    client->Enter(noticeChannel);
    // A place chosen before the list arrived could not be turned into a channel id until now.
    FollowLocality();

    ShowHistory(co_await GetHistory(worldChannel, MostChatHistory));
    // Notices are shown once, even if the client connects again. An empty history may also mean
    // that the channel was left while asking, so it only counts as shown if the client is still in
    // it.
    if (!hasShownLateNotices) {
        ShowLateNotices(co_await GetHistory(noticeChannel, MostLateNotices));
        hasShownLateNotices = client->IsIn(noticeChannel);
    }
}

void ChattingControlManager::EnterLocalityChat(ChannelChoiceType townChannel, std::string raidChannel)
{
    // This must come before the fields change, as it asks about the place being left. Without one,
    // the log keeps the system lines and notices it has gathered.
    if (HasLocality())
        logs[static_cast<size_t>(ChatType::Locality)].clear();
    currentTownChannel = townChannel;
    currentChannelID = std::move(raidChannel);
    // Both calls read the fields just set. With neither a town nor a raid room, the first leaves
    // the old channel and the second falls back to the world.
    FollowLocality();
    ChoiceView(ChatType::Locality);
}

void ChattingControlManager::ExitTownChat()
{
    // Without a locality there is nothing to leave, and the view and preview stay untouched.
    if (HasLocality())
        EnterLocalityChat(ChannelChoiceType::None, "");
}

void ChattingControlManager::AllExitChat()
{
    ChoiceView(ChatType::Locality);
    client->Leave(worldChannel);
    client->Leave(noticeChannel);
}

void ChattingControlManager::FollowLocality()
{
    const std::string wanted = WantedLocality();
    // The exchange hands the old id to Leave and stores the new one.
    if (wanted != localityChannel)
        client->Leave(std::exchange(localityChannel, wanted));
    // Also called when the id has not changed, since a new connection has to enter the same room
    // again.
    client->Enter(localityChannel);
}

std::string ChattingControlManager::WantedLocality() const
{
    // A raid room goes before a town channel. A town's id is looked up by the prefix and the
    // number of its enum value; a name not listed, or not listed yet, gives an empty id.
    if (currentChannelID.empty()) {
        const auto town = channelIds.find(fmt::format("{}{}", TownRoomPrefix, static_cast<int>(currentTownChannel)));
        return town == channelIds.end() ? "" : town->second;
    }
    // The id of a raid's chat comes from the room's master, who must not lead anyone into a public channel.
    const bool isPublic =
        std::ranges::any_of(channelIds, [this](const auto& listed) { return listed.second == currentChannelID; });
    // As long as the list is empty, a raid id cannot be checked against the public channels, so it
    // is held back. GetChannels asks again once the list is filled.
    return channelIds.empty() || isPublic ? "" : currentChannelID;
}

void ChattingControlManager::ChoiceView(ChatType type)
{
    // Asking for the locality without being in one gives the world, which callers rely on when
    // they leave a room.
    currentChatType = HasLocality() ? type : ChatType::World;
    const ChatLog& lines = LogOf(currentChatType);
    ChangeChatBtnText(lines.empty() ? "" : lines.back().text);
}

// Sending

void ChattingControlManager::SendChatText(std::string text)
{
    // The silent refusals come first, then the mute, then the stage gate, so a muted player is
    // told only of the mute.
    if (text.empty() || UIManager::Instance()->IsOpenUI(UIType::PopupChatBlock) || !MaySpeak() || !ChatGate().Admit())
        return;
    PlaySound(Sfx::Click);
    // Without a rank the line cannot be labelled. The text is handed to a routine that loads the
    // rank and calls this method again, so the checks above run a second time.
    if (!myRank)
        Start(SendOnceRanked(&ChattingControlManager::SendChatText, text));
    else if (!client->Send(currentChatType == ChatType::World ? worldChannel : localityChannel,
                           PlayerLine(Ranks(), Account().nick, text)))
        Tell(NotSent);
}

void ChattingControlManager::SendRaidChatText(std::string text)
{
    if (!MaySpeak())
        return;
    PlaySound(Sfx::Click);
    // As in SendChatText, the text waits for the rank, but an invitation is not held to the chat's
    // stage gate and goes to the world whatever the view.
    if (!myRank)
        Start(SendOnceRanked(&ChattingControlManager::SendRaidChatText, text));
    else if (!Announce(RaidLine(Ranks(), Account().nick, text)))
        Tell(NotSent);
}

void ChattingControlManager::SendGetItemText(std::string itemName)
{
    // This line is sent by the game, not typed, so a muted player gets no toast and a failure is
    // not reported. It carries no rank and need not wait for one.
    if (!GameUtil::IsTrue(Account().chatBlock))
        Announce(ItemLine(Account().nick, itemName));
}

bool ChattingControlManager::Announce(const std::string& line)
{
    const bool isSent = client->Send(worldChannel, line);
    // The next message from a speaker who is present then raises no bubble, and sets the flag
    // again.
    if (isSent)
        showBubble = false;
    return isSent;
}

Routine ChattingControlManager::SendOnceRanked(void (ChattingControlManager::*send)(std::string), std::string text)
{
    // Without a reply, the rank of the sign-in will do.
    co_await NetworkManager::API().LoadMyRank();
    // The rank must be set before the call below, or the method would find none and start this
    // routine again. A negative rank becomes 0.
    myRank = std::max(GetDayRank(), 0);
    (this->*send)(text);
}

void ChattingControlManager::RefreshMyRank()
{
    Start(LoadMyRank());
}

Routine ChattingControlManager::LoadMyRank()
{
    // Only a real rank replaces the old one. After a failure or a rank of 0 the former value
    // stays, even if that is none.
    if (co_await NetworkManager::API().LoadMyRank() && GetDayRank() >= 1)
        myRank = GetDayRank();
}

ChatRanks ChattingControlManager::Ranks() const
{
    // Reads myRank without a test, so callers must make sure that it is set, as both send methods
    // do.
    return {.week = RankIn(DataManager::Instance()->userInfoMyRank.week),
            .day = GetDayRank(),
            .myRank = *myRank,
            .hasScore = Account().maxRaid > 0,
            .chatRankView = TableManager::Instance()->commonData.GetChatRankView()};
}

// Receiving

Task<std::optional<std::vector<ChatMessage>>> ChattingControlManager::GetMessage(std::string channelID, int limit)
{
    return client->GetMessage(std::move(channelID), limit);
}

/// Asks until it has an answer, or the channel is left.
Task<std::vector<ChatMessage>> ChattingControlManager::GetHistory(std::string channel, int limit)
{
    auto messages = co_await GetMessage(channel, limit);
    // No value means no answer and is asked again; an empty list is an answer and ends the loop.
    // Retries ask for only 10 lines, whatever the first limit was.
    while (!messages && client->IsIn(channel)) {
        co_await Seconds(HistoryRetrySeconds);
        messages = co_await GetMessage(channel, HistoryOfRetry);
    }
    co_return messages.value_or(std::vector<ChatMessage>());
}

void ChattingControlManager::OnMessageReceived(const std::string& channel, const ChatMessage& message)
{
    const std::string line = message.IsNotice() ? NoticeLine(Tamed(message.content)) : Tamed(message.content);
    // The filter sees the whole line, not just the words spoken. Notices are exempt, and a blocked
    // line returns here before it can raise a bubble.
    if (!message.IsNotice() && Service<ChatBlockList>().GetBlockFilter(line))
        return;
    if (channel == noticeChannel)
        return ShowToAll(line);

    // Whatever is neither the notice nor the world channel is taken for the locality.
    const ChatType type = channel == worldChannel ? ChatType::World : ChatType::Locality;
    RaiseBubble(message, type);
    AddMessage(type, line);
    if (type == currentChatType)
        ChangeChatBtnText(line);
}

void ChattingControlManager::ShowHistory(const std::vector<ChatMessage>& messages)
{
    // The service gives the newest first while a log holds the oldest first, hence the way
    // backwards.
    for (auto message = messages.rbegin(); message != messages.rend(); ++message) {
        const std::string content = TranslatedContent(*message);
        if (message->IsNotice())
            AddMessage(ChatType::World, NoticeLine(content));
        else if (!Service<ChatBlockList>().GetBlockFilter(content))
            AddMessage(ChatType::World, content);
    }
    onChanged();
}

void ChattingControlManager::ShowLateNotices(const std::vector<ChatMessage>& messages)
{
    // A notice 599 seconds old is still shown, one of 600 is not, nor is one with a negative age.
    for (auto message = messages.rbegin(); message != messages.rend(); ++message)
        if (message->secondsAgo >= 0 && message->secondsAgo < NoticeLasts)
            for (const ChatType type : {ChatType::World, ChatType::Locality})
                AddMessage(type, NoticeLine(TranslatedContent(*message)));
    onChanged();
}

void ChattingControlManager::RaiseBubble(const ChatMessage& message, ChatType type)
{
    NetworkPlayer* speaker = NetworkPlayer::OfUser(message.senderId);
    // The flag is set by a message of either type as soon as its speaker is present, as the
    // exchange runs before the type is tested. Only a locality line can then show a bubble.
    if (speaker && std::exchange(showBubble, true) && type == ChatType::Locality)
        speaker->ShowSpeechBubble(SpokenPartOf(Tamed(message.content)));
}

void ChattingControlManager::SendSystemText(std::string_view text, bool allChatType)
{
    if (text.empty())
        return;
    const std::string line = SystemLine(text);
    if (allChatType)
        return ShowToAll(line);
    AddMessage(currentChatType, line);
    ChangeChatBtnText(line);
}

void ChattingControlManager::ShowToAll(const std::string& line)
{
    AddMessage(ChatType::World, line);
    AddMessage(ChatType::Locality, line);
    // The preview changes whichever log is in view, since the line is in both.
    ChangeChatBtnText(line);
}

void ChattingControlManager::AddMessage(ChatType type, std::string line)
{
    // The enum value is the index, so a further ChatType needs a larger array.
    ChatLog& lines = logs[static_cast<size_t>(type)];
    if (lines.size() >= MostShownLines)
        lines.pop_front();
    // Both logs draw on one counter, so a notice shown in both gets two different numbers.
    lines.push_back({++lineCount, std::move(line)});
}

void ChattingControlManager::SetChatDefaultMsg()
{
    // Only the preview is set; no line is added to a log.
    CallLater("welcome", 0, [this] { ChangeChatBtnText(SystemColored(Tr(Welcome).ToString())); });
}

void ChattingControlManager::ChangeChatBtnText(std::string_view line)
{
    preview = PreviewOf(line);
    onChanged();
}

} // namespace game
