#pragma once

#include <filesystem>

#include "engine/base/text/Json.h"

namespace server
{

/// Reads the settings that client and server share: a JSON object in a file that only its owner may read. A missing
/// signing key is generated and saved first.
engine::Json ReadSettings(const std::filesystem::path& file);

/// Writes the settings that a client needs for this server, including the key, to a file that only its owner may read.
/// `rooms` is "host:port", or empty for a client that runs its own room service.
void WriteInvitation(
    const std::filesystem::path& file, engine::Json settings, const std::string& url, const std::string& rooms);

}
