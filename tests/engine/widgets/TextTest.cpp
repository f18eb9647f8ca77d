/*
 * Builds small scenes from JSON and checks how a text widget breaks lines, reads markup, measures,
 * shrinks and picks glyphs. Most tests go through ShowText, which creates one object named Text
 * and returns its widget; the test then changes the rect, flow or content and reads Lines() again.
 * Where other components set the sizes, as in the bubble test, the canvas must be updated by hand
 * before the new values can be read.
 */
#include "engine/base/text/Text.h"
#include "engine/input/Keyboard.h"
#include "engine/widgets/Text.h"
#include "tests/engine/widgets/WidgetsTest.h"

using namespace engine;

class TextTest : public WidgetsTest
{
protected:
    // Both arguments are pasted between the braces of a JSON object, so callers pass bare members.
    // An empty string gives a Text with nothing but defaults.
    Text& ShowText(const std::string& fields, const std::string& rect = R"("size": [400, 300])")
    {
        Show(R"({ "name": "Text", "rect": {)" + rect + R"(}, "Text": {)" + fields + "} }");
        return Get<Text>("Text");
    }

    /// The letters of each line as they stand in the text.
    static std::vector<std::string> LinesOf(const Text& text)
    {
        std::vector<std::string> lines;
        const auto& laid = text.Lines();
        for (size_t i = 0; i < laid.size(); ++i)
        {
            // A line knows only the byte where it starts, so it ends where the next one starts, or
            // with the content. The space or newline at a break therefore stays with the line
            // before it.
            size_t end = i + 1 < laid.size() ? size_t(laid[i + 1].first) : text.Content().size();
            lines.push_back(text.Content().substr(size_t(laid[i].first), end - size_t(laid[i].first)));
        }
        return lines;
    }
};

TEST_F(TextTest, RussianTextWrapsBetweenWords)
{
    Text& text = ShowText(
        R"("flow": "Wraps", "size": 36, "text": "Место для ещё одной машины. Оно останется\nвашим навсегда.")");
    EXPECT_EQ(LinesOf(text),
        (std::vector<std::string>{"Место для ещё одной ", "машины. Оно останется\n", "вашим навсегда."}));
    EXPECT_EQ(text.Lines()[0].top, 0);
    EXPECT_FLOAT_EQ(text.Lines()[1].top, -45);   // 1.25 text sizes below
    EXPECT_FLOAT_EQ(text.Lines()[0].height + text.Lines()[0].leading, 45);

    Rect("Text").SetSize({250, 300});
    EXPECT_EQ(text.Lines().size(), 5);
    Rect("Text").SetSize({60, 300});   // narrower than its words
    for (const TextLayout::Line& line : text.Lines())
        EXPECT_LE(line.width, 60);
    // Without wrapping only the newline in the text still breaks it, which leaves two lines.
    text.SetFlow(TextFlow::RunsOn);
    EXPECT_EQ(text.Lines().size(), 2);
}

TEST_F(TextTest, MarkupChangesLettersAndIsNotSeen)
{
    ShowText("");
    TextStyle style{Font::Default(), Face::Text, 30};
    // Writes each letter with brackets behind it for what differs from the style: b for bold, i
    // for slanted, the size if it is not 30, r for red and c for another colour.
    auto read = [&](std::string_view text) {
        std::string seen;
        for (const StyledLetter& letter : ReadMarkup(text, style))
        {
            std::string marks = letter.face == Face::Bold ? "b" : "";
            marks += letter.isSlanted ? "i" : "";
            marks += letter.size != 30 ? ToText(letter.size) : "";
            marks += letter.colour ? *letter.colour == Colour::Red ? "r" : "c" : "";
            seen += ToUtf8(std::u32string(1, letter.letter)) + (marks.empty() ? "" : "(" + marks + ")");
        }
        return seen;
    };
    // The inner size ends at its closing tag and the outer 12 is back, not 30. A tag left open
    // holds to the end, while stray, unknown or unfinished tags remain as letters.
    for (auto [text, seen] :
        {std::pair("a<b>b<i>c</i></b>d", "ab(b)c(bi)d"), {"<size=12>x<size=40>y</size>z</size>", "x(12)y(40)z(12)"},
            {"<color=red>1</color><color=amber>2</color><color=#00FF0080>3", "1(r)2(c)3(c)"},
            {"</b>1 < 2<u>3<color=nothing>", "</b>1 < 2<u>3<color=nothing>"}, {"<b", "<b"}})
        EXPECT_EQ(read(text), seen);

    EXPECT_EQ(read("<key=A>, <i><key=Digit3></i> <key=Nonsense>"), "A, 3(i) <key=Nonsense>");
    // An empty answer from the layout falls back to the key's own name, so D stays D while A
    // becomes Q.
    Keyboard::UseLayout([](Key key) -> std::string { return key == Key::A ? "Q" : ""; });
    EXPECT_EQ(read("<key=A>, <key=D>"), "Q, D") << "as on a French keyboard";

    EXPECT_EQ(Replaced(read(EscapeMarkup("<b>x</b>")), "\u200B", ""), "<b>x</b>");
}

TEST_F(TextTest, MeasuresLeaveTagsOut)
{
    Text& text = ShowText(R"("size": 36)");
    float plain = text.PreferredWidth("Marlo Dune");
    EXPECT_NEAR(plain, 164, 1);
    EXPECT_EQ(text.PreferredWidth("<color=amber>Marlo</color> Dune"), plain);
    EXPECT_GT(text.PreferredWidth(EscapeMarkup("Marlo Dune<b")), plain) << "the line goes on behind the escape";
    text.SetMarkup(false);
    EXPECT_GT(text.PreferredWidth("<b>Marlo</b> Dune"), plain + 50);
    text.SetContent("Marlo <b>Dune</b>");
    // With markup off the tags count: 6 for "Marlo ", 3 for the opening tag, 4 for Dune and 4 for
    // the closing one.
    EXPECT_EQ(text.Lines()[0].letters.size(), 17);
}

TEST_F(TextTest, ATooLongLineGetsSmallerAndThenEndsInDots)
{
    Text& text = ShowText(R"("face": "Heading", "size": 40, "text": "Графика и управление")");
    float whole = text.PreferredWidth();
    // At 0.9 of the width the line fits once it shrinks from 40 to 32. At 0.5 it stays at 32 and
    // loses letters instead, so fewer than its 20 remain.
    for (auto [share, size, isShortened] : {std::tuple(1.f, 40.f, false), {0.9f, 32.f, false}, {0.5f, 32.f, true}})
    {
        Rect("Text").SetSize({whole * share, 50});
        const TextLayout::Line& line = text.Lines()[0];
        EXPECT_EQ(line.letters[0].size, size) << share;
        EXPECT_EQ(line.letters.size() < 20, isShortened) << share;
        EXPECT_LE(line.width, whole * share + 0.01f) << share;
    }
}

TEST_F(TextTest, SizesFollowTheText)
{
    Show(
        R"({ "name": "Bubble", "RowLayout": { "margins": [20, 10, 20, 10] }, "FitContent": { "width": true, "height": true }, "children": [
        { "name": "Text", "Text": { "flow": "Wraps", "size": 30, "text": "One" }, "FitContent": { "width": true, "height": true }, "LayoutHint": {} } ] })");
    Text& text = Get<Text>("Bubble/Text");
    // The 40 are the left and right margins, and the 20 taken from the height below are the upper
    // and lower ones.
    EXPECT_FLOAT_EQ(Rect("Bubble").Width(), text.PreferredWidth("One") + 40);
    float line = Rect("Bubble").Height() - 20;
    text.SetContent("One two three four five six seven eight nine ten");
    canvas->UpdateNow();
    EXPECT_EQ(text.Lines().size(), 1);
    // Only the width is given, -1 leaves the height to the text. The second line then adds 30 *
    // 1.25 = 37.5.
    Get<LayoutHint>("Bubble/Text").SetPreferred({300, -1});
    canvas->UpdateNow();
    EXPECT_EQ(Rect("Bubble").Width(), 340);
    EXPECT_EQ(text.Lines().size(), 2);
    EXPECT_FLOAT_EQ(Rect("Bubble").Height(), 20 + line + 37.5f);
}

TEST_F(TextTest, LettersThatAFaceLacksComeFromItsNextFontAsCapitals)
{
    ShowText("");
    Ref<Font> font = Font::Default();
    const FontFile* bold = font->MainFile(Face::Bold);
    EXPECT_EQ(font->Find(Face::Heading, U'Я').file, font->MainFile(Face::Heading));
    // The heading face lists a second font, which is also the bold one. The small letter is
    // missing in the first, so the second supplies it, as the capital's glyph.
    EXPECT_EQ(font->Find(Face::Heading, U'ї').file, bold);
    EXPECT_EQ(font->Find(Face::Heading, U'ї').number, bold->GlyphOf(U'Ї'));
    EXPECT_EQ(font->Find(Face::Text, U'中').number, 0);   // the sign for what is missing
}
