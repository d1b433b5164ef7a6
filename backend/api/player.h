#pragma once

#include "backend/api/server_data.h"
#include "game/data/wire/purse.h"

namespace backend {

/// Goods that the client was told to credit and has not been seen to upload; see debts.h.
struct Debt {
    std::string id;
    GoodsList goods;
    std::string priceType; ///< The code of the currency that paid for them, if one did.
    double price = 0;
    std::vector<std::string> passedOverBy; ///< The lists that have been uploaded once without them.
    FIELDS(id, goods, priceType, price, passedOverBy)
};

struct Purchases {
    std::string period; ///< The start of the one in which they were counted.
    int count = 0;
    FIELDS(period, count)
};

/// All that the server knows of a player but for the lists, which stay as they came. Times are texts, as on the wire.
struct Player {
    DBData::Account user;
    DBData::Goods money;
    DBData::Adrand adrand;
    std::string nation;
    std::string startGame;
    std::string lastUpdate;
    std::map<std::string, std::string> buffEnds;
    std::map<std::string, Purchases> purchases; ///< By product.
    std::vector<std::string> usedCoupons;
    std::vector<DBData::Post> mail; ///< The newest first.
    std::vector<Debt> debts;        ///< The oldest first.
    int64_t lastId = 0;
    FIELDS(user, money, adrand, nation, startGame, lastUpdate, buffEnds, purchases, usedCoupons, mail, debts, lastId)

    /// For a mail or a debt.
    std::string NewId() { return std::to_string(++lastId); }
    void Send(const Letter& letter, ServerTime now);
    /// Lets the days pass that have come since the last request.
    void CatchUp(ServerTime now);
};

Player NewPlayer(ServerData& data, ServerTime now);

/// Whether the bytes are one MessagePack value of the kind that a list's key stands for.
bool IsList(std::string_view key, std::string_view bytes);
/// Throws a `DataError` that begins with `source` if the client could not load these lists, which are given by key.
void ExpectReadable(const std::map<std::string, std::string>& lists, std::string_view source = "the lists");

} // namespace backend
