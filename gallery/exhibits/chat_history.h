#pragma once

#include "gallery/gallery.h"

namespace gallery {

/// The latest lines of a chat channel that the player is in, the newest first. It connects the chat, for which he has
/// to be signed in and `game::ChatProject` has to be filled in. It throws if the lines cannot be had.
Task<std::string> ReadChat(std::string channelId, int limit);

} // namespace gallery
