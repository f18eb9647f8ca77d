#pragma once

namespace KV
{
/// A command in a page's text: "{image}", "{image,text}", "{image,text,link}", or "{-}" for a separator. The image may
/// be empty: "{,text,link}".
struct XTextBoxCommand
{
    int index = 0;   // in order of appearance
    std::string image;
    std::string text;
    std::string link;
    size_t pos = 0;   // its position in the text after the commands are cut out
    bool isSeparator = false;
    bool hasBroken = false;   // a line break was already inserted before it

    bool HasImage() const { return !image.empty(); }
    bool HasLink() const { return !link.empty(); }
    const std::string& Link() const { return HasLink() ? link : text; }

    /// Takes the commands out of a text. A brace that is never closed is plain text.
    static std::vector<XTextBoxCommand> TakeFrom(std::string& text);
};
}
