#include "programs/pace/fighting.h"

#include "game/battle/stage_rewards.h"
#include "game/data/kill_record.h"
#include "game/data/record_kinds.h"
#include "game/idle/idle_income.h"

namespace game::pace {
namespace {

// Estimates, by which a hero who kills with one swing makes what the sleep screen measures in the game: 130 kills a
// minute with two skills, 185 with six.
constexpr double WalkSeconds = 1.2;
constexpr double MonstersOfAGroup = 2.9;
constexpr double MoreForEachSkill = 0.37;

/// In a dungeon, where they are not spread all over the field.
constexpr double MonstersInReach = 2.5;

} // namespace

Prospects::Prospects(ModelPlayer& player)
    : player(player),
      stage(*player.tables.stageInfoData.GetStageInfo(player.account.stage)),
      strength(player, player.tables)
{}

double Prospects::BossSeconds() const
{
    return stage.bossMonHp / (BossDamagePerSecond() * HitChance(stage.evasion));
}

double Prospects::KillsIn(double seconds, double hp) const
{
    return seconds * strength.AgainstMonster() * MonstersInReach / hp;
}

double Prospects::HitChance(double evasion) const
{
    const double accuracy = stats.hitRate + stats.addHitRate;
    return accuracy / (accuracy + evasion);
}

double Prospects::SwingsIn(double seconds) const
{
    return seconds * stats.attackSpeed / SwingSeconds;
}

double Prospects::KillsAMinute() const
{
    const double damage = strength.AgainstMonster() * HitChance(stage.evasion);
    const double fightSeconds = std::max(stage.normalMonHp / damage, SwingSeconds);
    return 60 / (WalkSeconds + fightSeconds) * (MonstersOfAGroup + MoreForEachSkill * strength.slotted.size());
}

double Prospects::GoldOfKill() const
{
    const GoldBuffs buffs{.isAdFree = player.account.adBlock == "Y", .hasGoldBuff = player.day < player.goldBuffEnd};
    return stage.acheiveGold * GoldFactor(stats, buffs);
}

void Prospects::SetRecord()
{
    // Nobody comes back to an earlier stage, so one row serves for all.
    MergeConfigRow(player, {.key = std::string(KillRecordKey), .value1 = static_cast<float>(KillsAMinute())}).type =
        std::to_string(stage.stageNo);
}

void Prospects::Hunt(double seconds)
{
    const int kills = player.Sample(seconds / 60 * KillsAMinute());
    PayKills(System::Hunting, kills);
    player.Count(QuestType::QUEST_MON_KILL, kills);
}

void Prospects::StayAway(double seconds)
{
    const auto killsOf = [&](const PlayerData& hunter) {
        return KillsWhileAway(hunter, stats.PowerDmg(), stage, std::chrono::duration<double>(seconds));
    };
    const double kills = killsOf(player), withoutRecord = std::min(killsOf({}), kills);
    PayKills(System::TimeAway, withoutRecord);
    PayKills(System::HuntingRecords, kills - withoutRecord);
}

void Prospects::KillBoss()
{
    player.Use(System::Hunting, [&] { player.goods.gold += GoldOfKill() * BossGoldFactor; });
    player.experience += stage.acheiveExp;
    player.account.maxStage = ++player.account.stage;
}

/// A kill that is fought has the same odds as one of the time away.
void Prospects::PayKills(System system, double kills)
{
    const Tables& tables = player.tables;
    const IdleHunt hunt{.kills = kills, .goldOfKill = GoldOfKill()};
    player.Use(system, [&] {
        player.experience += kills * stage.acheiveExp;
        ReceiveIdleIncome(player, tables, RollIdleIncome(player, stats, tables, stage, hunt, player.random));
    });
}

} // namespace game::pace
