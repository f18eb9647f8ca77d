#pragma once

#include <string>
#include <string_view>

namespace engine
{
/// Returns cryptographically random bytes as lower-case hexadecimal digits.
std::string Secret(int bytes);

/// Compares in constant time.
bool SameSecret(std::string_view one, std::string_view other);
}
