#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
enum class WindowShowCause : int;

/// The battle as this client lives it: choice of vehicles, kills, the end.
class IGameController : public virtual ISender, public virtual ISubscriber
{
public:
    virtual void RequestUnitSelection(WindowShowCause cause) = 0;
};
}
