/*
 * Decides what a client may ask for: which names make a room and with which options, what may be
 * created in it, how far positions reach and how large a call may be. The functions keep no state
 * and answer from the constants and the table of templates. What breaks a limit is mostly refused
 * with none, zero or false, while nicknames and property values are cleaned instead.
 */
#include "game/rooms/room_rules.h"

#include "engine/app/utf8.h"
#include "game/rooms/town_channels.h"

namespace game {
namespace {

constexpr size_t LongestRoomName = 48;
constexpr size_t LongestNickName = 32;
constexpr size_t MostProperties = 12;
constexpr size_t MostPropertyBytes = 512; ///< Of all keys and values of a room.
constexpr size_t LongestCallName = 48;
constexpr size_t LongestTemplateName = 48;
constexpr size_t MostArguments = 12;
constexpr size_t MostArgumentBytes = 1024; ///< Of all arguments of a call.
constexpr float FarthestPlace = 10'000;

constexpr std::string_view AvatarTemplate = "NetworkPlayer";
const std::string ChannelKey = "Number";

struct RoomTemplate {
    bool isOfRaid;
    std::string_view name;
    int mostCopies;
    bool isFamily = false; ///< Any ending may follow its name.
};

/// A change of master can bring a second town boss, which then removes itself. MultiRaidMonInfoData names the raid's
/// monsters and bosses.
constexpr RoomTemplate RoomTemplates[] = {
    {false, "TownBattleManager", 1},  {false, "TownBoss", 2},      {true, "OnlineRaidBattleManager", 1},
    {true, "RaidMonster", 200, true}, {true, "RaidBoss", 8, true},
};

std::string WithoutMarkup(std::string_view text)
{
    std::string plain = utf8::Repair(text);
    // The byte is taken as unsigned, because where char is signed the bytes of non-ASCII letters
    // are negative and would count as below a space. Only the signs themselves go, so "x<5"
    // becomes "x5".
    std::erase_if(plain, [](unsigned char byte) { return byte < ' ' || byte == '<' || byte == '>'; });
    return plain;
}

} // namespace

std::optional<RoomKind> KindOfRoom(std::string_view name)
{
    if (name == OfflineRoomName)
        return RoomKind::Offline;
    // A raid name that cleaning would change is refused and not mended, since rooms are found by
    // their exact name.
    if (name.starts_with(RaidRoomPrefix) && name.size() <= LongestRoomName && name == WithoutMarkup(name))
        return RoomKind::Raid;
    return ChannelOfRoom(name) != ChannelChoiceType::None ? std::optional(RoomKind::Town) : std::nullopt;
}

std::optional<RoomOptions> AcceptedOptions(std::string_view name, RoomOptions asked)
{
    // The options of a town channel are fixed, so whatever was asked is ignored.
    if (const ChannelChoiceType channel = ChannelOfRoom(name); channel != ChannelChoiceType::None)
        return RoomOptions{.maxPlayers = TownChannelPlayerCount,
                           .properties = {{{ChannelKey, std::to_string(static_cast<int>(channel))}}},
                           .lobbyKeys = {ChannelKey}};

    size_t bytes = 0;
    for (auto& [key, value] : asked.properties.values) {
        value = WithoutMarkup(value);
        bytes += key.size() + value.size();
    }
    // The bytes were counted after cleaning, so signs that were removed do not weigh on the limit.
    if (asked.maxPlayers < 1 || asked.maxPlayers > TownChannelPlayerCount || bytes > MostPropertyBytes ||
        std::max(asked.properties.values.size(), asked.lobbyKeys.size()) > MostProperties)
        return std::nullopt;
    std::erase_if(asked.lobbyKeys, [&](const std::string& key) { return !asked.properties.Has(key); });
    return asked;
}

int MostCopies(RoomKind kind, std::string_view templateName, bool isRoomObject)
{
    if (!isRoomObject)
        return templateName == AvatarTemplate ? 1 : 0;
    if (templateName.size() > LongestTemplateName)
        return 0;
    // An offline room counts as not of a raid, so it takes the town's templates. In a raid
    // "RaidMonster7" matches its family and gives 200, while "TownBoss2" matches nothing in any
    // room and gives 0.
    for (const auto& [isOfRaid, name, mostCopies, isFamily] : RoomTemplates)
        if ((isFamily ? templateName.starts_with(name) : templateName == name) && isOfRaid == (kind == RoomKind::Raid))
            return mostCopies;
    return 0;
}

bool IsWithinWorld(Vec2 position)
{
    // The edge itself is still inside. NaN fails every such comparison, so it counts as outside.
    return std::abs(position.x) <= FarthestPlace && std::abs(position.y) <= FarthestPlace;
}

size_t ArgumentBytes(const room_request::Call& call)
{
    size_t bytes = 0;
    for (const std::string& argument : call.arguments)
        bytes += argument.size();
    return bytes;
}

bool IsWithinLimits(const room_request::Call& call)
{
    return call.name.size() <= LongestCallName && call.arguments.size() <= MostArguments &&
           ArgumentBytes(call) <= MostArgumentBytes;
}

std::string PlainNickName(std::string_view nickName)
{
    // Cleaned before it is cut, so that removed signs do not use up the length.
    return std::string(utf8::Cut16(WithoutMarkup(nickName), LongestNickName));
}

} // namespace game
