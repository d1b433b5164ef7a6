/*
 * Shows the fighter: it plays his animations, turns him, and runs his slashes, debuffs, glow and
 * teleports. Body and clone are always driven together through `Animate`, and `ApplyTimeScale`
 * alone sets their speed, so that a shock can freeze them without losing the speed that was asked
 * for. The dragon's flight and the teleports are routines in groups of their own, and starting one
 * again replaces the one before.
 */
#include "game/battle/fighter_figure.h"

#include "engine/scene/template.h"
#include "game/data/items.h"
#include "game/data/tables/gear_tables.h"

namespace game {
namespace {

// Indexed by the combo hit, so 0 to 2; the methods that use it don't check.
constexpr std::array<std::string_view, 3> SlashPhases{"attack1s-2", "attack2", "attack3s-2"};
constexpr std::array<std::string_view, 3> DragonSlashPhases{"attack1", "attack2", "attack3"};
constexpr int DragonFlightHit = 1;
// For a figure that faces left, like `ClonePlace`; both go through `Mirrored`.
constexpr Vec2 DragonStart{-0.23f, 0};
constexpr float DragonSpeed = 10.1f;
// At `DragonSpeed` it covers about 4.7 units in this time.
constexpr float DragonFlightSeconds = 0.467f;

constexpr Vec2 ClonePlace{0.45f, 0.02f};

constexpr double TeleportInDelay = 1.2;
constexpr double TeleportOutDelay = 0.3;
/// From the flash to the moment he is there, or gone.
constexpr double TeleportSeconds = 0.1;

/// By the stat that wearing the orora raises.
const std::map<std::string_view, std::string_view> ForceEffects{
    {"baseAddAtk", "VFXForceBasic"},
    {"skillAddAtk", "VFXForceSkill"},
    {"extraAddDmg", "VFXForceExtra"},
    {"bossAddDmg", "VFXForceBoss"},
};

} // namespace

COMPONENT(FighterFigure);

void FighterFigure::OnCreated()
{
    // Any event of the body's skeleton counts as the hit, whatever its name.
    skeleton->onEvent.Listen(*this, [this](std::string_view, std::string_view) { onHitMoment(); });
}

void FighterFigure::Play(std::string_view animation, float scale)
{
    Animate(animation, Repeat::Once, scale);
}

void FighterFigure::Loop(std::string_view animation)
{
    // Callers may ask at every step; starting over each time would hold the loop at its first
    // pose.
    if (Playing() != animation)
        Animate(animation, Repeat::Loop, 1);
}

void FighterFigure::SetStride(float scale)
{
    // During a swing or any other animation the stride is ignored, or running would change the
    // swing's speed.
    if (Playing() != HeroAnimation::Idle && Playing() != HeroAnimation::Run)
        return;
    timeScale = scale;
    ApplyTimeScale();
}

void FighterFigure::Animate(std::string_view animation, Repeat repeat, float scale)
{
    skeleton->Play(animation, repeat);
    clone->Play(animation, repeat);
    timeScale = scale;
    ApplyTimeScale();
}

void FighterFigure::ApplyTimeScale()
{
    // `timeScale` keeps the speed that was asked for, even during a shock, and takes effect again
    // at the next call after it.
    skeleton->timeScale = clone->timeScale = electricShock->IsActiveSelf() ? 0 : timeScale;
}

std::string_view FighterFigure::Playing() const
{
    return skeleton->Playing();
}

float FighterFigure::AttackTiming(std::string_view animation) const
{
    // An animation without events gives 0, so a swing timed by it is done without delay.
    return skeleton->FirstEventTime(animation).value_or(0);
}

bool FighterFigure::IsFlipped() const
{
    return skeleton->flipped;
}

void FighterFigure::SetFlipX(bool isFlipped)
{
    // The dragon is left out: it takes its side when it sets off, and a turn in mid-flight doesn't
    // touch it.
    skeleton->flipped = clone->flipped = slash->flipped = dragonSlash->flipped = dash->flipped = isFlipped;
    // After the flip, as `Mirrored` reads it from the skeleton: the clone stands at x 0.45 when he
    // faces left and at -0.45 when he faces right.
    clone.Owner().position = Mirrored(ClonePlace);
}

void FighterFigure::FaceAlong(float x)
{
    if (x != 0)
        SetFlipX(x > 0);
}

void FighterFigure::ShowSlash(int comboHit, float scale)
{
    slash->timeScale = scale;
    slash->Play(SlashPhases[comboHit]);
}

void FighterFigure::ShowDragonSlash(int comboHit)
{
    dragonSlash->Play(DragonSlashPhases[comboHit]);
    if (comboHit == DragonFlightHit)
        dragonFlight.Restart(ActionDragonFly());
}

Routine FighterFigure::ActionDragonFly()
{
    // Taken once, so the dragon flies straight on even if he turns meanwhile.
    const Vec2 direction = Facing();
    dragon->flipped = IsFlipped();
    dragon.Owner().position = Mirrored(DragonStart);
    dragon->Play("attack1");
    // Counts physics steps, not frames, so the distance is the same at any frame rate.
    for (float elapsed = 0; elapsed < DragonFlightSeconds; elapsed += PhysicsStep) {
        dragon.Owner().position += direction * (DragonSpeed * PhysicsStep);
        co_await NextPhysicsStep();
    }
    dragon->Stop();
}

void FighterFigure::ShowDash()
{
    dash->Play(HeroAnimation::Dash);
}

void FighterFigure::ShowShadowClone(bool isShowing)
{
    clone.SetActive(isShowing);
}

void FighterFigure::ShowDebuffs(FighterDebuffs debuffs)
{
    electricShock.SetActive(debuffs.isShock);
    jamming.SetActive(debuffs.isJamming);
    skillSeal.SetActive(debuffs.isSkillBan);
    // Only after the shock's object has been switched, since its active state decides between
    // frozen and moving.
    ApplyTimeScale();

    // What ails him takes the place of his name.
    const std::pair<bool, Text> ailments[] = {
        {debuffs.isShock, Tr("감전됨")}, {debuffs.isJamming, Tr("전파 방해")}, {debuffs.isSkillBan, Tr("스킬 봉인")}};
    // With no ailment left this stays empty, and `ShownName` falls back to the name.
    words.reset();
    for (const auto& [holds, word] : ailments)
        if (holds)
            words = words ? *words + Raw(", ") + word : word;
    nickNameText->SetText(ShownName());
}

void FighterFigure::SetName(Text shown)
{
    name = std::move(shown);
    // While he has an ailment the label goes on showing that; the new name appears once it is
    // over.
    nickNameText->SetText(ShownName());
}

void FighterFigure::ShowForce(const TableData::OroraInfo* orora)
{
    if (force)
        force->Destroy();
    // No orora, or one whose stat has no entry, leaves him without a glow; the old one is gone by
    // then.
    const auto effect = orora ? ForceEffects.find(orora->ownType) : ForceEffects.end();
    if (effect == ForceEffects.end())
        return;

    // Its children are the grades, each of which adds a layer.
    force = Instantiate(effect->second, &*playerBody);
    // Layers from this index on are switched off: grade 2 of 5 children leaves layers 0 and 1.
    const size_t grade = GameUtil::GetItemGrade(GameUtil::GetItemNumber(orora->code));
    for (size_t layer = grade; layer < force->Children().size(); ++layer)
        force->Children()[layer]->SetActive(false);
}

void FighterFigure::ShowVisible(bool isShowing)
{
    // The teleports change the opacity of `playerBody` instead, so the two ways of hiding him
    // don't overwrite each other's value.
    skeleton.Owner().opacity = nickNameText.Owner().opacity = isShowing ? 1 : 0;
}

void FighterFigure::TeleportIn(std::function<void()> onArrival)
{
    // A teleport out that is still running is dropped, or it would make him vanish again after his
    // arrival.
    teleporting.Restart(TeleportAni(std::move(onArrival)));
}

void FighterFigure::TeleportOut()
{
    teleporting.Restart(OutTeleportAni());
}

Routine FighterFigure::TeleportAni(std::function<void()> onArrival)
{
    playerBody->opacity = 0;
    // Ends a flash that an interrupted teleport may have left behind.
    teleport->Stop();
    co_await Seconds(TeleportInDelay);
    teleport->Play("attack1");
    co_await Seconds(TeleportSeconds);
    playerBody->opacity = 1;
    // Comes 1.3 seconds after the start, when the body is visible again.
    onArrival();
}

Routine FighterFigure::OutTeleportAni()
{
    co_await Seconds(TeleportOutDelay);
    teleport->Play("attack2");
    co_await Seconds(TeleportSeconds);
    // Gone after 0.4 seconds, and he stays so until `TeleportAni` brings the opacity back.
    playerBody->opacity = 0;
}

} // namespace game
