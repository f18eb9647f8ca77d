/*
 * Runs the capture of the team bases as one signed counter per base, which the registered vehicles
 * push up or down. ComputeCapture moves the counters, SendingRoutine broadcasts them through the
 * shared view, and ReceiveCapturing stores them and passes them on to the bases and the game
 * controller, which subscribe in StepStart. When a counter passes the capture time, FinishCapture
 * draws the buff and ReceiveCaptured sets m_isCaptureDone, the flag on which both routines end.
 * The tutorial uses the same counters but calls ReceiveCaptured directly, and m_isOpen holds the
 * counting back until its scene is ready.
 */
#include "game/multiplayer/bases/TeamBaseDispatcher.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/collections/ListTools.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/fx/ISounds.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/TypeEventBattleCentralNotification.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/multiplayer/bases/BaseChecker.h"

using namespace engine;

namespace KV::NET
{
ENGINE_CLASS(TeamBaseDispatcher)

namespace
{
constexpr double captureSendPeriod = 0.1;   // seconds
constexpr float clockwiseFrom = -0.001f;   // an untouched base counts as clockwise
constexpr int noCaptureBuff = -1;

/// Counter units a second that the first, second and third vehicle in one direction add.
float CapturingSpeed(int earlierPushers)
{
    constexpr float speeds[] = {10, 3, 2};
    // A fourth vehicle and those after it add nothing. Three vehicles in one direction make 10 + 3
    // + 2 = 15 units a second, so a capture time of 360 lasts about 24 seconds.
    return earlierPushers < std::ssize(speeds) ? speeds[earlierPushers] : 0;
}
}

void TeamBaseDispatcher::Fields(FieldList& fields)
{
    RtmSenderBase::Fields(fields);
    fields("baseRadius", m_baseRadius)("passiveResetSpeed", m_passiveResetSpeed);
    fields("alarmEnemySounds", m_enemyAlarm.soundIds)("alarmMyTeamSounds", m_myTeamAlarm.soundIds);
}

void TeamBaseDispatcher::StepCreate()
{
    RtmSenderBase::StepCreate();
    m_view = Here().Get<SharedView>();
    // The names must equal those that SendingRoutine and FinishCapture pass to Call, and the
    // parameter lists must keep the same order.
    m_view->Handle("ReceiveCapturing", *this, &TeamBaseDispatcher::ReceiveCapturing);
    m_view->Handle("ReceiveCaptured", *this, &TeamBaseDispatcher::ReceiveCaptured);
}

void TeamBaseDispatcher::StepStart()
{
    // At least 1, because ProgressOf divides by it.
    m_captureTime = std::max(1, m_gameData->BaseCaptureTime());
    m_bases = FindAll<IBaseIndicator>(Inactive::Skip);
    for (const Ref<IBaseIndicator>& base : m_bases)
    {
        AddSubscriber(base);
        // Every base in m_bases gets its counter here, before the routines start. ComputeCapture
        // and TutorialPreparation look counters up by BaseID with At and rely on that.
        m_capturingInfo.Set(base->BaseID(), {});
    }
    m_gameController->AddSubscriber(*this);
    m_battleController->AddSubscriber(*this);   // it announces the end that a pause of the application brings
    AddSubscriber(*m_gameController);
    if (!m_rooms->IsOffline())
        RunRoutine(SendingRoutine());
    RunRoutine(CapturingRoutine());
}

void TeamBaseDispatcher::StepDestroy()
{
    StopAlarms();
    // The injected objects may already be gone when the scene is torn down, hence the tests here
    // and below.
    if (m_gameController)
        m_gameController->RemoveSubscriber(*this);
    if (m_battleController)
        m_battleController->RemoveSubscriber(*this);
    RtmSenderBase::StepDestroy();
}

void TeamBaseDispatcher::Reaction(Message message, Params&)
{
    if (message == Message::PrepareToEndBattle)
        StopAlarms();
}

void TeamBaseDispatcher::AddCapturer(IUnitBehaviour& unit)
{
    m_logger->Log("{0} add capturer '{1}', bases '{2}'", Here().Name, unit.Name(), int(m_bases.size()));
    // A vehicle entered twice would count as two pushers in ComputeCapture and add 10 + 3 instead
    // of 10.
    if (std::ranges::count(m_capturers, Ref<IUnitBehaviour>(unit)) > 0)
        return m_logger->Error("{0} already contains capturer '{1}'", Here().Name, unit.Name());
    m_capturers.push_back(unit);
}

void TeamBaseDispatcher::RemoveCapturer(IUnitBehaviour& unit)
{
    // References to destroyed vehicles turn null and are swept out here, on the next removal.
    // Until then ComputeCapture and ReceiveCaptured step over them.
    if (std::erase(m_capturers, nullptr) > 0)
        m_logger->Log("'{0}' remove destroyed base checker", Here().Name);
    if (std::erase(m_capturers, Ref<IUnitBehaviour>(unit)) > 0)
        m_logger->Log("'{0}' remove base checker '{1}'", Here().Name, unit.OwnerID());
}

// The master's side

Routine TeamBaseDispatcher::CapturingRoutine()
{
    while (!m_isCaptureDone)
    {
        co_await NextFrame();
        // Tested after the wait, since ReceiveCaptured can arrive between two frames. Without
        // registered vehicles the whole step is skipped, so the counters don't fall back either.
        if (m_capturers.empty() || m_isCaptureDone || !m_isOpen)
            continue;
        if (m_mainData->BattleEnded())
            co_return m_logger->Log("Break capturing routine because battle ended");
        // Other clients keep looping idly, so that one which becomes master starts counting on its
        // next frame without a restart.
        if (!m_rooms->IsMaster() && !m_isTutorial)
            continue;
        if (std::optional<int> team = ComputeCapture())
            FinishCapture(*team);
    }
    m_logger->Log("Break capturing cycle because capture finished");
    // Shows the final counters once more after the loop has ended by a capture.
    SendToInterface();
}

/// Moves the counters on by one frame. Returns the team that has just captured a base.
std::optional<int> TeamBaseDispatcher::ComputeCapture()
{
    const float seconds = Time().RealFrameTime();
    // The pushers are counted afresh in every step. Their number picks the speed of the next
    // vehicle in the same direction, and IsActiveCapturing reads it until the next step.
    for (auto& [id, info] : m_capturingInfo)
        info.positivePushers = info.negativePushers = 0;

    for (const Ref<IUnitBehaviour>& unit : m_capturers)
    {
        std::optional<BasePush> push = unit ? CheckBases(*unit, m_bases, m_baseRadius) : std::nullopt;
        if (!push)
            continue;
        // The post-increment below hands over the number of earlier pushers, so the first gets
        // index 0. Two clockwise vehicles against one the other way give 10 + 3 - 10 = 3 units a
        // second.
        BaseCapturingInfo& info = m_capturingInfo.At(push->base->BaseID());
        if (push->isPositive)
            info.capturing += seconds * CapturingSpeed(info.positivePushers++);
        else
            info.capturing -= seconds * CapturingSpeed(info.negativePushers++);
        if (m_logger->IsVerboseEnabled())
            KELGUI::Debug(Format("Team {0}", push->base->Team()), Format("{0}/{1}", info.capturing, m_captureTime));
        // The vehicle whose push crosses the limit decides the winning team. Reaching the limit
        // exactly isn't enough, and the vehicles after it and the passive reset are skipped in
        // this step.
        if (std::abs(info.capturing) > float(m_captureTime))
            return unit->Team();
    }

    // The clamp moves an unpushed counter towards zero from either side without overshooting. At 5
    // units a second and a frame of 0.02 seconds the step is 0.1: -12 becomes -11.9, and 0.03
    // becomes 0. A base where opposite pushes cancel out counts as active and keeps its counter.
    for (auto& [id, info] : m_capturingInfo)
        if (!info.IsActiveCapturing() && !m_isTutorial)
            info.capturing -= std::clamp(info.capturing, -seconds * m_passiveResetSpeed, seconds * m_passiveResetSpeed);
    return std::nullopt;
}

void TeamBaseDispatcher::FinishCapture(int team)
{
    m_logger->Log("Send PRC ReceiveCaptured");
    const std::vector<int>& buffs = m_gameData->BaseCaptureBuffs();
    // Drawn once and sent along with the team, so that all clients get the same buff.
    int buffId = buffs.empty() ? noCaptureBuff : ListTools::GetRandom(buffs);
    if (m_isTutorial)
        ReceiveCaptured(team, buffId);
    else
        m_view->Call("ReceiveCaptured", Receivers::All, {team, buffId});
}

Routine TeamBaseDispatcher::SendingRoutine()
{
    // The sent value is updated in SendToInterface and not here, so a counter stays due until a
    // broadcast has come back to the master itself. One changed counter sends those of all bases.
    auto needSend = [](const BaseCapturingInfo& info) { return info.capturing != info.sent; };
    for (; !m_isCaptureDone; co_await Seconds(captureSendPeriod))
        if (m_rooms->IsMaster() && std::ranges::any_of(m_capturingInfo.Values(), needSend))
            for (const auto& [id, info] : m_capturingInfo)
                m_view->Call("ReceiveCapturing", Receivers::All, {id, info.capturing, info.IsActiveCapturing()});
}

// Every client's side

void TeamBaseDispatcher::ReceiveCapturing(int baseId, float capturing, bool isActive)
{
    m_logger->Log("Received PRC ReceiveCapturing, team: {0}, progress: {1}", baseId, capturing);
    BaseCapturingInfo* info = m_capturingInfo.Find(baseId);
    if (info)
        info->capturing = capturing;
    // A push on the own base means that the enemy is capturing, so it rings the enemy alarm. For
    // an unknown base id the alarm is told to stop ringing, and no counter changes.
    CaptureAlarm& alarm = baseId == MyTeam() ? m_enemyAlarm : m_myTeamAlarm;
    alarm.SetRinging(*m_sounds, info && isActive && !m_mainData->BattleEnded());
    SendToInterface();
}

void TeamBaseDispatcher::ReceiveCaptured(int team, int buffId)
{
    bool isOurs = team == MyTeam();
    // Set before anything is announced. It ends CapturingRoutine and SendingRoutine at their next
    // test.
    m_isCaptureDone = true;
    StopAlarms();
    (isOurs ? m_myTeamAlarm : m_enemyAlarm).PlayCaptured(*m_sounds);
    m_logger->Log("Received PRC ReceiveCaptured, team: {0}", team);

    auto isMyVehicle = [](const Ref<IUnitBehaviour>& unit) { return unit && unit->IsMine(); };
    // The capture is credited to the client of the winning team whose own vehicle is registered at
    // this moment, whether or not it is pushing.
    if (isOurs && std::ranges::any_of(m_capturers, isMyVehicle))
        m_battleController->Event(Message::StatisticUpdate, {StatisticParameter::Capture, 1.f, buffId});
    Event(Message::CapturedBase, {team, buffId});

    using Notice = TypeEventBattleCentralNotification;
    Tell(*m_ui, Message::BattleCentralNotification, {isOurs ? Notice::BaseCaptureSuccess : Notice::BaseCaptureFail});
}

void TeamBaseDispatcher::SendToInterface()
{
    for (auto& [id, info] : m_capturingInfo)
    {
        // The small negative threshold makes a counter of exactly 0 report clockwise, while -5
        // reports the other direction.
        Event(Message::CaptureBase, {id, ProgressOf(info), info.capturing > clockwiseFrom});
        info.sent = info.capturing;
    }
}

/// 1 is untouched, 0 is captured.
float TeamBaseDispatcher::ProgressOf(const BaseCapturingInfo& info) const
{
    // A counter of 90 or -90 out of 360 gives 0.75. The lower bound is needed because the winning
    // push goes past the capture time, which would make the result negative.
    return std::max(0.f, 1 - std::abs(info.capturing) / float(m_captureTime));
}

int TeamBaseDispatcher::MyTeam() const { return m_mainData->PlayerListInfo().MyTeam(); }

void TeamBaseDispatcher::StopAlarms()
{
    m_enemyAlarm.Stop();
    m_myTeamAlarm.Stop();
}

// The tutorial

void TeamBaseDispatcher::TutorialPreparation()
{
    constexpr float capturedShare = 0.9f;
    constexpr int enemyBase = 1;
    m_isTutorial = true;
    // CapturingRoutine goes on running but counts nothing until SendToInterfaceTutorial opens it
    // again.
    m_isOpen = false;
    for (const Ref<IBaseIndicator>& base : m_bases)
    {
        BaseCapturingInfo& info = m_capturingInfo.At(base->BaseID());
        // With a capture time of 360 the counter starts at 324, so a single clockwise vehicle
        // needs a little over 3.6 seconds for the rest. The tutorial has no passive reset, so the
        // counter doesn't sink while the player is on the way.
        info.capturing = capturedShare * float(m_captureTime);
        Tell(*base, Message::CaptureBase, {enemyBase, ProgressOf(info), true});
    }
}

void TeamBaseDispatcher::SendToInterfaceTutorial()
{
    m_isOpen = true;
    SendToInterface();
    // The alarm is set directly here, because in the tutorial the counters don't come in through
    // ReceiveCapturing.
    m_myTeamAlarm.SetRinging(*m_sounds, !m_isCaptureDone);
}
}
