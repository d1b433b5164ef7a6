#include "game/core/system_util.h"

#include "engine/asset/assets.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"

#include <random>

namespace game::SystemUtil {
namespace {

constexpr std::string_view GuestIdKey = "SVC_TEST_GUEST_UUID";
/// A guest's account hangs on the id alone, so a file of its own holds it a second time.
constexpr std::string_view GuestIdFile = "guest-id";

} // namespace

std::string NewGuid()
{
    std::random_device entropy;
    const auto bits = [&](int count) { return entropy() & ((1u << count) - 1); };
    return fmt::format("{:08x}-{:04x}-4{:03x}-{:04x}-{:06x}{:06x}", entropy(), bits(16), bits(12), 0x8000 | bits(14),
                       bits(24), bits(24));
}

Secret GetUUID()
{
    const std::filesystem::path file = World::Current().platform.dataFolder / GuestIdFile;
    const std::string spare = ReadFile(file).value_or("");
    std::string id = PlainSettings().Get<std::string>(GuestIdKey).value_or("");
    if (id.empty()) {
        id = spare.empty() ? NewGuid() : spare;
        PlainSettings().Set(GuestIdKey, id);
        PlainSettings().Save();
    }
    if (id != spare && !WriteFileAtomically(file, id))
        LogWarning("The guest id is kept in the settings only");
    return Secret(id);
}

void UnloadMemoryRelease()
{
    Service<Assets>().ReleaseUnused();
}

} // namespace game::SystemUtil
