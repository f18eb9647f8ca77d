/*
 * Pairs a text with its language. Made without arguments, it takes both from the member
 * initialisers, English and "Item".
 */
#pragma once

#include "game/interfaces/ui/SystemLanguage.h"

namespace KV
{
/// A text in one language.
struct TranslatedValue
{
    TranslatedValue() = default;
    explicit TranslatedValue(SystemLanguage language, std::string value = "")
        : language(language),
          value(std::move(value))
    {
    }

    SystemLanguage language = SystemLanguage::English;
    std::string value = "Item";
};
}
