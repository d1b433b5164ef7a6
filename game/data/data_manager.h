#pragma once

#include "engine/app/event.h"
#include "engine/record/msgpack.h"
#include "game/core/scene_type.h"
#include "game/core/singletons.h"
#include "game/data/player_data.h"
#include "game/data/stats/attribute.h"
#include "game/data/wire/replies.h"

#include <set>

namespace game {

/// Holds the player who is signed in, what the server last said, and the few flags that screens share.
class DataManager : public Singletons<DataManager>, public PlayerData {
public:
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
    std::string quitTitle;

    DBData::RankingInfo rankingInfo;
    std::vector<DBData::DayRaid> dayRankingInfo;
    std::vector<DBData::WeekRaid> weekRankingInfo;
    DBData::TierInfo tierInfo;
    OwnedList<DBData::Store> storeList, storeEventList, storeHonorList, packageList;

    // The fight
    bool bossAuto = false;     ///< The last boss was killed; if it leaves alive, automatic challenges end.
    bool bossAutoPlay = false; ///< The switch for them.
    bool mutationFreeMode = false;
    double powerDmg = 0; ///< The combat power that was last shown.

    // The sleep screen
    bool sleepMode = false; ///< It is open, so hits need not be shown.
    int sleepModeTime = 0;  ///< Seconds until it opens by itself, or -1 for never.
    double sleepGetGold = 0;
    int attackCount = 0;
    float offlineKillTime = 0; ///< Seconds over which it measures kills.

    // Menus
    std::string slideMenuType;    ///< The open side menu, if any.
    int upgradeType = 0;          ///< The levels that one press buys on the stats page.
    bool storeBuyStatus = false;  ///< Buy buttons may start a purchase.
    bool skillSlotStatus = false; ///< The preset has changed and the slots don't show it yet.
    int skillSlotStatusPosition = 0;
    SceneType jobType = SceneType::None; ///< The scene whose presets were stored last.
    bool isDoneShowingPopup = false;     ///< The popups that follow the player's arrival are over.
    bool contentMainPopup = false;       ///< Closing the content popup leads back to the hub.
    bool contentPopupView = false;       ///< A content popup is open.
    bool contentDefenseView = false;     ///< The hub has handed over to one.

    // The raid's lobby
    bool raidRoomEnter = false;
    bool raidEnterSound = false; ///< A room is being joined, so the town's music must not start again.
    bool raidBan = false;        ///< The master may still send players away.

    /// A monster has entered the book, which is worth a save of the book and the quests at once.
    Event<> bookRegistered;

    GameData::Attribute attr;

    static GameData::Attribute& Attr() { return Instance()->attr; }
    /// Every scene calls this once the player's records are there.
    void InitializeAttr() { attr.Refresh(); }

    /// Reads a reply and takes over its locks. Throws a `DataError`, and then has changed nothing.
    template <class Reply>
    Reply SetData(std::string_view bytes)
    {
        Reply reply = FromMessagePack<Reply>(bytes, "Reply");
        if constexpr (std::derived_from<Reply, DBData::BaseData>)
            rock = reply.rock;
        return reply;
    }

    /// Counts a kill of a monster that the book has an entry for.
    void AddBookCount(int64_t monster);

    /// Whether things of this kind have dropped since it was last saved.
    bool GetDropGoodsType(GoodsType kind) const { return unsavedDrops.contains(kind); }
    void SetDropGoodsType(GoodsType kind, bool isUnsaved);

    /// Frees the buy buttons after a moment, so that a double tap doesn't buy twice.
    void StoreBuyInvoke();
    void SetStoreBuyStatus() { storeBuyStatus = true; }

private:
    std::set<GoodsType> unsavedDrops;
};

} // namespace game
