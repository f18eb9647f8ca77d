#pragma once

#include "game/core/values/Price.h"

namespace engine
{
class Json;
}

namespace Korvane::Offers
{
/// Another game of the maker, and what installing it brings.
class GameOffer
{
public:
    static GameOffer fromDictionary(std::string id, const engine::Json& data);

    bool enabled = false;
    std::string id;
    std::string name;
    std::string bundleId;
    std::string url;
    KV::Price award{0, KV::PriceCurrency::Gold};
};
}
