#pragma once

#include "game/data/wire/envelope.h"
#include "game/data/wire/growth.h"
#include "game/data/wire/progress.h"
#include "game/data/wire/ranking.h"
#include "game/data/wire/shop.h"

namespace game::DBData {

// The account

struct Login : BaseData {
    std::string token;
    std::string userIdx;
    std::string nick;
    std::string startGame;
    std::string geoIp; ///< The country of the first registration.
    FIELDS(Base<BaseData>(this), token, Keyed(userIdx, "useridx"), nick, Keyed(Lenient(startGame), "startgame"),
           Keyed(Lenient(geoIp), "geoip"))
};

/// The whole player, or the one part that was asked for. What the player owns and has done is never lenient: a default
/// would be saved over it.
struct UserInfo : BaseData {
    std::optional<Goods> money; ///< Optional, so that a reply without it is never taken for an empty purse.
    std::optional<Account> user;
    std::vector<Weapon> weapon;
    std::vector<Armor> armor;
    std::vector<Hat> hat;
    std::vector<Ring> ring;
    std::vector<Orora> orora;
    std::vector<Status> stats;
    std::vector<Skill> skill;
    std::vector<Book> book;
    std::vector<Quest> infqu;      ///< Repeatable quests.
    std::vector<Quest> infquToday; ///< Daily quests.
    std::vector<Connect> connect;
    std::vector<Opening> opening;
    std::vector<SystemOpening> systemOpening;
    std::vector<Post> postList;
    Adrand adrand;
    std::vector<Quest> event2User; ///< Daily event missions.
    std::vector<JobStatus> job;
    std::vector<JobStack> jobStack;
    std::vector<Dungeon> dungeon;
    AbilityStatusData systemAbility;
    std::vector<PassUser> passUser;
    std::vector<PassUser> seasonUser;
    std::vector<PassUser> eventUser;
    std::vector<UserSkin> useItem;
    std::vector<Costume> costume;
    std::vector<Tutorial> tutorial;
    std::vector<DayRaid> dayRaid;
    std::vector<Inhibitor> inhibitor;
    std::vector<DailyResetDungeon> resetDungeon;
    MyRank myRank;
    int postCnt = 0; ///< Unread mails.
    std::vector<PetSkill> petSkill;
    std::vector<ConfigData> defaultConfig;
    std::vector<Attend> eventAttend;
    std::vector<Artifact> artifact;
    FIELDS(Base<BaseData>(this), money, user, weapon, armor, hat, ring, orora, stats, skill, book, infqu,
           Keyed(infquToday, "infqu_today"), Keyed(connect, "conect"), opening, Keyed(systemOpening, "system_opening"),
           Keyed(LenientRows(postList), "post_list"), Lenient(adrand, {Adrand::NoneLeft}),
           Keyed(event2User, "event2_user"), job, Keyed(jobStack, "job_stack"), dungeon,
           Keyed(systemAbility, "system_ability"), Keyed(passUser, "pass_user"), Keyed(seasonUser, "season_user"),
           Keyed(eventUser, "event_user"), Keyed(useItem, "use_item"), costume, tutorial,
           Keyed(LenientRows(dayRaid), "dayraid"), inhibitor, Keyed(resetDungeon, "reset_dungeon"),
           Keyed(Lenient(myRank), "myrank"), Keyed(Lenient(postCnt), "post_cnt"), Keyed(petSkill, "pet_skill"),
           Keyed(defaultConfig, "default_config"), Keyed(eventAttend, "event_attend"), artifact)
};

struct AccountInfo : BaseData {
    std::optional<Account> user;
    FIELDS(Base<BaseData>(this), user)
};

struct GoodsInfo : BaseData {
    std::optional<Goods> money;
    std::vector<GoodsItem> errorItem; ///< What the server refused to store.
    FIELDS(Base<BaseData>(this), money, Keyed(errorItem, "error_item"))
};

struct AdrandInfo : BaseData {
    Adrand adrand;
    FIELDS(Base<BaseData>(this), Lenient(adrand, {Adrand::NoneLeft}))
};

// One list of the player

struct CostumeData : BaseData {
    std::vector<Costume> costume;
    FIELDS(Base<BaseData>(this), costume)
};

struct StatusData : BaseData {
    std::vector<Status> stats;
    FIELDS(Base<BaseData>(this), stats)
};

struct BookData : BaseData {
    std::vector<Book> book;
    FIELDS(Base<BaseData>(this), book)
};

struct AbilityStatusInfo : BaseData {
    AbilityStatusData ability;
    FIELDS(Base<BaseData>(this), ability)
};

struct QuestInfo : BaseData {
    std::vector<Quest> infqu; ///< The repeatable or the daily quests, whichever were asked for.
    FIELDS(Base<BaseData>(this), infqu)
};

// Shop, mail and rewards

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

/// The mailbox; also the reply to a save of items.
struct PostInfo : BaseData {
    std::vector<Post> data;
    std::string serverTime;
    std::vector<GoodsItem> errorItem; ///< What the server refused to store.
    FIELDS(Base<BaseData>(this), LenientRows(data), Keyed(Lenient(serverTime), "server_time"),
           Keyed(errorItem, "error_item"))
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

// Rankings and chat

struct RankingInfo : BaseData {
    MyRank myRank;
    std::vector<DayRaid> dayRaid;
    std::vector<WeekRaid> weekRaid;
    std::vector<StageRank> dayStage;
    std::vector<DefenseRank> dayDefense;
    FIELDS(Base<BaseData>(this), Keyed(Lenient(myRank), "myrank"), Keyed(LenientRows(dayRaid), "dayraid"),
           Keyed(LenientRows(weekRaid), "weekraid"), Keyed(LenientRows(dayStage), "daystage"),
           Keyed(LenientRows(dayDefense), "daydefense"))
};

struct TierInfo : BaseData {
    std::vector<DayTier> dayTier; ///< From the highest to the lowest, so that without one the others would pay more.
    FIELDS(Base<BaseData>(this), Keyed(Lenient(dayTier), "daytier"))
};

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
