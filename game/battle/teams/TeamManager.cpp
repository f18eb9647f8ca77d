/*
 * Decides which vehicles have markers on this client and tells the UI windows to add or remove
 * them. A vehicle enters the list after its creation, once the player's own team is known, or when
 * an enemy is aimed at. Marker messages pass through SendIndicator, which waits a frame and then
 * raises them as events for the UI subscribed in StepStart. Destruction arrives either as a bus
 * message or as a kill event, and both end in UnitBattleDestroyed.
 */
#include "game/battle/teams/TeamManager.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TeamManager)

namespace
{
constexpr KELWindow markerWindow = KELWindow::BattleIndicators;
constexpr KELWindow mapWindow = KELWindow::BattleMiniMap;
constexpr KELWindow teamsWindow = KELWindow::BattleIndicatorCommands;
}

void TeamManager::StepStart()
{
    AddSubscriber(m_ui.TheRef());
    Dispatcher::Subscribe(EventId::UnitKilled, Bind<&TeamManager::OnUnitKilled>(this));
}

void TeamManager::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::UnitKilled, Bind<&TeamManager::OnUnitKilled>(this));
}

void TeamManager::Reaction(Message message, Params& parameters)
{
    if (message == Message::UnitBattleDestroyed)
        if (Ref<IUnitBehaviour> unit = PickByValue<IUnitBehaviour>(parameters))
            UnitBattleDestroyed(*unit);
}

void TeamManager::UnitCreated(Ref<IUnitBehaviour> unit) { RunRoutine(AddWhenTeamIsKnown(unit)); }

Routine TeamManager::AddWhenTeamIsKnown(Ref<IUnitBehaviour> unit)
{
    // A negative team means it isn't known yet. The unit is tested again after each wait, because
    // it may disappear meanwhile.
    while (unit && m_mainData->PlayerListInfo().MyTeam() < 0)
        co_await NextFrame();
    // UnitAimed may have listed the vehicle during the wait, and a second entry would give it a
    // second marker request.
    if (!unit || std::ranges::count(m_unitsBattle, unit) > 0)
        co_return;
    m_unitsBattle.push_back(unit);
    RunRoutine(SendIndicator(Message::AddIndicator, unit->Indicator(), {teamsWindow, mapWindow, markerWindow}));
    // Reaches subscribers before AddIndicator, although that routine was started first:
    // SendIndicator waits a frame.
    if (unit->UnitBattle())
        Event(Message::UnitBattleCreated, {unit});
}

bool TeamManager::IsAlly(const IUnitBehaviour& unit) const
{
    return m_playerListController->AreFriends(unit.OwnerID(), m_playerListController->MyPlayerID());
}

void TeamManager::UnitAimed(Ref<IUnitBehaviour> aimed, Ref<IUnitBehaviour> performer, bool byMe)
{
    // The null tests must come first, as the rest dereferences both. A vehicle already detected
    // ends here, so repeated aiming neither counts again nor sends more markers.
    if (!aimed || !performer || aimed->IsDetected() || aimed->IsDestroyed() || IsAlly(*aimed) ||
        m_playerListController->AreFriends(aimed->OwnerID(), performer->OwnerID()))
        return;
    if (Ref<IUnitBehaviour> mine = m_battleController->CurrentUnit(); byMe && mine)
        mine->Event(Message::StatisticUpdate, {StatisticParameter::Detection, 1.f});
    // The vehicle may be listed since its creation, so it's added just when absent.
    if (std::ranges::count(m_unitsBattle, aimed) == 0)
        m_unitsBattle.push_back(aimed);
    aimed->SetIsDetected(true);
    RunRoutine(SendIndicator(Message::AddIndicator, aimed->Indicator(), {mapWindow, markerWindow, teamsWindow}));
}

void TeamManager::UnitUndetected(Ref<IUnitBehaviour> unit)
{
    if (!unit || IsAlly(*unit))
        return;
    std::erase(m_unitsBattle, unit);
    // The teams window isn't addressed here, unlike on destruction: an undetected enemy loses its
    // markers on the map and in battle.
    RunRoutine(SendIndicator(Message::RemoveIndicator, unit->Indicator(), {markerWindow, mapWindow}));
}

void TeamManager::OnUnitKilled(EventId, const EventInfo& info)
{
    int victimId = info.As<EventInfo_II>().int1;
    if (Ref<IUnitBehaviour> victim = m_battleController->GetUnitByPlayerID(victimId))
        UnitBattleDestroyed(*victim);
    else
        Log::Warning("destroyed unit is NULL! " + std::to_string(victimId));
}

void TeamManager::UnitBattleDestroyed(IUnitBehaviour& destroyed)
{
    Event(Message::UnitBattleDestroyed, {destroyed.OwnerID(), destroyed.UnitBattle()->ID()});
    RunRoutine(SendIndicator(Message::RemoveIndicator, destroyed.Indicator(), {markerWindow, mapWindow, teamsWindow}));
}

Routine TeamManager::SendIndicator(Message message, Ref<IUnitIndicator> indicator, std::vector<KELWindow> windows)
{
    // An indicator destroyed during this frame is no longer added, while a removal goes out even
    // with a null indicator.
    co_await NextFrame();
    // A remote vehicle's object is gone by now. The windows then remove the markers of all vehicles that are gone.
    if (message == Message::RemoveIndicator || (indicator && !indicator->IsDestroyed()))
        Event(message, {indicator, windows});
}
}
