#include "game/ui/framework/text/XTextBox.h"

#include "engine/base/Creatable.h"
#include "engine/base/Text.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/text/XTextBoxPage.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

class XTextBoxTest : public UITest
{
protected:
    XTextBoxTest()
    {
        Item(KELItem::Link, R"("rect": { "anchor": "topLeft", "pivot": [0, 0.5] }, "VNController": {}, "Image": {})");
        Write("resources/Line.object.json", R"({ "rect": {}, "KELView": { "type": "Item" }, "VNController": {} })");
        Window(
            KELWindow::License, R"("XTextBox": { "main": "Main", "textLabel": "Main/Text", "separatorTemplate": "Line",
            "useSeparators": true, "linksColor": "amber" },
            "children": [{ "name": "Title", "rect": { "size": [600, 50] }, "Text": {} }, { "name": "Main", "rect": { "size": [600, 400] },
                "children": [{ "name": "Text", "rect": { "anchor": "fill" }, "Text": { "size": 30, "flow": "Wraps" } }] }])");
    }
    void SetUp() override
    {
        UITest::SetUp();
        box = Open<XTextBox>(KELWindow::License);
        text = box->View().GetWidget("Text")->Text();
    }
    std::vector<Ref<SceneObject>> Below(const std::string& layer) { return text->Here().Find(layer)->Children(); }
    Rectangle Area(const Ref<SceneObject>& link)
    {
        LayoutRect& rect = *link->Get<LayoutRect>();
        return {rect.AnchoredPosition().x, -rect.AnchoredPosition().y, rect.Width(), rect.Height()};
    }

    Ref<XTextBox> box;
    Ref<Text> text;
};

TEST_F(XTextBoxTest, ALinkLiesOverItsWordsAndIsTold)
{
    box->SetPage("start", "Rules", "Read the {,agreement,agree} first.\n\nThen drive. {odd");
    Run(0.1);
    EXPECT_EQ(box->View().GetWidget("Title")->Content(), "Rules");
    EXPECT_EQ(text->Content(), "Read the <color=#f4ae3d>agreement</color> first.\n\nThen drive. {odd");
    EXPECT_EQ(Below("Separators").size(), 1u);

    std::vector<Ref<SceneObject>> links = Below("Links");
    ASSERT_EQ(links.size(), 1u);
    Rectangle area = Area(links[0]);
    EXPECT_NEAR(area.x, text->PreferredWidth("Read the "), 4);
    EXPECT_NEAR(area.width, text->PreferredWidth("agreement "), 4);

    Listen();
    links[0]->Get<KELView>()->Click();
    EXPECT_EQ(PickByValue<std::string>(Last(KELEvent::TextBoxLink)), "agree");
}

TEST_F(XTextBoxTest, ALinkThatWrapsHasTwoAreas)
{
    box->SetPage("long", "", "Some words that stand before {,the rules of the road and of the yard,rules}");
    std::vector<Ref<SceneObject>> links = Below("Links");
    ASSERT_EQ(links.size(), 2u);
    EXPECT_EQ(Area(links[0]).x, 0);
    EXPECT_GT(Area(links[0]).y, Area(links[1]).y);
    EXPECT_GT(Area(links[1]).x, 300);
}

/// The word fits on no line, so the line breaking must stop by itself.
TEST_F(XTextBoxTest, AWideWordWithAPictureIsShown)
{
    box->SetPage("wide", "", std::string(80, 'W') + "{none," + std::string(80, 'W') + "}");
    Run(0.1);
    EXPECT_EQ(std::ranges::count(text->Content(), 'W'), 160);
}

TEST_F(XTextBoxTest, TheBoxIsMeasuredWithTheSizesThatItIsGiven)
{
    auto heightWith = [&](int textSize) {
        const Ref<XTextBoxPage> page =
            New<XTextBoxPage>("page", "Rules", "Drive fast and shoot straight.\nThen do it again.");
        box->Setup(KELParams::New({page})->AddByID("TextSize", textSize));
        return box->Rect().Height();
    };
    const float small = heightWith(15);
    EXPECT_GT(heightWith(45), small + 50);
    EXPECT_EQ(heightWith(15), small);
}

class ItemLicenseTest : public UITest
{
protected:
    ItemLicenseTest()
    {
        Window(KELWindow::License,
            R"("ItemLicense": { "main": "List/Main", "textLabel": "List/Main/Text", "scrollRect": "List" },
            "children": [{ "name": "Title", "rect": { "size": [600, 50] }, "Text": {} },
                { "name": "List", "rect": { "size": [600, 100] }, "ScrollView": { "content": "List/Main" }, "children": [
                    { "name": "Main", "rect": { "size": [600, 900] },
                        "children": [{ "name": "Text", "rect": { "anchor": "fill" }, "Text": { "size": 30, "flow": "Wraps" } }] }] }])");
    }
};

TEST_F(ItemLicenseTest, ANewPageIsShownFromItsTop)
{
    const Ref<XTextBox> box = Open<XTextBox>(KELWindow::License);
    ScrollView& list = *box->Here().Find("List")->Get<ScrollView>();
    const std::string manyLines = Join(std::vector<std::string>(20, "A rule."), "\n");
    box->SetPage("agreement", "Agreement", manyLines);
    list.SetPosition({0, 0.2f});
    ASSERT_NEAR(list.Position().y, 0.2f, 0.01f);

    box->SetPage("privacy", "Privacy", manyLines + "\nOne more.");
    Run(0.1);
    EXPECT_NEAR(list.Position().y, 1, 0.01f);
}
