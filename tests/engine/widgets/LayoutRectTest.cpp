/*
 * Checks how anchors, pivot, position and size become a rectangle on a 1920 × 1080 canvas, and
 * back. Show() builds a tree from JSON, Rect() gives access to the layout values and Place() to
 * the resulting rectangle. Later tests write single values, change the parent or resize the
 * screen, and expect the other values to agree without waiting for a frame.
 */
#include "tests/engine/widgets/WidgetsTest.h"

using namespace engine;

class LayoutRectTest : public WidgetsTest
{
};

TEST_F(LayoutRectTest, AnchorsPivotPositionAndSizeGiveThePlace)
{
    struct Case
    {
        const char* rect;
        Rectangle place;
        // Distances of the lower left and upper right corners from the same corners of the anchor
        // area. In the third case the centre is (305, 147) and the size 380 × 190, so the corners
        // are (115, 52) and (495, 242), against (100, 50) and (500, 250).
        Vec2 offsetMin, offsetMax;
    };
    // Their parent is 400 × 200 and stands at (100, 50).
    constexpr Case cases[] = {
        {R"({ "size": [40, 20] })", {280, 140, 40, 20}, {-20, -10}, {20, 10}},
        {R"({ "anchor": "fill" })", {100, 50, 400, 200}, {0, 0}, {0, 0}},
        {R"({ "anchor": "fill", "position": [5, -3], "size": [-20, -10] })", {115, 52, 380, 190}, {15, 2}, {-5, -8}},
        {R"({ "anchor": "topRight", "pivot": [1, 1], "position": [-10, -10], "size": [60, 30] })", {430, 210, 60, 30},
            {-70, -40}, {-10, -10}},
        {R"({ "anchor": [0, 0.5, 0.25, 0.5], "pivot": [0, 0], "position": [7, 0], "size": [0, 24] })",
            {107, 150, 100, 24}, {7, 0}, {7, 24}},
        {R"({ "anchor": "left", "pivot": [1.5, 0], "size": [20, 10] })", {70, 150, 20, 10}, {-30, 0}, {-10, 10}},
    };
    for (const Case& one : cases)
    {
        Show(
            R"({ "name": "A", "rect": { "anchor": "bottomLeft", "pivot": [0.25, 0.5], "position": [200, 150], "size": [400, 200] },
                  "children": [{ "name": "B", "rect": )" +
            std::string(one.rect) + "}] }");
        EXPECT_EQ(Place("A/B"), one.place) << one.rect;
        EXPECT_EQ(Rect("A/B").OffsetMin(), one.offsetMin) << one.rect;
        EXPECT_EQ(Rect("A/B").OffsetMax(), one.offsetMax) << one.rect;
        Stop();
    }
}

TEST_F(LayoutRectTest, WritingOneValueKeepsTheOthersConsistent)
{
    Show(
        R"({ "name": "A", "rect": { "anchor": "fill", "size": [-100, -100] }, "children": [{ "name": "B", "rect": { "anchor": "fill" } }] })");
    LayoutRect& a = Rect("A");
    // A reaches from (50, 50) to (1870, 1030). Moving one corner leaves the other in place, so the
    // size becomes 1670 × 930.
    a.SetOffsetMin({200, 100});
    EXPECT_EQ(Place("A"), Rectangle(200, 100, 1670, 930));
    a.SetOffsetMax({-20, -80});
    EXPECT_EQ(Place("A/B"), Rectangle(200, 100, 1700, 900));   // what hangs in it follows at once
    a.SetSize({1000, 900});
    EXPECT_EQ(a.SizeDelta(), Vec2(-920, -180));

    a.SetPivot({0, 0});
    EXPECT_EQ(Place("A/B").Size(), a.Size());
    a.Here().SetLocalPosition({30, 40, 5});   // from the parent's pivot
    EXPECT_EQ(a.AnchoredPosition3(), Vec3(30, 40, 5));
    a.SetAnchoredPosition({50, 60});
    EXPECT_EQ(a.Here().LocalPosition(), Vec3(50, 60, 5));
}

TEST_F(LayoutRectTest, ANewParentKeepsThePlaceOnTheScreenOrTheLayoutValues)
{
    constexpr const char* tree = R"(
        { "name": "A", "rect": { "anchor": "bottomLeft", "pivot": [0, 0], "size": [400, 200] }, "children": [
            { "name": "C", "rect": { "anchor": [0, 0, 1, 0], "pivot": [0.5, 0], "size": [-40, 50] } }] },
        { "name": "B", "scale": [2, 2, 1], "rect": { "size": [300, 300] } })";
    for (Keep keep : {Keep::World, Keep::Local})
    {
        Show(tree);
        Ref<SceneObject> child = root->Find("A/C");
        child->SetParent(root->Find("B"), keep);
        if (keep == Keep::World)
        {
            // C is 400 - 40 = 360 wide and begins at 20. Under B, which is scaled by 2, it needs a
            // local scale of 0.5 to look the same.
            EXPECT_EQ(Place("B/C").Min(), Vec2(20, 0));
            EXPECT_EQ(child->WorldScale(), Vec3(1, 1, 1));
            EXPECT_EQ(Rect("B/C").Size(), Vec2(360, 50));
            child->SetParent(root->Find("A"), keep);
            EXPECT_EQ(Rect("A/C").AnchoredPosition(), Vec2(0, 0));
            EXPECT_EQ(Rect("A/C").SizeDelta(), Vec2(-40, 50));
        }
        else
            EXPECT_EQ(Rect("B/C").Size(), Vec2(260, 50));
        Stop();
    }
}

TEST_F(LayoutRectTest, TheCanvasFillsEveryScreen)
{
    struct Case
    {
        PixelSize screen;
        float match;
        // Match blends the units per pixel of width and height linearly: 960 × 1080 gives 1920 /
        // 960 = 2 and 1080 / 1080 = 1, so 0.5 yields 1.5.
        float unitsPerPixel;
        Vec2 size;
    };
    Show(R"({ "name": "A", "rect": { "anchor": "fill" } })");
    for (auto [screen, match, unitsPerPixel, size] :
        {Case{{1280, 720}, 0, 1.5f, {1920, 1080}}, {{1440, 1080}, 0, 4 / 3.f, {1920, 1440}},
            {{2400, 1080}, 1, 1, {2400, 1080}}, {{960, 1080}, 0.5f, 1.5f, {1440, 1620}}})
    {
        canvas->SetMatch(match);
        Screen::SetSize(screen);
        EXPECT_FLOAT_EQ(canvas->UnitsPerPixel(), unitsPerPixel);
        EXPECT_FLOAT_EQ(Rect("A").Width(), size.x);
        EXPECT_FLOAT_EQ(Rect("A").Height(), size.y);
    }
}
