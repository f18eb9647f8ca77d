/*
 * Stores byte blocks as Base64 text in the preferences, each under its own key, with a JSON index
 * of expiry times beside them. Add never overwrites, so callers run Check first, which removes an
 * expired block and frees its key.
 */
#include "game/core/tools/CacheManager.h"

#include "engine/base/Log.h"
#include "engine/base/text/Digest.h"
#include "engine/base/text/Json.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/World.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV::CacheManager
{
namespace
{
constexpr const char* indexKey = "expirationData";   // { key: seconds since 1970 at which its block is stale }

Json ReadIndex()
{
    // A missing or unreadable index counts as empty.
    Json stored = Json::Parse(Prefs::Text(indexKey)).value_or(Json());
    Json index = Json::Object();
    // Nested values are dropped, and a value that is no number becomes 0, which makes its block
    // stale at the next Check.
    for (const auto& [key, expiry] : stored.Members())
        if (!expiry.IsObject() && !expiry.IsList())
            index.Set(key, AsNumber(expiry).value_or(0));
    return index;
}

bool Write(const std::string& key, const std::string& text)
{
    if (Prefs::Set(key, text))
        return true;
    Log::Error("the cache has no room for " + key);
    return false;
}
}

void Add(const std::string& key, const std::string& bytes, int hours)
{
    if (Prefs::Has(key))
        return Log::Error("the cache doesn't replace the preference " + key + ": ask Check before Add");
    Json index = ReadIndex();
    index.Set(key, double(Time().UtcNow().seconds + hours * 3600));
    // The block is written before the index: if it doesn't fit, the index stays as it was and
    // nothing is saved.
    if (Write(key, ToBase64(bytes)) && Write(indexKey, index.Write()))
        Prefs::Save();
}

bool Check(const std::string& key)
{
    if (ReadIndex()[key].Number() > Time().UtcNow().Seconds())
        return true;
    Delete(key);
    return false;
}

std::string Get(const std::string& key) { return FromBase64(Prefs::Text(key)).value_or(""); }

void Delete(const std::string& key)
{
    Prefs::Delete(key);
    Json index = ReadIndex();
    index.Remove(key);
    if (Write(indexKey, index.Write()))
        Prefs::Save();
}

void ClearOutdatedCache()
{
    // Loops over its own copy, because Check rewrites the stored index whenever it deletes a
    // block.
    Json index = ReadIndex();
    for (const auto& [key, expiry] : index.Members())
        Check(key);
}
}
