/*
 * Splits a format at semicolons and each part at its first colon, collects the pairs as
 * TextParameters and leaves the wrapping to the other overload. A part without a colon is skipped.
 */
#include "game/ui/framework/parts/RichText.h"

#include "engine/base/text/Text.h"

using namespace engine;

namespace KV
{
std::string RichText::RichString(const std::string& text, const std::string& format)
{
    TextParameters parameters;
    for (const std::string& part : Split(format, ";"))
        if (size_t colon = part.find(':'); colon != std::string::npos)
            if (std::optional<Param> param = Parse<Param>(part.substr(0, colon), ParseRules::AnyCase))
                parameters.Set(*param, part.substr(colon + 1));
    return RichString(text, parameters);
}
}
