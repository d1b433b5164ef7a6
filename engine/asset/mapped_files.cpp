#include "engine/asset/mapped_files.h"

#include <cstdio>
#include <fstream>
#include <string>
#include <sys/mman.h>
#include <utility>

namespace engine {

void ForgetMappedFiles()
{
    // Each mapping is a line like "7f00-7f80 r-xp 0000 fe:00 1234 /lib/name", followed by lines of figures.
    std::ifstream mappings("/proc/self/smaps");
    size_t begin = 0;
    size_t end = 0;
    bool isReadOnlyFile = false;
    for (std::string line; std::getline(mappings, line);) {
        if (line.find(" /") != line.npos && line.find(" /dev/") == line.npos) {
            char rights[5]{};
            isReadOnlyFile = std::sscanf(line.c_str(), "%zx-%zx %4s", &begin, &end, rights) == 3 && rights[1] == '-' &&
                             rights[3] == 'p';
        } else if (line.starts_with("Anonymous:")) {
            // Pages that the linker, a driver or a debugger has written to would be lost.
            isReadOnlyFile &= line.ends_with(" 0 kB");
        } else if (line.starts_with("Swap:") && std::exchange(isReadOnlyFile, false) && line.ends_with(" 0 kB")) {
            madvise(reinterpret_cast<void*>(begin), end - begin, MADV_DONTNEED);
        }
    }
}

} // namespace engine
