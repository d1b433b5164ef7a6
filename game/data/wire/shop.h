#pragma once

#include "game/data/wire/account.h"

namespace game::DBData {

/// A row of a shop catalogue.
struct Store {
    std::string cat; ///< Its tab.
    std::string idx;
    std::string title;
    std::string content;
    std::string img;
    std::string price;
    std::string payType;   ///< The goods code of the price.
    std::string buyStatus; ///< "true", "false" or "ready" (not on sale yet).
    std::string unType;    ///< The period of the limit: "day", "week", "month", "un" (for ever), or empty for no limit.
    std::string pkgBuy;
    std::string unCnt; ///< Purchases allowed in a period.
    std::string gCode; ///< Its key in the shop table.
    std::string pType;
    std::vector<std::string> chkIdx;
    std::vector<std::string> option; ///< Badges.
    std::vector<GoodsItem> item;
    std::string buyMsg; ///< Shown while it is not on sale yet.
    int buyCount = 0;   ///< Purchases made in this period.
    FIELDS(cat, idx, title, content, img, price, Keyed(payType, "paytype"), Keyed(buyStatus, "buystatus"),
           Keyed(unType, "untype"), Keyed(pkgBuy, "pkgbuy"), Keyed(unCnt, "uncnt"), Keyed(gCode, "gcode"),
           Keyed(pType, "ptype"), Keyed(chkIdx, "chkidx"), option, item, Keyed(buyMsg, "buymsg"),
           Keyed(buyCount, "buycount"))

    auto Id() const { return std::tie(idx); }

    /// Of a package: the player has had as many as he may.
    bool IsBoughtOut() const { return buyStatus == "false" && pkgBuy == "Y"; }
    void MarkBoughtOut()
    {
        buyStatus = "false";
        pkgBuy = "Y";
    }
};

/// What a turn of the slot machine has won.
struct Formula {
    std::string money; ///< "gold", "dia" or "ma".
    int mult = 0;
    double answer = 0; ///< The amount won.
    std::string stage;
    FIELDS(money, mult, answer, stage)
};

/// A mail.
struct Post {
    std::string idx;
    std::string title;
    std::string content;
    std::string img;
    std::string endDate;
    std::vector<GoodsItem> item;
    FIELDS(idx, title, content, img, Keyed(endDate, "enddate"), item)

    auto Id() const { return std::tie(idx); }
};

/// How many mails, or other things that are named by their ids, the server takes in one request.
constexpr size_t MostIdsAtOnce = 1000;

/// An entry of the notice board.
struct Event {
    std::string title;
    std::string image; ///< A web address.
    std::string link;
    FIELDS(title, image, link)
};

} // namespace game::DBData
