/*
 * Ties the players' room objects to the teams of a battle. A PlayerController is handed over with
 * AddPlayer and looked up again by its id, while GetTeams gives the IUIPlayer models by team
 * number.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/bus/IStatic.h"

namespace KV
{
class EventInfo;
class IUIPlayer;
class PlayerController;
class TankData;
enum class EventId : int;

/// Keeps the players of the battle room and their two teams.
class IPlayerListController : public virtual IStatic
{
public:
    virtual bool BattleStarted() const = 0;
    virtual int MyKiller() const = 0;   // the player who last destroyed the own vehicle, -1 for none
    virtual void SetMyKiller(int playerId) = 0;
    virtual int MyPlayerID() const = 0;
    virtual void AddPlayer(PlayerController& controller) = 0;
    virtual void RemovePlayer(int playerID) = 0;
    virtual engine::Ref<PlayerController> GetPlayerController(int id) const = 0;
    virtual const engine::OrderedMap<int, std::vector<engine::Ref<IUIPlayer>>>& GetTeams() const = 0;
    virtual void SetMyUnitData(engine::Ref<TankData> data) = 0;
    virtual void OnBotConnected(PlayerController& bot) = 0;
    virtual void RefreshMyStat() = 0;
    virtual void ChooseUnit(int unitID) = 0;
    virtual bool AreFriends(int player1, int player2) const = 0;
    // Takes the parameters of an event handler. MasterSwitched carries an EventInfo_B, so that is
    // the class to ask As for.
    virtual void OnMasterSwitched(EventId id, const EventInfo& info) = 0;
};
}
