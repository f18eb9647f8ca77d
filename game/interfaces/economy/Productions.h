#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Json;
}

namespace KV
{
class Buff;
class Consumable;
class CurrencyMine;
class IDataContainer;
class IProfile;
class IUIConsumable;
enum class GlobalMapTypeProduct : int;

/// One production. By its kind it has one of the three records.
class Productions final : public engine::Object
{
public:
    Productions(const engine::Json& entry, IDataContainer& dataContainer, IProfile& profile,
        const std::vector<engine::Ref<IUIConsumable>>& consumables);

    GlobalMapTypeProduct TypeProduct;
    std::string SubTypeProduct;   // the windows make their text keys of it
    int Id = 0;
    int64_t GapBetweenTakeReward = 86400;   // seconds
    engine::Ref<CurrencyMine> currencyMine;
    engine::Ref<Consumable> exchangeCons;
    engine::Ref<Buff> buff;
};
}
