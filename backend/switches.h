#pragma once

#include "backend/server_time.h"
#include "game/data/wire/account.h"
#include "game/data/wire/envelope.h"

namespace backend {

/// What whoever runs the services can turn while they run.
struct Switches {
    std::vector<std::string> versions{"1.0.4"}; ///< The client versions that may play, newest last.
    bool maintenance = false;
    std::string notice; ///< Shown at the title.
    std::string eventStart = "2026-01-01 00:00:00";
    std::string eventEnd = "2099-12-31 23:59:59";
    std::optional<std::string> appConfig;    ///< A configuration to offer in place of the one made of these switches.
    std::optional<std::string> localization; ///< A localization file to offer in place of the built-in one.

    bool hotTime = false;
    bool raidSeason = true;
    bool noticeBoard = true;                         ///< Whether it opens by itself after the start.
    std::optional<DBData::Rock> locks;               ///< The features that are shut.
    std::vector<DBData::GoodsItem> refusedGoods;     ///< The next save is told to take these back.
    std::string quit, quitTitle, quitLink, ageLimit; ///< As the envelope has them.
    FIELDS(versions, maintenance, notice, eventStart, eventEnd, appConfig, localization, hotTime, raidSeason,
           noticeBoard, locks, refusedGoods, quit, quitTitle, quitLink, ageLimit)

    std::optional<ServerTime> catalogueChanged; ///< Whoever buys from an older catalogue must load it again.
};

/// A mishap for the requests whose path contains `path`; an empty one means all.
struct Fault {
    enum Kind {
        Delay,     ///< Acts at once and answers after `seconds`.
        Fail,      ///< Neither acts nor answers.
        LoseReply, ///< Acts and does not answer.
        Refuse,    ///< Answers with `code` and `message`: the game server's error code, or elsewhere an HTTP status.
    };
    static constexpr int Always = -1;

    Kind kind;
    std::string path;
    int times = 1;
    double seconds = 0;
    std::string code = "504";
    std::string message = "refused";
};

} // namespace backend
