#pragma once

#include "engine/base/Value.h"
#include "game/core/bus/ISender.h"

namespace KV
{
enum class Message : int;

/// Passes on what the trigger volumes of a map say.
class ITriggerSystem : public virtual ISender
{
public:
    virtual void TriggerApplied(Message message, engine::Params parameters) = 0;
};
}
