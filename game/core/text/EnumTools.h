#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/text/TextTools.h"

namespace KV
{
/// Parses a member's exact name; numbers are refused. On failure `value` becomes the fallback.
template<engine::NamedEnum E> bool TryParseToEnum(const std::string& text, E& value, E fallback, bool showWarning)
{
    const std::optional<E> parsed = engine::Parse<E>(text);
    value = parsed.value_or(fallback);
    if (!parsed && showWarning)
        engine::Log::Error(engine::Format("Can't parse value {0} to enum of type {1}", text, engine::TypeName<E>()));
    return parsed.has_value();
}

/// The same without a log line. The fallback is the smallest value, where negative ones count as largest.
template<engine::NamedEnum E> bool TryParseToEnum(const std::string& text, E& value)
{
    return TryParseToEnum(text, value, engine::ValuesUnsigned<E>().front(), false);
}

/// Returns the member's name split into words.
template<engine::NamedEnum E> std::string ToFriendlyString(E value) { return SplitIntoWords(engine::NameOf(value)); }
}
