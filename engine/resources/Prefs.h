#pragma once

#include <string>

namespace engine
{
class Json;

/// Numbers and texts that outlive the program, by key. Writing changes memory, Save the disk: the file is replaced as a
/// whole, so an end at any moment leaves the old or the new one. A fresh store holds the project's start values.
namespace Prefs
{
// Reading another kind gives the fallback.
int Int(const std::string& key, int fallback = 0);
float Float(const std::string& key, float fallback = 0);
std::string Text(const std::string& key, const std::string& fallback = "");

// False when there is no room for it; the old value stays.
bool Set(const std::string& key, int value);
bool Set(const std::string& key, float value);
bool Set(const std::string& key, const std::string& value);
inline bool Set(const std::string& key, const char* value) { return Set(key, std::string(value)); }

bool Has(const std::string& key);
void Delete(const std::string& key);
/// False, with a log line, when the disk refuses.
bool Save();

/// For the program's start
void Open(const std::string& file, const Json& startValues);
}
}
