#include "engine/base/objects/Creatable.h"
#include "engine/base/objects/Injected.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/Component.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
/// Watches the round trip to the room service in windows of a few checks. When half of a window's checks are too slow,
/// the master drops its connection, so that the others get a better one; any other player is offered to quit. Once the
/// battle is decided, neither is of use.
class HighPingDetector final : public Component
{
public:
    void StepCreate() override
    {
        Dispatcher::Subscribe(EventId::MainTankAppeared, Bind<&HighPingDetector::OnMainTankAppeared>(this));
    }
    void StepDestroy() override
    {
        Dispatcher::Unsubscribe(EventId::MainTankAppeared, Bind<&HighPingDetector::OnMainTankAppeared>(this));
    }

private:
    void OnMainTankAppeared(EventId id, const EventInfo& info);
    Routine Detecting();
    void UpdateAlert(int check, int failures);
    void GiveUp();

    Run m_watch;
    bool m_isAlertShown = false;
    Injected<IMainData> m_mainData;
    Injected<RoomClient> m_rooms;
    Injected<IUI> m_ui;
    Injected<ILogger> m_logger{"ping"};
};

ENGINE_CLASS(HighPingDetector)

void HighPingDetector::OnMainTankAppeared(EventId, const EventInfo&)
{
    if (!m_rooms->IsOffline() && !m_watch.IsRunning() && GameData::options->pingDetectionInterval > 0)
        m_watch = RunRoutine(Detecting());
}

Routine HighPingDetector::Detecting()
{
    const float interval = GameData::options->pingDetectionInterval;
    const int checks = std::max(1, Rounded(GameData::options->pingDetectionPeriod / interval));
    const int allowedFailures = std::clamp(checks / 2 - 1, 1, checks);
    m_logger->Log("[HighPingDetector] Start detecting with parameters: detectionCount {0}, maxFailureCount {1}, "
                  "pingDetectionInterval {2}",
        checks, allowedFailures, interval);
    m_isAlertShown = false;

    auto isPlaying = [this] { return m_rooms->IsConnected() && !m_mainData->BattleEnded(); };
    while (isPlaying())
        for (int check = 1, failures = 0; check <= checks && isPlaying(); ++check)
        {
            if (m_rooms->RoundTrip() > GameData::MaxPing())
            {
                ++failures;
                m_logger->Warning("[HighPingDetector] High ping detected ({0} > {1}), failed {2} of {3}",
                    m_rooms->RoundTrip(), GameData::MaxPing(), failures, allowedFailures);
            }
            if (failures > allowedFailures)
            {
                m_logger->Error(
                    "[HighPingDetector] High ping detected {0} of {1} times. Disconnect!", failures, allowedFailures);
                co_return GiveUp();
            }
            UpdateAlert(check, failures);
            co_await Seconds(interval);
        }
}

void HighPingDetector::UpdateAlert(int check, int failures)
{
    if (!(m_isAlertShown && check > 1) && failures <= check / 2)
        return;
    m_isAlertShown = !m_isAlertShown;
    m_logger->Warning(m_isAlertShown ? "[HighPingDetector] Show ping alert!" : "[HighPingDetector] Hide ping alert!");
}

void HighPingDetector::GiveUp()
{
    if (m_rooms->IsMaster())
        return m_rooms->Disconnect();
    Tell(*m_ui, Message::MessageBox,
        {MessageBoxType::Disconnect, "UI_MB_ApplicationErrorTitle", "UI_MB_HighPing", "UI_Quit"});
}
}
