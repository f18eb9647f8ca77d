/*
 * Applies the optional parameters of a KELParams to an XTextBox: its page, rectangle, text and
 * title sizes, margins and colours. OnSetup runs the steps in a fixed order, since the title's
 * layout depends on the text size, and the box's height on the title's. A box either follows the
 * height of its text or keeps its own, and that choice is passed down to the placing methods.
 */
#include "engine/render/Screen.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/text/XTextBox.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float lineHeight = 1.25f;   // in units of the text size

template<class T> std::optional<T> Find(const KELParams& param, const std::string& name)
{
    return param.ContainsByID(name) ? param.TryGetByID<T>(name) : std::nullopt;   // a missing one logs no warning
}

bool IsSet(const KELParams& param, const std::string& name) { return Find<bool>(param, name).value_or(false); }

/// `offset` is the position and size along the axis, or the two insets if the anchors differ.
void PlaceAlong(LayoutRect& rect, int axis, Vec2 anchors, Vec2 offset)
{
    // Replaces the component for the given axis (0 is x, 1 is y) and keeps the other, so the two
    // axes can be placed one after the other.
    auto with = [axis](Vec2 v, float value) { return axis == 0 ? Vec2{value, v.y} : Vec2{v.x, value}; };
    rect.SetAnchors(with(rect.AnchorMin(), anchors.x), with(rect.AnchorMax(), anchors.y));
    // Anchors {0, 1} with offset {10, 20} stretch the rectangle, leaving 10 free at the start and
    // 20 at the end. Anchors {0, 0} with {30, 200} give a size of 200 at position 30.
    if (anchors.x != anchors.y)
    {
        rect.SetOffsetMin(with(rect.OffsetMin(), offset.x));
        rect.SetOffsetMax(with(rect.OffsetMax(), -offset.y));
        return;
    }
    rect.SetSizeDelta(with(rect.SizeDelta(), offset.y));
    rect.SetAnchoredPosition(with(rect.AnchoredPosition(), offset.x));
}
}

void XTextBox::OnSetup(KELParams& param)
{
    m_baseOffset = Find<Vec2>(param, "BaseOffset").value_or(m_baseOffset);
    bool followsText = Find<bool>(param, "AutoSize").value_or(true);
    Ref<FitContent> fit = m_textLabel->Here().Get<FitContent>();
    // Otherwise the fitter would override the fixed height that the placing methods give the text.
    if (fit && !followsText)
        fit->SwitchOn(false);
    Ref<XTextBoxPage> page = param.Get<XTextBoxPage>();
    if (page)
        NewPage(page);

    bool isManual = IsSet(param, "ManualRect");
    if (isManual)
        PlaceManually(param);
    // The test label needs the new size here already, because TextHeight is read below, before
    // MeasureLikeLabel copies the size.
    if (std::optional<int> size = Find<int>(param, "TextSize"))
        for (const Ref<Text>& label : {m_textLabel, m_testLabel})
            label->SetSize(float(*size));
    float titleHeight = PlaceTitle(param, followsText);
    if (followsText && page)
    {
        m_main->SetSize({Rect().Width(), float(TextHeight())});
        // PlaceTitle's result includes the gap under the title. With a vertical margin of 10, a
        // title of 30 and a text of 200 this is 10 + 40 + 200 + 10 = 260.
        Rect().SetSizeAlong(1, m_baseOffset.y + titleHeight + float(TextHeight()) + m_baseOffset.y);
    }
    // Comes after the automatic sizing so that a manually placed box has the last word on the
    // content's size.
    if (isManual)
        m_main->SetSize(Rect().Size());
    MeasureLikeLabel();

    for (auto [name, widget] : {std::pair{"ColorBgr", "Background"}, {"ColorText", "Text"}, {"ColorTitle", "Title"}})
        if (std::optional<Colour> color = Find<Colour>(param, name))
            View().SetWidget(widget, *color);
}

void XTextBox::PlaceManually(const KELParams& param)
{
    Rect().SetPivot(Find<Vec2>(param, "Pivot").value_or(Vec2()));
    PlaceAlong(Rect(), 0, Find<Vec2>(param, "AnchorX").value_or(Vec2()), Find<Vec2>(param, "OffsetX").value_or(Vec2()));
    PlaceAlong(Rect(), 1, Find<Vec2>(param, "AnchorY").value_or(Vec2()), Find<Vec2>(param, "OffsetY").value_or(Vec2()));
    m_main->SetAnchoredPosition({float(-Screen::Size().width), 0});
}

/// Returns the height taken above the text.
float XTextBox::PlaceTitle(const KELParams& param, bool followsText)
{
    const bool hasImage = !IsSet(param, "NoImage");
    if (!hasImage)
        SizeImage(0);
    if (IsSet(param, "NoTitle"))
    {
        PlaceTextBesideImage(hasImage, followsText);
        return 0;
    }
    if (!m_titleLabel)
        return 0;
    // Without a TitleSize the title and the text below it keep the layout they have.
    if (std::optional<int> size = Find<int>(param, "TitleSize"))
    {
        SizeTitle(float(*size), hasImage);
        PlaceTextBelowTitle(IsSet(param, "TextToTitleOffset"), followsText);
    }
    return m_titleLabel->Rect().Height() + m_baseOffset.y;
}

void XTextBox::SizeTitle(float textSize, bool hasImage)
{
    // The image becomes a square as high as the title: text size 18 gives 22.5, cut to 22.
    const float height = std::trunc(textSize * lineHeight);
    if (hasImage)
        SizeImage(height);
    m_titleLabel->SetSize(textSize);
    LayoutRect& title = m_titleLabel->Rect();
    title.SetSizeAlong(1, height);
    title.SetOffsetMin({m_baseOffset.x, title.OffsetMin().y});
}

void XTextBox::SizeImage(float side)
{
    if (Ref<KELWidget> image = View().GetWidget("Image"))
        image->SetSize({side, side});
}

void XTextBox::PlaceTextBelowTitle(bool isIndented, bool followsText)
{
    const float titleHeight = m_titleLabel->Rect().Height();
    LayoutRect& text = m_textLabel->Rect();
    text.SetOffsetMax({text.OffsetMax().x, -(m_baseOffset.y + titleHeight + m_baseOffset.y)});
    // Three margins are taken off: above the title, between title and text, and below the text. A
    // box of 300 with margins of 10 and a title of 25 leaves 245.
    if (!followsText)
        text.SetSizeAlong(1, Rect().Height() - 3 * m_baseOffset.y - titleHeight);
    if (isIndented)
        text.SetOffsetMin({text.OffsetMin().x + m_baseOffset.x + titleHeight, text.OffsetMin().y});
}

/// For a box without a title.
void XTextBox::PlaceTextBesideImage(bool hasImage, bool followsText)
{
    if (m_titleLabel)
        m_titleLabel->Rect().SetSizeDelta({0, 0});
    LayoutRect& text = m_textLabel->Rect();
    if (!followsText)
        text.SetSizeAlong(1, Rect().Height() - 2 * m_baseOffset.y);
    // Capped by the text's height, so this has to follow the resizing above. Text size 24 asks for
    // 30, but a text only 28 high gives 28.
    if (hasImage)
        SizeImage(std::trunc(std::min(m_textLabel->Size() * lineHeight, text.Height())));
    const Ref<KELWidget> image = View().GetWidget("Image");
    // Read after the image got its size. With a horizontal margin of 20 and an image 30 wide the
    // text starts at 70; without an image widget it starts at 20.
    const float imageRoom = image ? image->Rect().Width() + m_baseOffset.x : 0;
    text.SetOffsetMin({m_baseOffset.x + imageRoom, text.OffsetMin().y});
    text.SetOffsetMax({text.OffsetMax().x, -m_baseOffset.y});
}
}
