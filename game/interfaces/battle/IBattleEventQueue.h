#pragma once

#include "engine/base/Value.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Reports the player's battle events to the game server, in batches.
class IBattleEventQueue : public virtual ISender, public virtual ISubscriber
{
public:
    virtual bool IsWaitForAnswer() const = 0;
    /// The contents of all events that are not yet sent. At the end of the battle nothing stays behind.
    virtual std::vector<engine::ValueMap> GetDataEvents(bool endBattle) = 0;
};
}
