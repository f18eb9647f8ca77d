#pragma once

#include <string>
#include <string_view>

/// Masks the fields of requests, answers and addresses that identify the player, so that no log line shows their
/// values.
namespace KV::Secrets
{
bool IsSecret(std::string_view field);
/// Returns the field's value for a log line: three asterisks for a secret field.
std::string Shown(std::string_view field, const std::string& value);
/// Returns the text with the values of secret fields masked. It handles JSON, also truncated, and URL queries.
std::string Hidden(std::string_view text);
}
