#include "engine/store/files.h"

#include "engine/app/scope_guard.h"
#include "engine/base/log.h"

#include <cstring>
#include <fcntl.h>
#include <fstream>
#include <sstream>
#include <unistd.h>

namespace engine {
namespace {

/// The system caches a file in blocks as large as the writes were, up to megabytes, and whoever maps the file then
/// holds a whole block for each byte that is read.
constexpr size_t MostBytesInAWrite = 64 << 10;

bool WriteToDisk(int descriptor, std::string_view bytes)
{
    while (!bytes.empty()) {
        const ssize_t written = write(descriptor, bytes.data(), std::min(bytes.size(), MostBytesInAWrite));
        if (written < 0 && errno != EINTR)
            return false;
        bytes.remove_prefix(std::max<ssize_t>(written, 0));
    }
    return fsync(descriptor) == 0;
}

} // namespace

std::optional<std::string> ReadFile(const std::filesystem::path& file)
{
    std::error_code unreadable;
    const std::ifstream stream(file, std::ios::binary);
    if (!stream || std::filesystem::is_directory(file, unreadable))
        return std::nullopt;
    std::ostringstream bytes;
    bytes << stream.rdbuf();
    return std::move(bytes).str();
}

bool WriteFileAtomically(const std::filesystem::path& file, std::string_view bytes)
{
    std::error_code showsWhenWriting;
    std::filesystem::create_directories(file.parent_path(), showsWhenWriting);

    std::string draft = file.string() + ".XXXXXX";
    const int descriptor = mkostemp(draft.data(), O_CLOEXEC);
    const ScopeGuard closeDraft([&] { close(descriptor); });
    if (descriptor >= 0 && WriteToDisk(descriptor, bytes) && rename(draft.c_str(), file.c_str()) == 0)
        return true;

    LogWarning("{} could not be written: {}", file.string(), std::strerror(errno));
    unlink(draft.c_str());
    return false;
}

} // namespace engine
