/*
 * Checks how a widget turns a value into fill, sprite, alpha or size, and how a view measures
 * itself and finds its widgets. The constructor writes the sprite atlases and the template of the
 * Stat window before UITest::SetUp runs, and SetUp then opens that window. The tests read its
 * widgets by name through Widget, except the measuring test, which writes and opens a window of
 * its own.
 */
#include "game/ui/framework/views/KELWidget.h"

#include "engine/widgets/Image.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/ui/KELWindow.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

class KELWidgetTest : public UITest
{
protected:
    KELWidgetTest()
    {
        managerFields = R"("texturesPath": "UI/Textures")";
        Write("resources/UI/Textures.sprites.json", R"({ "nut": { "shapes": [{ "circle": [32, 32, 28] }] } })");
        Write("resources/UI/Secret.sprites.json", R"({ "plan": { "shapes": [] } })");
        Window(KELWindow::Stat, R"("VNController": {}, "children": [
            { "name": "Bar", "rect": { "size": [100, 20] }, "Image": { "filled": "Horizontal" } },
            { "name": "Icon", "rect": { "size": [40, 40] }, "Image": {} },
            { "name": "Panel", "KELView": { "type": "Item" }, "VNController": {}, "children": [{ "name": "Inner", "Text": {} }] },
            { "name": "Icon", "rect": { "size": [20, 20] }, "Text": { "text": "the second one" } }])");
    }
    void SetUp() override
    {
        UITest::SetUp();
        stat = Open(KELWindow::Stat);
    }
    KELWidget& Widget(const std::string& name) { return *stat->View().GetWidget(name); }

    Ref<KELController> stat;
};

TEST_F(KELWidgetTest, TheKindOfAValueDecidesHowItIsShown)
{
    KELWidget& bar = Widget("Bar");
    // An int and a double count as percent, so 50 gives 0.5 and the double 0.5 gives 0.005. A
    // float is the fraction itself, so the suffix f matters here.
    for (auto [value, fill] : std::initializer_list<std::pair<Value, float>>{{50, 0.5f}, {0.25f, 0.25f}, {0.5, 0.005f}})
    {
        bar.Set(value);
        EXPECT_NEAR(bar.Fill(), fill, 1e-6) << value.Text();
    }
    bar.Set("nut");
    EXPECT_TRUE(bar.Image()->Sprite());
    bar.Set("../Secret/plan");
    EXPECT_FALSE(bar.Image()->Sprite()) << "a name leads nowhere else";

    bar.Set(Colour{1, 0, 0, 0.5f});
    bar.Set(Vec2{30, -10});
    // The fourth part of the colour becomes the alpha, and the negative height is cut to 0. The
    // fill is still the 0.005 from the last round of the loop.
    EXPECT_EQ(bar.Alpha(), 0.5f);
    EXPECT_EQ(bar.Size(), Vec2(30, 0));
    EXPECT_NEAR(bar.Fill(), 0.005f, 1e-6);
    bar.SetScale({-2, -2}, true);
    EXPECT_EQ(bar.Scale(), Vec3(0, 0, 1));
}

TEST_F(KELWidgetTest, AViewMeasuresItsWidgetsAndItsPlace)
{
    Window(KELWindow::Ranks, R"("children": [{ "name": "Group", "rect": { "position": [100, 10] }, "children": [
        { "name": "Card", "rect": { "position": [20, 5] }, "KELView": { "type": "Item" }, "children": [
            { "name": "A", "rect": { "position": [-50, 0], "size": [20, 10] }, "Image": {} },
            { "name": "B", "rect": { "position": [30, 40], "pivot": [0, 0], "size": [10, 10] }, "Image": {} }] }] }])");
    const KELView& card = Open(KELWindow::Ranks)->Children().at(0)->View();
    // A is centred on its position and spans -60 to -40 by -5 to 5. B has its pivot in the corner
    // and spans 30 to 40 by 40 to 50. Together that is 100 by 55.
    EXPECT_EQ(card.GetSize(), Vec2({100, 55}));
    EXPECT_EQ(card.GetScreenPosition(), Vec3({960 + 120, 540 + 15, 0})) << "the root's origin is its lower left corner";
}

TEST_F(KELWidgetTest, AViewHasTheWidgetsThatBelongToNoOther)
{
    // Bar and both Icons count. Panel is a view itself, so neither it nor its Inner text does.
    EXPECT_EQ(stat->View().Widgets().size(), 3u);
    EXPECT_FALSE(stat->View().GetWidget("Inner"));
    EXPECT_TRUE(Widget("Icon").IsText()) << "of two with one name the last one";
    stat->View().HideWidget("Icon");
    EXPECT_EQ(stat->View().Widgets()[1]->Alpha(), 0) << "but what is hidden is the first one";
    EXPECT_EQ(KELWidget::GetBordered("a|b|c", "|").value, "b");
    EXPECT_EQ(KELWidget::GetBordered("a", "|").value, "a");
}
