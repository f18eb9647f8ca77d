#pragma once

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Injected.h"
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
    void RequestAdByPlacement(AdsPlacementName placement) override;
    void ShowAdByPlacement(AdsPlacementName placement) override;
    bool IsTapjoyable() const override;
    void TrackPurchase(const std::string& productID, const std::string& currencyCode, double price,
        const std::string& campaignID) override;
    void TrackLevelAchieved(int playerID, int level) override;
    void TrackVipPurchase(const std::string& productCode, const std::string& price) override;
    template<class... A> static void Log(std::string_view message, const A&... parameters)
    {
        engine::Log::Info(engine::Format(message, parameters...));
    }

    void StepCreate() override;
    void StepDestroy() override;

private:
    static constexpr const char* reconnectCall = "reconnect";

    void OnOptionsLoaded(EventId id, const EventInfo& info);
    void ConnectWithKeys();
    void Reconnect();
    void OnNetworkEvent(AdEvent event, const std::string& detail) override;
    void LogOutcome(AdvertisingSwowStatus status) const override;
    void Track(const std::string& name, const AdNetwork::Settings& values);

    std::string m_requested;   // the placement that was last asked for
    bool m_isInitialized = false;
    bool m_isCompleted = false;   // the present video has been seen to its end
    engine::Injected<IProfile> m_profile;
    engine::Injected<IGameData> m_gameData;
};
}
