#include "game/core/system_util.h"

#include "engine/asset/assets.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"

#include <random>

namespace game::SystemUtil {
namespace {

constexpr std::string_view GuestIdKey = "SVC_TEST_GUEST_UUID";
constexpr std::string_view GuestIdFile = "guest-id";

} // namespace

std::string NewGuid()
{
    std::random_device entropy;
    const auto bits = [&](int count) { return entropy() & ((1u << count) - 1); };
    return fmt::format("{:08x}-{:04x}-4{:03x}-{:04x}-{:06x}{:06x}", entropy(), bits(16), bits(12), 0x8000 | bits(14),
                       bits(24), bits(24));
}

Secret LastingId(SettingsStore& settings, std::string_view key, std::string_view fileName)
{
    const std::filesystem::path file = World::Current().platform.dataFolder / fileName;
    const auto twice = [](std::string_view id) { return fmt::format("{0}\n{0}\n", id); };
    const std::string spare = ReadFile(file).value_or("");
    const std::string spareId = spare.substr(0, spare.find('\n'));

    // A single letter that went bad would lead to another account, so of the three the two that agree are right.
    std::string id = settings.Get<std::string>(key).value_or("");
    if (!spareId.empty() && (id.empty() || spare == twice(spareId)))
        id = spareId;
    if (id.empty())
        id = NewGuid();

    if (settings.Get<std::string>(key) != id) {
        settings.Set(key, id);
        settings.Save();
    }
    if (spare != twice(id) && !WriteFileAtomically(file, twice(id)))
        LogWarning("{}: the id is kept in the settings only", fileName);
    return Secret(id);
}

Secret GetUUID()
{
    return LastingId(PlainSettings(), GuestIdKey, GuestIdFile);
}

void UnloadMemoryRelease()
{
    Service<Assets>().ReleaseUnused();
}

} // namespace game::SystemUtil
