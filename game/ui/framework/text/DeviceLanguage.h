#pragma once

#include "game/interfaces/ui/SystemLanguage.h"

namespace KV
{
/// Returns the system's language as two letters, such as "ru", or an empty text.
std::string DeviceLanguageCode();
/// Returns the language of a code or locale: "ru", "ru-RU", "ru_RU.UTF-8".
std::optional<SystemLanguage> LanguageOf(std::string_view locale);
}
