#include "game/ui/framework/text/LocalizedItem.h"

namespace KV
{
const std::string* LocalizedItem::Find(SystemLanguage language) const
{
    for (const TranslatedValue& translated : values)
        if (translated.language == language)
            return &translated.value;
    return nullptr;
}
}
