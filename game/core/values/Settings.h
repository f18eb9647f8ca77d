#pragma once

#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"

#include <array>
#include <vector>

namespace KV
{
/// The parameters of a vehicle, a module level, a consumable or a buff, each a Clamper that the set shares with whoever
/// gave it. Nine that are read all the time have references of their own, renewed by Init; in between, Set can give six
/// of them a value that the list does not hold.
class Settings final : public engine::Object
{
public:
    using Value = engine::Ref<Clamper>;

    Settings() = default;
    Settings(const std::vector<Setting>& names, const std::vector<Value>& values);   // with copies of the values
    Settings(const std::vector<Setting>& names, const std::vector<float>& values);
    Settings(const Settings& other);
    Settings& operator=(const Settings& other);

    int Count() const { return int(m_names.size()); }
    const std::vector<Setting>& Names() const { return m_names; }
    const std::vector<Value>& Values() const { return m_values; }
    Value Item(int position) const;   // none beyond the end
    Setting GetName(int position) const;   // None beyond the end
    bool Contains(Setting name) const { return PositionOf(name) >= 0; }
    Value TryGetValue(Setting name) const;   // none when absent

    /// An absent name gives a new zero value, which the set does not hold.
    Value Get(Setting name, bool currentValue, bool init) const;
    Value operator[](Setting name) const { return Get(name, true, false); }
    Value Item(Setting name, bool init) const { return Get(name, true, init); }
    Value GetBase(Setting name) const { return Get(name, false, false); }

    /// No value removes the name.
    void Set(Setting name, const Value& value, bool currentValue = true, bool init = false);
    /// Adds the value. For a name that is already there, the existing Clamper takes the new numbers.
    Value Add(Setting name, const Value& value);
    Value Add(Setting name, const Clamper& value) { return Add(name, engine::New<Clamper>(value)); }
    Value AddUnsafe(Setting name, const Value& value);
    void Remove(Setting name);
    void Init(bool saveBase);
    void InitBaseValues();
    engine::Ref<Settings> Clone() const { return engine::New<Settings>(*this); }

    // Arithmetic changes this set; the other's names count.
    Settings& operator+=(const Settings& other);   // adds names that it lacks, sharing their values
    Settings& operator-=(const Settings& other);
    Settings& operator*=(const Settings& other);
    Settings& operator*=(float factor);
    Settings& operator/=(float divisor);
    void Multiply(const Clamper& factor);
    void Addition(const Settings& other);
    void Contact(const Settings& other);   // takes over only the names that it lacks
    void AdditionByPercent(const Settings& delta);
    void Koef(const Settings& other);   // raises each by the share that the other's value has reached of its range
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
