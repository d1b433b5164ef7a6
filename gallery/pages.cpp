/*
 * Swaps a menu for one page at a time, floats a tooltip over both, and lets buttons open pages and
 * tabs switch the language. An Opener's click goes to the one Desk, which hides the menu and
 * instantiates the named layout. A close button or the back key then starts the leaving routine,
 * which destroys the page and brings the menu back. The free ShowTip forwards to the same Desk.
 */
#include "gallery/pages.h"

#include "engine/app/input.h"
#include "engine/scene/view.h"
#include "engine/widget/clips.h"
#include "engine/widget/label.h"
#include "engine/widget/toggle.h"
#include "game/core/localized_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace gallery {
namespace {

constexpr double TipSeconds = 4;

/// Shows the menu or one page in its place, and the tooltip that lies over both.
class Desk : public game::BelongSingletons<Desk> {
public:
    void Open(std::string_view layout)
    {
        menu.SetActive(false);
        page = Instantiate(layout);
        for (const char* name : {"Close", "Dimmer"})
            if (Object* closer = page->FindNamed(name))
                closer->Get<Button>()->onClick.Listen(*page, [this] { Close(); });
    }

    void ShowTip(Text text, const Rect& target, Side side)
    {
        tip->SetText(std::move(text));
        tip.SetActive(true);
        PlaceBeside(tip->Area(), target.OnScreen(), side);
        // Restarting drops the countdown of an earlier tip, so one shown 3 seconds after another
        // still gets its full 4.
        tipShown.Restart(HideTipLater());
    }

    VIEWS(menu, tip)

private:
    void OnCreated() override
    {
        Service<Pointers>().onTouch.Listen(*this, [this](Pressable*) { tip.SetActive(false); });
    }

    void Tick() override
    {
        // The order of the tests matters: without a page the key is left untaken, and a popup gets
        // to use the key before the page does.
        game::UIManager& windows = *game::UIManager::Instance();
        // A tooltip that isn't stacked closes itself on this key.
        if (page && Service<Input>().TakeBackKey() && !windows.BackOutOfPopup() &&
            !windows.IsOpenUI(game::UIType::PopupTooltip))
            Close();
    }

    // A second press during the closing clip starts nothing, so the page is not destroyed twice.
    void Close() { leaving.StartUnlessRunning(Leave()); }

    Routine Leave()
    {
        co_await page->Get<Clips>()->Play("out").Finished();
        page->Destroy();
        menu.SetActive(true);
    }

    Routine HideTipLater()
    {
        co_await Seconds(TipSeconds);
        tip.SetActive(false);
    }

    View<> menu;
    View<Label> tip;
    Ref<Object> page;
    RoutineGroup leaving{this};
    RoutineGroup tipShown{this};
};

/// Makes its button open a page.
class Opener : public Component {
public:
    std::string page;
    FIELDS(page)

private:
    void OnCreated() override
    {
        Owner().GetOrAdd<Button>().onClick.Listen(*this, [this] { Desk::Instance()->Open(page); });
    }
};

/// A tab for each language, in their order, and one that shows the texts' keys.
class LanguageTabs : public Component {
    void OnCreated() override
    {
        game::LocalizedManager& texts = *game::LocalizedManager::Instance();
        ToggleGroup& tabs = *Owner().Get<ToggleGroup>();
        // Selected before the listener is added, so showing the current language does not set it
        // again.
        tabs.Select(static_cast<int>(texts.CurLanguage()));
        tabs.onChanged.Listen(*this, [&](int index) {
            // Tab indices are Language values; one past the last language turns the helper off and
            // leaves the language alone.
            const bool isLanguage = index <= static_cast<int>(game::Language::ChineseTraditional);
            texts.UseLocalizedHelper(isLanguage);
            if (isLanguage)
                texts.ChangeGameLanguage(static_cast<game::Language>(index));
        });
    }
};

} // namespace

GALLERY_COMPONENT(Desk);
GALLERY_COMPONENT(Opener);
GALLERY_COMPONENT(LanguageTabs);

void ShowTip(Text text, const Rect& target, Side side)
{
    Desk::Instance()->ShowTip(std::move(text), target, side);
}

} // namespace gallery
