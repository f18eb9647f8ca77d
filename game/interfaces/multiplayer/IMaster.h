#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
enum class Stage : int;

/// The master's state of a battle room: its stage and its clock.
class IMaster : public virtual ISender, public virtual ISubscriber
{
public:
    virtual int TimeToClose() const = 0;   // seconds until the room closes
    virtual float Timer() const = 0;   // seconds since it opened
    virtual bool TeamDamage() const = 0;
    virtual void SetTeamDamage(bool value) = 0;
    virtual KV::Stage Stage() const = 0;
    /// Tells all players.
    virtual void SetStage(KV::Stage stage) = 0;
};
}
