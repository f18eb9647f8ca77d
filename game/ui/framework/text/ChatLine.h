#pragma once

#include <string>

namespace KV
{
/// Returns what a chat's text field keeps of the text typed so far: nothing if it begins with an emoji, and at most
/// `longest` characters.
std::string AllowedChatLine(const std::string& text, size_t longest);
}
