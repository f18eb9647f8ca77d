/*
 * Lays out a label's text when it is first needed and paints its letters. The setters that affect
 * the layout store their value and call Changed, which drops the cached layout and preferred width
 * and tells the rectangle. Laid then builds the layout again on the next request. Lines, Origin
 * and Paint all read from Laid, so they agree on one layout.
 */
#include "engine/widgets/Text.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/drawing/Painter.h"

namespace engine
{
ENGINE_CLASS(Text)

namespace
{
constexpr float smaller = 0.8f;   // the next smaller size of a text that is too long
}

void Text::Fields(FieldList& fields)
{
    Graphic::Fields(fields);
    fields("text", m_text)("font", m_style.font)("face", m_style.face)("size", m_style.size)(
        "lineSpacing", m_style.lineSpacing);
    fields("align", m_align)("flow", m_flow)("cutBelow", m_cutsBelow)("markup", m_style.hasMarkup);
}

void Text::Inject(Services& services)
{
    if (!m_style.font)
        m_style.font = engine::Font::Default();
    Graphic::Inject(services);
}

// Settings

void Text::Changed()
{
    m_laid.reset();
    m_preferredWidth.reset();
    Rect().ContentChanged();
}

void Text::SetContent(const std::string& text)
{
    if (text == m_text)
        return;
    m_text = text;
    Changed();
}

void Text::SetFont(const Ref<engine::Font>& font)
{
    m_style.font = font;
    Changed();
}

void Text::SetFace(engine::Face face)
{
    m_style.face = face;
    Changed();
}

void Text::SetSize(float size)
{
    m_style.size = size;
    Changed();
}

void Text::SetLineSpacing(float spacing)
{
    m_style.lineSpacing = spacing;
    Changed();
}

void Text::SetFlow(TextFlow flow)
{
    m_flow = flow;
    Changed();
}

void Text::SetCutBelow(bool cut)
{
    m_cutsBelow = cut;
    Changed();
}

void Text::SetMarkup(bool markup)
{
    m_style.hasMarkup = markup;
    Changed();
}

Align Text::Alignment() const
{
    // An unset alignment comes from the pivot, with rows counted from the top and three columns to
    // a row. Pivot (1, 1) gives (2 - 2) * 3 + 2 = 2, the right end of the top row.
    auto third = [](float pivot) { return pivot < 0.25f ? 0 : pivot > 0.75f ? 2 : 1; };
    return m_align.value_or(Align((2 - third(Rect().Pivot().y)) * 3 + third(Rect().Pivot().x)));
}

// Measurement

float Text::PreferredWidth(std::string_view text) const { return TextLayout(text, m_style).Width(); }

float Text::PreferredWidth() const
{
    if (!m_preferredWidth)
        m_preferredWidth = PreferredWidth(m_text);
    return *m_preferredWidth;
}

float Text::PreferredHeight() const
{
    // A cut layout has already lost the lines that don't fit, so its height can't tell how much
    // the text needs. With cutting on, the text is laid out again without a height limit.
    if (!m_cutsBelow)
        return Laid().Height();
    return LaidOut(Rect().Width(), std::numeric_limits<float>::max()).Height();
}

std::optional<float> Text::Preferred(int axis) const { return axis == 0 ? PreferredWidth() : PreferredHeight(); }

const TextLayout& Text::Laid() const
{
    Vec2 size = Rect().Size();
    // The height matters only when lines are cut, so otherwise a rectangle that only changes its
    // height keeps its layout.
    bool isOld = size.x != m_laidFor.x || (m_cutsBelow && size.y != m_laidFor.y);
    if (!m_laid || isOld)
    {
        m_laid = LaidOut(size.x, size.y);
        m_laidFor = size;
    }
    return *m_laid;
}

TextLayout Text::LaidOut(float width, float height) const
{
    TextLayout laid(m_text, m_style, m_flow == TextFlow::Wraps ? std::optional(width) : std::nullopt);
    // The tolerance keeps a rounding error from shrinking a text whose rectangle is exactly as
    // wide as it prefers. One smaller size is tried, such as 16 for 20, and Shorten must get that
    // same style.
    if (m_flow == TextFlow::Fits && width > 0 && laid.Width() > width + 0.01f)
    {
        TextStyle style = m_style;
        style.size *= smaller;
        laid = TextLayout(m_text, style);
        laid.Shorten(width, style);
    }
    if (m_cutsBelow)
        laid.CutBelow(height);
    return laid;
}

Vec2 Text::Origin(const TextLayout::Line& line) const
{
    // The free room is split by the alignment's share. A line of 60 in a rectangle of 100 with a
    // share of 0.5 begins 20 from the left. The height is that of the whole layout, so all lines
    // share one y and differ by their baseline.
    Vec2 before = FreeRoomBefore(Alignment());
    Rectangle rect = Rect().Rect();
    return {rect.x + (rect.width - line.width) * before.x, rect.Max().y - (rect.height - Laid().Height()) * before.y};
}

void Text::Paint(Painter& painter) const
{
    for (const TextLayout::Line& line : Lines())
    {
        Vec2 origin = Origin(line);
        // A letter with its own colour keeps it but takes the alpha of the label, so both fade
        // together.
        for (const TextLayout::Letter& letter : line.letters)
            if (letter.glyph.file)
                painter.Letter(letter, origin + Vec2{letter.x, line.baseline},
                    letter.colour ? *letter.colour * Colour{1, 1, 1, Shown().a} : Shown());
    }
}
}
