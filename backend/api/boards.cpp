/*
 * Serves the notices and hands out the names of chat channels. The list of notices gives the
 * client addresses below NoticesPath, and ServeNotice answers those same addresses with a banner
 * or with the text of all notices.
 */
#include "backend/api/boards.h"

#include "backend/chat/chat_service.h"
#include "engine/asset/digest.h"
#include "game/data/wire/replies.h"

namespace backend {
namespace {

constexpr int Towns = 19;
constexpr size_t RaidChannelDigits = 16;

} // namespace

void ListNotices(Call& call)
{
    const std::string page = call.request.origin + std::string(NoticesPath);
    DBData::EventData board;
    for (const Notice& notice : call.data.Notices().notices)
        board.data.push_back({notice.title, notice.banner.empty() ? "" : page + notice.banner, page});
    call.Say(std::move(board));
}

Response ServeNotice(ServerData& data, std::string_view path)
{
    // The path must be at least as long as NoticesPath, or substr throws.
    const std::string_view name = path.substr(NoticesPath.size());
    std::string page;
    for (const Notice& notice : data.Notices().notices) {
        // A file is read only if a notice names it as its banner. The test for an empty name keeps
        // the page itself from matching a notice without a banner.
        if (!name.empty() && name == notice.banner)
            return {200, "image/png", std::string(data.Bytes("server", notice.banner))};
        page += fmt::format("{}\n\n{}\n\n\n", notice.title, notice.text);
    }
    return name.empty() ? Response{200, "text/plain; charset=utf-8", page} : Response::NotFound();
}

void ListChatChannels(Call& call)
{
    DBData::ChatListInfo channels;
    channels.channel.list = {{"World", std::string(WorldChannelId)}, {"Notice", std::string(NoticeChannelId)}};
    for (int town = 1; town <= Towns; ++town)
        channels.channel.list.push_back({fmt::format("Town_{}", town), fmt::format("town-{}", town)});
    call.Say(channels);
}

void NameRaidChannel(Call& call)
{
    // The same text always leads to the same channel, so players who send it meet there without a
    // stored list.
    call.Say(DBData::ChatIDInfo{.channelId = "raid-" + Sha256Hex(call.Text("channel")).substr(0, RaidChannelDigits)});
}

} // namespace backend
