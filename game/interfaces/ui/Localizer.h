#pragma once

#include "engine/base/Global.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace KV
{
class ISocialSettings;

/// The languages of the text files, which are named after them.
ENGINE_ENUM(LocalizationLanguage, Undefined = 0, Russian = 1, English = 2, German = 3, French = 4, Chinese = 5,
    Italian = 6, Spanish = 7, Korean = 8, Vietnamese = 9, Japanese = 10)

/// A second dictionary, for texts that leave the game: invitations and posts in social networks.
class Localizer final : public engine::Component
{
public:
    using LocalizationLanguage = KV::LocalizationLanguage;

    /// Returns the key's text with "%%0", "%%1" and so on replaced. An unknown key logs an error and gives an empty
    /// text.
    static std::string GetText(const std::string& key, const engine::ValueList& parameters = {});
    static bool ContainsKey(const std::string& key);
    static bool Loaded();   // false while a language is being read
    static LocalizationLanguage Language();
    static void SetLanguage(LocalizationLanguage language);
    static void LoadFont();   // picks the font group of the language
    static const std::string& FontPath() { return *m_fontPath; }

    LocalizationLanguage GetDefaultLanguage() const;
    void StepCreate() override;

private:
    using Texts = engine::OrderedMap<std::string, std::string>;
    engine::Routine Load();
    Texts ReadTexts(const std::string& file) const;

    LocalizationLanguage m_language = LocalizationLanguage::Undefined;
    engine::Injected<ISocialSettings> m_socialSettings;

    static inline engine::Global<engine::Ref<Localizer>> m_instance;
    static inline engine::Global<Texts> m_locDictionary;
    static inline engine::Global<bool> m_loaded;
    static inline engine::Global<std::string> m_fontPath;
};
}
