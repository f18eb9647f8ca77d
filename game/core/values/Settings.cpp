#include "game/core/values/Settings.h"

#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr Setting cachedNames[] = {Setting::HP, Setting::Cage, Setting::Reduction, Setting::MovingSpeed,
    Setting::TurretSpeed, Setting::BatteringDamage, Setting::Accelerate, Setting::TurnSpeed, Setting::Controllability};
constexpr int replaceable = 6;   // Set replaces only the cached reference of the first six names

int CachePlace(Setting name, int count = int(std::size(cachedNames)))
{
    const Setting* end = cachedNames + count;
    const Setting* found = std::find(cachedNames, end, name);
    return found == end ? -1 : int(found - cachedNames);
}
}

Settings::Settings(const std::vector<Setting>& names, const std::vector<Value>& values) : m_names(names)
{
    for (const Value& value : values)
        m_values.push_back(New<Clamper>(*value));
    Init(false);
}

Settings::Settings(const std::vector<Setting>& names, const std::vector<float>& values)
{
    for (size_t i = 0; i < std::min(names.size(), values.size()); ++i)
        Add(names[i], Clamper(values[i]));
}

Settings::Settings(const Settings& other) : Settings(other.m_names, other.m_values) {}

Settings& Settings::operator=(const Settings& other)
{
    Settings copy(other);
    m_names.swap(copy.m_names);
    m_values.swap(copy.m_values);
    m_baseValues.clear();
    Init(false);
    return *this;
}

int Settings::PositionOf(Setting name) const
{
    auto found = std::ranges::find(m_names, name);
    return found == m_names.end() ? -1 : int(found - m_names.begin());
}

std::vector<float> Settings::GetValuesAsObjectArtay() const
{
    std::vector<float> numbers;
    for (const Value& value : m_values)
        numbers.push_back(value->Current());
    return numbers;
}

Settings::Value Settings::Item(int position) const
{
    return position >= 0 && position < Count() ? m_values[position] : nullptr;
}

Setting Settings::GetName(int position) const
{
    return position >= 0 && position < Count() ? m_names[position] : Setting::None;
}

Settings::Value Settings::TryGetValue(Setting name) const { return Item(PositionOf(name)); }

Settings::Value Settings::Get(Setting name, bool currentValue, bool init) const
{
    int cached = currentValue && !init ? CachePlace(name) : -1;
    if (cached >= 0)
    {
        if (!m_cached[cached])
            m_cached[cached] = New<Clamper>();
        return m_cached[cached];
    }
    int position = PositionOf(name);
    const std::vector<Value>& values = currentValue ? m_values : m_baseValues;
    return position >= 0 && position < int(values.size()) ? values[position] : New<Clamper>();
}

void Settings::Set(Setting name, const Value& value, bool currentValue, bool init)
{
    if (int cached = currentValue && !init ? CachePlace(name, replaceable) : -1; cached >= 0)
    {
        m_cached[cached] = value;
        return;
    }
    if (!value)
        return Remove(name);
    if (currentValue)
    {
        Add(name, value);
        m_values[PositionOf(name)] = value;
    }
    else if (int position = PositionOf(name); position >= 0 && position < int(m_baseValues.size()))
        m_baseValues[position] = value;
}

Settings::Value Settings::Add(Setting name, const Value& value)
{
    int position = PositionOf(name);
    if (position < 0)
        return AddUnsafe(name, value);
    m_values[position]->Set(*value);
    return m_values[position];
}

Settings::Value Settings::AddUnsafe(Setting name, const Value& value)
{
    m_names.push_back(name);
    m_values.push_back(value);
    Init(false);
    return value;
}

void Settings::Remove(Setting name)
{
    int position = PositionOf(name);
    if (position < 0)
        return;
    m_names.erase(m_names.begin() + position);
    m_values.erase(m_values.begin() + position);
    Init(false);
}

void Settings::Init(bool saveBase)
{
    for (int i = 0; i < cachedCount; ++i)
        m_cached[i] = TryGetValue(cachedNames[i]);   // null for an absent name; Get creates it
    if (saveBase)
        InitBaseValues();
}

void Settings::InitBaseValues()
{
    m_baseValues.clear();
    for (const Value& value : m_values)
        m_baseValues.push_back(New<Clamper>(*value));
}

/// Calls the function with both sets' values for every name that both hold.
template<class Function> void Settings::Combine(const Settings& other, Function function)
{
    for (int i = 0; i < other.Count(); ++i)
        if (Contains(other.m_names[i]))
            function(other.m_names[i], *(*this)[other.m_names[i]], *other.m_values[i]);
}

Settings& Settings::operator+=(const Settings& other)
{
    for (int i = 0; i < other.Count(); ++i)
    {
        Setting name = other.m_names[i];
        Value value = other.Get(name, true, false);
        if (Contains(name))
            (*this)[name]->Summ(*value);
        else
            Add(name, value);
    }
    Init(false);
    return *this;
}

Settings& Settings::operator-=(const Settings& other)
{
    Combine(other, [this](Setting name, Clamper& own, const Clamper& value) { Set(name, New<Clamper>(own - value)); });
    return *this;
}

Settings& Settings::operator*=(const Settings& other)
{
    Combine(other, [this](Setting name, Clamper& own, const Clamper& value) { Set(name, New<Clamper>(own * value)); });
    return *this;
}

void Settings::Addition(const Settings& other)
{
    Combine(other, [this](Setting name, Clamper& own, const Clamper& value) { Set(name, New<Clamper>(own + value)); });
}

Settings& Settings::operator*=(float factor)
{
    for (const Value& value : m_values)
        *value *= factor;
    return *this;
}

Settings& Settings::operator/=(float divisor)
{
    for (const Value& value : m_values)
        *value /= divisor;
    return *this;
}

void Settings::Multiply(const Clamper& factor)
{
    for (Value& value : m_values)
        value = New<Clamper>(*value * factor);
}

void Settings::Contact(const Settings& other)
{
    for (int i = 0; i < other.Count(); ++i)
        if (!Contains(other.m_names[i]))
            Add(other.m_names[i], other.m_values[i]);
    Init(false);
}

void Settings::AdditionByPercent(const Settings& delta)
{
    Combine(delta, [](Setting, Clamper& own, const Clamper& share) { own.AdditionByPercent(share); });
}

void Settings::Koef(const Settings& other)
{
    for (int i = 0; i < Count(); ++i)
    {
        if (!other.Contains(m_names[i]))
            continue;
        Clamper& value = *m_values[i];
        value.Plus(value.Max() * other[m_names[i]]->Percent());
        if (m_names[i] == Setting::Cage)
            value.SetCurrent(std::trunc(value.Current()));
    }
}

void Settings::Replace(const Settings& other)
{
    Combine(other, [](Setting, Clamper& own, const Clamper& value) { own.Set(value); });
}

std::string Settings::ToString() const
{
    std::string text;
    for (int i = 0; i < Count(); ++i)
        text += NameOf(m_names[i]) + ": " + m_values[i]->ToString() + "\n";
    return text;
}

std::string Settings::ToLineString(const std::vector<Setting>& filter) const
{
    std::string text;
    for (int i = 0; i < Count(); ++i)
        if (std::ranges::find(filter, m_names[i]) != filter.end())
            text +=
                "<color=orange>" + std::to_string(int(m_names[i])) + "</color>: " + m_values[i]->ToString() + "; \n";
    return text;
}

void ReadField(const FieldSource& from, Settings& to)
{
    if (!from.json.IsObject())
        return from.Refuse("an object of parameters is expected");
    Settings read;
    for (const Json::Member& member : from.json.Members())
    {
        FieldSource part = from.Part(member.second, member.first);
        if (std::optional<Setting> name = Parse<Setting>(member.first))
        {
            Clamper value;
            ReadField(part, value);
            read.Add(*name, value);
        }
        else
            part.Refuse("there is no such parameter");
    }
    to = read;
}

Json WriteField(const Settings& value)
{
    Json json = Json::Object();
    for (int i = 0; i < value.Count(); ++i)
        json.Set(NameOf(value.GetName(i)), WriteField(*value.Item(i)));
    return json;
}
}
