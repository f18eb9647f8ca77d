#pragma once

#include "engine/base/Value.h"

namespace engine
{
/// Fills a pattern that is known only at run time, such as a localised text: "{0} has {1:D2}".
/// - {0,5} and {0,-5} fill up with blanks to the right and left border, {{ and }} are single braces.
/// - D2 digits at least, x2 and X2 hexadecimal, F1 so many decimals, N0 the same with groups (1,500), or a picture of
///   the digits: 00, 0.#, #0.00.
/// - Without values the pattern stays as it is. A bad pattern is logged and shows with a mark.
std::string Format(std::string_view pattern, const ValueList& values);

/// Like Format, but returns none for a bad pattern and logs nothing.
std::optional<std::string> TryFormat(std::string_view pattern, const ValueList& values);

template<class... A>
requires(std::is_convertible_v<const A&, Value>&&...) std::string Format(std::string_view pattern, const A&... values)
{
    return Format(pattern, ValueList{Value(values)...});
}
}
