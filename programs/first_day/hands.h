#pragma once

#include "driver/driver.h"

namespace first_day {

using namespace engine;

inline bool Has(std::string_view text, std::string_view part)
{
    return text.find(part) != text.npos;
}

/// The eyes and the finger of a player, who knows nothing but the screen and takes his time over every tap.
/// What cannot be done throws a `std::runtime_error`. Paths are the driver's.
class Hands {
public:
    using Test = std::function<bool(const Object&)>;

    explicit Hands(driver::Driver& driver) : driver(driver) {}

    Object* Find(std::string_view path) const;
    bool CanTap(std::string_view path) const;
    std::string Read(std::string_view path) const { return StateOf(FindOnScreen(path)); }
    double Amount(std::string_view path) const { return AmountIn(Read(path)); }
    bool IsLit(std::string_view dot) const { return Find(std::string(dot) + "/IconObj"); }
    /// Whether the button that says so shows this dot, or one that sums it up: "RedDot_Menu" for "RedDot_Menu_Post".
    bool ShowsDot(std::string_view caption, std::string_view dot) const;
    /// Those whose name begins so, that a finger reaches and that pass the test, from the top left on.
    std::vector<Object*> All(std::string_view name, const Test& test = {}) const;

    /// Waits a moment for what is still on its way, as do all taps.
    void Tap(std::string_view path, double heldSeconds = 0);
    void Tap(Object& object, double heldSeconds = 0);
    bool TapIfThere(std::string_view path);
    /// Taps the button that says so.
    void TapCaption(std::string_view caption);
    /// Shows a list from its top, a window at a time, until its end or until `look` gives false.
    void Browse(std::string_view list, const std::function<bool()>& look);

    /// Wakes the screen or closes all that is open, and takes the way: captions, as a mission names them.
    void Go(const std::vector<std::string>& way);
    void GoHome();
    bool IsHome() const;

    void Wait(double seconds);
    void WaitFor(std::string_view what, double mostSeconds, const std::function<bool()>& holds);

    /// What a part of a row says; nothing if that part is hidden.
    static std::optional<std::string> Part(const Object& row, std::string_view name);
    /// The first amount in a text, in full or with units: "1,500" and "3a150".
    static double AmountIn(std::string_view text);

    driver::Driver& driver;
    /// About once a second.
    std::function<void()> onGlance;
    std::function<void(const Object&)> onTap;

private:
    Object* FindCaption(std::string_view caption) const;
    bool Scroll(std::string_view list, float direction);
};

} // namespace first_day
