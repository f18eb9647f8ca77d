#pragma once

#include "engine/base/Global.h"
#include "engine/base/OrderedMap.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Json;
}

namespace KV
{
enum class MapId : int;

/// Finds rooms where players of the same strength meet.
class IMatchMaker : public virtual ISender, public virtual ISubscriber
{
public:
    /// The room that was found for each map, kept from the hangar to the battle.
    static inline engine::Global<engine::OrderedMap<MapId, std::string>> SelectedRooms;

    virtual std::string PreviousRoom() const = 0;
    virtual void SetPreviousRoom(std::string name) = 0;
    /// The player never gets into this room again.
    virtual void AvoidRoom(std::string name) = 0;
    /// Since the player's last battle. He then keeps the master role of a room: somebody may be following him, and take
    /// it each time to do nothing with it.
    virtual bool HasAvoidedRooms() const = 0;
    virtual void OnBattleBegun() = 0;
    virtual void SetMatchmakerRules(const engine::Json& rules) = 0;
    /// The name of a room; empty when there is none, or when one is being created.
    virtual std::string SelectRoom(int mapId, bool createIfNeeded, int group) = 0;
    virtual bool CreateRoom(int mapId, int selectedGroup) = 0;
    virtual bool CanJoin(const std::string& roomName) const = 0;
    /// Others of his clan have entered the player's room just before him, and taken the clan's places.
    virtual bool IsOneTooManyOfHisClan() const = 0;
    /// Two of his clan are in another room, and a battle takes no more of them.
    virtual bool FightsWithoutHisClan() const = 0;
};
}
