/*
 * Ties buff codes to their effect on the local hero, to their texts and to the data behind them.
 * Starting or ending a debuff does two things: it publishes an event for the icons, and it changes
 * the fighter by what the buff's table row says. The buffs of the server and the rank are read
 * afresh at each call, so nothing is stored here that could go stale.
 */
#include "game/skills/buffs.h"

#include "game/battle/fighter.h"
#include "game/core/constants.h"
#include "game/data/data_manager.h"
#include "game/data/stats/skill_traits.h"
#include "game/data/tables/table_manager.h"

namespace game {
namespace {

constexpr std::string_view SkillBuffPrefix = "player_";

std::optional<Text> DescriptionOfSkill(const TableData::BuffInfo& buff)
{
    const Tables& tables = *TableManager::Instance();
    // The prefix is cut off by length alone, without a look at what it says: "player_x" gives "x".
    // The `min` keeps `substr` from throwing on a shorter code.
    const std::string code = buff.code.substr(std::min(SkillBuffPrefix.size(), buff.code.size()));
    const TableData::SkillInfo* row = tables.skillInfoData.GetSkillData(code);
    if (!row)
        return std::nullopt;

    // A skill that is not owned is described at level 0.
    const GameData::Skill* owned = DataManager::Instance()->GetCurrentSkill(code);
    return Describe({*row, owned ? owned->level : 0}, buff.desc, TraitsOf(code).buffDescription);
}

/// Each skill has one release, which a later seal starts anew, also another debuff's. It is the fighter's own call, so
/// that it ends with him.
void SetSkillBan(Fighter& hero, const TableData::BuffInfo& debuff, bool isSealed)
{
    for (const TableData::SkillInfo& skill : TableManager::Instance()->skillInfoData.Rows())
        if (std::ranges::count(debuff.skillBanList, skill.index) > 0) {
            hero.skillBook.SetSealed(skill.code, isSealed);
            hero.SetSkillBan(isSealed);
            // An early end also drops the waiting release. If a seal of 5 seconds comes 3 seconds
            // into another, the skill is free at 8.
            hero.CancelCalls(skill.code);
            // The call holds `skill` by reference, so the table's rows must stay where they are
            // until it comes.
            if (isSealed)
                hero.CallLater(skill.code, debuff.duration, [&hero, &skill] {
                    hero.skillBook.SetSealed(skill.code, false);
                    hero.SetSkillBan(false);
                });
        }
}

void SetDeBuffStatus(std::string_view code, bool isStart)
{
    Fighter* hero = Fighter::Local();
    const TableData::BuffInfo* debuff = TableManager::Instance()->buffInfoData.Find(code);
    if (!hero || !debuff)
        return;

    if (code == BuffCode::ElectricShock)
        isStart ? hero->StartShock(debuff->duration) : hero->EndShock();
    if (code == BuffCode::Jamming)
        isStart ? hero->StartJamming(debuff->duration) : hero->EndJamming();
    // This runs for each debuff, whatever its code: the row's `skillBanList` decides, and an empty
    // one seals nothing.
    SetSkillBan(*hero, *debuff, isStart);
}

} // namespace

std::string BuffCodeOf(std::string_view skillCode)
{
    return std::string(SkillBuffPrefix).append(skillCode);
}

std::vector<ServerBuff> ServerBuffs()
{
    const DataManager& data = *DataManager::Instance();
    // An entry without a date leaves it empty, and `DescriptionOf` then names no end.
    return {
        {"player_hottime", data.hotTime},
        {"player_goldbuff", data.goldBuff, data.goldBuffDate},
        {"player_adgoldbuff", data.account.adBlock},
        {"player_attackbuff", data.attackBuff, data.attackBuffDate},
        {"player_majangbuff", data.majangBuff, data.majangBuffDate},
        {"player_equipbuff", data.equipBuff, data.equipBuffDate},
    };
}

std::optional<int> RankingDrop()
{
    // There may be no rank yet, or no band for it; either way the result is empty, not 0.
    const std::optional<int> rank = WeeklyRank(*DataManager::Instance());
    const auto* band = rank ? TableManager::Instance()->raidRankingDropInfoData.GetBand(*rank) : nullptr;
    return band ? std::optional(band->addDroprate) : std::nullopt;
}

Text DescriptionOf(const TableData::BuffInfo& buff)
{
    if (buff.code == BuffCode::Ranking)
        return Tr(buff.desc, RankingDrop().value_or(0));
    // These codes bear the same prefix as those of skills, so they are sought before it is cut off
    // to look for a skill.
    for (const ServerBuff& bought : ServerBuffs())
        if (bought.code == buff.code)
            return Tr(buff.desc, bought.date.empty() ? Text() : Tr("{0}까지", bought.date));
    return DescriptionOfSkill(buff).value_or(Tr(buff.desc));
}

void StartDebuff(std::string_view code)
{
    // The event goes out even if there is no local hero or no row, in which case the status call
    // does nothing.
    Publish(Buff::Began, std::string(code));
    SetDeBuffStatus(code, true);
}

void EndDebuff(std::string_view code)
{
    Publish(Buff::Ended, std::string(code));
    SetDeBuffStatus(code, false);
}

void ClearAllMutationDeBuff()
{
    // All three are ended whether or not they had begun, so `EndShock` and `EndJamming` must bear
    // being called on a hero who has neither.
    for (const std::string_view code : {BuffCode::Jamming, BuffCode::SkillBan, BuffCode::ElectricShock})
        EndDebuff(code);
}

} // namespace game
