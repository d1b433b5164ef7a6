#pragma once

#include "game/battle/monster.h"
#include "game/rooms/room_view.h"

namespace game {

/// A monster that belongs to a room. Each member works out his own hits and sends them, and all apply them in the
/// room's one order. The master's copy walks and the others follow it; the master also removes it when it is dead.
/// Its template starts from "SharedMonster". Set it up with `isShared`; its `Navigate` should walk only while `IsMine`.
class SharedMonster : public Monster {
public:
    /// Rolls the hit and sends it; here it does nothing until it comes back.
    void Damage(std::string_view skillCode, int hitCount, bool isHelperAttack) override;
    /// Once: it dies here, and the master tells the others.
    void Fall();
    bool IsMine() const { return view && view->IsMine(); }

    Vec2 numbersSpread;       ///< How far to each side of their point its numbers appear.
    Vec2 auraOffset{0, 0.3f}; ///< From its feet to where hits are seen,
    float auraSpread = 0;     ///< and how much further than on other monsters they scatter.
    float removalDelay = 0;   ///< From its death.
    FIELDS(Base<Monster>(this), numbersSpread, auraOffset, auraSpread, removalDelay)

protected:
    void OnCreated() override;
    /// It is among the `RoomObjects` while it is shown.
    void OnActivated() override;
    void OnDeactivated() override;
    void Tick() override;

    /// A member's hit on the living monster, with a `loss` as large as its `damage`, which is finite and not negative.
    /// Pass it to `TakeHit`, which shows it and takes the loss, and call `Fall` if it was the last.
    virtual void OnSharedHit(int attacker, std::string_view skillCode, MonsterHit hit) = 0;
    /// Once, on every member. It has stopped walking.
    virtual void OnFallen() = 0;

    /// The nearest ground to a point that a peer has named, however absurd it is.
    static Vec2 OnTheMap(Vec2 point);

    bool isPosing = false; ///< It plays an animation of its own, which walking and resting don't replace.

private:
    void Land(std::string_view skillCode, const MonsterHit& hit, int hitCount) override;
    void TargetTrackingStart() override {}
    Vec2 HitPoint() const override;

    void RPC_MultiInputDamage(int actorNumber, std::string skillCode, int attackType, double finalDamage);
    void DieHere();
    Routine Remove();
    void FollowTheMaster();

    static const RoomCall<SharedMonster, int, std::string, int, double> hitCall;
    static const RoomCall<SharedMonster> dieCall;

    RoomView* view = nullptr;
};

} // namespace game
