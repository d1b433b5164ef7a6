#include "engine/desktop/program_code.h"

#include <fstream>
#include <link.h>
#include <span>
#include <string>
#include <sys/mman.h>
#include <unistd.h>

namespace engine {
namespace {

/// A debugger writes its breakpoints into the code, and they would be lost.
bool IsDebugged()
{
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("TracerPid:"))
            return !line.ends_with("\t0");
    return false;
}

int ForgetCodeOf(dl_phdr_info* library, size_t, void*)
{
    static const uintptr_t page = sysconf(_SC_PAGESIZE);
    for (const ElfW(Phdr) & part : std::span(library->dlpi_phdr, library->dlpi_phnum)) {
        // Another thread may be loading this library, but even the linker never writes to these parts.
        if (part.p_type != PT_LOAD || part.p_flags & PF_W)
            continue;
        const uintptr_t start = library->dlpi_addr + part.p_vaddr;
        const uintptr_t firstPage = start / page * page;
        madvise(reinterpret_cast<void*>(firstPage), start + part.p_memsz - firstPage, MADV_DONTNEED);
    }
    return 0;
}

} // namespace

void ForgetCode()
{
    if (!IsDebugged())
        dl_iterate_phdr(ForgetCodeOf, nullptr);
}

} // namespace engine
