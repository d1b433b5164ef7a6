#include "engine/asset/pack.h"

#include "engine/app/log.h"
#include "engine/app/scope_guard.h"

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

} // namespace

Pack::Pack(const std::filesystem::path& file)
{
    const int descriptor = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0)
        throw DataError("{}: {}", file.string(), std::strerror(errno));
    const ScopeGuard closeFile([&] { close(descriptor); });

    length = lseek(descriptor, 0, SEEK_END);
    void* const bytes = mmap(nullptr, length, PROT_READ, MAP_PRIVATE, descriptor, 0);
    if (bytes == MAP_FAILED)
        throw DataError("{}: {}", file.string(), std::strerror(errno));
    mapping = {static_cast<const char*>(bytes), [bytes, length = length](const char*) { munmap(bytes, length); }};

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
