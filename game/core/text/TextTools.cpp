/*
 * Formats times, numbers, names and colours as text, and wraps texts in markup. The overloads of
 * FormatString build on each other: a colour becomes a format string, which is parsed into
 * parameters, which the first overload turns into tags.
 */
#include "game/core/text/TextTools.h"

#include "engine/base/Calendar.h"
#include "engine/base/Format.h"

using namespace engine;

namespace KV
{
std::string ToTime(int seconds)
{
    // Minutes wrap at 60 because the hours are put in front separately: 3725 seconds give "02:05"
    // here and "01:02:05" in the end.
    std::string time = Format("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60);
    return seconds < 3600 ? time : Format("{0:D2}:{1}", seconds / 3600, time);
}

std::string GetTimeString(const std::tm& dateTime) { return DateText(dateTime, "HH:mm:ss"); }

float Round(float value, int power)
{
    float scale = std::pow(10.f, float(power));
    // Halves go to the even neighbour in the default rounding mode: 0.125 at two decimals is 12.5
    // when scaled, then 12, and gives 0.12.
    return std::nearbyint(value * scale) / scale;
}

std::string FirstLetterToUpper(const std::string& text, bool isUpper)
{
    std::string first = Characters(text, 0, 1);
    return (isUpper ? Upper(first) : Lower(first)) + Characters(text, 1);
}

std::string SplitIntoWords(std::string_view name)
{
    auto isUpper = [&](size_t i) { return std::isupper(uint8_t(name[i])); };
    auto isLower = [&](size_t i) { return i < name.size() && std::islower(uint8_t(name[i])); };
    auto isLetter = [&](size_t i) { return isUpper(i) || isLower(i); };
    // A capital begins a word after anything but a capital, or when a small letter follows, so the
    // L in "ABCLevel" does. Any other character, such as a digit, begins one only after a letter.
    // It reads the character before `i`, so `i` must not be 0.
    auto beginsWord = [&](size_t i) {
        return isUpper(i) ? !isUpper(i - 1) || isLower(i + 1) : isLetter(i - 1) && !isLetter(i);
    };

    std::string words;
    for (size_t i = 0; i < name.size(); ++i)
    {
        if (i > 0 && beginsWord(i))
            words += ' ';
        words += name[i];
    }
    return words;
}

std::string Concat(const std::vector<std::string>& texts, int startIndex, int maxCount)
{
    // A start behind the last text makes this negative; the loop then doesn't run and the result
    // is empty.
    const int left = int(texts.size()) - startIndex;
    const int count = maxCount == -1 ? left : std::min(maxCount, left);
    std::string joined;
    for (int i = 0; i < count; ++i)
        joined += "\n" + texts.at(startIndex + i);
    return joined;
}

std::string ToHex(Colour colour)
{
    return Format("#{0:X2}{1:X2}{2:X2}", ToColor(colour.r), ToColor(colour.g), ToColor(colour.b));
}

std::string FormatString(const std::string& text, const TextParameters& parameters)
{
    std::string wrapped = text;
    if (const std::string* colour = parameters.Find(TextParameter::Color))
        wrapped = "<color=" + *colour + ">" + wrapped + "</color>";
    if (const std::string* size = parameters.Find(TextParameter::Size))
        wrapped = "<size=" + *size + ">" + wrapped + "</size>";
    // Each style wraps what is there already, so the last one is outermost: "b,i" gives
    // "<i><b>text</b></i>".
    if (const std::string* styles = parameters.Find(TextParameter::Style))
        for (const std::string& style : Split(*styles, ","))
            wrapped = "<" + style + ">" + wrapped + "</" + style + ">";
    return wrapped;
}

std::string FormatString(const std::string& text, std::string_view format)
{
    TextParameters parameters;
    for (const std::string& item : Split(format, ";"))
    {
        std::vector<std::string> pair = Split(item, ":");
        // Keys match in any case. The value is read only for a known key, and at() throws when
        // that key has none.
        for (TextParameter key : Members<TextParameter>())
            if (SameInAnyCase(pair[0], NameOf(key)) && !parameters.Add(key, pair.at(1)))
                throw std::invalid_argument("twice in a text's format: " + pair[0]);
    }
    return FormatString(text, parameters);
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
