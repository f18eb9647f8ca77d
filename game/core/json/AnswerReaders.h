#pragma once

#include "game/core/values/CurrencyValue.h"
#include "game/core/values/SettingServer.h"

namespace KV
{
// Readers for structures that recur in the game server's answers. An unreadable entry is skipped and logged.

/// Reads { "currency", "value" } and rounds the amount to a whole number. Gives 0 silver for anything but an object.
engine::Ref<CurrencyValue> GetPrice(const engine::Json& dictionary);
/// Reads a list of prices, and keeps the fractions of their amounts.
std::vector<engine::Ref<CurrencyValue>> GetCurrencyValues(const engine::Json& list);

std::vector<engine::Ref<SettingServer>> GetSettings(const engine::Json& list);
/// Reads the answer's "settings". Returns none when it has no such list.
std::optional<std::vector<engine::Ref<SettingServer>>> GetSettingsFromResponce(const engine::Json& answer);
}
