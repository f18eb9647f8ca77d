#pragma once

#include "engine/widgets/Font.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{
ENGINE_ENUM(TextFlow, RunsOn, Fits, Wraps)

/// A character with its markup style and its position in the source text.
struct StyledLetter
{
    char32_t letter;
    int byte;   // where it begins, tags included
    Face face;
    float size;
    bool isSlanted;
    std::optional<Colour> colour;   // none: that of the whole text
};

/// The base style, before markup is applied.
struct TextStyle
{
    Ref<Font> font;
    Face face = Face::Text;
    float size = 36;
    float lineSpacing = 1.25f;   // from line to line, in text sizes
    bool hasMarkup = true;

    bool operator==(const TextStyle&) const = default;
};

/// Parses the tags <color=name>, <color=#RRGGBBAA>, <size=n>, <b> and <i>. <key=A> shows what stands on that key in the
/// player's layout. Other tags are shown as text.
std::vector<StyledLetter> ReadMarkup(std::string_view text, const TextStyle& style);
/// Escapes other players' text, so that its tags are shown rather than applied.
std::string EscapeMarkup(std::string_view text);

/// Letters put into lines, in canvas units from the upper left corner, x to the right and y upwards.
class TextLayout
{
public:
    struct Letter
    {
        Font::Glyph glyph;
        int byte = 0;
        float x = 0;   // where the pen stands
        float advance = 0;
        float size = 0;
        bool isSlanted = false;
        std::optional<Colour> colour;
    };
    struct Line
    {
        int first = 0;   // byte at which it begins, tags included
        float top = 0;   // 0 for the first line, falling
        float height = 0;
        float leading = 0;   // free room below it
        float baseline = 0;
        float width = 0;
        std::vector<Letter> letters;
    };

    /// Lines end at line breaks, and at `width` when there is one.
    TextLayout(std::string_view text, const TextStyle& style, std::optional<float> width = std::nullopt);

    const std::vector<Line>& Lines() const { return m_lines; }
    float Width() const;   // of the longest line
    float Height() const;   // of all lines
    /// Ends lines that are longer than this in "…".
    void Shorten(float width, const TextStyle& style);
    /// Keeps the lines that fit, at least one.
    void CutBelow(float height);

private:
    using Letters = std::vector<StyledLetter>;
    void AddLine(const Letters& letters, size_t first, size_t end, const TextStyle& style, int byte);
    static Letter Measured(const StyledLetter& letter, const Letter* before, const TextStyle& style);

    std::vector<Line> m_lines;
};
}
