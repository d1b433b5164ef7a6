#include "game/core/system_util.h"

#include "engine/asset/assets.h"
#include "engine/store/settings.h"

#include <random>

namespace game::SystemUtil {
namespace {

constexpr std::string_view GuestIdKey = "SVC_TEST_GUEST_UUID";

} // namespace

std::string NewGuid()
{
    std::random_device entropy;
    const auto bits = [&](int count) { return entropy() & ((1u << count) - 1); };
    return fmt::format("{:08x}-{:04x}-4{:03x}-{:04x}-{:06x}{:06x}", entropy(), bits(16), bits(12), 0x8000 | bits(14),
                       bits(24), bits(24));
}

std::string GetUUID()
{
    std::string id = PlainSettings().Get<std::string>(GuestIdKey).value_or("");
    if (id.empty()) {
        id = NewGuid();
        PlainSettings().Set(GuestIdKey, id);
        PlainSettings().Save(); // An account is about to hang on it.
    }
    return id;
}

void UnloadMemoryRelease()
{
    Service<Assets>().ReleaseUnused();
}

} // namespace game::SystemUtil
