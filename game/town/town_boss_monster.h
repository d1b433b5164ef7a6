#pragma once

#include "game/battle/shared_monster.h"

namespace game {

/// The Black Rabbit of the town's event. Its hit points are the hits that the event still needs: each is worth one,
/// whatever its damage.
class TownBossMonster : public SharedMonster {
public:
    /// Anywhere in the town's boss area.
    static Vec2 GetRandAreaPosition();

    void Damage(std::string_view skillCode, int hitCount, bool isHelperAttack) override;

    float moveSpeed = 0.7f; ///< With 0 it stays where it is.
    FIELDS(Base<SharedMonster>(this), moveSpeed)

private:
    void OnActivated() override;
    void Tick() override;
    Routine Navigate() override;
    void OnSharedHit(int attacker, std::string_view skillCode, MonsterHit hit) override;
    void OnFallen() override;

    void SetFlipX(bool isFlipX) { skeleton->flipped = isFlipX; }

    static const RoomCall<TownBossMonster, bool> flipCall;

    bool isPartyLocalPlayer = false; ///< The player has struck it.
};

} // namespace game
