/*
 * Turns anchors, pivot, position and size delta into an object's place and size. A changed value
 * takes effect at once, and a new size is passed on to the children. Groups and fitted sizes wait
 * instead: a change of content marks the rectangle and flags those above it, and a later pass
 * follows the flags downwards. That pass must run for the horizontal axis first, since the
 * vertical one clears the marks.
 */
#include "engine/widgets/LayoutRect.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Layouts.h"

namespace engine
{
ENGINE_CLASS(LayoutRect)

namespace
{
// Apart from "fill", each name puts both corners on one point, so the size is the size delta,
// whatever the parent's size.
const std::map<std::string_view, Anchors> anchorNames = {
    {"fill", {{0, 0}, {1, 1}}},
    {"center", {{0.5f, 0.5f}, {0.5f, 0.5f}}},
    {"top", {{0.5f, 1}, {0.5f, 1}}},
    {"bottom", {{0.5f, 0}, {0.5f, 0}}},
    {"left", {{0, 0.5f}, {0, 0.5f}}},
    {"right", {{1, 0.5f}, {1, 0.5f}}},
    {"topLeft", {{0, 1}, {0, 1}}},
    {"topRight", {{1, 1}, {1, 1}}},
    {"bottomLeft", {{0, 0}, {0, 0}}},
    {"bottomRight", {{1, 0}, {1, 0}}},
};

/// Unclamped lerp, since a pivot may lie outside the rectangle.
Vec2 Between(Vec2 a, Vec2 b, Vec2 t) { return a + (b - a) * t; }

float& Along(Vec2& v, int axis) { return axis == 0 ? v.x : v.y; }
}

void ReadField(const FieldSource& from, Anchors& to)
{
    if (from.json.IsText())
    {
        auto named = anchorNames.find(from.json.Text());
        // An unknown name leaves the anchors unwritten.
        if (named == anchorNames.end())
            return from.Refuse("no anchor: " + from.json.Text());
        to = named->second;
        return;
    }
    Vec4 numbers;
    ReadField(from, numbers);
    to = {{numbers.x, numbers.y}, {numbers.z, numbers.w}};
}

Json WriteField(const Anchors& value) { return WriteField(Vec4{value.min.x, value.min.y, value.max.x, value.max.y}); }

LayoutRect& LayoutRect::Of(SceneObject& object)
{
    LayoutRect* found = Find(object);
    return found ? *found : object.GetOrAdd<LayoutRect>();
}

void LayoutRect::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("anchor", m_anchors)("pivot", m_pivot)("position", m_position)("size", m_sizeDelta);
}

void LayoutRect::Inject(Services& services)
{
    Component::Inject(services);
    if (Here().Keeper() == this)
        return;
    // Must come before Place, which does nothing until this is the object's keeper.
    Here().SetKeeper(this);
    Place();
    SiblingsChange();
}

void LayoutRect::StepDestroy() { Here().SetKeeper(nullptr); }

Ref<Canvas> LayoutRect::TheCanvas() const { return Here().GetAbove<Canvas>(); }

// Values

void LayoutRect::SetAnchors(Vec2 min, Vec2 max)
{
    m_anchors = {min, max};
    Place();
}

void LayoutRect::SetPivot(Vec2 pivot)
{
    m_pivot = pivot;
    Place();
    PlaceChildren();   // they are placed from the pivot
}

void LayoutRect::SetAnchoredPosition3(Vec3 position)
{
    m_position = position;
    Place();
}

void LayoutRect::SetSizeDelta(Vec2 size)
{
    m_sizeDelta = size;
    Place();
}

// Takes off what the anchors already give: a width of 300 in a parent of 1000 with anchors 0 and 1
// needs a delta of -700.
void LayoutRect::SetSize(Vec2 size) { SetSizeDelta(size - SizeAbove() * (m_anchors.max - m_anchors.min)); }

void LayoutRect::SetSizeAlong(int axis, float size)
{
    Vec2 whole = m_size;
    Along(whole, axis) = size;
    SetSize(whole);
}

Vec2 LayoutRect::OffsetMin() const { return AnchoredPosition() - m_sizeDelta * m_pivot; }
Vec2 LayoutRect::OffsetMax() const { return AnchoredPosition() + m_sizeDelta * (Vec2{1, 1} - m_pivot); }

// Moves the lower left corner and keeps the upper right one: 10 to the right makes the rectangle
// 10 narrower and shifts a central pivot by 5.
void LayoutRect::SetOffsetMin(Vec2 offset)
{
    Vec2 moved = offset - OffsetMin();
    // Written without placing, since the call below places with both new values at once.
    m_sizeDelta -= moved;
    SetAnchoredPosition(AnchoredPosition() + moved * (Vec2{1, 1} - m_pivot));
}

void LayoutRect::SetOffsetMax(Vec2 offset)
{
    Vec2 moved = offset - OffsetMax();
    m_sizeDelta += moved;
    // The pivot moves by its share of the growth, so the lower left corner stays.
    SetAnchoredPosition(AnchoredPosition() + moved * m_pivot);
}

Rectangle LayoutRect::Rect() const { return {-m_size.x * m_pivot.x, -m_size.y * m_pivot.y, m_size.x, m_size.y}; }

Vec2 LayoutRect::ToLocal(Vec2 canvasPoint) const
{
    Vec3 local = Here().ToLocal({canvasPoint.x, canvasPoint.y, Here().Position().z});
    return {local.x, local.y};
}

Bounds LayoutRect::OnCanvas() const
{
    const Rectangle local = Rect();
    return {Here().ToWorld({local.Min().x, local.Min().y, 0}), Here().ToWorld({local.Max().x, local.Max().y, 0})};
}

// Placement

Vec2 LayoutRect::SizeAbove() const
{
    // With no rectangle above, the size is zero, so the anchors add nothing and the size delta is
    // the whole size.
    const LayoutRect* above = Above();
    return above ? above->m_size : Vec2();
}

Vec3 LayoutRect::PivotPoint(Vec2 sizeAbove) const
{
    const LayoutRect* above = Above();
    Vec2 pivotAbove = above ? above->m_pivot : Vec2();
    // The parent's pivot is the origin of the child's position: in a parent 200 wide with a
    // central pivot, an anchor of 1 gives 200 * (1 - 0.5) = 100, its right edge.
    Vec2 point = sizeAbove * (Between(m_anchors.min, m_anchors.max, m_pivot) - pivotAbove);
    return {point.x, point.y, 0};
}

/// Computes the object's position and the rectangle's size from the layout values.
void LayoutRect::Place()
{
    // The root takes its size and position from SetRoot, not from anchors.
    if (m_isRoot || Here().Keeper() != this)
        return;
    Vec2 above = SizeAbove();
    // While this is set, PositionWritten ignores the new position, which would otherwise be turned
    // back into the anchored position.
    m_isPlacing = true;
    Here().SetLocalPosition(PivotPoint(above) + m_position);
    m_isPlacing = false;

    Vec2 size = above * (m_anchors.max - m_anchors.min) + m_sizeDelta;
    if (size == m_size)
        return Moved();
    m_size = size;
    // The children follow at once, while the layout of this rectangle and of its parent is only
    // marked for the next pass.
    PlaceChildren();
    ContentChanged();
    SiblingsChange();
}

/// A move doesn't trigger the layout, so an animation can move a child until it is next placed. A rectangle that
/// encloses its children follows.
void LayoutRect::Moved()
{
    if (LayoutRect* above = Above(); above && above->parts.fit && !above->parts.group)
        above->ContentChanged();
}

void LayoutRect::PlaceChildren()
{
    Here().ForEachChild([](SceneObject& child) {
        if (LayoutRect* rect = Find(child))
            rect->Place();
    });
}

void LayoutRect::SetRoot(Vec2 size)
{
    m_isRoot = true;
    // With a pivot of zero, the root's rectangle starts at its origin, so its children are placed
    // from the lower left corner.
    m_pivot = {};
    Here().SetLocalPosition({});
    if (size == m_size)
        return;
    m_size = size;
    PlaceChildren();
    ContentChanged();
}

// The inverse of Place: a position written to the object becomes the anchored position, so the
// next placement keeps it.
void LayoutRect::PositionWritten()
{
    if (m_isPlacing || m_isRoot)
        return;
    m_position = Here().LocalPosition() - PivotPoint(SizeAbove());
    Moved();
}

void LayoutRect::ParentChanged(Keep keep)
{
    if (keep == Keep::World)
    {
        // Fits the delta to the new parent so that the size stays: a width of 100 with anchors 0
        // and 1 in a parent of 400 gives -300. Without Keep::World, the layout values stay and the
        // size may change.
        m_sizeDelta = m_size - SizeAbove() * (m_anchors.max - m_anchors.min);
        PositionWritten();
    }
    Place();
    SiblingsChange();
}

void LayoutRect::SiblingsChange()
{
    if (LayoutRect* above = Above())
        above->ContentChanged();
}

// Layout

void LayoutRect::ContentChanged()
{
    // A marked rectangle has already told its parent if need be, so repeated changes end here.
    // Without a group or a fit there is nothing to lay out.
    if (m_isMarked || (!parts.group && !parts.fit))
        return;
    Mark();
    if (LayoutRect* above = Above(); above && parts.fit)
        above->ContentChanged();   // the parent resizes, and its surroundings with it
}

void LayoutRect::Mark()
{
    m_isMarked = true;
    // Flags the path upwards, so that LayOut can skip branches without marks. It stops at the
    // first flagged rectangle and relies on those above it being flagged too.
    for (LayoutRect* rect = this; rect && !rect->m_hasMarked; rect = rect->Above())
        rect->m_hasMarked = true;
}

void LayoutRect::UpdateNow()
{
    if (Ref<Canvas> canvas = TheCanvas())
        canvas->UpdateNow();
}

// Parents are laid out before their children, so a fitted child may still have its old size when
// its parent asks. Its size is therefore computed from the content.
float LayoutRect::Wanted(int axis) const
{
    if (parts.fit && parts.fit->Follows(axis))
        return Preferred(axis);
    return axis == 0 ? m_size.x : m_size.y;
}

float LayoutRect::Preferred(int axis) const
{
    // A preferred size from the hint overrides everything, even the minimum; a negative one means
    // none. Otherwise an active group decides, then the object's own graphic, then the children,
    // and the minimum can only raise the result.
    if (parts.hint && parts.hint->Preferred(axis) >= 0)
        return parts.hint->Preferred(axis);
    float content = 0;
    if (parts.group && parts.group->SwitchedOn())
        content = parts.group->Preferred(axis);
    else if (std::optional<float> own = OwnPreferred(axis))
        content = *own;
    else
        for (const LayoutRect* child : LaidOutChildren())
            content = std::max(content, child->RoomNeeded(axis));
    return parts.hint ? std::max(content, parts.hint->Minimum(axis)) : content;
}

/// Returns the preferred size of the object's own graphic, such as a text.
std::optional<float> LayoutRect::OwnPreferred(int axis) const
{
    // The first graphic that names a size decides; later ones aren't asked.
    for (const Ref<Graphic>& graphic : parts.graphics)
        if (graphic)
            if (std::optional<float> room = graphic->Preferred(axis))
                return room;
    return std::nullopt;
}

/// Returns the parent size that is needed to contain this rectangle.
float LayoutRect::RoomNeeded(int axis) const
{
    auto along = [axis](Vec2 v) { return axis == 0 ? v.x : v.y; };
    float anchor = along(m_anchors.min);
    if (anchor != along(m_anchors.max))
        return 0;   // it stretches with the parent
    // Its extent on both sides of its anchor.
    float before = Wanted(axis) * along(m_pivot) - along(AnchoredPosition());
    float behind = Wanted(axis) - before;
    // The anchor splits the parent, and each side must hold its share: width 100, central pivot,
    // position 20 and anchor 0.5 leave 30 before and 70 behind, so the parent needs 70 / 0.5 =
    // 140. At anchor 0 or 1, one side has no room in any parent and doesn't count.
    return std::max(anchor > 0 ? before / anchor : 0, anchor < 1 ? behind / (1 - anchor) : 0);
}

std::vector<LayoutRect*> LayoutRect::LaidOutChildren() const
{
    std::vector<LayoutRect*> children;
    Here().ForEachChild([&](SceneObject& child) {
        LayoutRect* rect = Find(child);
        if (rect && child.IsActive() && !(rect->parts.hint && rect->parts.hint->IsLeftOut()))
            children.push_back(rect);
    });
    return children;
}

/// Lays out the dirty rectangles along one axis, parents first.
void LayoutRect::LayOut(int axis)
{
    if (!m_hasMarked)
        return;
    // The size must be set before the group places its children, since the free room is measured
    // from it.
    if (m_isMarked && parts.fit && parts.fit->Follows(axis))
        SetSizeAlong(axis, Preferred(axis));
    if (m_isMarked && parts.group && parts.group->SwitchedOn())
        parts.group->Place(axis);
    Here().ForEachChild([&](SceneObject& child) {
        if (LayoutRect* rect = Find(child))
            rect->LayOut(axis);
    });
    if (axis == 1)   // the children's sizes were already used to place them
        m_isMarked = m_hasMarked = false;
}
}
