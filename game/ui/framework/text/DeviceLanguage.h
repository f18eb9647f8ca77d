#pragma once

#include "game/interfaces/ui/SystemLanguage.h"

namespace KV
{
/// Two letters, such as "ru": what the player's system speaks. Empty when it doesn't say.
std::string DeviceLanguageCode();
/// Of a code, or of a locale that begins with one: "ru", "ru-RU", "ru_RU.UTF-8".
std::optional<SystemLanguage> LanguageOf(std::string_view locale);
}
