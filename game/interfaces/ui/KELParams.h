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
    /// Returns a new empty bag. It ignores named values until Add is called.
    static engine::Ref<KELParams> Empty();

    // Modifiers return the bag, so calls can be chained: `KELParams::New({unit})->AddByID("delay", 0.5f)`.

    /// Appends the values, skipping empty ones. For another bag it adds that bag's values and named values.
    KELParams& Add(const engine::ValueList& values);
    KELParams& AddIf(bool condition, const engine::ValueList& values);
    /// Removes all values of the same type, then appends this one.
    KELParams& Set(const engine::Value& value);
    KELParams& AddByID(const std::string& name, const engine::Value& value);
    KELParams& ID(const engine::Value& id);
    KELParams& Merge(const KELParams& other);
    KELParams& MergeNamed(const KELParams& other);
    KELParams& MergeID(const KELParams& other);
    engine::Ref<KELParams> Clone() const;

    /// Returns the index-th value that is a T. Without one it returns the fallback if that is exactly a T and the bag
    /// isn't the empty one, else T's default. With searchBaseTypes an object counts once for each class from its own up
    /// to the highest that is still a T; without, it counts once.
    template<class T> auto Get(int index = 0) const { return engine::PickByStep<T>(m_values, index); }
    template<class T> auto Get(int index, const engine::Value& fallback, bool searchBaseTypes = true) const
    {
        const auto list = GetList<T>(searchBaseTypes);
        return index >= 0 && index < int(list.size()) ? decltype(Get<T>())(list[index])
                                                      : Exactly<T>(m_empty ? engine::Value() : fallback);
    }
    /// Returns the results of Get for index 0, 1, 2 and so on.
    template<class T> auto GetList(bool searchBaseTypes = true) const
    {
        std::vector<decltype(Get<T>())> list;
        if (searchBaseTypes)
            while (engine::HoldsByStep<T>(m_values, int(list.size())))
                list.push_back(Get<T>(int(list.size())));
        else
            for (const engine::Value& value : m_values)
                if (value.Is<T>())
                    list.push_back(value.As<T>());
        return list;
    }
    template<class T> auto GetLast() const { return Get<T>(int(GetList<T>().size()) - 1); }
    template<class T> bool Contains() const { return engine::HoldsByStep<T>(m_values); }
    template<class T> bool Contains(const T& value) const
    {
        return std::ranges::count(m_values, engine::Value(value)) > 0;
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
    std::vector<const engine::Class*> GetTypes() const;   // distinct, in order of appearance
    const engine::Class* GetTypeAt(int index = 0) const;   // of GetTypes; null outside that list
    const engine::ValueList& GetParam() const { return m_values; }

    /// Returns a named value whose type is T or, with searchBaseTypes, extends the class T; interfaces never match. A
    /// missing or mistyped one logs a warning and gives the fallback if that is exactly a T, else T's default.
    template<class T>
    auto GetByID(const std::string& name, const engine::Value& fallback = {}, bool searchBaseTypes = true) const
    {
        return m_empty ? Exactly<T>(fallback) : TryGetByID<T>(name, searchBaseTypes).value_or(Exactly<T>(fallback));
    }
    template<class T> auto TryGetByID(const std::string& name, bool searchBaseTypes = true) const
    {
        const engine::Value* value = FindNamed(name, engine::Class::Of<T>(), searchBaseTypes);
        return value ? std::optional(value->As<T>()) : std::nullopt;
    }
    bool ContainsByID(const std::string& name) const { return m_named.Has(name); }
    const engine::OrderedMap<std::string, engine::Value>& NamedParam() const { return m_named; }

    template<class T> auto GetID() const { return Exactly<T>(IsID(engine::Class::Of<T>()) ? m_id : engine::Value()); }
    bool HasID() const { return !m_id.IsEmpty(); }

    std::string ToString() const;   // for the log

private:
    /// Returns the value if its type is exactly T, else T's default.
    template<class T> static auto Exactly(const engine::Value& value)
    {
        const bool fits = !value.IsEmpty() && &value.ClassOf() == &engine::Class::Of<T>();
        return fits ? value.As<T>() : decltype(value.As<T>())();
    }
    const engine::Value* FindNamed(const std::string& name, const engine::Class& wanted, bool searchBaseTypes) const;
    bool IsID(const engine::Class& wanted) const;

    bool m_empty;
    engine::Value m_id;
    engine::ValueList m_values;
    engine::OrderedMap<std::string, engine::Value> m_named;
};

/// The bag that KELParams::Empty returns.
class KELParamsEmpty final : public KELParams
{
public:
    KELParamsEmpty() : KELParams(true) {}
};
}
