#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
enum class WindowShowCause : int;

/// The course of a battle on this client: vehicle selection, kills and the end.
class IGameController : public virtual ISender, public virtual ISubscriber
{
public:
    virtual void RequestUnitSelection(WindowShowCause cause) = 0;
};
}
