#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace engine
{
/// Returns the whole content, or none if the file can't be opened.
std::optional<std::string> ReadFile(const std::filesystem::path& file);
}
