/*
 * Finds the device's language in the environment and maps codes to SystemLanguage. Both functions
 * cut a locale down to its language code first, so a full locale and a bare code give the same
 * result.
 */
#include "game/ui/framework/text/DeviceLanguage.h"

namespace KV
{
namespace
{
struct Code
{
    std::string_view code;
    SystemLanguage language;
};

using enum SystemLanguage;
// Several codes may share a language, as "no" and "nb" do. The comparison is case-sensitive, so
// codes must be in lower case.
constexpr Code codes[] = {{"af", Afrikaans}, {"ar", Arabic}, {"eu", Basque}, {"be", Belarusian}, {"bg", Bulgarian},
    {"ca", Catalan}, {"zh", Chinese}, {"cs", Czech}, {"da", Danish}, {"nl", Dutch}, {"en", English}, {"et", Estonian},
    {"fo", Faroese}, {"fi", Finnish}, {"fr", French}, {"de", German}, {"el", Greek}, {"he", Hebrew}, {"hu", Hungarian},
    {"is", Icelandic}, {"id", Indonesian}, {"it", Italian}, {"ja", Japanese}, {"ko", Korean}, {"lv", Latvian},
    {"lt", Lithuanian}, {"no", Norwegian}, {"nb", Norwegian}, {"pl", Polish}, {"pt", Portuguese}, {"ro", Romanian},
    {"ru", Russian}, {"sr", SerboCroatian}, {"hr", SerboCroatian}, {"sk", Slovak}, {"sl", Slovenian}, {"es", Spanish},
    {"sv", Swedish}, {"th", Thai}, {"tr", Turkish}, {"uk", Ukrainian}, {"vi", Vietnamese}};

// Without a separator, find_first_of returns npos and the whole text is kept.
std::string_view CodeOf(std::string_view locale) { return locale.substr(0, locale.find_first_of("-_.@")); }
}

std::string DeviceLanguageCode()
{
    // The order is that of POSIX, where LC_ALL overrides the others. A variable that is set but
    // empty is passed over.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* locale = std::getenv(name); locale && *locale)
            return std::string(CodeOf(locale));
    return "";
}

std::optional<SystemLanguage> LanguageOf(std::string_view locale)
{
    for (const Code& code : codes)
        if (code.code == CodeOf(locale))
            return code.language;
    return std::nullopt;
}
}
