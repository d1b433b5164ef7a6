/*
 * Tells what can be seen, what state it is in and where a press reaches it. AllVisible brings the
 * layout up to date and walks the canvases from the bottom up; path search, tree, text search and
 * the list of reachable widgets all start from its result. Whether something can be pressed is
 * found by trying points of its seen part against the hit test of Pointers. SeenPart measures the
 * layout as it stands, so its callers here lay out first.
 */
#include "engine/widget/inspect.h"

#include "engine/app/world.h"
#include "engine/draw/screen.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "engine/widget/label.h"
#include "engine/widget/pointers.h"

#include <fmt/ranges.h>

#include <charconv>

namespace engine {
namespace {

/// Where in a box a press is tried, as shares of its size.
constexpr std::array TriedShares{0.5f, 0.25f, 0.75f, 0.03f, 0.97f};

using Objects = std::vector<Object*>;

template <class... Args>
[[noreturn]] void Fail(fmt::format_string<Args...> format, Args&&... args)
{
    throw InspectError(fmt::format(format, std::forward<Args>(args)...));
}

// An inactive or faded object hides all below it. One that is merely out of sight does not, as its
// children may lie outside its rectangle.
void CollectVisible(Object& object, Objects& visible)
{
    if (!object.IsActive() || DrawnOpacity(object) <= 0)
        return;
    if (SeenPart(object))
        visible.push_back(&object);
    // An active canvas is left to AllVisible, which starts a walk at each canvas of its list.
    for (const auto& child : object.Children())
        if (const Canvas* canvas = child->Get<Canvas>(); !canvas || !canvas->IsActive())
            CollectVisible(*child, visible);
}

/// One step of a path: "Row" or "Row[3]".
struct PathStep {
    // The name is a view into the path, which must outlive the step.
    explicit PathStep(std::string_view text) : name(text.substr(0, text.find('[')))
    {
        if (name.size() == text.size())
            return;
        // The number stays 0 if nothing can be read or it overflows, so "Row[]", "Row[x]" and
        // "Row[0]" all fail. The rest must be exactly "]", which rules out "Row[3" and "Row[3]x".
        const char* end = std::from_chars(text.begin() + name.size() + 1, text.end(), number).ptr;
        if (number == 0 || std::string_view(end, text.end()) != "]")
            Fail("\"{}\": the brackets take a number from 1 up", text);
    }

    std::string_view name;
    size_t number = 0;
};

/// A step may also name something above a canvas, as the window that holds it.
Objects Matches(const PathStep& step, const Objects& scopes, const Objects& visible)
{
    Objects matches;
    // No scopes means the whole scene, as at the first step of a path. A scope does not lie below
    // itself.
    const auto isInScope = [&](const Object& object) {
        return scopes.empty() || std::ranges::any_of(scopes, [&](const Object* scope) {
                   return &object != scope && object.IsWithin(*scope);
               });
    };
    // Climbs from each visible object to the root. Visible objects share parents, hence the check
    // for duplicates. Matches stand in the order of their first visible part, which is what "[3]"
    // counts by.
    for (Object* shown : visible)
        for (Object* object = shown; object; object = object->Parent())
            if (object->name == step.name && isInScope(*object) && std::ranges::count(matches, object) == 0)
                matches.push_back(object);
    return matches;
}

// A label on a button counts as reached when the button is hit. A Blocker counts only if it lies
// within the object.
bool Reaches(const Pressable& hit, const Object& object)
{
    if (hit.Owner().IsWithin(object))
        return true;
    return object.FindAbove<Pressable>() == &hit && !dynamic_cast<const Blocker*>(&hit);
}

/// A point at which its own widget is hit is better than one on a widget inside it.
std::optional<Vec2> FindPressPoint(const Object& object)
{
    const std::optional<Box> seen = SeenPart(object);
    if (!seen)
        return std::nullopt;
    std::optional<Vec2> nextBest;
    // Tries up to 25 points, the middle first: in a box of 100 by 40 at the origin, (50, 20) and
    // then (25, 20). The outer shares find widgets of which only a rim is free.
    for (const float y : TriedShares) {
        for (const float x : TriedShares) {
            const Vec2 point = seen->min + seen->Size() * Vec2{x, y};
            const Pressable* hit = Service<Pointers>().HitTest(point);
            if (hit && &hit->Owner() == &object)
                return point;
            if (hit && !nextBest && Reaches(*hit, object))
                nextBest = point;
        }
    }
    return nextBest;
}

std::string OwnState(const Object& object)
{
    std::vector<std::string> states;
    for (const auto& component : object.Components())
        if (const auto* widget = dynamic_cast<const Inspectable*>(component.get()); widget && component->IsEnabled())
            states.push_back(widget->State());
    // Leaves no stray separators: "Buy", "" and "disabled" give "Buy | disabled".
    std::erase(states, "");
    return fmt::to_string(fmt::join(states, " | "));
}

std::string PathsOf(const Objects& objects)
{
    std::vector<std::string> paths;
    for (const Object* object : objects)
        paths.push_back(object->Path());
    return fmt::to_string(fmt::join(paths, ", "));
}

/// For a hint, in which it does not matter if there are several.
const Object* AnyNamed(const Object& scope, std::string_view name)
{
    for (const auto& child : scope.Children())
        if (const Object* found = child->name == name ? child.get() : AnyNamed(*child, name))
            return found;
    return nullptr;
}

} // namespace

std::optional<Box> SeenPart(const Object& object)
{
    const Rect* rect = object.Get<Rect>();
    // Without a rectangle, an object counts as a point.
    Box seen = rect ? rect->OnScreen() : Box::Around(object.WorldPosition(), {});
    std::vector<Box> clips{Service<Screen>().Area()};
    // Gathers the clips of the parents up to the nearest canvas. An object that has a canvas
    // itself is cut by the screen alone.
    for (const Object* inner = &object; inner->Parent() && !inner->Get<Canvas>(); inner = inner->Parent())
        if (const std::optional<Box> clip = ChildClipOf(*inner->Parent()))
            clips.push_back(inner->Parent()->WorldTransform() * *clip);
    for (const Box& clip : clips) {
        // Boxes that only touch do not overlap. Otherwise the corners are pulled into the clip: 0
        // to 100 under a clip from 60 to 200 leaves 60 to 100.
        if (seen.max.x <= clip.min.x || seen.min.x >= clip.max.x || seen.max.y <= clip.min.y ||
            seen.min.y >= clip.max.y)
            return std::nullopt;
        seen = {clip.Nearest(seen.min), clip.Nearest(seen.max)};
    }
    return seen;
}

std::vector<Object*> AllVisible()
{
    LayOutChanges();
    Objects visible;
    // Walked backwards, so that what is drawn last comes last.
    const std::vector<Canvas*> canvases = Canvas::TopFirst();
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas)
        CollectVisible((*canvas)->Owner(), visible);
    return visible;
}

Object& FindOnScreen(std::string_view path)
{
    const Objects visible = AllVisible();
    Objects found;
    // "Shop/Buy" gives the ranges 0 to 4 and 5 to 8. As `start` may equal the size, a slash at the
    // end makes an empty step and is not ignored.
    for (size_t start = 0; start <= path.size();) {
        const size_t end = std::min(path.find('/', start), path.size());
        const PathStep step(path.substr(start, end - start));
        // Only for the hint below, and taken before `found` is replaced.
        const Object& scope = found.size() == 1 ? *found.front() : Service<Scene>().Root();
        found = Matches(step, found, visible);
        if (found.empty()) {
            const Object* hidden = AnyNamed(scope, step.name);
            Fail("\"{}\" is not on the screen{}", path.substr(0, end),
                 hidden ? " (there is " + hidden->Path() + ")" : "");
        }
        if (step.number > found.size())
            Fail("\"{}\" is not on the screen: only {} of that name can be seen", path.substr(0, end), found.size());
        if (step.number > 0)
            found = {found[step.number - 1]};
        start = end + 1;
    }

    if (found.size() == 1)
        return *found.front();
    // A copy, so that the message can still list all the candidates.
    Objects pressable = found;
    std::erase_if(pressable, [](const Object* object) { return !FindPressPoint(*object); });
    if (pressable.size() != 1)
        Fail("\"{}\" could be any of {}", path, PathsOf(found));
    return *pressable.front();
}

Vec2 PressPoint(Object& object)
{
    LayOutChanges();
    const std::optional<Box> seen = SeenPart(object);
    if (!seen || !object.IsActive())
        Fail("{} is out of sight", object.Path());
    if (const std::optional<Vec2> point = FindPressPoint(object))
        return *point;
    // A widget that holds the object is no cover; in that case the last message applies.
    const Pressable* cover = Service<Pointers>().HitTest(seen->Center());
    if (cover && !object.IsWithin(cover->Owner()))
        Fail("{} is covered by {}", object.Path(), cover->Owner().Path());
    Fail("{} takes no presses", object.Path());
}

std::string StateOf(const Object& object)
{
    if (std::string own = OwnState(object); !own.empty())
        return own;
    std::vector<std::string> texts;
    for (const Label* label : object.FindAll<Label>(Search::ActiveOnly))
        texts.push_back(label->State());
    std::erase(texts, "");
    return fmt::to_string(fmt::join(texts, " | "));
}

std::string VisibleTree(const Object* root)
{
    std::string tree;
    // The printed objects that enclose the current one; their number sets the indent. After Shop,
    // Row and Buy, a second Row pops Buy and the first Row and is indented by 2. This needs
    // parents to come before their children, as CollectVisible lists them. An object that is
    // skipped adds no indent.
    std::vector<const Object*> open;
    for (const Object* object : AllVisible()) {
        const std::string state = OwnState(*object);
        if ((root && !object->IsWithin(*root)) || (object->name.empty() && state.empty()))
            continue;
        while (!open.empty() && !object->IsWithin(*open.back()))
            open.pop_back();
        tree += fmt::format("{:{}}{}{}{}\n", "", 2 * open.size(), object->name, state.empty() ? "" : ": ", state);
        open.push_back(object);
    }
    return tree;
}

bool IsTextShown(std::string_view text)
{
    // Compares with the whole text of the label, even if its drawing is cut off.
    return std::ranges::any_of(AllVisible(), [&](const Object* object) {
        const Label* label = object->Get<Label>();
        return label && label->IsActive() && label->State().find(text) != std::string::npos;
    });
}

std::vector<Reachable> AllReachable()
{
    std::vector<Reachable> reachable;
    for (Object* object : AllVisible())
        if (const Pressable* widget = object->Get<Pressable>(); widget && widget->IsActive())
            if (const std::optional<Vec2> point = FindPressPoint(*object))
                reachable.push_back({*object, *point});
    // The entries refer to the objects themselves and must not outlive them.
    return reachable;
}

} // namespace engine
