#include "engine/app/platform.h"

namespace engine {

std::filesystem::path PacksBesideProgram()
{
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content" / "packs";
}

} // namespace engine
