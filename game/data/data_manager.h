#pragma once

#include "engine/app/event.h"
#include "game/core/singletons.h"
#include "game/data/player_data.h"
#include "game/data/stats/attribute.h"
#include "game/data/wire/ranking.h"
#include "game/data/wire/shop.h"

#include <set>

namespace game {

/// Holds the player who is signed in, and what the server last said. The flags of a subject live in its own folder.
class DataManager : public Singletons<DataManager>, public PlayerData {
public:
    // Out of line, so that not everyone who asks for the instance compiles the making of every list.
    DataManager();
    ~DataManager() override;

    // What the server last said; see `DBData::BaseData`.
    std::string sTime;
    std::string shopSTime; ///< Of the last catalogue; it goes back with a purchase.
    std::string lastUpdate;
    std::string refreshTime;
    int yoil = 0;
    std::string hotTime;
    std::string goldBuff, attackBuff, majangBuff, equipBuff;
    std::string goldBuffDate, attackBuffDate, majangBuffDate, equipBuffDate;
    std::string raidLock;
    std::string raidSeason;
    std::string noticeView;
    std::string quit, quitTitle, quitLink;

    DBData::RankingInfo rankingInfo;
    std::vector<DBData::DayRaid> dayRankingInfo;
    DBData::TierInfo tierInfo;
    OwnedList<DBData::Store> storeList, storeEventList, storeHonorList, packageList;

    double powerDmg = 0; ///< The combat power that was last shown.

    /// A monster has entered the book, which is worth a save of the book and the quests at once.
    Event<> bookRegistered;

    GameData::Attribute attr;

    static GameData::Attribute& Attr() { return Instance()->attr; }
    /// Every scene calls this once the player's records are there.
    void InitializeAttr() { attr.Refresh(); }

    /// Counts a kill of a monster that the book has an entry for.
    void AddBookCount(int64_t monster);

    /// Whether things of this kind have dropped since it was last saved.
    bool GetDropGoodsType(GoodsType kind) const { return unsavedDrops.contains(kind); }
    void SetDropGoodsType(GoodsType kind, bool isUnsaved);

private:
    std::set<GoodsType> unsavedDrops;
};

} // namespace game
