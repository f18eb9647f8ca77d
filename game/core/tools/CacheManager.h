#pragma once

#include <string>

/// Keeps a few dozen blocks of bytes between runs, such as downloaded pictures. They lie among the preferences, so a
/// key must be nobody else's.
namespace KV::CacheManager
{
/// Refused when the key is taken: ask Check before.
void Add(const std::string& key, const std::string& bytes, int hours = 24);
/// Whether the block is still fresh. A stale one is deleted.
bool Check(const std::string& key);
/// Also a stale block, until a Check; empty when there is none.
std::string Get(const std::string& key);
void Delete(const std::string& key);
void ClearOutdatedCache();
}
