#pragma once

namespace KV
{
/// What stands in braces in a page's text: "{image}", "{image,text}", "{image,text,link}", or "{-}" for a line across.
/// The image may be left out: "{,text,link}".
struct XTextBoxCommand
{
    std::string image;
    std::string text;
    std::string link;
    size_t pos = 0;   // in the text without commands
    bool isSeparator = false;
    bool hasBroken = false;   // it has gone to a new line

    bool HasImage() const { return !image.empty(); }
    bool HasLink() const { return !link.empty(); }

    /// Takes the commands out of a text. A brace that is never closed is plain text.
    static std::vector<XTextBoxCommand> TakeFrom(std::string& text);
};
}
