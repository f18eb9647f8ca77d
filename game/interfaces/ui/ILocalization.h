#pragma once

#include "engine/base/Value.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
enum class SystemLanguage : int;

/// Translates text keys into the player's language. Sends LanguageChanged and EastLanguage.
class ILocalization : public virtual ISender, public virtual ISubscriber
{
public:
    /// The languages that the player can choose. The settings refer to them by index.
    virtual const std::vector<SystemLanguage>& AvailableLanguages() const = 0;
    virtual SystemLanguage CurrentLanguage() const = 0;

    virtual std::optional<std::string> TryLocalize(const std::string& key) const = 0;
    virtual bool CanLocalize(const std::string& text) const = 0;
    /// A text that isn't a key is returned unchanged.
    virtual std::string Localize(const std::string& text) const = 0;
    /// Also replaces "{0}" with the value.
    virtual std::string Localize(const std::string& text, const engine::Value& value) const = 0;
};
}
