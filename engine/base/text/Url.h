#pragma once

#include <string>
#include <string_view>

namespace engine
{
/// Percent-encodes a text for use in a URL or a form.
std::string EscapeUrl(std::string_view text);
/// Decodes a form's name or value, in which "+" stands for a space. Invalid escapes stay as they are.
std::string UnescapeUrl(std::string_view text);

struct HostAndPort
{
    std::string host, port;
};

/// The parts of "host:port". An IPv6 address stands in brackets there, since it has colons of its own.
HostAndPort SplitAddress(std::string_view address);
std::string JoinAddress(const std::string& host, int port);
}
