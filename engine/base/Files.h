#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace engine
{
/// Returns the whole content, or none if the file can't be opened.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

/// Replaces a file atomically: readers find the old text or the new one, also after a crash. Creates the file's folder
/// if it is missing; only the owner may read the file. Returns whether that worked.
bool ReplaceFile(const std::filesystem::path& file, std::string_view text);
}
