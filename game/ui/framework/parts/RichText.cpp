#include "game/ui/framework/parts/RichText.h"

#include "engine/base/text/Text.h"

using namespace engine;

namespace KV
{
std::string RichText::RichString(const std::string& text, const std::string& format)
{
    OrderedMap<Param, std::string> parameters;
    for (const std::string& part : Split(format, ";"))
        if (size_t colon = part.find(':'); colon != std::string::npos)
            if (std::optional<Param> param = Parse<Param>(part.substr(0, colon), ParseRules::AnyCase))
                parameters.Set(*param, part.substr(colon + 1));
    return RichString(text, parameters);
}

/// Wraps from the inside out: colour, size, then styles.
std::string RichText::RichString(const std::string& text, const OrderedMap<Param, std::string>& parameters)
{
    std::string rich = text;
    if (const std::string* color = parameters.Find(Param::Color))
        rich = "<color=" + *color + ">" + rich + "</color>";
    if (const std::string* size = parameters.Find(Param::Size))
        rich = "<size=" + *size + ">" + rich + "</size>";
    if (const std::string* styles = parameters.Find(Param::Style))
        for (const std::string& style : Split(*styles, ","))
            rich = "<" + style + ">" + rich + "</" + style + ">";
    return rich;
}
}
