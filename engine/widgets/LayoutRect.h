#pragma once

#include "engine/scene/SceneObject.h"

namespace engine
{
class Canvas;
class Clip;
class FieldSource;
class FitContent;
class Graphic;
class Json;
class LayoutGroup;
class LayoutHint;
class LayoutRect;
class MeshModifier;
class OpacityGroup;

/// The anchors of a rectangle's lower left and upper right corner in its parent, 0 to 1. Files give four numbers or a
/// name: "fill", "center", "top", "bottomLeft" …
struct Anchors
{
    Vec2 min{0.5f, 0.5f};
    Vec2 max{0.5f, 0.5f};
    bool operator==(const Anchors&) const = default;
};
void ReadField(const FieldSource& from, Anchors& to);
Json WriteField(const Anchors& value);

/// The rectangle of an object of the interface, in canvas units. Every object below a canvas has one; it decides where
/// the object is. Scale and turn act about the pivot.
///
///     size        = parent's size × (AnchorMax − AnchorMin) + SizeDelta
///     pivot point = parent's size × lerp(AnchorMin, AnchorMax, Pivot) + AnchoredPosition, from its lower left corner
class LayoutRect final : public Component, public PlaceKeeper
{
public:
    /// Returns the object's LayoutRect, and adds one if needed.
    static LayoutRect& Of(SceneObject& object);
    static LayoutRect* Find(const SceneObject& object) { return static_cast<LayoutRect*>(object.Keeper()); }

    Vec2 AnchorMin() const { return m_anchors.min; }
    Vec2 AnchorMax() const { return m_anchors.max; }
    Vec2 Pivot() const { return m_pivot; }
    Vec2 AnchoredPosition() const { return {m_position.x, m_position.y}; }
    Vec3 AnchoredPosition3() const { return m_position; }   // with the depth
    Vec2 SizeDelta() const { return m_sizeDelta; }
    Vec2 OffsetMin() const;   // from the anchors to the corners
    Vec2 OffsetMax() const;

    void SetAnchorMin(Vec2 anchor) { SetAnchors(anchor, m_anchors.max); }
    void SetAnchorMax(Vec2 anchor) { SetAnchors(m_anchors.min, anchor); }
    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 pivot);
    void SetAnchoredPosition(Vec2 position) { SetAnchoredPosition3({position.x, position.y, m_position.z}); }
    void SetAnchoredPosition3(Vec3 position);
    void SetSizeDelta(Vec2 size);
    void SetOffsetMin(Vec2 offset);
    void SetOffsetMax(Vec2 offset);

    Vec2 Size() const { return m_size; }
    float Width() const { return m_size.x; }
    float Height() const { return m_size.y; }
    /// Changes the size delta so that the rectangle becomes so large.
    void SetSize(Vec2 size);
    void SetSizeAlong(int axis, float size);
    /// The rectangle in local space: relative to the pivot, before scale and rotation.
    Rectangle Rect() const;
    /// Converts a canvas point to local space.
    Vec2 ToLocal(Vec2 canvasPoint) const;
    bool Contains(Vec2 canvasPoint) const { return Rect().Contains(ToLocal(canvasPoint)); }
    /// On the canvas, also where a list around it hides it.
    Bounds OnCanvas() const;

    LayoutRect* Above() const { return static_cast<LayoutRect*>(Here().KeeperAbove()); }
    Ref<Canvas> TheCanvas() const;

    /// Runs the pending layout now.
    void UpdateNow();

    // For the parts of the same object
    /// What its size depends on has changed: children, text, layout values.
    void ContentChanged();
    /// Returns its size along an axis: that of its content when it fits its content, else the current one.
    float Wanted(int axis) const;
    /// Returns the size that its content needs.
    float Preferred(int axis) const;
    /// The living, active children that take part in a layout, in order.
    std::vector<LayoutRect*> LaidOutChildren() const;

    /// The object's components that layout and drawing use. Each registers itself.
    struct Parts
    {
        Ref<LayoutGroup> group;
        Ref<FitContent> fit;
        Ref<LayoutHint> hint;
        Ref<OpacityGroup> opacity;
        Ref<Clip> clip;
        std::vector<Ref<Graphic>> graphics;
        std::vector<Ref<MeshModifier>> modifiers;
    };
    Parts parts;

    void Fields(FieldList& fields) override;
    void Inject(Services& services) override;
    void StepDestroy() override;

private:
    friend class Canvas;

    void PositionWritten() override;
    void ParentChanged(Keep keep) override;
    void SiblingsChange() override;

    Vec2 SizeAbove() const;
    Vec3 PivotPoint(Vec2 sizeAbove) const;   // from the parent's pivot, without the anchored position
    void Place();
    void PlaceChildren();
    void SetRoot(Vec2 size);
    void Moved();
    std::optional<float> OwnPreferred(int axis) const;
    float RoomNeeded(int axis) const;
    void Mark();
    void LayOut(int axis);

    Anchors m_anchors;
    Vec2 m_pivot{0.5f, 0.5f};
    Vec3 m_position;
    Vec2 m_sizeDelta;

    Vec2 m_size;
    bool m_isRoot = false;   // the canvas' own
    bool m_isPlacing = false;
    bool m_isMarked = false;   // must be laid out
    bool m_hasMarked = false;   // a descendant is dirty
};
}
