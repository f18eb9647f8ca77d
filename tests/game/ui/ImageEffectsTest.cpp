/*
 * Checks two effects on an image by the vertices that the painter puts out, without comparing
 * pixels. ShowImage() builds a scene with one white image and the effect under test, Painted()
 * paints the canvas into an Overlay, and the tests read texture places or colours from its
 * vertices. The image is 200 × 100 in the middle of the screen and so covers 860 to 1060 across
 * and 490 to 590 down.
 */
#include "engine/render/Texture.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/drawing/Painter.h"
#include "game/ui/framework/parts/ShineLineController.h"
#include "game/ui/framework/parts/VNSpriteSheetAnimation.h"
#include "tests/engine/widgets/WidgetsTest.h"

using namespace engine;
using namespace KV;

namespace
{
class ImageEffectsTest : public WidgetsTest
{
protected:
    /// Shows an image of 200 × 100 in the middle of the screen, with more components.
    void ShowImage(const std::string& components)
    {
        Show(R"({ "name": "Image", "rect": { "size": [200, 100] }, "Image": {}, )" + components + " }");
        // Every byte is 255, so the texture is opaque white and a vertex takes a colour only from
        // the effect.
        sprite = Sprite::Make(New<Texture>(40, 20, std::vector<uint8_t>(40 * 20 * 4, 255)));
        Get<Image>("Image").SetSprite(sprite);
    }

    Overlay Painted()
    {
        Overlay overlay;
        Painter(overlay).Paint(*canvas);
        return overlay;
    }

    /// Returns the painted part of a sheet of 4 × 2 cells: column, row, and the size in cells.
    Rectangle PaintedCells(Vec2 grid = {4, 2})
    {
        const Overlay overlay = Painted();
        // The copy is looked up by the size of the whole sheet: with 4 × 2 cells of 200 × 100 that
        // is 800 × 200. A grid that does not fit the animation would compare with another copy's
        // place.
        const Picture& whole = sprite->For(Vec2{200, 100} * grid);   // the atlas has a copy for each size
        auto cell = [&](int vertex) {
            const Vec2 share = (overlay.Vertices.at(vertex).Picture - whole.min) / (whole.max - whole.min);
            return Vec2{std::round(share.x * 4), std::round(share.y * 2)};
        };
        return {cell(0).x, cell(0).y, cell(2).x - cell(0).x, cell(2).y - cell(0).y};
    }

    Ref<Sprite> sprite;
};

TEST_F(ImageEffectsTest, ASpriteSheetFollowsTheSceneClock)
{
    ShowImage(R"("VNSpriteSheetAnimation": { "framesX": 4, "framesY": 2, "framesPerSecond": 8 })");
    // Runs up to 0.8 s of scene time, however much the setup took. At 8 frames a second that is
    // 6.4, so cell 6: column 2 of row 1. At 1.2 s it is 9.6, and cell 9 of 8 wraps to cell 1.
    Run(0.8 - Time().SceneTime());
    EXPECT_EQ(PaintedCells(), Rectangle({2, 1, 1, 1}));
    Run(0.4);
    EXPECT_EQ(PaintedCells(), Rectangle({1, 0, 1, 1})) << "it loops";

    VNSpriteSheetAnimation& animation = Get<VNSpriteSheetAnimation>("Image");
    // Switched off, the animation gives the image its whole sheet back.
    animation.Enable(false);
    Frame();
    EXPECT_EQ(PaintedCells({1, 1}), Rectangle({0, 0, 4, 2}));
    animation.ReSize(2, 1);
    animation.Enable(true);
    Frame();
    // The sheet now has two cells, each 2 × 2 in the units of PaintedCells(). The clock is just
    // past 1.2 s, so cell 9 falls on the second of the two.
    EXPECT_EQ(PaintedCells({2, 1}), Rectangle({2, 0, 2, 2}));
}

TEST_F(ImageEffectsTest, AShineMovesAcrossItsImageAndStaysInside)
{
    ShowImage(R"("AbsoluteUV2": {}, "ShineLineController": { "shineColor": "#FF0000" })");
    // The image shows only a part of its sprite, yet the shine has to run over the whole image,
    // not over that part.
    Get<Image>("Image").SetPart({0.25f, 0.5f, 0.25f, 0.25f});
    ShineLineController& shine = Get<ShineLineController>("Image");
    shine.shineMaskTexture = sprite;
    // Returns the leftmost and rightmost place of the shine. Its red has no green in it while the
    // white image does, which tells their vertices apart.
    auto coveredAt = [&](float position) {
        shine.shinePosition = position;
        std::set<float> xs;
        for (const Overlay::Vertex& vertex : Painted().Vertices)
            if (vertex.Green == 0)
                xs.insert(std::round(vertex.Place.x));
        return xs.empty() ? Vec2() : Vec2{*xs.begin(), *xs.rbegin()};
    };
    // The places fit a band as wide as the image that starts at 860 + (2 × position − 1) × 200 and
    // is clipped to the image. For 0.875 it starts at 1010 and is cut at 1060; for 1.1 it would
    // start at 1100, so nothing is painted.
    EXPECT_EQ(coveredAt(0.25f), Vec2({860, 960}));
    EXPECT_EQ(coveredAt(0.5f), Vec2({860, 1060}));
    EXPECT_EQ(coveredAt(0.875f), Vec2({1010, 1060}));
    EXPECT_EQ(coveredAt(1.1f), Vec2());
    shine.SwitchOn(false);
    EXPECT_EQ(coveredAt(0.5f), Vec2());
}

TEST_F(ImageEffectsTest, AShineLeavesTheCutCornersOfItsPlateDark)
{
    ShowImage(R"("AbsoluteUV2": {}, "ShineLineController": { "shineColor": "#FF0000", "cut": 30 })");
    Get<ShineLineController>("Image").shineMaskTexture = sprite;
    std::set<std::pair<float, float>> corners;
    for (const Overlay::Vertex& vertex : Painted().Vertices)
        if (vertex.Green == 0)
            corners.emplace(std::round(vertex.Place.x) - 860, std::round(vertex.Place.y) - 490);
    // Places count from the image's corner. The cut of 30 replaces the corners (0, 0) and (200,
    // 100) by two points each. The last two points lie where the cuts cross the diagonal between
    // those corners: (20, 10) has the sum 30, as (0, 30) and (30, 0) have.
    EXPECT_EQ(corners,
        (std::set<std::pair<float, float>>{
            {0, 30}, {30, 0}, {200, 0}, {0, 100}, {200, 70}, {170, 100}, {20, 10}, {180, 90}}));
}

TEST_F(ImageEffectsTest, WithoutLoopASheetStopsBeforeItsLastCell)
{
    ShowImage(R"("VNSpriteSheetAnimation": { "framesX": 4, "framesY": 2, "framesPerSecond": 8, "loop": false })");
    // 1.5 s are 12 frames, more than the 8 cells. The sheet stays at column 2 of row 1, which is
    // cell 6, while the last is cell 7.
    Run(1.5);
    EXPECT_EQ(PaintedCells(), Rectangle({2, 1, 1, 1}));
}
}
