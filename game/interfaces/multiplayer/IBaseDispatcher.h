#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IUnitBehaviour;

/// Decides how far each base is captured. It sends CaptureBase and CapturedBase.
class IBaseDispatcher : public virtual ISender, public virtual ISubscriber
{
public:
    virtual float BaseRadius() const = 0;
    virtual int CaptureTime() const = 0;
    virtual void AddCapturer(IUnitBehaviour& unit) = 0;
    virtual void RemoveCapturer(IUnitBehaviour& unit) = 0;
    virtual bool IsCaptureDone() const = 0;   // a team has captured a base

    /// The tutorial's base is nearly captured, but closed.
    virtual void TutorialPreparation() = 0;
    virtual void SendToInterfaceTutorial() = 0;   // opens it, and shows its progress
};
}
