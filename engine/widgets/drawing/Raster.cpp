/*
 * Turns closed contours into per-pixel coverage and blends the result into premultiplied float
 * pixels. Each call that takes a shape builds a temporary Coverage for the shape's bounding box,
 * feeds it the edges, and gets back the covered pixels with their share. Fill paints with that
 * share and CutOut erases with it, while the raster overloads combine two pictures pixel by pixel.
 * Pixels converts the result to bytes with straight alpha at the end.
 */
#include "engine/widgets/drawing/Raster.h"

namespace engine
{
namespace
{
/// Computes a shape's coverage of each pixel by accumulation: each edge adds the area to its right in the pixels that
/// it crosses, and the running sum along a row is the coverage.
class Coverage
{
public:
    Coverage(int left, int top, int width, int height)
        : m_left(left),
          m_top(top),
          m_width(width),
          m_height(height),
          m_parts(size_t(width + 2) * size_t(height))
    {
    }

    void AddLine(Vec2 from, Vec2 to)
    {
        from -= Vec2{float(m_left), float(m_top)};
        to -= Vec2{float(m_left), float(m_top)};
        // A horizontal edge adds no height, and its slope would divide by zero.
        if (from.y == to.y)
            return;
        // Downward edges add and upward ones subtract. That makes the sum return to zero behind a
        // shape, and lets a contour of opposite winding cancel the coverage inside it.
        float direction = from.y < to.y ? 1 : -1;
        if (direction < 0)
            std::swap(from, to);
        float slope = (to.x - from.x) / (to.y - from.y);
        int last = std::min(m_height, int(std::ceil(to.y)));
        for (int row = std::max(int(std::floor(from.y)), 0); row < last; ++row)
        {
            float top = std::max(float(row), from.y);
            float bottom = std::min(float(row + 1), to.y);
            float x0 = from.x + (top - from.y) * slope;
            float x1 = from.x + (bottom - from.y) * slope;
            AddInRow(&m_parts[size_t(row) * size_t(m_width + 2)], std::min(x0, x1), std::max(x0, x1),
                (bottom - top) * direction);
        }
    }

    template<class F> void ForEachCovered(F function) const
    {
        for (int row = 0; row < m_height; ++row)
        {
            float sum = 0;
            for (int x = 0; x < m_width; ++x)
            {
                sum += m_parts[size_t(row) * size_t(m_width + 2) + size_t(x)];
                // The absolute value accepts either winding, and the limit of 1 stops overlapping
                // contours from counting twice. The threshold skips what float rounding leaves
                // behind; 0.002 is about half a step of a byte.
                if (float covered = std::min(std::abs(sum), 1.f); covered > 0.002f)
                    function(m_left + x, m_top + row, covered);
            }
        }
    }

private:
    /// Part of a line within one row, from x0 to x1, as high as `height` says.
    void AddInRow(float* row, float x0, float x1, float height)
    {
        // Parts left of the box are moved to its first column rather than dropped, so a shape that
        // starts outside still fills its inside.
        x0 = std::min(std::max(0.f, x0), float(m_width));   // 0 for not-a-number, which Limit would keep
        x1 = std::min(std::max(0.f, x1), float(m_width));
        float length = x1 - x0;
        for (int x = int(x0); x <= int(x1) && x <= m_width; ++x)
        {
            float begin = std::max(x0, float(x));
            float end = std::min(x1, float(x + 1));
            // An edge from x 1.5 to 3 over a full row puts 0.083 into column 1, 0.583 into column
            // 2 and 0.333 into column 3. The running sums 0.083, 0.667 and 1 are the areas to the
            // right of the edge.
            float part = length > 0 ? (end - begin) / length : 1;
            float middle = (begin + end) / 2 - float(x);
            row[x] += height * part * (1 - middle);
            row[x + 1] += height * part * middle;
        }
    }

    int m_left, m_top, m_width, m_height;
    std::vector<float> m_parts;
};
}

Raster::Raster(int width, int height) : m_width(width), m_height(height), m_pixels(size_t(width) * size_t(height)) {}

template<class F> void Raster::ForEachCovered(const std::vector<Contour>& shape, F function)
{
    // Starting at the far corner makes a shape without points end with no width, so it returns
    // below.
    Vec2 min{float(m_width), float(m_height)}, max;
    for (const Contour& contour : shape)
        for (Vec2 corner : contour)
        {
            min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
            max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
        }
    int left = Limit(int(std::floor(min.x)), 0, m_width);
    int top = Limit(int(std::floor(min.y)), 0, m_height);
    int width = Limit(int(std::ceil(max.x)), 0, m_width) - left;
    int height = Limit(int(std::ceil(max.y)), 0, m_height) - top;
    if (width <= 0 || height <= 0)
        return;
    Coverage coverage(left, top, width, height);
    // The modulo closes the contour from its last point to its first.
    for (const Contour& contour : shape)
        for (size_t i = 0; i < contour.size(); ++i)
            coverage.AddLine(contour[i], contour[(i + 1) % contour.size()]);
    coverage.ForEachCovered([&](int x, int y, float covered) { function(m_pixels[size_t(y * m_width + x)], covered); });
}

void Raster::Fill(const std::vector<Contour>& shape, const Colour& colour)
{
    ForEachCovered(shape, [&](Pixel& pixel, float covered) {
        float a = colour.a * covered;
        pixel = {colour.r * a + pixel.r * (1 - a), colour.g * a + pixel.g * (1 - a), colour.b * a + pixel.b * (1 - a),
            a + pixel.a * (1 - a)};
    });
}

void Raster::CutOut(const std::vector<Contour>& shape, float share)
{
    ForEachCovered(shape, [&](Pixel& pixel, float covered) {
        // Scaling all four channels keeps the colour and lowers just the opacity, because the
        // colour is premultiplied.
        float rest = 1 - covered * share;
        pixel = {pixel.r * rest, pixel.g * rest, pixel.b * rest, pixel.a * rest};
    });
}

void Raster::CutOut(const Raster& shape, float share)
{
    // Pixels are matched by index, so both rasters must have the same size; the same holds for
    // Lay.
    for (size_t i = 0; i < m_pixels.size(); ++i)
    {
        Pixel& pixel = m_pixels[i];
        float rest = 1 - shape.m_pixels[i].a * share;
        pixel = {pixel.r * rest, pixel.g * rest, pixel.b * rest, pixel.a * rest};
    }
}

void Raster::Lay(const Raster& over)
{
    for (size_t i = 0; i < m_pixels.size(); ++i)
    {
        Pixel& pixel = m_pixels[i];
        const Pixel& top = over.m_pixels[i];
        float rest = 1 - top.a;
        pixel = {top.r + pixel.r * rest, top.g + pixel.g * rest, top.b + pixel.b * rest, top.a + pixel.a * rest};
    }
}

std::vector<uint8_t> Raster::Pixels() const
{
    auto byte = [](float share) { return uint8_t(Limit01(share) * 255 + 0.5f); };
    std::vector<uint8_t> bytes(m_pixels.size() * 4);
    for (int y = 0; y < m_height; ++y)
        for (int x = 0; x < m_width; ++x)
        {
            size_t i = size_t(y * m_width + x);
            Pixel colour = m_pixels[i];
            // A fully transparent pixel borrows the colour of the first neighbour that has any,
            // else white, which also avoids dividing by zero. Its own alpha of 0 is still what
            // gets written.
            for (int ny = std::max(y - 1, 0); colour.a == 0 && ny <= std::min(y + 1, m_height - 1); ++ny)
                for (int nx = std::max(x - 1, 0); colour.a == 0 && nx <= std::min(x + 1, m_width - 1); ++nx)
                    colour = m_pixels[size_t(ny * m_width + nx)];
            if (colour.a == 0)
                colour = {1, 1, 1, 1};
            bytes[i * 4] = byte(colour.r / colour.a);
            bytes[i * 4 + 1] = byte(colour.g / colour.a);
            bytes[i * 4 + 2] = byte(colour.b / colour.a);
            bytes[i * 4 + 3] = byte(m_pixels[i].a);
        }
    return bytes;
}
}
