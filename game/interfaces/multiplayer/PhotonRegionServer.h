#pragma once

#include <string>

namespace KV
{
/// A region of the room service, with its measured ping.
class PhotonRegionServer
{
public:
    static constexpr const char* ChosenKey = "ChosenPhotonRegion";   // the preference with the chosen region's code

    PhotonRegionServer(std::string code, int ping, int id) : Id(id), Ping(ping), RegionCode(std::move(code)) {}

    int Id;
    int Ping;   // milliseconds
    std::string RegionCode;   // "eu", "asia"

    bool operator==(const PhotonRegionServer&) const = default;
};
}
