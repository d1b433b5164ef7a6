/*
 * Collects what the player has earned by playing, through the claim rules of the game itself. A
 * claim is made by those rules, and Take hands its goods to the player and tells whether it was
 * refused, which is also what ends the dice and the roulette. Progress that the simulation does
 * not really play out, such as daily quests or hits, is written into the records before it is
 * claimed. Most of the work is wrapped in Follow or Use, so that the ledger credits the right
 * system.
 */
#include "programs/pace/rewards.h"

#include "game/data/gear_kinds.h"
#include "game/data/initial_records.h"
#include "game/data/pass_progress.h"
#include "game/data/reward_grant.h"
#include "game/raid/raid_rules.h"
#include "game/rewards/board_rules.h"
#include "game/rewards/pass_rules.h"
#include "game/rewards/quest_rules.h"

namespace game::pace {
namespace {

// Estimates: the newcomer's missions are done two a stage at first and spread out after that, and an hour of play
// makes this many hits.
constexpr int LastBusyStage = 10;
constexpr int MissionsPerBusyStage = 2;
constexpr int StagesPerLaterMission = 3;
constexpr int HitsADay = 10000;

/// When the newcomer finds the mails of welcome.
constexpr int StageOfTheGifts = 2;
constexpr int RouletteStage = 19;
constexpr int FacesOfADie = 6;
constexpr std::string_view Guide = "guide";

/// The guide's steps that ask for any one of these items to be worn.
const std::map<std::string_view, std::vector<std::string_view>> ItemsOfSteps = {
    {"6", {"o_item17", "o_item18", "o_item19", "o_item20"}},
    {"12", {"w_item20"}},
    {"23", {"w_item23"}},
    {"28", {"w_item24"}},
    {"29", {"h_item24"}},
    {"30", {"d_item24"}},
};

// Missions are numbered from 1. Missions 1 and 2 fall on stage 1 and mission 20 on stage 10; from
// there each takes three stages, so 21 falls on stage 13 and 22 on stage 16.
int StageOfMission(int mission)
{
    const int later = mission - LastBusyStage * MissionsPerBusyStage;
    return later > 0 ? LastBusyStage + later * StagesPerLaterMission : 1 + (mission - 1) / MissionsPerBusyStage;
}

// False means that the rules refused the claim. Loops that repeat a claim depend on this to stop.
bool Take(ModelPlayer& player, const Claim& claim)
{
    GameUtil::ReceiveGoodsItems(player, player.tables, claim.goods);
    return claim.refusal.empty();
}

bool IsDone(const ModelPlayer& player, const std::string& step)
{
    const TableData::CommonData& common = player.tables.commonData;
    // Counts the newcomer's missions by the same test as ClaimMissions, so that step 1 waits for
    // the stage of the last one.
    const int missions = std::ranges::count(player.tables.tutorialData, "", &TableData::Tutorial::type);

    // These only ask to try something, which is done as soon as that stage is passed.
    const std::map<std::string_view, int> stagesOfTrials = {{"1", StageOfMission(missions)},
                                                            {"3", common.GetMimicUnlockStage()},
                                                            {"4", common.GetAbilityUnlockStage()},
                                                            {"5", 0},
                                                            {"7", 0},
                                                            {"9", 0},
                                                            {"10", 0},
                                                            {"14", RaidUnlockStage},
                                                            {"16", common.GetAuthorityUnlockStage()},
                                                            {"21", common.GetRingUnlockStage()}};
    // A step is judged by the first of three ways that knows it: a stage to pass, an item to wear,
    // or the game's own records. Stage 0 counts as passed from the start, since a new account
    // begins with 1 as its highest stage.
    if (const auto trial = stagesOfTrials.find(step); trial != stagesOfTrials.end())
        return player.HasPassed(trial->second);
    // Every code in the table must be a known item, because the gear that is found is used without
    // a check.
    if (const auto items = ItemsOfSteps.find(step); items != ItemsOfSteps.end())
        return std::ranges::any_of(items->second, [&](std::string_view code) { return FindGear(player, code)->use; });
    // The records are built afresh from the player's present state, so progress shows here even if
    // the stored step has not caught up.
    return std::ranges::any_of(InitNewTutorialData(player.tables, player), [&](const DBData::Tutorial& traced) {
        return traced.type == Guide && traced.code == step && traced.isComplete;
    });
}

void FollowGuide(ModelPlayer& player)
{
    for (DBData::Tutorial& step : player.tutorials) {
        if (step.type != Guide || step.isAchieve)
            continue;
        // The guide is strictly in order: a later step that is already done waits until all before
        // it are claimed.
        if (!IsDone(player, step.code))
            return;
        // The steps are judged by IsDone and not by their stored progress, so the record is marked
        // before the claim is made on it.
        step.progress = step.isComplete = true;
        Take(player, ClaimQuest(player, player.tables, QuestKind::Guide, step.code));
    }
}

void ClaimRepeatableQuests(ModelPlayer& player)
{
    for (const GameData::Quest& quest : player.questList)
        if (quest.progress > quest.achieve)
            Take(player, ClaimQuest(player, player.tables, QuestKind::Work, quest.code));
}

/// The paid side of the day pass is opened with videos.
void ClaimPasses(ModelPlayer& player)
{
    for (const PassTrack& track : PassTracks) {
        const PassProgress progress = PassProgress::Of(player, player.tables, track.key);
        // Due is a step that is reached and has its free side unclaimed, or its paid side on a
        // pass that is paid.
        const auto isDue = [&](const GameData::PassState& step) {
            return progress.HasReached(step) && (!step.isFreeReceive || (progress.isPaid && !step.isPayReceive));
        };
        // Asks first, so that the claim is made only when there is something to collect.
        if (std::ranges::any_of(player.*track.steps, isDue))
            Take(player, ClaimWholePass(player, player.tables, track));
        // For these tracks the paid side is claimed step by step, whether or not isPaid is set. It
        // comes after the claim of the whole pass, and steps whose paid side has been received are
        // passed over.
        if (track.notBought.empty())
            for (const GameData::PassState& step : player.*track.steps)
                if (progress.HasReached(step) && !step.isPayReceive)
                    Take(player, PassReward{track, step.index, PassSide::Paid}.ClaimAsEarned(player, player.tables));
    }
}

void Attend(ModelPlayer& player)
{
    // Every day of the list is tried and the answers are ignored, so it is left to the rules to
    // decide which day can be claimed.
    for (const DBData::Attend& day : player.attendList)
        Take(player, ClaimAttendance(player, player.tables, static_cast<int>(day.index), ""));
}

// Takes all quests of a kind as done: each gets exactly its goal as progress and is then claimed.
// The list passed in must be the one that belongs to the kind, as the codes are looked up in it
// without a check.
void DoAll(ModelPlayer& player, QuestKind kind, OwnedList<GameData::Quest>& quests)
{
    for (const QuestLine& line : QuestLines(player, player.tables, kind)) {
        quests.Find(line.code)->progress = line.goal;
        Take(player, ClaimQuest(player, player.tables, kind, line.code));
    }
}

void RollDice(ModelPlayer& player)
{
    // The condition does the work: it rolls and receives until a roll is refused.
    while (Take(player, RollDie(player, player.tables, 1 + player.random.Range(0, FacesOfADie)))) {
    }
}

void ReceiveGifts(ModelPlayer& player)
{
    const backend::GiftsFile& gifts = player.server.Gifts();
    // The starting money is handed over currency by currency, and then the goods of the letters.
    for (const std::string_view code : Spendables)
        player.Receive(code, "", Currency::Rewarded(code)->Held(gifts.startMoney));
    for (const backend::Letter& letter : gifts.welcome)
        GameUtil::ReceiveGoodsItems(player, player.tables, letter.item);
}

} // namespace

void ClaimMissions(ModelPlayer& player, int clearedStage)
{
    int mission = 0;
    // The counter moves on only for rows without a type, because the test before it cuts the
    // expression short. The stage must match exactly, so this has to be called once for each
    // stage: a stage left out loses its missions, and one repeated pays them twice.
    for (const TableData::Tutorial& row : player.tables.tutorialData)
        if (row.type.empty() && StageOfMission(++mission) == clearedStage)
            player.Receive(row.compensation_type, "", row.compensation);
    if (clearedStage == StageOfTheGifts)
        ReceiveGifts(player);
}

void ClaimWhatIsDue(ModelPlayer& player)
{
    // Each of the three is booked for itself, so the worth of the guide does not mix with that of
    // the quests or passes.
    player.Follow(
        {{System::Quests, ClaimRepeatableQuests}, {System::Guide, FollowGuide}, {System::Passes, ClaimPasses}});
}

void ClaimDailyRewards(ModelPlayer& player)
{
    player.Follow({{System::Attendance, Attend}, {System::Dice, RollDice}});
    player.Use(System::Quests, [&] { DoAll(player, QuestKind::DailyWork, player.questTodayList); });
    player.Use(System::EventMissions, [&] { DoAll(player, QuestKind::DailyEvent, player.eventQuestTodayList); });
    // Set and not added to, so the figure is the same however often it is called in a day. The
    // passes themselves are claimed in ClaimWhatIsDue.
    player.passGoal.progress = HitsADay;
}

void SpinRoulette(ModelPlayer& player)
{
    // The stage is tested first, so no spin is tried before the wheel is open. A refused spin ends
    // the loop and is not counted.
    while (player.HasPassed(RouletteStage) && Take(player, SpinWheel(player, player.tables, player.plainRandom).claim))
        ++player.today.spins;
}

int GuideStepsClaimed(const ModelPlayer& player)
{
    return std::ranges::count_if(player.tutorials, [](auto& step) { return step.type == Guide && step.isAchieve; });
}

bool HasFinishedEventPass(const ModelPlayer& player)
{
    // Looks at the free side only. An event pass without steps counts as finished.
    return std::ranges::all_of(player.eventPassStates, &GameData::PassState::isFreeReceive);
}

} // namespace game::pace
