#pragma once

#include <filesystem>

namespace server
{

/// Checks the players' database before it is opened. If it is damaged, `mayReplace` says whether it is put aside and
/// its last copy takes its place, or a new database if there is none. Otherwise that is left to the operator: throws.
/// Only a missing database is replaced by a new one then, and the copy is put aside.
void CheckDatabase(const std::filesystem::path& file, bool mayReplace);

/// Writes a copy beside a database that nobody uses, for CheckDatabase.
void CopyDatabase(const std::filesystem::path& file);

}
