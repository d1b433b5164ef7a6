#pragma once

#include "engine/widget/clips.h"
#include "engine/widget/image.h"
#include "engine/widget/toggle.h"
#include "game/battle/skill_book.h"
#include "game/hud/hud_panel.h"

namespace game {

enum class SceneType;

/// The look of one slot's button.
class SkillSlotGroup : public Component {
public:
    void Show(const SkillBook& book, int slot);

    VIEWS(icon, empty, lock, cooldown, seconds)

private:
    View<Image> icon;
    View<> empty;
    View<> lock;
    View<Gauge> cooldown;
    View<Label> seconds;

    const SkillBook::Skill* shown = nullptr;
    std::string shownSeconds;
    bool wasReady = true;
};

/// Puts the skills of the preset in force into the fighter's six slots, and shows how they stand.
class SkillSlots : public HudPanel {
public:
    void Setup(bool isRetry) override;

    /// A dungeon's start calls this before it moves there, and before a retry. The skills, job and abilities that the
    /// player has chosen for it come into force, with all cooldowns over, until the next ordinary scene is set up.
    void NotifySkillToggleChange(SceneType dungeon);
    /// Binds the slots anew, as does the message `UI::SkillSlotRefresh`.
    void NotifySkillSlotGroupView();
    /// Makes the skills in the slots ready; with `initPreset` the lasting ones also end.
    void SkillCoolTimeRefresh(bool initPreset);

    VIEWS(slot, presets)

private:
    void OnCreated() override;
    void Tick() override;
    void TakePagesOf(std::string_view mode);
    void ChoosePreset(int preset);
    std::optional<Text> WhyPresetIsFixed() const;
    int PresetInForce() const;

    std::array<View<SkillSlotGroup>, SkillSlotCount> slot;
    View<ToggleGroup> presets;

    std::string_view pagesMode; ///< Whose job and abilities are in force, and
    std::string_view skillMode; ///< whose skills; empty for ordinary play.
    int prevSkillPreset = 0;
};

} // namespace game
