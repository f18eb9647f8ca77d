#pragma once

#include "engine/base/Value.h"
#include "engine/base/objects/Action.h"
#include "engine/base/text/Json.h"
#include "engine/resources/Asset.h"
#include "engine/resources/Layers.h"

#include <array>

namespace engine
{
class Curve;
class FieldList;
class FieldSource;
class Gradient;

/// An operation that files can name: "Component.Operation".
using Operation = std::function<void(const ValueList& arguments)>;

/// The file whose fields are being read. Only files of scene objects can refer to objects and their operations (see
/// TreeContext); this class refuses such references.
class FieldContext
{
public:
    /// Stores the object in a field and returns true, if it is of the field's type.
    using Taker = std::function<bool(Object& found)>;
    /// Subscribes an operation of `owner` to an event.
    using Subscriber = std::function<void(Object& owner, Operation operation)>;

    explicit FieldContext(std::string file);
    virtual ~FieldContext() = default;

    const std::string& File() const { return m_file; }
    /// Turns a path relative to the file, "./name", into one from the content's root.
    std::string Resolve(const std::string& path) const;

    /// Resolves a path to an object or component once the file's objects exist.
    virtual void FindLater(const FieldSource& path, Taker take);
    /// Connects an event with the listed operations once the file's objects exist.
    virtual void BindLater(const FieldSource& operations, Subscriber subscribe);

private:
    std::string m_file;
};

/// One JSON value that is being read into a field, with its place for error messages.
class FieldSource
{
public:
    FieldSource(const Json& json, FieldContext& context, std::string_view name, const FieldSource* above = nullptr)
        : json(json),
          context(context),
          m_name(name),
          m_above(above)
    {
    }
    FieldSource Part(const Json& part, std::string_view name) const { return {part, context, name, this}; }

    /// Logs an error with file and place. The field keeps its value.
    void Refuse(std::string_view why) const;
    std::string Place() const;

    const Json& json;
    FieldContext& context;

private:
    std::string_view m_name;
    const FieldSource* m_above;
};

// Readers of the basic types. A game type with a short notation declares such functions next to itself;
// argument-dependent lookup finds them.
void ReadField(const FieldSource& from, bool& to);
void ReadField(const FieldSource& from, uint8_t& to);
void ReadField(const FieldSource& from, int& to);
void ReadField(const FieldSource& from, int64_t& to);
void ReadField(const FieldSource& from, uint32_t& to);
void ReadField(const FieldSource& from, float& to);
void ReadField(const FieldSource& from, double& to);
void ReadField(const FieldSource& from, Decimal& to);
void ReadField(const FieldSource& from, std::string& to);
void ReadField(const FieldSource& from, Vec2& to);
void ReadField(const FieldSource& from, Vec3& to);
void ReadField(const FieldSource& from, Vec4& to);
void ReadField(const FieldSource& from, Rotation& to);   // angles
void ReadField(const FieldSource& from, Colour& to);   // a name of the palette or "#RRGGBBAA"
void ReadField(const FieldSource& from, LayerMask& to);
void ReadField(const FieldSource& from, Curve& to);
void ReadField(const FieldSource& from, Gradient& to);
void ReadField(const FieldSource& from, Json& to);
Json WriteField(bool value);
Json WriteField(uint8_t value);
Json WriteField(int value);
Json WriteField(int64_t value);
Json WriteField(uint32_t value);
Json WriteField(float value);
Json WriteField(double value);
Json WriteField(const Decimal& value);
Json WriteField(const std::string& value);
Json WriteField(Vec2 value);
Json WriteField(Vec3 value);
Json WriteField(Vec4 value);
Json WriteField(Rotation value);
Json WriteField(Colour value);
Json WriteField(LayerMask value);
Json WriteField(const Curve& value);
Json WriteField(const Gradient& value);
Json WriteField(const Json& value);

/// The serialised fields of a class. One list serves for reading and writing, so they cannot differ:
/// `fields("jumpForce", m_jumpForce)("maxJumpDistance", m_maxJumpDistance);`
class FieldList
{
public:
    /// Reads from a JSON object. `CloseReading` then reports the members that no field has used.
    explicit FieldList(const FieldSource& source);
    /// Writes.
    FieldList() = default;

    template<class T> FieldList& operator()(std::string_view name, T& value);
    /// A field with a getter and a setter, for classes that must notice a change. References to objects need a plain
    /// member.
    template<class Get, class Set> FieldList& operator()(std::string_view name, Get get, Set set);

    /// An operation that events and clips may name. It takes nothing or what the event brings.
    template<class T, class... A> FieldList& Operation(std::string_view name, T* object, void (T::*method)(A...));

    bool IsReading() const { return m_source; }
    const FieldSource* Source() const { return m_source; }
    void CloseReading();
    Json& Written() { return m_written; }

    /// Returns the operation that the owner's Fields lists under this name, or an empty function.
    template<class T> static engine::Operation FindOperation(T& owner, std::string_view name)
    {
        FieldList list;
        list.m_wantedOperation = name;
        owner.Fields(list);
        return list.m_foundOperation;
    }

private:
    const Json* Take(std::string_view name);

    const FieldSource* m_source = nullptr;
    uint64_t m_taken = 0;   // members of the source, by place
    Json m_written = Json::Object();
    std::string_view m_wantedOperation;
    engine::Operation m_foundOperation;
};

namespace detail
{
Ref<Asset> LoadFor(const FieldSource& from, const Class& wanted);
std::vector<Ref<Asset>> LoadListFor(const FieldSource& from);
std::optional<int> ReadEnum(const FieldSource& from, const EnumTable& table);
std::string PathOf(const Object& object);

template<class T> inline constexpr bool isAsset = std::is_base_of_v<Asset, T>;

template<class T>
concept HasFields = requires(T& value, FieldList& fields)
{
    value.Fields(fields);
};

/// Lists of records may be written by key: { "Open": { … }, "Close": { … } }.
template<class T>
concept HasKeyField = requires
{
    T::KeyField;
};

template<class T> struct Fielded   // every other type: an enumeration, a record, or a type with functions of its own
{
    static void Read(const FieldSource& from, T& to)
    {
        if constexpr (NamedEnum<T>)
        {
            if (std::optional<int> value = ReadEnum(from, TableOf<T>()))
                to = static_cast<T>(*value);
        }
        else if constexpr (requires { ReadField(from, to); })
            ReadField(from, to);
        else
        {
            static_assert(HasFields<T>, "a field's type needs Fields, or ReadField and WriteField");
            if (!from.json.IsObject())
                return from.Refuse("an object is expected");
            FieldList fields(from);
            to.Fields(fields);
            fields.CloseReading();
        }
    }
    static Json Write(T& value)
    {
        if constexpr (NamedEnum<T>)
            return IsMember(value) ? Json(NameOf(value)) : Json(static_cast<int>(value));
        else if constexpr (requires { WriteField(value); })
            return WriteField(value);
        else
        {
            FieldList fields;
            value.Fields(fields);
            return std::move(fields.Written());
        }
    }
};

template<class T> struct Fielded<Ref<T>>
{
    static void Read(const FieldSource& from, Ref<T>& to)
    {
        if (from.json.IsNull())
            to = nullptr;
        else if constexpr (isAsset<T>)
            to = LoadFor(from, Class::Of<T>()).template As<T>();
        else
            from.context.FindLater(from, [&to](Object& found) {
                to = Cast<T>(&found);
                return bool(to);
            });
    }
    static Json Write(Ref<T>& value) { return value ? Json(PathOf(*value.template As<Object>())) : Json(); }
};

template<class T> struct Fielded<std::vector<T>>
{
    static void Read(const FieldSource& from, std::vector<T>& to)
    {
        if constexpr (HasKeyField<T>)
            if (from.json.IsObject())
                return ReadByKey(from, to);
        if (from.json.IsText() && from.json.Text().ends_with("*"))
        {
            if constexpr (requires { typename T::Target; })
                return ReadFolder(from, to);
        }
        if (!from.json.IsList())
            return from.Refuse("a list is expected");
        to.clear();
        to.resize(from.json.Count());   // references may be set later, so entries must not move
        for (size_t i = 0; i < to.size(); ++i)
        {
            T entry{};
            if constexpr (std::is_same_v<T, bool>)
            {
                Fielded<T>::Read(from.Part(from.json.Items()[i], "[]"), entry);
                to[i] = entry;
            }
            else
                Fielded<T>::Read(from.Part(from.json.Items()[i], "[]"), to[i]);
        }
    }
    static Json Write(std::vector<T>& value)
    {
        Json list = Json::List();
        for (size_t i = 0; i < value.size(); ++i)
        {
            if constexpr (std::is_same_v<T, bool>)
                list.Add(Json(bool(value[i])));
            else
                list.Add(Fielded<T>::Write(value[i]));
        }
        return list;
    }

private:
    static void ReadFolder(const FieldSource& from, std::vector<T>& to)
    {
        to.clear();
        for (const Ref<Asset>& asset : LoadListFor(from))
            if (T found = asset.template As<typename T::Target>())
                to.push_back(found);
    }
    /// "*base" is the list of the extended file; the other members override its entries.
    static void ReadByKey(const FieldSource& from, std::vector<T>& to)
    {
        if (const Json* base = from.json.Find("*base"))
            Read(from.Part(*base, "base"), to);
        else
            to.clear();
        const size_t known = to.size();   // a new entry has no key yet
        std::vector<std::pair<size_t, const Json::Member*>> places;
        for (const Json::Member& member : from.json.Members())
        {
            if (member.first == "*base")
                continue;
            Json key(member.first);
            size_t place = 0;
            while (place < known && Fielded<T>::Write(to[place])[T::KeyField] != key)
                ++place;
            if (place == known)
            {
                place = to.size();
                to.emplace_back();
            }
            places.emplace_back(place, &member);
        }
        for (auto [place, member] : places)
        {
            Json whole = member->second;
            if (whole.IsObject())
                whole.Set(T::KeyField, Json(member->first));
            Fielded<T>::Read(from.Part(whole, member->first), to[place]);
        }
    }
};

template<class T, size_t n> struct Fielded<std::array<T, n>>
{
    static void Read(const FieldSource& from, std::array<T, n>& to)
    {
        if (!from.json.IsList())
            return from.Refuse("a list is expected");
        for (size_t i = 0; i < std::min(n, from.json.Count()); ++i)
            Fielded<T>::Read(from.Part(from.json.Items()[i], "[]"), to[i]);
    }
    static Json Write(std::array<T, n>& value)
    {
        Json list = Json::List();
        for (T& entry : value)
            list.Add(Fielded<T>::Write(entry));
        return list;
    }
};

template<class T> struct Fielded<std::optional<T>>
{
    static void Read(const FieldSource& from, std::optional<T>& to)
    {
        to.reset();
        if (!from.json.IsNull())
            Fielded<T>::Read(from, to.emplace());
    }
    static Json Write(std::optional<T>& value) { return value ? Fielded<T>::Write(*value) : Json(); }
};

template<class K, class V> struct Fielded<OrderedMap<K, V>>
{
    static void Read(const FieldSource& from, OrderedMap<K, V>& to)
    {
        if (!from.json.IsObject())
            return from.Refuse("an object is expected");
        to.Clear();
        std::vector<K> keys;
        for (const Json::Member& member : from.json.Members())
        {
            K& key = keys.emplace_back();
            Json name(member.first);
            if constexpr (std::is_integral_v<K>)
                name = Json(int64_t(std::atoll(member.first.c_str())));
            Fielded<K>::Read(from.Part(name, member.first), key);
            to[key];
        }
        // References are filled in later, so the values are read only when they no longer move.
        auto key = keys.begin();
        for (const Json::Member& member : from.json.Members())
            Fielded<V>::Read(from.Part(member.second, member.first), to[*key++]);
    }
    static Json Write(OrderedMap<K, V>& value)
    {
        Json object = Json::Object();
        for (auto& [key, entry] : value)
        {
            K name = key;
            Json written = Fielded<K>::Write(name);
            object.Set(written.IsText() ? written.Text() : written.NumberText(), Fielded<V>::Write(entry));
        }
        return object;
    }
};

/// An event: a list of "[path:]Component.Operation".
template<class... A> struct Fielded<Action<A...>>
{
    static void Read(const FieldSource& from, Action<A...>& to)
    {
        from.context.BindLater(from, [&to](Object& owner, Operation operation) {
            to.Add(&owner, [operation](A... arguments) { operation({Value(arguments)...}); });
        });
    }
    static Json Write(Action<A...>&) { return {}; }   // a copy starts without subscribers
};

template<class T> T Argument(const ValueList& arguments) { return arguments.empty() ? T() : arguments[0].Or<T>(T()); }
}

template<class T> FieldList& FieldList::operator()(std::string_view name, T& value)
{
    if (m_source)
    {
        if (const Json* json = Take(name))
            detail::Fielded<T>::Read(m_source->Part(*json, name), value);
    }
    else if (m_wantedOperation.empty())
        m_written.Set(name, detail::Fielded<T>::Write(value));
    return *this;
}

template<class Get, class Set> FieldList& FieldList::operator()(std::string_view name, Get get, Set set)
{
    auto value = get();
    if (m_source)
    {
        if (const Json* json = Take(name))
        {
            detail::Fielded<decltype(value)>::Read(m_source->Part(*json, name), value);
            set(value);
        }
    }
    else if (m_wantedOperation.empty())
        m_written.Set(name, detail::Fielded<decltype(value)>::Write(value));
    return *this;
}

template<class T, class... A> FieldList& FieldList::Operation(std::string_view name, T* object, void (T::*method)(A...))
{
    static_assert(sizeof...(A) <= 1, "an event brings one value at most");
    if (!m_wantedOperation.empty() && name == m_wantedOperation)
        m_foundOperation = [object, method](const ValueList& arguments) {
            (object->*method)(detail::Argument<std::remove_cvref_t<A>>(arguments)...);
        };
    return *this;
}
}
