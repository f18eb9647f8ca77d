#pragma once

#include "engine/inject/Injected.h"
#include "game/ads/networks/AdNetwork.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/ads/IAdsVideo.h"

namespace KV
{
class ILogger;
class IUI;
enum class AdsPlacementName : int;
enum class AdvertisingSwowStatus : int;

/// Base of the modules that connect the advertising controller with one network each.
class VideoModule : public NodeSenderBase, public virtual IAdsVideo
{
public:
    bool AdsVideoContentInByPlacementReady(AdsPlacementName placement) const override;
    void RequestAdByPlacement(AdsPlacementName placement) override;
    void ShowAdByPlacement(AdsPlacementName placement) override;

    /// Ends its reports to the UI and the advertising controller.
    void Destroy();

    void StepFrame() override;

protected:
    /// The name under which its network is bound.
    explicit VideoModule(std::string_view network) : m_network(network, engine::Optional) {}

    /// The network's name for a placement.
    virtual std::string NameAtNetwork(AdsPlacementName placement) const;
    virtual void OnNetworkEvent(AdEvent event) = 0;
    virtual void OnShowRequested() {}

    void Connect(const AdNetwork::Settings& settings);
    void Report(AdvertisingSwowStatus status);
    /// Of several outcomes within a frame the last one counts. Stops the time-out.
    void ReportNextFrame(AdvertisingSwowStatus status);
    bool IsOutcomeWaiting() const { return m_outcome.has_value(); }
    void StartTimeout(double seconds, AdvertisingSwowStatus outcome);
    void StopTimeout();

    static constexpr double longestStart = 15;   // s until a video must have begun
    engine::Injected<AdNetwork> m_network;

private:
    std::optional<AdvertisingSwowStatus> m_outcome;
    bool m_isListening = false;
    engine::Injected<IUI> m_ui;
    engine::Injected<ILogger> m_logger{"adsServices"};
};
}
