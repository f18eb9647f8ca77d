#pragma once

#include "engine/base/Value.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
enum class SystemLanguage : int;

/// Texts in the player's language. Announces LanguageChanged and EastLanguage.
class ILocalization : public virtual ISender, public virtual ISubscriber
{
public:
    /// The languages that the player can choose. The settings name one by its place here.
    virtual const std::vector<SystemLanguage>& AvailableLanguages() const = 0;
    virtual SystemLanguage CurrentLanguage() const = 0;

    virtual std::optional<std::string> TryLocalize(const std::string& key) const = 0;
    virtual bool CanLocalize(const std::string& text) const = 0;
    /// A text that is no key comes back as it is.
    virtual std::string Localize(const std::string& text) const = 0;
    /// The value takes the place of "{0}".
    virtual std::string Localize(const std::string& text, const engine::Value& value) const = 0;
};
}
