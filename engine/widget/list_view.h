#pragma once

#include "engine/base/log.h"
#include "engine/widget/scroll_view.h"

namespace engine {

/// A list or grid of any length that keeps only the rows in sight, and uses them again. It works while hidden too.
/// A row is a copy of a template, as long as that says; it is deactivated when it scrolls out of sight.
class ListView final : public ScrollView {
public:
    /// Starts at the top. `fill` is called with the row's `View` component (or the `Object`) whenever an item comes
    /// into sight: `list->Show<ItemRow>(items.size(), [this](ItemRow& row, int index) { row.Set(items[index]); })`.
    template <class View = Object>
    void Show(size_t count, std::function<void(std::type_identity_t<View>&, int index)> fill)
    {
        if constexpr (std::same_as<View, Object>) {
            Begin(count, std::move(fill));
        } else {
            Begin(count, [fill](Object& object, int index) {
                if (View* view = object.Get<View>())
                    fill(*view, index);
                else
                    LogError("{}: the row has no {}", object.Path(), TypeName(typeid(View)));
            });
        }
    }

    bool IsSetUp() const { return fill != nullptr; }
    int Count() const { return static_cast<int>(items.size()); }
    /// Keeps the scroll position as far as it can, and fills the rows in sight again.
    void SetCount(size_t count);
    void Refresh();
    /// Brings the item's start to the start of the window, or `gap` away from it.
    void ScrollToItem(int index, float gap = 0);
    /// None while the item is out of sight.
    Object* RowOf(int index) const;

    std::string State() const override;

    /// Set these before `Show`. A template whose name doesn't end with `row` takes a whole line; "" leaves it out.
    std::function<std::string(int index)> templateOf;
    std::function<float(int index)> lengthOf;

    std::string row; ///< The name of the usual template.
    int columns = 1; ///< Items side by side: in a horizontal list, one over the other.
    float spacing = 0;
    Insets padding;
    FIELDS(row, columns, spacing, padding, Base<ScrollView>(this))

private:
    /// The copies of one template.
    struct Kind {
        Placement placement;
        std::vector<Ref<Object>> spare;
    };

    struct Item {
        Kind* kind;
        const std::string* templateName;
        float start; ///< From the start of the content.
        float length;
        float lineEnd; ///< Never less than an earlier item's.
        int lane;
        int lanes;
    };

    struct Shown {
        Kind* kind;
        Ref<Object> object;
    };

    void OnCreated() override;
    void OnViewChanged() override { Update(); }
    void Begin(size_t count, std::function<void(Object&, int)> fill);
    void Measure(size_t count);
    Item Describe(int index);
    std::pair<int, int> ItemsInSight() const;
    void Update();
    void PutAwayAllBut(int first, int end);
    void Present(int index, bool refill);
    void Place(Rect& rect, const Item& item) const;
    float Along(Vec2 vector) const { return horizontal ? vector.x : vector.y; }

    std::function<void(Object&, int)> fill;
    std::map<std::string, Kind> kinds;
    std::vector<Item> items;
    std::map<int, Shown> shown;
    bool stale = false;   ///< The rows in sight have to be filled again.
    bool renewed = false; ///< They show other things now, so what goes on in them, as a press, has to end.
    bool updating = false;
};

/// Counts the rows of a list whose headers fold their children in and out.
class TreeRows {
public:
    struct Place {
        int branch;
        std::optional<int> child; ///< None on the header.

        bool operator==(const Place&) const = default;
    };

    struct Branch {
        int children = 0;
        bool expanded = false;
    };

    int Count() const { return HeaderRow(static_cast<int>(branches.size())); }
    int HeaderRow(int branch) const;
    std::optional<Place> At(int row) const;

    std::vector<Branch> branches;
};

} // namespace engine
