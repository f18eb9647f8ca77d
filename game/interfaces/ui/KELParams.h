#pragma once

#include "engine/base/Value.h"

namespace KV
{
/// A parameter bag for an event or a window: values in any order, read by type and by position among those of that
/// type. It may also hold named values and an id. It is shared, so all receivers see the same.
class KELParams : public engine::Object
{
public:
    explicit KELParams(bool empty = false) : m_empty(empty) {}
    static engine::Ref<KELParams> New(const engine::ValueList& values = {});
    /// Takes no names and yields nothing until values are added.
    static engine::Ref<KELParams> Empty();

    // What changes the bag returns it: `KELParams::New({unit})->AddByID("delay", 0.5f)`.

    /// Adds the values, skipping empty ones. Of another bag it adds the values and names, not the bag itself.
    KELParams& Add(const engine::ValueList& values);
    KELParams& AddIf(bool condition, const engine::ValueList& values);
    /// In place of all values of the same type.
    KELParams& Set(const engine::Value& value);
    KELParams& AddByID(const std::string& name, const engine::Value& value);
    KELParams& ID(const engine::Value& id);
    KELParams& Merge(const KELParams& other);
    KELParams& MergeNamed(const KELParams& other);
    KELParams& MergeID(const KELParams& other);
    engine::Ref<KELParams> Clone() const;

    /// The index-th value that is a T, or 0, false, none, an empty text. An object counts once for each class from its
    /// own up to the highest that still is a T.
    template<class T> auto Get(int index = 0) const { return engine::PickByStep<T>(m_values, index); }
    /// All that Get gives, in order.
    template<class T> auto GetList() const
    {
        std::vector<decltype(Get<T>())> list;
        while (engine::HoldsByStep<T>(m_values, int(list.size())))
            list.push_back(Get<T>(int(list.size())));
        return list;
    }
    template<class T> auto GetLast() const { return Get<T>(int(GetList<T>().size()) - 1); }
    template<class T> bool Contains() const { return engine::HoldsByStep<T>(m_values); }
    template<class T> bool Contains(const T& value) const
    {
        auto list = GetList<T>();
        return std::find(list.begin(), list.end(), value) != list.end();
    }

    bool Bool() const { return Get<bool>(); }
    int Int() const { return Get<int>(); }
    float Float() const { return Get<float>(); }
    std::string String() const { return Get<std::string>(); }
    engine::Vec2 Vector2() const { return Get<engine::Vec2>(); }
    engine::Vec3 Vector3() const { return Get<engine::Vec3>(); }
    engine::Vec4 Vector4() const { return Get<engine::Vec4>(); }

    int Count() const { return int(m_values.size()); }
    engine::Value GetAt(int index = 0) const;   // of any type
    std::vector<const engine::Class*> GetTypes() const;
    const engine::ValueList& GetParam() const { return m_values; }

    /// A named value of exactly this type. A missing one is worth a warning in the log.
    template<class T> T GetByID(const std::string& name, T fallback = T()) const
    {
        return m_empty ? std::move(fallback) : TryGetByID<T>(name).value_or(std::move(fallback));
    }
    template<class T> std::optional<T> TryGetByID(const std::string& name) const
    {
        const engine::Value* value = FindNamed(name, engine::Class::Of<T>());
        return value ? std::optional<T>(value->As<T>()) : std::nullopt;
    }
    bool ContainsByID(const std::string& name) const { return m_named.Has(name); }
    const engine::OrderedMap<std::string, engine::Value>& NamedParam() const { return m_named; }

    template<class T> T GetID() const { return IsID(engine::Class::Of<T>()) ? m_id.As<T>() : T(); }
    bool HasID() const { return !m_id.IsEmpty(); }

    std::string ToString() const;   // for the log

private:
    const engine::Value* FindNamed(const std::string& name, const engine::Class& wanted) const;
    bool IsID(const engine::Class& wanted) const;

    bool m_empty;
    engine::Value m_id;
    engine::ValueList m_values;
    engine::OrderedMap<std::string, engine::Value> m_named;
};
}
