/*
 * Builds closed contours for the rasteriser from arcs and straight pieces. Outlines with a hole
 * come back as two contours of opposite winding, which the rasteriser's signed sums turn into a
 * gap. Line and Edge share Mitre, which says how far a corner moves so that both adjoining sides
 * shift by the same distance.
 */
#include "engine/widgets/drawing/Shapes.h"

namespace engine::shapes
{
namespace
{
constexpr int cornersOfACircle = 128;
constexpr float longestMitre = 4;   // in half line widths

Vec2 OnCircle(Vec2 middle, float radius, float angle)
{
    return middle + Vec2{std::sin(angle * toRadians), -std::cos(angle * toRadians)} * radius;
}

void AddArc(Contour& contour, Vec2 middle, float radius, float from, float to)
{
    // A quarter turn gets 32 pieces and 33 points, both ends included. When `to` is less than
    // `from` the arc runs backwards, which Ring uses for its inner side.
    int pieces = std::max(2, int(std::abs(to - from) / 360 * cornersOfACircle));
    for (int i = 0; i <= pieces; ++i)
        contour.push_back(OnCircle(middle, radius, from + (to - from) * float(i) / float(pieces)));
}

/// Returns the mitre offset at a corner, for a line offset of 1.
Vec2 Mitre(Vec2 before, Vec2 corner, Vec2 behind)
{
    // The normal points to the left of travel, which is outwards for a contour clockwise on the
    // screen. At a right-angled corner going right and then down, the result is (1, -1), 1.41
    // long. Sharper corners are capped at longestMitre, and a line that doubles straight back
    // falls back to one side's normal.
    auto normal = [](Vec2 way) { return Normalised(Vec2{way.y, -way.x}); };
    Vec2 a = normal(corner - before), b = normal(behind - corner);
    Vec2 middle = Normalised(a + b);
    if (middle == Vec2())
        return a;
    return middle * std::min(1 / std::max(Dot(middle, a), 0.001f), longestMitre);
}

Contour Widened(const Contour& closed, float distance)
{
    Contour widened;
    for (size_t i = 0; i < closed.size(); ++i)
        widened.push_back(closed[i] +
            Mitre(closed[(i + closed.size() - 1) % closed.size()], closed[i], closed[(i + 1) % closed.size()]) *
                distance);
    return widened;
}
}

Contour Box(const Rectangle& box, std::array<float, 4> cut)
{
    float right = box.x + box.width, bottom = box.y + box.height;
    Contour contour{{box.x, box.y + cut[0]}, {box.x + cut[0], box.y}, {right - cut[1], box.y}, {right, box.y + cut[1]},
        {right, bottom - cut[2]}, {right - cut[2], bottom}, {box.x + cut[3], bottom}, {box.x, bottom - cut[3]}};
    // An uncut corner yields the same point twice, which would give Mitre an edge without
    // direction. With no cuts, eight points become four. std::unique doesn't compare the last with
    // the first, hence the check below.
    contour.erase(std::unique(contour.begin(), contour.end()), contour.end());
    if (contour.back() == contour.front())
        contour.pop_back();
    return contour;
}

Contour RoundBox(const Rectangle& box, float radius)
{
    Contour contour;
    float left = box.x + radius, right = box.x + box.width - radius;
    float top = box.y + radius, bottom = box.y + box.height - radius;
    AddArc(contour, {left, top}, radius, 270, 360);
    AddArc(contour, {right, top}, radius, 0, 90);
    AddArc(contour, {right, bottom}, radius, 90, 180);
    AddArc(contour, {left, bottom}, radius, 180, 270);
    return contour;
}

Contour Circle(Vec2 middle, float radius, float from, float to)
{
    Contour contour;
    if (to - from < 360)
        contour.push_back(middle);
    AddArc(contour, middle, radius, from, to);
    return contour;
}

std::vector<Contour> Ring(Vec2 middle, float radius, float width, float from, float to)
{
    Contour outer, inner;
    AddArc(outer, middle, radius, from, to);
    AddArc(inner, middle, radius - width, to, from);
    // A whole ring needs two contours. A part is one: out along the outer arc, back along the
    // inner.
    if (to - from >= 360)
        return {outer, inner};
    outer.insert(outer.end(), inner.begin(), inner.end());
    return {outer};
}

Contour Line(const Contour& points, float width)
{
    Contour left, right;
    for (size_t i = 0; i < points.size(); ++i)
    {
        // An end has one neighbour, so the other is its mirror image, which makes the end square.
        // This needs at least two points.
        Vec2 before = i > 0 ? points[i - 1] : points[i] * 2 - points[i + 1];
        Vec2 behind = i + 1 < points.size() ? points[i + 1] : points[i] * 2 - points[i - 1];
        Vec2 side = Mitre(before, points[i], behind) * (width / 2);
        left.push_back(points[i] + side);
        right.push_back(points[i] - side);
    }
    left.insert(left.end(), right.rbegin(), right.rend());
    return left;
}

std::vector<Contour> Edge(const Contour& closed, float width)
{
    Contour inner = Widened(closed, -width / 2);
    // Reversed, so that the inner contour cuts a hole into the outer one.
    std::ranges::reverse(inner);
    return {Widened(closed, width / 2), inner};
}
}
