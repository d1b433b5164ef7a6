#include "engine/asset/manifest.h"

#include "engine/base/log.h"
#include "engine/record/json.h"

#include <algorithm>

namespace engine {
namespace {

constexpr int KnownFormat = 1;
constexpr size_t LongestLabel = 40;
constexpr size_t HashDigits = 64;
constexpr int64_t LargestPack = 512 << 20;

bool IsMadeOf(std::string_view text, std::string_view letters)
{
    return !text.empty() && text.find_first_not_of(letters) == text.npos;
}

} // namespace

bool PackInfo::IsWellFormed() const
{
    return IsMadeOf(label, "abcdefghijklmnopqrstuvwxyz0123456789_-") && label.size() <= LongestLabel &&
           IsMadeOf(sha256, "0123456789abcdef") && sha256.size() == HashDigits && size > 0 && size <= LargestPack;
}

Manifest Manifest::Read(std::string_view json, const std::string& source)
{
    auto manifest = FromJson<Manifest>(json, source, UnknownKeys::Skip);
    if (manifest.format != KnownFormat)
        throw DataError("{}: format {} is not known to this version", source, manifest.format);
    std::erase_if(manifest.packs, [&](const PackInfo& pack) {
        if (!pack.IsWellFormed())
            LogWarningOnce("{}: pack \"{:.40}\" has an impossible label, size or hash, and is left out", source,
                           pack.label);
        return !pack.IsWellFormed();
    });
    return manifest;
}

const PackInfo* Manifest::Find(std::string_view label) const
{
    const auto found = std::ranges::find(packs, label, &PackInfo::label);
    return found == packs.end() ? nullptr : &*found;
}

} // namespace engine
