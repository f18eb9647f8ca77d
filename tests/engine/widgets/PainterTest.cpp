/*
 * Paints a small tree into an Overlay and reads the vertices, four for each image, in drawing
 * order. Frame comes after its neighbour although it stands first in the tree, yet before the
 * window that follows the list.
 */
#include "engine/widgets/drawing/Painter.h"
#include "engine/render/Overlay.h"
#include "tests/engine/widgets/WidgetsTest.h"

using namespace engine;

using PainterTest = WidgetsTest;

TEST_F(PainterTest, WhatIsOnTopIsWholeAndOpaqueButBelowOtherWindows)
{
    Show(R"(
        { "name": "List", "rect": { "size": [100, 100] }, "Clip": {}, "children": [
            { "name": "Dimmed", "rect": { "anchor": "fill" }, "OpacityGroup": { "alpha": 0.5 }, "children": [
                { "name": "Frame", "rect": { "size": [120, 120] }, "Image": { "color": "#FF0000", "onTop": true } }] },
            { "name": "Neighbour", "rect": { "size": [50, 50] }, "Image": { "color": "#00FF00" } }] },
        { "name": "Window", "rect": { "size": [50, 50] }, "Image": { "color": "#0000FF" } })");
    Overlay overlay;
    Painter(overlay).Paint(*canvas);

    constexpr size_t corners = 4;   // of each image
    ASSERT_EQ(overlay.Vertices.size(), 3 * corners);
    EXPECT_EQ(overlay.Vertices[0].Green, 255);
    const Overlay::Vertex& frame = overlay.Vertices[corners];
    EXPECT_EQ(frame.Red, 255);
    EXPECT_EQ(frame.Alpha, 255);
    // Frame is 120 wide around the centre of the canvas, so its corner lies outside the list,
    // which begins at (910, 490).
    EXPECT_EQ(frame.Place, Vec2(960 - 60, 540 - 60));
    EXPECT_EQ(overlay.Pieces.at(1).ClipMin, Vec2()) << "the list cuts it off";
    EXPECT_EQ(overlay.Vertices[2 * corners].Blue, 255);
}
