/*
 * Creates players, brings them up to the present day, and checks the lists that are kept for them
 * as MessagePack.
 */
#include "backend/api/player.h"

#include "game/data/uploads.h"
#include "game/data/wire/player_replies.h"

#include <algorithm>

namespace backend {

void Player::Send(const Letter& letter, ServerTime now)
{
    // Put in front to keep the newest first. The end is stored as text, which `CatchUp` compares
    // with the present time.
    mail.insert(mail.begin(), {.idx = NewId(),
                               .title = letter.title,
                               .content = letter.content,
                               .endDate = GameUtil::DateTimeText(now + std::chrono::days(letter.days)),
                               .item = letter.item});
}

void Player::CatchUp(ServerTime now)
{
    // The new day is noted at once, as the clock may step back over midnight before its first draw.
    if (const auto last = GameUtil::GetDateTimeFormat(adrand.last); !last || GameUtil::HasDayTurned(*last, now))
        adrand = {.last = GameUtil::DateTimeText(now)};
    std::erase_if(mail, [nowText = GameUtil::DateTimeText(now)](auto& post) { return post.endDate <= nowText; });
}

Player NewPlayer(ServerData& data, ServerTime now)
{
    Player player{.user = {.level = "1",
                           .adBlock = "N",
                           .chatBlock = "N",
                           .petOpen = "N",
                           .isTest = "N",
                           .jobPage = "0",
                           .maxDefense = "0"},
                  .money = data.Gifts().startMoney,
                  .startGame = "N"}; // Without a last save, as who has never played has not been away either.
    for (const Letter& letter : data.Gifts().welcome)
        player.Send(letter, now);
    return player;
}

bool IsList(std::string_view key, std::string_view bytes)
{
    if (std::ranges::count(FormKeys(), key) == 0 || !IsMessagePack(bytes))
        return false;
    // `front()` needs at least one byte, so the check above must come first. The first byte tells
    // the type: a short map or array keeps its size in the low four bits, so 0x83, a map of three,
    // becomes 0x8 when shifted; the longer forms have bytes of their own.
    const uint8_t format = bytes.front();
    const bool isMap = format >> 4 == 0x8 || format == 0xde || format == 0xdf;
    const bool isArray = format >> 4 == 0x9 || format == 0xdc || format == 0xdd;
    return key == "system_ability" ? isMap : isArray;
}

void ExpectReadable(const std::map<std::string, std::string>& lists, std::string_view source)
{
    // The lists are joined into one map, as the client gets them, and decoded only for the error
    // that this may throw; the result is dropped.
    MessagePackMap player;
    for (const auto& [key, bytes] : lists)
        player.AddPacked(key, bytes);
    FromMessagePack<DBData::UserInfo>(player.Bytes(), source);
}

} // namespace backend
