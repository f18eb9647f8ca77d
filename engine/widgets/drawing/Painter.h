#pragma once

#include "engine/render/Overlay.h"
#include "engine/widgets/MeshModifier.h"
#include "engine/widgets/drawing/Atlas.h"
#include "engine/widgets/drawing/TextLayout.h"

namespace engine
{
class Canvas;
class Graphic;
class LayoutRect;
class SceneObject;

/// Turns the interface into triangles on the screen, depth first: the last sibling lies on top.
class Painter
{
public:
    explicit Painter(Overlay& overlay) : m_overlay(overlay) {}
    void Paint(const Canvas& canvas);

    // For the graphic that is being painted. Positions are relative to its rectangle's pivot, y upwards.
    /// The rasterisation scale in pixels per canvas unit. It is quantised, so that a scale animation doesn't rasterise
    /// pictures in every frame.
    float Detail() const { return m_detail; }
    /// A picture over a whole place. What lies outside `crop` is left out; the picture does not shrink.
    void Fill(const Picture& picture, const Rectangle& place, const Colour& colour, const Rectangle* crop = nullptr);
    void Fill(const Rectangle& place, const Colour& colour);
    /// Draws a convex polygon of the picture that would cover the place. Its corners are in 0..1, y upwards.
    void Cut(const Picture& picture, const Rectangle& place, std::span<const Vec2> corners, const Colour& colour);
    /// Draws a convex polygon whose uv2 are shares of the picture, from its upper left corner.
    void Polygon(const Picture& picture, std::span<const WidgetMesh::Vertex> corners, const Colour& colour);
    void Letter(const TextLayout::Letter& letter, Vec2 pen, const Colour& colour);

private:
    struct Area   // in pixels from the upper left corner
    {
        Vec2 min, max;
    };

    void PaintBelow(const SceneObject& object, float alpha, const Area& area);
    void Paint(const Graphic& graphic, float alpha, const Area& area);
    void PaintModified(const Graphic& graphic, const std::vector<Ref<MeshModifier>>& modifiers);
    void SetPlace(const LayoutRect& rect);
    Vec2 ToPixels(Vec2 local) const { return m_origin + m_right * local.x + m_up * local.y; }
    Area AreaOf(const LayoutRect& rect) const;
    /// Corners clockwise from the upper left one; `from` and `to` are shares of the picture from its upper left corner.
    void AddQuad(const Picture& picture, const std::array<Vec2, 4>& corners, Vec2 from, Vec2 to, const Colour& colour);
    void Use(const Ref<Texture>& texture, uint32_t indices);
    void AddCorner(Vec2 place, Vec2 picture, const Colour& colour);

    Overlay& m_overlay;
    float m_pixelsPerUnit = 1;   // of the canvas
    float m_detail = 1;
    float m_height = 0;   // of the screen
    float m_alpha = 1;
    Area m_area;
    Area m_screen;
    const SceneObject* m_canvas = nullptr;
    std::vector<const SceneObject*> m_onTop;   // of the window that is being painted
    Vec2 m_origin;   // the pivot
    Vec2 m_right, m_up;   // pixels for one unit of the rectangle
    bool m_isPlain = true;   // neither rotated nor scaled, so it can snap to pixels
};
}
