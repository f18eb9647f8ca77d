/*
 * Turns durations, amounts, colours and values into text for the UI. Durations are split into
 * days, hours, minutes and seconds, Shown picks the periods to print from the requested count, and
 * the two time methods join them with words or colons. Words come from the localization, with the
 * form for days chosen by number. Amounts are grouped or shortened to thousands, and the remaining
 * methods build colour tags and debug listings.
 */
#include "engine/base/maths/Decimal.h"
#include "engine/base/text/Groups.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Fields.h"
#include "game/core/text/TextTools.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"

using namespace engine;

namespace KV
{
namespace
{
/// Days, hours, minutes, seconds.
using Periods = std::array<int, 4>;

// Each remainder feeds the next period: 93784 seconds give 1 day, 2 hours, 3 minutes and 4
// seconds.
Periods Split(int seconds) { return {seconds / 86400, seconds % 86400 / 3600, seconds % 3600 / 60, seconds % 60}; }

/// Returns which of the four periods are shown.
std::array<bool, 4> Shown(const Periods& periods, int periodsCount, bool showZeros)
{
    const bool days = periods[0] > 0, hours = periods[1] > 0, minutes = periods[2] > 0, seconds = periods[3] > 0;
    switch (periodsCount)
    {
    case 1:
        // Only the largest period above zero is shown, so a duration of 0 shows nothing.
        return {days, !days && hours, !days && !hours && minutes, !days && !hours && !minutes && seconds};
    case 2:
        // Two neighbouring periods, starting at the largest: days with hours, hours with minutes,
        // or minutes with seconds. At 45 seconds the minutes appear only with showZeros.
        return {days, days || hours, !days && (hours || minutes || showZeros), !days && !hours};
    case 3:
        // Seconds give way as soon as there are days, which leaves days, hours and minutes.
        return {days, days || hours || showZeros, days || hours || minutes || showZeros, !days};
    case 4:
        // Zeros in front are hidden unless showZeros is set; those after a larger period stay, and
        // seconds are always there.
        return {days || showZeros, days || hours || showZeros, days || hours || minutes || showZeros, true};
    case 5:
        // Each period stands for itself, so a zero between two others is left out too: 1 day and 3
        // minutes show no hours.
        return {days, hours, minutes, seconds};
    default:
        return {};
    }
}

std::string Number(int value, bool twoDigits) { return (twoDigits && value < 10 ? "0" : "") + std::to_string(value); }
}

// Durations

std::string KELTools::GetTimeString(int seconds, const TimeFormat& format)
{
    if (seconds < 0)
        return "<0";
    // With secondsOnly the whole duration stays in the last period, so 90 is shown as 90 seconds
    // and not as a minute and a half.
    const Periods periods = format.secondsOnly ? Periods{0, 0, 0, seconds} : Split(seconds);
    const std::array<bool, 4> shown = Shown(periods, format.periodsCount, format.showZeros);
    // The first period already holds days, hence the last argument. Only the word for days changes
    // with the number.
    const std::string words[] = {GetLocatizedDays(periods[0], false, true), KELGUI::Localize("UI_Hours"),
        KELGUI::Localize("UI_Minutes"), KELGUI::Localize("UI_Seconds")};

    std::string text;
    for (int i = 0; i < 4; ++i)
    {
        if (!shown[i])
            continue;
        std::string word = words[i];
        // Shortening keeps the first character of the word; an empty translation is left alone, so
        // no lone dot appears.
        if (format.shortening && !word.empty())
            word = Characters(word, 0, 1) + (format.dots ? "." : "");
        // Days are never padded, and the space goes in front of every period but the first one
        // shown.
        text += (text.empty() ? "" : " ") + Number(periods[i], format.alwaysTwoDigits && i > 0) + " " + word;
    }
    return text;
}

std::string KELTools::GetDigitTimeString(int seconds, int periodsCount, bool showZeros, bool alwaysTwoDigits)
{
    if (seconds < 0)
        return "<0";
    const Periods periods = Split(seconds);
    // A count of 5 is passed as 0, which shows no period: it would drop zeros in the middle, and
    // bare digits cannot tell which period is absent. With a count of 3 and two digits, 7384 gives
    // "02:03:04".
    const std::array<bool, 4> shown = Shown(periods, periodsCount == 5 ? 0 : periodsCount, showZeros);
    std::string text;
    for (int i = 0; i < 4; ++i)
        if (shown[i])
            text += Number(periods[i], alwaysTwoDigits && i > 0) + (i < 3 ? ":" : "");
    return text;
}

std::string KELTools::GetLocatizedDays(int seconds, bool withNumber, bool secondsIsDays)
{
    const int days = secondsIsDays ? seconds : seconds / 86400;
    const int last = days % 10;
    // 11 to 14 take the third form although they end in 1 to 4, also above a hundred, such as 112.
    const bool isTeen = days % 100 >= 11 && days % 100 <= 14;
    const std::string few = KELGUI::Localize("UI_Day_2"), many = KELGUI::Localize("UI_Day_3");
    const bool hasOnePlural = few == many;   // as in English, where only 1 takes the singular
    // With two plural forms 21 takes the singular like 1; with one plural form it does not. The
    // forms are 1 and 21, then 2 to 4 and 22, then 5, 11 and 20.
    const bool isSingular = hasOnePlural ? days == 1 : last == 1 && !isTeen;
    const std::string word = isSingular ? KELGUI::Localize("UI_Day_1") : isTeen || last == 0 || last > 4 ? many : few;
    return withNumber ? std::to_string(days) + " " + word : word;
}

// Amounts

std::string KELTools::CurrencyFormat(int64_t amount, bool isShort)
{
    // Below a thousand in either direction the short form would lose digits for nothing, so the
    // full number is given.
    if (!isShort || std::abs(amount) < 1000)
        return Grouped(amount);
    std::string thousands = std::to_string(amount / 1000);
    // The tenths are cut, not rounded: 1999 gives "1.9k" and 2000 gives "2k". Their sign is
    // dropped because the thousands carry it, so -1234 gives "-1.2k".
    int64_t tenths = std::abs(amount / 100 % 10);
    return thousands + (tenths ? "." + std::to_string(tenths) : "") + "k";
}

std::string KELTools::CurrencyFormat(const Decimal& amount, bool isShort)
{
    return CurrencyFormat(amount.ToLong(), isShort);
}

std::string KELTools::InsertSeparator(const std::string& price, const std::string& separator)
{
    return InGroups(price, separator);
}

std::string KELTools::ToDottedString(int value) { return Grouped(value, "."); }

std::string KELTools::GetRomanNumber(int value)
{
    static const char* const numbers[] = {
        "", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X", "XI", "XII", "XIII"};
    // Numbers run from 1 to 13; anything else gives an empty text and never reads outside the
    // table.
    return value > 0 && value < int(std::size(numbers)) ? numbers[value] : "";
}

// Colours

std::string KELTools::ColorToString(Colour color) { return "<color=" + Lower(ToHex(color)) + ">"; }

// The bracket form leaves out the first character of the hex text, which the tag form keeps.
std::string KELTools::ColorToBracketCode(Colour color) { return "[" + Lower(ToHex(color)).substr(1) + "]"; }

// Colours the runs of digits outside tags: "Pay 1,234 now" gets one pair of tags around "1,234".
// Digits within a tag are left alone, since changing them would break sizes or colours already set
// there.
std::string KELTools::ColorText(const std::string& text, Colour color)
{
    std::string result;
    int tagDepth = 0;
    bool isColouring = false;
    for (char c : text)
    {
        const bool isDigit = c >= '0' && c <= '9';
        if (isDigit && tagDepth == 0 && !isColouring)
        {
            result += ColorToString(color);
            isColouring = true;
        }
        else if (c == '<')
            ++tagDepth;
        else if (c == '>')
            --tagDepth;
        else if (!isDigit && tagDepth == 0 && isColouring && c != '.' && c != ',')
        {
            result += "</color>";
            isColouring = false;
        }
        result += c;
    }
    // A text that ends in a number has no later character to close the run, so it is closed here.
    return isColouring ? result + "</color>" : result;
}

// Debug texts

std::string KELTools::ToStringF(const ValueList& list)
{
    std::string text = "List(" + std::to_string(list.size()) + "): {";
    for (const Value& value : list)
        text += " " + (value.IsEmpty() ? std::string("NULL") : value.Text());
    return text + "}";
}

std::string KELTools::ToStringF(const Ref<Component>& component)
{
    if (!component)
        return "Object is null";
    FieldList fields;
    // The component lists its own fields, and those with a null value are left out below.
    component->Fields(fields);
    std::string text = Value(component).ClassOf().FullName() + "\n{";
    for (const auto& [name, value] : fields.Written().Members())
        if (!value.IsNull())
            text += "\n   " + name + ": " + (value.IsText() ? value.Text() : value.Write());
    return text + "\n}\n";
}

std::vector<bool> KELTools::StringToListOfBool(const std::string& source)
{
    std::vector<bool> list;
    // One entry per character, so "101" gives true, false, true; a separator would count as a
    // false entry.
    for (char c : source)
        list.push_back(c == '1');
    return list;
}
}
