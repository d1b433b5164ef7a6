#pragma once

#include "game/game.h"

namespace game {

/// Stands in for the service that counts how far players get. The events stay here, and nothing leaves the machine.
struct AttributionService {
    struct Entry {
        std::string name;
        std::map<std::string, std::string> values;
    };

    std::string developerKey;
    std::string storeAppId;
    std::vector<Entry> events;
};

} // namespace game
