/*
 * Turns a server answer into a flat list of values, using keys that content supplies. Fields binds
 * the five key lists, and Parse reads them one after another. The values carry no keys, so their
 * position alone identifies them, and reordering the loops or the keys would shift them.
 */
#include "game/data/catalogue/ResponseParser.h"

#include "engine/resources/Fields.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Price.h"

using namespace engine;

namespace KV
{
void ResponseParser::Fields(FieldList& fields)
{
    fields("intFields", intFields)("boolFields", boolFields)("priceFields", priceFields);
    fields("listObjectFields", listObjectFields)("dictionaryStringObjectFields", dictionaryStringObjectFields);
}

ValueList ResponseParser::Parse(const JsonPrefs& prefs) const
{
    ValueList values;
    for (const std::string& key : intFields)
        values.emplace_back(prefs.ValueInt(key, 0));
    for (const std::string& key : boolFields)
        values.emplace_back(prefs.ValueBool(key, false));
    for (const std::string& key : priceFields)
    {
        std::optional<Price> price = prefs.ValuePrice(key);
        // A missing price still adds an empty value, to keep the later positions.
        values.push_back(price ? Value(price->ToCurrencyValue()) : Value());
    }
    for (const std::string& key : listObjectFields)
        values.emplace_back(Json::List(prefs.ValueObjectList(key)));
    for (const std::string& key : dictionaryStringObjectFields)
        values.emplace_back(prefs.ValueObjectDict(key));
    return values;
}
}
