/*
 * Answers queries about game options with constants, nearly all of them zero, false or empty. The
 * limit on ad watches is the exception: its setter stores a value that its getter reads back.
 * Opening the market goes to NotImplemented.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/ads/AdsVideoSetting.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/multiplayer/PhotonRegionServer.h"

namespace KV
{
/// Fixed game options.
class TDDGameData final : public Substitute<IGameData>
{
public:
    int AccountManagementMinLevel() const override { return 0; }
    bool ImportantUpdate() const override { return false; }
    Game CurrentGame() const override { return {}; }
    // Stays false for the object's whole life, so code that waits for it to turn true would never
    // go on.
    bool Inited() const override { return false; }
    // The one constant here that is not zero, false or empty.
    int MaxPlayers() const override { return 8; }
    int ChatMinAccessLevel() const override { return 0; }
    bool IsTapJoyEnabled() const override { return false; }
    int DailyTasksFreeReplaces() const override { return 0; }
    int BaseCaptureTime() const override { return 0; }
    uint32_t SteamAppId() const override { return 0; }
    float AutoAimThreshold() const override { return 0; }
    // The list getters return references, so they need an object that outlives the call; a
    // temporary made by {} would leave the caller with a dangling reference.
    const std::vector<int>& BaseCaptureBuffs() const override { return Empty<std::vector<int>>(); }
    const engine::OrderedMap<int, engine::OrderedMap<UnitClass, std::vector<int>>>& BotUpgrades() const override
    {
        return Empty<engine::OrderedMap<int, engine::OrderedMap<UnitClass, std::vector<int>>>>();
    }
    const std::vector<PhotonRegionServer>& AvailablePhotonServers() const override
    {
        return Empty<std::vector<PhotonRegionServer>>();
    }
    bool AdsIsEnabled() const override { return false; }
    int MaxAdsWatches() const override { return m_maxAdsWatches; }
    void SetMaxAdsWatches(int watches) override { m_maxAdsWatches = watches; }
    const std::vector<AdsVideoSetting>& AdsVideoSettings() const override
    {
        return Empty<std::vector<AdsVideoSetting>>();
    }
    void OpenMarket() override { NotImplemented(); }
    // The chosen region is dropped, and AvailablePhotonServers stays as it was.
    void SetPhotonRegion(int id) override {}

private:
    int m_maxAdsWatches = 0;
};
}
