#pragma once

#include <string>
#include <string_view>

/// Fields of requests, answers and addresses that tell who the player is. No log line shows their values.
namespace KV::Secrets
{
bool IsSecret(std::string_view field);
/// The value of a field as log lines show it.
std::string Shown(std::string_view field, const std::string& value);
/// Any text with the values of such fields hidden: JSON, whole or cut, and the query part of an address.
std::string Hidden(std::string_view text);
}
