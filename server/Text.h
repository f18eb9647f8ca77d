#pragma once

#include <optional>

#include "engine/base/text/Text.h"

namespace server
{

/// What a name looks like: no two players, and no two clans, have the same. Letters of all alphabets that look alike
/// count as one, whatever their case. Accents, blanks at the ends, doubled blanks and what can't be seen are left out.
std::string NameKey(std::string_view name);

/// What the letters of a name look like, each between line ends. So a search finds whole letters only, though an M
/// looks like R and N.
std::string NameLetters(std::string_view name);

/// Returns the name of a player or a clan as it is stored, without blanks at its ends. None when its length isn't
/// allowed, when it has characters that can't be seen, or when it wouldn't stay in its line.
std::optional<std::string> AcceptedName(std::string_view typed, int shortest, int longest);

/// Whether the game's font has all letters of the text. It has the Latin, Greek and Cyrillic ones.
bool IsInFont(std::string_view text);

/// Whether the text can stand in a list without reaching into other lines: it has no control characters such as line
/// ends, and no letter with more accents than languages need.
bool StaysInLine(std::string_view text);

/// How many characters the text has.
inline int Length(std::string_view text) { return int(engine::CountCharacters(text)); }

}
