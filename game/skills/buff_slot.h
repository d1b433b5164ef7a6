#pragma once

#include "engine/scene/view.h"
#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "game/data/tables/combat_tables.h"

namespace game {

/// The icon of one buff. If the buff has a duration, it counts that down, flashes near the end, and hides itself.
class BuffSlotBase : public Component {
public:
    /// Shows it, with its whole time ahead.
    void SetData(const TableData::BuffInfo& row);
    const TableData::BuffInfo& Buff() const { return *buff; }
    /// None for a buff that stays until it is taken away.
    std::optional<double> SecondsLeft() const;

    VIEWS(icon, spent, timer)

private:
    Routine BuffSlotCoolTime();

    View<Image> icon;
    View<Gauge> spent;
    View<Label> timer;
    const TableData::BuffInfo* buff = nullptr;
    double endsAt = 0;
    RoutineGroup countdown{this};
};

/// Tells for two seconds what a buff does and how long it lasts.
class BuffSlotToolTip : public Component {
public:
    /// For the icon that it shows already, it hides.
    void ShowToolTip(BuffSlotBase& slot);
    void HideToolTip() { Owner().SetActive(false); }

    VIEWS(buffImage, titleTxt, durationTxt, descTxt)

private:
    void Tick() override { ShowTime(); }
    void ShowTime();

    View<Image> buffImage;
    View<Label> titleTxt;
    View<Label> durationTxt;
    View<Label> descTxt;
    Ref<BuffSlotBase> shown;
};

} // namespace game
