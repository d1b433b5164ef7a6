#pragma once

#include "game/game.h"

namespace game::DBData {

struct Goods;

/// The account as the server sends it, with some numbers as texts.
struct Account {
    std::string nick;
    std::string level;
    int draw = 0;
    int drawOrora = 0;
    int stage = 0; ///< 0 on a new account.
    int maxStage = 0;
    double maxRaid = 0;
    std::string refreshTime;
    std::string adBlock;
    std::string chatBlock;
    std::string petOpen;
    std::string isTest;
    std::string jobPage;
    std::string defenseDate;
    std::string maxDefense;
    FIELDS(nick, Lenient(level, "1"), draw, Keyed(drawOrora, "draw_orora"), stage, Keyed(maxStage, "maxstage"),
           Keyed(maxRaid, "maxraid"), Keyed(refreshTime, "refresh_time"), Keyed(adBlock, "ad_block"),
           Keyed(chatBlock, "chat_block"), Keyed(petOpen, "pet_open"), Keyed(isTest, "is_test"),
           Keyed(jobPage, "jobpage"), Keyed(defenseDate, "defensedate"), Keyed(maxDefense, "maxdefense"))
};

/// One line of a reward.
struct GoodsItem {
    std::string type; ///< A goods code, "equip", "costume" or "artifact".
    std::string code; ///< Which item, costume or artifact piece.
    std::string count;
    FIELDS(type, code, count)
};

/// Today's draws that were paid for by watching an advertisement.
struct Adrand {
    static constexpr int NoneLeft = 1000; ///< A count that no day allows.

    int count = 0;
    std::string last; ///< When the last one was made, or else the server first saw the day.
    FIELDS(count, last)
};

/// A row of whatever else the game wants the server to keep for a player.
struct ConfigData {
    std::string key;
    std::string type;
    std::string condition1;
    std::string condition2;
    float value1 = 0;
    float value2 = 0;
    FIELDS(key, type, condition1, condition2, value1, value2)

    auto Id() const { return std::tie(key, type); }
};

} // namespace game::DBData
