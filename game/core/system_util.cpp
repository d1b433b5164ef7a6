/*
 * Makes ids and keeps each lasting one in three copies: one in the settings and two in a file.
 * `LastingId` reads all three, drops the malformed, picks one and writes back where a copy
 * differs, so that damage in one place is mended at the next call.
 */
#include "game/core/system_util.h"

#include "engine/asset/assets.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"

#include <random>

namespace game::SystemUtil {
namespace {

constexpr std::string_view GuestIdKey = "SVC_TEST_GUEST_UUID";
constexpr std::string_view GuestIdFile = "guest-id";

constexpr size_t GuidLength = 36;

bool IsGuid(std::string_view text)
{
    return text.size() == GuidLength && text.find_first_not_of("0123456789abcdef-") == text.npos;
}

} // namespace

std::string NewGuid()
{
    std::random_device entropy;
    const auto bits = [&](int count) { return entropy() & ((1u << count) - 1); };
    // The 4 marks a random UUID, and 0x8000 makes the fourth group begin with 8, 9, a or b.
    return fmt::format("{:08x}-{:04x}-4{:03x}-{:04x}-{:06x}{:06x}", entropy(), bits(16), bits(12), 0x8000 | bits(14),
                       bits(24), bits(24));
}

Secret LastingId(SettingsStore& settings, std::string_view key, std::string_view fileName)
{
    const std::filesystem::path file = World::Current().platform.dataFolder / fileName;
    const std::string spares = ReadFile(file).value_or("");
    std::vector<std::string> copies{settings.Get<std::string>(key).value_or("")};
    // An id takes 36 characters and a line break, so the copies start at 0 and 37.
    for (size_t at = 0; at < spares.size(); at += GuidLength + 1)
        copies.push_back(spares.substr(at, GuidLength));
    std::erase_if(copies, [](const std::string& copy) { return !IsGuid(copy); });

    // A single letter that went bad would lead to another account, so of three the two that agree are right.
    const bool isOutvoted = copies.size() == 3 && copies[1] == copies[2];
    // Without such a majority the settings' copy wins if it is well formed, or else the file's
    // first good one.
    const std::string id = copies.empty() ? NewGuid() : copies[isOutvoted ? 1 : 0];

    if (settings.Get<std::string>(key) != id) {
        settings.Set(key, id);
        settings.Save();
    }
    if (const std::string twice = fmt::format("{0}\n{0}\n", id); spares != twice && !WriteFileAtomically(file, twice))
        LogWarning("{}: the id is kept in the settings only", fileName);
    return Secret(id);
}

Secret GetUUID()
{
    return LastingId(PlainSettings(), GuestIdKey, GuestIdFile);
}

std::string GetCurrentUtcOffset()
{
    // The division drops a part hour: 330 minutes give "5".
    return fmt::to_string(World::Current().platform.facts.utcOffsetMinutes / 60);
}

void UnloadMemoryRelease()
{
    Service<Assets>().ReleaseUnused();
}

} // namespace game::SystemUtil
