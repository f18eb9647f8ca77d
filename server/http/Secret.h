#pragma once

#include <string>
#include <string_view>

namespace server
{

/// Random bytes that nobody can guess, as lower-case hexadecimal digits.
std::string Secret(int bytes);

/// Compares in a time that doesn't tell how much of the text is right.
bool SameSecret(std::string_view one, std::string_view other);

}
