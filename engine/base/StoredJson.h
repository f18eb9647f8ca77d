#pragma once

#include "engine/base/text/Json.h"

#include <filesystem>

namespace engine
{
/// JSON files that must survive a crash, a full disk and damage, such as the preferences. Each has a copy beside it. A
/// damaged file is put aside under another name, never deleted, and its copy takes its place, as it does for a missing
/// one.
namespace StoredJson
{
/// Returns none if there is no file, or neither it nor its copy holds a value of that kind. Throws when one of them
/// can't be read, which is no damage: it belongs to another user, for instance.
std::optional<Json> Read(const std::filesystem::path& file, Json::Kind kind = Json::Kind::Object);
/// Returns whether that worked. If not, the file is as before.
bool Write(const std::filesystem::path& file, const Json& value);

// For stored files of other formats

std::filesystem::path CopyOf(const std::filesystem::path& file);
/// Renames a file that is damaged or outdated, and returns its new name, which no other file had.
std::filesystem::path PutAside(const std::filesystem::path& file, const std::string& ending = ".broken");
/// `putAside` is empty for a file that was missing. `isRestored` tells whether a copy has taken the file's place.
/// Otherwise it begins anew.
void Report(const std::filesystem::path& file, const std::filesystem::path& putAside, bool isRestored);

/// All damage since the program's start, for the player to be told: a list of { "file", "isRestored" }.
const Json& Reported();
}
}
