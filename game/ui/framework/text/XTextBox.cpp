/*
 * Shows one page at a time and lays the images, links and separators its text asks for over the
 * label. NewPage has m_layout parse the page; Show then stores it, measures its text on an
 * invisible label, passes title and text to the view after their delays and fills the three
 * layers. OnAwake creates the layers and hands the layout its labels, so it has to run before a
 * page is shown.
 */
#include "game/ui/framework/text/XTextBox.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Screen.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(XTextBox)

void XTextBox::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("main", m_main)("linkTemplate", m_linkTemplate)("separatorTemplate", m_separatorTemplate);
    fields("textLabel", m_textLabel)("titleLabel", m_titleLabel)("baseOffset", m_baseOffset);
    fields("numbersColor", m_numbersColor)("imagesColor", m_imagesColor)("testLabel", m_testLabel);
    fields("delayBeforeChangingTitle", m_delayBeforeChangingTitle);
    fields("delayBeforeChangingText", m_delayBeforeChangingText);
    m_layout.Fields(fields);
}

void XTextBox::OnAwake()
{
    VNController::OnAwake();
    SceneObject& label = m_textLabel->Here();
    label.GetOrAdd<OpacityGroup>();
    m_imagesParent = AddLayer(label, "Images", 0);
    m_linksParent = AddLayer(label, "Links", 0);
    m_separatorsParent = AddLayer(label, "Separators", 1);

    if (!m_testLabel)
        MakeTestLabel();
    MeasureLikeLabel();
    m_layout.Use(m_textLabel, m_testLabel);
}

// Font, face and line spacing decide where lines break, so they have to match the shown label or
// images and links would drift from their words. Size and rectangle follow in MeasureLikeLabel.
void XTextBox::MakeTestLabel()
{
    SceneObject& test = MakeObject("Test", m_textLabel->Here().Parent());
    m_testLabel = test.Add<Text>();
    m_testLabel->SetTint({0, 0, 0, 0});
    m_testLabel->SetTakesPointer(false);
    m_testLabel->SetFlow(TextFlow::Wraps);
    m_testLabel->SetFont(m_textLabel->Font());
    m_testLabel->SetFace(m_textLabel->Face());
    m_testLabel->SetLineSpacing(m_textLabel->LineSpacing());
}

/// Creates a container for objects over the text. Its origin is the label's upper left corner.
Ref<SceneObject> XTextBox::AddLayer(SceneObject& label, const std::string& name, float anchorRight)
{
    SceneObject& layer = MakeObject(name, label);
    LayoutRect& rect = LayoutRect::Of(layer);
    // An anchorRight of 0 pins the layer to the corner as a point; 1 stretches it across the
    // label's width.
    rect.SetAnchors({0, 1}, {anchorRight, 1});
    rect.SetAnchoredPosition({0, 0});
    rect.SetSizeDelta({0, 0});
    return layer;
}

// Runs again at the end of OnSetup, which may move and resize the text label. Offsets are relative
// to the anchors, so they are copied after them.
void XTextBox::MeasureLikeLabel()
{
    LayoutRect& from = m_textLabel->Rect();
    LayoutRect& to = m_testLabel->Rect();
    to.SetPivot(from.Pivot());
    to.SetAnchors(from.AnchorMin(), from.AnchorMax());
    to.SetOffsetMin(from.OffsetMin());
    to.SetOffsetMax(from.OffsetMax());
    m_testLabel->SetSize(m_textLabel->Size());
}

// Measures whatever was last put into the test label, so the content has to be set first.
int XTextBox::TextHeight() const { return int(m_testLabel->PreferredHeight()); }

// Pages

void XTextBox::SetPage(const std::string& id, const std::string& title, const std::string& text)
{
    m_stack.clear();
    NewPage(New<XTextBoxPage>(id, title, text));
}

void XTextBox::SetPage(const std::string& id)
{
    m_stack.clear();
    // A stored page was parsed before it was first shown and its markup is gone, so parsing it
    // again would wipe its placements.
    if (const Ref<XTextBoxPage>* stored = m_pages.Find(id))
        Show(*stored, true);
    else
        NewPage(New<XTextBoxPage>(id, "", ""));
}

void XTextBox::NewPage(const Ref<XTextBoxPage>& page)
{
    m_layout.Parse(*page);
    Show(page, true);
}

void XTextBox::Back()
{
    if (m_stack.size() < 2)
        return;
    // With a, b, c in the history this drops c and shows b, which is already last and so isn't
    // pushed again. Show stores a page before pushing its id, and Clear empties both, so the
    // lookup finds it.
    m_stack.pop_back();
    Show(m_pages.At(m_stack.back()), false);
}

void XTextBox::Clear()
{
    ClearContent();
    m_pages.Clear();
    m_stack.clear();
    View().SetWidget("Title", "");
    View().SetWidget("Text", "");
    View().SetWidget("Image", NIMBOTools::LoadResourceSprite("Square_Empty"));
}

void XTextBox::Show(const Ref<XTextBoxPage>& page, bool addToStack)
{
    if (addToStack)
    {
        m_pages.Set(page->id, page);
        m_stack.push_back(page->id);
    }
    OnPageChanged(page->id);
    KELDebug::Log(KELDebug::Source::Temp, "SetPage {0}", page->id);
    m_currentPage = page;
    ClearContent();

    // The colour goes into a copy; page->text stays as parsed, so showing the page again doesn't
    // nest the tags.
    std::string text = m_numbersColor ? KELTools::ColorText(page->text, *m_numbersColor) : page->text;
    m_testLabel->SetContent(text);
    // Measured now and captured by value, because the test label may hold another page's text when
    // the delay ends.
    int height = TextHeight();
    DelayedFunction(m_delayBeforeChangingTitle, [this, page] {
        View().SetWidget("Title", page->title);
        OnTitleChanged();
    });
    DelayedFunction(m_delayBeforeChangingText, [this, text, height] {
        View().SetWidget("Text", text);
        OnTextChanged(height);
    });
    if (View().GetWidget("Image"))
        View().SetWidget("Image", page->titleImage);
    CreateImages();
    CreateLinks();
    CreateSeparators();
    AfterPageChanged(page->id, height);
}

// Images, links and separators

void XTextBox::ClearContent()
{
    for (const Ref<SceneObject>& image : m_imagesParent->Children())
        Destroy(*image);
    // Holds separators as well as links. The member is already empty while the views are being
    // killed.
    for (const Ref<KELController>& item : std::exchange(m_linksConts, {}))
        if (item)
            item->View().Kill();
}

void XTextBox::CreateImages()
{
    float size = float(m_layout.ImageSize());
    for (const XTextBoxImage& placed : m_currentPage->images)
    {
        // Parsing adds an entry for each command that isn't a separator, so a text-only link
        // arrives here with an empty tag.
        Ref<Sprite> sprite = placed.tag.empty() ? nullptr : NIMBOTools::TryGetSprite(placed.tag);
        if (!sprite)
            continue;
        Image& image = MakeObject(placed.tag, m_imagesParent).Add<Image>();
        image.SetSprite(sprite);
        image.SetTint(m_imagesColor.value_or(Colour()));
        image.Rect().SetSizeDelta({size, size});
        image.Rect().SetAnchoredPosition({placed.position.x, -placed.position.y - std::trunc(size / 2)});
    }
}

void XTextBox::CreateLinks()
{
    int index = 0;
    for (const XTextBoxLink& placed : m_currentPage->links)
    {
        std::string name = "Link" + std::to_string(index);
        Ref<KELController> link = m_linkTemplate ? AddChild(m_linkTemplate, m_linksParent, name)
                                                 : AddChild(KELItem::Link, m_linksParent, name, false);
        if (!link)
            return;
        // The index is the link's place in m_currentPage->links, where OnChildClick looks up the
        // tag. A link that wraps can have two entries with the same tag.
        link->View().SetIndex(index++);
        link->Rect().SetSizeDelta(placed.size);
        link->Rect().SetAnchoredPosition({placed.position.x, -placed.position.y - float(m_layout.TextSize() / 2)});
        m_linksConts.push_back(link);
    }
}

void XTextBox::CreateSeparators()
{
    int index = 0;
    for (int down : m_currentPage->separators)
    {
        Ref<KELController> line =
            AddChild(m_separatorTemplate, m_separatorsParent, "Separator" + std::to_string(index));
        if (!line)
            return;
        line->View().SetIndex(index++);
        line->Rect().SetAnchoredPosition({0, float(-(m_layout.TextSize() / 2) - down)});
        line->View().Open();
        m_linksConts.push_back(line);
    }
}

void XTextBox::OnChildClick(const KELViewEventArgs& e)
{
    // Separators are numbered from 0 too, so the index alone doesn't identify a link.
    if (e.Item() == KELItem::Link && e.Index() < int(m_currentPage->links.size()))
        KELGUI::Event(KELEvent::TextBoxLink, {m_currentPage->links[e.Index()].tag});
}

// Static helpers

std::string XTextBox::GetCommand(
    const std::string& image, const std::string& text, const std::string& link, bool textToUpper)
{
    std::string shown = KELGUI::Localize(text);
    std::string command = "{" + image;
    // The text's comma is written even for an empty text if there is a link, because TakeFrom
    // tells the parts by their order: image "a" with link "b" gives "{a,,b}", while "a" alone
    // gives "{a}".
    if (!text.empty() || !link.empty())
        command += "," + (textToUpper ? Upper(shown) : shown);
    return command + (link.empty() ? "" : "," + link) + "}";
}

Ref<KELParams> XTextBox::GetParams(Vec2 pivot, Vec2 anchorX, Vec2 anchorY, Vec2 offsetX, Vec2 offsetY)
{
    Ref<KELParams> param = KELParams::New();
    param->AddByID("AnchorX", anchorX).AddByID("AnchorY", anchorY);
    param->AddByID("OffsetX", offsetX).AddByID("OffsetY", offsetY).AddByID("Pivot", pivot);
    return param;
}
}
