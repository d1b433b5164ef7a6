#include "programs/pace/fighting.h"

#include "game/core/constants.h"
#include "game/data/stats/compute_stats.h"
#include "game/data/stats/damage.h"
#include "game/idle/idle_income.h"

#include <numeric>

namespace game::pace {
namespace {

// As the battle has them.
constexpr double SwingSeconds = 0.45;
constexpr size_t SkillSlots = 6;
constexpr int BossGoldFactor = 10;

// Estimates, by which a hero who kills with one swing makes the 90 kills a minute that time away pays.
constexpr double WalkSeconds = 1.2;
constexpr double MonstersInReach = 2.5;

double MeanRollMultiplier(const CombatStats& stats)
{
    const auto mean = [](double rate, double multiplier) {
        const double chance = std::clamp((rate - 1) / 99, 0.0, 1.0);
        return 1 - chance + chance * multiplier;
    };
    const double soul = mean(stats.soulRate, stats.GetSoulDmg());
    const double bless = mean(stats.blessRate, stats.GetBlessDmg() * soul);
    return mean(stats.criRate, stats.GetCriDmg() * bless);
}

/// Base attacks, and the strongest attack skills cast whenever they are ready. Buffs and debuffs are left out.
double DamagePerSecond(ModelPlayer& player, const CombatStats& stats)
{
    CombatStats unrolled = stats;
    unrolled.criRate = 0;
    const auto hitOf = [&](std::string_view code) {
        return GetDamage({unrolled, player, player.tables, player.random}, code, 1).damage;
    };
    const double baseAttacks = hitOf(SkillCode::BaseAttack) * stats.attackSpeed / SwingSeconds;

    std::vector<double> gains;
    for (const GameData::Skill& skill : player.skillList) {
        const TableData::SkillInfo& row = *player.tables.skillInfoData.GetSkillData(skill.code);
        if (!skill.own || row.skillSubType != "A")
            continue;
        const double missedWhileCasting = baseAttacks * row.skillGlobalTime;
        gains.push_back(std::max(hitOf(skill.code) * row.skillCnt - missedWhileCasting, 0.0) / row.skillCoolTime);
    }
    std::ranges::sort(gains, std::greater());
    gains.resize(SkillSlots);
    return std::accumulate(gains.begin(), gains.end(), baseAttacks) * MeanRollMultiplier(stats);
}

double Raised(double amount, double percent)
{
    return amount * (1 + percent * Percent);
}

} // namespace

Prospects::Prospects(ModelPlayer& player)
    : player(player),
      stage(*player.tables.stageInfoData.GetStageInfo(player.account.stage)),
      stats(ComputeStats(player, player.tables)),
      damagePerSecond(DamagePerSecond(player, stats))
{}

double Prospects::BossDamagePerSecond() const
{
    return Raised(damagePerSecond, stats.bossAddDmg);
}

double Prospects::BossSeconds() const
{
    return stage.bossMonHp / (BossDamagePerSecond() * HitChance(stage.evasion));
}

double Prospects::KillsIn(double seconds, double hp) const
{
    return seconds * Raised(damagePerSecond, stats.extraAddDmg) * MonstersInReach / hp;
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

void Prospects::Hunt(double seconds)
{
    const double damage = Raised(damagePerSecond, stats.extraAddDmg) * HitChance(stage.evasion);
    const double fightSeconds = std::max(stage.normalMonHp / damage, SwingSeconds);
    const int kills = player.Sample(seconds / (WalkSeconds + fightSeconds) * MonstersInReach);
    PayKills(kills);
    player.Count(QuestType::QUEST_MON_KILL, kills);
}

void Prospects::StayAway(double seconds)
{
    PayKills(KillsWhileAway(player, Power(), stage, std::chrono::duration<double>(seconds)));
}

void Prospects::KillBoss()
{
    player.goods.gold += Raised(stage.acheiveGold, stats.acheiveGold) * BossGoldFactor;
    player.account.maxStage = ++player.account.stage;
}

/// A kill that is fought has the same odds as one of the time away.
void Prospects::PayKills(double kills)
{
    const IdleHunt hunt{.kills = kills, .goldOfKill = Raised(stage.acheiveGold, stats.acheiveGold)};
    ReceiveIdleIncome(player, player.tables, RollIdleIncome(player, stats, player.tables, stage, hunt, player.random));
}

} // namespace game::pace
