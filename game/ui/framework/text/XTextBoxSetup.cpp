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
template<class T> std::optional<T> Find(const KELParams& param, const std::string& name)
{
    return param.ContainsByID(name) ? param.TryGetByID<T>(name) : std::nullopt;   // a missing one logs no warning
}

bool IsSet(const KELParams& param, const std::string& name) { return Find<bool>(param, name).value_or(false); }

/// `offset` is the position and size along the axis, or the two insets if the anchors differ.
void PlaceAlong(LayoutRect& rect, int axis, Vec2 anchors, Vec2 offset)
{
    auto with = [axis](Vec2 v, float value) { return axis == 0 ? Vec2{value, v.y} : Vec2{v.x, value}; };
    rect.SetAnchors(with(rect.AnchorMin(), anchors.x), with(rect.AnchorMax(), anchors.y));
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
    if (fit && !followsText)
        fit->SwitchOn(false);
    Ref<XTextBoxPage> page = param.Get<XTextBoxPage>();
    if (page)
        NewPage(page);

    bool isManual = IsSet(param, "ManualRect");
    if (isManual)
        PlaceManually(param);
    if (std::optional<int> size = Find<int>(param, "TextSize"))
        for (const Ref<Text>& label : {m_textLabel, m_testLabel})
            label->SetSize(float(*size));
    float titleHeight = PlaceTitle(param, followsText);
    if (followsText && page)
    {
        m_main->SetSize({Rect().Width(), float(TextHeight())});
        Rect().SetSizeAlong(1, m_baseOffset.y + titleHeight + float(TextHeight()) + m_baseOffset.y);
    }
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

/// Places the title image and title above the text, or the image beside it. Returns the height taken above the text.
float XTextBox::PlaceTitle(const KELParams& param, bool followsText)
{
    Ref<KELWidget> image = View().GetWidget("Image");
    bool hasImage = image && !IsSet(param, "NoImage");
    if (image && !hasImage)
        image->SetSize({0, 0});
    LayoutRect& text = m_textLabel->Rect();
    std::optional<int> titleSize = Find<int>(param, "TitleSize");

    if (IsSet(param, "NoTitle"))
    {
        if (m_titleLabel)
            m_titleLabel->Rect().SetSizeDelta({0, 0});
        if (!followsText)
            text.SetSizeAlong(1, Rect().Height() - 2 * m_baseOffset.y);
        float size = std::trunc(std::min(m_textLabel->Size() * 1.25f, text.Height()));
        if (hasImage)
            image->SetSize({size, size});
        float left = m_baseOffset.x + (image ? image->Rect().Width() + m_baseOffset.x : 0);
        text.SetOffsetMin({left, text.OffsetMin().y});
        text.SetOffsetMax({text.OffsetMax().x, -m_baseOffset.y});
        return 0;
    }
    if (!titleSize || !m_titleLabel)
        return m_titleLabel ? m_titleLabel->Rect().Height() + m_baseOffset.y : 0;

    m_titleLabel->SetSize(float(*titleSize));
    float height = std::trunc(float(*titleSize) * 1.25f);
    if (hasImage)
        image->SetSize({height, height});
    LayoutRect& title = m_titleLabel->Rect();
    title.SetSizeAlong(1, height);
    title.SetOffsetMin({m_baseOffset.x, title.OffsetMin().y});
    text.SetOffsetMax({text.OffsetMax().x, -(m_baseOffset.y + height + m_baseOffset.y)});
    if (!followsText)
        text.SetSizeAlong(1, Rect().Height() - 3 * m_baseOffset.y - height);
    if (IsSet(param, "TextToTitleOffset"))
        text.SetOffsetMin({text.OffsetMin().x + m_baseOffset.x + height, text.OffsetMin().y});
    return height + m_baseOffset.y;
}
}
