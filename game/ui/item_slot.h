#pragma once

#include "engine/widget/label.h"
#include "game/data/records.h"
#include "game/ui/ui_base.h"

namespace game {

/// Tells about the item in a slot until the next touch. A window has one for all its slots: `"use": "SlotToolTip"`.
class SlotToolTip : public UIBase {
public:
    /// Which of its upper corners lies on the slot.
    enum class Direction { Left, Right };

    void ShowToolTip(const GameData::ToolTip& toolTip, const Object& slot, Direction direction);
    void HideToolTip();

    VIEWS(tipName, tipType, tipGrade, tipCount)

private:
    void OnCreated() override;
    void OnDeactivated() override { SetActive(false); }

    // Named so that its window never takes them for its own.
    View<Label> tipName;
    View<Label> tipType;
    View<Label> tipGrade;
    View<Label> tipCount;
};

/// A slot of a material or a reward. Pressing it shows the nearest `SlotToolTip` of its window.
class SlotBase : public UIBase {
public:
    void SetData(GameData::ToolTip toolTip, SlotToolTip::Direction direction);

private:
    void OnCreated() override;
    void ShowToolTip() const;

    std::optional<GameData::ToolTip> toolTip;
    SlotToolTip::Direction direction = SlotToolTip::Direction::Left;
};

} // namespace game
