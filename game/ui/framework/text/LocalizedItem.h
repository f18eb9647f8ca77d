#pragma once

#include "game/ui/framework/items/TranslatedValue.h"

namespace KV
{
/// The kinds of text that editing tools distinguish. Items don't store it.
ENGINE_ENUM(LocalizationType, All = -1, None = 0, Interface = 1, Task = 2, Vehicle = 3, Module = 4, Tutorial = 5,
    Combo = 6, Vote = 7, Tip = 8)

/// A text key with its translations.
struct LocalizedItem
{
    explicit LocalizedItem(std::string key = "") : key(std::move(key)) {}
    /// For editing tools: a new key with an empty text for each language.
    LocalizedItem(std::string key, LocalizationType type, const std::vector<SystemLanguage>& displayLanguages);

    /// Returns the first translation into the language, or null.
    const TranslatedValue* GetValue(SystemLanguage language) const;
    /// Returns whether the key or any translation contains the filter. The search is case-sensitive.
    bool Contains(const std::string& filter) const;

    std::string key;
    std::vector<TranslatedValue> values;
};
}
