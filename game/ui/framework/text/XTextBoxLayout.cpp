#include "game/ui/framework/text/XTextBoxLayout.h"

#include "engine/widgets/Text.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr char marker = '|';

/// Returns the end of the longest quoted word that begins at `start`, if there is one.
std::optional<size_t> EndOfQuote(const std::string& text, size_t start)
{
    size_t end = std::min(text.find_first_of(" \t\n", start), text.size());
    size_t last = text.rfind('"', end - 1);
    return last > start + 1 ? std::optional(last + 1) : std::nullopt;
}

std::string WithQuotes(const std::string& text, Colour color)
{
    std::string coloured;
    size_t place = 0;
    for (size_t quote = text.find('"'); quote != std::string::npos; quote = text.find('"', place))
    {
        size_t end = EndOfQuote(text, quote).value_or(quote);
        coloured += text.substr(place, quote - place);
        if (end == quote)
            coloured += text[end++];
        else
            coloured += KELTools::ColorToString(color) + text.substr(quote, end - quote) + "</color>";
        place = end;
    }
    return coloured + text.substr(place);
}
}

/// A line of the measured text, at one of its markers.
struct XTextBoxLayout::Line
{
    std::string text;
    int top;   // the distance from the top of the text
    float height;   // including the leading
    size_t marker;   // the marker's position in `text`
    int markersBefore;   // earlier markers on the line, which are measured but not shown

    std::string Before() const { return text.substr(0, marker); }
    std::string Behind() const { return text.substr(marker + 1); }
};

void XTextBoxLayout::Fields(FieldList& fields)
{
    fields("linksColor", m_linksColor)("quotesColor", m_quotesColor)("useLinksItalic", m_useLinksItalic);
    fields("useSeparators", m_useSeparators)("linkOversize", m_linkOversize);
}

void XTextBoxLayout::Use(const Ref<Text>& label, const Ref<Text>& measure)
{
    m_label = label;
    m_measure = measure;
}

int XTextBoxLayout::TextSize() const { return int(m_label->Size()); }

void XTextBoxLayout::Parse(XTextBoxPage& page)
{
    std::string text = WithMarkup(KELGUI::LocalizeIfKey(page.text));
    std::vector<XTextBoxCommand> commands = XTextBoxCommand::TakeFrom(text);
    for (size_t i = commands.size(); i-- > 0;)
    {
        Decorate(commands[i]);
        text.insert(
            commands[i].pos, (commands[i].HasImage() ? SpacesInImage() : std::string(1, marker)) + commands[i].text);
    }
    while (!PlaceCommands(text, commands, page))
    {
    }   // repeated after each inserted line break
    KELDebug::Log(KELDebug::Source::Temp, "Images {0}", int(page.images.size()));
    page.text = Replaced(Replaced(text, "|-", ""), "|", "");
}

std::string XTextBoxLayout::WithMarkup(std::string text) const
{
    text = Replaced(text, "\\n", "\n");
    if (m_useSeparators)
        text = Replaced(text, "\n\n", "\n{-}\n");
    return m_quotesColor ? WithQuotes(text, *m_quotesColor) : text;
}

void XTextBoxLayout::Decorate(XTextBoxCommand& command) const
{
    if (!command.HasLink())
        return;
    if (m_linksColor)
        command.text = KELTools::ColorToString(*m_linksColor) + command.text + "</color>";
    if (m_useLinksItalic)
        command.text = "<i>" + command.text + "</i>";
}

/// Returns false when an image didn't fit its line and a line break was inserted before it.
bool XTextBoxLayout::PlaceCommands(std::string& text, std::vector<XTextBoxCommand>& commands, XTextBoxPage& page) const
{
    page.images.clear();
    page.links.clear();
    page.separators.clear();
    m_measure->SetContent(text);
    std::vector<TextLayout::Line> lines = m_measure->Lines();
    size_t next = 0;
    for (size_t i = 0; i < lines.size(); ++i)
    {
        size_t first = lines[i].first;
        size_t end = i + 1 < lines.size() ? lines[i + 1].first : text.size();
        Line line{text.substr(first, end - first), int(-lines[i].top), lines[i].height + lines[i].leading, 0, 0};
        for (size_t at = line.text.find(marker); at != std::string::npos && next < commands.size();
             at = line.text.find(marker, at + 1))
        {
            XTextBoxCommand& command = commands[next++];
            line.marker = at;
            if (command.isSeparator)
            {
                page.separators.push_back(6 + line.top);
                continue;
            }
            if (!PlaceImage(line, command, page) && !std::exchange(command.hasBroken, true))
            {
                text.insert(first + at, "\n");
                return false;
            }
            if (command.HasLink())
                PlaceLink(line, command, page);
            ++line.markersBefore;
        }
    }
    return true;
}

bool XTextBoxLayout::PlaceImage(const Line& line, const XTextBoxCommand& command, XTextBoxPage& page) const
{
    KELDebug::Log(KELDebug::Source::Temp, "SIZE {0} {1}", line.text, line.Before());
    int half = ImageSize() / 2;
    int x = Width(line.Before()) + half + Width(" ") / 2 - Width("|") * line.markersBefore;
    page.images.push_back({command.image, {float(x), float(2 + line.top)}});
    return float(x + half) <= m_label->Rect().Width();
}

/// A link that wraps to the next line gets two areas.
void XTextBoxLayout::PlaceLink(const Line& line, const XTextBoxCommand& command, XTextBoxPage& page) const
{
    float height = float(TextSize() + m_linkOversize + 4);
    const int before = Width(line.Before()), markerWidth = Width("|");
    KELDebug::Log(KELDebug::Source::Temp, "linkPos {0} {1} {2}", before, markerWidth, line.markersBefore);
    int x = before - markerWidth * line.markersBefore - 1;
    int width = Width(command.text) + (command.HasImage() ? TextSize() : 0) + Width(" ");
    if (float(x + width) > m_label->Rect().Width())
    {
        const std::string here(Trimmed(line.Behind()));
        width = Width(here);
        // The rest isn't measured by itself: a closing tag without its opening one counts as text.
        if (command.text.size() > here.size() && command.text.starts_with(here))
            page.links.push_back({command.link, {0, float(line.top) + line.height},
                {float(Width(command.text) - width - Width(" ")), height}});
    }
    page.links.push_back({command.link, {float(x), float(line.top)}, {float(width), height}});
}

/// Returns a marker followed by enough blanks to cover an image's width.
const std::string& XTextBoxLayout::SpacesInImage()
{
    if (!m_spacesInImage.empty())
        return m_spacesInImage;
    float wanted = float(ImageSize()) * 0.6f + float(Width("|"));
    std::string spaces(1, marker);
    while (float(Width(spaces)) < wanted && spaces.size() < 100)
        spaces += ' ';
    m_spacesInImage = spaces + "  ";
    return m_spacesInImage;
}

/// PreferredWidth ignores trailing blanks, so the text is measured up to a marker behind it.
int XTextBoxLayout::Width(const std::string& text) const
{
    return int(m_measure->PreferredWidth(text + marker) - m_measure->PreferredWidth(std::string(1, marker)));
}
}
