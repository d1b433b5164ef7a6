#pragma once

#include "engine/scene/messages.h"
#include "game/game.h"

#include <chrono>

namespace game {

/// A message whose exact type is its channel: `EventBus<UI>` and `EventBus<UI, float>` never meet.
template <class T, class T2 = void>
struct EventBus {
    T event;
    T2 value;
};

template <class T>
struct EventBus<T, void> {
    T event;
};

using engine::Publish;
using engine::Subscribe;

/// `Publish(UI::TopGoodsRefresh);`
template <class T>
    requires IsChannel<EventBus<T>>
void Publish(T event)
{
    engine::Publish(EventBus<T>{event});
}

/// `Publish(UI::EventPopup, timeAway);`
template <class T, class T2>
    requires IsChannel<EventBus<T, T2>>
void Publish(T event, T2 value)
{
    engine::Publish(EventBus<T, T2>{event, std::move(value)});
}

/// Listens for one event only: `Subscribe(*this, UI::TopGoodsRefresh, [this] { Refresh(); });`
template <class T>
    requires IsChannel<EventBus<T>>
void Subscribe(const Mortal& owner, T event, std::function<void()> handler)
{
    engine::Subscribe<EventBus<T>>(owner, [event, handler = std::move(handler)](const EventBus<T>& message) {
        if (message.event == event)
            handler();
    });
}

/// The same with a value: `Subscribe<TimeSpan>(*this, UI::EventPopup, [this](TimeSpan timeAway) { Greet(timeAway); });`
template <class T2, class T>
    requires IsChannel<EventBus<T, T2>>
void Subscribe(const Mortal& owner, T event, std::type_identity_t<std::function<void(const T2&)>> handler)
{
    engine::Subscribe<EventBus<T, T2>>(owner, [event, handler = std::move(handler)](const EventBus<T, T2>& message) {
        if (message.event == event)
            handler(message.value);
    });
}

/// For a screen that is filled whenever it is shown, and need not follow while it is hidden.
template <class T>
    requires IsChannel<EventBus<T>>
void SubscribeWhileShown(const Component& screen, T event, std::function<void()> handler)
{
    Subscribe(screen, event, [&screen, handler = std::move(handler)] {
        if (screen.IsActive())
            handler();
    });
}

using TimeSpan = std::chrono::seconds;

// What many folders tell each other. A new message is declared in the first folder that uses it.

enum class UI {
    UpdateLoadingBarBasic,         ///< Shows the loading panel, whose gauge follows the loading.
    UpdateLoadingBarWaitTrueUntil, ///< Shows it, and it fills its gauge and closes by itself.
    UpdateLoadingBarClose,
    AdsGachaViewRefresh,
    TopGoodsRefresh,
    SkillSlotRefresh,
    EquipPopupRefresh,
    EventPopup,
    MoonStoneRefresh,
    ChannelRefresh,
    DefenseDmgRefresh,
};

/// The list of that name has changed; its page reads its rows again.
enum class List {
    Weapon,
    Costume,
    Skill,
    Hat,
    Armor,
    Stage,
    Store,
    Post,
    Quest,
    Tutorial,
    Opening,
    PassInDay,
    PassInSeason,
    PassInEvent,
    PetSkill,
    EventQuest,
    Orora,
    Artifact,
    Crafting,
    Ring,
    Guide,
};

/// Something was put on.
enum class Register {
    CostumeRefresh,
    OroraRefresh,
    Skill, ///< The skill whose details are shown is to be put into a slot.
};

/// A day of attendance or a ring has come to the player.
enum class Receive { Attendance, Ring };

enum class NotificationType { On, Off, Check };
enum class ResetDungeon { PlayCountRefresh };
enum class ToolTipBind { Hide };

enum class PlayerSkin { Costume };

enum class ElementSlot { Slot1Run, Slot2Run, Slot3Run };

} // namespace game

// A channel that carries a type of another folder is declared beside that type.
CHANNEL(game::EventBus<game::UI>);
CHANNEL(game::EventBus<game::UI, float>);          // always 0, see `TellLoadingPanel`
CHANNEL(game::EventBus<game::UI, game::TimeSpan>); // the time away
CHANNEL(game::EventBus<game::List>);
CHANNEL(game::EventBus<game::List, bool>); // whether to sort its rows anew and save them, as when a goal was reached
CHANNEL(game::EventBus<game::List, int>);
CHANNEL(game::EventBus<game::Register>);
CHANNEL(game::EventBus<game::Receive>);
CHANNEL(game::EventBus<game::NotificationType, std::string>); // a red dot's key
CHANNEL(game::EventBus<game::ResetDungeon>);
CHANNEL(game::EventBus<game::ToolTipBind>);
CHANNEL(game::EventBus<game::PlayerSkin>);
CHANNEL(game::EventBus<game::ElementSlot>);
