#pragma once

#include <filesystem>

namespace engine {

/// A new, private folder that is removed with all it holds when this ends.
class TemporaryFolder {
public:
    TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    ~TemporaryFolder();

    const std::filesystem::path path;
};

} // namespace engine
