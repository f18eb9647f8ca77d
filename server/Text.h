#pragma once

#include <optional>

#include "engine/base/text/Text.h"

namespace server
{

/// The form in which names are compared: no two players, and no two clans, have the same. It leaves out what can't be
/// seen: case, blanks at the ends, doubled blanks, control and format characters.
std::string NameKey(std::string_view name);

/// Returns the name of a player or a clan as it is stored, without blanks at its ends. None when its length isn't
/// allowed, or when it has characters that can't be seen.
std::optional<std::string> AcceptedName(std::string_view typed, int shortest, int longest);

/// Whether the text has line ends or other control characters, which no motto or chat line may have.
bool HasControlCharacters(std::string_view text);

/// How many characters the text has.
inline int Length(std::string_view text) { return int(engine::CountCharacters(text)); }

}
