/*
 * Turns text with markup into lines of placed glyphs. ReadMarkup takes the tags out and gives each
 * character its style and source byte. The constructor measures these characters one after another
 * to decide where lines end, and AddLine measures each finished line afresh from its own left edge
 * and puts it below the one before. Shorten and CutBelow then trim the finished lines in place.
 */
#include "engine/widgets/drawing/TextLayout.h"

#include "engine/base/text/Text.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/Resources.h"

#include <charconv>

namespace engine
{
// Markup

namespace
{
constexpr char32_t noWidth = 0x200B;
constexpr char32_t ellipsis = 0x2026;
constexpr float tolerance = 0.01f;   // so that a text fits its own preferred size despite rounding

/// The style of the currently open tags.
struct Wishes
{
    std::vector<Colour> colours;
    std::vector<float> sizes;
    // A count, so that after two opening bold tags and one closing tag the text is still bold.
    int bold = 0;
    int slanted = 0;
};

std::optional<Colour> ColourNamed(std::string_view name)
{
    static const std::map<std::string_view, Colour> common = {{"white", Colour::White}, {"black", Colour::Black},
        {"red", Colour::Red}, {"green", Colour::Green}, {"blue", Colour::Blue}, {"yellow", Colour::Yellow},
        {"orange", {1, 0.65f, 0, 1}}, {"grey", {0.5f, 0.5f, 0.5f, 1}}, {"brown", {0.65f, 0.16f, 0.16f, 1}},
        {"magenta", {1, 0, 1, 1}}, {"cyan", {0, 1, 1, 1}}, {"lime", {0, 1, 0, 1}}};
    // The palette is asked first, so its entry wins over a common colour of the same name.
    if (std::optional<Colour> own = Palette::Find(name))
        return own;
    auto found = common.find(name);
    return found == common.end() ? std::nullopt : std::optional(found->second);
}

template<class T> bool Close(std::vector<T>& open)
{
    if (open.empty())
        return false;
    open.pop_back();
    return true;
}

/// Applies a tag. Returns false when the text between < and > is no tag.
bool Obey(std::string_view tag, Wishes& wishes)
{
    if (tag == "b" || tag == "i")
        return ++(tag == "b" ? wishes.bold : wishes.slanted);
    if (tag == "/b" || tag == "/i")
    {
        int& open = tag == "/b" ? wishes.bold : wishes.slanted;
        // Yields the count before lowering it, so true when a tag was open. At 0 nothing changes
        // and the tag is shown as text.
        return open > 0 && open--;
    }
    if (tag == "/color")
        return Close(wishes.colours);
    if (tag == "/size")
        return Close(wishes.sizes);
    if (tag.starts_with("color="))
    {
        std::optional<Colour> colour = ColourNamed(tag.substr(6));
        if (colour)
            wishes.colours.push_back(*colour);
        return colour.has_value();
    }
    float size = 0;
    // The number has to reach the end of the tag: size=20 is accepted, while size=20px stops at
    // the p and stays text.
    if (!tag.starts_with("size=") ||
        std::from_chars(tag.data() + 5, tag.data() + tag.size(), size).ptr != tag.data() + tag.size())
        return false;
    wishes.sizes.push_back(Limit(size, 1.f, 500.f));
    return true;
}

/// The text that a tag stands for; none for one that only changes the style.
std::string SignIn(std::string_view tag)
{
    const std::optional<Key> key = tag.starts_with("key=") ? Parse<Key>(tag.substr(4)) : std::nullopt;
    return key ? Keyboard::SignOf(*key) : "";
}
}

std::vector<StyledLetter> ReadMarkup(std::string_view text, const TextStyle& style)
{
    std::vector<StyledLetter> letters;
    letters.reserve(text.size());
    Wishes wishes;
    // Bold replaces only Face::Text; a style with another face keeps it.
    const auto add = [&](char32_t letter, size_t byte) {
        letters.push_back({letter, int(byte), wishes.bold > 0 && style.face == Face::Text ? Face::Bold : style.face,
            wishes.sizes.empty() ? style.size : wishes.sizes.back(), wishes.slanted > 0,
            wishes.colours.empty() ? std::nullopt : std::optional(wishes.colours.back())});
    };
    for (size_t place = 0; place < text.size();)
    {
        const size_t end = style.hasMarkup && text[place] == '<' ? text.find('>', place) : std::string_view::npos;
        if (end != std::string_view::npos)
        {
            const std::string_view tag = text.substr(place + 1, end - place - 1);
            const std::u32string sign = CodePoints(SignIn(tag));
            // The letters of a key's sign all point to the byte where its tag begins.
            for (char32_t letter : sign)
                add(letter, place);
            if (!sign.empty() || Obey(tag, wishes))
            {
                place = end + 1;
                continue;
            }
        }
        // NextCodePoint moves place on, so the start is kept first. Of a refused tag this adds
        // just the opening bracket; the rest follows letter by letter.
        const size_t begin = place;
        add(NextCodePoint(text, place), begin);
    }
    return letters;
}

std::string EscapeMarkup(std::string_view text)
{
    return Replaced(text, "<", "<\u200B");   // a zero-width space keeps it from being a tag
}

// Lines

namespace
{
bool IsBlank(char32_t letter) { return letter == ' ' || letter == '\t'; }

/// Returns whether a line may break after this character: blanks, hyphens, and scripts that are written without blanks.
bool MayEndBehind(char32_t letter) { return IsBlank(letter) || letter == '-' || (letter >= 0x2E80 && letter < 0xD7A4); }
}

TextLayout::Letter TextLayout::Measured(const StyledLetter& letter, const Letter* before, const TextStyle& style)
{
    Letter measured{
        style.font->Find(letter.face, letter.letter), letter.byte, 0, 0, letter.size, letter.isSlanted, letter.colour};
    const FontFile* file = measured.glyph.file;
    // Such a letter stays in the line without glyph or advance, so a carriage return before a line
    // break leaves no gap.
    if (!file || letter.letter == noWidth || letter.letter == '\r')
    {
        measured.glyph = {};
        measured.x = before ? before->x + before->advance : 0;
        return measured;
    }
    if (before)
    {
        // Kerning needs the same font file and size for both letters. With x 10, advance 12, size
        // 20 and kerning -0.05, the next letter stands at 10 + 12 - 1 = 21.
        bool isPair = before->glyph.file == file && before->size == letter.size;
        measured.x = before->x + before->advance +
            (isPair ? file->Kerning(before->glyph.number, measured.glyph.number) * letter.size : 0);
    }
    measured.advance = file->Advance(measured.glyph.number) * letter.size;
    return measured;
}

TextLayout::TextLayout(std::string_view text, const TextStyle& style, std::optional<float> width)
{
    if (!style.font || !style.font->MainFile(style.face))
        return;
    Letters letters = ReadMarkup(text, style);
    size_t first = 0;   // of this line
    size_t mayEnd = 0;   // the next line may begin here; 0: nowhere yet
    std::optional<Letter> before;
    for (size_t i = 0; i < letters.size(); ++i)
    {
        if (letters[i].letter == '\n')
        {
            AddLine(letters, first, i, style, int(text.size()));
            first = i + 1;
            mayEnd = 0;
            before.reset();
            continue;
        }
        Letter letter = Measured(letters[i], before ? &*before : nullptr, style);
        // Blanks may hang over the edge. The first letter of a line is accepted however wide it
        // is, so each wrapped line takes at least one letter and the loop moves on.
        bool isTooLong =
            width && letter.x + letter.advance > *width + tolerance && !IsBlank(letters[i].letter) && i > first;
        if (isTooLong)
        {
            // With letters 10 wide and a width of 40, "ab cd" overflows at d. By then mayEnd is 3,
            // so the lines are "ab " and "cd".
            size_t end = mayEnd > first ? mayEnd : i;   // a word that is longer than a line is broken
            AddLine(letters, first, end, style, int(text.size()));
            first = end;
            mayEnd = 0;
            before.reset();
            // The loop's increment leads back to end, so the letters carried over are measured
            // again from x 0.
            i = end - 1;
            continue;
        }
        if (MayEndBehind(letters[i].letter))
            mayEnd = i + 1;
        before = letter;
    }
    // Also runs for an empty text and after a final line break, which gives an empty line.
    AddLine(letters, first, letters.size(), style, int(text.size()));
}

void TextLayout::AddLine(const Letters& letters, size_t first, size_t end, const TextStyle& style, int textEnd)
{
    Line line;
    line.first = first < letters.size() ? letters[first].byte : textEnd;
    float size = first == end ? style.size : 0;
    for (size_t i = first; i < end; ++i)
    {
        line.letters.push_back(Measured(letters[i], line.letters.empty() ? nullptr : &line.letters.back(), style));
        size = std::max(size, letters[i].size);
        // Blanks at the end stay in letters but don't count towards the width.
        if (!IsBlank(letters[i].letter))
            line.width = line.letters.back().x + line.letters.back().advance;
    }
    // The main font file sets the line's metrics, even for glyphs from other files. At size 36 and
    // spacing 1.25, tops are 45 apart; if the height is 42, leading is 3 and the second line's top
    // is -45.
    const FontFile& file = *style.font->MainFile(style.face);
    const float ascent = file.Ascent() * size;
    line.height = ascent + file.Descent() * size;
    line.leading = style.lineSpacing * size - line.height;
    if (!m_lines.empty())
        line.top = m_lines.back().top - m_lines.back().height - m_lines.back().leading;
    line.baseline = line.top - ascent;
    m_lines.push_back(std::move(line));
}

float TextLayout::Width() const
{
    float width = 0;
    for (const Line& line : m_lines)
        width = std::max(width, line.width);
    return width;
}

// Leaves out the leading below the last line: top -45 and height 42 give 87.
float TextLayout::Height() const { return m_lines.empty() ? 0 : m_lines.back().height - m_lines.back().top; }

void TextLayout::Shorten(float width, const TextStyle& style)
{
    auto endOf = [](const Line& line) {
        return line.letters.empty() ? 0 : line.letters.back().x + line.letters.back().advance;
    };
    for (Line& line : m_lines)
    {
        if (line.width <= width + tolerance)
            continue;
        Letter dots = Measured({ellipsis, line.first, style.face, style.size, false, std::nullopt}, nullptr, style);
        // For a width of 100 and dots of 12, letters go until the rest ends at 88 or before. If
        // none is left, the dots stand alone, even when they are wider than the room.
        while (!line.letters.empty() && endOf(line) + dots.advance > width)
            line.letters.pop_back();
        dots.x = endOf(line);
        line.letters.push_back(dots);
        line.width = endOf(line);
    }
}

void TextLayout::CutBelow(float height)
{
    while (m_lines.size() > 1 && Height() > height + tolerance)
        m_lines.pop_back();
}
}
