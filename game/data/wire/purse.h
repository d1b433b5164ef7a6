#pragma once

#include "game/game.h"

namespace game::DBData {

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

} // namespace game::DBData
