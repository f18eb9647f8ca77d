#pragma once

#include "engine/base/objects/Injected.h"
#include "game/ads/networks/AdNetwork.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/ads/IAdsVideo.h"

namespace KV
{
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

    /// Stops listening to the network, and ends its reports to the UI and the advertising controller.
    void Destroy();

    void StepFrame() override;

protected:
    /// The name under which its network is bound.
    explicit VideoModule(std::string_view network) : m_network(network, engine::Optional) {}

    /// The network's name for a placement.
    virtual std::string NameAtNetwork(AdsPlacementName placement) const;
    /// `detail` is the placement or an error text.
    virtual void OnNetworkEvent(AdEvent event, const std::string& detail) = 0;
    /// Logs an outcome of ReportNextFrame just before it is sent.
    virtual void LogOutcome(AdvertisingSwowStatus) const {}

    bool IsConnected() const { return m_network && m_network->IsConnected(); }
    void Connect(const AdNetwork::Settings& settings);
    void Report(AdvertisingSwowStatus status);
    /// Of several outcomes within a frame the last one counts. Stops the time-out.
    void ReportNextFrame(AdvertisingSwowStatus status);
    bool IsOutcomeWaiting() const { return m_outcome.has_value(); }
    void DropOutcome() { m_outcome.reset(); }
    /// Reports a failure unless the network has started a video within 15 s.
    void RunTimerShow();
    void StopTimeout();
    /// Logs "Finished", "Skipped" or, with a warning, "Failed".
    static void LogShowResult(const std::string& prefix, AdvertisingSwowStatus status);

    static constexpr const char* timeoutCall = "timeout";   // the tag of the timed calls that StopTimeout cancels
    engine::Injected<AdNetwork> m_network;

private:
    void Receive(AdEvent event, const std::string& detail);

    std::optional<AdvertisingSwowStatus> m_outcome;
    bool m_isListening = false;
    bool m_isPlaying = false;   // the network has started a video since RunTimerShow
    engine::Injected<IUI> m_ui;
};
}
