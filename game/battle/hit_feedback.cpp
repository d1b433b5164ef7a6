#include "game/battle/hit_feedback.h"

#include "game/core/audio_manager.h"
#include "game/core/pooly_manager.h"

namespace game::GameUtil {
namespace {

constexpr int MostAurasOfAKind = 15;

struct HitSound {
    std::string_view skillCode;
    std::string_view id;
    double delay = 0;
};

constexpr HitSound HitSounds[] = {
    {SkillCode::BaseAttack, "기본공격타격음"},
    {SkillCode::XCut, "쿼드슬래시폭발"},
    {SkillCode::Draclaw, "드로우코어히트"},
    {SkillCode::FireBeam, "파이널어택타격"},
    {SkillCode::Chain, "체인그랩타격"},
    {SkillCode::XLunge, "블레싱리어타격"},
    {SkillCode::Clipping, "윈드커터타격"},
    {SkillCode::Tornado, "토네이도히트"},
    {SkillCode::SparkStun, "커즈임팩트타격"},
    {SkillCode::Lunge, "사이트쇼크타격"},
    {SkillCode::BigSword, "소드크래시타격"},
    {SkillCode::RoundAttack, "어택리와인드타격"},
    {SkillCode::Lightning, "플래시볼트후반단일타격"},
    {SkillCode::Boom, "트리플스텀프1타", 0.05},
    {PetSkillCode::Arrow, "PetAttack"},
    {PetSkillCode::Laser, "PetAttack"},
    {PetSkillCode::Missile, "PetAttack"},
};

std::string_view AuraOf(AttackType type)
{
    switch (type) {
    case AttackType::Critical: return "VFXCriticalAura";
    case AttackType::SoulAtk: return "VFXSoulAtkAura";
    case AttackType::Penetrate:
    case AttackType::WardAtk: return "VFXPenetrateAura";
    default: return "VFXSwordAura";
    }
}

} // namespace

void ShowAttackEffect(AttackType type, Vec2 point)
{
    Pool* pool = PoolyManager::Instance()->GetPool(PoolType::VFX);
    if (pool && pool->CountOut(AuraOf(type)) < MostAurasOfAKind)
        pool->Spawn(AuraOf(type), point);
}

Loan ShowPetAttackEffect(Vec2 point)
{
    return PoolyManager::Instance()->Spawn(PoolType::VFX, "VFXPetSwordAura", point);
}

void MonsterHitSound(std::string_view skillCode, AttackType type)
{
    // A room's members send the type as a number, which may be any.
    if (skillCode == SkillCode::BaseAttack && (type < AttackType::Basic || type > AttackType::WardAtk))
        return;
    const HitSound* sound = std::ranges::find(HitSounds, skillCode, &HitSound::skillCode);
    if (sound != std::end(HitSounds))
        AudioManager::Instance()->Play(sound->id, sound->delay);
}

} // namespace game::GameUtil
