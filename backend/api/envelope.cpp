/*
 * Fills in the members that accompany every reply. The constructor sets what holds for everybody,
 * `Describe` adds the player's part, `Refuse` turns the success into a failure, and `Around`
 * merges the result into a handler's members. `GameServer::Answer` describes the player before the
 * handler and again after it, so a refusal still tells of him and a success shows what the handler
 * changed.
 */
#include "backend/api/envelope.h"

#include "backend/api/boards.h"

#include <fmt/ranges.h>

namespace backend {
namespace {

using namespace std::chrono;
using DBData::BaseData;

constexpr minutes RaidPause(10); ///< On either side of midnight.
constexpr days Suspension(7);

struct Buff {
    const char* name;
    std::string BaseData::* flag;
    std::string BaseData::* end;
};

// The names are also the keys of `Player::buffEnds`, so renaming one loses the buffs already
// stored under it.
constexpr Buff Buffs[] = {{"goldbuff", &BaseData::goldBuff, &BaseData::goldBuffDate},
                          {"attackbuff", &BaseData::attackBuff, &BaseData::attackBuffDate},
                          {"majangbuff", &BaseData::majangBuff, &BaseData::majangBuffDate},
                          {"equipbuff", &BaseData::equipBuff, &BaseData::equipBuffDate}};

/// An empty text would leave the client's flag as it was.
const char* Flag(bool isSet)
{
    return isSet ? "Y" : "N";
}

} // namespace

bool IsBuff(std::string_view name)
{
    return std::ranges::count(Buffs, name, &Buff::name) > 0;
}

// The raid lock shifts the time by the pause, so that one comparison covers both sides of
// midnight: 23:50 becomes 0:00 and is locked, 0:09 becomes 0:19 and still is, 0:10 becomes 0:20
// and is free.
Envelope::Envelope(const Switches& switches, ServerTime now, const std::string& origin)
    : now(now),
      record{.status = "SUCESS",
             .updateMsg = "새로운 버전이 나왔습니다. 업데이트해 주세요.",
             .version = fmt::to_string(fmt::join(switches.versions, "|")),
             .storeLink = origin + std::string(NoticesPath),
             .sTime = GameUtil::DateTimeText(now),
             .hotTime = Flag(switches.hotTime),
             .yoil = static_cast<int>(weekday(floor<days>(now)).c_encoding()),
             .noticeView = Flag(switches.noticeBoard),
             .rock = switches.locks.value_or(DBData::Rock()),
             .quit = switches.quit,
             .quitTitle = switches.quitTitle,
             .quitLink = switches.quitLink,
             .raidLock = Flag((now + RaidPause).time_since_epoch() % days(1) < 2 * RaidPause),
             .raidSeason = Flag(switches.raidSeason),
             .ageLimit = switches.ageLimit}
{}

void Envelope::Describe(const Player& player, bool hasReadPlayer)
{
    record.lastUpdate = player.lastUpdate;
    // A client that sees an old date begins a new day, and would do so on lists that it has not loaded yet.
    if (hasReadPlayer)
        record.refreshTime = player.user.refreshTime;
    for (const Buff& buff : Buffs) {
        const auto end = player.buffEnds.find(buff.name);
        record.*buff.end = end == player.buffEnds.end() ? "" : end->second;
        // Times are compared as texts, which needs both in the same format. A buff never bought
        // has an empty end, which sorts before any time and gives "N".
        record.*buff.flag = Flag(record.*buff.end > record.sTime);
    }
}

void Envelope::Refuse(const Refusal& refusal)
{
    record.status = "FAIL";
    record.ecode = refusal.code;
    record.msg = refusal.message;
    if (refusal.code == "234")
        record.blockDate = GameUtil::DateText(now + Suspension);
}

// Taking the members by value leaves the envelope unchanged. A refusal is wrapped around an empty
// map, so nothing of a half-made reply gets out.
MessagePackMap Envelope::Around(MessagePackMap members) const
{
    members.AddMembers(record);
    return members;
}

} // namespace backend
