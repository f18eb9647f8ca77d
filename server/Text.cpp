#include "server/Text.h"

#include <climits>
#include <cwchar>
#include <cwctype>
#include <locale.h>

namespace server
{

namespace
{

/// Makes this thread read bytes as UTF-8 for a while.
class Unicode
{
public:
    Unicode() : m_before(uselocale(Locale())) {}
    ~Unicode() { uselocale(m_before); }

private:
    static locale_t Locale()
    {
        static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
        return locale;
    }

    locale_t m_before;
};

std::wstring Characters(std::string_view text)
{
    std::wstring characters;
    while (!text.empty())
    {
        wchar_t character = 0;
        std::mbstate_t state{};
        size_t bytes = std::mbrtowc(&character, text.data(), text.size(), &state);
        if (bytes == 0 || bytes > text.size())
        {
            character = static_cast<unsigned char>(text[0]);
            bytes = 1;
        }
        characters += character;
        text.remove_prefix(bytes);
    }
    return characters;
}

std::string Bytes(const std::wstring& characters)
{
    std::string text;
    for (wchar_t character : characters)
    {
        char bytes[MB_LEN_MAX];
        std::mbstate_t state{};
        size_t count = std::wcrtomb(bytes, character, &state);
        text.append(bytes, count == size_t(-1) ? 0 : count);
    }
    return text;
}

}

std::string Readable(std::string text)
{
    if (std::ranges::none_of(text, [](char c) { return c < 0; }))
        return text;
    Unicode unicode;
    return Bytes(Characters(text));
}

std::string NameKey(std::string_view name)
{
    Unicode unicode;
    std::wstring characters = Characters(name);
    std::ranges::transform(characters, characters.begin(), std::towlower);
    return Bytes(characters);
}

int Length(std::string_view text)
{
    Unicode unicode;
    return int(Characters(text).size());
}

}
