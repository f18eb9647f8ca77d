#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Value.h"
#include "engine/base/maths/Decimal.h"
#include "engine/base/text/Json.h"

#include <limits>
#include <optional>
#include <string>
#include <type_traits>

/// Lets Json values be message parameters.
template<> inline constexpr bool engine::isValueType<engine::Json> = true;

namespace engine
{
/// Returns the JSON text, for log lines.
inline std::string TextOf(const Json& value) { return value.Write(); }
}

namespace KV
{
// Server answers are read field by field: a missing or unreadable one gives the reader's default.

/// Conversions of JSON values. Numbers round half to even, and a text is parsed as a number. They return none for a
/// value that is out of range or not convertible.
std::optional<int64_t> AsWhole(const engine::Json& value, int64_t least, int64_t most);
std::optional<double> AsNumber(const engine::Json& value);
std::optional<engine::Decimal> AsDecimal(const engine::Json& value);
std::optional<bool> AsBool(const engine::Json& value);
std::optional<std::string> AsText(const engine::Json& value);
/// Parses an enumeration: member names in any letter case, a number, or several of them separated by commas.
std::optional<int> AsMember(const engine::Json& value, const engine::EnumTable& table);

template<class T> std::optional<T> Convert(const engine::Json& value)
{
    auto cast = [](auto found) { return found ? std::optional<T>(static_cast<T>(*found)) : std::nullopt; };
    if constexpr (std::is_same_v<T, bool>)
        return AsBool(value);
    else if constexpr (std::is_enum_v<T>)
        return cast(AsMember(value, engine::TableOf<T>()));
    else if constexpr (std::is_integral_v<T>)
        return cast(AsWhole(value, int64_t(std::numeric_limits<T>::min()),
            sizeof(T) == 8 ? INT64_MAX : int64_t(std::numeric_limits<T>::max())));
    else if constexpr (std::is_floating_point_v<T>)
        return cast(AsNumber(value));
    else if constexpr (std::is_same_v<T, engine::Decimal>)
        return AsDecimal(value);
    else
    {
        static_assert(std::is_same_v<T, std::string>, "lists and objects are read as Json");
        return AsText(value);
    }
}

/// Reads the field as a T; null reads as an empty text. Returns false for a missing field, and for an unreadable one
/// that is `necessary`. In both cases `output` is unchanged.
template<class T> bool Extract(const engine::Json& dictionary, std::string_view key, T& output, bool necessary)
{
    const engine::Json* field = dictionary.Find(key);
    if (!field)
        return false;
    std::optional<T> value = std::is_same_v<T, std::string> && field->IsNull() ? T() : Convert<T>(*field);
    if (value)
        output = std::move(*value);
    return value || !necessary;
}

template<class T> T ExtractOrDefault(const engine::Json& dictionary, std::string_view key, T fallback)
{
    Extract(dictionary, key, fallback, false);
    return fallback;
}
inline std::string ExtractOrDefault(const engine::Json& dictionary, std::string_view key, const char* fallback)
{
    return ExtractOrDefault(dictionary, key, std::string(fallback));
}
}
