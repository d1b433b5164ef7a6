#pragma once

#include "backend/server_time.h"
#include "engine/asset/pack.h"
#include "engine/record/json.h"
#include "engine/record/lenient.h"
#include "game/data/wire/purse.h"
#include "game/data/wire/ranking.h"
#include "game/data/wire/shop.h"
#include "game/server/codec.h"
#include "game/server/service_settings.h"

namespace game {
struct Tables;
}

namespace backend {

using GoodsList = std::vector<DBData::GoodsItem>;

/// A mail before it is sent.
struct Letter {
    static constexpr int ForEver = 3650; ///< For what has been paid for.

    std::string title;
    std::string content;
    GoodsList item;
    int days = 30; ///< How long it can be claimed.
    FIELDS(title, content, item, days)
};

struct Product : DBData::Store {
    std::string grant; ///< What a purchase is answered with as its kind; empty for goods that the client credits.
    int days = 0;      ///< How long a buff lasts.
    int mileage = 0;   ///< Earned with a buff.
    FIELDS(Base<DBData::Store>(this), grant, days, mileage)
};

struct ShopFile {
    static constexpr const char* File = "Shop.json";

    std::vector<Product> products;
    FIELDS(LenientRows(products))
};

struct GiftsFile {
    static constexpr const char* File = "Gifts.json";

    DBData::Goods startMoney;
    std::vector<Letter> welcome;
    std::map<std::string, Letter> coupons; ///< By their codes, in whatever case.
    FIELDS(startMoney, LenientRows(welcome), Lenient(coupons))
};

struct Notice {
    std::string title;
    std::string text; ///< Of the page that its banner leads to.
    std::string banner;
    FIELDS(title, text, banner)
};

struct NoticesFile {
    static constexpr const char* File = "Notices.json";

    std::vector<Notice> notices;
    FIELDS(LenientRows(notices))
};

/// A made-up player, who has the same scores every day, so that nobody is ranked alone.
struct Ranker {
    std::string nick;
    double raid = 0;
    double stage = 0;
    double defense = 0;
    std::vector<DBData::SkinItem> skin;
    FIELDS(nick, raid, stage, defense, skin)
};

struct Band {
    double percent = 0; ///< The best so many of a hundred.
    int reward = 0;
    FIELDS(percent, reward)
};

struct RankingsFile {
    static constexpr const char* File = "Rankings.json";

    std::vector<Ranker> rankers;
    std::vector<Band> stageBands; ///< The best first.
    std::vector<Band> defenseBands;
    std::vector<DBData::DayTier> tiers; ///< The client matches them with the rows of "RaidInfo2Data", place by place.
    FIELDS(LenientRows(rankers), LenientRows(stageBands), LenientRows(defenseBands), Lenient(tiers))
};

/// The game server's own files, and the client's tables and settings, each read when it is first needed.
/// A missing or broken one throws a `DataError`, except for those of the shop and the boards, which then stay empty.
class ServerData {
public:
    ServerData(std::filesystem::path packs, std::map<std::string, std::string> replacedFiles);
    ~ServerData();

    const ShopFile& Shop() { return OnceIfReadable(shop); }
    const GiftsFile& Gifts() { return Once(gifts); }
    const NoticesFile& Notices() { return OnceIfReadable(notices); }
    const RankingsFile& Rankings() { return OnceIfReadable(rankings); }
    const WireSettings& Wire();
    const ServiceSettings& Settings() { return Once(settings, "builtin"); }
    const Tables& ClientTables();

    std::string_view Bytes(const std::string& label, const std::string& file);

private:
    template <class T>
    const T& Once(std::optional<T>& read, const std::string& label = "server")
    {
        if (!read)
            read = FromJson<T>(Bytes(label, T::File), T::File);
        return *read;
    }

    template <class T>
    const T& OnceIfReadable(std::optional<T>& read)
    {
        if (!IsReadable([&] { Once(read); }))
            read.emplace();
        return *read;
    }

    std::filesystem::path folder;
    std::map<std::string, std::string> replacedFiles;
    std::map<std::string, Pack> packs;
    std::optional<ShopFile> shop;
    std::optional<GiftsFile> gifts;
    std::optional<NoticesFile> notices;
    std::optional<RankingsFile> rankings;
    std::optional<WireSettings> wire;
    std::optional<ServiceSettings> settings;
    std::unique_ptr<Tables> tables;
};

} // namespace backend
