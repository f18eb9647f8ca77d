#include "game/ads/networks/VideoModule.h"

#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/ads/AdsPlacementName.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELParams.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr const char* showTimeout = "timeout";
}

std::string VideoModule::NameAtNetwork(AdsPlacementName placement) const { return NameOf(placement); }

void VideoModule::Connect(const AdNetwork::Settings& settings)
{
    AddSubscriber(m_ui.TheRef());
    if (!m_network)
        return;
    if (!std::exchange(m_isListening, true))
        m_network->Events.Add(this, [this](AdEvent event, const std::string& detail) {
            m_logger->Log(this, "network event {0}: {1}", int(event), detail);
            OnNetworkEvent(event);
        });
    if (!m_network->IsConnected())
        m_network->Connect(settings);
}

void VideoModule::Destroy()
{
    for (size_t i = Subscribers().Count(); i-- > 0;)
        if (Ref<ISubscriber> subscriber = Subscribers()[i])
            RemoveSubscriber(subscriber);
}

bool VideoModule::AdsVideoContentInByPlacementReady(AdsPlacementName placement) const
{
    return m_network && m_network->IsConnected() && placement != AdsPlacementName::None &&
        m_network->IsReady(NameAtNetwork(placement));
}

void VideoModule::RequestAdByPlacement(AdsPlacementName placement)
{
    if (m_network && m_network->IsConnected() && !AdsVideoContentInByPlacementReady(placement))
        m_network->Load(NameAtNetwork(placement));
}

void VideoModule::ShowAdByPlacement(AdsPlacementName placement)
{
    OnShowRequested();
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
    if (m_outcome)
        Report(*std::exchange(m_outcome, std::nullopt));
}

void VideoModule::StartTimeout(double seconds, AdvertisingSwowStatus outcome)
{
    StopTimeout();
    CallAfter(
        seconds, [=, this] { m_outcome = outcome; }, showTimeout);
}

void VideoModule::StopTimeout() { CancelCalls(showTimeout); }
}
