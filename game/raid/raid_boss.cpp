/*
 * Runs the boss's patterns as coroutines that are held in step by calls and effect lists.
 * PatternRoutine sends a pattern's code, RPC_Skill starts Play on each copy that gets it, and the
 * pattern's routine asks for effects through Tell, which is silent except on the master's copy.
 * The incoming calls put the effects into the lists, and the routines wait on those lists. So a
 * list is both the record of what is on loan and the sign that the master's word has come, and it
 * must be empty when a pattern begins.
 */
#include "engine/draw/camera.h"
#include "game/avatar/network_player.h"
#include "game/core/audio_manager.h"
#include "game/core/rand_util.h"
#include "game/data/tables/table_manager.h"
#include "game/raid/raid_monster.h"
#include "game/skills/boss_attacks.h"

namespace game {
namespace {

// Seconds.
constexpr double FirstPatternDelay = 1;
constexpr double IdleSeconds = 1;
constexpr double StepPause = 0.1; ///< Before a warning, and between it and its blow.
constexpr double AttackPoseSeconds = 1.667;
constexpr float QuakeShakeSeconds = 1;
/// What the master was to send may never come, if he has left at that moment.
constexpr double LongestWaitForMaster = 2;

/// Of each kind, whatever a master asks for.
constexpr size_t MostEffects = 32;

constexpr std::string_view FloorWarning = "VFXFloorWarning";
constexpr std::string_view Quake = "VFXEarthquakeAtk";
constexpr std::string_view Marker = "VFXTargetMoveWarning";
constexpr std::string_view Bolt = "VFXPunishmentOfHeavenAtk";

// These travel as their numbers.
enum class RaidWarningType { None, FloorWarning };
enum class RaidAtkType { None, Earthquake };

using Effects = std::vector<Loan>;

// Empties the list before the first effect goes back, so whatever looks at it meanwhile finds
// nothing on loan.
void GiveBack(Effects& effects)
{
    for (const Loan& effect : std::exchange(effects, {}))
        effect.GiveBack();
}

// Takes a pointer so that the wait sees the live list, with effects that arrive later. An empty
// list passes at once, which lets a pattern go on when the master's call never came.
Routine AllGone(const Effects* effects)
{
    co_await Until([effects] { return std::ranges::none_of(*effects, &Loan::Get); });
}

/// Waits for the master's word, but not for ever.
Routine Told(std::function<bool()> hasCome)
{
    // The condition is held by value because it has to outlive the suspension. What it refers to
    // lies in the caller's frame, which stays alive while the caller awaits this.
    const double until = Time().Seconds() + LongestWaitForMaster;
    co_await Until([&] { return hasCome() || Time().Seconds() >= until; });
}

/// The raid's last enemy. The master chooses its patterns and says where they fall. Every member plays each pattern on
/// its own copy, so that a new master can finish one that the old has begun.
class NetworkMainBoss : public NetworkMonster {
    void OnStarted() override
    {
        for (const std::string_view effect : {FloorWarning, Quake, Marker, Bolt})
            StockBossEffect(effect);
        // Starts on every copy, not just the master's, so that a later master already has the loop
        // waiting. An empty pattern list would leave nothing to draw from.
        if (IsLive() && !Row().patternlist.empty())
            patterns.Restart(PatternRoutine());
    }

    /// A marker goes with its avatar, or a bolt would fall on the empty place.
    void Tick() override
    {
        NetworkMonster::Tick();
        for (const Loan& marker : avatarMarkers)
            if (marker && !marker->Get<TargetMoveWarning>()->target)
                marker.GiveBack();
    }

    void OnFallen() override
    {
        // The loop and the pattern stop before the effects go back, or the pattern could go on
        // waiting and asking for more.
        patterns.Stop();
        skill.Stop();
        ResetEffectObjs();
        NetworkMonster::OnFallen();
    }

    void OnDeactivated() override
    {
        // The routine groups end by themselves on deactivation; the borrowed effects do not.
        ResetEffectObjs();
        NetworkMonster::OnDeactivated();
    }

    /// Only the master's copy sends.
    template <class... Args>
    void Tell(const RoomCall<NetworkMainBoss, Args...>& call, const Args&... args)
    {
        if (IsMine())
            call.Send(*this, args...);
    }

    Routine PatternRoutine()
    {
        co_await Seconds(FirstPatternDelay);
        const std::vector<int> codes = Row().patternlist;
        while (true) {
            // Copies of other members rest here. One that becomes the master's first lets the
            // pattern it is playing run out, and only then draws the next.
            co_await Until([this] { return IsMine() && !skill.IsRunning(); });
            Tell(skillCall, codes[RandUtil::Range(0, static_cast<int>(codes.size()))]);
            // Holds the boss still between the order and the start of Play. It is cleared again
            // below in case the order never came and Play's guard never ran.
            isMoveStop = true;
            co_await Told([this] { return skill.IsRunning(); });
            co_await Until([this] { return !skill.IsRunning(); });
            isMoveStop = false;
            co_await Seconds(skillInterval);
            co_await NextFrame();
        }
    }

    /// A code that the table lacks is a rest.
    void RPC_Skill(int skillCode)
    {
        if (!IsLive())
            return;
        const TableData::MutationBoss* row = TableManager::Instance()->mutationBossInfoData.Find(skillCode);
        if (!row)
            LogWarning("{} rests, as there is no pattern {}", Owner().name, skillCode);
        const RaidPattern pattern(row ? *row : TableData::MutationBoss{});
        // Both times are set before the pattern starts, as PatternRoutine reads the interval
        // afterwards and RPC_ShowWarning the warning time.
        skillInterval = pattern.skillInterval;
        warningTime = pattern.warningTime;
        // A leftover effect would end the next pattern's first wait too early, and leftover avatar
        // markers would keep MarkAvatars from setting new ones.
        ResetEffectObjs();
        skill.Restart(Play(pattern));
    }

    Routine Play(RaidPattern pattern)
    {
        // On every copy, as any of them may become the master's before the pattern is over.
        isMoveStop = true;
        // A guard rather than a last line, because the routine can also be stopped or replaced
        // halfway.
        const ScopeGuard walkOn([this] { isMoveStop = false; });
        switch (pattern.skillName) {
        case RaidSkillName::Earthquake: co_return co_await Earthquake(pattern);
        case RaidSkillName::PunishmentOfHeaven: co_return co_await PunishmentOfHeaven(pattern);
        default: co_await Seconds(IdleSeconds);
        }
    }

    Routine Earthquake(RaidPattern pattern)
    {
        co_await Seconds(StepPause);
        pose.Restart(AttackPose());
        PlaySound("돌연변이경고음");
        Tell(warningCall, static_cast<int>(RaidWarningType::FloorWarning), Position(), true);
        // Even on the master's copy the warning counts only once it is in the list. If none comes
        // within two seconds, the remaining waits pass on the empty list and the pattern still
        // ends.
        co_await Told([this] { return !warningList.empty(); });
        co_await Seconds(pattern.warningTime);
        co_await AllGone(&warningList);

        co_await Seconds(StepPause);
        Tell(quakeCall, static_cast<int>(RaidAtkType::Earthquake), Position());
        // Outside Tell, so each copy that plays the pattern shakes its own camera.
        if (Camera* camera = Camera::Main())
            camera->Shake(QuakeShakeSeconds);
        co_await Told([this] { return !atkObjList.empty(); });
        co_await AllGone(&atkObjList);
    }

    Routine PunishmentOfHeaven(RaidPattern pattern)
    {
        co_await Seconds(StepPause);
        pose.Restart(AttackPose());
        // Cut to a whole number from 0 to MostEffects: 2.7 gives 2 points, -1 gives none and 50
        // gives 32. More would never fit into pointMarkers, and the wait below would run to its
        // limit.
        const auto pointCount = static_cast<size_t>(std::clamp<float>(pattern.uniqueValue, 0, MostEffects));
        for (size_t point = 0; point < pointCount; ++point)
            Tell(pointMarkerCall, GetRandomNavGal());
        // Each copy that plays the pattern marks the avatars itself. The master's call then does
        // the same on a copy without markers and nothing on one that has them.
        MarkAvatars();
        Tell(markAvatarsCall);
        co_await Told([&] { return pointMarkers.size() >= pointCount; });
        co_await Seconds(pattern.warningTime);

        // Read before the markers are given back, and on every copy, since a new master may have
        // to send the bolts. Two avatars and three points make five places. The bolts keep to
        // these places even if an avatar walks on during the pause.
        std::vector<Vec2> places;
        for (const Effects* markers : {&avatarMarkers, &pointMarkers})
            for (const Loan& marker : *markers)
                if (marker)
                    places.push_back(marker->WorldPosition());
        UnmarkAvatars();
        Tell(hidePointMarkersCall);
        Tell(unmarkAvatarsCall);

        co_await Seconds(StepPause);
        PlaySound("트리플스텀프휘두르기");
        for (const Vec2 place : places)
            Tell(boltCall, place);
        // Counts this copy's own places. If the master saw fewer, the time limit ends the wait.
        co_await Told([&] { return bolts.size() >= places.size(); });
        co_await AllGone(&bolts);
    }

    // Runs in its own group beside the pattern, so the length of the pose does not delay the
    // warning or the blow.
    Routine AttackPose()
    {
        isPosing = true;
        const ScopeGuard over([this] { isPosing = false; });
        skeleton->Play("attack1");
        co_await Seconds(AttackPoseSeconds);
        skeleton->Play("walk", Repeat::Loop);
    }

    // A monster that is no longer live takes no more effects, as a late call could otherwise add
    // one after ResetEffectObjs has cleared the lists.
    bool MayAddTo(const Effects& effects) const { return IsLive() && effects.size() < MostEffects; }

    void RPC_ShowWarning(int warningType, Vec2 pos, bool isParent)
    {
        if (warningType != static_cast<int>(RaidWarningType::FloorWarning) || !MayAddTo(warningList))
            return;
        // The loan goes into the list even if it is empty, so a failed spawn still ends the wait
        // in Earthquake. With isParent set, the warning gets the boss as its target.
        const Loan warning = warningList.emplace_back(SpawnWarning(FloorWarning, OnTheMap(pos), warningTime));
        if (warning && isParent)
            warning->Get<TargetMoveWarning>()->target = Owner();
    }

    void RPC_ShowAtkObj(int raidAtkType, Vec2 pos)
    {
        if (raidAtkType == static_cast<int>(RaidAtkType::Earthquake) && MayAddTo(atkObjList))
            atkObjList.push_back(SpawnAttack(Quake, OnTheMap(pos)));
    }

    void RPC_ShowTargetMoveWarning(Vec2 pos)
    {
        if (MayAddTo(pointMarkers))
            pointMarkers.push_back(SpawnBossEffect(Marker, OnTheMap(pos)));
    }

    void RPC_ShowPunishmentOfHeavenAtk(Vec2 pos)
    {
        if (MayAddTo(bolts))
            bolts.push_back(SpawnAttack(Bolt, OnTheMap(pos)));
    }

    /// Unless they bear their markers already.
    void MarkAvatars()
    {
        if (!IsLive() || !avatarMarkers.empty())
            return;
        for (NetworkPlayer* avatar : NetworkPlayer::All())
            if (const Loan marker = avatarMarkers.emplace_back(SpawnBossEffect(Marker, avatar->Position())))
                marker->Get<TargetMoveWarning>()->target = avatar->Owner();
    }

    void UnmarkAvatars() { GiveBack(avatarMarkers); }
    void HidePointMarkers() { GiveBack(pointMarkers); }

    // Serves the start of a pattern, the fall and deactivation alike. A new effect list has to be
    // added here too.
    void ResetEffectObjs()
    {
        for (Effects* effects : {&warningList, &atkObjList, &pointMarkers, &avatarMarkers, &bolts})
            GiveBack(*effects);
    }

    template <class... Args>
    static RoomCall<NetworkMainBoss, Args...> Order(std::string_view name, void (NetworkMainBoss::*function)(Args...))
    {
        return {name, To::All, From::Controller, function};
    }

    static inline const auto skillCall = Order("RPC_Skill", &NetworkMainBoss::RPC_Skill);
    static inline const auto warningCall = Order("RPC_ShowWarning", &NetworkMainBoss::RPC_ShowWarning);
    static inline const auto quakeCall = Order("RPC_ShowAtkObj", &NetworkMainBoss::RPC_ShowAtkObj);
    static inline const auto pointMarkerCall =
        Order("RPC_ShowTargetMoveWarning", &NetworkMainBoss::RPC_ShowTargetMoveWarning);
    static inline const auto hidePointMarkersCall =
        Order("RPC_AllHideTargetMoveWarning", &NetworkMainBoss::HidePointMarkers);
    static inline const auto markAvatarsCall = Order("RPC_ShowPlayerTargetMoveWarning", &NetworkMainBoss::MarkAvatars);
    static inline const auto unmarkAvatarsCall =
        Order("RPC_HidePlayerTargetMoveWarning", &NetworkMainBoss::UnmarkAvatars);
    static inline const auto boltCall =
        Order("RPC_ShowPunishmentOfHeavenAtk", &NetworkMainBoss::RPC_ShowPunishmentOfHeavenAtk);

    // Of the pattern that was begun last.
    float skillInterval = 0;
    // Not sent with the warning: RPC_ShowWarning takes it from here, so RPC_Skill has to come
    // first.
    float warningTime = 0;

    Effects warningList;
    Effects atkObjList;
    Effects pointMarkers;
    Effects avatarMarkers;
    Effects bolts;

    // Apart from the skill group, because RPC_Skill restarts that one while PatternRoutine is
    // waiting for it.
    RoutineGroup patterns{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup skill{this, Step::Frame, EndsOn::Deactivation};
    RoutineGroup pose{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace

COMPONENT(NetworkMainBoss);

} // namespace game
