#pragma once

#include "game/core/event_bus.h"
#include "game/data/wire/player_replies.h"
#include "game/data/wire/replies.h"
#include "game/server/change.h"

namespace game {

NAMED_ENUM(Auth, Guest, Google, Apple)

struct SaveOptions {
    bool isShowingIndicator = false; ///< At once, and not only when the reply is late.
    bool isDungeonBuilding = false;  ///< Also opens the job slot that the building's best floor has earned.
    bool isDungeonPrison = false;    ///< Also opens the title slot that the prison's best floor has earned.
    bool hasAwakenUpgrade = false;   ///< Tells the server's log how many awaken stones are left.
};

struct DiamondBalance {
    double free = 0;
    double paid = 0;
};

struct RaidRewardClaim {
    int level = 0;
    int rewardCount = 0;
    std::string raidId;
    std::string mode; ///< "single" or "multi".
    std::string rank; ///< "2/4": the player's place, and how many finished.
    std::string wave;
    std::string nick; ///< Those who finished, " / ", and those who started.
};

/// Everything the game asks of its server. An operation starts when it is awaited (or handed to `InBackground`), always
/// answers, and has told the player of a failure by then. Whatever changes the player's holdings is seen through even
/// if its caller stops waiting; a save that fails stays with `PendingSaves`, which sends it again.
class NetworkBehaviour {
public:
    // The account

    /// The versions that may play. If this fails, the game quits on the player's OK.
    Task<Reply<DBData::BaseData>> LoadSystem();
    /// Gives the account its nickname, which is empty for a newcomer.
    Task<Reply<>> Login(Auth auth, std::string userId);
    /// The server refuses a name that is taken or not allowed.
    Task<Reply<>> SavedNickName(std::string nick);
    /// Once it has succeeded the player is signed out, and nothing is saved any more.
    Task<Reply<>> DeleteAccountReq();
    /// Brings `DataManager::sTime` up to date.
    Task<Reply<>> LoadTime();
    /// Signs the player out, and forgets who he was.
    void InitData();
    /// For another service that has turned the player away without a reason: if the game server has shut him out, he is
    /// told why.
    Task<Reply<>> TellIfShutOut();

    bool IsLogin() const;

    std::string startGame;   ///< "Y" if the prologue was over at the last login.
    std::string firstNation; ///< Where the player first registered, as the last login told.

    // Loads. None takes back what was earned here: a list or purse that has changed since it was last loaded or saved
    // stays as it is, and so does a list that the reply lacks.

    /// The whole player; needs the tables. When this answers every list is there, and those that had to be made, filled
    /// up or renewed for the day are on their way to the server. Only a first scene is followed by the HUD's popups.
    Task<Reply<>> LoadGoods(bool isFirstScene);
    /// The account alone, with the server's time and that of the last save.
    Task<Reply<>> LoadUser();
    /// Only chooses the account's page of ranks again, and leaves the rest of it.
    Task<Reply<>> LoadAccount();
    Task<Reply<>> LoadGoodsType(GoodsType type);

    /// For whoever starts it after a load: offers the offline reward as soon as the HUD is there. What that pays
    /// follows from `UnpaidTimeAway` alone.
    static Routine WaitLoadOfflinePopup(TimeSpan timeAway);

    /// Any list that the server hands out on its own. The player hears nothing of the failure of one that is optional.
    Task<Reply<>> Load(Upload list, bool isOptional = false);
    Task<Reply<>> LoadBook() { return Load(Upload::Book); }
    Task<Reply<>> LoadCostume() { return Load(Upload::Costume); }
    Task<Reply<>> LoadEventQuestToday() { return Load(Upload::EventQuest); }

    // Saves of what the caller has already changed: `PendingSaves::Send` with a few extras, and with its guarantees.
    // For a change that more may follow, use `PendingSaves::Add`.

    Task<Reply<>> SaveItemProc(Change change, SaveOptions options = {});
    /// Adds the monster book, and notes in the same save that `UnpaidTimeAway` is paid.
    Task<Reply<>> SaveOfflineReward(Change change, bool isShowingIndicator = false);
    /// The mode's records, with the daily quests if it counts for them.
    Task<Reply<>> SaveDungeon(DungeonType type, bool withMoney);
    /// Merges the row into the player's configuration first.
    Task<Reply<>> SaveConfig(DBData::ConfigData row);

    /// Any one list.
    Task<Reply<>> Save(Upload list, bool withMoney, bool isShowingIndicator = false);
    Task<Reply<>> SaveSkill(bool withMoney) { return Save(Upload::Skill, withMoney); }

    /// The account's stage and best stage.
    Task<Reply<>> SavedStage(std::string tag = "saved_stage");
    /// It is the account's page at once, however long the server takes.
    Task<Reply<>> SavedJobPage(int jobPage);
    /// The score of a run against the mutation boss. One below the account's best can still be that of the day or week.
    Task<Reply<>> SavedRaid(double score);
    /// The kills of the run that has just ended, or else the account's best. The server's best becomes the account's.
    Task<Reply<>> SaveInfiniteDefense(std::optional<int64_t> kills = {});
    Task<Reply<>> SaveStartGame();
    Task<Reply<>> SavePetOpen();

    // Shop, draws and mail

    Task<Reply<DBData::StoreInfo>> LoadStore();
    Task<Reply<DBData::StoreInfo>> LoadStoreEvent();
    Task<Reply<DBData::StoreInfo>> LoadStoreHonor();
    Task<Reply<DBData::StoreInfo>> LoadStorePackage();
    Task<Reply<DBData::AdrandInfo>> LoadAdrand();
    Task<Reply<DiamondBalance>> DiaCheckFreePurchase();

    /// Buys the product, and switches on the buff or pass that it may be. Before any other save can go out, `settle`
    /// has to take the price, give the goods and save both with the purchase's `gpaIdx`, whatever has become of the
    /// shop.
    Task<Reply<DBData::PaymentInfo>> SavePurchasing(std::string idx,
                                                    std::function<void(const DBData::PaymentInfo&)> settle);
    /// Of "weapon", "hat", "armor" or "orora". Takes the diamonds and gives the items; the counters are the caller's.
    Task<Reply<DBData::GachaInfo>> GetGacha(std::string equipType, int count);
    /// The draw for a watched advertisement.
    Task<Reply<DBData::GachaInfo>> GetAdsReward();
    /// Takes the pieces and gives the prize; showing it, also in the goods bar, is left to the caller.
    Task<Reply<DBData::VendingMachineInfo>> LoadVendingMachine(int count);
    /// Its reward comes by mail.
    Task<Reply<>> GetCoupon(std::string coupon);

    /// The player hears nothing of the failure of one that is optional.
    Task<Reply<DBData::PostInfo>> LoadPost(bool isOptional = false);
    /// Claims all of these mails or none, gives their goods and sees to the red dots.
    Task<Reply<GoodsReceipt>> ClaimPost(std::vector<DBData::Post> mails);

    // Rankings, chat and notices

    /// These three fill `DataManager`.
    Task<Reply<>> LoadRank();
    Task<Reply<>> LoadMyRank();
    Task<Reply<>> LoadTier();

    Task<Reply<DBData::ChatIDInfo>> LoadChatID(std::string chatRoomName);
    Task<Reply<DBData::ChatListInfo>> LoadChatList();
    /// The notice board. A picture or link that is no web address comes empty.
    Task<Reply<DBData::EventData>> LoadEvent(bool isShowingIndicator = false);
    /// The caller gives and saves the items.
    Task<Reply<DBData::RaidItem>> SaveRaidReward(RaidRewardClaim claim, bool isShowingIndicator = false);
};

} // namespace game
