// Two simpler menus than the HUD's own, for a layout that wants one.

#include "engine/scene/tween.h"
#include "engine/scene/view.h"
#include "engine/widget/button.h"
#include "engine/widget/clips.h"
#include "game/game.h"

namespace game {
namespace {

/// Two lines of buttons that come down while the menu opens, and pages that come in from the right.
class MainMenuUI : public Component {
public:
    VIEWS(subMenuLineView1, subMenuLineView2, subMenu, menuBtn, menuEndBtn, sizeView, sideBtn, sideEndBtn)

private:
    // The fade in lasts 0.1 seconds longer than the slide of the lines. On closing, both take
    // `SlideSeconds`.
    static constexpr double OpenSeconds = 0.4;
    static constexpr double SlideSeconds = 0.3;
    // These two are heights for the lines of buttons, and the next two are horizontal places for
    // the pages. Each slide changes one coordinate and keeps the other.
    static constexpr float LineInSight = 120;
    static constexpr float LineAbove = 541;
    static constexpr float PageInSight = 473;
    static constexpr float PageBeside = 1127;

    void OnCreated() override
    {
        menuBtn->onClick.Listen(*this, [this] { OpenMenu(); });
        menuEndBtn->onClick.Listen(*this, [this] { EndMenu(); });
        sideBtn->onClick.Listen(*this, [this] { OpenSideView(); });
        sideEndBtn->onClick.Listen(*this, [this] { EndSideView(); });
    }

    void OpenMenu()
    {
        ShowButtons(true);
        subMenu.SetActive(true);
        FadeTo(*subMenu, 1, OpenSeconds);
        // Each line is made active before it slides, because `EndMenu` leaves both inactive.
        for (const View<Rect>* line : {&subMenuLineView1, &subMenuLineView2}) {
            line->SetActive(true);
            SlideLine(**line, LineInSight);
        }
    }

    void EndMenu()
    {
        ShowButtons(false);
        for (const View<Rect>* line : {&subMenuLineView1, &subMenuLineView2})
            SlideLine(**line, LineAbove);
        // The lines and the panel are switched off only when the fade is done. Doing it earlier
        // would cut off the movement, which takes just as long.
        FadeTo(*subMenu, 0, SlideSeconds, {.onDone = [this] {
            subMenuLineView1.SetActive(false);
            subMenuLineView2.SetActive(false);
            subMenu.SetActive(false);
        }});
    }

    // Exactly one of the two buttons is active after this, so the menu offers either opening or
    // closing.
    void ShowButtons(bool isOpen)
    {
        menuBtn.SetActive(!isOpen);
        menuEndBtn.SetActive(isOpen);
    }

    // Keeps the line's own x: one at (40, 541) opens to (40, 120) and closes back to (40, 541).
    static void SlideLine(Rect& line, float y) { SlideTo(line, {line.Placed().at.x, y}, SlideSeconds); }

    void OpenSideView() { SlidePages(PageInSight); }
    void EndSideView() { SlidePages(PageBeside); }

    // Sends all the pages to the same x while each keeps its y. None is switched off, so a closed
    // page is merely out at 1127.
    void SlidePages(float x)
    {
        for (const View<Rect>& page : sizeView)
            SlideTo(*page, {x, page->Placed().at.y}, SlideSeconds);
    }

    View<Rect> subMenuLineView1, subMenuLineView2;
    View<> subMenu;
    View<Button> menuBtn, menuEndBtn;
    std::vector<View<Rect>> sizeView;
    View<Button> sideBtn, sideEndBtn;
};

/// A button that fades a panel in and out, with views of which one shows at a time.
class FadingMenu : public Component {
public:
    VIEWS(menuBtn, menuEndBtn, subMenu, menuAni, menuView, viewBtn, viewEndBtn)

private:
    static constexpr double OpenSeconds = 1.5;
    static constexpr double CloseSeconds = 1;

    void OnCreated() override
    {
        // Both buttons call the same method, which works out the direction from whether `menuBtn`
        // is active.
        menuBtn->onClick.Listen(*this, [this] { ShowMenu(); });
        menuEndBtn->onClick.Listen(*this, [this] { ShowMenu(); });
        viewEndBtn->onClick.Listen(*this, [this] { EndMenuButton(); });
        // The index is captured by value, so each button keeps its own: button 2 shows
        // `menuView[2]` and hides the rest. The two lists must be in the same order.
        for (size_t view = 0; view < viewBtn.size(); ++view)
            viewBtn[view]->onClick.Listen(*this, [this, view] { MenuButton(view); });
    }

    /// Opens or closes it. While it closes it takes no further press.
    void ShowMenu()
    {
        if (isMenuLock)
            return;
        // `menuBtn` is active only while the menu is closed or closing, so its state doubles as
        // the record of which way to go.
        const bool opens = menuBtn.Owner().IsActiveSelf();
        // Only closing sets the lock. An opening menu can be closed again before its 1.5 seconds
        // are over.
        isMenuLock = !opens;
        ShowSubMenu(opens);
        if (opens) {
            subMenu.SetActive(true);
            FadeTo(*subMenu, 1, OpenSeconds);
        } else {
            // `menuBtn` is back as soon as closing starts, so for one second the lock alone
            // refuses a press. It is lifted here, together with hiding the panel, so that a new
            // opening can't meet the end of the old fade.
            FadeTo(*subMenu, 0, CloseSeconds, {.onDone = [this] {
                isMenuLock = false;
                subMenu.SetActive(false);
            }});
        }
    }

    void ShowSubMenu(bool isShowing) { menuBtn.SetActive(!isShowing); }

    void MenuButton(size_t what)
    {
        // An index beyond `menuView` hides every view, and the clip still plays.
        for (size_t view = 0; view < menuView.size(); ++view)
            menuView[view].SetActive(view == what);
        MenuOnButton();
    }

    void MenuOnButton() { menuAni->Play("in"); }
    // Plays the clip only. The chosen view stays active until another is picked.
    void EndMenuButton() { menuAni->Play("out"); }

    View<Button> menuBtn, menuEndBtn;
    View<> subMenu;
    View<Clips> menuAni;
    std::vector<View<>> menuView;
    std::vector<View<Button>> viewBtn;
    View<Button> viewEndBtn;
    bool isMenuLock = false;
};

} // namespace

COMPONENT(MainMenuUI);
COMPONENT(FadingMenu);

} // namespace game
