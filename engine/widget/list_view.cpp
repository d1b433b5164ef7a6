/*
 * Shows a long list with copies of row templates for just the items in sight. `Measure` gives each
 * item its start and its line's end, and the sheet its length; `Update` searches these for the
 * range in sight, puts away copies outside it and has `Present` place and fill those inside.
 * Copies put away wait in the `spare` of their kind for another item. `stale` asks for refilling
 * and `renewed` for taking down all copies first; `Update` clears both as it acts on them.
 * `TreeRows` separately translates between rows and foldable branches.
 */
#include "engine/widget/list_view.h"

#include "engine/scene/template.h"

namespace engine {
namespace {

constexpr float FallbackLength = 100;
constexpr int MostRounds = 3;

} // namespace

COMPONENT(ListView);

void ListView::OnCreated()
{
    // A list scrolls one way only, and `horizontal` wins if both are set.
    vertical = vertical && !horizontal;
    ScrollView::OnCreated();
}

void ListView::Begin(size_t count, std::function<void(Object&, int)> newFill)
{
    fill = std::move(newFill);
    renewed = true;
    Measure(count);
    ScrollTo({});
}

void ListView::SetCount(size_t count)
{
    Measure(count);
    Sheet().LayOutNow();
    Update();
}

void ListView::Refresh()
{
    stale = true;
    Update();
}

void ListView::ScrollToItem(int index, float gap)
{
    if (items.empty())
        return;
    // The first item's start is taken off, so item 0 scrolls to 0 and the padding stays visible.
    // With a padding of 20, rows of 50 and a spacing of 10, item 2 starts at 140 and scrolls to
    // 120.
    const float start = items[std::clamp(index, 0, Count() - 1)].start - items.front().start - gap;
    ScrollTo(horizontal ? Vec2{start, 0} : Vec2{0, start});
}

Object* ListView::RowOf(int index) const
{
    const auto found = shown.find(index);
    return found == shown.end() ? nullptr : found->second.object.Get();
}

std::string ListView::State() const
{
    const std::string scrolled = ScrollView::State();
    return fmt::format("{} items{}{}", Count(), scrolled.empty() ? "" : ", ", scrolled);
}

ListView::Item ListView::Describe(int index)
{
    const std::string name = templateOf ? templateOf(index) : row;
    if (name.empty())
        return {.lanes = 1};

    // Items keep pointers to this entry and its name, which stay valid because a map doesn't move
    // its entries when others are added.
    const auto [entry, isNew] = kinds.try_emplace(name);
    Kind& kind = entry->second;
    std::optional<float>& length = horizontal ? kind.placement.width : kind.placement.height;
    if (isNew) {
        // The first copy serves as the measure for its kind and then as its first spare. `length`
        // refers into `kind`, so it sees the placement assigned here.
        Object& sample = Instantiate(name, &Sheet().Owner(), false);
        kind = {sample.GetOrAdd<Rect>().Placed(), {sample}};
        if (!length && !lengthOf)
            LogError("{}: the row \"{}\" has no {}", Owner().Path(), name, horizontal ? "width" : "height");
    }
    return {.kind = &kind,
            .templateName = &entry->first,
            .length = lengthOf ? lengthOf(index) : length.value_or(FallbackLength),
            .lanes = name.ends_with(row) ? std::max(columns, 1) : 1};
}

void ListView::Measure(size_t count)
{
    items.clear();
    float lineStart = horizontal ? padding.left : padding.top;
    float lineEnd = lineStart;
    std::optional<Item> before;
    for (size_t index = 0; index < count; ++index) {
        Item& item = items.emplace_back(Describe(static_cast<int>(index)));
        // An item joins the line while the one before has as many lanes and a lane is free. With
        // two lanes, a spacing of 10 and lengths of 50, 70 and 50, the starts are 0, 0 and 80.
        // Items without a template neither take a lane nor break the line.
        if (item.kind && before && before->lanes == item.lanes && before->lane + 1 < item.lanes)
            item.lane = before->lane + 1;
        else if (item.kind && before)
            lineStart = lineEnd + spacing;
        item.start = lineStart;
        item.lineEnd = lineEnd = std::max(lineEnd, lineStart + item.length);
        if (item.kind)
            before = item;
    }

    Placement& sheet = Sheet().Change();
    (horizontal ? sheet.width : sheet.height) = lineEnd + (horizontal ? padding.right : padding.bottom);
    stale = true;
}

std::pair<int, int> ListView::ItemsInSight() const
{
    const float from = Along(Offset());
    const float to = from + Along(Area().Size());
    // Both searches need sorted values, which is why `Measure` carries the greatest line end on.
    // With line ends of 50, 70 and 130 and starts of 0, 0 and 80, a window from 60 to 100 gives
    // the range from 1 up to, but without, 3.
    const auto first = std::ranges::partition_point(items, [&](const Item& item) { return item.lineEnd <= from; });
    const auto end = std::ranges::partition_point(items, [&](const Item& item) { return item.start < to; });
    return {first - items.begin(), end - items.begin()};
}

void ListView::Update()
{
    // Rows run the game's code, which may change the list; that is taken up when the round is over.
    if (!fill || std::exchange(updating, true))
        return;
    const ScopeGuard done([this] { updating = false; });
    // A further round follows if filling made the rows stale or moved the range. The limit stops
    // rows that change the list each time they are filled.
    for (int round = 0; round < MostRounds && IsAlive(); ++round) {
        if (std::exchange(renewed, false))
            PutAwayAllBut(0, 0);
        const bool refill = std::exchange(stale, false);
        const std::pair<int, int> range = ItemsInSight();
        PutAwayAllBut(range.first, range.second);
        for (int index = range.first; index < std::min(range.second, Count()) && IsAlive(); ++index)
            Present(index, refill);
        if (!stale && range == ItemsInSight())
            return;
    }
}

void ListView::PutAwayAllBut(int first, int end)
{
    for (auto entry = shown.begin(); entry != shown.end();) {
        // Taken by value, as the entry is erased before the copy is deactivated.
        const auto [index, copy] = *entry;
        if (index >= first && index < std::min(end, Count()) && items[index].kind == copy.kind && copy.object) {
            ++entry;
            continue;
        }
        entry = shown.erase(entry);
        if (copy.object) {
            copy.kind->spare.push_back(copy.object);
            copy.object->SetActive(false);
        }
    }
}

void ListView::Present(int index, bool refill)
{
    // A copy, since filling may measure the list anew and clear `items`.
    const Item item = items[index];
    const bool isNew = !shown.contains(index);
    if (!item.kind || !(isNew || refill))
        return;

    if (isNew) {
        std::vector<Ref<Object>>& spare = item.kind->spare;
        std::erase(spare, nullptr);
        if (spare.empty())
            spare.push_back(Instantiate(*item.templateName, &Sheet().Owner(), false));
        const auto next = std::next(shown.emplace(index, Shown{item.kind, spare.back()}).first);
        // The tree keeps the order of the items.
        Object& copy = *spare.back();
        spare.pop_back();
        // Going last first takes the copy out from before its neighbour, whose index is then the
        // right one to move to.
        copy.SetSiblingIndex(SIZE_MAX);
        if (next != shown.end() && next->second.object)
            copy.SetSiblingIndex(next->second.object->SiblingIndex());
    }
    if (Object* object = RowOf(index)) {
        Place(object->GetOrAdd<Rect>(), item);
        object->SetActive(true);
        // Activating the row may have shortened the list. `fill` is copied because the call may
        // replace it by showing something else.
        if (index < Count())
            LogFailureOf([&] { std::function{fill}(*object, index); }, [&] { return "filling " + object->Path(); });
    }
}

void ListView::Place(Rect& rect, const Item& item) const
{
    // Each lane gets an equal share of the content, less its part of the padding and the gaps.
    const float from = static_cast<float>(item.lane) / item.lanes;
    const float to = static_cast<float>(item.lane + 1) / item.lanes;
    const float first = horizontal ? padding.top : padding.left;
    const float last = horizontal ? padding.bottom : padding.right;
    // The margins even out the lanes: in a width of 300 with two lanes, a padding of 10 on each
    // side and a spacing of 10, they span 10 to 145 and 155 to 290, both 135 wide.
    const float before = std::lerp(first, spacing - last, from);
    const float after = std::lerp(spacing - first, last, to);

    Placement& placement = rect.Change();
    if (horizontal) {
        placement.anchor = Anchor::Left;
        placement.width = item.length;
        placement.part = {{0, 1 - to}, {1, 1 - from}};
        placement.margin = {item.start, after, 0, before};
    } else {
        placement.anchor = Anchor::Top;
        placement.height = item.length;
        placement.part = {{from, 0}, {to, 1}};
        placement.margin = {before, 0, after, item.start};
    }
}

int TreeRows::HeaderRow(int branch) const
{
    int row = 0;
    for (const Branch& earlier : branches | std::views::take(std::max(branch, 0)))
        row += 1 + (earlier.expanded ? earlier.children : 0);
    return row;
}

std::optional<TreeRows::Place> TreeRows::At(int row) const
{
    for (int branch = 0; row >= 0 && branch < std::ssize(branches); ++branch) {
        // `row` counts from this branch's header, which is 0. With two expanded children in the
        // first branch, row 2 is its child 1 and row 3 is the header of the next.
        const int children = branches[branch].expanded ? branches[branch].children : 0;
        if (row <= children)
            return Place{branch, row > 0 ? std::optional(row - 1) : std::nullopt};
        row -= 1 + children;
    }
    return std::nullopt;
}

} // namespace engine
