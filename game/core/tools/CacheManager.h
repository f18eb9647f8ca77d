#pragma once

#include <string>

/// A small persistent cache of byte blocks, such as downloaded pictures. It is stored in the preferences, so its keys
/// must not collide with others.
namespace KV::CacheManager
{
/// Does nothing when the key is taken; call Check first.
void Add(const std::string& key, const std::string& bytes, int hours = 24);
/// Returns whether the block has not expired. An expired one is deleted.
bool Check(const std::string& key);
/// Returns the block, even an expired one that no Check has deleted yet. Empty when there is none.
std::string Get(const std::string& key);
void Delete(const std::string& key);
void ClearOutdatedCache();
}
