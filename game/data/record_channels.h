#pragma once

#include "game/core/event_bus.h"
#include "game/data/records.h"

namespace game {

/// A row hands its page the very record that the player holds (see `OwnedList::Share`), so that the page can change it.
template <class Event, class Record>
using RecordBus = EventBus<Event, std::shared_ptr<Record>>;

enum class ArtifactView { Refresh };
enum class NotifyInfo { Book, Costume };

} // namespace game

CHANNEL(game::RecordBus<game::Receive, game::GameData::Ring>);
CHANNEL(game::RecordBus<game::ArtifactView, game::GameData::Artifact>);
CHANNEL(game::RecordBus<game::NotifyInfo, game::GameData::Book>);
CHANNEL(game::RecordBus<game::NotifyInfo, game::GameData::Costume>);
