#pragma once

#include "game/game.h"

namespace game::DBData {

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

/// The purse.
struct Goods {
    double gold = 0;
    double diamond = 0;
    int64_t majang = 0;   ///< Magic stones.
    int64_t roulette = 0; ///< Inhibitor pieces.
    int64_t buffCoin = 0; ///< Force stones.
    int64_t key = 0;      ///< Dungeon keys.
    int64_t skill = 0;    ///< Skill points.
    double moonstone = 0;
    double soulstone = 0;
    int64_t chipCoin = 0;   ///< The roulette's coins.
    int64_t eventCoin = 0;  ///< April Fools' boxes.
    int64_t event2Coin = 0; ///< April Fools' coins.
    int64_t seasonPass = 0; ///< Not 0 once the pass is bought.
    int64_t eventPass = 0;  ///< Likewise.
    int64_t raidCoin = 0;
    int64_t mileage = 0;
    double linkCoin = 0;
    int64_t honorCoin = 0;
    int64_t honor2Coin = 0;    ///< Honor medals.
    int64_t artifactCoin = 0;  ///< Artifact bundles.
    int64_t artifact2Coin = 0; ///< Artifact shards.
    int64_t artifact3Coin = 0; ///< Mana bricks.
    int64_t awakenCoin = 0;
    FIELDS(gold, diamond, majang, roulette, Keyed(buffCoin, "buff_coin"), key, skill, moonstone, soulstone,
           Keyed(chipCoin, "chip_coin"), Keyed(eventCoin, "event_coin"), Keyed(event2Coin, "event2_coin"),
           Keyed(seasonPass, "season_pass"), Keyed(eventPass, "event_pass"), Keyed(raidCoin, "raid_coin"), mileage,
           Keyed(linkCoin, "link_coin"), Keyed(honorCoin, "honor_coin"), Keyed(honor2Coin, "honor2_coin"),
           Keyed(artifactCoin, "artifact_coin"), Keyed(artifact2Coin, "artifact2_coin"),
           Keyed(artifact3Coin, "artifact3_coin"), Keyed(awakenCoin, "awaken_coin"))
};

/// The purse on its way to the server: each amount as an enciphered text, under its key in `Goods`.
using GoodsData = std::map<std::string, std::string>;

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
    std::string last; ///< When the last one was made.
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
