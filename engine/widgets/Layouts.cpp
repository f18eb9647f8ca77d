/*
 * Arranges child rectangles in rows or grids, and holds the settings by which a rectangle fits its
 * content or hints at its size. For each axis, a group tells how much room its children need and
 * puts them in place, and both work on the same list of children. Start turns margins and
 * alignment into a first position, and PutAt writes it to the child. Width must come before
 * height, because a grid may derive its columns, and so its rows, from its width.
 */
#include "engine/widgets/Layouts.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

namespace engine
{
ENGINE_CLASS(RowLayout)
ENGINE_CLASS(GridLayout)
ENGINE_CLASS(FitContent)
ENGINE_CLASS(LayoutHint)

namespace
{
float PartAlong(Vec2 v, int axis) { return axis == 0 ? v.x : v.y; }
}

// The remainder by 3 gives the share of free room on the left, the quotient the share above: 5
// gives 1 and 0.5, so at the right and halfway down.
Vec2 FreeRoomBefore(Align align) { return {float(int(align) % 3) / 2, float(int(align) / 3) / 2}; }

// All groups

void LayoutGroup::Fields(FieldList& fields)
{
    RectPart::Fields(fields);
    fields("margins", m_margins)("align", m_align);
}

float LayoutGroup::Margin(int axis) const { return axis == 0 ? m_margins.x + m_margins.z : m_margins.y + m_margins.w; }

float LayoutGroup::Start(int axis, float length) const
{
    // A width of 200 with margins of 10 and content of 100 leaves 80 free, so centred content
    // starts at 10 + 40 = 50. Content that is too long makes this negative and sticks out
    // according to the alignment.
    float free = PartAlong(Rect().Size(), axis) - Margin(axis) - length;
    return (axis == 0 ? m_margins.x : m_margins.y) + free * PartAlong(FreeRoomBefore(m_align), axis);
}

void LayoutGroup::PutAt(LayoutRect& child, int axis, float start)
{
    constexpr Vec2 corner{0, 1};
    if (child.AnchorMin() != corner || child.AnchorMax() != corner)
    {
        // New anchors change what the size delta means, so the size is read before and written
        // back as the delta.
        Vec2 size = child.Size();
        child.SetAnchors(corner, corner);
        child.SetSizeDelta(size);
    }
    Vec2 position = child.AnchoredPosition();
    // The start is the child's edge, but the position is its pivot: a start of 50 and a width of
    // 40 with a central pivot give 70. Vertically, the start counts down from the top while y
    // grows upwards, hence the signs.
    if (axis == 0)
        position.x = start + child.Wanted(0) * child.Pivot().x;
    else
        position.y = -start - child.Wanted(1) * (1 - child.Pivot().y);
    if (position != child.AnchoredPosition())
        child.SetAnchoredPosition(position);
}

// Rows

void RowLayout::Fields(FieldList& fields)
{
    LayoutGroup::Fields(fields);
    fields("vertical", m_isVertical)("spacing", m_spacing);
}

float RowLayout::Preferred(int axis) const
{
    bool isAlong = (axis == 1) == m_isVertical;
    float length = 0;
    int count = 0;
    for (const LayoutRect* child : Rect().LaidOutChildren())
    {
        length = isAlong ? length + child->Wanted(axis) : std::max(length, child->Wanted(axis));
        ++count;
    }
    // Spacing lies only between children: three of 50 with a spacing of 10 need 170, plus margins.
    return length + Margin(axis) + (isAlong && count > 0 ? m_spacing * float(count - 1) : 0);
}

void RowLayout::Place(int axis)
{
    bool isAlong = (axis == 1) == m_isVertical;
    // Along the row, all children are aligned as one block; across it, each is aligned by its own
    // length.
    float start = isAlong ? Start(axis, Preferred(axis) - Margin(axis)) : 0;
    for (LayoutRect* child : Rect().LaidOutChildren())
    {
        float length = child->Wanted(axis);
        PutAt(*child, axis, isAlong ? start : Start(axis, length));
        start += length + m_spacing;
    }
}

// Grids

void GridLayout::Fields(FieldList& fields)
{
    LayoutGroup::Fields(fields);
    fields("cell", m_cell)("spacing", m_spacing)("columns", m_columns)("rows", m_rows);
}

GridLayout::Shape GridLayout::ShapeOf(int count) const
{
    // A set number of columns comes first, then a set number of rows, rounded up: 7 children in 3
    // rows take 3 columns. With neither, the width decides: 320 without margins holds 3 cells of
    // 100 spaced by 10, as the last needs no spacing after it.
    int columns = m_columns;
    if (columns <= 0 && m_rows > 0)
        columns = (count + m_rows - 1) / m_rows;
    else if (columns <= 0)
        columns = Cut((Rect().Width() - Margin(0) + m_spacing.x + 0.001f) / std::max(m_cell.x + m_spacing.x, 0.001f));
    // Keeps the division below valid when not even one cell fits.
    columns = std::max(columns, 1);
    return {columns, (count + columns - 1) / columns};
}

float GridLayout::Length(int axis, int cells) const
{
    return float(cells) * (PartAlong(m_cell, axis) + PartAlong(m_spacing, axis)) -
        (cells > 0 ? PartAlong(m_spacing, axis) : 0);
}

float GridLayout::Preferred(int axis) const
{
    int count = int(Rect().LaidOutChildren().size());
    Shape shape = ShapeOf(count);
    // Fewer children than columns need only their own cells, so they are aligned without the empty
    // ones.
    return Margin(axis) + Length(axis, axis == 0 ? std::min(count, shape.columns) : shape.rows);
}

void GridLayout::Place(int axis)
{
    std::vector<LayoutRect*> children = Rect().LaidOutChildren();
    Shape shape = ShapeOf(int(children.size()));
    float start = Start(axis, Preferred(axis) - Margin(axis));
    for (int i = 0; i < int(children.size()); ++i)
    {
        // Cells fill row by row: with 3 columns, index 5 goes to column 2, row 1, counted from 0.
        int cell = axis == 0 ? i % shape.columns : i / shape.columns;
        // PutAt reckons with the child's size, so the cell's size is set first.
        children[size_t(i)]->SetSizeAlong(axis, PartAlong(m_cell, axis));
        PutAt(*children[size_t(i)], axis, start + float(cell) * (PartAlong(m_cell, axis) + PartAlong(m_spacing, axis)));
    }
}

// Content fitting and hints

void FitContent::Fields(FieldList& fields)
{
    RectPart::Fields(fields);
    fields("width", m_width)("height", m_height);
}

void FitContent::SetWidth(bool follows)
{
    m_width = follows;
    Rect().ContentChanged();
}

void FitContent::SetHeight(bool follows)
{
    m_height = follows;
    Rect().ContentChanged();
}

void LayoutHint::Fields(FieldList& fields)
{
    RectPart::Fields(fields);
    fields("minimum", m_minimum)("preferred", m_preferred)("leftOut", m_isLeftOut);
}

void LayoutHint::SetMinimum(Vec2 size)
{
    m_minimum = size;
    Changed();
}

void LayoutHint::SetPreferred(Vec2 size)
{
    m_preferred = size;
    Changed();
}

void LayoutHint::SetLeftOut(bool leftOut)
{
    m_isLeftOut = leftOut;
    Changed();
}

void LayoutHint::Changed()
{
    Rect().ContentChanged();
    // The own rectangle ignores the change if it has no group or fit, yet the parent's layout
    // depends on the hint, so the parent is told directly.
    if (LayoutRect* above = Rect().Above())
        above->ContentChanged();
}
}
