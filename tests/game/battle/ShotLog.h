#pragma once

#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/SubscriberBase.h"

/// Records when a weapon fires. Subscribe it to the weapon.
struct ShotLog final : KV::SubscriberBase
{
    void Reaction(KV::Message message, engine::Params&) override
    {
        if (message == KV::Message::WeaponUsed)
            times.push_back(engine::Time().Time());
    }

    std::vector<double> times;
};
