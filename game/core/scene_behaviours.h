#pragma once

#include "engine/scene/view.h"
#include "game/game.h"

namespace game {

/// Shows on its label how long the scene has lasted.
class Score : public Component {
public:
    void Stop() { SetEnabled(false); }

private:
    void Tick() override;
};

/// Leads through a round of scenes that are on trial: F2 starts this one over, and Tab goes on to the next.
class Continue : public Component {
public:
    /// Shows the panel, and stops the score.
    void WinCondition();
    void Reset() const;
    /// After the last comes the first.
    void Next() const;

    std::vector<std::string> scenes;
    FIELDS(scenes)
    VIEWS(panel, score)

private:
    void Tick() override;

    OptionalView<> panel;
    OptionalView<Score> score;
};

} // namespace game
