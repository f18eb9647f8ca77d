/*
 * Walks the objects below a canvas depth first and appends textured triangles to the overlay.
 * Painting a graphic first stores its transform, alpha and clip area in members, then calls the
 * graphic's own Paint, which calls back into the drawing methods here. These end in Use, which
 * groups triangles into pieces, and AddCorner, which writes vertices. The drawing methods
 * therefore depend on the state set for the current graphic.
 */
#include "engine/widgets/drawing/Painter.h"

#include "engine/render/Screen.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Clip.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/OpacityGroup.h"

namespace engine
{
namespace
{
constexpr float slant = 0.2f;   // how far a slanted letter leans over for each unit of height

/// Rounds a scale to a few steps, so that an animated one needs few cached pictures.
float SteadyScale(float scale)
{
    // Outside the middle range the result is a power of the square root of two: 2.5 has log2 1.32,
    // doubled 2.64, rounded 3, halved 1.5, which gives 2.83. The floor of 0.05 keeps the logarithm
    // finite for a scale of zero.
    return scale > 0.7f && scale < 1.3f ? 1 : std::exp2(std::round(std::log2(std::max(scale, 0.05f)) * 2) / 2);
}

bool IsOnTop(const SceneObject& object)
{
    const LayoutRect* rect = LayoutRect::Find(object);
    return rect && std::ranges::any_of(rect->parts.graphics, [](const auto& part) { return part && part->IsOnTop(); });
}
}

void Painter::Paint(const Canvas& canvas)
{
    PixelSize screen = Screen::Size();
    m_pixelsPerUnit = 1 / canvas.UnitsPerPixel();
    m_height = float(screen.height);
    m_screen = {{0, 0}, {float(screen.width), m_height}};
    m_canvas = &canvas.Here();
    PaintBelow(*m_canvas, 1, m_screen);
}

// Alpha and area can only shrink on the way down. Graphics are painted before the children, so
// children cover them. An object that is inactive or has no LayoutRect takes its whole subtree
// with it.
void Painter::PaintBelow(const SceneObject& object, float alpha, const Area& area)
{
    const LayoutRect* rect = LayoutRect::Find(object);
    if (!rect || !object.IsActive())
        return;
    const LayoutRect::Parts& parts = rect->parts;
    if (parts.opacity && parts.opacity->IsLive())
        alpha *= parts.opacity->Alpha();
    if (alpha <= 0)
        return;
    Area inner = area;
    if (parts.clip && parts.clip->IsLive())
    {
        // AreaOf reads the transform that SetPlace stores, so this has to come first.
        SetPlace(*rect);
        Area own = AreaOf(*rect);
        inner = {{std::max(area.min.x, own.min.x), std::max(area.min.y, own.min.y)},
            {std::min(area.max.x, own.max.x), std::min(area.max.y, own.max.y)}};
        if (inner.min.x >= inner.max.x || inner.min.y >= inner.max.y)
            return;
    }
    for (const Ref<Graphic>& graphic : parts.graphics)
        if (graphic && graphic->IsLive() && graphic->Shown().a > 0)
            Paint(*graphic, alpha, inner);
    object.ForEachChild([&](const SceneObject& child) {
        if (IsOnTop(child))
            return m_onTop.push_back(&child);
        PaintBelow(child, alpha, inner);
        // Raised objects wait until a window is done and are then painted with full alpha and the
        // whole screen as area, free of their parents' opacity and clipping. The list is taken out
        // first, because PaintBelow can append to m_onTop while the loop runs.
        if (&object == m_canvas)   // the child is a window
            for (const SceneObject* raised : std::exchange(m_onTop, {}))
                PaintBelow(*raised, 1, m_screen);
    });
}

void Painter::Paint(const Graphic& graphic, float alpha, const Area& area)
{
    SetPlace(graphic.Rect());
    m_alpha = alpha;
    m_area = area;
    if (const auto& modifiers = graphic.Rect().parts.modifiers; !modifiers.empty())
        PaintModified(graphic, modifiers);
    else
        graphic.Paint(*this);
}

void Painter::PaintModified(const Graphic& graphic, const std::vector<Ref<MeshModifier>>& modifiers)
{
    const size_t firstVertex = m_overlay.Vertices.size(), firstIndex = m_overlay.Indices.size();
    graphic.Paint(*this);
    const std::span<Overlay::Vertex> painted = std::span(m_overlay.Vertices).subspan(firstVertex);
    WidgetMesh mesh;
    for (const Overlay::Vertex& vertex : painted)
        mesh.vertices.push_back({vertex.Place, vertex.Picture, {}});
    // Mesh indices count from the graphic's own first vertex: with firstVertex 40, overlay index
    // 42 becomes 2.
    for (uint32_t index : std::span(m_overlay.Indices).subspan(firstIndex))
        mesh.indices.push_back(index - uint32_t(firstVertex));

    for (const Ref<MeshModifier>& modifier : modifiers)
        if (modifier && modifier->IsLive())
            modifier->ModifyMesh(mesh.vertices);
    // Places and picture points go back, colours don't. `painted` points into the overlay's
    // vector, so this must happen before PaintOver, whose drawing can make that vector grow and
    // move. ModifyMesh must leave at least as many vertices as it got.
    for (size_t i = 0; i < painted.size(); ++i)
    {
        painted[i].Place = mesh.vertices[i].place;
        painted[i].Picture = mesh.vertices[i].uv0;
    }
    for (const Ref<MeshModifier>& modifier : modifiers)
        if (modifier && modifier->IsLive())
            modifier->PaintOver(mesh, *this);
}

void Painter::SetPlace(const LayoutRect& rect)
{
    const SceneObject& object = rect.Here();
    Vec3 scale = object.WorldScale();
    Rotation turn = object.Turn();
    m_isPlain = turn == Rotation() && scale.x == 1 && scale.y == 1;
    auto toScreen = [&](Vec3 way) { return Vec2{way.x, -way.y} * m_pixelsPerUnit; };
    // Canvas y runs upwards and pixel y downwards, hence the flipped sign and the added screen
    // height. With 2 pixels per unit and a height of 1080, position (100, 50) becomes (200, 980).
    m_origin = toScreen(object.Position()) + Vec2{0, m_height};
    m_right = m_isPlain ? Vec2{m_pixelsPerUnit, 0} : toScreen(turn * Vec3{scale.x, 0, 0});
    m_up = m_isPlain ? Vec2{0, -m_pixelsPerUnit} : toScreen(turn * Vec3{0, scale.y, 0});
    m_detail = m_pixelsPerUnit * (m_isPlain ? 1 : SteadyScale(std::max(std::abs(scale.x), std::abs(scale.y))));
}

// Takes the bounding box of all four corners, so a turned rectangle yields a larger, upright area.
// It is rounded like the corners in Fill, so that a plain picture and a clip at the same place end
// on the same pixel.
Painter::Area Painter::AreaOf(const LayoutRect& rect) const
{
    Rectangle local = rect.Rect();
    Area area{ToPixels(local.Min()), ToPixels(local.Min())};
    for (Vec2 corner : {local.Max(), Vec2{local.x, local.Max().y}, Vec2{local.Max().x, local.y}})
    {
        Vec2 place = ToPixels(corner);
        area = {{std::min(area.min.x, place.x), std::min(area.min.y, place.y)},
            {std::max(area.max.x, place.x), std::max(area.max.y, place.y)}};
    }
    return {{std::round(area.min.x), std::round(area.min.y)}, {std::round(area.max.x), std::round(area.max.y)}};
}

// Triangles

void Painter::Use(const Ref<Texture>& texture, uint32_t indices)
{
    // Successive draws with the same texture and clip area share a piece. A caller must then push
    // exactly as many indices as it announced, as Count is what assigns them to the piece.
    if (m_overlay.Pieces.empty() || m_overlay.Pieces.back().Picture != texture ||
        m_overlay.Pieces.back().ClipMin != m_area.min || m_overlay.Pieces.back().ClipMax != m_area.max)
        m_overlay.Pieces.push_back({texture, m_area.min, m_area.max});
    m_overlay.Pieces.back().Count += indices;
}

void Painter::AddCorner(Vec2 place, Vec2 picture, const Colour& colour)
{
    auto byte = [](float share) { return uint8_t(Limit01(share) * 255 + 0.5f); };
    m_overlay.Vertices.push_back(
        {place, picture, byte(colour.r), byte(colour.g), byte(colour.b), byte(colour.a * m_alpha)});
}

void Painter::AddQuad(
    const Picture& picture, const std::array<Vec2, 4>& corners, Vec2 from, Vec2 to, const Colour& colour)
{
    // Quads wholly outside the area are dropped before Use, so they start no piece.
    auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    if (!picture.texture || right <= m_area.min.x || left >= m_area.max.x || bottom <= m_area.min.y ||
        top >= m_area.max.y)
        return;
    Use(picture.texture, 6);
    auto first = uint32_t(m_overlay.Vertices.size());
    AddCorner(corners[0], picture.At(from), colour);
    AddCorner(corners[1], picture.At({to.x, from.y}), colour);
    AddCorner(corners[2], picture.At(to), colour);
    AddCorner(corners[3], picture.At({from.x, to.y}), colour);
    for (uint32_t corner : {0, 1, 2, 0, 2, 3})
        m_overlay.Indices.push_back(first + corner);
}

void Painter::Fill(const Picture& picture, const Rectangle& place, const Colour& colour, const Rectangle* crop)
{
    if (place.width <= 0 || place.height <= 0)
        return;
    Vec2 min = place.Min(), max = place.Max();
    if (crop)
    {
        min = {std::max(min.x, crop->x), std::max(min.y, crop->y)};
        max = {std::min(max.x, crop->Max().x), std::min(max.y, crop->Max().y)};
        if (min.x >= max.x || min.y >= max.y)
            return;
    }
    // Local y runs upwards but picture shares run downwards. Cropping a place of height 10 to its
    // lower half gives vertical shares from 0.5 to 1. The size check above keeps the divisions
    // valid.
    auto shareOf = [&](Vec2 point) {
        return Vec2{(point.x - place.x) / place.width, 1 - (point.y - place.y) / place.height};
    };
    std::array<Vec2, 4> corners{ToPixels({min.x, max.y}), ToPixels(max), ToPixels({max.x, min.y}), ToPixels(min)};
    // Two plain rectangles with a common edge round it to the same pixel, so no gap or blended
    // seam appears between them.
    if (m_isPlain)
        for (Vec2& corner : corners)
            corner = {std::round(corner.x), std::round(corner.y)};
    AddQuad(picture, corners, shareOf({min.x, max.y}), shareOf({max.x, min.y}), colour);
}

void Painter::Fill(const Rectangle& place, const Colour& colour)
{
    Fill(Atlas::Current().White(m_overlay.Pieces.empty() ? nullptr : m_overlay.Pieces.back().Picture), place, colour);
}

void Painter::Cut(const Picture& picture, const Rectangle& place, std::span<const Vec2> corners, const Colour& colour)
{
    std::vector<WidgetMesh::Vertex> polygon;
    for (Vec2 corner : corners)
        polygon.push_back({.place = ToPixels(place.Min() + place.Size() * corner), .uv2 = {corner.x, 1 - corner.y}});
    Polygon(picture, polygon, colour);
}

// Unlike in Fill, the places are already screen pixels. The triangles form a fan around corner 0,
// which is why the outline must be convex: five corners give 0 1 2, 0 2 3 and 0 3 4, nine indices.
void Painter::Polygon(const Picture& picture, std::span<const WidgetMesh::Vertex> corners, const Colour& colour)
{
    if (!picture.texture || corners.size() < 3)
        return;
    Use(picture.texture, uint32_t(corners.size() - 2) * 3);
    auto first = uint32_t(m_overlay.Vertices.size());
    for (const WidgetMesh::Vertex& corner : corners)
        AddCorner(corner.place, picture.At(corner.uv2), colour);
    for (uint32_t i = 2; i < corners.size(); ++i)
        for (uint32_t corner : {0u, i - 1, i})
            m_overlay.Indices.push_back(first + corner);
}

void Painter::Letter(const TextLayout::Letter& letter, Vec2 pen, const Colour& colour)
{
    float pixelSize = letter.size * m_detail;
    Vec2 place = ToPixels(pen);
    // Plain text is placed in quarter pixels across. For x = 10.3, quarters is 41: the lowest two
    // bits pick the glyph drawn for a shift of one quarter, and 41 / 4 rounded down puts it at
    // pixel 10. Floor keeps this right for negative x too.
    float quarters = m_isPlain ? std::floor(place.x * 4 + 0.5f) : 0;
    const Atlas::DrawnGlyph& drawn = Atlas::Current().Glyph(letter.glyph, pixelSize, int(quarters) & 3);
    if (!drawn.picture.texture)
        return;

    Vec2 right{1, 0}, down{0, 1};   // for one pixel of the letter's picture
    if (m_isPlain)
        place = {std::floor(quarters / 4), std::round(place.y)};
    else
    {
        // The glyph was drawn at the stepped scale, so this stretches it to the real one. At scale
        // 2.5 the picture is made for 2.83, and each of its pixels covers 0.88 on the screen.
        right = m_right / m_detail;
        down = m_up / -m_detail;
    }
    auto corner = [&](int x, int y) {
        // y is negative above the pen, so the top leans right and anything below leans left: 10
        // pixels up moves a corner 2 to the right.
        float lean = letter.isSlanted ? -float(y) * slant : 0;
        return place + right * (float(x) + lean) + down * float(y);
    };
    int x = drawn.left, y = drawn.top, width = drawn.picture.width, height = drawn.picture.height;
    AddQuad(drawn.picture, {corner(x, y), corner(x + width, y), corner(x + width, y + height), corner(x, y + height)},
        {0, 0}, {1, 1}, colour);
}
}
