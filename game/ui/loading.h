#pragma once

#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "game/core/event_bus.h"
#include "game/ui/ui_base.h"

namespace game {

/// Covers a move between scenes with a picture, the next one each time. Opened again meanwhile, it keeps its picture.
class UICanvasLoadingScreen : public UIBase {
public:
    void Open() override;
    void Close() override;

    std::vector<SpriteName> pictures;
    FIELDS(pictures)
    VIEWS(screenImage)

private:
    View<Image> screenImage;
    size_t next = 0;
};

/// A gauge and a tip.
class LoadingPanel : public Component {
public:
    /// Empties the gauge and draws a new tip.
    void Reset();
    void RaiseTo(float progress) { gauge->SetValue(std::max(progress, Progress())); }
    float Progress() const { return gauge->Value(); }

    VIEWS(gauge, tip)

private:
    View<Gauge> gauge;
    View<Label> tip;
};

/// Publishes one of the `UpdateLoadingBar` messages, by which the panel is shown and closed from anywhere. Their number
/// is always 0; with another, nothing is shown.
void TellLoadingPanel(UI message);

} // namespace game
