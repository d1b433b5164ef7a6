#include "engine/scene/template.h"
#include "game/avatar/network_player.h"
#include "game/battle/damage_manager.h"
#include "game/battle/effect_object.h"
#include "game/battle/hit_feedback.h"
#include "game/battle/hitable_object.h"
#include "game/battle/room_objects.h"

// A `HitableObject` is part of a map and no networked object, so what happens to it travels through the avatar who
// struck it.

namespace game {
namespace {

/// Damage travels as a whole number below this and a power of ten.
constexpr double DigitsLimit = 1e8;
constexpr int MostPlaces = 300;
/// From the object to where a hit on it may be shown.
constexpr float MostEffectDistance = 3;

HitableObject* ObjectNamed(int viewId)
{
    return dynamic_cast<HitableObject*>(Service<RoomObjects>().GetRoomObj(viewId));
}

/// On an avatar.
class AvatarHits : public Component {
public:
    void DamageEffect(std::string skillCode, int attackType, int damage, int placeNumber, int viewId, Vec2 effectPos)
    {
        const HitableObject* object = ObjectNamed(viewId);
        const auto type = static_cast<AttackType>(attackType);
        if (!object || type < AttackType::Basic || type > AttackType::WardAtk || damage < 0 || damage >= DigitsLimit ||
            placeNumber < 0 || placeNumber > MostPlaces)
            return;
        DamageManager::ShowDamage(type, damage * std::pow(10.0, placeNumber), object->damageHUDPoint->WorldPosition(),
                                  GetLetteredDamageText);

        if (!IsShownInFight(PrefsKey::EffectVisible) ||
            !Box::Around(object->Position(), Vec2{2, 2} * MostEffectDistance).Contains(effectPos))
            return;
        if (!GameUtil::IsPetSkill(skillCode))
            GameUtil::ShowAttackEffect(type, effectPos);
        else if (!Owner().Get<NetworkPlayer>()->ShowsPetSkills())
            GameUtil::ShowPetAttackEffect(effectPos);
    }

    void ShowEffect(std::string skillCode, int viewId)
    {
        if (HitableObject* object = ObjectNamed(viewId))
            object->ShowEffect(skillCode);
    }
};

const RoomCall DamageEffect{"RPC_DamageEffect", To::Others, From::Controller, &AvatarHits::DamageEffect};
const RoomCall ShowEffect{"ShowEffect", To::All, From::Controller, &AvatarHits::ShowEffect};

/// Beside a `HitableObject`: it tells the room what the own avatar does to it.
class SharedTarget : public Component {
public:
    int viewId = -1; ///< Negative, unlike those of networked objects, and another for each on one map.
    FIELDS(viewId)

private:
    static AvatarHits* Teller()
    {
        return NetworkPlayer::Own() ? NetworkPlayer::Own()->Owner().Get<AvatarHits>() : nullptr;
    }

    void OnCreated() override
    {
        HitableObject& object = *Owner().Get<HitableObject>();
        object.viewId = viewId;
        object.onStunned.Listen(*this, [this](std::string_view skillCode) {
            if (AvatarHits* teller = Teller())
                ShowEffect.Send(*teller, std::string(skillCode), viewId);
        });
        object.onDamaged.Listen(*this, [this, &object](std::string_view skillCode, const Hit& hit) {
            TellDamage(skillCode, hit, object.damageHUDPoint->WorldPosition());
        });
    }

    void TellDamage(std::string_view skillCode, const Hit& hit, Vec2 effectPos) const
    {
        AvatarHits* teller = Teller();
        if (!teller || !(hit.damage >= 0))
            return;
        double digits = hit.damage;
        int places = 0;
        for (; digits >= DigitsLimit && places < MostPlaces; ++places)
            digits /= 10;
        DamageEffect.Send(*teller, std::string(skillCode), static_cast<int>(hit.type),
                          static_cast<int>(std::min(digits, DigitsLimit - 1)), places, viewId, effectPos);
    }
};

COMPONENT(AvatarHits);
COMPONENT(SharedTarget);

} // namespace
} // namespace game
