#pragma once

#include "game/battle/player.h"
#include "game/core/event_bus.h"
#include "game/ui/multi_skin_preview.h"

namespace game {

/// The own avatar has walked into or out of a trigger; the value is the trigger's tag.
enum class AvatarContact { Entered, Left };

/// A member's hero in a room: `RoomClient::Main().Instantiate(NetworkPlayer::TemplateName, position)`. The own one is
/// `Fighter::Local()`, and the HUD steers it as it does the hero of the stage. The others are copies, which replay what
/// their owners tell and strike nothing.
///
/// It sees to its own set-up: it tells the room its name and look, also those who come later, and takes the camera of
/// every scene that it lives to see. Whoever shows a map bounds that camera. `MultiRefresh::ReadyPlayerList` is
/// published whenever one comes, goes or changes its look.
class NetworkPlayer : public Player {
public:
    static constexpr std::string_view TemplateName = "NetworkPlayer";

    /// None outside a room.
    static NetworkPlayer* Own();
    /// One for each member who has one, in the order they came.
    static std::vector<NetworkPlayer*> All();
    static NetworkPlayer* OfActor(int actorNumber);
    static NetworkPlayer* OfUser(std::string_view userId);

    bool IsMine() const;
    int ActorNumber() const { return ownerNumber; }
    /// Its member's nickname in the room, cut to a length that fits. It is plain text, to be shown `Raw`.
    std::string NickName() const;
    /// What it wears; empty until a copy has been told.
    const WornLook& Look() const;
    /// Its owner has reported that it is set up.
    bool IsInitSetting() const;

    /// Plain text, for ten seconds.
    void ShowSpeechBubble(std::string_view text);
    /// Like `StandAt`, but a copy also stays there until its owner tells another position.
    void PlaceAt(Vec2 position);
    /// Ends its lasting skills on this client.
    void CancelContinueBuffSkill();

    double totalDamage = 0; ///< Its share in a raid.
};

} // namespace game

CHANNEL(game::EventBus<game::AvatarContact, std::string>);
