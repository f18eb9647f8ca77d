#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/json/Extract.h"
#include "game/core/json/IAppPrefs.h"

#include <memory>

namespace KV
{
class Currency;
class CurrencyValue;
struct Price;

/// A parsed JSON document that is read by key paths.
class JsonPrefs final : public engine::Object, public virtual IAppPrefs
{
public:
    explicit JsonPrefs(engine::Json data = {});
    /// Invalid JSON gives an empty document and a log line.
    static engine::Ref<JsonPrefs> Parse(const std::string& json);
    static engine::Json ParseData(const std::string& json);

    std::vector<std::string> ChildGroups() const override { return Children(true); }
    std::vector<std::string> ChildKeys() const override { return Children(false); }
    std::string Group() const override { return m_prefix.empty() ? "" : m_prefix.back(); }
    void BeginGroup(const std::string& prefix) override;
    void EndGroup() override;
    bool Contains(const std::string& key) const override { return Find(key); }

    const engine::Json& Value(const std::string& key) const override;
    bool ValueBool(const std::string& key, bool fallback) const override { return Value(key, fallback); }
    std::string ValueString(const std::string& key, const std::string& fallback) const override
    {
        return Value(key, fallback);
    }
    int ValueInt(const std::string& key, int fallback) const override { return Value(key, fallback); }
    int64_t ValueLong(const std::string& key, int64_t fallback) const override { return Value(key, fallback); }
    float ValueFloat(const std::string& key, float fallback) const override { return Value(key, fallback); }
    double ValueDouble(const std::string& key, double fallback) const override { return Value(key, fallback); }
    std::vector<engine::Json> ValueObjectList(
        const std::string& key, std::vector<engine::Json> fallback = {}) const override;
    engine::Json ValueObjectDict(const std::string& key, engine::Json fallback = engine::Json::Object()) const override;

    /// Returns the raw value, also a null, or the fallback when the path is missing.
    engine::Json Value(const std::string& key, engine::Json fallback) const;

    template<class T> T Value(const std::string& key, T fallback) const
    {
        const engine::Json* found = Find(key);
        std::optional<T> value = found ? Convert<T>(*found) : std::nullopt;
        if (std::is_enum_v<T> && !value)
            LogNoMember(key, found);
        return value ? std::move(*value) : std::move(fallback);
    }

    /// Reads { "currency", "value" }, with Silver and 0 as defaults.
    engine::Ref<CurrencyValue> Price(const std::string& key) const;
    /// Reads the same as a Price. Returns none without a currency, and throws for an unknown one.
    std::optional<KV::Price> ValuePrice(const std::string& key) const;
    /// Reads { "gold": 5, "silver": 10 }. Unknown currencies and values that are no numbers are skipped.
    engine::Ref<Currency> ValueCurrency(const std::string& key) const;

    /// Writes the whole document, whichever group is open.
    std::string ToString() const { return m_data->Write(); }
    const engine::Json& Data() const { return *m_data; }

private:
    const engine::Json* Find(const std::string& key) const;
    std::vector<std::string> Children(bool groups) const;
    static void LogNoMember(const std::string& key, const engine::Json* found);

    std::shared_ptr<const engine::Json> m_data;
    const engine::Json* m_root;   // the open group's node; null when its path doesn't resolve
    std::vector<std::string> m_prefix;
};
}
