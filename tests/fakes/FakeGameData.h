/*
 * Lets a test play the game server's options: it writes a public field, and the code under test
 * reads it through the matching getter. Options without a field give a fixed zero, false or empty
 * answer, and the two server and video lists throw. Only maxAdsWatches can also be changed through
 * the interface.
 */
#pragma once

#include "game/interfaces/data/IGameData.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Options of the game server as the test sets them.
class FakeGameData final : public FakeService<IGameData>
{
public:
    int accountManagementMinLevel{};
    // True from the start, so code that asks Inited() goes ahead unless the test clears this.
    bool inited = true;
    int maxPlayers = 10;
    int baseCaptureTime{};
    std::vector<int> baseCaptureBuffs;
    engine::OrderedMap<int, engine::OrderedMap<UnitClass, std::vector<int>>> botUpgrades;
    int maxAdsWatches{};

    int AccountManagementMinLevel() const override { return accountManagementMinLevel; }
    bool ImportantUpdate() const override { return false; }
    Game CurrentGame() const override { return {}; }
    bool Inited() const override { return inited; }
    int MaxPlayers() const override { return maxPlayers; }
    int ChatMinAccessLevel() const override { return 0; }
    bool IsTapJoyEnabled() const override { return false; }
    int DailyTasksFreeReplaces() const override { return 0; }
    int BaseCaptureTime() const override { return baseCaptureTime; }
    uint32_t SteamAppId() const override { return 0; }
    float AutoAimThreshold() const override { return 0; }
    const std::vector<int>& BaseCaptureBuffs() const override { return baseCaptureBuffs; }
    const engine::OrderedMap<int, engine::OrderedMap<UnitClass, std::vector<int>>>& BotUpgrades() const override
    {
        return botUpgrades;
    }
    // The return type is a reference and no field backs it, so the call throws std::logic_error
    // instead of returning.
    const std::vector<PhotonRegionServer>& AvailablePhotonServers() const override { Unused(); }
    bool AdsIsEnabled() const override { return false; }
    int MaxAdsWatches() const override { return maxAdsWatches; }
    void SetMaxAdsWatches(int watches) override { maxAdsWatches = watches; }
    const std::vector<AdsVideoSetting>& AdsVideoSettings() const override { Unused(); }
    void OpenMarket() override {}
    void SetPhotonRegion(int id) override {}
};
}
