#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IUIOurGame;

/// The maker's other games that the server offers a reward for.
class IGamesContainer : public virtual ISender, public virtual ISubscriber
{
public:
    virtual std::vector<engine::Ref<IUIOurGame>> Games() const = 0;
};
}
