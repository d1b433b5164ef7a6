/*
 * Locks the folder itself and keeps its descriptor open, since closing that gives up the lock.
 */
#include "engine/store/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace engine {

FolderLock::FolderLock(const std::filesystem::path& folder)
{
    std::error_code showsWhenWriting;
    std::filesystem::create_directories(folder, showsWhenWriting);
    descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // Does not wait. Any other failure, such as a folder that did not open, counts as not held.
    isHeldByAnother = flock(descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

FolderLock::~FolderLock()
{
    close(descriptor);
}

} // namespace engine
