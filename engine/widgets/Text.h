#pragma once

#include "engine/widgets/Graphic.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/drawing/TextLayout.h"

namespace engine
{
/// A text label.
class Text final : public Graphic
{
public:
    const std::string& Content() const { return m_text; }
    void SetContent(const std::string& text);
    Ref<engine::Font> Font() const { return m_style.font; }
    void SetFont(const Ref<engine::Font>& font);
    engine::Face Face() const { return m_style.face; }   // stays when the font changes
    void SetFace(engine::Face face);
    float Size() const { return m_style.size; }
    void SetSize(float size);
    float LineSpacing() const { return m_style.lineSpacing; }
    void SetLineSpacing(float spacing);
    /// The default follows the pivot: a rectangle with its pivot at the right edge is right-aligned.
    Align Alignment() const;
    void SetAlignment(Align align) { m_align = align; }
    /// How a long text overflows: it stays on one line, shrinks and then ends in "…", or wraps.
    TextFlow Flow() const { return m_flow; }
    void SetFlow(TextFlow flow);
    /// Drops the lines that don't fit the rectangle's height.
    void SetCutBelow(bool cut);
    bool HasMarkup() const { return m_style.hasMarkup; }
    void SetMarkup(bool markup);   // off for what other players write

    /// Returns the width of any text on one line with these settings. Tags don't count.
    float PreferredWidth(std::string_view text) const;
    float PreferredWidth() const;
    float PreferredHeight() const;   // at its present width
    /// The lines of the current layout.
    const std::vector<TextLayout::Line>& Lines() const { return Laid().Lines(); }
    const TextLayout& Laid() const;
    /// Where the lines begin: the upper left corner of the first one, seen from the pivot.
    Vec2 Origin(const TextLayout::Line& line) const;

    std::optional<float> Preferred(int axis) const override;
    void Paint(Painter& painter) const override;
    void Fields(FieldList& fields) override;
    void Inject(Services& services) override;

private:
    void Changed();
    TextLayout LaidOut(float width, float height) const;

    std::string m_text;
    TextStyle m_style;
    std::optional<Align> m_align;
    TextFlow m_flow = TextFlow::Fits;
    bool m_cutsBelow = false;

    mutable std::optional<TextLayout> m_laid;
    mutable Vec2 m_laidFor;   // the rectangle's size at the last layout
    mutable std::optional<float> m_preferredWidth;
};
}
