#include "game/interfaces/ui/KELParams.h"

#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELTools.h"

using namespace engine;

namespace KV
{
Ref<KELParams> KELParams::New(const ValueList& values)
{
    auto made = engine::New<KELParams>();
    made->Add(values);
    return made;
}

Ref<KELParams> KELParams::Empty() { return engine::New<KELParamsEmpty>(); }

// Changing

KELParams& KELParams::Add(const ValueList& values)
{
    m_empty = false;
    for (const Value& value : values)
    {
        if (value.IsEmpty())
            continue;
        if (!value.Is<KELParams>())
        {
            m_values.push_back(value);
            continue;
        }
        Ref<KELParams> other = value.As<KELParams>();
        MergeNamed(*other);
        ValueList added = other->m_values;   // copied, because a bag may be added to itself
        m_values.insert(m_values.end(), added.begin(), added.end());
    }
    return *this;
}

KELParams& KELParams::AddIf(bool condition, const ValueList& values) { return condition ? Add(values) : *this; }

KELParams& KELParams::Set(const Value& value)
{
    if (m_empty || value.IsEmpty())
        return *this;
    std::erase_if(m_values, [&](const Value& old) { return !old.IsEmpty() && &old.ClassOf() == &value.ClassOf(); });
    return Add({value});
}

KELParams& KELParams::AddByID(const std::string& name, const Value& value)
{
    if (!m_empty)
        m_named.Set(name, value);
    return *this;
}

KELParams& KELParams::ID(const Value& id)
{
    m_id = id;
    return *this;
}

KELParams& KELParams::Merge(const KELParams& other)
{
    if (m_empty)
        return *this;
    MergeID(other);
    MergeNamed(other);
    ValueList added = other.m_values;
    m_values.insert(m_values.end(), added.begin(), added.end());
    return *this;
}

KELParams& KELParams::MergeNamed(const KELParams& other)
{
    if (!m_empty && &other != this)
        for (const auto& [name, value] : other.m_named)
            m_named.Set(name, value);
    return *this;
}

KELParams& KELParams::MergeID(const KELParams& other)
{
    if (!m_empty)
        m_id = other.m_id;
    return *this;
}

Ref<KELParams> KELParams::Clone() const
{
    Ref<KELParams> clone = New();
    clone->Merge(*this);
    return clone;
}

// Reading

Value KELParams::GetAt(int index) const { return index >= 0 && index < Count() ? m_values[index] : Value(); }

std::vector<const Class*> KELParams::GetTypes() const
{
    std::vector<const Class*> types;
    for (const Value& value : m_values)
        if (!value.IsEmpty() && std::ranges::find(types, &value.ClassOf()) == types.end())
            types.push_back(&value.ClassOf());
    return types;
}

const Class* KELParams::GetTypeAt(int index) const
{
    const std::vector<const Class*> types = GetTypes();
    return index >= 0 && index < int(types.size()) ? types[index] : nullptr;
}

const Value* KELParams::FindNamed(const std::string& name, const Class& wanted, bool searchBaseTypes) const
{
    const Value* value = m_named.Find(name);
    if (!value || value->IsEmpty())
    {
        KELDebug::Warning(KELDebug::Source::Params, "missing parameter of type {0} with ID '{1}'", wanted.Name(), name);
        return nullptr;
    }
    for (const Class* type = &value->ClassOf(); type; type = searchBaseTypes ? type->Parent() : nullptr)
        if (type == &wanted)
            return value;
    KELDebug::Warning(KELDebug::Source::Params, "named parameter type mismatch: {0} {1} (should be {2})", wanted.Name(),
        name, value->ClassOf().Name());
    return nullptr;
}

bool KELParams::IsID(const Class& wanted) const
{
    if (m_id.IsEmpty() || &m_id.ClassOf() == &wanted)
        return !m_id.IsEmpty();
    KELDebug::Error(
        KELDebug::Source::Params, "ID type mismatch: {0} (should be {1})", wanted.Name(), m_id.ClassOf().Name());
    return false;
}

std::string KELParams::ToString() const
{
    std::string id = m_id.IsEmpty() ? "" : m_id.Text();
    return "Param: {id='" + id + "'; " + (m_empty ? "param is NULL" : KELTools::ToStringF(m_values)) + "}";
}
}
