/*
 * Runs a mutation boss: its life in successive bars, and its attacks. Initialize loads the bars
 * and stocks the effects, and must come before Play, which starts an endless routine that draws a
 * pattern for the current bar and performs its skills one after another. Most skills warn first,
 * then spawn their attack and wait for it. That routine also marks the boss as fighting: Damage is
 * ignored unless it runs, so Stop ends both the attacks and the scoring of hits.
 */
#include "game/dungeons/mutation_monster.h"

#include "engine/motion/collider.h"
#include "game/battle/battle_messages.h"
#include "game/battle/fighter.h"
#include "game/core/audio_manager.h"
#include "game/core/rand_util.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/mutation_rules.h"

namespace game {
namespace {

// Seconds, in step with the boss's animations and with its effects.
constexpr double BallGathering = 0.5;
constexpr double BallHovering = 0.23;
constexpr double BallFading = 0.467;
constexpr double BreathSeconds = 0.933;
constexpr double HandRising = 0.3;
constexpr double HandResting = 0.5;
constexpr float LongestMeteorPause = 1;

/// From the edge of its body into it, so that the numbers leave the hero and its face in sight.
constexpr Vec2 NumbersOffset{0.6f, 0.2f};
/// A giant that is hit without pause would be nothing but white.
constexpr float FlashShare = 0.3f;

constexpr std::string_view WarningSound = "돌연변이경고음";
constexpr std::string_view BallSound = "돌연변이에너지볼";

constexpr const char* SharedEffects[] = {"VFXTargetWarning", "VFXNailWarning", "VFXMeteoWarning", "VFXMeteoAtk_Hit",
                                         "VFXBreathWarning", "VFXHandAtk",     "VFXHandAtk_Hit",  "VFXHandAtkWarning"};
constexpr const char* OwnEffects[] = {"VFXNailAtk", "VFXEnergyBall", "VFXMeteoAtk", "VFXBreathAtk"};

std::vector<Vec2> PointsOf(const Object& group)
{
    std::vector<Vec2> points;
    for (const auto& point : group.Children())
        points.push_back(point->WorldPosition());
    return points;
}

Routine Alarm(float seconds)
{
    PlaySound(WarningSound);
    co_await Seconds(seconds);
}

// The name and the points are taken by value, because a routine outlives the call that made it and
// references could dangle after a wait. All warnings appear together and share one alarm and one
// wait.
Routine Warn(std::string name, std::vector<Vec2> points, float seconds)
{
    for (const Vec2 point : points)
        SpawnWarning(name, point, seconds);
    co_await Alarm(seconds);
}

/// Turns and scales it as that place is.
void Align(const Loan& effect, const Object& place)
{
    if (!effect)
        return;
    const auto [xAxis, yAxis, origin] = place.WorldTransform();
    // The angle comes from the y axis alone, in degrees: (0, 1) gives 0 and (-1, 0) gives 90. A
    // mirrored place shows as a negative cross product and turns into a negative x scale, so axes
    // (-2, 0) and (0, 1) give scale (-2, 1) without rotation.
    effect->rotation = std::atan2(-yAxis.x, yAxis.y) / Radians(1);
    effect->scale = {std::copysign(xAxis.Length(), Cross(xAxis, yAxis)), yAxis.Length()};
}

} // namespace

COMPONENT(MutationMonster);

void MutationMonster::Initialize(float evasion)
{
    raidLevels = TableManager::Instance()->raidLevelData.GetRaidLevels(level);
    // PatternCoroutine uses size() - 1 as the last index, which would wrap round for an empty
    // list.
    if (raidLevels.empty())
        throw DataError("mutation boss {} has no levels", level);
    raidLevelIndex = 0;
    Setup({.hp = MutationBarHp(raidLevels, 0),
           .evasion = evasion,
           .navigates = false,
           .fixedSpeed = 0,
           .showsHpBar = false});
    // Gives the numbers a valid place until the first strike sets its own.
    AimHitsFrom(Position());

    for (const char* name : SharedEffects)
        StockBossEffect(name);
    // These effects differ from boss to boss by suffix, so the skills must ask for them with the
    // same suffix.
    for (const char* name : OwnEffects)
        StockBossEffect(name + effectSuffix);
}

void MutationMonster::Play()
{
    patterns.Restart(PatternCoroutine());
}

void MutationMonster::Stop()
{
    if (!patterns.IsRunning())
        return;
    patterns.Stop();
    Publish(BattleStateType::Stop);
    Idle();
}

void MutationMonster::AimHitsFrom(Vec2 point)
{
    // The point of the boss's bounds nearest to the strike, so that a hit on a large body shows
    // where it landed.
    hitPoint = Owner().Get<Collider>()->Bounds().Nearest(point);
    damageHUDPoint->SetWorldPosition(hitPoint + NumbersOffset);
}

void MutationMonster::Damage(std::string_view skillCode, int hitCount, bool isHelperAttack)
{
    if (!patterns.IsRunning())
        return;
    DamageProcess(skillCode, hitCount, isHelperAttack);
    if (currentHp <= 0) {
        // Damage beyond the end of a bar is lost: with 30 life left, a hit of 100 still leaves the
        // next bar full, and one call breaks one bar at most. The index may pass the last level.
        // Life and index are both updated before the event, as its listeners read them.
        currentHp = maxHp = MutationBarHp(raidLevels, ++raidLevelIndex);
        onBarBroken();
    }
}

/// The hand goes on beating for as long as the body throws, calls or breathes.
void MutationMonster::SetSkeletonAnimation(std::string_view name, Repeat repeat)
{
    skeleton->Play(name, repeat);
    if (handAni)
        handAni->Play(name, name == "attack2" ? repeat : Repeat::Loop);
}

void MutationMonster::LateTick()
{
    skeleton->flash *= FlashShare;
}

Routine MutationMonster::PatternCoroutine()
{
    const Tables& tables = *TableManager::Instance();
    while (true) {
        // This wait must stay at the head of the loop. When no pattern is found, the loop
        // continues from here, and without a pause it would spin forever within one frame.
        co_await NextFrame();
        // Bars beyond the table keep the last level's patterns: with 3 levels, index 5 uses row 2.
        // The level is read only when a pattern is drawn, so breaking a bar does not cut short the
        // one in progress.
        const std::vector<int>& known = raidLevels[std::min(raidLevelIndex, raidLevels.size() - 1)]->patterns;
        const int drawn = known.empty() ? 0 : known[RandUtil::Range(0, static_cast<int>(known.size()))];
        const TableData::MutationBossPattern* pattern = tables.mutationBossPatternData.Find(level, drawn);
        if (!pattern)
            continue;

        // A skill number without a row is passed over, along with its interval.
        for (const int skill : pattern->skillList)
            if (const TableData::MutationBoss* row = tables.mutationBossInfoData.Find(skill)) {
                co_await Skill(RaidPattern(*row));
                Idle();
                co_await Seconds(row->skillInterval);
            }
        co_await Seconds(pattern->patternInterval);
    }
}

Routine MutationMonster::Skill(RaidPattern pattern)
{
    switch (pattern.skillName) {
    case RaidSkillName::NailAtk: co_return co_await NailAtk(pattern);
    case RaidSkillName::EnergyBall: co_return co_await ThrowEnergyBall(pattern);
    case RaidSkillName::Meteor: co_return co_await Meteor(pattern);
    case RaidSkillName::Breath: co_return co_await Breath(pattern);
    case RaidSkillName::HandAtk: co_return co_await HandAtk(pattern);
    // An unknown skill ends at once, but the caller still waits for its interval.
    default: co_return;
    }
}

Routine MutationMonster::NailAtk(RaidPattern pattern)
{
    std::vector<Vec2> points = PointsOf(*nailAtkPos);
    const int pointCount = static_cast<int>(points.size());
    // Swapping each place with a random one from there to the end shuffles the list, so the first
    // few are a random choice without repeats.
    for (int place = 0; place < pointCount; ++place)
        std::swap(points[place], points[RandUtil::Range(place, pointCount)]);
    // The clamp keeps resize from adding points at the origin: of 8 points, a value of 3 keeps 3
    // and a value of 20 keeps 8.
    points.resize(std::clamp<long>(std::lround(pattern.uniqueValue), 0, pointCount));
    if (const Fighter* hero = Fighter::Local())
        points.push_back(hero->Position());
    co_await Warn("VFXNailWarning", points, pattern.warningTime);

    std::vector<Loan> nails;
    // The nails of a volley share this one flag, so what one of them records is seen by the
    // others. Shared ownership keeps it alive for a nail that outlasts the routine.
    const auto hasVolleyHit = std::make_shared<bool>(false);
    for (const Vec2 point : points)
        if (const Loan nail = nails.emplace_back(SpawnAttack("VFXNailAtk" + effectSuffix, point, pattern.reduction)))
            nail->Get<BossAttack>()->isTriggerPlayer = hasVolleyHit;
    PlaySound("돌연변이클로");
    // The nails end by themselves, and the skill lasts until the last is gone. One that could not
    // be spawned counts as gone.
    co_await Until([&] { return std::ranges::none_of(nails, &Loan::Get); });
}

Routine MutationMonster::ThrowEnergyBall(RaidPattern pattern)
{
    const Loan sight = SpawnBossEffect("VFXTargetWarning", Position());
    co_await Alarm(pattern.warningTime);
    sight.GiveBack();

    SetSkeletonAnimation("attack1");
    const Loan ball = SpawnAttack("VFXEnergyBall" + effectSuffix, energyBallSpawn->WorldPosition(), pattern.reduction);
    const auto setState = [&](EnergyBall::State state) {
        // The ball may be missing at any stage, so this is tested at each change of state.
        if (ball)
            ball->Get<EnergyBall>()->SetState(state);
    };
    setState(EnergyBall::State::Wait);
    co_await Seconds(BallGathering);
    Idle();
    co_await Seconds(BallHovering);

    PlaySound(BallSound);
    // Silences the sound when the routine's scope ends, also if it is ended before the ball has
    // faded.
    const ScopeGuard silence([] { AudioManager::Instance()->Stop(BallSound); });
    setState(EnergyBall::State::Fire);
    // For this skill, the value is the number of seconds that the ball stays in its firing state.
    co_await Seconds(pattern.uniqueValue);
    setState(EnergyBall::State::Destroy);
    co_await Seconds(BallFading);
    ball.GiveBack();
}

Routine MutationMonster::Meteor(RaidPattern pattern)
{
    SetSkeletonAnimation("attack4");
    // Groups are counted from 1 in the data: a value of 1 picks child 0. A value outside the range
    // ends the skill without a warning.
    const long group = std::lround(pattern.uniqueValue) - 1;
    if (group < 0 || group >= std::ssize(meteoSpawnGroups->Children()))
        co_return;
    const std::vector<Vec2> points = PointsOf(*meteoSpawnGroups->Children()[group]);
    co_await Warn("VFXMeteoWarning", points, pattern.warningTime);

    for (const Vec2 point : points)
        SpawnAttack("VFXMeteoAtk" + effectSuffix, point, pattern.reduction);
    PlaySound("돌연변이메테오시전");
    // The meteors are not waited for; the next step follows after a random pause of up to a
    // second.
    co_await Seconds(RandUtil::Range(0.0f, LongestMeteorPause));
}

Routine MutationMonster::Breath(RaidPattern pattern)
{
    // The warning may have a place of its own; otherwise it uses that of the breath. The attack
    // itself is laid along breathPos in either case.
    const Object& lane = breathWarningPos ? *breathWarningPos : *breathPos;
    Align(SpawnWarning("VFXBreathWarning", lane.WorldPosition(), pattern.warningTime), lane);
    co_await Alarm(pattern.warningTime);

    const Loan breath = SpawnAttack("VFXBreathAtk" + effectSuffix, breathPos->WorldPosition(), pattern.reduction);
    Align(breath, *breathPos);
    SetSkeletonAnimation("attack5");
    PlaySound("돌연변이브레스");
    co_await Seconds(BreathSeconds);
    breath.GiveBack();
}

Routine MutationMonster::HandAtk(RaidPattern pattern)
{
    // Read once, so that the blow falls where the warning was shown even if the marker moves in
    // the meantime.
    const Vec2 spot = handAtkPos->WorldPosition();
    Align(SpawnWarning("VFXHandAtkWarning", spot, pattern.warningTime), *handAtkPos);
    co_await Alarm(pattern.warningTime);
    SetSkeletonAnimation("attack2");
    // The blow is spawned only after the hand's animation has run for this long, and is then given
    // back after HandResting.
    co_await Seconds(HandRising);

    const Loan blow = SpawnAttack("VFXHandAtk", spot, pattern.reduction);
    Align(blow, *handAtkPos);
    SpawnBossEffect("VFXHandAtk_Hit", handAtkHitEffectPos ? handAtkHitEffectPos->WorldPosition() : spot);
    PlaySound("돌연변이스매쉬");
    co_await Seconds(HandResting);
    blow.GiveBack();
}

} // namespace game
