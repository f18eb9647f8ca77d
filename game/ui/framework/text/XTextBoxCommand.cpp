/*
 * Cuts the brace commands out of a text from left to right and returns them with the positions
 * they held in the remaining text.
 */
#include "game/ui/framework/text/XTextBoxCommand.h"

#include "engine/base/text/Text.h"

namespace KV
{
std::vector<XTextBoxCommand> XTextBoxCommand::TakeFrom(std::string& text)
{
    std::vector<XTextBoxCommand> commands;
    for (size_t open = text.find('{'); open != std::string::npos; open = text.find('{', open))
    {
        size_t close = text.find('}', open);
        if (close == std::string::npos)
            break;
        std::vector<std::string> parts = engine::Split(text.substr(open + 1, close - open - 1), ",");
        parts.resize(std::max(parts.size(), size_t(3)));
        // After the cut `open` is the first character behind the command, so the search resumes
        // there: "ab{x}cd" becomes "abcd" with pos 2.
        text.erase(open, close + 1 - open);
        const int index = int(commands.size());
        if (parts[0] == "-" && parts[1].empty())
            commands.push_back({.index = index, .text = "-", .pos = open, .isSeparator = true});
        else
            commands.push_back({.index = index, .image = parts[0], .text = parts[1], .link = parts[2], .pos = open});
    }
    return commands;
}
}
