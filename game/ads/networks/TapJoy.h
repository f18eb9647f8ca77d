#pragma once

#include "engine/inject/Injected.h"
#include "game/ads/networks/AdNetwork.h"
#include "game/ads/networks/VideoModule.h"
#include "game/interfaces/ads/ITapJoy.h"

namespace KV
{
class EventInfo;
class IGameData;
class IProfile;
enum class EventId : int;

/// The module of an offer network: its rewarded videos, and its tracking of purchases and levels. It connects by itself
/// when the game options have arrived.
class TapJoy final : public VideoModule, public virtual ITapJoy
{
public:
    TapJoy() : VideoModule("TapJoy") {}

    void Init(const std::string&, const std::string&, bool) override {}
    bool IsTapjoyable() const override;
    void TrackPurchase(const std::string& productID, const std::string& currencyCode, double price,
        const std::string& campaignID) override;
    void TrackLevelAchieved(int playerID, int level) override;
    void TrackVipPurchase(const std::string& productCode, const std::string& price) override;

    void StepCreate() override;
    void StepDestroy() override;

private:
    void OnOptionsLoaded(EventId id, const EventInfo& info);
    void ConnectWithKeys();
    void OnShowRequested() override;
    void OnNetworkEvent(AdEvent event) override;
    void Track(const std::string& name, const AdNetwork::Settings& values);

    bool m_isInitialized = false;
    bool m_isCompleted = false;   // the present video has been seen to its end
    engine::Injected<IProfile> m_profile;
    engine::Injected<IGameData> m_gameData;
};
}
