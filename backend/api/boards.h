#pragma once

#include "backend/api/call.h"

/// Where players read and write: the notice board, and the names of the chat channels.
namespace backend {

/// Below it lie the banners, and at it the page that they lead to.
constexpr std::string_view NoticesPath = "/notices/";

void ListNotices(Call& call);
Response ServeNotice(ServerData& data, std::string_view path);

void ListChatChannels(Call& call);
void NameRaidChannel(Call& call);

} // namespace backend
