/*
 * Checks rows, grids and fitted sizes by the places and heights that result from them. Show() lays
 * a tree out at once; after later changes the tests call UpdateNow() on the canvas before they
 * read a value. One such call has to take in all changes since the last one and carry sizes from
 * the innermost children to the outermost parent.
 */
#include "engine/widgets/Layouts.h"
#include "tests/engine/widgets/WidgetsTest.h"

using namespace engine;

class LayoutsTest : public WidgetsTest
{
protected:
    SceneObject& AddItem(std::string_view path, Vec2 size)
    {
        SceneObject& item = MakeObject("Item", root->Find(path));
        LayoutRect::Of(item).SetSizeDelta(size);
        return item;
    }
};

TEST_F(LayoutsTest, RowsAndGridsPlaceTheirChildren)
{
    // Centred, the row is 50 + 30 + 10 + 2 * 5 = 100 wide and begins at (200 - 100) / 2 = 50. In
    // the grid, three cells with gaps of 10 fill the 200 exactly; with gaps of 11 they need 202,
    // so the third moves to the next line.
    struct Case
    {
        const char* layout;
        std::vector<Vec2> places;   // lower left corners, from the upper left corner of the parent
    };
    // Three children of 50 × 20, 30 × 40 and 10 × 10 in a parent of 200 × 100.
    const Case cases[] = {
        {R"("RowLayout": { "spacing": 5 })", {{0, -20}, {55, -40}, {90, -10}}},
        {R"("RowLayout": { "spacing": 5, "align": "Center" })", {{50, -60}, {105, -70}, {140, -55}}},
        {R"("RowLayout": { "spacing": -5, "vertical": true, "margins": [10, 20, 30, 4], "align": "BottomRight" })",
            {{120, -56}, {140, -91}, {160, -96}}},
        {R"("GridLayout": { "cell": [60, 20], "spacing": [10, 5] })", {{0, -20}, {70, -20}, {140, -20}}},
        {R"("GridLayout": { "cell": [60, 20], "spacing": [11, 5] })", {{0, -20}, {71, -20}, {0, -45}}},
        {R"("GridLayout": { "cell": [60, 20], "columns": 1, "align": "Top" })", {{70, -20}, {70, -40}, {70, -60}}},
        {R"("GridLayout": { "cell": [60, 20], "rows": 1, "align": "Bottom" })", {{10, -100}, {70, -100}, {130, -100}}},
    };
    for (const Case& one : cases)
    {
        // "Off" is inactive and must take no room. The pivot of "1" lies in a corner, which must
        // not shift its place, since layouts go by edges.
        Show(R"({ "name": "A", "rect": { "anchor": "topLeft", "pivot": [0, 1], "size": [200, 100] }, )" +
            std::string(one.layout) + R"(,
            "children": [ { "name": "0", "rect": { "size": [50, 20] } }, { "name": "Off", "active": false, "rect": { "size": [50, 20] } },
                { "name": "1", "rect": { "size": [30, 40], "pivot": [1, 0] } }, { "name": "2", "rect": { "size": [10, 10] } } ] })");
        for (size_t i = 0; i < 3; ++i)
            EXPECT_EQ(Place("A/" + std::to_string(i)).Min(), Vec2(0, 1080) + one.places[i]) << one.layout << i;
        Stop();
    }
}

TEST_F(LayoutsTest, AListCanBeEmptiedAndFilledInOneCall)
{
    Show(R"({ "name": "List", "rect": { "anchor": "topLeft", "pivot": [0, 1], "size": [100, 0] },
              "RowLayout": { "vertical": true, "spacing": 2 }, "FitContent": { "height": true } })");
    AddItem("List", {100, 30});
    AddItem("List", {100, 30});
    canvas->UpdateNow();
    EXPECT_EQ(Rect("List").Height(), 62);

    for (const Ref<SceneObject>& item : root->Find("List")->Children())
        Destroy(item);
    // The destroyed items must no longer count, though no update has run since: the height is 25,
    // not 62 or more.
    SceneObject& only = AddItem("List", {100, 25});
    canvas->UpdateNow();
    EXPECT_EQ(Rect("List").Height(), 25);
    EXPECT_EQ(LayoutRect::Of(only).AnchoredPosition(), Vec2(50, -12.5f));

    SceneObject& second = AddItem("List", {100, 10});
    // Moved to the front, the new item pushes the other down by its height and the spacing: 10 + 2
    // + 12.5 = 24.5.
    second.MoveToIndex(0);
    canvas->UpdateNow();
    EXPECT_EQ(LayoutRect::Of(only).AnchoredPosition().y, -24.5f);
    second.SetActive(false);
    canvas->UpdateNow();
    EXPECT_EQ(LayoutRect::Of(only).AnchoredPosition().y, -12.5f);
    second.SetActive(true);
    second.SetParent(canvas->Here());
    canvas->UpdateNow();
    EXPECT_EQ(Rect("List").Height(), 25);
}

TEST_F(LayoutsTest, SizesFollowTheContentThroughSeveralLevels)
{
    Show(
        R"({ "name": "Page", "RowLayout": { "vertical": true, "spacing": 10 }, "FitContent": { "width": true, "height": true }, "children": [
        { "name": "Row", "RowLayout": { "spacing": 4, "margins": [1, 2, 3, 4] }, "FitContent": { "width": true, "height": true }, "children": [
            { "name": "A", "rect": { "size": [20, 30] } }, { "name": "B", "rect": { "size": [40, 10] } } ] },
        { "name": "Rest", "rect": { "size": [50, 7] }, "LayoutHint": {} } ] })");
    EXPECT_EQ(Rect("Page/Row").Size(), Vec2(68, 36));
    EXPECT_EQ(Rect("Page").Size(), Vec2(68, 53));

    // Row grows to 20 + 4 + 60 + 1 + 3 = 88 by 50 + 2 + 4 = 56, and Page follows in the same
    // update with 56 + 10 + 7 = 73.
    Rect("Page/Row/B").SetSize({60, 50});
    canvas->UpdateNow();
    EXPECT_EQ(Rect("Page").Size(), Vec2(88, 73));
    EXPECT_EQ(Place("Page/Rest").y + 7, Place("Page").y + 7);   // at the lower end

    Get<LayoutHint>("Page/Rest").SetLeftOut(true);
    canvas->UpdateNow();
    EXPECT_EQ(Rect("Page").Size(), Vec2(88, 56));
}

TEST_F(LayoutsTest, WithoutALayoutASizeEnclosesWhatCodeHasPlaced)
{
    Show(R"({ "name": "Panel", "rect": { "size": [100, 0] }, "FitContent": { "height": true }, "children": [
        { "name": "Row", "rect": { "anchor": "bottom", "position": [0, 60], "size": [100, 120] } } ] })");
    EXPECT_EQ(Rect("Panel").Height(), 120);
    LayoutRect& row = LayoutRect::Of(AddItem("Panel", {100, 40}));
    // Anchored to the lower edge, the row keeps its distance from it while the panel grows. It
    // reaches from 120 to 160, later from 130 to 170, and the gap below it counts as well.
    row.SetAnchors({0.5f, 0}, {0.5f, 0});
    row.SetAnchoredPosition({0, 140});
    canvas->UpdateNow();
    EXPECT_EQ(Rect("Panel").Height(), 160);
    row.SetAnchoredPosition({0, 150});
    canvas->UpdateNow();
    EXPECT_EQ(Rect("Panel").Height(), 170);
}
