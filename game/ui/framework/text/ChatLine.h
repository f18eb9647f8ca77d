#pragma once

#include <string>

namespace KV
{
/// Returns what a chat's text field keeps of the text typed so far: nothing if it begins with an emoji, and at most
/// `longest` characters.
std::string AllowedChatLine(const std::string& text, size_t longest);

/// Returns a line of a chat as its reader sees it. A quick phrase is sent as the key of its text, which begins with
/// "UI_Chat_", so that everybody reads it in his own language. All else stays as it was typed.
std::string ShownChatLine(const std::string& line);
}
