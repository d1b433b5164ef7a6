#pragma once

#include "engine/app/event.h"
#include "game/core/singletons.h"
#include "game/rooms/room_visit.h"

#include <deque>

namespace game {

class ChatClient;
struct ChatMessage;
struct ChatRanks;

/// This game's id at the chat service, which the start fills in: `Service<ChatProject>()`.
struct ChatProject {
    std::string id;
};

/// Locality is the chat of the town channel or the raid room that the player is in.
enum class ChatType { World, Locality };

struct ChatLine {
    int64_t number; ///< Rising, and never given twice in a run.
    std::string text;
};

/// The latest lines of one `ChatType`, the oldest first.
using ChatLog = std::deque<ChatLine>;

/// The chat, for the whole run; `ChatPanel` shows it. It follows the player into a room when it hears
/// `ChannelType::ChatJoin`, which may come at any time: what cannot be entered yet is entered once the chat is
/// connected.
class ChattingControlManager : public Singletons<ChattingControlManager> {
public:
    ChattingControlManager();
    ~ChattingControlManager() override;

    /// For a player who is signed in. Once it is called, it does nothing until a `Disconnect`.
    void Connect();
    /// Hangs up for good, as the game does when the server has shut the player out.
    void Disconnect();

    /// Leaves the chat of the town channel or the raid room, and turns to the world's. Every end of the room's
    /// connection does so.
    void ExitTownChat();
    /// Leaves the world's channel and the notices', but not the room's. The next connection enters them again.
    void AllExitChat();
    bool HasLocality() const { return currentTownChannel != ChannelChoiceType::None || !currentChannelID.empty(); }
    /// Which lines are shown, and where the player's own go. Without a locality it is always the world.
    void ChoiceView(ChatType type);
    ChatType CurrentChatType() const { return currentChatType; }

    /// The player's own words. They are shown when the service brings them back.
    void SendChatText(std::string text);
    /// Posts an invitation to a raid room to the world. The text is translated already.
    void SendRaidChatText(std::string text);
    /// Tells the world that the player has won this item in a raid. Its name is translated already.
    void SendGetItemText(std::string itemName);
    /// Shows a line in the system's colour to this player alone: in both logs, or only in the current one.
    void SendSystemText(std::string_view text, bool allChatType = true);
    /// The latest lines of a channel that the player is in, the newest first; none if they could not be had.
    Task<std::optional<std::vector<ChatMessage>>> GetMessage(std::string channelID, int limit);
    /// Asks the server for the rank that labels the player's lines.
    void RefreshMyRank();

    /// Puts the welcome on the chat button, in the next frame.
    void SetChatDefaultMsg();
    const ChatLog& LogOf(ChatType type) const { return logs[static_cast<size_t>(type)]; }
    const std::string& Preview() const { return preview; }

    /// The current log, the preview, the current type or the locality has changed.
    Event<> onChanged;

private:
    void OnCreated() override;
    void OnConnected();
    Routine GetChannels();
    void EnterLocalityChat(ChannelChoiceType townChannel, std::string raidChannel);
    void FollowLocality();
    std::string WantedLocality() const;

    Routine LoadMyRank();
    Routine SendOnceRanked(void (ChattingControlManager::*send)(std::string), std::string text);
    ChatRanks Ranks() const;
    /// To the world; false if that could not be.
    bool Announce(const std::string& line);

    void OnMessageReceived(const std::string& channel, const ChatMessage& message);
    Task<std::vector<ChatMessage>> GetHistory(std::string channel, int limit);
    void ShowHistory(const std::vector<ChatMessage>& messages);
    void ShowLateNotices(const std::vector<ChatMessage>& messages);
    void RaiseBubble(const ChatMessage& message, ChatType type);
    void ShowToAll(const std::string& line);
    void AddMessage(ChatType type, std::string line);
    void ChangeChatBtnText(std::string_view line);

    std::unique_ptr<ChatClient> client;
    bool hasStarted = false;
    bool hasShownLateNotices = false;
    RoutineGroup listing{this, Step::RealTime};

    std::map<std::string, std::string> channelIds; ///< By name, as the game server lists them.
    std::string worldChannel;
    std::string noticeChannel;
    std::string localityChannel;
    ChannelChoiceType currentTownChannel = ChannelChoiceType::None;
    std::string currentChannelID; ///< Of the raid room.

    std::array<ChatLog, 2> logs;
    int64_t lineCount = 0;
    ChatType currentChatType = ChatType::World;
    std::string preview;
    std::optional<int> myRank; ///< None until it is loaded; 0 for a player without a rank today.
    bool showBubble = false;   ///< The first line from the room raises none, also after an announcement.
};

} // namespace game
