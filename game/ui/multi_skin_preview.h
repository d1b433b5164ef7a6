#pragma once

#include "engine/app/event.h"
#include "engine/scene/component.h"
#include "game/data/records.h"

namespace game {

/// What the members of a room are told of a figure: for each part a skin's name, an item's code, or nothing.
struct WornLook {
    std::string armor;
    std::string head;
    std::string sword;
    std::string pet; ///< Empty while the player has no pet.

    static WornLook OfLocalPlayer();
};

/// Dresses the skeleton on its object in what the player wears, and again whenever that changes: every figure of the
/// hero, also the one that fights. A costume covers the item of its part. The skins that it chooses are kept in
/// `PlayerData::skinList`, which is uploaded for the rankings.
class MultiSkinPreview : public Component {
public:
    /// In what the player wears.
    void SetCustomCombinedSkin();
    /// In what another member of the room wears.
    void SetCustomCombinedSkin(const WornLook& look);
    /// In what the player wears, but with these costumes tried on, one a part at most. Nothing is kept or told.
    void SetCustomCombinedSkinPreview(const std::vector<GameData::Costume>& tried);
    /// Dresses it in what the player wears, and tells `onWearChanged`.
    void SetWearView();
    /// It has dressed the figure for the first time, as it does by itself.
    bool IsInit() const { return isInit; }

    Event<> onWearChanged; ///< The player's own avatar then tells its room.
    bool isRemote = false; ///< It is another member's, and never wears this player's things.
    bool isPet = false;
    FIELDS(isPet)

private:
    void OnStarted() override;
    void Compose(const std::vector<GameData::Costume>* tried);
    void Apply(std::vector<std::string> skins);

    bool isInit = false;
};

} // namespace game
