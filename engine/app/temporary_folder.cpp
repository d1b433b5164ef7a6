/*
 * Makes a uniquely named folder under the system's temporary directory and deletes it again when
 * its owner goes.
 */
#include "engine/app/temporary_folder.h"

#include <cstdlib>

namespace engine {
namespace {

std::filesystem::path MakeFolder()
{
    std::string pattern = std::filesystem::temp_directory_path() / "gateward-XXXXXX";
    if (!mkdtemp(pattern.data()))
        throw std::system_error(errno, std::generic_category(), pattern);
    return pattern;
}

} // namespace

TemporaryFolder::TemporaryFolder() : path(MakeFolder()) {}

TemporaryFolder::~TemporaryFolder()
{
    // Taking an error code keeps a failed removal from throwing out of the destructor.
    std::error_code leftBehind;
    std::filesystem::remove_all(path, leftBehind);
}

} // namespace engine
