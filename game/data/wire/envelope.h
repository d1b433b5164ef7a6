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
    FIELDS(code, msg, link, menu)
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
    std::string quitTitle;    ///< One more accepted client version.
    std::string max;          ///< The best infinite defense, in the reply to its save.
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
    FIELDS(status, ecode, msg, Keyed(updateMsg, "update_msg"), version, Keyed(blockDate, "block_date"),
           Keyed(storeLink, "store_link"), Keyed(sTime, "stime"), Keyed(hotTime, "hottime"), yoil,
           Keyed(noticeView, "notice_view"), Keyed(refreshTime, "refresh_time"), Keyed(lastUpdate, "lastupdate"), rock,
           Keyed(quitTitle, "quit_title"), max, Keyed(goldBuff, "goldbuff"), Keyed(attackBuff, "attackbuff"),
           Keyed(majangBuff, "majangbuff"), Keyed(equipBuff, "equipbuff"), Keyed(goldBuffDate, "goldbuff_date"),
           Keyed(attackBuffDate, "attackbuff_date"), Keyed(majangBuffDate, "majangbuff_date"),
           Keyed(equipBuffDate, "equipbuff_date"), Keyed(raidLock, "raidlock"), Keyed(raidSeason, "raid_season"),
           Keyed(freeDiamond, "free_diamond"), Keyed(paidDiamond, "paid_diamond"))
};

} // namespace game::DBData
