/*
 * Holds what the video modules share: joining the network library, checking and starting
 * placements, and carrying outcomes to the bus. Connect comes first, since it subscribes the UI
 * and starts listening. Events then pass through Receive to the derived class, which either
 * reports at once or leaves an outcome in m_outcome for StepFrame to send.
 */
#include "game/ads/networks/VideoModule.h"

#include "engine/base/Log.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/ads/AdsPlacementName.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELParams.h"

using namespace engine;

namespace KV
{
std::string VideoModule::NameAtNetwork(AdsPlacementName placement) const { return NameOf(placement); }

void VideoModule::Connect(const AdNetwork::Settings& settings)
{
    AddSubscriber(m_ui.TheRef());
    if (!m_network)
        return;
    // The flag keeps a repeated Connect, such as a retry, from adding the listener again.
    if (!std::exchange(m_isListening, true))
        m_network->Events.Add(Bind<&VideoModule::Receive>(this));
    if (!m_network->IsConnected())
        m_network->Connect(settings);
}

void VideoModule::Receive(AdEvent event, const std::string& detail)
{
    // Set before the derived class sees the event, and kept until RunTimerShow clears it.
    m_isPlaying = m_isPlaying || event == AdEvent::Started;
    OnNetworkEvent(event, detail);
}

void VideoModule::Destroy()
{
    if (std::exchange(m_isListening, false) && m_network)
        m_network->Events.Remove(Bind<&VideoModule::Receive>(this));
    // Runs backwards, so a removal doesn't shift entries that are still to be visited.
    for (size_t i = Subscribers().Count(); i-- > 0;)
        if (Ref<ISubscriber> subscriber = Subscribers()[i])
            RemoveSubscriber(subscriber);
}

bool VideoModule::AdsVideoContentInByPlacementReady(AdsPlacementName placement) const
{
    return IsConnected() && placement != AdsPlacementName::None && m_network->IsReady(NameAtNetwork(placement));
}

void VideoModule::RequestAdByPlacement(AdsPlacementName placement)
{
    if (IsConnected() && !AdsVideoContentInByPlacementReady(placement))
        m_network->Load(NameAtNetwork(placement));
}

void VideoModule::ShowAdByPlacement(AdsPlacementName placement)
{
    if (AdsVideoContentInByPlacementReady(placement))
        m_network->Show(NameAtNetwork(placement));
}

void VideoModule::Report(AdvertisingSwowStatus status)
{
    Event(Message::AdvertisingShowStat, {KELParams::New({status})});
}

void VideoModule::ReportNextFrame(AdvertisingSwowStatus status)
{
    m_outcome = status;
    StopTimeout();
}

void VideoModule::StepFrame()
{
    if (!m_outcome)
        return;
    LogOutcome(*m_outcome);
    // Emptied before the message goes out, so an outcome set by a receiver during Report is kept
    // for the next frame.
    Report(*std::exchange(m_outcome, std::nullopt));
}

void VideoModule::LogShowResult(const std::string& prefix, AdvertisingSwowStatus status)
{
    if (status != AdvertisingSwowStatus::ShowFailed)
        return Log::Info(prefix + (status == AdvertisingSwowStatus::ShowSkipped ? "Skipped" : "Finished"));
    Log::Info(prefix + "Failed");
    Log::Warning("The ad did not finish due to an error.");
}

void VideoModule::RunTimerShow()
{
    constexpr double longestStart = 15;   // s
    StopTimeout();
    m_isPlaying = false;
    Log::Info("HS: Waiting 10 second...");
    const auto giveUp = [this] {
        Log::Info("HS: Done!");
        // Once a video has started, the expired timer does nothing and the outcome is left to the
        // network's later events.
        if (!m_isPlaying)
            ReportNextFrame(AdvertisingSwowStatus::ShowFailed);
    };
    CallAfter(longestStart, giveUp, timeoutCall);
}

void VideoModule::StopTimeout() { CancelCalls(timeoutCall); }
}
