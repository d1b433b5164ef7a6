#pragma once

#include "engine/scene/view.h"
#include "game/game.h"

namespace game {

/// Counts the time since the scene was loaded on its label.
class Score : public Component {
public:
    void Stop() { SetEnabled(false); }

private:
    void Tick() override;
};

/// For trying out a round of scenes: F2 starts this one over, and Tab goes on to the next.
class Continue : public Component {
public:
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
