#pragma once

#include "engine/app/event.h"
#include "engine/draw/particles.h"
#include "engine/scene/view.h"
#include "engine/skeleton/skeleton.h"
#include "engine/widget/label.h"
#include "game/game.h"

namespace game {

namespace TableData {
struct OroraInfo;
}

namespace HeroAnimation {
constexpr std::string_view Idle = "IDLENOEYE";
constexpr std::string_view Run = "RUNNOEYE2";
constexpr std::string_view Dash = "move";
constexpr std::string_view Attack1 = "attack1s-1";
constexpr std::string_view Attack2 = "attack2s-1";
constexpr std::string_view Attack3 = "attack3s-1";
constexpr std::string_view DrawCraw = "dracraw_skill";
} // namespace HeroAnimation

struct FighterDebuffs {
    bool isShock = false;
    bool isJamming = false;
    bool isSkillBan = false;
};

/// All that is seen of a fighter: his body and its shadow clone, his name, and the effects that he always carries.
class FighterFigure : public Component {
public:
    /// Once, holding its last pose. The clone does as the body does.
    void Play(std::string_view animation, float timeScale);
    /// Unless it plays already.
    void Loop(std::string_view animation);
    /// How fast he stands or runs, until he does something else. A swing keeps its own time.
    void SetStride(float timeScale);
    std::string_view Playing() const;
    /// What he wears.
    const std::vector<std::string>& Skins() const { return skeleton->Skins(); }
    /// Seconds from the start of an attack animation to its hit, at time scale 1.
    float AttackTiming(std::string_view animation) const;

    /// Figures face left; flipped, they face right.
    bool IsFlipped() const;
    void SetFlipX(bool isFlipped);
    /// 0 leaves him as he is.
    void FaceAlong(float x);
    Vec2 Facing() const { return Mirrored({-1, 0}); }
    /// An offset that was measured for a figure that faces left.
    Vec2 Mirrored(Vec2 offset) const { return {IsFlipped() ? -offset.x : offset.x, offset.y}; }

    /// For the combo's hits, from 0 to 2. With the dragon's second, the dragon flies.
    void ShowSlash(int comboHit, float timeScale);
    void ShowDragonSlash(int comboHit);
    void ShowDash();
    void ShowShadowClone(bool isShowing);
    /// A shock also freezes him.
    void ShowDebuffs(FighterDebuffs debuffs);
    /// The glow of this orora, or none.
    void ShowForce(const TableData::OroraInfo* orora);
    void ShowVisible(bool isShowing);
    void SetName(Text name);
    /// His name, or what ails him.
    const Text& ShownName() const { return words ? *words : name; }

    /// He vanishes, and comes back a little later. `onArrival` is called at the moment he is seen again.
    void TeleportIn(std::function<void()> onArrival);
    void TeleportOut();

    Event<> onHitMoment;

    VIEWS(playerBody, skeleton, clone, nickNameText, slash, dragonSlash, dragon, dash, teleport, electricShock, jamming,
          skillSeal)

private:
    void OnCreated() override;
    void Animate(std::string_view animation, Repeat repeat, float timeScale);
    void ApplyTimeScale();
    Routine ActionDragonFly();
    Routine TeleportAni(std::function<void()> onArrival);
    Routine OutTeleportAni();

    View<> playerBody; ///< What the teleport takes away.
    View<Skeleton> skeleton;
    View<Skeleton> clone;
    View<Label> nickNameText;
    View<Particles> slash;
    View<Particles> dragonSlash;
    View<Particles> dragon;
    View<Particles> dash;
    View<Particles> teleport;
    View<> electricShock;
    View<> jamming;
    View<> skillSeal;

    Text name;
    std::optional<Text> words; ///< For his debuffs.
    Ref<Object> force;
    float timeScale = 1;
    RoutineGroup dragonFlight{this, Step::Physics};
    RoutineGroup teleporting{this};
};

} // namespace game
