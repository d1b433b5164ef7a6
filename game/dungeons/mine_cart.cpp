/*
 * Drives the cart along a straight route and answers hits on it. Rewind() places it and forgets
 * the old route, MoveStart() takes the new one from where it stands, and MoveStop() halts it and
 * sends it off again from the start after a pause. Damage() takes no health: it calls onHit and
 * shows gems, sound, effect and a number.
 */
#include "game/dungeons/mine_cart.h"

#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "game/battle/damage_manager.h"
#include "game/battle/effect_object.h"
#include "game/battle/hit_feedback.h"
#include "game/battle/skill_book.h"
#include "game/core/audio_manager.h"
#include "game/core/constants.h"
#include "game/core/rand_util.h"
#include "game/data/stats/attribute.h"
#include "game/data/stats/damage.h"

namespace game {
namespace {

// How far to either side things are strewn.
constexpr Vec2 NumberSpread{0.25f, 0.25f};
constexpr Vec2 AuraSpread{1.7f, 0.1f};
/// From the rails to the middle of its side.
constexpr Vec2 AuraOffset{0, 0.8f};

constexpr double HaltSeconds = 1;

Vec2 Around(Vec2 point, Vec2 spread)
{
    // Each axis is drawn by itself, so the points fill a rectangle around the given one.
    return point + Vec2{RandUtil::Range(-spread.x, spread.x), RandUtil::Range(-spread.y, spread.y)};
}

} // namespace

COMPONENT(MineCart);

void MineCart::OnDeactivated()
{
    Monster::OnDeactivated();
    Halt();
    if (route)
        Owner().position = route->start;
}

void MineCart::Halt()
{
    // Both have to go: a restart left waiting would set a halted cart in motion again.
    StopTweens(Owner());
    CancelCalls("MoveRestart");
}

void MineCart::Rewind(Vec2 start)
{
    Halt();
    // Without a route MoveStop() and MoveRestart() do nothing until the next MoveStart().
    route.reset();
    Owner().SetWorldPosition(start);
    Setup({.hp = std::numeric_limits<double>::max(), .navigates = false});
}

void MineCart::MoveStart(float endX, double seconds)
{
    route = {Owner().position, endX, seconds};
    MoveRestart();
}

void MineCart::MoveStop()
{
    if (!route)
        return;
    // Also drops a restart that is still waiting, so a second stop begins the pause anew.
    Halt();
    CallLater("MoveRestart", HaltSeconds, [this] { MoveRestart(); });
}

void MineCart::MoveRestart()
{
    if (!route)
        return;
    Owner().position = route->start;
    // Only x changes; the height stays that of the start.
    MoveTo(Owner(), {route->endX, route->start.y}, route->seconds, {.ease = Ease::OutQuad});
}

void MineCart::Damage(std::string_view skillCode, int hitCount, bool isHelperAttack)
{
    onHit();
    GemSpawn();
    PlaySound("보급로타격음");
    // Rolled before the mark is set, so the lunge that places it does not itself profit from it,
    // while hits during the mark do.
    ShowHit(skillCode, RollCartHit(LocalStriker(), StrikeOf(skillCode, hitCount, isHelperAttack), isXlungeDebuff));
    if (skillCode == SkillCode::XLunge)
        MarkWithXlunge();
}

void MineCart::GemSpawn() const
{
    const auto idle = std::ranges::find_if(gem, [](const View<Particles>& burst) { return !burst->IsPlaying(); });
    // If all bursts are still playing, this hit adds none.
    if (idle != gem.end())
        (*idle)->Play();
}

void MineCart::ShowHit(std::string_view skillCode, const Hit& hit) const
{
    // Pet skills and the player's setting suppress only the effect; the sound and the number
    // follow regardless.
    if (!GameUtil::IsPetSkill(skillCode) && IsShownInFight(PrefsKey::EffectVisible))
        GameUtil::ShowAttackEffect(hit.type, Around(Position() + AuraOffset, AuraSpread));
    GameUtil::MonsterHitSound(skillCode, hit.type);
    DamageManager::ShowDamage(hit.type, hit.damage, Around(damageHUDPoint->WorldPosition(), NumberSpread),
                              GetLetteredDamageText);
}

/// A further lunge does not make the mark last longer.
void MineCart::MarkWithXlunge()
{
    isXlungeDebuff = true;
    CallLater("CloseXlungeDebuff", SkillRow(SkillCode::XLunge).keepSkillTime, [this] { isXlungeDebuff = false; });
}

} // namespace game
