/*
 * Keeps the translations of all languages in m_items and a flat table for the current one in
 * m_localized. At creation the files are read, then the language is chosen, then Init builds the
 * table; Init needs the results of both earlier steps. A change of language only repeats Init,
 * without reading files again. Lookups use the table alone, so changes to the language or the
 * fallback show only after Init.
 */
#include "game/ui/framework/text/Localization.h"

#include "engine/base/App.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/social/IMailRuData.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/text/DeviceLanguage.h"

using namespace engine;

namespace KV
{
namespace
{
/// Any text may be handed to Localize. One that is shaped like "UI_Ok" or "lblPlay" was meant as a key.
bool LooksLikeKey(const std::string& text)
{
    // Only decides whether a failed lookup is worth a warning. "UI_Ok" counts as a key, "lbl one"
    // doesn't because of the blank.
    constexpr std::string_view prefixes[] = {"UI_", "lbl", "Stat_", "Unit_"};
    return std::ranges::any_of(prefixes, [&](std::string_view prefix) { return text.starts_with(prefix); }) &&
        text.find(' ') == std::string::npos;
}
}

ENGINE_CLASS(Localization)

void Localization::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("items", m_texts)("availableLanguages", m_availableLanguages)("fallbackLanguage", m_fallbackLanguage);
    fields("displayLanguages", m_displayLanguages)("returnKeysInsteadLocalisation", ReturnKeysInsteadLocalisation);
    fields("returnIndexInsteadLocalisation", ReturnIndexInsteadLocalisation);
}

void Localization::StepCreate()
{
    KELGUI::SetLocalizer(*this);
    ReadTexts(m_texts.substr(0, m_texts.rfind('/')));
    ChooseLanguage();
    Init();
}

void Localization::StepStart()
{
    AddSubscriber(*m_ui);
    m_ui->AddSubscriber(*this);
    CheckSendEastLanguage();   // repeated, because Init ran before anybody had subscribed
}

// Ends the subscription made in StepStart, so that the UI no longer sends messages to this node.
void Localization::StepDestroy() { m_ui->RemoveSubscriber(*this); }

// Texts. A list under "UI_Tip_" stands for the keys UI_Tip_0, UI_Tip_1 and so on.

void Localization::ReadTexts(const std::string& folder)
{
    // Maps each key to an index into m_items, not to a pointer, because the vector moves its items
    // as it grows.
    std::unordered_map<std::string, size_t> places;
    for (const std::string& file : Files::List(folder))
    {
        // The name ends at the first dot, so "English.json" and "English.tips.json" both add to
        // English. Files whose name isn't a language, or that aren't JSON, are skipped.
        std::string name = file.substr(0, file.find('.'));
        std::optional<SystemLanguage> language = Parse<SystemLanguage>(name);
        std::shared_ptr<const Json> texts =
            language && file.ends_with(".json") ? Files::ReadJson(folder + "/" + file) : nullptr;
        if (!texts)
            continue;
        auto add = [&](const std::string& key, const std::string& text) {
            auto [place, isNew] = places.try_emplace(key, m_items.size());
            if (isNew)
                m_items.emplace_back(key);
            LocalizedItem& item = m_items[place->second];
            // A repeated key is reported but still appended. GetValue returns the first match, so
            // the text that was read first stays in use.
            if (const TranslatedValue* old = item.GetValue(*language))
                m_logger->Error(this, "Localization contains '{0}' as '{1}'", key, old->value);
            item.values.emplace_back(*language, text);
        };
        for (const auto& [key, text] : texts->Members())
            if (text.IsList())
                for (size_t i = 0; i < text.Count(); ++i)
                    add(key + std::to_string(i), text.Items()[i].Text());
            else
                add(key, text.Text());
    }
}

void Localization::Init()
{
    m_localized.clear();
    for (const LocalizedItem& item : m_items)
    {
        // The fallback counts only if there is no entry at all; an empty translation is taken as
        // it is. A key with neither gets no place in the table, and Localize then returns the key
        // itself.
        const TranslatedValue* text = item.GetValue(m_language);
        if (!text)
            text = item.GetValue(m_fallbackLanguage);
        if (text)
            m_localized.emplace(item.key, text->value);
    }
    m_logger->Log(this, "inited: <color=magenta>{0}</color>", m_language);
    CheckSendEastLanguage();
    // Sent last, so that whoever reacts to it finds the new table complete.
    Event(Message::LanguageChanged);
}

// Languages

void Localization::ChooseLanguage()
{
    // The platform's language, if there is one, overrides the device's. Only the final choice is
    // checked against the available languages: a device set to "fi" ends up with English if
    // Finnish isn't listed.
    m_language = LanguageOf(DeviceLanguageCode()).value_or(SystemLanguage::Unknown);
    if (m_myGamesData)
        TakePlatformLanguage(m_myGamesData->Locale());
    if (std::ranges::find(m_availableLanguages, m_language) == m_availableLanguages.end())
        m_language = SystemLanguage::English;
    m_logger->Log(this, "Init language on start as {0}", m_language);
}

void Localization::TakePlatformLanguage(const std::string& locale)
{
    m_logger->Log(this, "Detect language from My.Games data, input locale {0}", locale);
    const std::optional<SystemLanguage> language = LanguageOf(locale);
    // An unknown locale leaves the device's language in place.
    if (!language)
        return m_logger->Warning(this, "Detect lang from My.Games input ({0}) failed: {1}", locale, "unknown locale");
    m_logger->Log(this, "Get lang name from '{0}' -> '{1}'", locale, *language);
    m_language = *language;
    m_logger->Log(this, "Init language from My.Games as {0}", m_language);
}

void Localization::ChangeLanguage(int place)
{
    // The place is an index into m_availableLanguages. One out of range is ignored, and so is the
    // current language, which saves a rebuild and its messages.
    bool isKnown = place >= 0 && place < int(m_availableLanguages.size());
    if (!isKnown || m_availableLanguages[place] == m_language)
        return;
    m_logger->Log(this, "Change language from {0} to {1}", m_language, m_availableLanguages[place]);
    m_language = m_availableLanguages[place];
    Init();
}

void Localization::CheckSendEastLanguage()
{
    using enum SystemLanguage;
    constexpr SystemLanguage east[] = {
        Arabic, Chinese, Japanese, Korean, Vietnamese, ChineseSimplified, ChineseTraditional};
    // Sent with false as well, so that receivers learn when an East language is left.
    Event(Message::EastLanguage, {std::ranges::find(east, m_language) != std::end(east)});
}

void Localization::Reaction(Message message, Params& parameters)
{
    // The parameters are picked by type: a change of the language setting carries the setting's
    // name and, as an int, the new language's place in the list.
    if (message == Message::TranslateAll)
        TranslateAll();
    else if (message == Message::SettingsChanged &&
        PickByValue<GameSettingsParameter>(parameters) == GameSettingsParameter::Language)
        ChangeLanguage(PickByValue<int>(parameters));
}

void Localization::TranslateAll()
{
    // Only an active canvas is looked for, but the inactive texts below it are included, so that
    // panels opened later are translated too.
    Ref<Canvas> canvas = FindFirst<Canvas>(Inactive::Skip);
    if (!canvas)
        return;
    std::vector<Ref<Text>> texts = canvas->Here().AllBelow<Text>(Inactive::Include);
    std::erase_if(texts, [](const Ref<Text>& text) { return !text->HasMarkup(); });   // typed by somebody
    for (const Ref<Text>& text : texts)
        text->SetContent(Localize(text->Content()));
    m_logger->Log(this, "Translated All: {0}", int(texts.size()));
}

// Lookup

/// A text that speaks of keys or clicks has others for touch screens and gamepads.
std::optional<std::string> Localization::TryLocalize(const std::string& key) const
{
    // On a gamepad "UI_Jump" is looked up as "UI_Jump_Gamepad" first, then as "UI_Jump"; touch
    // goes before gamepad. Since the table already holds fallback texts, a device's variant in the
    // fallback language wins over the plain key in the current one.
    const char* device = App::IsTouch() ? "_Mobile" : NIMBOManager::IsGamepad() ? "_Gamepad" : "";
    auto found = m_localized.find(key + device);
    if (found == m_localized.end())
        found = m_localized.find(key);
    return found == m_localized.end() ? std::nullopt : std::optional(found->second);
}

// Tests the exact key, without the device endings that TryLocalize adds.
bool Localization::CanLocalize(const std::string& text) const { return m_localized.contains(text); }

std::string Localization::Localize(const std::string& text) const
{
    if (const std::optional<std::string> found = TryLocalize(text))
        return *found;
    if (LooksLikeKey(text))
        m_logger->Warning(this, "Missing text {0}", text);
    return text;
}

std::string Localization::Localize(const std::string& text, const Value& value) const
{
    // The value is filled in whether or not a translation was found, so a plain text with "{0}"
    // works too.
    return Format(Localize(text), value);
}
}
