#pragma once

#include "engine/record/record.h"
#include "game/game.h"

// What the room service and its clients both speak of.

namespace game {

/// Named values of a room or a member. Numbers and flags travel as their text.
struct Properties {
    std::map<std::string, std::string> values;
    FIELDS(values)

    bool Has(const std::string& key) const { return values.contains(key); }
    /// Empty if there is none.
    std::string Text(const std::string& key) const;
    /// 0 if there is none, or if it is no number.
    int Number(const std::string& key) const;
};

/// A room as the lobby lists it, or as its members see it. One that closes, hides or vanishes is listed once more.
struct RoomInfo {
    std::string name;
    int playerCount = 0;
    int maxPlayers = 0; ///< 0 means closed for good.
    bool isOpen = true;
    bool isVisible = true;
    Properties properties;
    FIELDS(name, playerCount, maxPlayers, isOpen, isVisible, properties)
};

struct RoomOptions {
    int maxPlayers = 0;
    bool isOpen = true;
    bool isVisible = true;
    Properties properties;
    std::vector<std::string> lobbyKeys; ///< The properties that the lobby sees.
    FIELDS(maxPlayers, isOpen, isVisible, properties, lobbyKeys)
};

struct RoomMember {
    int actorNumber = 0; ///< Rises from 1 and is never given twice in one room.
    std::string userId;  ///< The player's number on the game server, as the service knows it; the chat's sender id too.
    std::string nickName;
    bool isBackground = false;
    FIELDS(actorNumber, userId, nickName, isBackground)
};

/// `Exception` is a connection that has broken; `Other` one that never came about, or that the service has refused.
NAMED_ENUM(DisconnectCause, ByClient, ServerTimeout, ClientTimeout, Exception, Other)

/// What a client has exchanged with the service in all its connections, without the sockets' own framing.
struct RoomTraffic {
    size_t sentBytes = 0;
    size_t receivedBytes = 0;
};

/// Who gets a call on a networked object.
enum class To {
    Owner,       ///< Its member, or the master if it is the room's.
    Member,      ///< The one who is named when it is sent.
    Others,      ///< All but the sender.
    All,         ///< Through the service: the sender gets it back in the room's one order, if the object still lives.
    AllBuffered, ///< The same, and the controller's newest of its name is kept for those who come later.
    AllAtOnce,   ///< The others, and the sender inside the call that sends it.
};
ENUM_NAMES(To, Owner, Member, Others, All, AllBuffered, AllAtOnce)

} // namespace game
