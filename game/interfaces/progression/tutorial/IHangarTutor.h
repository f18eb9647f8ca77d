#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
/// Leads a new player through the hangar.
class IHangarTutor : public virtual ISender, public virtual ISubscriber
{
public:
    /// In the profile's list of accomplished tutorials: the coach has said that each car is a life.
    static constexpr int lives = 1;

    virtual void Begin() = 0;
};
}
