/*
 * Splits a posted body into decoded name and value pairs, kept in their order of arrival. Lookups
 * search from the end, so that the last of equal names wins.
 */
#include "server/http/Form.h"

#include "engine/base/text/Text.h"
#include "engine/base/text/Url.h"

#include <ranges>

namespace server
{

namespace
{

constexpr size_t MostFields = 100;

/// Replaces invalid UTF-8 with U+FFFD, as storing would, so that the validated text is the stored text.
std::string Readable(std::string text)
{
    // Pure ASCII is valid UTF-8 and needs no rebuilding.
    if (std::ranges::none_of(text, [](char c) { return c & 0x80; }))
        return text;
    std::string valid;
    for (size_t place = 0; place < text.size();)
    {
        const char32_t character = engine::NextCodePoint(text, place);
        valid += engine::ToUtf8({&character, 1});
    }
    return valid;
}

}

Form::Form(std::string_view body)
{
    // Stops after field 101, which is enough for HasTooManyFields to tell.
    while (!body.empty() && !HasTooManyFields())
    {
        std::string_view pair = body.substr(0, body.find('&'));
        body.remove_prefix(std::min(body.size(), pair.size() + 1));
        // Splitting precedes decoding, so an escaped "&" or "=" stays in its text. "a=1&b&=x"
        // gives a with "1" and b with ""; the nameless pair is skipped.
        size_t equals = std::min(pair.find('='), pair.size());
        if (equals > 0)
            m_fields.emplace_back(Readable(engine::UnescapeUrl(pair.substr(0, equals))),
                Readable(engine::UnescapeUrl(pair.substr(std::min(equals + 1, pair.size())))));
    }
}

bool Form::HasTooManyFields() const { return m_fields.size() > MostFields; }

const std::string& Form::operator[](std::string_view name) const
{
    // Static, since a reference to it is returned.
    static const std::string none;
    const std::string* value = Find(name);
    return value ? *value : none;
}

const std::string* Form::Find(std::string_view name) const
{
    auto backwards = m_fields | std::views::reverse;
    auto found = std::ranges::find(backwards, name, &Field::first);
    return found == backwards.end() ? nullptr : &found->second;
}

}
