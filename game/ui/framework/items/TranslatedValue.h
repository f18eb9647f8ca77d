#pragma once

#include "game/interfaces/ui/SystemLanguage.h"

namespace KV
{
/// A text in one language.
struct TranslatedValue
{
    SystemLanguage language = SystemLanguage::English;
    std::string value;
};
}
