#pragma once

#include "game/data/wire/envelope.h"
#include "game/data/wire/growth.h"
#include "game/data/wire/progress.h"
#include "game/data/wire/purse.h"
#include "game/data/wire/ranking.h"
#include "game/data/wire/shop.h"

// What signing in, loading the player and saving are answered with.

namespace game::DBData {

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

/// The mailbox; also the reply to a save of items.
struct PostInfo : BaseData {
    std::vector<Post> data;
    std::string serverTime;
    std::vector<GoodsItem> errorItem; ///< What the server refused to store.
    FIELDS(Base<BaseData>(this), LenientRows(data), Keyed(Lenient(serverTime), "server_time"),
           Keyed(errorItem, "error_item"))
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

} // namespace game::DBData
