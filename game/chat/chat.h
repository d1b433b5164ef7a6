#pragma once

#include "engine/widget/text.h"
#include "game/core/singletons.h"

namespace game {

/// The chat, for the whole run. It follows the player into a room when it hears `ChannelType::ChatJoin`, which may
/// come at any time: what cannot be entered yet is entered as soon as the chat is connected.
class ChattingControlManager : public Singletons<ChattingControlManager> {
public:
    /// Leaves the chat of the town channel or the raid room, and turns to the world's.
    void ExitTownChat();
    /// Puts the welcome on the chat button, in the next frame.
    void SetChatDefaultMsg();
    /// Posts an invitation to a raid room to the world. The text is translated already.
    void SendRaidChatText(std::string text);
    /// Tells the world that the player has won this item in a raid. Its name is translated already.
    void SendGetItemText(std::string itemName);
};

} // namespace game
