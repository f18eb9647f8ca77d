#include "game/core/text/TextTools.h"

#include "engine/base/Format.h"

using namespace engine;

namespace KV
{
std::string ToTime(int seconds)
{
    std::string time = Format("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60);
    return seconds < 3600 ? time : Format("{0:D2}:{1}", seconds / 3600, time);
}

float Round(float value, int power)
{
    float scale = std::pow(10.f, float(power));
    return std::nearbyint(value * scale) / scale;
}

std::string FirstLetterToUpper(const std::string& text, bool isUpper)
{
    std::string first = Characters(text, 0, 1);
    return (isUpper ? Upper(first) : Lower(first)) + Characters(text, 1);
}

std::string ToHex(Colour colour)
{
    return Format("#{0:X2}{1:X2}{2:X2}", int(colour.r * 255), int(colour.g * 255), int(colour.b * 255));
}

std::string FormatString(const std::string& text, std::string_view format)
{
    OrderedMap<TextParameter, std::string> parameters;
    for (const std::string& item : Split(format, ";"))
    {
        std::vector<std::string> pair = Split(item, ":");
        for (TextParameter key : Members<TextParameter>())
            if (SameInAnyCase(pair[0], NameOf(key)) && !parameters.Add(key, pair.at(1)))
                throw std::invalid_argument("twice in a text's format: " + pair[0]);
    }

    std::string wrapped = text;
    if (const std::string* colour = parameters.Find(TextParameter::Color))
        wrapped = "<color=" + *colour + ">" + wrapped + "</color>";
    if (const std::string* size = parameters.Find(TextParameter::Size))
        wrapped = "<size=" + *size + ">" + wrapped + "</size>";
    if (const std::string* styles = parameters.Find(TextParameter::Style))
        for (const std::string& style : Split(*styles, ","))
            wrapped = "<" + style + ">" + wrapped + "</" + style + ">";
    return wrapped;
}

std::string FormatString(const std::string& text, Colour colour)
{
    return FormatString(text, "color:" + ToHex(colour));
}

std::string ToFullString(const Params& parameters)
{
    std::string text = "Objects:\n";
    for (const Value& value : parameters)
        text += value.IsEmpty() ? "null type: null\n" : value.ClassOf().FullName() + ": " + value.Text() + "\n";
    return text;
}
}
