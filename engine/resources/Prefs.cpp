/*
 * Holds the program's preferences in memory as one JSON object, with a limit on the size of their
 * texts. Open fills the object from a file, the typed getters and setters work on it, and changes
 * reach the file only through Save. Put and Delete keep the running byte count in step with the
 * values.
 */
#include "engine/resources/Prefs.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/StoredJson.h"

#include <filesystem>

namespace engine::Prefs
{
namespace
{
namespace fs = std::filesystem;

constexpr size_t mostBytes = 16 << 20;   // of all texts

struct Store
{
    fs::path file;
    Json values = Json::Object();
    size_t bytes = 0;
};
Global<Store> store;

size_t Size(const Json& value) { return value.Text().size(); }

size_t TextBytes(const Json& values)
{
    size_t bytes = 0;
    for (const auto& [key, value] : values.Members())
        bytes += Size(value);
    return bytes;
}

bool Put(const std::string& key, Json value)
{
    // The old text's size comes off first: replacing 10 bytes by 12 adds 2. The check precedes any
    // change, so a refused value leaves the old one in place.
    size_t bytes = store->bytes - Size(store->values[key]) + Size(value);
    if (bytes > mostBytes)
    {
        Log::Error("the preferences have no room for " + key);
        return false;
    }
    store->bytes = bytes;
    store->values.Set(key, std::move(value));
    return true;
}
}

int Int(const std::string& key, int fallback)
{
    const Json& value = store->values[key];
    // The kind must match: a value stored as a float yields the fallback here, and Float does the
    // same for a whole number.
    return value.Type() == Json::Kind::Whole ? int(value.Whole()) : fallback;
}

float Float(const std::string& key, float fallback)
{
    const Json& value = store->values[key];
    return value.Type() == Json::Kind::Number ? float(value.Number()) : fallback;
}

std::string Text(const std::string& key, const std::string& fallback)
{
    const Json& value = store->values[key];
    return value.IsText() ? value.Text() : fallback;
}

bool Set(const std::string& key, int value) { return Put(key, value); }

bool Set(const std::string& key, float value)
{
    if (!std::isfinite(value))
    {
        Log::Error("the preferences can't hold " + key + ": it is not a number");
        return false;
    }
    std::string digits = Json(value).NumberText();
    // Digits such as "3" would be read back as a whole number, and Float would then return its
    // fallback; "3.0" stays a float. "0.5" and "1e+20" are kept as they are.
    bool looksWhole = digits.find_first_of(".e") == std::string::npos;
    return Put(key, Json::NumberOf(looksWhole ? digits + ".0" : digits));   // so that it is read as a float again
}

bool Set(const std::string& key, const std::string& value) { return Put(key, value); }

bool Has(const std::string& key) { return store->values.Find(key); }

void Delete(const std::string& key)
{
    // The size must be taken while the value is still there.
    store->bytes -= Size(store->values[key]);
    store->values.Remove(key);
}

bool Save()
{
    const bool isSaved = StoredJson::Write(store->file, store->values);
    if (!isSaved)
        Log::Error("the preferences can't be saved to " + store->file.string());
    return isSaved;
}

void Open(const std::string& file, const Json& startValues)
{
    store->file = file;
    // The start values serve only when reading the file gives nothing; they are not merged into
    // stored ones.
    store->values = StoredJson::Read(file).value_or(startValues.IsObject() ? startValues : Json::Object());
    store->bytes = TextBytes(store->values);
}
}
