#pragma once

#include "engine/app/world.h"

namespace engine {

/// This machine as the game's outside world. The player's data lie in the folder `appName` of the XDG data home;
/// "platform.json" in that of the config home may set any of the `PlatformFacts`.
Platform DesktopPlatform(const std::string& appName);

/// The language that the system speaks, such as "ko_KR"; none if it has not been set.
std::optional<std::string> LocaleLanguage();

/// Plays in a window until the World quits, and gives the program's exit status.
/// `boot` fills the new World, at the start and after each restart.
int RunInWindow(const std::string& title, Platform platform, const std::function<void(World&)>& boot);

/// For what keeps a program from playing: logs it, notes it as a crash, and shows it in a box to whoever has started it
/// from an icon. Gives the program's exit status.
int GiveUp(const std::string& title, const std::string& reason);

} // namespace engine
