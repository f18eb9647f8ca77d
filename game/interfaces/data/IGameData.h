#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

enum class Game : int;

namespace KV
{
class AdsVideoSetting;
class PhotonRegionServer;
enum class UnitClass : int;

/// The options service. Further options are static members of GameData.
class IGameData : public virtual ISender, public virtual ISubscriber
{
public:
    virtual int AccountManagementMinLevel() const = 0;
    virtual bool ImportantUpdate() const = 0;
    virtual Game CurrentGame() const = 0;
    virtual bool Inited() const = 0;
    virtual int MaxPlayers() const = 0;   // in one battle room
    virtual int ChatMinAccessLevel() const = 0;
    virtual bool IsTapJoyEnabled() const = 0;
    virtual int DailyTasksFreeReplaces() const = 0;
    virtual int BaseCaptureTime() const = 0;   // s
    virtual uint32_t SteamAppId() const = 0;
    virtual float AutoAimThreshold() const = 0;   // s
    virtual const std::vector<int>& BaseCaptureBuffs() const = 0;
    /// The lowest and highest module upgrade offset, by bot level and vehicle class.
    virtual const engine::OrderedMap<int, engine::OrderedMap<UnitClass, std::vector<int>>>& BotUpgrades() const = 0;
    virtual const std::vector<PhotonRegionServer>& AvailablePhotonServers() const = 0;
    virtual bool AdsIsEnabled() const = 0;
    virtual int MaxAdsWatches() const = 0;
    virtual void SetMaxAdsWatches(int watches) = 0;
    virtual const std::vector<AdsVideoSetting>& AdsVideoSettings() const = 0;   // by priority

    virtual void OpenMarket() = 0;
    virtual void SetPhotonRegion(int id) = 0;
};
}
