#pragma once

#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"

namespace KV
{
class IProfile;
enum class GlobalMapTypeButton : int;

/// A mine is bought once and then yields money every day until it runs out. Times are Unix seconds.
class CurrencyMine final : public engine::Object
{
public:
    CurrencyMine(const engine::Json& entry, int id, IProfile& profile);

    int Income = 0;   // each day
    int Days = 0;   // how long it runs, in seconds
    float Price = 0;   // of the store's product; the global map fills it and its currency
    std::string Type;   // currency of the income
    std::string TypePrice;
    std::string Innap;   // the store's product
    int64_t DeathTime = 0;
    int64_t LastGetTime = 0;
    GlobalMapTypeButton TypeButton;
    engine::Json price;   // the income as the server sent it
};
}
