/*
 * Serves texts through static functions that share one instance, one dictionary and one loaded
 * flag. The first Localizer created becomes the instance, chooses a language and starts Load,
 * which spreads its work over several frames. SetLanguage runs the same routine again. Until the
 * flag is set, GetText has no texts to give, so callers have to wait for Loaded or for
 * OnLanguageChange.
 */
#include "game/interfaces/ui/Localizer.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/ui/framework/text/DeviceLanguage.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Localizer)

namespace
{
/// Two-letter device languages that take precedence over the social platform's language.
const std::map<LocalizationLanguage, std::vector<std::string_view>> deviceLanguages = {
    {LocalizationLanguage::Russian, {"kk", "uk", "be", "uz", "ba", "tt", "az", "tg", "ky", "tk", "hy", "mn", "ru"}},
    {LocalizationLanguage::German, {"de"}},
    {LocalizationLanguage::French, {"fr"}},
    {LocalizationLanguage::Chinese, {"zh"}},
    {LocalizationLanguage::Italian, {"it"}},
    {LocalizationLanguage::Spanish, {"es"}},
    {LocalizationLanguage::Korean, {"ko"}},
    {LocalizationLanguage::Vietnamese, {"vi"}},
    {LocalizationLanguage::Japanese, {"ja"}},
};

std::string FileOf(LocalizationLanguage language) { return "texts/" + NameOf(language) + ".txt"; }
}

void Localizer::StepCreate()
{
    // Only one instance may exist; a later one removes itself and leaves the shared state alone.
    if (*m_instance)
        return Destroy(*this);
    m_instance = *this;
    if (*m_loaded)
        return;
    m_language = GetDefaultLanguage();
    RunRoutine(Load());
}

LocalizationLanguage Localizer::GetDefaultLanguage() const
{
    const std::string code = DeviceLanguageCode();
    // The device's code comes first, so "kk" gives Russian on any platform. A code that isn't in
    // the table, such as "en", gives Russian on the two social networks and goes on to the lookup
    // by name elsewhere.
    for (const auto& [language, codes] : deviceLanguages)
        if (std::ranges::find(codes, code) != codes.end())
            return language;
    if (m_socialSettings->PlatformOdnoklassniki() || m_socialSettings->PlatformVkontakte())
        return LocalizationLanguage::Russian;
    const SystemLanguage system = LanguageOf(code).value_or(SystemLanguage::English);
    // The two enumerations are matched by the names of their members. A language that
    // LocalizationLanguage lacks becomes English.
    return Parse<LocalizationLanguage>(NameOf(system)).value_or(LocalizationLanguage::English);
}

/// A language that the game has no file for gets the English texts.
Routine Localizer::Load()
{
    // Lookups fail from here until the new dictionary is in place.
    m_loaded = false;
    co_await NextFrame();
    // Only the file is replaced: m_language keeps the chosen language, which Language returns and
    // LoadFont uses.
    const LocalizationLanguage shipped = Files::Exists(FileOf(m_language)) ? m_language : LocalizationLanguage::English;
    // A file that can't be read gives an empty dictionary, which still counts as loaded.
    m_locDictionary = ReadTexts(Files::Read(FileOf(shipped)).value_or(""));
    m_loaded = true;
    co_await NextFrame();
    LoadFont();
    // Comes after the texts and the font path are set, so that listeners can use both.
    Dispatcher::SendLocalEvent(EventId::OnLanguageChange, EventInfo_SimpleEvent());
}

void Localizer::LoadFont()
{
    using enum LocalizationLanguage;
    const LocalizationLanguage language = Language();
    // Korean gets "fntKorean"; languages without their own font share "fntShare".
    const bool hasOwnFont = language == Chinese || language == Korean || language == Vietnamese || language == Japanese;
    m_fontPath = "fnt" + (hasOwnFont ? NameOf(language) : "Share");
}

/// Lines "key = value" and comments that begin with #. A backslash stands for a line break.
Localizer::Texts Localizer::ReadTexts(const std::string& file) const
{
    Texts texts;
    for (const std::string& line : Split(file, "\n"))
    {
        // The length is tested first because line[1] is read. This also drops blank lines.
        if (line.size() < 2 || line[0] == '#' || line[1] == '#')
            continue;
        std::vector<std::string> parts = Split(line, "=");
        if (parts.size() < 2)
        {
            Log::Error(Format("Localization loading error ({0}): line = {1}", m_language, line), this);
            continue;
        }
        std::string key(Trimmed(parts[0]));
        // The first text of a repeated key is kept.
        if (texts.Has(key))
            Log::Error("Localization key " + key + " already exists in file " + FileOf(m_language), this);
        else
            texts.Set(key, std::string(Trimmed(Replaced(parts[1], "\\", "\n"))));
    }
    return texts;
}

bool Localizer::Loaded() { return *m_loaded; }

LocalizationLanguage Localizer::Language() { return (*m_instance)->m_language; }

void Localizer::SetLanguage(LocalizationLanguage language)
{
    // Needs a created Localizer, as Language does. The language changes at once, its texts only
    // when Load has read them.
    Localizer& localizer = **m_instance;
    if (localizer.m_language == language)
        return;
    localizer.m_language = language;
    localizer.RunRoutine(localizer.Load());
}

// Tests for the instance and the texts first, so it can be asked at any time and returns false
// before loading, without an error in the log.
bool Localizer::ContainsKey(const std::string& key) { return *m_instance && *m_loaded && m_locDictionary->Has(key); }

std::string Localizer::GetText(const std::string& key, const ValueList& parameters)
{
    if (!*m_loaded)
    {
        Log::Error(Format("Localization is not loaded. Trying to get value for key '{0}'", key));
        return "";
    }
    if (key.empty())
        return "";
    const std::string* found = m_locDictionary->Find(key);
    // A key with an empty text is reported as missing too.
    if (!found || found->empty())
    {
        Log::Error(Format("Localization: key '{0}' not found.", key));
        return "";
    }
    std::string text = *found;
    // An empty first value counts as no parameters, and the placeholders stay in the text.
    if (parameters.empty() || parameters[0].IsEmpty())
        return text;
    for (size_t i = parameters.size(); i-- > 0;)   // descending, because "%%1" is a prefix of "%%10"
        text = Replaced(text, "%%" + std::to_string(i), parameters[i].Text());
    return text;
}
}
