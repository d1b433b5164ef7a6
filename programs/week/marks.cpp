/*
 * Flattens a player's records into named numbers, so that the ledger can compare two moments
 * without knowing the lists behind them. ForEachClaim visits what rises when a reward is taken,
 * and ForEachGrowth the rest; both pass each number through a Marker to the visitor. The ledger
 * hashes the claims in the order of the visits, so that order has to stay the same throughout a
 * run, and whatever is moved between the two functions enters or leaves that hash.
 */
#include "programs/week/marks.h"

namespace week {
namespace {

using namespace game;

/// Makes marks of one kind out of numbers of any type.
auto Marker(Mark::Kind kind, const MarkVisitor& visit)
{
    // The visitor is held by reference, so a marker must not outlive the call that made it. A mark
    // may hold views into the player's records, and is good only during the visit.
    return [kind, &visit](std::string_view what, decltype(Mark::which) which, auto value) {
        visit({kind, what, which, static_cast<double>(value)});
    };
}

} // namespace

// Makes a string that owns its text, and so can be kept as a key after the visit: the quest with
// code 7 becomes "the quest 7".
std::string Mark::Name() const
{
    return std::visit([this](auto id) { return fmt::format("{} {}", what, id); }, which);
}

void ForEachClaim(const PlayerData& player, const MarkVisitor& visit)
{
    const auto claim = Marker(Mark::Claim, visit);
    const auto dailyClaim = Marker(Mark::DailyClaim, visit);
    // Gives 0, 1 or 2, so taking the paid reward after the free one still shows as a rise.
    const auto received = [](const GameData::PassState& step) { return step.isFreeReceive + step.isPayReceive; };

    claim("the best stage", "", player.account.maxStage);
    // Steps with a type get a different name, so a tutorial step and a guide step with equal codes
    // stay apart.
    for (const auto& step : player.tutorials)
        claim(step.type.empty() ? "the tutorial's step" : "the guide's step", step.code, step.isAchieve);
    for (const auto& quest : player.questList)
        claim("the quest", quest.code, quest.achieveCount);
    for (const auto& step : player.seasonPassStates)
        claim("the season pass's step", step.index, received(step));
    for (const auto& step : player.eventPassStates)
        claim("the event pass's step", step.index, received(step));
    for (const auto& dungeon : player.dungeonList)
        claim("the best stage of the dungeon", dungeon.type, dungeon.maxStage);

    // From here on a new day may set the numbers back, so they are compared only within a day.
    for (const auto& quest : player.questTodayList)
        dailyClaim("today's quest", quest.code, quest.achieveCount);
    for (const auto& quest : player.eventQuestTodayList)
        dailyClaim("today's event quest", quest.code, quest.achieveCount);
    for (const auto& step : player.dayPassStates)
        dailyClaim("the day pass's step", step.index, received(step));
    for (const auto& day : player.attendList)
        dailyClaim("the attendance of day", day.index, day.isReceive);
    // Entries are used up, so the sign is turned to make the number rise: going from 3 left to 2
    // is -3 to -2, and getting one back would be a fall.
    for (const auto& dungeon : player.dailyDungeonList)
        dailyClaim("the use of today's entries to", dungeon.dungeonCode, -dungeon.playCount);
    // The count may not be there yet; without a mark the ledger takes it as 0.
    if (const auto* raids = player.configList.Find("multi_raid", "play_count"))
        dailyClaim("the count of today's raids", "", raids->value1);
}

void ForEachGrowth(const PlayerData& player, const MarkVisitor& visit)
{
    const auto growth = Marker(Mark::Growth, visit);
    const auto loot = Marker(Mark::Loot, visit);

    growth("the count of draws", "", player.account.draw + player.account.drawOrora);
    // The fraction is dropped, so a score of 12.7 that comes back as 12 is no loss.
    growth("the best score against the mutation", "", std::floor(player.account.maxRaid));
    growth("the best wave of the endless defense", "", player.account.maxDefense);
    growth("the step of the ability cores", "", player.abilityStatus.step);
    for (const auto* list : {&player.weaponList, &player.armorList, &player.hatList})
        for (const auto& gear : *list) {
            // Holding the gear is loot, which gets 260 seconds to be saved, while its level has to
            // be safe after 20.
            loot("the gear", gear.code, gear.use);
            growth("the level of the gear", gear.code, gear.level);
        }
    for (const auto& orora : player.ororaList)
        growth("the orora", orora.code, orora.use);
    for (const auto& costume : player.costumeList) {
        // Likewise a costume may be dropped or bought, and the purchase gets the shorter time.
        loot("the costume", costume.code, costume.use);
        growth("the purchase of the costume", costume.code, costume.isBuy);
    }
    for (const auto& artifact : player.artifactList)
        growth("the artifact", artifact.index, artifact.level);
    for (const auto& status : player.statusList)
        growth("the stat", status.code, status.level);
    for (const auto& skill : player.skillList)
        growth("the skill", skill.code, skill.own);
    for (const auto& skill : player.petSkillList)
        growth("the pet's skill", skill.code, skill.level);
    for (const auto& entry : player.bookList)
        growth("the book's entry", entry.code, entry.level);
    for (const auto& line : player.connectList)
        growth("the connector's line", line.type, line.level);
    for (const auto& opening : player.openingList)
        growth(opening.type, opening.index, opening.use);
    for (const auto& opening : player.systemOpeningList)
        growth("the system opening", opening.type, opening.use + opening.level);
    for (const auto& inhibitor : player.inhibitors)
        growth("the inhibitor", "", inhibitor.lv);
}

} // namespace week
