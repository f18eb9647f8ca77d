#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/maths/Math.h"
#include "engine/base/objects/Class.h"
#include "engine/base/objects/Object.h"
#include "engine/base/objects/TypeName.h"
#include "engine/base/text/Text.h"

#include <new>

namespace engine
{
class Decimal;
class Value;
using ValueList = std::vector<Value>;
using Params = ValueList;   // a message's parameters; all receivers share one array
using ValueMap = OrderedMap<Value, Value>;   // keys are int or text

/// Plain types that a Value can hold. A type of the game's own joins by `template <> inline constexpr bool
/// engine::isValueType<Mine> = true;`.
template<class T> inline constexpr bool isValueType = std::is_enum_v<T>;
template<> inline constexpr bool isValueType<bool> = true;
template<> inline constexpr bool isValueType<uint8_t> = true;
template<> inline constexpr bool isValueType<int32_t> = true;
template<> inline constexpr bool isValueType<int64_t> = true;
template<> inline constexpr bool isValueType<float> = true;
template<> inline constexpr bool isValueType<double> = true;
template<> inline constexpr bool isValueType<Decimal> = true;
template<> inline constexpr bool isValueType<std::string> = true;
template<> inline constexpr bool isValueType<Vec2> = true;
template<> inline constexpr bool isValueType<Vec3> = true;
template<> inline constexpr bool isValueType<Vec4> = true;
template<> inline constexpr bool isValueType<Rotation> = true;
template<> inline constexpr bool isValueType<Colour> = true;
template<class T> inline constexpr bool isValueType<std::vector<T>> = true;
template<class K, class V> inline constexpr bool isValueType<OrderedMap<K, V>> = true;
template<class R, class... A> inline constexpr bool isValueType<std::function<R(A...)>> = true;

namespace detail
{
template<class T> inline constexpr bool isRef = false;
template<class T> inline constexpr bool isRef<Ref<T>> = true;

/// The type-erased operations of a held value.
struct ValueKind
{
    const std::type_info& type;
    bool isObject;
    void (*copy)(void* to, const void* from);
    void (*move)(void* to, void* from);
    void (*end)(void* value);
    bool (*equal)(const void* a, const void* b);
    size_t (*hash)(const void* value);
    std::string (*text)(const void* value);
    int (*enumNumber)(const void* value);   // none for other types
};

std::string TextOf(bool value);
std::string TextOf(double value);
std::string TextOf(float value);
std::string TextOf(Vec2 value);
std::string TextOf(Vec3 value);
std::string TextOf(Vec4 value);
std::string TextOf(Rotation value);
std::string TextOf(Colour value);
std::string TextOf(const Decimal& value);
std::string TextOf(const Ref<Object>& value);
std::string TextOf(const Value& value);

template<class T> std::string TextOfAny(const T& value)
{
    if constexpr (std::is_same_v<T, std::string>)
        return value;
    else if constexpr (NamedEnum<T>)
        return NameOf(value);
    else if constexpr (std::is_enum_v<T>)
        return std::to_string(static_cast<int>(value));
    else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>)
        return std::to_string(value);
    else if constexpr (isRef<T>)
        return TextOf(Ref<Object>(value.template As<Object>()));
    else if constexpr (requires { value.Keys(); })
    {
        std::vector<std::string> texts;
        for (const auto& [key, entry] : value)
            texts.push_back(TextOfAny(key) + ": " + TextOfAny(entry));
        return "{" + Join(texts, ", ") + "}";
    }
    else if constexpr (requires { value.begin(); })
    {
        std::vector<std::string> texts;
        for (const auto& entry : value)
            texts.push_back(TextOfAny(entry));
        return "[" + Join(texts, ", ") + "]";
    }
    else if constexpr (requires { TextOf(value); })
        return TextOf(value);
    else
        return std::string(TypeName<T>());
}

inline constexpr size_t valueRoom = 32;   // inline storage: a string, a Ref or a rotation needs no allocation

template<class T> inline constexpr bool fitsInValue = sizeof(T) <= valueRoom&& std::is_nothrow_move_constructible_v<T>;

template<class T> T& Held(void* place)
{
    if constexpr (fitsInValue<T>)
        return *std::launder(static_cast<T*>(place));
    else
        return **std::launder(static_cast<T**>(place));
}

template<class T> const T& Held(const void* place) { return Held<T>(const_cast<void*>(place)); }

template<class T, class From> void Put(void* place, From&& from)
{
    if constexpr (fitsInValue<T>)
        new (place) T(std::forward<From>(from));
    else
        new (place) T*(new T(std::forward<From>(from)));
}

template<class T> const ValueKind& KindOf()
{
    static const ValueKind kind = {
        typeid(T),
        isRef<T>,
        [](void* to, const void* from) { Put<T>(to, Held<T>(from)); },
        [](void* to, void* from) {
            if constexpr (fitsInValue<T>)
            {
                new (to) T(std::move(Held<T>(from)));
                Held<T>(from).~T();
            }
            else
                new (to) T*(*static_cast<T**>(from));
        },
        [](void* value) {
            if constexpr (fitsInValue<T>)
                Held<T>(value).~T();
            else
                delete &Held<T>(value);
        },
        [](const void* a, const void* b) {
            if constexpr (requires { Held<T>(a) == Held<T>(b); })
                return bool(Held<T>(a) == Held<T>(b));
            else
                return false;
        },
        [](const void* value) -> size_t {
            if constexpr (requires { std::hash<T>()(Held<T>(value)); })
                return std::hash<T>()(Held<T>(value));
            else
                return 0;
        },
        [](const void* value) { return TextOfAny(Held<T>(value)); },
        []() -> int (*)(const void*) {
            if constexpr (std::is_enum_v<T>)
                return [](const void* value) { return static_cast<int>(Held<T>(value)); };
            else
                return nullptr;
        }(),
    };
    return kind;
}
}

/// Empty, or one value that keeps its run-time type. An enumeration is never an int, an int never a float; other number
/// types, such as size_t, don't compile: cast to what the receiver asks for. Objects are held by reference; once gone
/// they count as empty.
class Value
{
public:
    Value() = default;
    Value(std::nullptr_t) {}
    Value(const char* text) : Value(std::string(text)) {}
    Value(std::string_view text) : Value(std::string(text)) {}
    template<class T>
    requires isValueType<std::remove_cvref_t<T>> Value(T&& value)
    {
        using Plain = std::remove_cvref_t<T>;
        m_kind = &detail::KindOf<Plain>();
        detail::Put<Plain>(m_room, std::forward<T>(value));
    }
    template<class T> Value(const Ref<T>& object)
    {
        if (object)
            Hold(object.template As<Object>());
    }
    template<class T>
    requires std::is_class_v<T> Value(T* object) : Value(Ref<T>(object)) {}
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other) { return *this = Value(other); }
    Value& operator=(Value&& other) noexcept;
    ~Value();

    bool IsEmpty() const { return !m_kind || (m_kind->isObject && !HeldObject()); }

    /// Plain T: exactly T. Class or interface T: the object is a T.
    template<class T> bool Is() const
    {
        if constexpr (isValueType<T>)
            return m_kind == &detail::KindOf<T>() || (m_kind && m_kind->type == typeid(T));
        else
            return HeldObject().template As<T>() != nullptr;
    }

    /// Plain T: the value. Class or interface T: a Ref<T>. Reading another type throws.
    template<class T> auto As() const
    {
        if constexpr (isValueType<T>)
        {
            if (!Is<T>())
                ThrowWrong(Class::Of<T>());
            return detail::Held<T>(m_room);
        }
        else
        {
            Ref<T> object = HeldObject().template As<T>();
            if (!object)
                ThrowWrong(Class::Of<T>());
            return object;
        }
    }

    /// The value when it is a T, else the fallback.
    template<class T> T Or(T fallback) const { return Is<T>() ? As<T>() : std::move(fallback); }

    /// The number of an enumeration's member, whichever enumeration it is.
    std::optional<int> EnumNumber() const
    {
        return m_kind && m_kind->enumNumber ? std::optional<int>(m_kind->enumNumber(m_room)) : std::nullopt;
    }

    /// Returns the plain type, or the object's class. The value must not be empty.
    const Class& ClassOf() const;
    Ref<Object> HeldObject() const
    {
        return m_kind && m_kind->isObject ? detail::Held<Ref<Object>>(m_room) : Ref<Object>();
    }

    bool operator==(const Value& other) const;
    size_t Hash() const { return m_kind ? m_kind->hash(m_room) : 0; }
    /// For log lines.
    std::string Text() const;

private:
    void Hold(const Ref<Object>& object)
    {
        m_kind = &detail::KindOf<Ref<Object>>();
        detail::Put<Ref<Object>>(m_room, object);
    }
    [[noreturn]] void ThrowWrong(const Class& wanted) const;

    const detail::ValueKind* m_kind = nullptr;
    alignas(8) std::byte m_room[detail::valueRoom];
};

namespace detail
{
int PlaceByValue(const ValueList& values, const Class& wanted, int index, bool isPlain);
int PlaceByStep(const ValueList& values, const Class& wanted, int index, bool isPlain);

/// Hears of each value that was asked for and isn't there.
using MissedValue = void (*)(const ValueList& values, const Class& wanted, int index);
inline MissedValue onMissedValue = nullptr;

template<class T> auto PickAt(const ValueList& values, int place, int index)
{
    using Found = decltype(values[0].As<T>());
    if (place >= 0)
        return values[place].As<T>();
    if (onMissedValue)
        onMissedValue(values, Class::Of<T>(), index);
    return Found();
}
}

/// Returns the index-th value that is a T, or T's zero value when there is none. An object of a base class of T counts
/// too, and reading it throws.
template<class T> auto PickByValue(const ValueList& values, int index = 0)
{
    return detail::PickAt<T>(values, detail::PlaceByValue(values, Class::Of<T>(), index, isValueType<T>), index);
}

/// The same for parameter bags: an object counts once for each class from its own up to the highest that still is a T.
template<class T> auto PickByStep(const ValueList& values, int index = 0)
{
    return detail::PickAt<T>(values, detail::PlaceByStep(values, Class::Of<T>(), index, isValueType<T>), index);
}

/// Replaces the index-th value that is a T; false when there is none.
template<class T> bool Replace(ValueList& values, T value, int index = 0)
{
    int place = detail::PlaceByValue(values, Class::Of<T>(), index, isValueType<T>);
    if (place >= 0)
        values[place] = Value(std::move(value));
    return place >= 0;
}

/// Returns whether there is an index-th value that is a T.
template<class T> bool Holds(const ValueList& values, int index = 0)
{
    return detail::PlaceByValue(values, Class::Of<T>(), index, isValueType<T>) >= 0;
}

template<class T> bool HoldsByStep(const ValueList& values, int index = 0)
{
    return detail::PlaceByStep(values, Class::Of<T>(), index, isValueType<T>) >= 0;
}
}

template<> struct std::hash<engine::Value>
{
    size_t operator()(const engine::Value& value) const { return value.Hash(); }
};
