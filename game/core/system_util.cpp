#include "game/core/system_util.h"

#include "engine/app/utf8.h"
#include "engine/asset/assets.h"
#include "engine/store/files.h"
#include "engine/store/settings.h"

#include <random>

namespace game::SystemUtil {
namespace {

constexpr std::string_view GuestIdKey = "SVC_TEST_GUEST_UUID";
/// A guest's account hangs on the id alone, so a file of its own holds it a second time.
constexpr std::string_view GuestIdFile = "guest-id";

constexpr std::pair<char32_t, char32_t> CaselessLetters[] = {
    {0x1100, 0x11ff}, {0x3131, 0x318e}, {0xac00, 0xd7a3},   // Hangul
    {0x3041, 0x3096}, {0x30a1, 0x30fa},                     // kana
    {0x3400, 0x4dbf}, {0x4e00, 0x9fff}, {0x20000, 0x323af}, // Han
};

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
    return id;
}

bool IsContainLanguageKor(std::string_view text)
{
    return std::ranges::any_of(utf8::Decode(text), [](char32_t letter) {
        return std::ranges::any_of(CaselessLetters,
                                   [=](auto run) { return run.first <= letter && letter <= run.second; });
    });
}

void UnloadMemoryRelease()
{
    Service<Assets>().ReleaseUnused();
}

} // namespace game::SystemUtil
