/*
 * Translates nothing: text comes back as it went in, so a key appears where its translation would.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInLocalization final : public StandIn<ILocalization>
{
public:
    const std::vector<SystemLanguage>& AvailableLanguages() const override
    {
        return None<std::vector<SystemLanguage>>();
    }
    SystemLanguage CurrentLanguage() const override { return {}; }
    // Here {} is std::nullopt, not an empty string, which tells the caller that there is no
    // translation.
    std::optional<std::string> TryLocalize(const std::string& key) const override { return {}; }
    bool CanLocalize(const std::string& text) const override { return false; }
    std::string Localize(const std::string& text) const override { return text; }
    // The value is not inserted, so any placeholder in the text stays.
    std::string Localize(const std::string& text, const engine::Value& value) const override { return text; }
};

ENGINE_CLASS(StandInLocalization)
}
