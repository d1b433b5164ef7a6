#pragma once

#include "game/core/singletons.h"

#include <map>

namespace game {

/// Tells the attribution service how far players get. Its first frame reports the start of the game.
class Analytics : public Singletons<Analytics> {
public:
    void LogEventAF(std::string name, const std::map<std::string, std::string>& values = {});
    /// Reports that the player is back, on the few days after installing that are watched.
    void LogEventAF_InstallDayPass();

    int dayFromInstall = 0;

private:
    void OnStarted() override;
    void OnPaused(bool paused) override;
    Routine StartSocialNetwork();
    void CountDays();
};

} // namespace game
