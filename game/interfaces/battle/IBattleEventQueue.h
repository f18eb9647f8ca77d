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
    virtual bool IsWaitForAnswer() const = 0;
    /// A list of all events that are not yet sent. At the end of the battle nothing stays behind.
    virtual engine::Json GetDataEvents(bool endBattle) = 0;
};
}
