#pragma once

#include "engine/base/Value.h"

namespace engine
{
class FieldList;
}

namespace KV
{
class JsonPrefs;

/// Takes an answer apart by lists of keys that content names.
struct ResponseParser
{
    std::vector<std::string> intFields;
    std::vector<std::string> boolFields;
    std::vector<std::string> priceFields;
    std::vector<std::string> listObjectFields;
    std::vector<std::string> dictionaryStringObjectFields;

    void Fields(engine::FieldList& fields);
    /// One value for each key, list by list: 0, false, no silver, an empty list or object for what is missing.
    engine::ValueList Parse(const JsonPrefs& prefs) const;
};
}
