#pragma once

#include <filesystem>

namespace engine {

/// Keeps a folder for one running program, for as long as it lives. The system lets go if the program dies.
class FolderLock {
public:
    /// Makes the folder if need be. Where the file system has no locks, nobody is kept out.
    explicit FolderLock(const std::filesystem::path& folder);
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

    bool IsHeldByAnother() const { return isHeldByAnother; }

private:
    int descriptor;
    bool isHeldByAnother;
};

} // namespace engine
