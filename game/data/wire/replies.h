#pragma once

#include "game/data/wire/envelope.h"
#include "game/data/wire/shop.h"

// What the calls of single features are answered with. The replies about the player's records are in player_replies.h.

namespace game::DBData {

// Shop and rewards

struct AdrandInfo : BaseData {
    Adrand adrand;
    FIELDS(Base<BaseData>(this), Lenient(adrand, {Adrand::NoneLeft}))
};

struct StoreInfo : BaseData {
    std::vector<Store> data;
    FIELDS(Base<BaseData>(this), LenientRows(data))
};

struct PaymentInfo : BaseData {
    std::string retType; ///< The kind of product.
    std::vector<GoodsItem> item;
    std::string gpaIdx;  ///< The purchase's id.
    std::string mileage; ///< Earned with it.
    FIELDS(Base<BaseData>(this), Keyed(retType, "ret_type"), item, Keyed(gpaIdx, "gpa_idx"), mileage)
};

/// What a draw gave; its numbers are the new totals.
struct GachaInfo : BaseData {
    std::vector<std::string> items; ///< Item codes, in the order drawn.
    int draw = 0;
    int drawOrora = 0;
    double dia = 0;
    int64_t roulette = 0;
    FIELDS(Base<BaseData>(this), items, draw, Keyed(drawOrora, "draw_orora"), dia, Lenient(roulette))
};

/// What the slot machine gave; its amounts are the new totals.
struct VendingMachineInfo : BaseData {
    Formula formula;
    std::string gold;
    std::string dia;
    std::string ma; ///< Magic stones.
    std::string roulette;
    FIELDS(Base<BaseData>(this), Lenient(formula), gold, dia, ma, roulette)
};

struct EventData : BaseData {
    std::vector<Event> data;
    FIELDS(Base<BaseData>(this), LenientRows(data))
};

/// The reward of an online raid.
struct RaidItem : BaseData {
    std::vector<std::string> items;
    std::string level;
    int count = 0;
    FIELDS(Base<BaseData>(this), items, Lenient(level), Lenient(count))
};

// Chat

struct ChatIDInfo : BaseData {
    std::string channelId;
    FIELDS(Base<BaseData>(this), Lenient(channelId))
};

struct Channel {
    std::string name;
    std::string id;
    FIELDS(name, id)
};

struct ChannelListInfo {
    std::vector<Channel> list;
    FIELDS(LenientRows(list))
};

struct ChatListInfo : BaseData {
    ChannelListInfo channel;
    FIELDS(Base<BaseData>(this), Lenient(channel))
};

} // namespace game::DBData
