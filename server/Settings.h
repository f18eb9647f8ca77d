#pragma once

#include <filesystem>

#include "engine/base/Json.h"

namespace server
{

/// The settings that client and server share: one JSON object in a file that only its owner may read.
/// Where the key that both sign with is missing, it is drawn and written first.
engine::Json ReadSettings(const std::filesystem::path& file);

/// Writes the settings that a client needs to play on this server, the key among them, for the owner alone to read.
/// `rooms` is "host:port", or empty for a client that uses a room service of its own.
void WriteInvitation(
    const std::filesystem::path& file, engine::Json settings, const std::string& url, const std::string& rooms);

}
