#pragma once

#include "game/ui/ui_base.h"

namespace engine {
class Canvas;
}

namespace game {

enum class UIType;

struct OpenOptions {
    bool isStack = false;   ///< The back key closes it.
    bool isSorting = false; ///< It is drawn over the popups that are stacked.
};

constexpr OpenOptions Stacked{.isStack = true, .isSorting = true};
constexpr OpenOptions OnTop{.isSorting = true};

/// Something outside the popup stack that the back key or a popup closes; whoever shows it fills this in.
struct Dismissible {
    Ref<Object> root;
    std::function<void(bool atOnce)> close;

    /// False if it was not open.
    bool CloseIfOpen(bool atOnce = false) const;
};

/// The half of the window manager that keeps one window of each kind, made once, and the stack of open popups.
/// Opening a kind that is not loaded gives none, and is an error if it has a layout.
class WindowStack {
public:
    /// Makes the window, hidden, unless it is there. If its layout is missing, that is logged and it stays away.
    void LoadUI(UIType type, bool dontRemove);
    bool IsLoaded(UIType type) const { return WindowOf(type) != nullptr; }
    bool IsOpenUI(UIType type) const { return IsLoaded(type) && WindowOf(type)->IsActiveSelf(); }

    /// None if the window is not loaded. It is an error if the window is of another class.
    template <class T = UIBase>
    T* FindComponent(UIType type) const
    {
        T* const found = IsLoaded(type) ? WindowOf(type)->template Get<T>() : nullptr;
        if (!found && IsLoaded(type))
            ReportWrongClass(type, typeid(T));
        return found;
    }

    void Show(UIType type);

    /// Opens a popup. It closes the chat panel, and stacks a window only once.
    template <class T = UIBase>
    T* OpenPopup(UIType type, OpenOptions options)
    {
        ShowPopup(type, options);
        return FindComponent<T>(type);
    }

    /// Opens a canvas, which leaves the chat panel and the sorting alone. A stacked one hides the popup that was on
    /// top, and is stacked anew each time.
    template <class T = UIBase>
    T* OpenUI(UIType type, bool isStack = false)
    {
        ShowCanvas(type, isStack, true);
        return FindComponent<T>(type);
    }

    /// The same, but the popup that was on top stays in sight.
    template <class T = UIBase>
    T* LoadPopup(UIType type, bool isStack)
    {
        ShowCanvas(type, isStack, false);
        return FindComponent<T>(type);
    }

    /// Without a click. It leaves the stack too, so that no back key is spent on it.
    void CloseUI(UIType type);

    void RegisterStackUI(Object& window) { stack.push_back(window); }
    bool IsStacked(UIType type) const { return IsLoaded(type) && std::ranges::count(stack, Ref(*WindowOf(type))) > 0; }
    int StackUICount() const { return static_cast<int>(stack.size()); }
    std::string GetStackUIName() const { return !stack.empty() && stack.back() ? stack.back()->name : ""; }
    /// What the player is at: the top popup, or else the side page, which may be shut.
    Ref<Object> TopWindow() const { return stack.empty() ? sideMenu.root : stack.back(); }
    /// Closes the top popup, with a click.
    void CloseStackUI();
    /// Closes this one and no other, with a click, wherever it lies on the stack and also if it is not stacked.
    void CloseStackUI(Object& popup);
    /// Closes the top popup, in silence, and brings back the one that it has hidden.
    void CloseStackSystemPopup();
    void CloseAllStack();

    /// Destroys the hidden windows that were not loaded to stay.
    void DeleteUnusedUI();

    Dismissible mainMenu;
    Dismissible sideMenu;
    Dismissible chatPanel;
    Dismissible goodsBar;

protected:
    Ref<Object> windowsRoot;

private:
    struct UIData {
        Ref<Object> window;
        std::vector<std::pair<Ref<Canvas>, int>> designedOrders;
        bool dontRemove = false;
    };

    static void ReportWrongClass(UIType type, const std::type_info& wanted);

    Object* WindowOf(UIType type) const;
    void ShowPopup(UIType type, OpenOptions options);
    void ShowCanvas(UIType type, bool isStack, bool hidesTop);
    Ref<Object> Pop();

    std::map<UIType, UIData> uiData;
    std::vector<Ref<Object>> stack;
};

} // namespace game
