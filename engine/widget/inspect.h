#pragma once

#include "engine/scene/object.h"

/// What is on the screen, as the headless driver and tests see it. An object is visible when it is active on a canvas
/// that is shown, not faded out, and not wholly scrolled out of sight.
namespace engine {

/// Says why something cannot be found or pressed.
struct InspectError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// In the order in which they are drawn.
std::vector<Object*> AllVisible();

/// The part of its rectangle that the screen and the masks above it leave; none if it is out of sight.
std::optional<Box> SeenPart(const Object& object);

/// The one visible object that the path names. Each step lies somewhere below the one before: "Shop/Row[3]/Buy", or
/// just "Buy" where that is clear. "Row[3]" is the third visible "Row". Of several, one that alone can be pressed
/// is meant. Throws an `InspectError` if there is none, or more than one.
Object& FindOnScreen(std::string_view path);

/// A point of the screen at which a press reaches the object: its own widget, one inside it, or the button it lies on.
/// Throws an `InspectError` that names what covers it.
Vec2 PressPoint(Object& object);

/// The states of its widgets, parted by " | ": "강화하기 | disabled". Without any, the texts of the labels inside it.
std::string StateOf(const Object& object);

/// One indented line an object, with its state: from `root`, or else all canvases from the bottom up.
std::string VisibleTree(const Object* root = nullptr);

/// Whether the text, without tags, is part of what a visible label says.
bool IsTextShown(std::string_view text);

struct Reachable {
    Object& object;
    Vec2 point;
};

/// Every widget that a finger can reach, and where.
std::vector<Reachable> AllReachable();

} // namespace engine
