#pragma once

namespace engine {

/// Gives back the memory of all code and constants that have run or been read, the libraries' too. What is still in use
/// comes back by itself from the system's cache, which takes a few milliseconds in all.
void ForgetCode();

} // namespace engine
