/*
 * Sizes the children of a row, column or grid and hands each its cell. The natural sizes add up
 * wanted sizes, margins, gaps and padding; `Arrange` then splits the real room and calls `PlaceIn`
 * on each member. A row settles its cell widths in the same way for `NaturalHeight` as for
 * `Arrange`, because heights can depend on widths. Rows and columns divide their length with
 * `ShareOut`, while a grid only counts cells. Members are gathered anew on each call.
 */
#include "engine/widget/layout.h"

#include "engine/base/numbers.h"
#include "engine/scene/template.h"

#include <numeric>

namespace engine {
namespace {

float Across(const Insets& insets)
{
    return insets.left + insets.right;
}

float Down(const Insets& insets)
{
    return insets.bottom + insets.top;
}

float Sum(const std::vector<float>& lengths)
{
    return std::reduce(lengths.begin(), lengths.end());
}

float CellWidth(const Rect& member)
{
    return member.WantedWidth() + Across(member.Placed().margin);
}

// The margin comes off before the member is asked for its width. Side margins of 30 and 30 in a
// cell of 50 leave 0, not -10.
float CellHeight(const Rect& member, float cellWidth)
{
    const Insets& margin = member.Placed().margin;
    return member.WantedHeight(member.WidthIn(std::max(cellWidth - Across(margin), 0.0f))) + Down(margin);
}

/// Those without a length of their own get equal shares of what the others leave.
std::vector<float> ShareOut(const std::vector<std::optional<float>>& wanted, float room)
{
    for (const std::optional<float>& length : wanted)
        room -= length.value_or(0);
    const auto sharers = std::ranges::count_if(wanted, [](const auto& length) { return !length; });
    std::vector<float> lengths;
    // Only a missing length divides by `sharers`, which is then at least 1. In a room of 200, {50,
    // none, none} becomes {50, 75, 75}; in a room of 40 the shares are 0 and the 50 stays, so the
    // sum can exceed the room.
    for (const std::optional<float>& length : wanted)
        lengths.push_back(length ? *length : std::max(room, 0.0f) / sharers);
    return lengths;
}

} // namespace

COMPONENT(Row);
COMPONENT(Column);
COMPONENT(Grid);

void Layout::OnCreated()
{
    Widget::OnCreated();
    Area().Invalidate();
}

// The area is invalidated here, not when the caller writes, so later writes through a kept
// reference would go unannounced.
Layout::Settings& Layout::Change()
{
    Area().Invalidate();
    return settings;
}

std::vector<Rect*> Layout::Members() const
{
    std::vector<Rect*> members;
    for (const auto& child : Owner().Children())
        if (Rect* rect = child->Get<Rect>(); rect && TakesPlace(*rect))
            members.push_back(rect);
    return members;
}

std::vector<float> Row::CellWidths(std::span<Rect* const> members, float room) const
{
    room -= Gaps(members.size());
    const auto followsContent = [&](const Rect* member) {
        return member->Placed().FitsWidth() || (!member->Placed().width && Area().Placed().FitsWidth());
    };

    std::vector<std::optional<float>> wanted;
    float yielding = 0;
    for (const Rect* member : members) {
        const bool shares = !member->Placed().width && !followsContent(member);
        wanted.push_back(shares ? std::nullopt : std::optional(CellWidth(*member)));
        yielding += followsContent(member) ? *wanted.back() : 0;
    }

    std::vector<float> widths = ShareOut(wanted, room);
    // Members that follow their content shrink by one common factor. With a fixed cell of 100 and
    // yielding ones of 150 and 100 in a room of 300, the excess is 50 of 250, so they become 120
    // and 80. They stop at 0, even if the row still overflows.
    const float excess = Sum(widths) - room;
    for (size_t i = 0; excess > 0 && yielding > 0 && i < members.size(); ++i)
        if (followsContent(members[i]))
            widths[i] *= std::max(1 - excess / yielding, 0.0f);
    return widths;
}

float Row::NaturalWidth() const
{
    const std::vector<Rect*> members = Members();
    float width = Across(settings.padding) + Gaps(members.size());
    for (const Rect* member : members)
        width += CellWidth(*member);
    return width;
}

float Row::NaturalHeight(float width) const
{
    const std::vector<Rect*> members = Members();
    const std::vector<float> widths = CellWidths(members, width - Across(settings.padding));
    float tallest = 0;
    for (size_t i = 0; i < members.size(); ++i)
        tallest = std::max(tallest, CellHeight(*members[i], widths[i]));
    return tallest + Down(settings.padding);
}

void Row::Arrange() const
{
    const Box room = Room();
    const std::vector<Rect*> members = Members();
    const std::vector<float> widths = CellWidths(members, room.Size().x);
    float left = Anchored({Sum(widths) + Gaps(members.size()), 0}, settings.align, room).min.x;
    for (size_t i = 0; i < members.size(); ++i) {
        members[i]->PlaceIn({{left, room.min.y}, {left + widths[i], room.max.y}});
        left += widths[i] + settings.spacing;
    }
}

float Column::NaturalWidth() const
{
    float widest = 0;
    for (const Rect* member : Members())
        widest = std::max(widest, CellWidth(*member));
    return widest + Across(settings.padding);
}

float Column::NaturalHeight(float width) const
{
    const std::vector<Rect*> members = Members();
    float height = Down(settings.padding) + Gaps(members.size());
    for (const Rect* member : members)
        height += CellHeight(*member, width - Across(settings.padding));
    return height;
}

void Column::Arrange() const
{
    const Box room = Room();
    const std::vector<Rect*> members = Members();
    std::vector<std::optional<float>> wanted;
    for (const Rect* member : members) {
        const bool shares = !member->Placed().height && !member->Placed().FitsHeight() && !Area().Placed().FitsHeight();
        wanted.push_back(shares ? std::nullopt : std::optional(CellHeight(*member, room.Size().x)));
    }

    const std::vector<float> heights = ShareOut(wanted, room.Size().y - Gaps(members.size()));
    // y grows upwards, so cells go down from the upper edge: from a top of 300, a height of 50 and
    // a spacing of 10 put the next top at 240.
    float top = Anchored({0, Sum(heights) + Gaps(members.size())}, settings.align, room).max.y;
    for (size_t i = 0; i < members.size(); ++i) {
        members[i]->PlaceIn({{room.min.x, top - heights[i]}, {room.max.x, top}});
        top -= heights[i] + settings.spacing;
    }
}

size_t Grid::ColumnsIn(float room) const
{
    // Each cell but the last brings a gap, so the room gets one spacing more: (320 + 10) / (100 +
    // 10) gives 3. The least is 1, as the callers divide by it.
    return std::max(columns.value_or(Saturate<int>((room + settings.spacing) / (cell.x + settings.spacing))), 1);
}

Vec2 Grid::BlockSize(size_t count, size_t perLine) const
{
    // Seven members by 3 take 3 lines, the last one not full. Two members by 3 make a block only
    // two cells wide.
    const size_t used = std::min(count, perLine);
    const size_t lines = (count + perLine - 1) / perLine;
    return {used * cell.x + Gaps(used), lines * cell.y + Gaps(lines)};
}

float Grid::NaturalWidth() const
{
    return BlockSize(Members().size(), ColumnsIn(INFINITY)).x + Across(settings.padding);
}

float Grid::NaturalHeight(float width) const
{
    return BlockSize(Members().size(), ColumnsIn(width - Across(settings.padding))).y + Down(settings.padding);
}

void Grid::Arrange() const
{
    const std::vector<Rect*> members = Members();
    const size_t perLine = ColumnsIn(Room().Size().x);
    const Box block = Anchored(BlockSize(members.size(), perLine), settings.align, Room());
    for (size_t i = 0; i < members.size(); ++i) {
        // This is the lower left corner. With cells of 100, a spacing of 10 and 3 per line, member
        // 4 lies 110 from the left and 210 below the top.
        const Vec2 corner{block.min.x + (i % perLine) * (cell.x + settings.spacing),
                          block.max.y - (i / perLine) * (cell.y + settings.spacing) - cell.y};
        members[i]->PlaceIn({corner, corner + cell});
    }
}

} // namespace engine
