/*
 * Picks the aura and the sound for a hit from its attack type and skill code, and plays them
 * through the effect pool and the audio manager.
 */
#include "game/battle/hit_feedback.h"

#include "game/core/audio_manager.h"
#include "game/core/pooly_manager.h"
#include "game/data/stats/skill_traits.h"

namespace game::GameUtil {
namespace {

constexpr int MostAurasOfAKind = 15;

// The base attack and the pets' skills are sorted out first; the traits are asked only for the
// rest.
SkillTraits::Sound HitSoundOf(std::string_view skillCode)
{
    if (skillCode == SkillCode::BaseAttack)
        return {"기본공격타격음"};
    return IsPetSkill(skillCode) ? SkillTraits::Sound{"PetAttack"} : TraitsOf(skillCode).hitSound;
}

std::string_view AuraOf(AttackType type)
{
    switch (type) {
    case AttackType::Critical: return "VFXCriticalAura";
    case AttackType::SoulAtk: return "VFXSoulAtkAura";
    // These two share an aura, and so its limit too.
    case AttackType::Penetrate:
    case AttackType::WardAtk: return "VFXPenetrateAura";
    // Also catches numbers outside the enum.
    default: return "VFXSwordAura";
    }
}

} // namespace

void ShowAttackEffect(AttackType type, Vec2 point)
{
    Pool* pool = PoolyManager::Instance()->GetPool(PoolType::VFX);
    // Counted for each aura by itself: with 14 out one more appears, with 15 none.
    if (pool && pool->CountOut(AuraOf(type)) < MostAurasOfAKind)
        pool->Spawn(AuraOf(type), point);
}

// Not limited in number; the caller gets the loan of the effect.
Loan ShowPetAttackEffect(Vec2 point)
{
    return PoolyManager::Instance()->Spawn(PoolType::VFX, "VFXPetSwordAura", point);
}

void MonsterHitSound(std::string_view skillCode, AttackType type)
{
    // A room's members send the type as a number, which may be any.
    if (skillCode == SkillCode::BaseAttack && (type < AttackType::Basic || type > AttackType::WardAtk))
        return;
    // An empty id means that the skill is silent.
    if (const auto [id, delay] = HitSoundOf(skillCode); !id.empty())
        AudioManager::Instance()->Play(id, delay);
}

} // namespace game::GameUtil
