#include "game/data/presets.h"

#include "game/core/prefs_util.h"

namespace game {
namespace {

std::string KeyOf(PresetKind kind, std::string_view mode)
{
    if (kind == PresetKind::Skill)
        return mode.empty() ? "saved_skill_slot_type" : fmt::format("saved_skill_slot_type_{}", mode);
    return fmt::format("saved_{}_type_{}", kind == PresetKind::Job ? "job" : "ability",
                       mode.empty() ? "default" : mode);
}

} // namespace

int StoredPreset(PresetKind kind, std::string_view mode)
{
    return PrefsUtil::GetInt(KeyOf(kind, mode));
}

void StorePreset(PresetKind kind, std::string_view mode, int preset)
{
    PrefsUtil::SetInt(KeyOf(kind, mode), preset);
}

StatPages PagesOf(std::string_view mode)
{
    if (mode.empty())
        return {};
    return {StoredPreset(PresetKind::Job, mode), StoredPreset(PresetKind::Ability, mode)};
}

} // namespace game
