/*
 * Builds the table of an enumeration's names by reading its member list as source text, then
 * translates between names and values. The constructor splits the list, takes off the notes and
 * works out the values as the compiler does. NameOf and Parse search the members in declared
 * order, so the first that fits wins.
 */
#include "engine/base/Enum.h"

#include "engine/base/text/Text.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

namespace engine
{
namespace
{
std::optional<int> Number(std::string_view text)
{
    int base = 10;
    if (text.starts_with("0x") || text.starts_with("0X"))
    {
        text.remove_prefix(2);
        base = 16;
    }
    long long value = 0;
    // from_chars stops at the first character that doesn't fit, so a number counts only if the
    // whole text was used.
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, base);
    if (error != std::errc() || end != text.data() + text.size() || text.empty())
        return std::nullopt;
    // Hexadecimal numbers may fill all 32 bits: 0xFFFFFFFF becomes -1, while 4294967295 is
    // refused.
    if (value < INT32_MIN || value > (base == 16 ? UINT32_MAX : INT32_MAX))
        return std::nullopt;
    return static_cast<int>(value);
}

bool Has(ParseRules rules, ParseRules rule) { return static_cast<int>(rules) & static_cast<int>(rule); }

/// Calls the function with each piece between the commas that stand outside of brackets.
template<class F> void ForEachPiece(std::string_view text, F function)
{
    int depth = 0;
    size_t begin = 0;
    for (size_t place = 0; place < text.size(); ++place)
    {
        // The brackets of a note may hold commas, as in CARRIES(int a, int b), which must not
        // split the entry.
        depth += (text[place] == '(') - (text[place] == ')');
        if (text[place] != ',' || depth > 0)
            continue;
        function(Trimmed(text.substr(begin, place - begin)));
        begin = place + 1;
    }
    // No comma follows the last piece. It is passed on even when empty, so the functions must cope
    // with that.
    function(Trimmed(text.substr(begin)));
}

/// Cuts the note off the end of an entry, and returns it.
std::string_view TakeNote(std::string_view& entry)
{
    // Without a note this is the entry's end, which leaves the note empty and the entry whole.
    const size_t begin = std::min(entry.find("CARRIES("), entry.size());
    const std::string_view note = entry.substr(begin);
    entry = Trimmed(entry.substr(0, begin));
    return note;
}
}

EnumTable::EnumTable(std::string_view source, std::optional<std::pair<int, const char*>> otherName)
{
    // Names are looked up among the members read so far, so a value can refer only to earlier
    // ones.
    auto valueOf = [&](std::string_view text) -> int {
        if (std::optional<int> number = Number(text))
            return *number;
        for (const Member& member : m_members)
            if (member.name == text)
                return member.value;
        throw std::logic_error("an enumeration's value is no number: " + std::string(text));
    };

    // The value of a member that states none: A, B = 4, C become 0, 4 and 5.
    int next = 0;
    ForEachPiece(source, [&](std::string_view entry) {
        if (entry.empty())
            return;   // a comma at the end of the list
        const std::string_view note = TakeNote(entry);
        size_t equals = entry.find('=');
        if (equals != std::string_view::npos)
        {
            std::string_view text = Trimmed(entry.substr(equals + 1));
            size_t shift = text.find("<<");
            // Shifted as unsigned, so that 1 << 31 reaches the sign bit without a signed overflow.
            next = shift == std::string_view::npos
                ? valueOf(text)
                : int(unsigned(valueOf(Trimmed(text.substr(0, shift)))) << valueOf(Trimmed(text.substr(shift + 2))));
        }
        m_members.push_back({std::string(Trimmed(entry.substr(0, equals))), next, std::string(note)});
        next = int(unsigned(next) + 1);
    });

    // Renaming waits until all entries are read, because their values refer to the names in the
    // code. Every member with this value gets the new name.
    if (otherName)
        for (Member& member : m_members)
            if (member.value == otherName->first)
                member.name = otherName->second;
}

std::string EnumTable::NameOf(int value) const
{
    for (const Member& member : m_members)
        if (member.value == value)
            return member.name;
    return std::to_string(value);
}

std::optional<int> EnumTable::ParseOne(std::string_view text, ParseRules rules) const
{
    for (const Member& member : m_members)
        if (member.name == text || (Has(rules, ParseRules::AnyCase) && SameInAnyCase(member.name, text)))
            return member.value;
    // Names go first; a number is tried only when no member fits.
    if (Has(rules, ParseRules::Numbers))
        return Number(text);
    return std::nullopt;
}

std::optional<int> EnumTable::Parse(std::string_view text, ParseRules rules) const
{
    text = Trimmed(text);
    if (!Has(rules, ParseRules::Lists) || text.find(',') == std::string_view::npos)
        return ParseOne(text, rules);

    std::optional<int> all = 0;
    ForEachPiece(text, [&](std::string_view piece) {
        std::optional<int> one = ParseOne(piece, rules);
        // One unknown piece makes the whole list fail, and later pieces can't undo that. Members
        // of 1 and 4 combine to 5. An empty piece, as after a last comma, fails too.
        all = all && one ? std::optional<int>(*all | *one) : std::nullopt;
    });
    return all;
}

std::vector<int> UnsignedOrder(const EnumTable& table)
{
    std::vector<int> values;
    for (const EnumTable::Member& member : table.Members())
        values.push_back(member.value);
    // Sorting also brings equal values together, which unique needs: 3, -1, 1, 3 become 1, 3, -1.
    std::ranges::sort(values, {}, [](int value) { return unsigned(value); });
    values.erase(std::unique(values.begin(), values.end()), values.end());
    return values;
}
}
