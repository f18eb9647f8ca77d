#pragma once

#include "engine/resources/Fields.h"
#include "game/ui/framework/text/XTextBoxCommand.h"
#include "game/ui/framework/text/XTextBoxPage.h"

namespace engine
{
class Text;
}

namespace KV
{
/// Turns the markup of a page into the shown text, and finds the places of its images, links and separators.
class XTextBoxLayout
{
public:
    /// `measure` is an invisible copy of the label that shows the text.
    void Use(const engine::Ref<engine::Text>& label, const engine::Ref<engine::Text>& measure);
    void Parse(XTextBoxPage& page);

    int TextSize() const;
    int ImageSize() const { return TextSize() - 4; }

    void Fields(engine::FieldList& fields);

private:
    // In the text that is measured each command begins with a marker.
    struct Line;
    std::string WithMarkup(std::string text) const;
    void Decorate(XTextBoxCommand& command) const;
    bool PlaceCommands(std::string& text, std::vector<XTextBoxCommand>& commands, XTextBoxPage& page) const;
    bool PlaceImage(const Line& line, const XTextBoxCommand& command, XTextBoxPage& page) const;
    void PlaceLink(const Line& line, const XTextBoxCommand& command, XTextBoxPage& page) const;
    const std::string& SpacesInImage();
    int Width(const std::string& text) const;   // the width on a single line, ignoring tags

    std::optional<engine::Colour> m_linksColor;   // none: not coloured
    std::optional<engine::Colour> m_quotesColor;   // for words in double quotes
    bool m_useLinksItalic = false;
    bool m_useSeparators = false;   // blank lines become separators
    int m_linkOversize = 0;   // extra height of a link's clickable area

    engine::Ref<engine::Text> m_label;
    engine::Ref<engine::Text> m_measure;
    std::string m_spacesInImage;   // the marker and blanks that reserve an image's width
};
}
