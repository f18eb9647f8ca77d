#pragma once

#include "engine/base/Value.h"

namespace engine
{
class FieldList;
}

namespace KV
{
class JsonPrefs;

/// Extracts values from a server answer. The keys to read come from content, in one list for each type.
struct ResponseParser
{
    std::vector<std::string> intFields;
    std::vector<std::string> boolFields;
    std::vector<std::string> priceFields;
    std::vector<std::string> listObjectFields;
    std::vector<std::string> dictionaryStringObjectFields;

    void Fields(engine::FieldList& fields);
    /// Returns one value for each key, list by list. A missing key gives 0, false, no price, an empty list or object.
    engine::ValueList Parse(const JsonPrefs& prefs) const;
};
}
