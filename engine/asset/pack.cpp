#include "engine/asset/pack.h"

#include "engine/app/scope_guard.h"
#include "engine/base/log.h"

#include <charconv>
#include <cstring>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

namespace engine {
namespace {

constexpr size_t BlockSize = 512;

struct TarHeader {
    char name[100];
    char modeAndOwner[24];
    char octalSize[12];
};

/// Where the system would map a large file by itself, on the grid of its large pages, each byte that is read can bring
/// 2 MB into memory. One small page further on, it brings 64 kB.
std::shared_ptr<const char> MapBesideLargePages(int descriptor, size_t length)
{
    constexpr size_t LargePage = 2 << 20;
    const size_t smallPage = sysconf(_SC_PAGESIZE);
    const size_t roomLength = length + smallPage;
    void* const room = mmap(nullptr, roomLength, PROT_NONE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (room == MAP_FAILED)
        return nullptr;
    const std::shared_ptr<char> owner(static_cast<char*>(room), [=](char*) { munmap(room, roomLength); });

    char* const start = owner.get() + (reinterpret_cast<uintptr_t>(room) % LargePage == 0 ? smallPage : 0);
    const void* const bytes = mmap(start, length, PROT_READ, MAP_PRIVATE | MAP_FIXED, descriptor, 0);
    return bytes == MAP_FAILED ? nullptr : std::shared_ptr<const char>(owner, start);
}

} // namespace

Pack::Pack(const std::filesystem::path& file)
{
    const int descriptor = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0)
        throw DataError("{}: {}", file.string(), std::strerror(errno));
    const ScopeGuard closeFile([&] { close(descriptor); });

    length = lseek(descriptor, 0, SEEK_END);
    mapping = MapBesideLargePages(descriptor, length);
    if (!mapping)
        throw DataError("{}: {}", file.string(), std::strerror(errno));

    // Headers are read from the file: touching them in the mapping would pull their surroundings into memory.
    for (size_t at = 0;;) {
        TarHeader header;
        if (length - at < BlockSize || pread(descriptor, &header, sizeof header, at) != sizeof header)
            throw DataError("{}: cut off at byte {}", file.string(), at);
        if (header.name[0] == '\0')
            return;

        size_t size = 0;
        const bool readable = std::from_chars(header.octalSize, std::end(header.octalSize), size, 8).ec == std::errc();
        const size_t next = at + BlockSize + (size + BlockSize - 1) / BlockSize * BlockSize;
        if (!readable || next > length)
            throw DataError("{}: broken entry at byte {}", file.string(), at);
        files[std::string(header.name, strnlen(header.name, sizeof header.name))] = {mapping.get() + at + BlockSize,
                                                                                     size};
        at = next;
    }
}

void Pack::Forget() const
{
    madvise(const_cast<char*>(mapping.get()), length, MADV_DONTNEED);
}

} // namespace engine
