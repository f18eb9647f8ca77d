#pragma once

#include "engine/base/Enum.h"
#include "engine/widgets/RectPart.h"

namespace engine
{
/// The nine alignments within a rectangle.
ENGINE_ENUM(Align, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

/// Returns the fraction of the free space that lies left of and above the aligned content.
Vec2 FreeRoomBefore(Align align);

/// Lays out the active children of its rectangle, and anchors them to the upper left corner.
class LayoutGroup : public RectPart
{
public:
    Vec4 Margins() const { return m_margins; }   // left, top, right, bottom
    void SetMargins(Vec4 margins) { Set(m_margins, margins); }
    Align Alignment() const { return m_align; }
    void SetAlignment(Align align) { Set(m_align, align); }

    // For the rectangle
    virtual float Preferred(int axis) const = 0;
    virtual void Place(int axis) = 0;

    void Fields(FieldList& fields) override;
    void StepActivate() override { Rect().ContentChanged(); }

protected:
    void Join(LayoutRect::Parts& parts) override { parts.group = *this; }
    template<class T> void Set(T& field, const T& value)
    {
        if (field == value)
            return;
        field = value;
        Rect().ContentChanged();
    }
    float Margin(int axis) const;
    /// Where content of this length begins, from the left or from the top.
    float Start(int axis, float length) const;
    static void PutAt(LayoutRect& child, int axis, float start);

private:
    Vec4 m_margins;
    Align m_align = Align::TopLeft;
};

/// Children side by side, or one below the other. They keep their sizes.
class RowLayout final : public LayoutGroup
{
public:
    bool IsVertical() const { return m_isVertical; }
    void SetVertical(bool vertical) { Set(m_isVertical, vertical); }
    float Spacing() const { return m_spacing; }
    void SetSpacing(float spacing) { Set(m_spacing, spacing); }

    float Preferred(int axis) const override;
    void Place(int axis) override;
    void Fields(FieldList& fields) override;

private:
    float m_spacing = 0;
    bool m_isVertical = false;
};

/// Children in cells of one size, row by row from the upper left.
class GridLayout final : public LayoutGroup
{
public:
    Vec2 Cell() const { return m_cell; }
    void SetCell(Vec2 cell) { Set(m_cell, cell); }
    Vec2 Spacing() const { return m_spacing; }
    void SetSpacing(Vec2 spacing) { Set(m_spacing, spacing); }
    /// One of them may be fixed. 0: as many columns as the width has room for.
    void SetColumns(int columns) { Set(m_columns, columns); }
    void SetRows(int rows) { Set(m_rows, rows); }

    float Preferred(int axis) const override;
    void Place(int axis) override;
    void Fields(FieldList& fields) override;

private:
    struct Shape
    {
        int columns, rows;
    };
    Shape ShapeOf(int count) const;
    float Length(int axis, int cells) const;

    Vec2 m_cell{100, 100};
    Vec2 m_spacing;
    int m_columns = 0;
    int m_rows = 0;
};

/// The rectangle's width, height or both follow its text or its children.
class FitContent final : public RectPart
{
public:
    bool Follows(int axis) const { return SwitchedOn() && (axis == 0 ? m_width : m_height); }
    void SetWidth(bool follows);
    void SetHeight(bool follows);
    void Fields(FieldList& fields) override;
    void StepActivate() override { Rect().ContentChanged(); }

private:
    void Join(LayoutRect::Parts& parts) override { parts.fit = *this; }

    bool m_width = false;
    bool m_height = false;
};

/// Overrides what layouts assume about a rectangle.
class LayoutHint final : public RectPart
{
public:
    float Minimum(int axis) const { return axis == 0 ? m_minimum.x : m_minimum.y; }
    float Preferred(int axis) const { return axis == 0 ? m_preferred.x : m_preferred.y; }   // below 0: no preference
    bool IsLeftOut() const { return m_isLeftOut; }
    void SetMinimum(Vec2 size);
    void SetPreferred(Vec2 size);
    void SetLeftOut(bool leftOut);
    void Fields(FieldList& fields) override;

private:
    void Join(LayoutRect::Parts& parts) override { parts.hint = *this; }
    void Changed();

    Vec2 m_minimum;
    Vec2 m_preferred{-1, -1};
    bool m_isLeftOut = false;
};
}
