#pragma once

#include <string>

namespace engine
{
class Json;

/// The preference store: numbers and texts by key that persist between runs. Set changes memory and Save the disk. A
/// new store holds the project's defaults.
namespace Prefs
{
// Returns the fallback for a missing key or a value of another type.
int Int(const std::string& key, int fallback = 0);
float Float(const std::string& key, float fallback = 0);
std::string Text(const std::string& key, const std::string& fallback = "");

// Returns false and keeps the old value when the store is full.
bool Set(const std::string& key, int value);
bool Set(const std::string& key, float value);
bool Set(const std::string& key, const std::string& value);
inline bool Set(const std::string& key, const char* value) { return Set(key, std::string(value)); }

bool Has(const std::string& key);
void Delete(const std::string& key);
/// Returns false and logs when the file can't be written.
bool Save();

/// For the program's start
void Open(const std::string& file, const Json& startValues);
}
}
