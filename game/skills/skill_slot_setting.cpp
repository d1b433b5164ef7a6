#include "engine/scene/template.h"
#include "engine/scene/view.h"
#include "engine/widget/toggle.h"
#include "game/core/audio_manager.h"
#include "game/core/event_bus.h"
#include "game/data/presets.h"

namespace game {
namespace {

constexpr double ButtonDelay = 0.4;

/// The rows in a dungeon's popup in which the player chooses the skills, job and abilities that he takes in:
/// `{"use": "SkillSlotSetting", "SkillSlotSetting": {"code": "prison"}}`.
class SkillSlotSetting : public Component {
public:
    std::string code; ///< The dungeon's `ModeSpec::ownPresets`.
    FIELDS(code)
    VIEWS(skills, jobs, abilities)

private:
    struct PresetRow {
        View<ToggleGroup> presets;
        VIEWS(presets)
    };

    std::array<std::pair<PresetKind, ToggleGroup*>, 3> Rows() const
    {
        return {{{PresetKind::Skill, &*skills.presets},
                 {PresetKind::Job, &*jobs.presets},
                 {PresetKind::Ability, &*abilities.presets}}};
    }

    void OnCreated() override
    {
        for (const auto& [kind, row] : Rows()) {
            row->onChanged.Listen(*this, [this, kind](int preset) { Choose(kind, preset); });
            // What was lit only because the stage has it is chosen by a press, too.
            for (Toggle* toggle : row->Toggles())
                toggle->onClick.Listen(*this, [this, kind, row, toggle] {
                    if (toggle->IsOn())
                        StorePreset(kind, code, *row->Selected());
                });
        }
    }

    void OnActivated() override { RefreshSlot(); }

    void Choose(PresetKind kind, int preset)
    {
        if (Time().Seconds() >= nextChoiceAt) {
            nextChoiceAt = Time().Seconds() + ButtonDelay;
            PlaySound(Sfx::Click);
            StorePreset(kind, code, preset);
            if (kind != PresetKind::Skill && code == "defense")
                Publish(UI::DefenseDmgRefresh);
        }
        RefreshSlot();
    }

    void RefreshSlot()
    {
        for (const auto& [kind, row] : Rows())
            if (const int preset = StoredPreset(kind, code); preset >= 0 && preset < std::ssize(row->Toggles()))
                row->Select(preset, Notify::Nobody);
    }

    PresetRow skills;
    PresetRow jobs;
    PresetRow abilities;
    double nextChoiceAt = 0;
};

} // namespace

COMPONENT(SkillSlotSetting);

} // namespace game
