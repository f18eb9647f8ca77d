#pragma once

#include "engine/base/maths/Math.h"

#include <cstdint>
#include <vector>

namespace engine
{
using Contour = std::vector<Vec2>;   // closed

/// An anti-aliasing rasteriser, y downwards. Contours of one shape with the opposite winding are holes.
class Raster
{
public:
    Raster(int width, int height);

    void Fill(const std::vector<Contour>& shape, const Colour& colour);
    /// Erases `share` of what the shape covers.
    void CutOut(const std::vector<Contour>& shape, float share);
    void CutOut(const Raster& shape, float share);
    void Lay(const Raster& over);

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    /// Four bytes each. Pixels that nothing covers have the colour of their neighbours, for smooth edges.
    std::vector<uint8_t> Pixels() const;

private:
    struct Pixel   // premultiplied alpha
    {
        float r = 0, g = 0, b = 0, a = 0;
    };
    template<class F> void ForEachCovered(const std::vector<Contour>& shape, F function);

    int m_width, m_height;
    std::vector<Pixel> m_pixels;
};
}
