#pragma once

#include "game/core/values/CurrencyValue.h"
#include "game/core/values/SettingServer.h"

namespace KV
{
// Readers for structures that recur in the game server's answers. An unreadable entry is skipped and logged.

/// From { "currency", "value" }, in whole amounts.
engine::Ref<CurrencyValue> GetPrice(const engine::Json& dictionary);
/// A list of such prices. Their amounts keep a fraction.
std::vector<engine::Ref<CurrencyValue>> GetCurrencyValues(const engine::Json& list);

std::vector<engine::Ref<SettingServer>> GetSettings(const engine::Json& list);
/// The answer's "settings"; none when it has no such list.
std::optional<std::vector<engine::Ref<SettingServer>>> GetSettingsFromResponce(const engine::Json& answer);
}
