#pragma once

#include "engine/draw/sprite.h"
#include "game/game.h"

namespace game {

/// A run against a mutation boss that has ended, or a sweep.
struct MutationRun {
    int level = 1;
    double score = 0;
    int times = 1;
    bool isSweep = false;
    bool isFreeMode = false;
    bool isScoreChange = false; ///< It has set a new best score.
};

/// Grades it, pays and saves its reward, and shows the result.
void SettleMutation(const MutationRun& run);
void CountMutationQuests();

/// Whether the server lets that boss be played, and whether the player has what so many runs cost. If not, he is told.
bool IsMutationUnlocked(int level);
bool CanPayMutation(int level, int times);

SpriteName MutationGradeIcon(int level, std::string_view tier);

} // namespace game
