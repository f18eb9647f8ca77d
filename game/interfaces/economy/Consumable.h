#pragma once

#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"

namespace KV
{
class CurrencyValue;
class IProfile;
class IUIConsumable;
enum class GlobalMapTypeButton : int;

/// A production that makes consumables, refills a part of the ammunition, or earns money. No relation of
/// UnitsDB::Consumable.
class Consumable final : public engine::Object
{
public:
    Consumable(const engine::Json& entry, int id, const std::vector<engine::Ref<IUIConsumable>>& consumables,
        IProfile& profile);

    int64_t FirstPrice = 0;   // experience
    int64_t SecondPrice = 0;   // gold
    int64_t ThirdPrice = 0;   // silver
    int Hours = 0;   // how long it takes, in seconds
    int Procent = 0;   // of the ammunition
    std::string TypeAmmun;   // "silver" or "gold"; empty when it makes something else
    engine::Ref<IUIConsumable> consumable;
    engine::Json ammun;   // the share of ammunition as the server sent it; null when it makes something else
    int CountAmmun = 0;   // how many it makes
    int64_t startTimeReceipt = 0;   // Unix seconds from which they can be taken
    GlobalMapTypeButton TypeButton;
    int ConsumId = 0;
    engine::Ref<CurrencyValue> money;   // what it earns; none when it makes goods for a car
};
}
