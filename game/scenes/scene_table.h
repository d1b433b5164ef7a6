#pragma once

namespace game {

enum class SceneType;

/// Does what the player's last press on the way into that scene does, which may refuse as it would refuse them.
/// False if the scene has no such entrance.
bool UseEntrance(SceneType type);

} // namespace game
