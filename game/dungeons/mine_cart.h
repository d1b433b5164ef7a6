#pragma once

#include "engine/app/event.h"
#include "engine/draw/particles.h"
#include "game/battle/monster.h"

namespace game {

/// The supply raid's target. Nothing harms or holds it; every hit knocks gems out of it, and is told to its arena.
/// Hidden, it goes back to where it set out; shown again, it begins its way anew.
class MineCart : public Monster {
public:
    /// Puts it down there, at rest.
    void Rewind(Vec2 start);
    /// It rolls to that x, ever more slowly.
    void MoveStart(float endX, double seconds);
    /// It halts, and a moment later begins its way anew.
    void MoveStop();
    /// From where it set out.
    void MoveRestart();

    void Damage(std::string_view skillCode, int hitCount, bool isHelperAttack) override;

    Event<> onHit;

    VIEWS(BaseViews<Monster>(this), gem)

private:
    void OnActivated() override { MoveRestart(); }
    void OnDeactivated() override;

    void Halt();
    void GemSpawn() const;
    void ShowHit(std::string_view skillCode, const Hit& hit) const;
    void MarkWithXlunge();

    struct Route {
        Vec2 start;
        float endX;
        double seconds;
    };

    std::vector<View<Particles>> gem;
    bool isXlungeDebuff = false;
    std::optional<Route> route; ///< Since it has set out.
};

} // namespace game
