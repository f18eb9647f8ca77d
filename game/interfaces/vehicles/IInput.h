#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
enum class ControlsType : int;

/// The input hub. It sends Button, Axis and Pinch, whatever device they come from.
class IInput : public virtual ISender, public virtual ISubscriber
{
public:
    virtual bool IsMobile() const = 0;   // played by the rules of a touch device
    virtual KV::ControlsType ControlsType() const = 0;
    virtual bool ForceGamepad() const = 0;
    virtual bool IsMove() const = 0;
    virtual bool IsMoveOnCheckPoint() const = 0;   // the stick is held back, as a lesson asks
    virtual void LockCursor(bool doLocking) = 0;
};
}
