/*
 * Plays a seeded random session of several clients in one process and checks that they all end
 * with the same count of hits left. PlayFrame drives it: now and then Befall changes one member's
 * state, then the members who are ready strike the boss, then time moves on by one frame. The
 * Member records hold what the test has done to each player, and Befall and PlayFrame choose by
 * them. The calls act on the player taken up last, so a member must be taken up before anything is
 * done in its name.
 */
#include "engine/app/random.h"
#include "game/core/constants.h"
#include "game/rooms/room_client.h"
#include "game/startup/boot.h"
#include "game/town/town_battle_manager.h"
#include "game/town/town_boss_monster.h"
#include "tests/support/driven.h"
#include "tests/support/seeds.h"

#include <set>

// Four players fight the town's boss over slow lines, while they come, look away, vanish and take the master's role as
// a seed will have it. TOWN_SEEDS=100-199 plays those seeds in place of the usual few.

using namespace game;

namespace {

constexpr float MostLag = 0.5f;
constexpr int SecondsOfPlay = 40;
constexpr int FramesPerSecond = 60;

struct Member {
    std::string name;
    bool isIn = false;
    bool isAway = false;
    bool isStriking = true;
};

struct TownSurvival : DrivenTest, testing::WithParamInterface<int> {
    TownSurvival() : DrivenTest(game::Boot) {}

    // Switches to the member's game before asking for the singleton. The result can be null, which
    // PlayFrame and the final count check for.
    TownBattleManager* EventOf(const Member& member)
    {
        TakeUp(member.name);
        Game();
        return TownBattleManager::Instance();
    }

    void Enter(Member& member)
    {
        TakeUp(member.name);
        // The lag is drawn anew at every entry, so a member who restarts comes back with another
        // delay.
        Line().lag = ToTicks(dice.Range(0.0f, MostLag));
        Do("go TownScene");
        member.isIn = true;
    }

    // The states are handled in order: one who is out enters, one who is away looks back, and only
    // a present member gets a random event. Of the twelve outcomes six look away, three toggle
    // striking, and one each restarts, cuts the line or asks for ownership.
    void Befall(Member& member)
    {
        if (!member.isIn)
            return Enter(member);
        EventOf(member);
        if (member.isAway)
            return Look(member, false);
        switch (dice.Range(0, 12)) {
        case 0: member.isIn = false; return void(Do("restart"));
        case 1: return void(Line().Cut("/rooms"));
        case 2: return TownBattleManager::RequestOwnership();
        case 3:
        case 4:
        case 5: member.isStriking = !member.isStriking; return;
        default: return Look(member, true);
        }
    }

    // Acts on whoever is taken up, so Befall calls EventOf first.
    void Look(Member& member, bool isAway)
    {
        member.isAway = isAway;
        Do(isAway ? "background" : "foreground");
    }

    void PlayFrame()
    {
        // One chance in sixty per frame makes about one event a second. The index drawn for party
        // needs the upper bound to be left out.
        if (dice.Range(0, FramesPerSecond) == 0)
            Befall(party[dice.Range(0, 4)]);
        for (Member& member : party)
            if (member.isIn && !member.isAway && member.isStriking && dice.Range(0, 10) == 0)
                if (TownBattleManager* event = EventOf(member); event && event->Boss())
                    event->Boss()->Damage(SkillCode::BaseAttack, 1, false);
        RunFrames(1);
    }

    Random dice{static_cast<uint64_t>(GetParam())};
    std::array<Member, 4> party{{{"Ann"}, {"Bo"}, {"Cy"}, {"Dee"}}};
};

TEST_P(TownSurvival, AllCountTheSameHits)
{
    Do(fmt::format("seed {}", GetParam()));
    Enter(party[0]);
    Enter(party[1]);
    EventOf(party[0])->BossSummon();
    for (int frame = 0; frame < SecondsOfPlay * FramesPerSecond; ++frame)
        PlayFrame();

    // Whoever is missing looks in again.
    for (Member& member : party)
        if (!member.isIn || member.isAway)
            Befall(member);
    // Gives lagging messages time to arrive before the counts are compared.
    RunSeconds(5);
    std::set<int> counts;
    for (const Member& member : party) {
        const TownBattleManager* event = EventOf(member);
        ASSERT_TRUE(event) << member.name;
        // A client whose fight is not running counts as zero, so it agrees with the others only if
        // they stand at zero too.
        counts.insert(event->GameState() == MultiGameState::GameStart ? event->HitsLeft() : 0);
    }
    EXPECT_EQ(counts.size(), 1) << testing::PrintToString(counts);
}

INSTANTIATE_TEST_SUITE_P(Seeded, TownSurvival, testing::ValuesIn(SeedsFrom("TOWN_SEEDS")),
                         [](const auto& seed) { return std::to_string(seed.param); });

} // namespace
