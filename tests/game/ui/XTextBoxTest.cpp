/*
 * Tests a text box that turns markup in its text into links, separators and pictures, and that
 * lays out its title, image and text by parameters. One fixture builds a bare window from JSON, so
 * that link positions can be computed from text widths; another creates the shipped template; a
 * third puts the box into a scroll view. Tests hand over a page or parameters and then read the
 * scene: the content of the Text widget, the objects in the layers found from it, and their
 * rectangles. The box and text pointers are taken once per created box and have to be renewed
 * together.
 */
#include "game/ui/framework/text/XTextBox.h"

#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/text/XTextBoxPage.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/ui/UIPageTest.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

namespace
{
/// Returns the width of a text including its trailing blanks.
float Advance(const Text& label, const std::string& text)
{
    // The closing x keeps the blanks before it from being the last characters, and its own width
    // is taken off again: "Read the " is measured as "Read the x" less "x".
    return label.PreferredWidth(text + "x") - label.PreferredWidth("x");
}
}

class XTextBoxTest : public UITest
{
protected:
    // The items and the window are declared in the constructor, which gtest runs before SetUp,
    // because SetUp already opens the window.
    XTextBoxTest()
    {
        // The pivot decides how Area has to be read: x is the left edge of a link, y the middle of
        // its height.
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
    // The layers are looked up by name from the text's own object, so a test sees the links,
    // images or separators of this text alone.
    std::vector<Ref<SceneObject>> Below(const std::string& layer) { return text->Here().Find(layer)->Children(); }
    Rectangle Area(const Ref<SceneObject>& link)
    {
        // The anchor is at the top and y points up, so the sign is turned: a larger y in the
        // result lies lower on the page.
        LayoutRect& rect = *link->Get<LayoutRect>();
        return {rect.AnchoredPosition().x, -rect.AnchoredPosition().y, rect.Width(), rect.Height()};
    }

    Ref<XTextBox> box;
    Ref<Text> text;
};

TEST_F(XTextBoxTest, ALinkLiesOverItsWordsAndIsTold)
{
    // The second part in the braces is shown and the third is told on a click. The brace before
    // "odd" is never closed and has to stay as plain text.
    box->SetPage("start", "Rules", "Read the {,agreement,agree} first.\n\nThen drive. {odd");
    Run(0.1);
    EXPECT_EQ(box->View().GetWidget("Title")->Content(), "Rules");
    EXPECT_EQ(text->Content(), "Read the <color=#f4ae3d>agreement</color> first.\n\nThen drive. {odd");
    // One blank line in the text, one separator.
    EXPECT_EQ(Below("Separators").size(), 1u);

    std::vector<Ref<SceneObject>> links = Below("Links");
    ASSERT_EQ(links.size(), 1u);
    Rectangle area = Area(links[0]);
    EXPECT_NEAR(area.x, Advance(*text, "Read the "), 4);
    // The expected width counts the blank after the word as well, with 4 units of slack.
    EXPECT_NEAR(area.width, Advance(*text, "agreement "), 4);

    Listen();
    links[0]->Get<KELView>()->Click();
    // The event carries "agree", the value from the markup, and not the word that is shown.
    EXPECT_EQ(PickByValue<std::string>(Last(KELEvent::TextBoxLink)), "agree");
}

TEST_F(XTextBoxTest, ALinkThatWrapsHasTwoAreas)
{
    box->SetPage("long", "", "Some words that stand before {,the rules of the road and of the yard,rules}");
    std::vector<Ref<SceneObject>> links = Below("Links");
    ASSERT_EQ(links.size(), 2u);
    // The first area in the list is the lower one. It starts at the left margin, while the second
    // starts beyond 300 of the 600 units, behind the words that come before the link.
    EXPECT_EQ(Area(links[0]).x, 0);
    EXPECT_GT(Area(links[0]).y, Area(links[1]).y);
    EXPECT_GT(Area(links[1]).x, 300);
    // Together the two areas are as wide as the phrase would be on a single line.
    EXPECT_NEAR(
        Area(links[0]).width + Area(links[1]).width, Advance(*text, "the rules of the road and of the yard"), 10);
}

/// The word fits on no line, so the line breaking must stop by itself.
TEST_F(XTextBoxTest, AWideWordWithAPictureIsShown)
{
    // The second word follows a picture inside the same braces, so neither a blank nor a narrower
    // line offers a place to break.
    box->SetPage("wide", "", std::string(80, 'W') + "{none," + std::string(80, 'W') + "}");
    Run(0.1);
    // Counting the letters shows that none is lost or doubled, wherever the breaks were put.
    EXPECT_EQ(std::ranges::count(text->Content(), 'W'), 160);
}

TEST_F(XTextBoxTest, TheBoxIsMeasuredWithTheSizesThatItIsGiven)
{
    // Only the text size differs between calls, and the height is read straight after Setup,
    // without a frame in between.
    auto heightWith = [&](int textSize) {
        const Ref<XTextBoxPage> page =
            New<XTextBoxPage>("page", "Rules", "Drive fast and shoot straight.\nThen do it again.");
        box->Setup(KELParams::New({page})->AddByID("TextSize", textSize));
        return box->Rect().Height();
    };
    const float small = heightWith(15);
    EXPECT_GT(heightWith(45), small + 50);
    // Going back to 15 has to give exactly the first height, so nothing of the larger size may
    // stay behind.
    EXPECT_EQ(heightWith(15), small);
}

TEST_F(XTextBoxTest, SetupPlacesTheBoxAndItsText)
{
    Ref<KELParams> param = XTextBox::GetParams({0, 0}, {0, 1}, {0, 0}, {100, 220}, {50, 300});
    param->AddByID("ManualRect", true).AddByID("AutoSize", false).AddByID("BaseOffset", Vec2{30, 15});
    box->Setup(param->AddByID("NoTitle", true).AddByID("ColorText", Colour::Red));
    // The insets 100 and 220 leave 1600 of a parent width of 1920. Vertically, 50 is the distance
    // from below and 300 the height itself.
    EXPECT_EQ(box->Rect().Size(), Vec2({1600, 300})) << "stretched between insets, and of a fixed height";
    EXPECT_EQ(box->Rect().OffsetMin(), Vec2({100, 50}));
    // BaseOffset moves the text in from the left and from the top, hence 30 on the minimum and -15
    // on the maximum.
    EXPECT_EQ(text->Rect().OffsetMin().x, 30);
    EXPECT_EQ(text->Rect().OffsetMax().y, -15);
    EXPECT_EQ(text->Tint(), Colour::Red);
}

/// A box with the shipped sprites.
class XTextBoxPagesTest : public UIPageTest
{
protected:
    // The using declaration makes Back accessible, yet &Box::Back remains a pointer to a member of
    // XTextBox. It can therefore be called on a plain XTextBox, with no cast to Box.
    struct Box final : XTextBox
    {
        using XTextBox::Back;
    };

    void SetUp() override
    {
        UIPageTest::SetUp();
        CreateBox();
    }
    // Replaces both pointers, so a test can call it again to get a box that no earlier Setup has
    // touched.
    void CreateBox()
    {
        box = Services::Active().Create("UI/Elements/TextBox", {.parent = Manager().Here()})->Get<XTextBox>();
        text = box->View().GetWidget("Text")->Text();
        Frame();
    }
    // Gives title and text as one string, such as "First: one". A box with neither gives ": ".
    std::string Shown()
    {
        Run(0.1);
        return box->View().GetWidget("Title")->Content() + ": " + text->Content();
    }
    void Back() { (*box.*&Box::Back)(); }

    Ref<XTextBox> box;
    Ref<Text> text;
};

TEST_F(XTextBoxPagesTest, ImagesStandInTheGapsOfTheText)
{
    // One picture command is built by GetCommand with a label, the other is written by hand
    // without one; both must leave a gap.
    box->SetPage("prices", "Prices",
        "Pay " + XTextBox::GetCommand("Icon_Gold", "UI_Cancel", "", true) + R"( or {Icon_Silver}"now")");
    const std::string shown = Shown();
    EXPECT_TRUE(shown.ends_with(R"(<color=#ff0000>"now"</color>)")) << shown;
    const std::vector<Ref<SceneObject>> images = text->Here().Find("Images")->Children();
    ASSERT_EQ(images.size(), 2u);
    const std::string& content = text->Content();
    // Each image has to lie between the end of the first string and the start of the second. The
    // widths are measured from the start of the content, so the text has to fit on one line.
    const std::pair<std::string, std::string> gaps[] = {{"Pay ", "CANCEL"}, {" or ", "<color"}};
    for (size_t i = 0; i < images.size(); ++i)
    {
        const LayoutRect& image = *images[i]->Get<LayoutRect>();
        const auto& [before, after] = gaps[i];
        EXPECT_GE(image.AnchoredPosition().x - image.Width() / 2,
            Advance(*text, content.substr(0, content.find(before) + before.size())) - 2);
        EXPECT_LE(
            image.AnchoredPosition().x + image.Width() / 2, Advance(*text, content.substr(0, content.find(after))) + 2);
    }
    Save("text-box");
}

TEST_F(XTextBoxPagesTest, TheTitleAndItsImageTakeTheirRoomFromTheText)
{
    auto with = [](std::initializer_list<const char*> flags) {
        Ref<KELParams> param = KELParams::New();
        for (const char* flag : flags)
            param->AddByID(flag, true);
        return param;
    };
    struct Case
    {
        const char* name;
        Ref<KELParams> param;
        float image, textLeft, textHeight;
    };
    // The columns are the image's side, the text's left edge and the text's height. Without a
    // title the text starts at 40, or at 90 beside an image of 50; with TextToTitleOffset it
    // starts at 80, which is 20 beyond the image of 60.
    const Case cases[] = {
        {"as in the template", with({}), 50, 0, 400},
        {"image beside the text", with({"NoTitle"}), 50, 90, 380},
        {"text alone", with({"NoTitle", "NoImage"}), 0, 40, 380},
        {"title above the text", with({})->AddByID("TitleSize", 48), 60, 0, 310},
        {"text indented", with({"TextToTitleOffset"})->AddByID("TitleSize", 48), 60, 80, 310},
        {"title without an image", with({"NoImage"})->AddByID("TitleSize", 48), 0, 0, 310},
    };
    for (const Case& c : cases)
    {
        SCOPED_TRACE(c.name);
        CreateBox();
        box->Setup(c.param->AddByID("AutoSize", false));
        EXPECT_EQ(box->View().GetWidget("Image")->Rect().Size(), Vec2(c.image, c.image));
        EXPECT_EQ(text->Rect().OffsetMin().x, c.textLeft);
        EXPECT_EQ(text->Rect().Height(), c.textHeight);
    }
}

TEST_F(XTextBoxPagesTest, BackReturnsThroughTheHistory)
{
    box->SetPage("first", "First", "one");
    box->NewPage(New<XTextBoxPage>("second", "Second", "two", ""));
    EXPECT_EQ(Shown(), "Second: two");
    Back();
    // The second call finds nothing before the first page and has to leave it in place.
    Back();
    EXPECT_EQ(Shown(), "First: one");
    // An id alone is enough here, because NewPage has stored the page and going back does not drop
    // it.
    box->SetPage("second");
    EXPECT_EQ(Shown(), "Second: two");
    box->Clear();
    box->SetPage("second");
    EXPECT_EQ(Shown(), ": ") << "Clear forgets the stored pages";
}

class ItemLicenseTest : public UITest
{
protected:
    ItemLicenseTest()
    {
        // The list shows 100 units of a content 900 high, so there is something to scroll.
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
    // Without this check the last one could pass on a list that never moved from its top, where
    // the position is 1.
    ASSERT_NEAR(list.Position().y, 0.2f, 0.01f);

    box->SetPage("privacy", "Privacy", manyLines + "\nOne more.");
    Run(0.1);
    EXPECT_NEAR(list.Position().y, 1, 0.01f);
}
