/*
 * Lets a player see and touch the game through the driver. Looking functions search what is on
 * screen and answer with nothing or false where the driver would throw; acting functions wait for
 * their target, press it and let time pass. Game time spent here runs through one waiting
 * function, which calls the owner's glance after every slice, so the owner can watch progress or
 * break off any action by throwing.
 */
#include "programs/first_day/hands.h"

#include "engine/widget/button.h"
#include "engine/widget/label.h"
#include "engine/widget/scroll_view.h"

namespace first_day {
namespace {

constexpr double SecondsOfATap = 0.5;
constexpr double Patience = 5;
constexpr double SecondsBetweenGlances = 1;
constexpr double SecondsBetweenLooks = 0.25;
constexpr int MostStepsHome = 30;
constexpr float DraggedShareOfAList = 0.6f;
constexpr double AmountOfAUnit = 10'000;

// The caption must match a visible label in full; a part of it is not enough.
bool Says(const Object& button, std::string_view caption)
{
    return std::ranges::any_of(button.FindAll<Label>(Search::ActiveOnly),
                               [&](const Label* label) { return label->State() == caption; });
}

} // namespace

Object* Hands::Find(std::string_view path) const
{
    try {
        return &FindOnScreen(path);
    } catch (const InspectError&) {
        return nullptr;
    }
}

bool Hands::CanTap(std::string_view path) const
{
    try {
        // Called only to see whether it throws: being on screen is not enough, the object must
        // have a point to press.
        PressPoint(FindOnScreen(path));
        return true;
    } catch (const InspectError&) {
        return false;
    }
}

std::vector<Object*> Hands::All(std::string_view name, const Test& test) const
{
    std::vector<Object*> found;
    for (const Reachable& one : AllReachable())
        if (one.object.name.starts_with(name) && (!test || test(one.object)))
            found.push_back(&one.object);
    // Heights are rounded so that slight differences do not break up a row: places (300, 99.8) and
    // (100, 100.2) both count as height 100, and the one at 100 comes first. Greater heights come
    // first.
    std::ranges::stable_sort(found, {}, [](const Object* object) {
        const Vec2 place = object->WorldPosition();
        return std::pair(-std::round(place.y), place.x);
    });
    return found;
}

bool Hands::ShowsDot(std::string_view caption, std::string_view dot) const
{
    const Object* button = FindCaption(caption);
    // Only direct children count, and only while their IconObj is visible.
    return button && std::ranges::any_of(button->Children(), [&](const auto& badge) {
               return badge->name.starts_with("RedDot") && dot.starts_with(badge->name) && Part(*badge, "IconObj");
           });
}

/// Of several, the last that is drawn: a page's tab, and not the shortcut of the same name.
Object* Hands::FindCaption(std::string_view caption) const
{
    // The menu's button is known by its three bars.
    if (caption == "Menu")
        return Find("MenuBtn");
    // The list is held in the loop's own variable, because the reversed view only refers to it.
    // The result points to an object, not into the list.
    for (const std::vector<Reachable> all = AllReachable(); const Reachable& one : all | std::views::reverse)
        if (one.object.Get<Button>() && Says(one.object, caption))
            return &one.object;
    return nullptr;
}

void Hands::Tap(std::string_view path, double heldSeconds)
{
    // The state is read after CanTap has succeeded, as reading something absent throws.
    WaitFor(path, Patience, [&] { return CanTap(path) && !Read(path).ends_with("busy"); });
    Tap(FindOnScreen(path), heldSeconds);
}

void Hands::Tap(Object& object, double heldSeconds)
{
    if (onTap)
        onTap(object);
    driver.Press(PressPoint(object), heldSeconds);
    Wait(SecondsOfATap);
}

bool Hands::TapIfThere(std::string_view path)
{
    if (!CanTap(path))
        return false;
    Tap(path);
    return true;
}

void Hands::TapCaption(std::string_view caption)
{
    Object* button = nullptr;
    // The assignment is meant: it keeps the button for the tap below and is true once there is
    // one.
    WaitFor(fmt::format("a button that says \"{}\"", caption), Patience, [&] { return button = FindCaption(caption); });
    Tap(*button);
}

/// False at the end of the list.
bool Hands::Scroll(std::string_view list, float direction)
{
    const ScrollView& view = *FindOnScreen(list).Get<ScrollView>();
    // Less than one unit of room counts as the end, so an offset of 499.5 out of 500 does not call
    // for another drag.
    if ((direction > 0 ? view.MostOffset().y - view.Offset().y : view.Offset().y) < 1)
        return false;
    const Box window = view.Owner().Get<Rect>()->OnScreen();
    // Half the way of the finger. A window 500 high gives 150, so the drag covers 300, less than
    // the window, and neighbouring views overlap.
    const Vec2 half{0, direction * window.Size().y * DraggedShareOfAList / 2};
    const Vec2 edge{window.min.x + 2, window.Center().y};
    const float before = view.Offset().y;
    // For direction 1 the finger moves from below the centre to above it, which takes the list
    // towards its end.
    driver.Drag(edge - half, edge + half);
    Wait(SecondsOfATap);
    // Without this check, a list that stays put would keep Browse in its loop for ever.
    if (view.Offset().y == before)
        throw std::runtime_error(fmt::format("{} does not follow the finger", list));
    return true;
}

void Hands::Browse(std::string_view list, const std::function<bool()>& look)
{
    while (Scroll(list, -1)) {
    }
    // Looks before it scrolls, so a list that fits its window is still looked at once.
    while (look() && Scroll(list, 1)) {
    }
}

void Hands::Go(const std::vector<std::string>& way)
{
    GoHome();
    for (const std::string& caption : way)
        TapCaption(caption);
}

bool Hands::IsHome() const
{
    return CanTap("MenuBtn") && !Find("SubMenuBG");
}

void Hands::GoHome()
{
    for (int step = 0; !IsHome(); ++step) {
        if (step == MostStepsHome)
            throw std::runtime_error("the back key does not lead to the HUD");
        // A locked screen is opened by dragging its knob; anything else is closed by the back key,
        // one layer a step.
        driver.Do(Find("LockOnSlider") ? "drag LockOnSlider/Knob 900 0" : "key back");
        Wait(SecondsOfATap);
    }
}

void Hands::Wait(double seconds)
{
    // Cut into slices of at most a second: 2.5 becomes 1, 1 and 0.5, with a glance after each.
    for (; seconds > 0; seconds -= SecondsBetweenGlances) {
        driver.RunSeconds(std::min(seconds, SecondsBetweenGlances));
        // Must be set before the first wait, since calling an empty std::function throws.
        onGlance();
    }
}

void Hands::WaitFor(std::string_view what, double mostSeconds, const std::function<bool()>& holds)
{
    // The condition is checked before any time passes, so one that holds already costs nothing.
    // Only the waits made here count towards the limit, not the time that the condition spends on
    // taps of its own.
    for (double waited = 0; !holds(); waited += SecondsBetweenLooks) {
        if (waited > mostSeconds)
            throw std::runtime_error(fmt::format("{} did not come within {} s", what, mostSeconds));
        Wait(SecondsBetweenLooks);
    }
}

std::optional<std::string> Hands::Part(const Object& row, std::string_view name)
{
    const Object* part = row.FindNamed(name);
    return part && part->IsActive() ? std::optional(StateOf(*part)) : std::nullopt;
}

double Hands::AmountIn(std::string_view text)
{
    double amount = 0, digits = 0;
    // Starts at the first digit, or at the end if there is none, which gives 0.
    for (const char letter : text.substr(std::min(text.find_first_of("0123456789"), text.size()))) {
        if (letter >= '0' && letter <= '9')
            digits = digits * 10 + (letter - '0');
        else if (letter >= 'a' && letter <= 'z')
            amount += std::exchange(digits, 0) * std::pow(AmountOfAUnit, letter - 'a' + 1);
        else if (letter != ',')
            break;
    }
    return amount + digits;
}

} // namespace first_day
