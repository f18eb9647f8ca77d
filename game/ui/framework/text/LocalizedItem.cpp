/*
 * Stores a key's translations as a plain list and searches it from the front.
 */
#include "game/ui/framework/text/LocalizedItem.h"

namespace KV
{
// The type is accepted but not used.
LocalizedItem::LocalizedItem(std::string key, LocalizationType, const std::vector<SystemLanguage>& displayLanguages)
    : key(std::move(key))
{
    for (SystemLanguage language : displayLanguages)
        values.emplace_back(language);
}

const TranslatedValue* LocalizedItem::GetValue(SystemLanguage language) const
{
    // The result points into the list, so adding a translation may invalidate it.
    auto found = std::ranges::find(values, language, &TranslatedValue::language);
    return found == values.end() ? nullptr : &*found;
}

bool LocalizedItem::Contains(const std::string& filter) const
{
    // An empty filter matches every item.
    auto matches = [&](const std::string& text) { return text.find(filter) != std::string::npos; };
    return matches(key) || std::ranges::any_of(values, matches, &TranslatedValue::value);
}
}
