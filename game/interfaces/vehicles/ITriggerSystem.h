#pragma once

#include "engine/base/Value.h"
#include "game/core/bus/ISender.h"

namespace KV
{
enum class Message : int;

/// Forwards the events of a map's trigger volumes.
class ITriggerSystem : public virtual ISender
{
public:
    virtual void TriggerApplied(Message message, engine::Params parameters) = 0;
};
}
