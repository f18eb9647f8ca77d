#pragma once

#include "game/ui/framework/items/TranslatedValue.h"

namespace KV
{
/// A text key with its translations.
struct LocalizedItem
{
    std::string key;
    std::vector<TranslatedValue> values;   // the first one of a language counts

    const std::string* Find(SystemLanguage language) const;
};
}
