#pragma once

#include "engine/widgets/drawing/Raster.h"

#include <array>

/// Outlines of simple shapes, y downwards. Angles are in degrees, clockwise from the top.
namespace engine::shapes
{
/// `cut`: how much of each corner is cut off, clockwise from the upper left one.
Contour Box(const Rectangle& box, std::array<float, 4> cut);
Contour RoundBox(const Rectangle& box, float radius);
/// A sector when `from` and `to` are no whole turn.
Contour Circle(Vec2 middle, float radius, float from = 0, float to = 360);
/// The width goes inwards.
std::vector<Contour> Ring(Vec2 middle, float radius, float width, float from = 0, float to = 360);
/// Mitred corners and flat ends.
Contour Line(const Contour& points, float width);
std::vector<Contour> Edge(const Contour& closed, float width);
}
