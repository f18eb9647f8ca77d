/*
 * Carries out a bot's decisions as two axis values and a fire button, which the vehicle reads.
 * Setup builds the behaviours, Init picks one and begins it, and SubscribeBehaviour connects it to
 * the battle's events. Update then copies the mover's axes and runs the behaviour, whose orders
 * come back through MoveTo, Rotate, StopMove and Fire. Unsubscribes undoes the subscriptions and
 * ends the behaviour that is current at that time, so the behaviour must not change in between.
 */
#include "game/bots/ai/BotAI.h"

#include "engine/base/Log.h"
#include "engine/navigation/ThinkingScope.h"
#include "engine/rooms/SharedView.h"
#include "game/bots/ai/BotBehaviourKinds.h"
#include "game/bots/movement/InputAxes.h"
#include "game/bots/population/BotDispatcher.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"
#include "game/interfaces/bots/navigation/IBotMover.h"
#include "game/interfaces/bots/navigation/ISeekerPointOnNavMesh.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/progression/tutorial/IBattleTutorial.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IVehicleLogic.h"

using namespace engine;

namespace KV
{
namespace
{
// Compared with squared lengths, so it stands for 2 units: a move of 1.5 gives 2.25 and is skipped
// unless forced.
constexpr float sqrShortestMove = 4;   // shorter moves must be forced

struct BehaviourHandler
{
    EventId id;
    Dispatcher::EventSubscribeHandler handler;
    int order = Dispatcher::NORMAL_PRIORITY;
};

// Subscribing and unsubscribing both read this list, so an event added here is also removed. The
// handlers are bound anew on each call, to the same object and methods.
std::vector<BehaviourHandler> HandlersOf(BotBehaviour& behaviour)
{
    constexpr int last = Dispatcher::PRIORITY_COUNT - 1;
    return {
        {EventId::UnitKilled, Bind<&BotBehaviour::OnUnitKilled>(&behaviour)},
        {EventId::TankTakesDamage, Bind<&BotBehaviour::OnUnitTakesDamage>(&behaviour)},
        {EventId::TankLeftTheGame, Bind<&BotBehaviour::OnVehicleLeftTheGame>(&behaviour), last},
        {EventId::BattleStart, Bind<&BotBehaviour::OnBattleStart>(&behaviour)},
        {EventId::NowImMaster, Bind<&BotBehaviour::NowImMaster>(&behaviour), last},
    };
}
}

// m_unitAsBot is made from m_unit, which works because the class declares m_unit earlier. It's
// null for a vehicle that can't be driven by a bot, and then the move orders do nothing.
BotAI::BotAI(IUnitBehaviour& vehicle, std::string_view moverId, std::string_view seekerId)
    : m_unit(vehicle),
      m_botMover(moverId),
      m_unitAsBot(m_unit.As<Navigation::IBotMovable>()),
      m_seekerPointOnNavMesh(seekerId)
{
}

void BotAI::Setup()
{
    ThinkingScope thinking("new AI");
    // Without settings no behaviour exists, so m_currentBehaviour stays null. CanUpdate,
    // Unsubscribes and AimTarget check for that.
    if (!m_botSettings)
        return;
    if (m_baseDispatcher)
        m_baseDispatcher->AddSubscriber(*this);
    BotBehaviour::Collaborators others{
        m_battleController, m_targetManager, m_dispatcherStartPoints, m_useConsumableBotEvent};
    // The target behaviour is current from the start, so Init has one to work with even if the
    // requested kind can't be chosen.
    m_currentBehaviour = m_targetBehaviour = New<TargetBehaviour>(*this, others);
    m_fighterBehaviour = New<FighterBehaviour>(*this, others);
    m_agressorBehaviour = New<AgressorBehaviour>(*this, others);
    if (m_battleTutorial)
        m_tutorialBehaviour = New<TutorialBehaviour>(*this, others, m_battleTutorial->BotPoints());
    Dispatcher::Subscribe(EventId::BattleEnd, Bind<&BotAI::BattleEnded>(this));
}

void BotAI::Init(BotBehaviours kind)
{
    ThinkingScope thinking("new AI");
    if (!m_botSettings)
        return Log::Error("botSettings == NULL!!!");
    // Must come before the role and Begin, which go to the behaviour chosen here.
    InitBotBehaviours(kind);
    m_currentBehaviour->SetRole(BotDispatcher::GetRole(VehicleData().PlayerID(), m_unit->Team()));
    if (RunsBehaviour())
        m_currentBehaviour->Begin();
}

// A tutorial bot outside the tutorial's battle matches no branch and keeps the current behaviour.
void BotAI::InitBotBehaviours(BotBehaviours kind)
{
    if (kind == BotBehaviours::Target)
        SetBotBehaviour(m_targetBehaviour);
    else if (kind == BotBehaviours::Fighter)
        SetBotBehaviour(m_fighterBehaviour);
    else if (kind == BotBehaviours::Agressor)
        SetBotBehaviour(m_agressorBehaviour);
    else if (kind == BotBehaviours::TutorialBot && m_tutorialBehaviour)
    {
        m_botDisabled = true;
        SetBotBehaviour(m_tutorialBehaviour);
    }
}

// Neither ends the old behaviour nor moves its event subscriptions, so switch before
// SubscribeBehaviour. The routines still running on the vehicle are stopped.
void BotAI::SetBotBehaviour(Ref<BotBehaviour> behaviour)
{
    m_currentBehaviour = behaviour;
    if (Ref<Component> vehicle = m_unit.As<Component>())
        vehicle->StopRoutines();
}

void BotAI::SubscribeBehaviour()
{
    for (const auto& [id, handler, order] : HandlersOf(*m_currentBehaviour))
        Dispatcher::Subscribe(id, handler, order);
}

void BotAI::Unsubscribes()
{
    if (m_baseDispatcher)
        m_baseDispatcher->RemoveSubscriber(*this);
    Dispatcher::Unsubscribe(EventId::BattleEnd, Bind<&BotAI::BattleEnded>(this));
    if (!m_currentBehaviour)
        return;
    for (const auto& [id, handler, order] : HandlersOf(*m_currentBehaviour))
        Dispatcher::Unsubscribe(id, handler);
    m_currentBehaviour->End();
}

// Driving and firing

bool BotAI::CanUpdate() const { return !m_battleEnded && m_unitAsBot && m_currentBehaviour && !IsDestroyed(); }

// The mover must be asked about this vehicle, since its current move may have been begun for
// another. Needs m_unitAsBot, which CanUpdate checks.
bool BotAI::MoverDrivesUnit() const { return m_botMover->ThisUnitIsMovingNow(*m_unitAsBot); }

void BotAI::Update()
{
    if (!CanUpdate())
        return;
    // A running move overwrites both axes. Once stopped, neither branch touches them, so after
    // Rotate(1) the x axis stays 1 over the next updates, until StopMove or a new move.
    if (!m_stopped && !EndedMove() && MoverDrivesUnit())
    {
        Navigation::InputAxes axes = m_botMover->GetAxes(false);
        m_botXAxisControl = axes.AxisX;
        m_botYAxisControl = axes.AxisY;
    }
    else if (!m_stopped)
    {
        // Reaching this with an unfinished move means that the mover is driving another unit. A
        // finished move stops silently.
        if (!EndedMove())
            Log::Error("Метод BeginMove был вызван для одного юнита, а GetAxes используется для другого");
        StopMove();
    }
    // Runs after the axes are read, so a move ordered here shows in the axes at the next Update,
    // while StopMove and Rotate act at once.
    m_currentBehaviour->Update();
}

void BotAI::MoveTo(Vec3 point, bool force)
{
    if (!m_unitAsBot)
        return;
    // Stored even when the move is too short to begin, so TargetMove gives the last point ordered,
    // not necessarily one being driven to.
    m_targetMove = point;
    if (force || SqrLength(point - Position()) >= sqrShortestMove)
        BeginMove(point, m_unit->Transform()->Forward());
}

void BotAI::MoveTo(Ref<Navigation::IMovable> movable, bool force)
{
    if (!m_unitAsBot || !movable)
        return;
    // The distance test below uses this navmesh point, not the position of the target itself,
    // which may lie off the navmesh.
    m_targetMove = PointNear(*movable);
    if (force || SqrLength(m_targetMove - Position()) >= sqrShortestMove)
        BeginMove(m_targetMove, movable->Transform()->Forward());
}

// Falls back to the object's own position when the seeker finds no point.
Vec3 BotAI::PointNear(const Navigation::IMovable& movable) const
{
    return m_seekerPointOnNavMesh->GetFirstPointOnNavMesh(movable, m_botSettings->AreaMask())
        .value_or(movable.Transform()->Position());
}

void BotAI::BeginMove(Vec3 point, Vec3 direction)
{
    ThinkingScope thinking("path search");
    // If the mover refuses, the flag keeps its value: a standing vehicle goes on standing.
    if (m_botMover->BeginMove(m_unitAsBot, point, direction))
        m_stopped = false;
}

void BotAI::Rotate(float xAxis) { m_botXAxisControl = xAxis; }

// The mover isn't told, so its path remains and ContinueMove can take it up again without a new
// search.
void BotAI::StopMove()
{
    m_botXAxisControl = m_botYAxisControl = 0;
    m_stopped = true;
}

bool BotAI::ContinueMove()
{
    if (EndedMove())
        return false;
    m_stopped = false;
    return true;
}

void BotAI::Fire()
{
    // Pressed before IsRequirePrimaryFire is asked. PullTrigger then releases it if a shot goes
    // off.
    m_botFireButtonPressed = true;
    PullTrigger(m_unit->IsRequirePrimaryFire());
}

/// The fire button stays pressed until a shot goes off.
void BotAI::PullTrigger(bool mayFire)
{
    Ref<SceneObject> shotPoint = m_unit->TurretController()->ShotPoint();
    // When mayFire is false, PrimaryFire isn't called at all and the attempt counts as not fired.
    bool hasFired = mayFire && m_unit->PrimaryFire(shotPoint->Position(), shotPoint->Turn());
    m_botFireButtonPressed = !hasFired;
    // A burst starts with the first successful shot and stops with the first failed attempt.
    // Asking Burst() keeps either call from being repeated.
    if (hasFired && !m_unit->Burst())
        m_unit.As<IVehicleLogic>()->StartBurst();
    else if (!hasFired && m_unit->Burst())
        m_unit.As<IVehicleLogic>()->StopBurst();
}

bool BotAI::UseConsumable(int consumableId) { return m_unit && m_unit->UseConsumable(consumableId); }

// Events

void BotAI::OnBotTakesDamage(const EventInfo& info)
{
    // Announces the death of this bot's own vehicle when its armor is used up. IsMine limits that
    // to the client owning the vehicle, otherwise every client handling the damage would announce
    // the same kill.
    auto [victim, attacker] = BotBehaviour::ReadDamage(info);
    if (victim == VehicleData().PlayerID() && SharedView()->IsMine() && !IsDestroyed() &&
        m_unit->HPSystem()->Armor() <= 0)
        Dispatcher::Send(EventId::UnitKilled, EventInfo_II(victim, attacker), EventTargetType::ToAll);
}

void BotAI::OnBotAimed(int player, int target, bool isAimed, bool isWeaponReady)
{
    // The event may concern other players' vehicles. The flag is one of the conditions for firing
    // in BotBehaviour::Shooting.
    if (player == VehicleData().PlayerID())
        m_targetAimed = isAimed;
}

void BotAI::OnBotDestroy() { BotDispatcher::BotUnsubscribes(*this); }

// From here on CanUpdate fails, so Update neither drives nor runs the behaviour.
void BotAI::BattleEnded(EventId id, const EventInfo& info) { m_battleEnded = true; }

void BotAI::Reaction(Message message, Params& parameters)
{
    if ((message != Message::CaptureBase && message != Message::CapturedBase) || !RunsBehaviour() || IsDestroyed())
        return;
    // The team is read first, and the progress just for CaptureBase. For CapturedBase, the bot's
    // own team number means that the enemy's base fell: a bot of team 0 receiving 0 calls
    // OnEnemyBaseCaptured.
    int team = PickByValue<int>(parameters);
    if (message == Message::CaptureBase)
        m_currentBehaviour->OnCaptureBaseMessage(team, PickByValue<float>(parameters));
    else if (team == m_unit->Team())
        m_currentBehaviour->OnEnemyBaseCaptured();
    else
        m_currentBehaviour->OnAllyBaseCaptured();
}

// Queries

Ref<ITarget> BotAI::AimTarget() const { return m_currentBehaviour ? m_currentBehaviour->AimTarget() : nullptr; }

Ref<Navigation::IBotMovable> BotAI::UnitAsBot() const { return m_unitAsBot; }

Ref<BotController> BotAI::BotController() const
{
    // The KV:: is needed because inside this class the bare name means the method. The result is
    // null if the player's controller isn't a bot's.
    return m_playerListController->GetPlayerController(VehicleData().PlayerID()).As<KV::BotController>();
}

Ref<SharedView> BotAI::SharedView() const { return m_unit->SharedView(); }

TankData& BotAI::VehicleData() const { return m_unit->Data(); }

std::string BotAI::Name() const { return m_unit->Name(); }

// A missing vehicle counts as destroyed, which lets callers make one test before using it.
bool BotAI::IsDestroyed() const { return !m_unit || m_unit->IsDestroyed(); }

Vec3 BotAI::Position() const { return m_unit->Position(); }

AimPointInfo BotAI::AimPoint() const { return m_unit->AimPoint(); }

float BotAI::WeaponReloadingProgress() const { return m_unit->WeaponReloadingProgress(); }

Vec3 BotAI::CurrentWaypoint() const { return m_botMover->CurrentWaypoint(); }

Vec3 BotAI::UnitTargetDirection() const { return m_botMover->UnitTargetDirection(); }

std::vector<Vec3> BotAI::Path() const { return m_botMover->CurrentPath(); }

bool BotAI::EndedMove() const { return m_botMover->EndedMove(); }

bool BotAI::BeganMove() const { return m_botMover->BeganMove(); }

bool BotAI::Paused() const { return m_botMover->Pause(); }
}
