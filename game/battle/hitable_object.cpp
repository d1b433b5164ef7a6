/*
 * Lets a room object take hits without end: `Damage` works out and shows each hit and reports it
 * through events, but takes nothing from its HP. It is listed in `RoomObjects` only while it is
 * active.
 */
#include "game/battle/hitable_object.h"

#include "engine/scene/template.h"
#include "game/battle/damage_manager.h"
#include "game/battle/room_objects.h"
#include "game/core/constants.h"
#include "game/data/stats/attribute.h"
#include "game/data/stats/damage.h"

namespace game {

COMPONENT(HitableObject);

void HitableObject::OnStarted()
{
    Setup({.hp = std::numeric_limits<double>::max(), .navigates = false, .fixedSpeed = 0});
}

void HitableObject::OnActivated()
{
    Service<RoomObjects>().AddRoomObj(*this);
}

void HitableObject::OnDeactivated()
{
    Service<RoomObjects>().RemoveRoomObj(*this);
}

void HitableObject::Damage(std::string_view skillCode, int hitCount, bool isHelperAttack)
{
    // The stun is only reported here; its effect is shown when `ShowEffect` is called.
    if (RollSkillStun(LocalStriker(), skillCode))
        onStunned(skillCode);

    const Hit hit = GameUtil::GetFinalDamage(LocalStriker(), StrikeOf(skillCode, hitCount, isHelperAttack));
    // A pet's hit shows its number but no aura from here.
    if (!GameUtil::IsPetSkill(skillCode))
        ShowAttackEffect(hit.type);
    DamageManager::ShowDamage(hit.type, hit.damage, damageHUDPoint->WorldPosition());
    onDamaged(skillCode, hit);
}

void HitableObject::ShowEffect(std::string_view skillCode)
{
    if (skillCode == SkillCode::Lightning)
        ShowLightning();
    // Lightning gets both the bolt and the shock, the other two only the shock.
    if (skillCode == SkillCode::Lightning || skillCode == SkillCode::Lunge || skillCode == SkillCode::SparkStun)
        SpawnShock();
}

} // namespace game
