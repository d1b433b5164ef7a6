#pragma once

#include "engine/app/geometry.h"

#include <chrono>
#include <filesystem>
#include <functional>

namespace engine {

class Network;
class Speakers;

enum class System { Desktop, Android, Ios };
ENUM_NAMES(System, desktop, android, ios)

enum class Reachability { None, Carrier, Local };
ENUM_NAMES(Reachability, none, carrier, local)

/// What the game is told about the device. They are settings, so that a desktop can act as a phone.
struct PlatformFacts {
    System system = System::Desktop;
    std::string language = "en_US"; ///< As in a locale's name: "ko_KR", "zh_TW".
    Reachability reachability = Reachability::Local;
    std::string version = "1.0.4";
    int buildNumber = 1;
    int utcOffsetMinutes = 0;
    Insets unsafeRim; ///< What a notch or round corners cover of the picture, in canvas units.
    /// The address of services elsewhere, such as `play --serve` runs; without one the program has its own.
    std::string server;
    FIELDS(system, language, reachability, version, buildNumber, utcOffsetMinutes, unsafeRim, server)

    bool IsMobile() const { return system != System::Desktop; }
};

/// What can be wrong where the program, or the services inside it, store something.
enum class StorageTrouble {
    Full,       ///< The disk has no space left.
    Unwritable, ///< The folder may be read at most.
    Damaged,
    Newer, ///< A newer version of the program has written it.
};

using UtcTime = std::chrono::sys_time<std::chrono::milliseconds>;

/// The one door to the outside world. A window, the driver and a test each fill it in their own way.
struct Platform {
    PlatformFacts facts;
    std::filesystem::path dataFolder;   ///< The player's own: settings, downloaded packs.
    std::filesystem::path shippedPacks; ///< The packs that came with the program.
    std::filesystem::path fontFolder = "/usr/share/fonts";
    uint64_t seed = 1;
    std::shared_ptr<Speakers> speakers; ///< Without them sounds are played just the same, in silence.
    std::shared_ptr<Network> network;
    std::string serviceAddress; ///< Where configuration and packs are asked for, without a slash at its end.

    std::filesystem::path serviceFolder; ///< Where the program's own services keep the account; empty if it has none.
    /// Opens what they keep there, also when it is open already, and tells what is in the way. What is damaged stays as
    /// it is unless `setsAside`: then it gets another name, and the services start with nothing.
    std::function<std::optional<StorageTrouble>(bool setsAside)> openStorage = [](bool) { return std::nullopt; };

    /// Without one, the calendar starts at `utcAtStart` and follows the World's real time.
    std::function<UtcTime()> wallClock;
    UtcTime utcAtStart = std::chrono::sys_days(std::chrono::year(2026) / 1 / 5) + std::chrono::hours(12);

    std::function<void(const std::string& address)> openWebPage = [](auto&) {};
    std::function<void(const std::string& text)> writeClipboard = [](auto&) {};
    std::function<std::string()> readClipboard = [] { return std::string(); };
};

/// The packs that the build has put beside the running program.
std::filesystem::path PacksBesideProgram();

} // namespace engine
