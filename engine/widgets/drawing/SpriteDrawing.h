#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/text/Json.h"
#include "engine/widgets/drawing/Raster.h"

namespace engine
{
/// Shapes on a grid, y downwards, as a table of sprites describes them.
class SpriteDrawing
{
public:
    /// `file` names the table; other sprites are found beside it.
    SpriteDrawing(const Json& description, const std::string& file);

    Vec2 Size() const { return m_size; }
    Vec4 Border() const { return m_border; }
    std::vector<uint8_t> Draw(int width, int height) const;

private:
    struct Frame;
    void DrawInto(Raster& raster, const Frame& frame) const;
    void DrawShape(Raster& raster, const Frame& frame, const Json& shape) const;
    void DrawOther(Raster& raster, const Frame& frame, const Json& shape) const;
    bool HasHoles() const;

    Json m_shapes;
    std::string m_file;
    std::string m_folder;
    Vec2 m_canvas{64, 64};
    Vec2 m_size;
    Vec4 m_border;
};
}
