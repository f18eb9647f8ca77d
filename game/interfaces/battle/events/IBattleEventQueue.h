#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Json;
}

namespace KV
{
/// Reports the player's battle events to the game server, in batches.
class IBattleEventQueue : public virtual ISender, public virtual ISubscriber
{
public:
    /// Reports an event of a listed type. The parameters are a BattleEventType and what that event's Init reads.
    virtual void AddEvent(const engine::ValueList& parameters) = 0;
    virtual bool IsWaitForAnswer() const = 0;
    /// Returns the events that are not yet sent. With `endBattle` none is held back.
    virtual engine::Json GetDataEvents(bool endBattle) = 0;
};
}
