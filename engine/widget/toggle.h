#pragma once

#include "engine/widget/button.h"

namespace engine {

class ToggleGroup;

/// Whether a change made by code is reported like one made by the player.
enum class Notify { Listeners, Nobody };

/// A check box, switch or tab. Its children "On" and "Off", if it has them, show in that state only.
class Toggle final : public Button {
public:
    /// In a group, switching one on switches the other off.
    void SetOn(bool on, Notify notify = Notify::Listeners);
    bool IsOn() const { return on; }

    std::string State() const override;

    Event<bool> onChanged;

    std::string onLook; ///< Styles of the theme.
    std::string offLook;
    std::string page; ///< The name of an object near it that shows only while it is on.
    FIELDS(Base<Button>(this), on, onLook, offLook, page)

private:
    friend class ToggleGroup;

    void OnCreated() override;
    void FindPage();
    void Show();
    ToggleGroup* Group() const;

    bool on = false;
    Ref<Object> pageObject;
};

/// Keeps one of the toggles among its object's children on: the first, unless the layout says which.
class ToggleGroup final : public Component, public Inspectable {
public:
    std::vector<Toggle*> Toggles() const;
    /// Counted from 0.
    std::optional<int> Selected() const;
    void Select(int index, Notify notify = Notify::Listeners);

    std::string State() const override;

    /// Once, after both toggles have changed. What its own handlers select is not reported.
    Event<int> onChanged;

private:
    friend class Toggle;

    void OnCreated() override;
    void Choose(Toggle& chosen, Notify notify);

    bool reporting = false;
};

} // namespace engine
