#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace engine
{
/// Returns the whole content, or none if there is no such file. Throws when there is one that can't be read, so that
/// nobody takes it for missing or damaged.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

/// " It belongs to root.", for the message that a file can't be used. Empty if there is no such file.
std::string OwnerSentence(const std::filesystem::path& file);

/// Replaces a file atomically: readers find the old text or the new one, also after a crash. Creates the file's folder
/// if it is missing; only the owner may read the file. Returns whether that worked.
bool ReplaceFile(const std::filesystem::path& file, std::string_view text);
}
