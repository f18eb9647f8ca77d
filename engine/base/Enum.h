#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Declares an enumeration together with its table of names. Values may be integers, shifts of them, or earlier
/// members.
#define ENGINE_ENUM(Name, ...) \
    enum class Name : int      \
    {                          \
        __VA_ARGS__            \
    };                         \
    constexpr const char* EnumSource(Name) { return #__VA_ARGS__; }

/// Stands behind a member and says more of it: `Hit = 3 CARRIES(int damage)`. The compiler ignores it, and the table
/// keeps it as the member's note.
#define CARRIES(...)

/// Gives a member a different name in the table than in the code. Put it directly after the enumeration.
#define ENGINE_ENUM_NAME(Name, Member, text) \
    constexpr std::pair<int, const char*> EnumOtherName(Name) { return {static_cast<int>(Name::Member), text}; }

namespace engine
{
/// How a text is read as a member of an enumeration.
enum class ParseRules
{
    Exact = 0,   // a member's name only
    AnyCase = 1,   // in any letter case
    Numbers = 2,   // a number too, which need not be a member's
    Lists = 4,   // "A, B" combines the bits of both
};

constexpr ParseRules operator+(ParseRules a, ParseRules b)
{
    return static_cast<ParseRules>(static_cast<int>(a) | static_cast<int>(b));
}

class EnumTable
{
public:
    struct Member
    {
        std::string name;
        int value;
        std::string note;   // what stands behind its value, as written
    };

    EnumTable(std::string_view source, std::optional<std::pair<int, const char*>> otherName = std::nullopt);

    const std::vector<Member>& Members() const { return m_members; }
    std::string NameOf(int value) const;   // the number itself when no member has it
    std::optional<int> Parse(std::string_view text, ParseRules rules) const;

private:
    std::optional<int> ParseOne(std::string_view text, ParseRules rules) const;

    std::vector<Member> m_members;   // in declared order
};

template<class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e)
{
    EnumSource(e);
};

template<NamedEnum E> const EnumTable& TableOf()
{
    static const EnumTable table = [] {
        if constexpr (requires(E e) { EnumOtherName(e); })
            return EnumTable(EnumSource(E()), EnumOtherName(E()));
        else
            return EnumTable(EnumSource(E()));
    }();
    return table;
}

/// Returns a member's name, or the number for a value that is no member.
template<NamedEnum E> std::string NameOf(E value) { return TableOf<E>().NameOf(static_cast<int>(value)); }

/// All members in declared order.
template<NamedEnum E> const std::vector<E>& Members()
{
    static const std::vector<E> members = [] {
        std::vector<E> values;
        for (const EnumTable::Member& member : TableOf<E>().Members())
            values.push_back(static_cast<E>(member.value));
        return values;
    }();
    return members;
}

std::vector<int> UnsignedOrder(const EnumTable& table);

/// The different values, ascending as unsigned numbers: -1 comes last.
template<NamedEnum E> std::vector<E> ValuesUnsigned()
{
    std::vector<E> values;
    for (int value : UnsignedOrder(TableOf<E>()))
        values.push_back(static_cast<E>(value));
    return values;
}

/// Whether a member has this value.
template<NamedEnum E> bool IsMember(E value)
{
    for (E member : Members<E>())
        if (member == value)
            return true;
    return false;
}

template<NamedEnum E> std::optional<E> Parse(std::string_view text, ParseRules rules = ParseRules::Exact)
{
    std::optional<int> value = TableOf<E>().Parse(text, rules);
    return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}
}
