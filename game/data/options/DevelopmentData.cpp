/*
 * Counts frames, turns the count into a rate at a fixed interval and writes it to the debug
 * overlay along with version and device facts. StepStart launches the endless measurement and
 * shows the version; a pressed key clears the overlay and shows the version again. StepFrame and
 * MeasureFrameRate share m_frameCountSecond: one increments it, the other reads and resets it.
 */
#include "game/data/options/DevelopmentData.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/data/options/SystemInfo.h"
#include "game/interfaces/data/link/IServerList.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(DevelopmentData)

namespace
{
/// The room service keeps clients with different protocol versions apart.
constexpr const char* protocolVersion = "3.76";
}

void DevelopmentData::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("currentVersion", m_currentVersion)("commit", m_commit)("dateTime", m_dateTime)("fpsUpdate", m_fpsUpdate);
}

std::string DevelopmentData::FullVersionInfo() const
{
    return Format("{0}.{1}({2})", m_currentVersion, m_commit, Upper(Platform()));
}

// The short server name keeps the players of different servers apart as well: "EU" gives "3.76EU".
std::string DevelopmentData::PhotonVersion() const { return protocolVersion + m_serverList->ShortServerName(); }

void DevelopmentData::StepStart()
{
    // Both calls below depend on this flag, so it is set before them.
    m_debug = App::IsDevelopment();
    m_ui->AddSubscriber(*this);
    RunRoutine(MeasureFrameRate());
    ShowVersion();
}

void DevelopmentData::StepDestroy()
{
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
}

void DevelopmentData::Reaction(Message message, Params& parameters)
{
    if (message != Message::AnyKeyPressed)
        return;
    // This also removes the frame rate, which comes back with the next measurement.
    KELGUI::ClearDebug();
    ShowVersion();
}

Routine DevelopmentData::MeasureFrameRate()
{
    while (true)
    {
        double time = Time().Time() - m_lastTimer;
        // Divides by the time really elapsed, since a wait can last longer than m_fpsUpdate, and
        // rounds to two decimals: 60 frames in 1.004 seconds give 59.76. If no time has passed,
        // the rate is 0 and the division is avoided.
        m_currentFPS = time > 0 ? float(std::nearbyint(m_frameCountSecond / time * 100) / 100) : 0;
        m_lastTimer = Time().Time();
        m_frameCountSecond = 0;
        if (m_debug)
        {
            KELGUI::Debug("FPS", m_currentFPS);
            if (m_rooms->IsConnected())
                KELGUI::Debug("PING:", m_rooms->RoundTrip());
        }
        co_await Seconds(m_fpsUpdate);
    }
}

void DevelopmentData::ShowVersion() const
{
    // The version line doesn't depend on m_debug, so release builds show it too; the device facts
    // below do.
    if (!m_commit.empty())
        KELGUI::Debug(m_serverList->ShortServerName(), FullVersionInfo(), true);
    if (!m_debug)
        return;
    SystemInfo system = SystemInfo::Collect();
    KELGUI::Debug(
        "CPU", Format("{0} x{1} {2}Hz", system.processorType, system.processorCount, system.processorFrequency));
    KELGUI::Debug("RAM", Format("{0} Mb", system.systemMemorySize));
    KELGUI::Debug("VGA", Format("{0} {1} Mb", system.graphicsDeviceName, system.graphicsMemorySize));
    KELGUI::Debug("DATE", m_dateTime);
}
}
