#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Json;
}

namespace KV
{
class CurrencyValue;

/// A level of a clan. Levels count by their place in the list.
class Place
{
public:
    explicit Place(const engine::Json& entry);

    int Level = 0;
    int Places = 0;   // member slots that it adds
    engine::Ref<CurrencyValue> BuyPrice;
    engine::Ref<CurrencyValue> TollPrice;
    engine::Ref<CurrencyValue> TollVipPrice;
};

/// The game server's rules for clans.
class ClanSettings final : public engine::Object
{
public:
    ClanSettings() = default;
    explicit ClanSettings(const engine::Json& section);

    void SetPlaces(const engine::Json& list);

    int MinLevelCreator = 0;   // player levels
    int MinLevelRequest = 0;
    engine::Ref<CurrencyValue> CreatePrice;
    int MinLengthClanName = 0;
    int MaxLengthClanName = 0;
    int MaxLengthClanDescription = 0;
    std::vector<Place> Places;
};
}
