#pragma once

#include <filesystem>

namespace engine {

/// From now on, the program leaves a note in this folder if it dies of a signal or of an exception that nobody catches.
/// It still dies as it would have, and signals that have a handler already keep it.
void NoteCrashesIn(const std::filesystem::path& folder);

/// Leaves the note for an exception that was caught only to end the program, or nothing if nobody has asked for notes.
/// The cause will be logged, so it must hold no secret.
void NoteCrash(std::string_view cause);

/// Takes the last run's note away, if it has left one, and tells the log when and how the program died.
void ReportLastCrash(const std::filesystem::path& folder);

} // namespace engine
