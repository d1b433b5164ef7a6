#pragma once

#include "engine/scene/view.h"
#include "game/battle/arena.h"

namespace game {

class UICanvasStory;

/// The prologue's fight: with borrowed gear and skills, the player beats fifty robots by hand, which opens the portal.
/// It stands on the portal's object in the scene's template, whose trigger is the way out.
class StoryArena : public Arena {
public:
    /// Once the HUD is set up.
    void Begin(UICanvasStory& storyCanvas);

    void OnMonsterDied(Monster&) override { SetStoryMonsterKill(); }

    VIEWS(lit, arrow)

private:
    void OnContactEnter(Collider& other) override;
    void OnContactExit(Collider& other) override;
    void LateTick() override;

    void SetStoryMonsterKill();
    bool IsStoryDungeonComplete() const;
    void OfferTheWayOut() const;

    View<> lit;   ///< The open portal.
    View<> arrow; ///< Goes with the hero, and points at the open portal.
    Ref<UICanvasStory> canvas;
    int killCount = 0;
    bool isHeroInPortal = false;
};

} // namespace game
