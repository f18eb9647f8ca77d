/*
 * Gives access to the players of a battle by team, as one list, and to the own player apart. Teams
 * and PlayersData return references that aren't const, so an edit through them changes the lists
 * themselves.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"

namespace KV
{
class IUIPlayer;

/// The players of the battle.
class IPlayerListInfo
{
public:
    virtual ~IPlayerListInfo() = default;

    using Players = std::vector<engine::Ref<IUIPlayer>>;

    virtual engine::OrderedMap<int, Players>& Teams() = 0;
    virtual void SetTeams(engine::OrderedMap<int, Players> teams) = 0;
    virtual Players& PlayersData() = 0;
    virtual engine::Ref<IUIPlayer> MyPlayer() const = 0;
    virtual void SetMyPlayer(engine::Ref<IUIPlayer> player) = 0;
    virtual int MyTeam() const = 0;   // -1 until assigned
    virtual void SetMyTeam(int team) = 0;
    virtual int Pedestal() const = 0;   // the own place in the team, 0 for none
    virtual void ResetData() = 0;
    virtual engine::Ref<IUIPlayer> GetPlayer(int id) const = 0;
    virtual int GetPlayerPlace(int playerID) const = 0;
    // Returned by value, so adding or removing entries here leaves the team's own list unchanged.
    virtual Players GetPlayersByTeam(int team) const = 0;
};
}
