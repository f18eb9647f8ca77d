/*
 * Turns parts of a server answer into price and setting objects, reading fields through
 * ExtractOrDefault so that one bad field does not fail the rest.
 */
#include "game/core/json/AnswerReaders.h"

#include "engine/base/Log.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV
{
Ref<CurrencyValue> GetPrice(const Json& dictionary)
{
    if (!dictionary.IsObject())
        return New<CurrencyValue>(CurrencyType::Silver, 0);
    // The int fallback makes the amount be read as an int, so 2.5 becomes 2. An object without a
    // currency gives None, not Silver.
    return New<CurrencyValue>(
        ExtractOrDefault(dictionary, "currency", CurrencyType::None), ExtractOrDefault(dictionary, "value", 0));
}

std::vector<Ref<CurrencyValue>> GetCurrencyValues(const Json& list)
{
    std::vector<Ref<CurrencyValue>> values;
    for (const Json& entry : list.Items())
    {
        if (entry.IsObject())
            values.push_back(New<CurrencyValue>(
                ExtractOrDefault(entry, "currency", CurrencyType::None), ExtractOrDefault(entry, "value", Decimal())));
        else
            Log::Error("a list of prices has an entry that is no object: " + entry.Write());
    }
    return values;
}

std::vector<Ref<SettingServer>> GetSettings(const Json& list)
{
    std::vector<Ref<SettingServer>> settings;
    for (const Json& entry : list.Items())
        if (Ref<SettingServer> setting = SettingServer::From(entry))
            settings.push_back(setting);
    return settings;
}

std::optional<std::vector<Ref<SettingServer>>> GetSettingsFromResponce(const Json& answer)
{
    const Json* settings = answer.Find("settings");
    // A null passes like a list. A missing field or another type gives none, which callers can
    // tell from an empty result.
    if (!settings || (!settings->IsList() && !settings->IsNull()))
        return std::nullopt;
    return GetSettings(*settings);
}
}
