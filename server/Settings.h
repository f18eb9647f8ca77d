#pragma once

#include <filesystem>

#include "engine/base/Json.h"

namespace server
{

/// The settings that client and server share: one JSON object in a file that only its owner may read.
/// Where the key that both sign with is missing, it is drawn and written first.
engine::Json ReadSettings(const std::filesystem::path& file);

}
