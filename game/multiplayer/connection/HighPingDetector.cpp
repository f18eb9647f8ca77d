/*
 * Samples the ping during a battle and reacts when it is bad too often. The appearance of the main
 * tank starts the Detecting routine, which counts slow checks, lets UpdateAlert switch the alert
 * flag and ends in OfferToLeave once the limit is exceeded. m_watch and m_hasOffered keep a second
 * routine or a second offer from starting.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/base/objects/Injected.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/Component.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IConnector.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
/// Watches the round trip to the room service in windows of a few checks. When half of a window's checks are too slow,
/// the player is offered to leave, and a master hands its role over, so that the others get a better one. Once the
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
    void OfferToLeave();

    // Tested before a start, as the main tank can appear again while the routine is still running.
    Run m_watch;
    bool m_hasOffered = false;   // once in a battle is enough
    bool m_isAlertShown = false;
    Injected<IMainData> m_mainData;
    Injected<RoomClient> m_rooms;
    Injected<IUI> m_ui;
    Injected<ILogger> m_logger{"ping"};
};

ENGINE_CLASS(HighPingDetector)

void HighPingDetector::OnMainTankAppeared(EventId, const EventInfo&)
{
    // The interval must be positive, because Detecting divides by it.
    if (!m_rooms->IsOffline() && !m_hasOffered && !m_watch.IsRunning() && GameData::options->pingDetectionInterval > 0)
        m_watch = RunRoutine(Detecting());
}

Routine HighPingDetector::Detecting()
{
    const float interval = GameData::options->pingDetectionInterval;
    // A period of 60 seconds with an interval of 10 gives 6 checks and 6 / 2 - 1 = 2 allowed
    // failures, so the third slow check, half of the window, triggers the offer. The lower bound
    // of 1 keeps a single slow check from being enough.
    const int checks = std::max(1, Rounded(GameData::options->pingDetectionPeriod / interval));
    const int allowedFailures = std::clamp(checks / 2 - 1, 1, checks);
    m_logger->Log("[HighPingDetector] Start detecting with parameters: detectionCount {0}, maxFailureCount {1}, "
                  "pingDetectionInterval {2}",
        checks, allowedFailures, interval);
    m_isAlertShown = false;

    // Tested before every check as well as every window, so the routine ends within one interval
    // after the battle is decided or the connection is gone.
    auto isPlaying = [this] { return m_rooms->IsConnected() && !m_mainData->BattleEnded(); };
    // The failures start from zero in each window, so slow checks spread over two windows don't
    // add up.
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
                m_logger->Error("[HighPingDetector] High ping detected {0} of {1} times", failures, allowedFailures);
                // Ends the routine for good, with the rest of the window unchecked.
                co_return OfferToLeave();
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

void HighPingDetector::OfferToLeave()
{
    // Bars later starts from OnMainTankAppeared. A routine that ended without an offer leaves this
    // false and can be started again.
    m_hasOffered = true;
    // The role is handed over before the player answers, so it goes even if the player decides to
    // stay.
    if (m_rooms->IsMaster())
        Services::Active().Get<IConnector>()->HandOverMaster();
    Tell(*m_ui, Message::MessageBox,
        {MessageBoxType::SlowConnection, "UI_MB_HighPing_Title", "UI_MB_HighPing", "UI_MB_HighPing_Stay",
            "UI_Battle_Leave"});
}
}
