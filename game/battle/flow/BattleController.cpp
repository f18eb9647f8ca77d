/*
 * Runs one battle on this client up to the return to the hangar. StepCreate and StepStart tie it
 * to the network events and services, then StepFrame advances the clock and the abilities and
 * tells the game controller when the time is up. The maps of units, unit data and statistics share
 * the player id as their key. Two ways lead out: EndBattle stops the play and leaves the room,
 * ExitToHangar also changes the scene. Both go through ReportEnd, which starts the server report
 * once.
 */
#include "game/battle/flow/BattleController.h"

#include "engine/base/App.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/World.h"
#include "game/battle/flow/EndBattle.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/tools/Layer.h"
#include "game/interfaces/battle/EndBattleCause.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/data/link/IBattleServer.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/devtools/IConsole.h"
#include "game/interfaces/fx/IMusicDispatcher.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IConnector.h"
#include "game/interfaces/multiplayer/IMaster.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/ShellPoolManager.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BattleController)

namespace
{
constexpr int longestTimeRemaining = 10000;
// Being positive, it makes OnTankLeftTheGame treat the room as still open while no master is
// registered.
constexpr int timeToCloseWithoutMaster = 9999;

/// Returns whether the battle was played to its end, as far as this player is concerned.
bool IsProperEnd(EndBattleCause cause)
{
    // ConnectionLost and FinishedTutorial are not in the list, so EndBattle sends no TankOutOfTime
    // for them.
    return cause == EndBattleCause::Timeouted || cause == EndBattleCause::ApplicationPaused ||
        cause == EndBattleCause::TeamDefeated || cause == EndBattleCause::AllTanksDestroyed ||
        cause == EndBattleCause::BaseWasCaptured;
}
}

void BattleController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("hitMask", m_hitMask);
}

void BattleController::StepCreate()
{
    namespace Layer = Korvane::LiteralKeys::Layer;
    SetBattleMode(GameData::Mode());
    // An empty mask means that Fields brought no layers, and the default set takes its place.
    if (m_hitMask == LayerMask())
        m_hitMask = Layers::Mask({"Default", "Terrain", "Player", "Enemy", "Friend", "Bot1", "Bot2"});
    m_terrainMask = Layer::Mask({Layer::Key::Terrain});
    // An infinite duration can't be reached by the master's timer, so StepFrame never sends
    // Timeout before the tutorial is done.
    m_battleDuration = m_profile->BattleTutorialCompleted() ? GameData::options->battleDuration
                                                            : std::numeric_limits<float>::infinity();
    if (!Here().Get<SharedView>())
    {
        m_logger->Error("There is no photon view on Battle Controller. Disabled.");
        SwitchOn(false);
    }
    m_shellPoolManager = New<KV::ShellPoolManager>(*m_effects, *this);

    Dispatcher::Subscribe(EventId::TroubleDisconnect, Bind<&BattleController::OnTroubleDisconnect>(this));
    Dispatcher::Subscribe(EventId::TankLeftTheGame, Bind<&BattleController::OnTankLeftTheGame>(this), 2);
    Dispatcher::Subscribe(EventId::UnitKilled, Bind<&BattleController::OnUnitKilled>(this), 1);
    Dispatcher::Subscribe(EventId::MainTankAppeared, Bind<&BattleController::OnMainTankAppeared>(this));
    Dispatcher::Subscribe(EventId::TankTakesDamage, Bind<&BattleController::OnUnitTakesDamage>(this));
}

void BattleController::StepStart()
{
    // The first three calls let this controller hear the UI, the console and the input. The six
    // after them work the other way: those services receive the messages that it sends with Event.
    m_ui->AddSubscriber(*this);
    m_console->AddSubscriber(*this);
    m_input->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_statistics.TheRef());
    AddSubscriber(m_battleStatistics.TheRef());
    AddSubscriber(m_mainData.TheRef());
    AddSubscriber(m_musicDispatcher.TheRef());
    AddSubscriber(m_buffDispatcher.TheRef());

    Dispatcher::Subscribe(EventId::UnitHealthChanged, Bind<&BattleController::OnUnitHealthChange>(this));
    Dispatcher::Subscribe(EventId::BattleStart, Bind<&BattleController::OnBattleStart>(this));
    App::Paused->Add(Bind<&BattleController::OnApplicationPaused>(this));
}

void BattleController::StepDestroy()
{
    if (m_rooms && m_logger)
        m_logger->Log("Players in the battle: {0}, own id: {1}", int(m_gameStat.Count()), m_rooms->Me().actor);
    // The seven Dispatcher subscriptions made in StepCreate and StepStart are all undone here, so
    // a new one needs its line here as well.
    Dispatcher::Unsubscribe(EventId::TroubleDisconnect, Bind<&BattleController::OnTroubleDisconnect>(this));
    Dispatcher::Unsubscribe(EventId::TankLeftTheGame, Bind<&BattleController::OnTankLeftTheGame>(this));
    Dispatcher::Unsubscribe(EventId::UnitKilled, Bind<&BattleController::OnUnitKilled>(this));
    Dispatcher::Unsubscribe(EventId::MainTankAppeared, Bind<&BattleController::OnMainTankAppeared>(this));
    Dispatcher::Unsubscribe(EventId::TankTakesDamage, Bind<&BattleController::OnUnitTakesDamage>(this));
    Dispatcher::Unsubscribe(EventId::UnitHealthChanged, Bind<&BattleController::OnUnitHealthChange>(this));
    Dispatcher::Unsubscribe(EventId::BattleStart, Bind<&BattleController::OnBattleStart>(this));
}

void BattleController::Reaction(Message message, Params& parameters)
{
    // The values are picked only once the message is known to be a button. Nothing in the class
    // clears the flag, so one press lasts for the rest of the battle.
    if (message == Message::Button && PickByValue<ButtonKey>(parameters) == ButtonKey::Spectator &&
        PickByValue<ButtonMode>(parameters) == ButtonMode::Down)
        m_spectatorMode = true;
}

Ref<KV::Skidmarks> BattleController::Skidmarks() const { return m_skidmarks; }

bool BattleController::PlayerInBattle() const
{
    // A spectator and a player with no vehicle left count as being in the battle, so their clock
    // and abilities go on. A player who has lost a vehicle and still has others is out until the
    // next one appears.
    return m_playerInBattle || m_spectatorMode || !m_mainData->HasAliveUnits();
}

// The clock

void BattleController::StepFrame()
{
    // Stands before the test for a master, because the client's own count does not need one.
    if (PlayerInBattle())
        CountTime();
    if (!m_master)
        return;
    // Also while the player chooses the next car: the others leave now, and their absence would decide the battle.
    if (m_master->Timer() >= m_battleDuration)
    {
        // Switched off before the message, so that the next frame does not send Timeout again.
        SwitchOn(false);
        return Tell(*m_gameController, Message::Timeout);
    }
    if (PlayerInBattle())
        UpdateAbilities();
}

void BattleController::UpdateAbilities()
{
    // Goes through a reversed copy, newest ability first, since erasing from the list while
    // iterating over it would break the iterators. An ability is dropped when it or its owner is
    // gone, or when TimersUpdate returns true.
    for (const Ref<IConsumableBattle>& ability : std::vector(m_activeAbilities.rbegin(), m_activeAbilities.rend()))
        if (!ability || !ability->Owner() || ability->TimersUpdate())
            std::erase(m_activeAbilities, ability);
}

void BattleController::CountTime()
{
    double now = m_rooms->Time();
    // The first call has no previous time and adds 0. Outside the battle the old value is kept, so
    // the gap is made up in one step: with 100 stored and a return at 105, m_timeInBattlePhoton
    // grows by 5, but m_timeInBattleHost by a single frame. Frames in which StepFrame skips this
    // method are made up the same way.
    double previous = m_previousPhotonTime.value_or(now);
    m_previousPhotonTime = m_connector->InBattle() ? now : previous;
    if (!m_connector->InBattle())
        return;
    m_timeInBattleHost += engine::Time().FrameTime();
    m_timeInBattlePhoton += float(now - previous);
}

int BattleController::TimeRemaining() const
{
    // A timer past the duration gives 0 and not a negative number. Without a master the timer
    // reads 0, so the whole duration remains, up to the limit.
    return Limit(Cut(m_battleDuration - TimeAfterStartBattlePhoton()), 0, longestTimeRemaining);
}

float BattleController::TimeInBattlePhoton() const
{
    // Team battles use the master's timer, which reads 0 until a master is registered; the other
    // modes use the sum that CountTime has built on this client.
    return IsTeamMode() ? TimeAfterStartBattlePhoton() : m_timeInBattlePhoton;
}

float BattleController::TimeAfterStartBattlePhoton() const { return m_master ? m_master->Timer() : 0; }
int BattleController::TimeToCloseRoom() const { return m_master ? m_master->TimeToClose() : timeToCloseWithoutMaster; }

void BattleController::AddActiveAbility(IConsumable& consumable)
{
    Ref<IConsumableBattle> ability = Cast<IConsumableBattle>(&consumable);
    // A second entry would have its timers updated twice in a frame, so an ability already in the
    // list is not added again.
    if (std::ranges::count(m_activeAbilities, ability) == 0)
        m_activeAbilities.push_back(ability);
}

void BattleController::RemoveActiveAbility(IConsumable& consumable) { std::erase(m_activeAbilities, Ref(consumable)); }

// The vehicles

void BattleController::SetMainVehicle(Ref<IUnitBehaviour> vehicle)
{
    m_logger->Verbose("SetMainVehicle {0}", vehicle);
    m_myVehicle = vehicle;
}

void BattleController::AddUnit(int playerID, IUnitBehaviour& unit)
{
    m_logger->Log("Add unit {0} {1}", playerID, unit.Name());
    // Both maps are filled before UnitLoaded goes out, so its receivers can already find the unit
    // by the player id.
    m_units.Set(playerID, unit);
    m_unitsData.Set(playerID, unit.Data());
    Event(Message::UnitLoaded, {playerID, &unit});
}

/// Empties the entries instead of removing them, since a caller may be iterating over the units.
void BattleController::RemoveUnit(int playerID)
{
    m_logger->Log("Remove unit {0}", playerID);
    // The key stays with a null value, which readers of the maps must expect, as GetUnitsByTeam
    // does. The player's statistics are not touched.
    m_units.Set(playerID, nullptr);
    m_unitsData.Set(playerID, nullptr);
}

// Removes the entries themselves, unlike RemoveUnit, so it must not be called from a loop over
// these maps. The player also disappears from the statistics that go out with the end messages.
void BattleController::ForgetPlayerData(int playerId)
{
    m_units.Remove(playerId);
    m_unitsData.Remove(playerId);
    m_gameStat.Remove(playerId);
}

std::vector<Ref<IUnitBehaviour>> BattleController::GetUnitsByTeam(int team) const
{
    // A team of -1 stands for the player's own team. Emptied entries and destroyed vehicles are
    // left out below.
    if (team == -1)
        team = m_mainData->PlayerListInfo().MyTeam();
    std::vector<Ref<IUnitBehaviour>> units;
    for (const auto& [id, unit] : m_units)
        if (unit && !unit->IsDestroyed() && unit->Team() == team)
            units.push_back(unit);
    return units;
}

// The end

void BattleController::OnApplicationPaused() { EndBattle(EndBattleCause::ApplicationPaused, true); }

void BattleController::EndBattle(EndBattleCause cause, bool layoutRequest)
{
    m_logger->Log("EndBattle: {0}", cause);
    // The flag is only tested here and set in ReportEnd. Setting it at this point would make
    // ReportEnd believe that the server had been told already.
    if (m_battleEnded)
        return;
    if (m_myVehicle)
        m_myVehicle->SetIsDestroyed(true);
    m_playerInBattle = false;
    SwitchOn(false);

    m_normalDisconnect = cause != EndBattleCause::ConnectionLost;
    m_battleStatistics->BattleStats().Set("PhotonDisconnect", m_normalDisconnect ? 0 : 1);
    // The message to all players has to leave before ForcedDisconnect below takes this client out
    // of the room.
    if (Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer(); me && IsProperEnd(cause))
        Dispatcher::Send(EventId::TankOutOfTime, EventInfo_I(me->ID()), EventTargetType::ToAll);
    Dispatcher::Send(EventId::BattleEnd, EventInfo_I(int(cause)), EventTargetType::Local);

    ReportEnd(NameOf(cause));
    // The empty callback means that leaving the room does not lead to the hangar; that step
    // belongs to ExitToHangar.
    if (m_rooms->IsConnected())
        m_connector->ForcedDisconnect([] {});
    if (cause == EndBattleCause::FinishedTutorial || cause == EndBattleCause::ApplicationPaused)
        ShowOwnEnd(layoutRequest);
}

void BattleController::ReportEnd(const std::string& cause)
{
    // The statistics are set on each call, but the server report starts only on the first, because
    // std::exchange returns the old flag. If ExitToHangar follows EndBattle, the server keeps the
    // cause given by EndBattle.
    m_battleStatistics->SetOtherBattleStats(*this);
    m_mainData->SetBattleEnded(true);
    if (!std::exchange(m_battleEnded, true))
        RunRoutine(m_battleServer->EndBattle(cause));
}

/// Opens the end window after an end that this class has decided. GameController opens it after all others.
void BattleController::ShowOwnEnd(bool layoutRequest)
{
    constexpr bool isCaptured = false;
    constexpr int firstPlace = 1;
    // The map decides the result, not the cause: pausing the application on an ordinary map gives
    // Defeat with the reason Left, on the tutorial map Victory without a reason.
    // PrepareToEndBattle is sent even when no window is wanted.
    bool isTutorialMap = m_sceneManager->CurrentMap()->MapType() == MapType::Tutorial;
    BattleResult result = isTutorialMap ? BattleResult::Victory : BattleResult::Defeat;
    Event(Message::PrepareToEndBattle, {result, isCaptured, m_gameStat});
    if (!layoutRequest)
        return;
    Ref<KV::EndBattle> record = New<KV::EndBattle>(result, firstPlace, m_mainData->PlayerListInfo().MyPlayer());
    record->SetReason(isTutorialMap ? EndReason::None : EndReason::Left);
    Event(Message::LayoutRequest, {KELWindow::EndBattle, record});
}

void BattleController::ExitToHangar(bool normalExit)
{
    m_logger->Verbose("ExitToHangar, isNormalExit: {0}", normalExit);
    // Needs a flag of its own, since m_battleEnded is already true when the player leaves after
    // EndBattle. Further calls do nothing.
    if (std::exchange(m_exited, true))
        return;
    m_normalDisconnect = normalExit;
    ReportEnd(normalExit ? "NormalDisconnectForUserRequest" : "FailureDisconnect");
    // After EndBattle the room may have been left already. There is no disconnect to wait for
    // then, and the scene changes at once.
    if (m_rooms->IsConnected())
        DisconnectAndShow();
    else
        ExitToHangarAfterDisconnect();
}

void BattleController::DisconnectAndShow()
{
    // The controller may be gone by the time the callback runs, hence the test of self.
    m_connector->ForcedDisconnect([self = Ref(*this)] {
        if (self)
            self->ExitToHangarAfterDisconnect();
    });
}

void BattleController::ExitToHangarAfterDisconnect()
{
    m_logger->Log("ExitToHangarAfterDisconnect");
    m_sceneManager->GoToLoadingScene();
    Event(Message::ToHangar, {m_gameStat});
}

void BattleController::ShowRoomInfo() const
{
    if (Ref<Room> room = m_rooms->CurrentRoom())
        m_logger->Log(room->Text());
}
}
