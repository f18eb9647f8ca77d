#pragma once

#include <string>
#include <string_view>

namespace server
{

/// The text itself; bytes that are no UTF-8 are taken for single characters.
std::string Readable(std::string text);

/// In lower case. Two players, or two clans, can't have names with the same key.
std::string NameKey(std::string_view name);

/// How many characters the text has.
int Length(std::string_view text);

}
