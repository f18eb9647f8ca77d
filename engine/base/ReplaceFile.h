#pragma once

#include <filesystem>
#include <string_view>

namespace engine
{
/// Replaces a file atomically: readers find the old text or the new one, also after a crash. Creates the file's folder
/// if it is missing; only the owner may read the file. Returns whether that worked.
bool ReplaceFile(const std::filesystem::path& file, std::string_view text);
}
