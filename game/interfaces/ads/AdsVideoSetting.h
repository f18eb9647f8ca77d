#pragma once

#include <string>

namespace engine
{
class Json;
}

namespace KV
{
enum class TypeAdsSerevvice : int;

/// How the game server sets up one advertising network.
class AdsVideoSetting
{
public:
    AdsVideoSetting(const engine::Json& entry, const std::string& platform);

    TypeAdsSerevvice TypeAdsService;
    int Prioritet = 0;   // the lowest comes first
    bool Enable = false;   // never on a platform that the entry doesn't name
    std::string AppID;
    std::string AdsUnitID;
};
}
