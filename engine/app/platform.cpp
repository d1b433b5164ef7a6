/*
 * Follows Linux's link to the running executable once, whatever the working directory is.
 */
#include "engine/app/platform.h"

namespace engine {

std::filesystem::path PacksBesideProgram()
{
    static const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content" / "packs";
    return folder;
}

} // namespace engine
