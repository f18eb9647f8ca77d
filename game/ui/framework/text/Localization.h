#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/ui/framework/text/KELLocalizer.h"
#include "game/ui/framework/text/LocalizedItem.h"

namespace KV
{
class IMailRuData;
class IUI;

/// Turns keys into texts of the player's language, or of the fallback language where that lacks one.
class Localization final : public NodeSenderBase, public virtual ILocalization, public virtual KELLocalizer
{
public:
    const std::vector<SystemLanguage>& AvailableLanguages() const override { return m_availableLanguages; }
    SystemLanguage CurrentLanguage() const override { return m_language; }
    SystemLanguage FallbackLanguage() const { return m_fallbackLanguage; }
    void SetFallbackLanguage(SystemLanguage language) { m_fallbackLanguage = language; }   // applied by Init
    /// The languages for which editing tools give a new item an empty text.
    const std::vector<SystemLanguage>& DisplayLanguages() const { return m_displayLanguages; }
    const std::vector<LocalizedItem>& Items() const { return m_items; }

    std::optional<std::string> TryLocalize(const std::string& key) const override;
    bool CanLocalize(const std::string& text) const override;
    std::string Localize(const std::string& text) const override;
    std::string Localize(const std::string& text, const engine::Value& value) const override;

    /// Rebuilds the lookup table for the current language and sends EastLanguage and LanguageChanged.
    void Init();
    /// Translates every text on the canvas that is a key.
    void TranslateAll();
    void CheckSendEastLanguage();

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

    // Switches for editing tools. The lookup ignores them.
    bool ReturnKeysInsteadLocalisation = false;
    bool ReturnIndexInsteadLocalisation = false;

private:
    void ReadTexts(const std::string& folder);
    void ChooseLanguage();
    void TakePlatformLanguage(const std::string& locale);
    void ChangeLanguage(int place);

    std::string m_texts = "texts/*";   // the text files; each name begins with its language
    std::vector<SystemLanguage> m_availableLanguages;
    std::vector<SystemLanguage> m_displayLanguages;
    SystemLanguage m_fallbackLanguage = SystemLanguage::English;
    SystemLanguage m_language = SystemLanguage::English;
    std::vector<LocalizedItem> m_items;
    std::unordered_map<std::string, std::string> m_localized;

    engine::Injected<IUI> m_ui;
    engine::Injected<ILogger> m_logger{"options"};   // "gameData" hides warnings, such as that of a missing text
    engine::Injected<IMailRuData> m_myGamesData{engine::Optional};
};
}
