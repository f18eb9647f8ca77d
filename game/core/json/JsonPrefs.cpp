/*
 * Reads values out of a parsed JSON document by slash-separated paths. BeginGroup and EndGroup
 * edit a list of path parts and then look up the open group's node afresh from the top of the
 * document. Every read starts at that node, walks down the key's parts, and falls back to a
 * default when the walk or the conversion fails. The document is const and shared, so the node
 * pointers stay valid while it is held.
 */
#include "game/core/json/JsonPrefs.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "game/core/log/Secrets.h"
#include "game/core/values/Currency.h"
#include "game/core/values/Price.h"

using namespace engine;

namespace KV
{
namespace
{
// Drops empty parts, so "a//b/" is the same path as "a/b".
std::vector<std::string> Parts(const std::string& key)
{
    std::vector<std::string> parts = Split(key, "/");
    std::erase(parts, "");
    return parts;
}

const Json* Step(const Json& from, const std::string& part)
{
    if (from.IsObject())
        return from.Find(part);
    // The part must be a number inside the list, such as "0" for the first item. For an empty list
    // the upper limit is -1, so no index passes.
    const std::optional<int64_t> index = AsWhole(Json(part), 0, int64_t(from.Items().size()) - 1);
    return index ? &from.Items()[*index] : nullptr;
}

// Once a step fails, the result stays null through the remaining parts. With no parts it is the
// starting node itself.
const Json* Walk(const Json* from, const std::vector<std::string>& parts)
{
    for (const std::string& part : parts)
        from = from ? Step(*from, part) : nullptr;
    return from;
}
}

// m_root is set from m_data, so m_data must stay declared before it in the class.
JsonPrefs::JsonPrefs(Json data) : m_data(std::make_shared<const Json>(std::move(data))), m_root(m_data.get()) {}

Json JsonPrefs::ParseData(const std::string& json)
{
    std::string error;
    std::optional<Json> data = Json::Parse(json, &error);
    if (!data)
        Log::Error("JsonPrefs: Can't deserialize JSON data, error: " + error);
    // Invalid JSON logs both the error above and this warning, while a valid "null" logs only the
    // warning.
    if (!data || data->IsNull())
        Log::Warning("JsonPrefs: Deserialized data is null, " + Secrets::Hidden(json));
    return data ? std::move(*data) : Json();
}

Ref<JsonPrefs> JsonPrefs::Parse(const std::string& json) { return New<JsonPrefs>(ParseData(json)); }

const Json* JsonPrefs::Find(const std::string& key) const
{
    if (key.empty())
    {
        Log::Error("JsonPrefs: Can't read empty or null key!");
        return nullptr;
    }
    return Walk(m_root, Parts(key));
}

void JsonPrefs::BeginGroup(const std::string& prefix)
{
    if (prefix.empty())
        return Log::Error("JsonPrefs: Can't read empty or null key!");
    for (std::string& part : Parts(prefix))
        m_prefix.push_back(std::move(part));
    // The parts are kept even if the path doesn't resolve. Reads then find nothing, and EndGroup
    // can still step back to a group that exists.
    m_root = Walk(m_data.get(), m_prefix);
}

void JsonPrefs::EndGroup()
{
    if (m_prefix.empty())
        return;
    m_prefix.pop_back();
    m_root = Walk(m_data.get(), m_prefix);
}

std::vector<std::string> JsonPrefs::Children(bool groups) const
{
    std::vector<std::string> names;
    auto add = [&](const std::string& name, const Json& child) {
        if ((child.IsObject() || child.IsList()) == groups)
            names.push_back(name);
    };
    if (!m_root)
        return names;
    for (const auto& [name, child] : m_root->Members())
        add(name, child);
    // List items are named by their index, which Step accepts as a path part.
    for (size_t i = 0; i < m_root->Items().size(); ++i)
        add(std::to_string(i), m_root->Items()[i]);
    return names;
}

const Json& JsonPrefs::Value(const std::string& key) const
{
    // Being static, this Null outlives the call, so a reference to it can be returned.
    static const Json none;
    const Json* found = Find(key);
    return found ? *found : none;
}

Json JsonPrefs::Value(const std::string& key, Json fallback) const
{
    const Json* found = Find(key);
    return found ? *found : std::move(fallback);
}

std::vector<Json> JsonPrefs::ValueObjectList(const std::string& key, std::vector<Json> fallback) const
{
    const Json* found = Find(key);
    return found && found->IsList() ? found->Items() : std::move(fallback);
}

Json JsonPrefs::ValueObjectDict(const std::string& key, Json fallback) const
{
    const Json* found = Find(key);
    return found && found->IsObject() ? *found : std::move(fallback);
}

Ref<CurrencyValue> JsonPrefs::Price(const std::string& key) const
{
    // The types of the defaults choose the conversions: Decimal keeps fractions. A missing or
    // unknown currency gives Silver and also logs an error.
    return New<CurrencyValue>(Value(key + "/currency", CurrencyType::Silver), Value(key + "/value", Decimal()));
}

std::optional<KV::Price> JsonPrefs::ValuePrice(const std::string& key) const { return KV::Price::From(Value(key)); }

Ref<Currency> JsonPrefs::ValueCurrency(const std::string& key) const
{
    Ref<Currency> balance = New<Currency>();
    for (const auto& [name, amount] : Value(key).Members())
    {
        // Wrapping the name as a JSON text lets the enumeration parser read it, in any letter
        // case. The amounts are rounded to whole numbers, so 2.5 adds 2.
        std::optional<CurrencyType> type = Convert<CurrencyType>(Json(name));
        std::optional<int64_t> whole = Convert<int64_t>(amount);
        if (type && whole)
            balance->Add(*type, *whole);
    }
    return balance;
}

void JsonPrefs::LogNoMember(const std::string& key, const Json* found)
{
    Log::Error("JsonPrefs: " + key + " names no known member: " + (found ? found->Write() : "it is missing"));
}
}
