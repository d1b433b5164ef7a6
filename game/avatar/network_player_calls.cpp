#include "game/avatar/network_player.h"
#include "game/battle/room_objects.h"
#include "game/core/constants.h"
#include "game/data/tables/table_manager.h"
#include "game/rooms/room_rules.h"
#include "game/skills/pet.h"
#include "game/skills/skill_manager.h"

// What an avatar does in a fight: the own one tells it, and its copies replay it.

namespace game {
namespace {

/// Among the types of a base attack: it is the dragon's.
constexpr int UpgradedAttack = 1;
constexpr float MostShockSeconds = 30;
/// After a lunge a copy waits so long for a position that was taken after it.
constexpr double LandingSeconds = 0.25;

// A copy replays each skill, an effect on a target, and a skill of its pet once in so many seconds, and may run so far
// ahead. That is more than any player casts.
constexpr double SkillReplayCost = 1;
constexpr double TargetEffectReplayCost = 0.1;
constexpr double PetSkillReplayCost = 0.25;
constexpr double MostReplayDebt = 2;

/// Every replay takes effects from a pool that grows, so a flood of calls is thinned out.
bool MayReplay(double& replayedUntil, double cost)
{
    const double now = Time().Seconds();
    if (replayedUntil > now + MostReplayDebt)
        return false;
    replayedUntil = std::max(replayedUntil, now) + cost;
    return true;
}

/// No longer in either axis than a key's.
Vec2 AsSteering(Vec2 told)
{
    return {std::clamp(told.x, -1.0f, 1.0f), std::clamp(told.y, -1.0f, 1.0f)};
}

const TableData::SkillInfo* SkillNamed(std::string_view code)
{
    return TableManager::Instance()->skillInfoData.GetSkillData(code);
}

} // namespace

struct NetworkPlayer::Calls {
    static inline const RoomCall enableFlipX{"EnableFlipX", To::Others, From::Controller, &NetworkPlayer::EnableFlipX};
    static inline const RoomCall disableFlipX{"DisableFlipX", To::Others, From::Controller,
                                              &NetworkPlayer::DisableFlipX};
    static inline const RoomCall dash{"StartMoveAnimation", To::Others, From::Controller,
                                      &NetworkPlayer::StartMoveAnimation};
    static inline const RoomCall baseAttack{"BaseAttack", To::Others, From::Controller,
                                            &NetworkPlayer::ReceiveBaseAttack};
    static inline const RoomCall skill{"RPC_Skill", To::Others, From::Controller, &NetworkPlayer::ReceiveSkill};
    static inline const RoomCall targetEffect{"RPC_TargetSkillEffect", To::Others, From::Controller,
                                              &NetworkPlayer::ReceiveTargetSkillEffect};
    static inline const RoomCall petSkill{"RPC_PetSkill", To::Others, From::Controller,
                                          &NetworkPlayer::ReceivePetSkill};
    static inline const RoomCall tornadoDirection{"RPC_TorrandoDirection", To::Others, From::Controller,
                                                  &NetworkPlayer::ReceiveTornadoDirection};
    static inline const RoomCall lungePoint{"RPC_SkillProcess_Vector2", To::Others, From::Controller,
                                            &NetworkPlayer::ReceiveLungePoint};
    static inline const RoomCall startShock{"StartShock", To::Others, From::Controller, &NetworkPlayer::ReceiveShock};
    static inline const RoomCall endShock{"EndShock", To::Others, From::Controller, &NetworkPlayer::EndShock};
};

void NetworkPlayer::TellWhatHeDoes()
{
    onSwing.Listen(*this, [this](int comboHit, std::optional<Vec2> step) {
        TellFacing();
        const std::vector<int> types(buffs.hasDefaultDragonBuff ? 1 : 0, UpgradedAttack);
        Calls::baseAttack.Send(*this, comboHit, step, types, false);
    });
    // The script has taken its first step by then, so a lunge's point is there before the copy asks for it.
    onCast.Listen(*this, [this](const SkillBook::Skill& skill) {
        TellFacing();
        skill.code == SkillCode::Move ? Calls::dash.Send(*this) : Calls::skill.Send(*this, skill.code);
    });
    onSingledOut.Listen(*this, [this](std::string_view skillCode, Character& target) {
        Calls::targetEffect.Send(*this, std::string(skillCode), {target.viewId});
    });
    onPetSkill.Listen(*this, [this](std::string_view code) { Calls::petSkill.Send(*this, std::string(code)); });
}

/// The others hear of a turn before they hear of the swing or skill that it was made for.
void NetworkPlayer::TellFacing()
{
    if (std::exchange(toldFlipX, figure->IsFlipped()) != figure->IsFlipped())
        (toldFlipX ? Calls::enableFlipX : Calls::disableFlipX).Send(*this);
}

void NetworkPlayer::ReceiveBaseAttack(int baseAttackCount, std::optional<Vec2> direction,
                                      std::vector<int> baseAttackTypes, bool /*isManualPlay*/)
{
    ReplayBaseAttack(baseAttackCount, direction ? std::optional(AsSteering(*direction)) : std::nullopt,
                     std::ranges::count(baseAttackTypes, UpgradedAttack) > 0);
}

void NetworkPlayer::ReceiveSkill(std::string skillCode)
{
    if (skillCode == SkillCode::Tornado)
        agreed.erase(skillCode);
    const SkillBook::Skill* skill = SkillNamed(skillCode);
    if (skill && skillCode != SkillCode::Move && MayReplay(skillsReplayedUntil[skillCode], SkillReplayCost))
        SetSkillType(*skill);
}

void NetworkPlayer::ReceiveTargetSkillEffect(std::string skillCode, std::vector<int> targetViewIds)
{
    const SkillBook::Skill* skill = SkillNamed(skillCode);
    const std::vector<Character*> targets = Service<RoomObjects>().GetRoomObj(targetViewIds);
    if (skill && !targets.empty() && MayReplay(targetEffectsReplayedUntil, TargetEffectReplayCost))
        Owner().Get<SkillManager>()->TargetSkillEffect(*skill, *targets.front());
}

void NetworkPlayer::ReceivePetSkill(std::string code)
{
    if (MayReplay(petSkillsReplayedUntil, PetSkillReplayCost))
        Owner().Get<PetKeeper>()->StartSkill(code);
}

Task<std::optional<Vec2>> NetworkPlayer::SharedAim(std::string skillCode, Vec2 own, double patience)
{
    const bool isTornado = skillCode == SkillCode::Tornado;
    if (isMine) {
        isTornado ? Calls::tornadoDirection.Send(*this, own) : Calls::lungePoint.Send(*this, skillCode, own);
        co_return own;
    }

    for (const double end = Time().Seconds() + patience; !agreed.contains(skillCode) && Time().Seconds() < end;)
        co_await NextFrame();
    if (!isTornado)
        followsAgainAt = Time().Seconds() + LandingSeconds;
    const auto told = agreed.extract(skillCode);
    co_return told ? std::optional(told.mapped()) : std::nullopt;
}

void NetworkPlayer::ReceiveTornadoDirection(std::optional<Vec2> direction)
{
    if (direction)
        agreed[std::string(SkillCode::Tornado)] = AsSteering(*direction);
}

void NetworkPlayer::ReceiveLungePoint(std::string skillCode, Vec2 point)
{
    if ((skillCode == SkillCode::Lunge || skillCode == SkillCode::XLunge) && IsWithinWorld(point))
        agreed[skillCode] = point;
}

void NetworkPlayer::StartShock(double duration)
{
    Player::StartShock(duration);
    if (isMine)
        Calls::startShock.Send(*this, static_cast<float>(duration));
}

void NetworkPlayer::ReceiveShock(float duration)
{
    Player::StartShock(std::clamp(duration, 0.0f, MostShockSeconds));
}

void NetworkPlayer::EndShock()
{
    Player::EndShock();
    if (isMine)
        Calls::endShock.Send(*this);
}

} // namespace game
