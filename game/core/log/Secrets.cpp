#include "game/core/log/Secrets.h"

#include "engine/base/text/Text.h"

namespace KV::Secrets
{
namespace
{
constexpr std::string_view names[] = {"token", "ticket", "password", "mailruGCOTP", "device", "receipt",
    // what the social networks hand to the game at its launch
    "access_token", "auth_key", "auth_sig", "session_key", "sig", "signature", "params"};
constexpr std::string_view stars = "***";

bool IsLetter(char c) { return std::isalnum(uint8_t(c)) || c == '_'; }

/// Returns where the value of the name that ends at `end` begins, or the text's end when it has none.
size_t ValueOf(std::string_view text, size_t end)
{
    size_t sign = text.find_first_not_of("\\\" \t\r\n", end);
    if (sign == std::string_view::npos || (text[sign] != ':' && text[sign] != '='))
        return text.size();
    return std::min(text.find_first_not_of(" \t\r\n", sign + 1), text.size());
}

size_t EndOfValue(std::string_view text, size_t begin)
{
    if (text[begin] != '"')
        return std::min(text.find_first_of("&,}] \t\r\n", begin), text.size());
    for (size_t at = begin + 1; at < text.size(); ++at)
        if (text[at] == '\\')
            ++at;
        else if (text[at] == '"')
            return at + 1;
    return text.size();
}

/// Returns begin and end of the first secret value at or after `from`.
std::pair<size_t, size_t> FindValue(std::string_view text, size_t from)
{
    size_t begin = text.size();
    for (std::string_view name : names)
        for (size_t at = from; (at = text.find(name, at)) < begin; at += name.size())
            if (at == 0 || !IsLetter(text[at - 1]))
                begin = std::min(begin, ValueOf(text, at + name.size()));
    return {begin, begin < text.size() ? EndOfValue(text, begin) : begin};
}
}

bool IsSecret(std::string_view field)
{
    return std::ranges::any_of(names, [&](std::string_view name) { return engine::SameInAnyCase(name, field); });
}

std::string Shown(std::string_view field, const std::string& value)
{
    return IsSecret(field) ? std::string(stars) : Hidden(value);
}

std::string Hidden(std::string_view text)
{
    std::string shown;
    size_t from = 0;
    while (from < text.size())
    {
        auto [begin, end] = FindValue(text, from);
        shown += text.substr(from, begin - from);
        if (begin < text.size())
            shown += stars;
        from = end;
    }
    return shown;
}
}
