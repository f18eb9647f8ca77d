#pragma once

#include "engine/widgets/IPointerTarget.h"
#include "engine/widgets/controls/ScrollBar.h"

namespace engine
{
class Selectable;

/// Scrolls its content within a viewport.
class ScrollView final : public RectPart, public virtual IDragTarget
{
public:
    LayoutRect& Content() const { return *m_content; }
    /// The viewport.
    LayoutRect& View() const { return m_view ? *m_view : Rect(); }
    bool IsHorizontal() const { return m_isHorizontal; }
    bool IsVertical() const { return m_isVertical; }
    void SetHorizontal(bool on) { m_isHorizontal = on; }
    void SetVertical(bool on) { m_isVertical = on; }

    /// The normalised scroll position; (0, 1) is the upper left end. Code may set values beyond 0..1. On an axis where
    /// the content fits, it reads 0 and setting it does nothing. Resizing the content doesn't move it, unless it fits
    /// now and would stand partly outside the view, where nobody could scroll it back from.
    Vec2 Position() const;
    void SetPosition(Vec2 position);

    /// Returns whether the content slides, or did so a moment ago. What the player moves himself doesn't slide: he
    /// knows where it goes.
    bool IsSliding() const;

    /// Raised synchronously when the position changes, also by code.
    Action<Vec2> Moved;

    bool TakesDrag(Vec2 way) const override;
    void Dragged(Vec2 from, Vec2 to) override;
    bool EndsClicks() const override { return true; }
    bool Scrolled(float notches) override;

    void Fields(FieldList& fields) override;
    void StepCreate() override;
    void StepLate() override;

private:
    Rectangle ContentInView() const;   // as large as it is shown, from the view's lower corner
    Vec2 Hidden() const;   // by how much the content is larger, at least 0
    void MoveBy(Vec2 way);   // up to the ends
    Vec3 Place() const;   // of the content, on the canvas
    void NoticeSliding();
    void KeepFittingContentInView();
    void FollowSelection();
    void Tell();
    void ShowOnBars();
    void BarMoved(float value);

    Ref<LayoutRect> m_content;
    Ref<LayoutRect> m_view;
    Ref<ScrollBar> m_horizontalBar;
    Ref<ScrollBar> m_verticalBar;
    bool m_isHorizontal = false;
    bool m_isVertical = true;
    Ref<Selectable> m_followed;
    Vec2 m_told;
    std::optional<Vec3> m_place;   // in the last frame, or where the player has moved it since
    double m_restsFrom = 0;   // real time
    bool m_isShowing = false;
};
}
