/*
 * Answers text lookups from a map that the test fills. Both Localize() overloads go through
 * TryLocalize(), so they agree on what counts as a known key.
 */
#pragma once

#include "engine/base/Format.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/ui/framework/text/KELLocalizer.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Texts are their own keys, unless the test has set them.
class FakeLocalization final : public FakeService<ILocalization>, public virtual KELLocalizer
{
public:
    std::vector<SystemLanguage> availableLanguages;
    SystemLanguage currentLanguage{};
    std::map<std::string, std::string> texts;

    const std::vector<SystemLanguage>& AvailableLanguages() const override { return availableLanguages; }
    SystemLanguage CurrentLanguage() const override { return currentLanguage; }
    std::optional<std::string> TryLocalize(const std::string& key) const override
    {
        auto found = texts.find(key);
        return found == texts.end() ? std::nullopt : std::optional(found->second);
    }
    bool CanLocalize(const std::string& text) const override { return texts.contains(text); }
    // With texts holding only "ok" as "Yes", "ok" gives "Yes" and "exit" gives "exit".
    std::string Localize(const std::string& text) const override { return TryLocalize(text).value_or(text); }
    std::string Localize(const std::string& text, const engine::Value& value) const override
    {
        // The key is resolved before the value goes in, so a key without a text serves as the
        // format itself.
        return engine::Format(Localize(text), value);
    }
};
}
