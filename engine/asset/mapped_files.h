#pragma once

namespace engine {

/// Gives back the memory of all that the program has mapped and only read: its code, libraries, fonts and packs.
/// What is still in use comes back by itself from the system's cache, which takes a few milliseconds in all.
void ForgetMappedFiles();

} // namespace engine
