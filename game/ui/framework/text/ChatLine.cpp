/*
 * Limits what can be typed into a chat and translates quick phrases for display.
 */
#include "game/ui/framework/text/ChatLine.h"

#include "engine/base/text/Text.h"
#include "game/interfaces/ui/KELGUI.h"

namespace KV
{
std::string AllowedChatLine(const std::string& text, size_t longest)
{
    constexpr char32_t emojiPlane = 1;   // U+10000 to U+1FFFF
    size_t place = 0;
    // The upper bits are the Unicode plane: U+1F600 >> 16 is 1. NextCodePoint isn't called for an
    // empty text.
    const bool startsWithEmoji = !text.empty() && engine::NextCodePoint(text, place) >> 16 == emojiPlane;
    return startsWithEmoji ? "" : engine::Characters(text, 0, longest);
}

std::string ShownChatLine(const std::string& line)
{
    return line.starts_with("UI_Chat_") ? KELGUI::LocalizeIfKey(line) : line;
}
}
