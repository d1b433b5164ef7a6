#pragma once

#include "engine/widget/image.h"
#include "engine/widget/label.h"
#include "game/core/event_bus.h"
#include "game/ui/ui_base.h"

namespace game {

struct Speech {
    Text nameLocalize; ///< Who speaks.
    Text contextLocalize;
    FIELDS(nameLocalize, contextLocalize)
};

/// A page of the loading screen: a picture, and perhaps what is said in it, one line each time that it is shown.
struct LoadingData {
    SpriteName screenImage;
    std::vector<Speech> speechList;
    FIELDS(screenImage, speechList)
};

/// Covers a move between scenes with a page, the next one each time. Opened again meanwhile, it keeps its page.
class UICanvasLoadingScreen : public UIBase {
public:
    void Open() override;
    void Close() override;
    void Next();
    /// For whoever draws the pages: until the screen closes, the key G turns them.
    void EditorSimulator();

    std::vector<LoadingData> loadingData;
    FIELDS(loadingData)
    VIEWS(screenImage, speech, speaker, line)

private:
    Routine TurnPagesByKey();

    View<Image> screenImage;
    View<> speech;
    View<Label> speaker;
    View<Label> line;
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
