#pragma once

#include "engine/base/text/Text.h"

namespace server
{

/// The normalised form of a name, which must be unique among players and among clans.
inline std::string NameKey(std::string_view name) { return engine::Lower(name); }

/// Whether the text has line ends or other control characters, which no name may have.
inline bool HasControlCharacters(std::string_view text)
{
    return std::ranges::any_of(text, [](unsigned char c) { return c < ' ' || c == 127; });
}

/// How many characters the text has.
inline int Length(std::string_view text) { return int(engine::CountCharacters(text)); }

}
