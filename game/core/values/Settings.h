#pragma once

#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"

#include <array>
#include <vector>

namespace KV
{
/// The parameters of a vehicle, a module level, a consumable or a buff, each a Clamper held by reference.
/// Nine frequently read parameters have cached references, which Init refreshes. For six of them, Set replaces only
/// the cached reference, so it differs from the list until the next Init.
class Settings final : public engine::Object
{
public:
    using Value = engine::Ref<Clamper>;

    Settings() = default;
    Settings(const std::vector<Setting>& names, const std::vector<Value>& values);   // copies the values
    Settings(const std::vector<Setting>& names, const std::vector<float>& values);
    Settings(const Settings& other);
    Settings& operator=(const Settings& other);

    int Count() const { return int(m_names.size()); }
    const std::vector<Setting>& Names() const { return m_names; }
    const std::vector<Value>& Values() const { return m_values; }
    /// The names and the current values, as the constructor from floats takes them.
    const std::vector<Setting>& GetNamesAsObjectArray() const { return m_names; }
    std::vector<float> GetValuesAsObjectArtay() const;
    Value Item(int position) const;   // null past the end
    Setting GetName(int position) const;   // None past the end
    bool Contains(Setting name) const { return PositionOf(name) >= 0; }
    Value TryGetValue(Setting name) const;   // null when absent

    /// Returns a new zero value for an absent name. Changing that value does not change the set.
    Value Get(Setting name, bool currentValue, bool init) const;
    Value operator[](Setting name) const { return Get(name, true, false); }
    Value Item(Setting name, bool init) const { return Get(name, true, init); }
    Value GetBase(Setting name) const { return Get(name, false, false); }

    /// A null value removes the name.
    void Set(Setting name, const Value& value, bool currentValue = true, bool init = false);
    /// Adds the value. For a name that is already there, the existing Clamper takes the new numbers.
    Value Add(Setting name, const Value& value);
    Value Add(Setting name, const Clamper& value) { return Add(name, engine::New<Clamper>(value)); }
    Value AddUnsafe(Setting name, const Value& value);
    void Remove(Setting name);
    void Init(bool saveBase);
    void InitBaseValues();
    engine::Ref<Settings> Clone() const { return engine::New<Settings>(*this); }

    // Arithmetic changes this set in place. Unless noted, only the names that both sets hold are affected.
    Settings& operator+=(const Settings& other);   // also adds the missing names, sharing their values
    Settings& operator-=(const Settings& other);
    Settings& operator*=(const Settings& other);
    Settings& operator*=(float factor);
    Settings& operator/=(float divisor);
    void Multiply(const Clamper& factor);
    void Addition(const Settings& other);
    void Contact(const Settings& other);   // only adds the missing names, sharing their values
    void AdditionByPercent(const Settings& delta);
    void Koef(const Settings& other);   // adds Max times the other value's Percent
    void Replace(const Settings& other);

    std::string ToString() const;
    std::string ToLineString(const std::vector<Setting>& filter) const;

private:
    int PositionOf(Setting name) const;
    template<class Function> void Combine(const Settings& other, Function function);

    static constexpr int cachedCount = 9;
    mutable std::array<Value, cachedCount> m_cached;
    std::vector<Value> m_baseValues;
    std::vector<Setting> m_names;
    std::vector<Value> m_values;
};

/// { "HP": 800, "Damage": [16, 18, 20] }
void ReadField(const engine::FieldSource& from, Settings& to);
engine::Json WriteField(const Settings& value);
}
