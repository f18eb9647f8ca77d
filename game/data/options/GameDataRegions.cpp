/*
 * Chooses the region that the room client should prefer. PhotonRegionsCheck waits for the
 * service's list, lets PingAvailableRegions measure the allowed regions, and has ListPhotonServers
 * build the list in which SetPhotonRegion looks up an id. The choice is kept in the preferences by
 * its code.
 */
#include "game/interfaces/data/GameData.h"

#include "engine/resources/Prefs.h"
#include "engine/rooms/RoomClient.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/multiplayer/RegionCode.h"

using namespace engine;

// GameData: the choice of the room service's region
namespace KV
{
namespace
{
constexpr const char* defaultRegion = "eu";
}

void GameData::SetPhotonRegion(int id)
{
    auto found = std::ranges::find(m_availablePhotonServers, id, &PhotonRegionServer::Id);
    const std::string code = found == m_availablePhotonServers.end() ? defaultRegion : found->RegionCode;
    m_rooms->PreferRegion(code);
    Prefs::Set(PhotonRegionServer::ChosenKey, code);
}

/// Pings the regions that the game server allows. Prefers the stored region if it is among them, else the nearest.
Routine GameData::PhotonRegionsCheck()
{
    constexpr int longestWait = 10;   // seconds
    const std::string stored = Prefs::Text(PhotonRegionServer::ChosenKey);
    const bool isRegion = Parse<RegionCode>(stored).has_value();
    m_rooms->RequestRegions();
    for (int seconds = 0; m_rooms->Regions().empty() && seconds < longestWait; ++seconds)
        co_await Seconds(1);
    if (m_rooms->Regions().empty())
        co_return m_rooms->PreferRegion(isRegion ? stored : defaultRegion);

    const std::vector<Run> pings = PingAvailableRegions();
    // Must come after PingAvailableRegions, which fills the list of allowed regions if it is
    // empty; counted earlier, the stored region would then be missing from it.
    const bool keepsStored = isRegion && std::ranges::count(options->availablePhotonRegions, stored) > 0;
    if (keepsStored)
        m_rooms->PreferRegion(stored);
    else if (!stored.empty() && !isRegion)
        m_logger->Error("The stored region {0} is incorrect", stored);
    // The pings already run side by side, so the wait lasts about as long as the slowest.
    for (const Run& ping : pings)
        co_await ping;

    ListPhotonServers();
    // With pings of 40 and 120 the region with 40 wins. SetPhotonRegion also stores it, so the
    // next check keeps it while it stays allowed.
    if (!keepsStored && !m_availablePhotonServers.empty())
        SetPhotonRegion(std::ranges::min(m_availablePhotonServers, {}, &PhotonRegionServer::Ping).Id);
}

/// When the options name no valid region, all regions of the service become available.
std::vector<Run> GameData::PingAvailableRegions()
{
    const std::vector<Region>& regions = m_rooms->Regions();
    std::vector<std::string>& available = options->availablePhotonRegions;
    if (available.empty())
        std::ranges::transform(regions, std::back_inserter(available), &Region::code);

    std::vector<Run> pings;
    for (size_t i = 0; i < regions.size(); ++i)
        if (regions[i].ping == 0 && std::ranges::count(available, regions[i].code) > 0)
            pings.push_back(RunRoutine(m_rooms->PingRegion(int(i))));
    return pings;
}

void GameData::ListPhotonServers()
{
    const std::vector<Region>& regions = m_rooms->Regions();
    m_availablePhotonServers.clear();
    // Codes that the service lacks are skipped, yet the ids stay consecutive: of three codes with
    // the second unknown, the others get 0 and 1. An id is thus valid only for the current list.
    for (const std::string& code : options->availablePhotonRegions)
        if (auto region = std::ranges::find(regions, code, &Region::code); region != regions.end())
            m_availablePhotonServers.emplace_back(code, region->ping, int(m_availablePhotonServers.size()));
}
}
