/*
 * Percent-encodes and decodes text, and splits and joins "host:port" addresses. The functions hold
 * no state, and malformed input gives a plain result instead of an error.
 */
#include "engine/base/text/Url.h"

#include <charconv>

namespace engine
{
std::string EscapeUrl(std::string_view text)
{
    constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
    std::string escaped;
    // The bytes are taken as unsigned so that c >> 4 stays within 0 to 15 for UTF-8 bytes too: "é"
    // is C3 A9 and becomes "%C3%A9".
    for (unsigned char c : text)
        if (plain.find(char(c)) != std::string_view::npos)
            escaped += char(c);
        else
            escaped += {'%', "0123456789ABCDEF"[c >> 4], "0123456789ABCDEF"[c & 15]};
    return escaped;
}

std::string UnescapeUrl(std::string_view text)
{
    std::string result;
    result.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i)
    {
        unsigned char byte = 0;
        const char* digits = text.data() + i + 1;
        // Both digits must exist and be hexadecimal. In "%4G" the parser stops after one digit, so
        // the "%" is copied as it is.
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2)
        {
            result += char(byte);
            i += 2;
        }
        else
            result += text[i] == '+' ? ' ' : text[i];
    }
    return result;
}

HostAndPort SplitAddress(std::string_view address)
{
    // The last colon separates the port, so "[::1]:80" gives "::1" and "80". Without a colon the
    // whole text is the host and the port is empty.
    const size_t colon = std::min(address.rfind(':'), address.size());
    std::string_view host = address.substr(0, colon), port = address.substr(std::min(colon + 1, address.size()));
    if (host.starts_with('[') && host.ends_with(']'))
        host = host.substr(1, host.size() - 2);
    return {std::string(host), std::string(port)};
}

std::string JoinAddress(const std::string& host, int port)
{
    const bool needsBrackets = host.find(':') != std::string::npos && !host.starts_with('[');
    return (needsBrackets ? "[" + host + "]" : host) + ":" + std::to_string(port);
}
}
