/*
 * Scrolls by moving the content's rectangle; the position is calculated from where the content
 * stands and is not stored. Drags and the wheel go through MoveBy to SetPosition, and the bars
 * call SetPosition through BarMoved. SetPosition moves the content, and Tell then updates the bars
 * and raises Moved if the position differs from the last one told. StepLate does the same once
 * more for what layouts or other code have moved.
 */
#include "engine/widgets/controls/ScrollView.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Selectable.h"

namespace engine
{
ENGINE_CLASS(ScrollView)

namespace
{
constexpr float dragFrom = 10;   // pixels; less is a click
constexpr float notch = 120;   // canvas units for a step of the wheel
}

void ScrollView::Fields(FieldList& fields)
{
    RectPart::Fields(fields);
    fields("content", m_content)("view", m_view)("horizontal", m_isHorizontal)("vertical", m_isVertical);
    fields("horizontalBar", m_horizontalBar)("verticalBar", m_verticalBar)("moved", Moved);
}

void ScrollView::StepCreate()
{
    for (const Ref<ScrollBar>& bar : {m_horizontalBar, m_verticalBar})
        if (bar)
            bar->Changed.Add(Bind<&ScrollView::BarMoved>(this));
    // The starting position counts as told, so it raises no event by itself.
    m_told = Position();
}

// Positions

Rectangle ScrollView::ContentInView() const
{
    const Vec3 place = Content().Here().LocalPosition(),
               scale = Content().Here().LocalScale();   // from the view's pivot
    const Rectangle content = Content().Rect();
    // The content's rectangle is scaled and shifted into the view's coordinates, then measured
    // from the view's lower left corner.
    const Vec2 corner = content.Min() * Vec2{scale.x, scale.y} + Vec2{place.x, place.y} - View().Rect().Min();
    return {corner.x, corner.y, content.width * scale.x, content.height * scale.y};
}

Vec2 ScrollView::Hidden() const
{
    const Rectangle content = ContentInView();
    return {std::max(content.width - View().Width(), 0.f), std::max(content.height - View().Height(), 0.f)};
}

Vec2 ScrollView::Position() const
{
    if (!m_content)
        return {};
    const Vec2 hidden = Hidden(), corner = ContentInView().Min();
    // Content of height 500 in a view of 200 hides 300. Its lower edge at -300 gives 1, the upper
    // end, and at 0 gives 0, the lower end.
    return {hidden.x > 0 ? -corner.x / hidden.x : 0, hidden.y > 0 ? -corner.y / hidden.y : 0};
}

void ScrollView::SetPosition(Vec2 position)
{
    if (!m_content)
        return;
    // The content moves against the position: from 1 to 0.5 with 300 hidden, it goes up by 150. An
    // axis with nothing hidden gives 0.
    Vec2 way = (Position() - position) * Hidden();
    if (way != Vec2())
        Content().SetAnchoredPosition(Content().AnchoredPosition() + way);
    Tell();
}

void ScrollView::MoveBy(Vec2 way)
{
    Vec2 hidden = Hidden(), position = Position();
    // Stops at the ends. From beyond an end it only moves back.
    auto moved = [](float from, float by) {
        // From 1.2, a step of -0.1 leads to 1.1, while a step of 0.1 stays at 1.2.
        return by < 0 ? std::max(from + by, std::min(from, 0.f)) : std::min(from + by, std::max(from, 1.f));
    };
    if (m_isHorizontal && hidden.x > 0)
        position.x = moved(position.x, -way.x / hidden.x);
    if (m_isVertical && hidden.y > 0)
        position.y = moved(position.y, -way.y / hidden.y);
    SetPosition(position);
}

// Events

void ScrollView::Tell()
{
    Vec2 position = Position();
    // Changes below about a millionth are rounding noise and raise no event.
    if (SqrLength(position - m_told) < 1e-12f)
        return;
    // Stored before the bars and listeners are told, as ShowOnBars reads it and a listener may set
    // the position again.
    m_told = position;
    ShowOnBars();
    Moved(position);
}

void ScrollView::ShowOnBars()
{
    // Setting a bar's value raises its Changed, which calls BarMoved. The bar limits its value to
    // 0..1, so without this flag it would pull back content that stands beyond an end.
    m_isShowing = true;
    auto show = [](const Ref<ScrollBar>& bar, float position, float view, float content) {
        if (!bar)
            return;
        bar->Here().SetActive(content > view);   // no empty track beside content that fits
        bar->SetSeen(content > view ? view / content : 1);
        bar->SetValue(position);
    };
    const Rectangle content = ContentInView();
    show(m_horizontalBar, m_told.x, View().Width(), content.width);
    show(m_verticalBar, m_told.y, View().Height(), content.height);
    m_isShowing = false;
}

void ScrollView::BarMoved(float)
{
    if (m_isShowing)
        return;
    Vec2 position = Position();
    SetPosition(
        {m_horizontalBar ? m_horizontalBar->Value() : position.x, m_verticalBar ? m_verticalBar->Value() : position.y});
    // The player's own move becomes the known place, so NoticeSliding doesn't take it for sliding.
    // Dragged and Scrolled do the same.
    m_place = Place();
}

/// Layouts and code may have moved or resized the content.
void ScrollView::StepLate()
{
    if (!m_content)
        return;
    // The corrections come before NoticeSliding, so content they move counts as sliding. The bars
    // are shown again at the end because Tell skips them when the position is the same, although
    // the content's size may have changed.
    KeepFittingContentInView();
    FollowSelection();
    NoticeSliding();
    Tell();
    ShowOnBars();
}

void ScrollView::KeepFittingContentInView()
{
    const Rectangle content = ContentInView();
    const auto outside = [](bool scrolls, float corner, float spare) {
        // Content of 150 in a view of 200 has 50 to spare. A corner at -30 gives -30 and one at 70
        // gives 20, and subtracting that brings it back to the nearest edge. Larger content has a
        // negative spare and is left alone.
        return scrolls && spare >= 0 ? corner - Limit(corner, 0.f, spare) : 0;
    };
    const Vec2 way{outside(m_isHorizontal, content.x, View().Width() - content.width),
        outside(m_isVertical, content.y, View().Height() - content.height)};
    if (way != Vec2())
        Content().SetAnchoredPosition(Content().AnchoredPosition() - way);
}

/// Scrolls a newly selected control into view, so that a gamepad reaches the whole content.
void ScrollView::FollowSelection()
{
    constexpr Vec2 margin{16, 16};
    const Ref<Selectable> selected = Selection::Current();
    // Each new selection is followed once, so the player can scroll away from it afterwards. It is
    // remembered even when it lies outside the content.
    if (std::exchange(m_followed, selected) == selected || !selected || !selected->Here().IsBelow(Content().Here()))
        return;
    const auto inView = [&](Vec2 corner) {
        const Vec3 place = selected->Here().ToWorld({corner.x, corner.y, 0});
        return View().ToLocal({place.x, place.y});
    };
    // Each is positive where the control, with its margin, reaches past that side of the view. A
    // control that ends 30 below the view moves the content up by 46.
    const Vec2 below = View().Rect().Min() - inView(selected->Rect().Rect().Min()) + margin;
    const Vec2 above = inView(selected->Rect().Rect().Max()) - View().Rect().Max() + margin;
    MoveBy({std::max(below.x, 0.f) - std::max(above.x, 0.f), std::max(below.y, 0.f) - std::max(above.y, 0.f)});
}

// Sliding

Vec3 ScrollView::Place() const { return Content().Here().ToWorld({}); }

void ScrollView::NoticeSliding()
{
    constexpr float stillness = 0.1f;   // canvas units
    constexpr double settling = 0.15;   // s; a press in it was aimed earlier
    // There is no earlier place in the first frame, so nothing counts as sliding then. Each later
    // movement starts the settling time anew.
    const std::optional<Vec3> before = std::exchange(m_place, Place());
    if (before && Distance(*before, *m_place) > stillness)
        m_restsFrom = Time().RealTime() + settling;
}

bool ScrollView::IsSliding() const { return Time().RealTime() < m_restsFrom; }

// Pointer

bool ScrollView::TakesDrag(Vec2 way) const
{
    if (!m_content || !IsLive())
        return false;
    // The longer direction decides the axis. A view that scrolls only vertically takes a way of
    // (12, 30) but not (30, 12).
    bool isAcross = std::abs(way.x) > std::abs(way.y);
    Vec2 hidden = Hidden();
    return isAcross ? m_isHorizontal && hidden.x > 0 && std::abs(way.x) > dragFrom
                    : m_isVertical && hidden.y > 0 && std::abs(way.y) > dragFrom;
}

void ScrollView::Dragged(Vec2 from, Vec2 to)
{
    // Both points are converted before they are subtracted, so the content follows the pointer in
    // the view's own units.
    if (Ref<Canvas> canvas = Rect().TheCanvas())
        MoveBy(View().ToLocal(to * canvas->UnitsPerPixel()) - View().ToLocal(from * canvas->UnitsPerPixel()));
    m_place = Place();
}

bool ScrollView::Scrolled(float notches)
{
    Vec2 hidden = m_content ? Hidden() : Vec2();
    if (!IsLive() || !((m_isVertical && hidden.y > 0) || (m_isHorizontal && hidden.x > 0)))
        return false;
    // The wheel scrolls vertically if anything is hidden there, and otherwise sideways. A positive
    // notch moves the content down, towards its upper end. At an end the wheel still counts as
    // used.
    MoveBy(m_isVertical && hidden.y > 0 ? Vec2{0, -notches * notch} : Vec2{notches * notch, 0});
    m_place = Place();
    return true;
}
}
