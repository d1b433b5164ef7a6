/*
 * Drives the pet that floats beside a fighter and fires arrows, lasers and missiles. PetKeeper
 * makes and removes it and hands it the fighter whom it follows. From then on his attacks fill
 * three charges, and a full one starts a skill as a routine in `shots`; a copy's pet is told
 * directly through StartSkill. Arrow, laser and missile alike end in Land, which does damage for
 * the player's own fighter alone. SetPlayer has to come before any skill, since aiming uses the
 * player without asking.
 */
#include "game/skills/pet.h"

#include "engine/motion/collider.h"
#include "engine/scene/tween.h"
#include "game/battle/effect_object.h"
#include "game/battle/hit_feedback.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/option_keys.h"
#include "game/core/plain_text.h"
#include "game/core/rand_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/skills/skill_manager.h"
#include "game/ui/multi_skin_preview.h"

#include <numbers>

namespace game {
namespace {

/// Shots fly at a monster's body, which is this far above its feet.
constexpr Vec2 BodyOffset{0, 0.3f};

/// The table's type of those skills that it fires.
constexpr std::string_view FiredType = "hit";

// A missile has arrived once it is this near its goal, since a flight in curves need not meet the
// point itself.
constexpr float MissileBlastDistance = 1;

constexpr std::string_view IdleAnimation = "idle";
constexpr std::string_view ArrowAnimation = "attack1";
constexpr std::string_view MissileAnimation = "attack2";
constexpr std::string_view LaserAnimation = "attack3"; ///< No other cuts it short.

bool IsLive(const Ref<Character>& character)
{
    // An empty reference counts as dead, so a target that was cleared on the way may still be
    // asked about.
    return character && character->IsLive();
}

/// The rotation at which a shot, which is drawn flying left, flies from one point to the other.
float Heading(Vec2 from, Vec2 to)
{
    // Taken from the goal back to the start, as the picture points left: a goal to the left gives
    // 0 degrees, and from (0, 0) to (2, 0) it is atan2(0, -2), or 180.
    return std::atan2(from.y - to.y, from.x - to.x) * 180 / std::numbers::pi_v<float>;
}

} // namespace

COMPONENT(Pet);
COMPONENT(PetKeeper);

void PetKeeper::OnStarted()
{
    Subscribe(*this, List::PetSkill, [this] { CreatePet(); });
    // News sent before the subscription would be missed, so the first try waits for none.
    CreatePet();
}

void PetKeeper::CreatePet()
{
    if (!pet && Owner().Get<Fighter>()->IsMine() && GameUtil::IsTrue(DataManager::Instance()->account.petOpen))
        MakePet();
}

void PetKeeper::ShowPetOf(const WornLook& look)
{
    if (look.pet.empty())
        return RemovePet();
    // A later look keeps the same pet and changes only its skin.
    if (!pet)
        MakePet();
    MultiSkinPreview& skin = *pet->Owner().Find<MultiSkinPreview>();
    skin.isRemote = true;
    skin.SetCustomCombinedSkin(look);
}

void PetKeeper::StartSkill(std::string_view code)
{
    // A hidden pet drops the order; it is not kept for later.
    if (pet && pet->IsActive())
        pet->StartSkill(code);
}

void PetKeeper::MakePet()
{
    Fighter& fighter = *Owner().Get<Fighter>();
    pet = Instantiate("Pet").Get<Pet>();
    pet->SetPlayer(fighter);
    if (fighter.IsInRoom())
        pet->Owner().SurviveSceneLoads();
    // A copy's pet must not take this place, since the gauges read their charges from it.
    if (&fighter == Fighter::Local())
        GameManager::Instance()->pet = pet;
}

void PetKeeper::RemovePet()
{
    if (pet)
        pet->Owner().Destroy();
}

void PetKeeper::ShowPet(bool isShowing)
{
    if (pet)
        pet->ShowPet(isShowing);
}

void Pet::SetPlayer(Fighter& fighter)
{
    player = fighter;
    playerSkills = fighter.Owner().Get<SkillManager>();
    // Placed at its goal at once, or LateTick would let it glide there from where it was made.
    Owner().position = FollowGoal();

    fighter.onAttacked.Listen(*this, [this] { AddHitCount(); });
    // Emptied as each hit begins, so that ArrowTarget prefers those of the newest hit to those of
    // earlier ones.
    fighter.onHitBegins.Listen(*this, [this] { playerTargetList.clear(); });
    fighter.onStruck.Listen(*this, [this](Character& struck) { playerTargetList.push_back(struck); });
    Subscribe(*this, List::PetSkill, [this] { UpdateSkillOpen(); });
    UpdateSkillOpen();
}

void Pet::UpdateSkillOpen()
{
    const auto read = [](Charge& charge, std::string_view code) {
        const GameData::PetSkill* record = DataManager::Instance()->petSkillList.Find(code);
        charge.skill = TableManager::Instance()->petSkillInfoData.Find(code);
        // An open charge thus has its skill set, which AddHitCount and the gauges rely on. The hit
        // count is left alone, so that progress outlasts a new reading.
        charge.isOpen = charge.skill && charge.skill->type == FiredType && record && record->use;
    };
    read(arrow, PetSkillCode::Arrow);
    read(laser, PetSkillCode::Laser);
    read(missile, PetSkillCode::Missile);
}

Vec2 Pet::FollowGoal() const
{
    return player->Position() + player->figure->Mirrored(player->petPosition);
}

void Pet::LateTick()
{
    if (!player)
        return;
    model->flipped = player->figure->IsFlipped();
    // It goes a share of what is left: at a speed of 5, a frame of 0.02 seconds covers a tenth of
    // the gap. The cap keeps frames longer than 0.2 seconds from carrying it past the goal.
    Owner().position = Lerp(Owner().position, FollowGoal(), std::min(petMoveSpeed * Time().Delta(), 1.0f));
}

void Pet::AddHitCount()
{
    for (Charge* charge : {&arrow, &laser, &missile}) {
        // The count goes up in the last test, so a closed charge gains nothing. With a count of 5,
        // four attacks stop here and the fifth fires.
        if (!IsActive() || !charge->isOpen || ++charge->hitCount < charge->skill->count)
            continue;
        // Emptied first, so that whoever listens to onPetSkill already finds the charge at zero.
        charge->hitCount = 0;
        player->onPetSkill(charge->skill->code);
        StartSkill(charge->skill->code);
    }
}

void Pet::StartSkill(std::string_view code)
{
    // Each runs beside what is already in `shots`, so skills may overlap, even two of one kind. An
    // unknown code does nothing.
    if (code == PetSkillCode::Arrow)
        shots.StartBeside(SkillArrow());
    else if (code == PetSkillCode::Laser)
        shots.StartBeside(SkillLaser());
    else if (code == PetSkillCode::Missile)
        shots.StartBeside(SkillMissile());
}

std::vector<Ref<Character>> Pet::GetFindTargets(const Aim& aim, Order order) const
{
    const Vec2 center = Owner().position + player->figure->Mirrored(aim.findPosition);
    std::vector<Ref<Character>> found;
    for (const Collider* collider : OverlapCircle(center, aim.findRadius, Layer("monster")))
        if (Character* character = collider->Owner().FindAbove<Character>())
            found.push_back(character);
    // Measured from the pet itself, not from the circle's centre, which findPosition may move away
    // from it. The dead are still in the list, and callers sort them out.
    if (order == Order::NearestFirst)
        std::ranges::stable_sort(found, {},
                                 [&](const auto& one) { return Distance(Owner().position, one->Position()); });
    return found;
}

/// One whom the hero has just struck, or else the nearest: a living one if there is any.
Character* Pet::ArrowTarget() const
{
    if (const auto struck = std::ranges::find_if(playerTargetList, IsLive); struck != playerTargetList.end())
        return struck->Get();
    const std::vector<Ref<Character>> near = GetFindTargets(arrowAim, Order::NearestFirst);
    const auto living = std::ranges::find_if(near, IsLive);
    // If all who are near are dead, the nearest is still shot at, though Land will not hurt it.
    // Null means that the circle was empty, and calls the arrow off.
    return near.empty() ? nullptr : living != near.end() ? living->Get() : near.front().Get();
}

Vec2 Pet::GetTargetPosition(const Character& target) const
{
    // Here the point is the first that the box about the hero meets, whichever monster that is.
    // The target's own place serves only if it meets none.
    if (Arena::Current() && Arena::Current()->rules.petAimsAtEdge)
        for (const CastHit& hit : BoxCast(player->Position(), attackPointSize, Layer("monster"), 1))
            return hit.point;
    return target.Position() + BodyOffset;
}

Vec2 Pet::Muzzle(const Aim& aim) const
{
    return Owner().position + player->figure->Mirrored(aim.skillSpawnPosition);
}

/// Shots are turned to where they fly, and so are never mirrored.
Loan Pet::Spawn(std::string_view shot, const Aim& aim) const
{
    const Loan loan = playerSkills->SpawnEffect(shot, Muzzle(aim));
    // SpawnEffect has just made it face as the hero does, which is undone here.
    if (loan)
        SetFlipX(*loan, false);
    return loan;
}

void Pet::StartAttackAni(std::string_view animation)
{
    // Skills that overlap share one model: the newest shows, but the laser's animation plays on.
    // One that is already playing is not begun again.
    if (model->Playing() != LaserAnimation && model->Playing() != animation)
        model->Play(animation, Repeat::Loop);
}

void Pet::EndAttackAni(std::string_view animation)
{
    // An arrow or a volley that ends during the laser leaves its animation alone; the laser's own
    // end brings back the idle one.
    if (model->Playing() != IdleAnimation && (animation == LaserAnimation || model->Playing() != LaserAnimation))
        model->Play(IdleAnimation, Repeat::Loop);
}

/// The target is none if it has died on the way, even if it is back from its pool by now.
void Pet::Land(std::string_view skillCode, Vec2 point, Ref<Character> target) const
{
    if (IsShownInFight(PrefsKey::EffectVisible))
        GameUtil::ShowPetAttackEffect(point);
    // The effect above shows wherever the shot ends, but damage needs a target that still lives.
    if (player->IsMine() && IsLive(target))
        target->Damage(skillCode, 1, false);
}

Routine Pet::SkillArrow()
{
    Ref<Character> target = ArrowTarget();
    if (!target)
        co_return;
    StartAttackAni(ArrowAnimation);
    // Runs also when the routine is stopped halfway, so that the pet does not stay in its attack.
    const ScopeGuard rest([this] { EndAttackAni(ArrowAnimation); });
    if (IsShownInFight(PrefsKey::PetEffectVisible))
        playerSkills->SpawnEffect("VFXPetFire", Muzzle(arrowAim));

    // Unlike the flash, the arrow does not depend on the option, since its flight sets when the
    // damage falls. Without a shot the loop is skipped and the blow lands at once.
    const Loan shot = Spawn("VFXPetArrow", arrowAim);
    const auto kept = Keep(shot);
    // Fixed when it is fired; the arrow does not follow a target that walks on.
    const Vec2 end = GetTargetPosition(*target);
    for (Vec2 at = Muzzle(arrowAim); shot && at != end; co_await NextFrame()) {
        shot->rotation = Heading(at, end);
        at = MoveTowards(at, end, arrowMoveSpeed * Time().Delta());
        shot->SetWorldPosition(at);
        // Forgotten for good at its death, or a later frame could take the reused object for the
        // same monster.
        if (!IsLive(target))
            target = nullptr;
    }
    Land(PetSkillCode::Arrow, end, target);
    playerTargetList.clear();
}

Routine Pet::SkillLaser()
{
    StartAttackAni(LaserAnimation);
    const ScopeGuard rest([this] { EndAttackAni(LaserAnimation); });
    PlaySound("PetLaser");
    // All the damage falls in the first frame. The beam that turns afterwards is only a picture,
    // and hiding it changes nothing in the fight.
    for (const Ref<Character>& target : GetFindTargets(laserAim, Order::AsFound))
        if (IsLive(target))
            Land(PetSkillCode::Laser, target->Position() + BodyOffset, target);

    const Loan beam = IsShownInFight(PrefsKey::PetEffectVisible) ? Spawn("VFXPetLaser", laserAim) : Loan();
    const auto kept = Keep(beam);
    // Without a beam this still runs its time and so holds the attack animation. The muzzle is
    // read anew at each step, so the beam moves with the pet.
    co_await Animate(laserRotationTime, Ease::Linear, [this, beam](float share) {
        if (beam) {
            beam->SetWorldPosition(Muzzle(laserAim));
            beam->rotation = -360 * share;
        }
    });
}

/// The missiles go round the targets, the nearest first.
Routine Pet::SkillMissile()
{
    const std::vector<Ref<Character>> targets = GetFindTargets(missileAim, Order::NearestFirst);
    if (targets.empty())
        co_return;
    StartAttackAni(MissileAnimation);
    const ScopeGuard rest([this] { EndAttackAni(MissileAnimation); });
    for (int shot = 0; shot < missileMaxCount; ++shot) {
        // With three targets the ten shots go 0, 1, 2, 0 and so on, so the nearest gets four. If a
        // target is gone by its turn, that shot is lost and not passed on.
        if (const Ref<Character> target = targets[shot % targets.size()])
            shots.StartBeside(GuidedMissile(target));
        co_await Seconds(missileWaitTime);
    }
}

/// It swerves off to one side, and turns ever more sharply to where its target stood when it was fired.
Routine Pet::GuidedMissile(Ref<Character> target)
{
    const Loan shot = Spawn("VFXPetMissile", missileAim);
    const auto kept = Keep(shot);
    const Vec2 end = GetTargetPosition(*target);
    const float swerve = RandUtil::Range(missileRandomAngleMin, missileRandomAngleMax);
    Vec2 at = Muzzle(missileAim);
    float heading = Heading(at, end) + (RandUtil::LuckyDraw() ? -swerve : swerve);

    for (float turn = 0; shot && Distance(at, end) > MissileBlastDistance; co_await NextFrame()) {
        // The limit itself grows: in frames of 0.02 seconds it is 0.4 degrees, then 0.8, then 1.2.
        // This keeps a missile from circling its goal for long.
        turn += missileTurnSpeed * Time().Delta();
        // At heading 0 the shot flies left while the axis points right, so the step is subtracted.
        at -= Affine::Of({}, heading).xAxis * (missileMoveSpeed * Time().Delta());
        // The remainder picks the shorter way round: from 170 to -170 degrees the difference is
        // -340, which becomes a turn of 20.
        heading += std::clamp(std::remainder(Heading(at, end) - heading, 360.0f), -turn, turn);
        shot->SetWorldPosition(at);
        shot->rotation = heading;
        if (!IsLive(target))
            target = nullptr;
    }
    Land(PetSkillCode::Missile, end, target);
}

} // namespace game
