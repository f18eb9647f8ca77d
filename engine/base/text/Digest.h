#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine
{
/// In lower case, as are the digests.
std::string ToHexadecimal(std::string_view bytes);

std::string Sha512(std::string_view bytes);
/// Shows that its writer holds the key, which can't be found from it.
std::string HmacSha512(std::string_view key, std::string_view bytes);
std::string Md5(std::string_view bytes);

std::string ToBase64(std::string_view bytes);
/// Returns none for invalid Base64.
std::optional<std::string> FromBase64(std::string_view text);
}
