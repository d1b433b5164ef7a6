#pragma once

#include "engine/scene/view.h"
#include "engine/widget/button.h"
#include "game/game.h"

/// Local stand-ins for what a phone and the publisher's libraries bring along, so that a desktop can act as a phone.
namespace game {

/// A window that is not the game's own. It lies over everything for as long as it lives, and keeps the back key.
class PlatformPage : public Mortal {
public:
    explicit PlatformPage(std::string_view layout);
    ~PlatformPage();

    /// For whoever hears the back key before these pages do.
    static bool IsAnyOpen();

    template <class T>
    View<T> Part(std::string_view name) const
    {
        View<T> view;
        ViewBinder(*root).Bind(name, view);
        return view;
    }

    void OnClick(std::string_view button, std::function<void()> handler);
    /// For the button "Close" and the back key.
    void OnClose(std::function<void()> handler);

private:
    struct OpenPages;

    Ref<Object> root;
    std::function<void()> onBack = [] {};
};

} // namespace game
