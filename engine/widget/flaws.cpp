#include "engine/widget/flaws.h"

#include "engine/app/world.h"
#include "engine/draw/camera.h"
#include "engine/scene/template.h"
#include "engine/widget/inspect.h"
#include "engine/widget/layout.h"
#include "engine/widget/letters_box.h"
#include "engine/widget/pointers.h"
#include "engine/widget/scroll_view.h"

namespace engine {
namespace {

constexpr float LeastLegibleSize = 20;
/// Widgets that share no more than this, in canvas units, only touch.
constexpr float Touch = 4;
constexpr float MiddleShare = 0.7f;

/// Marks the labels at and below its object as showing words that are not the game's own, such as a player's name.
/// They may be in any script. Names are short enough to be read whole; a line or a list of them may be cut off.
struct Quotation : Component {
    bool mayBeCutOff = false;
    FIELDS(mayBeCutOff)
};
COMPONENT(Quotation);

/// Such as "{0}": what belongs there was never said.
bool HasPlaceholder(std::string_view text)
{
    const auto begins = [](char one, char next) { return one == '{' && next >= '0' && next <= '9'; };
    return std::ranges::adjacent_find(text, begins) != text.end();
}

std::string ComplaintAbout(const Label& label, IsForeign isForeign)
{
    const TextBlock& block = label.Block();
    const float drawnSize = label.style.size * block.Size().y / (block.LineCount() * LineHeight(label.style));
    if (std::round(drawnSize) < LeastLegibleSize)
        return fmt::format("{} at size {:.0f}", block.WasCutOff() ? "cut off" : "too small", drawnSize);
    const Quotation* quotation = label.Owner().FindAbove<Quotation>();
    if (block.WasCutOff() && !(quotation && quotation->mayBeCutOff))
        return "cut off";
    if (!quotation && HasPlaceholder(label.State()))
        return "unfilled";
    return !quotation && isForeign(label.State()) ? "untranslated" : "";
}

void NoteLabel(const Label& label, IsForeign isForeign, std::vector<Flaw>& flaws)
{
    if (const std::string complaint = ComplaintAbout(label, isForeign); !complaint.empty())
        flaws.push_back({label.Owner().Path(), fmt::format("{}: {}", complaint, label.State())});
}

/// Name boards, and names and lines over heads. They may cover each other, as those who bear them walk about.
void NoteLabelsInWorld(IsForeign isForeign, std::vector<Flaw>& flaws)
{
    const Camera* camera = Camera::Main();
    if (!camera)
        return;
    for (const Drawable* canvas : DrawablesInWorld())
        if (Includes(camera->layers, canvas->Owner().layer) && camera->View().Contains(canvas->Owner().WorldPosition()))
            for (const Label* label : canvas->Owner().FindAll<Label>(Search::ActiveOnly))
                if (!label->State().empty() && DrawnOpacity(label->Owner()) > 0)
                    NoteLabel(*label, isForeign, flaws);
}

/// What a widget covers of the screen.
struct Piece {
    const Object* object;
    Box area;
};

std::optional<Box> Shared(const Box& one, const Box& other)
{
    const Box shared{{std::max(one.min.x, other.min.x), std::max(one.min.y, other.min.y)},
                     {std::min(one.max.x, other.max.x), std::min(one.max.y, other.max.y)}};
    return shared.min.x < shared.max.x && shared.min.y < shared.max.y ? std::optional(shared) : std::nullopt;
}

/// With air at both ends, as a text that touches the next is hard to read.
Box Widened(const Box& letters, float air)
{
    return {letters.min - Vec2{air, 0}, letters.max + Vec2{air, 0}};
}

bool Overlap(const Piece& one, const Piece& other)
{
    const std::optional<Box> shared = Shared(one.area, other.area);
    return shared && shared->Size().x > Touch && shared->Size().y > Touch;
}

bool Hides(const Object& surface, const Box& area)
{
    const Panel* panel = surface.Get<Panel>();
    return panel && panel->IsActive() && panel->style.color.a == 255 && Shared(panel->Area().OnScreen(), area) == area;
}

/// Whether the upper piece lies on a surface that may cover the lower one: a window's, or a panel that hides all of it.
bool IsOnSurfaceAbove(const Piece& upper, const Piece& lower)
{
    for (const Object* above = upper.object; above && !lower.object->IsWithin(*above); above = above->Parent())
        if (above->Get<Blocker>() || above->Get<Canvas>() || Hides(*above, lower.area))
            return true;
    return false;
}

/// The part of a button that fingers aim at. The corners of round ones may meet.
Box Middle(const Box& button)
{
    return Box::Around(button.Center(), button.Size() * MiddleShare);
}

/// A button may lie on a larger one, or close a window from all around it.
bool AreButtonsApart(const Piece& one, const Piece& other)
{
    const std::optional<Box> shared = Shared(one.area, other.area);
    return shared == one.area || shared == other.area ||
           !Overlap({one.object, Middle(one.area)}, {other.object, Middle(other.area)});
}

/// The pieces come in the order in which they are drawn.
void NoteOverlaps(const std::vector<Piece>& pieces, const std::function<bool(const Piece&, const Piece&)>& areApart,
                  std::vector<Flaw>& flaws)
{
    for (auto upper = pieces.begin(); upper != pieces.end(); ++upper)
        for (auto lower = pieces.begin(); lower != upper; ++lower)
            if (!areApart(*upper, *lower) && !IsOnSurfaceAbove(*upper, *lower))
                flaws.push_back({lower->object->Path(), "covered by " + upper->object->Path()});
}

/// A blocker that the player cannot see, but that takes the presses which are meant for the button.
const Object* UnseenCover(const Piece& button)
{
    const Pressable* hit = Service<Pointers>().HitTest(button.area.Center());
    return hit && hit->Owner().Get<Blocker>() && !hit->Owner().Get<Drawable>() ? &hit->Owner() : nullptr;
}

bool IsButton(const Object& object)
{
    const Pressable* widget = object.Get<Pressable>();
    return widget && widget->IsActive() && !object.Get<Blocker>() && !object.Get<ScrollView>();
}

bool Holds(const Box& panel, const Box& area)
{
    return area.min.x > panel.min.x - Touch && area.min.y > panel.min.y - Touch && area.max.x < panel.max.x + Touch &&
           area.max.y < panel.max.y + Touch;
}

/// Such as a badge on the panel's edge, or a purse above it. What a row, column or grid pushes out never is.
bool IsMeantToLeave(const Box& panel, const Object& object)
{
    const Rect* rect = object.Get<Rect>();
    return rect && (rect->Placed().loose || (!object.Parent()->Get<Layout>() && !Shared(panel, rect->OnScreen())));
}

/// Notes what is read or pressed below `object` and leaves the panel, also what has left the screen with it.
void NoteOutside(const Piece& panel, const Object& object, std::vector<Flaw>& flaws)
{
    if (ChildClipOf(object))
        return;
    for (const auto& child : object.Children()) {
        if (!child->IsActive() || child->Get<Canvas>() || DrawnOpacity(*child) <= 0 ||
            IsMeantToLeave(panel.area, *child))
            continue;
        const Label* label = child->Get<Label>();
        const bool isRead = label && label->IsActive() && !label->State().empty();
        // `Holds` forgives a touch, which leaves as much air between a text and the panel's sides.
        if ((isRead && !Holds(panel.area, Widened(child->WorldTransform() * LettersBox(*label), 2 * Touch))) ||
            (IsButton(*child) && !Holds(panel.area, child->Get<Rect>()->OnScreen())))
            flaws.push_back({child->Path(), "outside " + panel.object->Path()});
        else
            NoteOutside(panel, *child, flaws);
    }
}

} // namespace

std::vector<Flaw> FindFlaws(IsForeign isForeign)
{
    std::vector<Flaw> flaws;
    std::vector<Piece> texts;
    std::vector<Piece> buttons;
    for (const Object* object : AllVisible()) {
        const Box seen = *SeenPart(*object);
        if (const Label* label = object->Get<Label>(); label && label->IsActive() && !label->State().empty()) {
            NoteLabel(*label, isForeign, flaws);
            const std::optional<Box> letters = Shared(seen, object->WorldTransform() * LettersBox(*label));
            if (letters)
                texts.push_back({object, Widened(*letters, Touch)});
        }
        if (IsButton(*object))
            buttons.push_back({object, seen});
        if (const Panel* panel = object->Get<Panel>(); panel && panel->IsActive() && panel->style.color.a > 0)
            NoteOutside({object, panel->Area().OnScreen()}, *object, flaws);
    }
    NoteOverlaps(texts, std::not_fn(Overlap), flaws);
    NoteOverlaps(buttons, AreButtonsApart, flaws);
    for (const Piece& button : buttons)
        if (const Object* cover = UnseenCover(button))
            flaws.push_back({button.object->Path(), "covered by " + cover->Path()});
    NoteLabelsInWorld(isForeign, flaws);
    return flaws;
}

} // namespace engine
