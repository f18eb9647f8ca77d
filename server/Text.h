#pragma once

#include "engine/base/Text.h"

namespace server
{

/// Two players, or two clans, can't have names with the same key.
inline std::string NameKey(std::string_view name) { return engine::Lower(name); }

/// How many characters the text has.
inline int Length(std::string_view text) { return int(engine::CountCharacters(text)); }

}
