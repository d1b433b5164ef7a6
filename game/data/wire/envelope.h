#pragma once

#include "game/data/wire/menu.h"

/// The records that travel between the game and its server, as MessagePack maps. An empty text is an absent one,
/// flags that are texts read "Y" or "N", and times read "yyyy-MM-dd HH:mm:ss". Members outside a record's list never
/// travel; `Id` tells it from the others of its list.
namespace game::DBData {

/// The features that the server has shut, and why.
struct Rock {
    std::string code;
    std::string msg;  ///< Shown to a player who opens a shut feature.
    std::string link; ///< A page that tells more.
    std::optional<Menu> menu;
    FIELDS(Lenient(code), Lenient(msg), Lenient(link), Lenient(menu, Menu::AllShut()))
};

/// The envelope: what every reply carries, in one map with its own members.
struct BaseData {
    std::string status; ///< "SUCESS" (so spelt), or "FAIL" with an `ecode`.
    std::string ecode;
    std::string msg;
    std::string updateMsg;
    std::string version;   ///< The accepted client versions, joined by "|", the newest last.
    std::string blockDate; ///< When a suspension ends.
    std::string storeLink;
    std::string sTime; ///< The server's time.
    std::string hotTime;
    int yoil = 0; ///< The server's weekday: 0 is Sunday.
    std::string noticeView;
    std::string refreshTime;  ///< The player's last daily reset.
    std::string lastUpdate;   ///< The player's last save.
    std::optional<Rock> rock; ///< Without it, nothing is shut.
    std::string quit;         ///< Whether there is a notice of the game's end, at `quitLink`.
    std::string quitTitle;    ///< One more accepted client version.
    std::string quitLink;
    std::string max; ///< The best infinite defense, in the reply to its save.
    std::string goldBuff;
    std::string attackBuff;
    std::string majangBuff;
    std::string equipBuff;
    std::string goldBuffDate;
    std::string attackBuffDate;
    std::string majangBuffDate;
    std::string equipBuffDate;
    std::string raidLock;
    std::string raidSeason;
    std::string freeDiamond;
    std::string paidDiamond;
    std::string ageLimit; ///< Of the players: "15".
    // Only what tells whether a request has succeeded must be readable. A flag that is not gives the player nothing.
    FIELDS(status, ecode, Lenient(msg), Keyed(Lenient(updateMsg), "update_msg"), version,
           Keyed(Lenient(blockDate), "block_date"), Keyed(Lenient(storeLink), "store_link"),
           Keyed(Lenient(sTime), "stime"), Keyed(Lenient(hotTime, "N"), "hottime"), Lenient(yoil),
           Keyed(Lenient(noticeView), "notice_view"), Keyed(Lenient(refreshTime), "refresh_time"),
           Keyed(Lenient(lastUpdate), "lastupdate"), Lenient(rock, Rock{.menu = Menu::AllShut()}), Lenient(quit),
           Keyed(Lenient(quitTitle), "quit_title"), Keyed(Lenient(quitLink), "quit_link"), Lenient(max),
           Keyed(Lenient(goldBuff, "N"), "goldbuff"), Keyed(Lenient(attackBuff, "N"), "attackbuff"),
           Keyed(Lenient(majangBuff, "N"), "majangbuff"), Keyed(Lenient(equipBuff, "N"), "equipbuff"),
           Keyed(Lenient(goldBuffDate), "goldbuff_date"), Keyed(Lenient(attackBuffDate), "attackbuff_date"),
           Keyed(Lenient(majangBuffDate), "majangbuff_date"), Keyed(Lenient(equipBuffDate), "equipbuff_date"),
           Keyed(Lenient(raidLock, "Y"), "raidlock"), Keyed(Lenient(raidSeason, "N"), "raid_season"),
           Keyed(Lenient(freeDiamond), "free_diamond"), Keyed(Lenient(paidDiamond), "paid_diamond"),
           Keyed(Lenient(ageLimit), "agelimit"))
};

} // namespace game::DBData
