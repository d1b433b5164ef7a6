#pragma once

#include "engine/widget/rect.h"

namespace engine {

/// Gives each shown child a cell, in which the child's own `Placement` holds as it would in a parent.
class Layout : public Widget<Component>, public Content {
public:
    struct Settings {
        float spacing = 0;
        Insets padding;
        Anchor align = Anchor::TopLeft; ///< Where the cells gather when room is left over.
        FIELDS(spacing, padding, align)
    };

    /// For one change: `row.Change().padding.left = 40`.
    Settings& Change();

    virtual void Arrange() const = 0;
    static bool TakesPlace(const Rect& child) { return child.Owner().IsActiveSelf() && !child.Placed().loose; }

protected:
    void OnCreated() override;

    std::vector<Rect*> Members() const;
    Box Room() const { return Inside(Area().Bounds(), settings.padding); }
    float Gaps(size_t cells) const { return cells > 1 ? settings.spacing * (cells - 1) : 0; }

    Settings settings;
};

/// From left to right. Children without a width share what is left, unless the row fits its width to them.
/// Those that follow their content give way when the room is too small.
class Row final : public Layout {
public:
    float NaturalWidth() const override;
    float NaturalHeight(float width) const override;
    void Arrange() const override;

    FIELDS(Base(&settings))

private:
    std::vector<float> CellWidths(std::span<Rect* const> members, float room) const;
};

/// From the top down. Children without a height share what is left, unless the column fits its height to them.
class Column final : public Layout {
public:
    float NaturalWidth() const override;
    float NaturalHeight(float width) const override;
    void Arrange() const override;

    FIELDS(Base(&settings))
};

/// Cells of one size, line by line. For more than a screenful, `ListView` has columns too.
class Grid final : public Layout {
public:
    float NaturalWidth() const override;
    float NaturalHeight(float width) const override;
    void Arrange() const override;

    Vec2 cell{100, 100};
    std::optional<int> columns; ///< As many as fit, unless given.
    FIELDS(cell, columns, Base(&settings))

private:
    size_t ColumnsIn(float room) const;
    Vec2 BlockSize(size_t count, size_t perLine) const;
};

} // namespace engine
