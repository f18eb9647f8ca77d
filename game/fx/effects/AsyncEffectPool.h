#pragma once

#include "game/fx/effects/EffectPoolBase.h"

namespace KV
{
/// The effect service's pool: a renter waits while the template loads.
class AsyncEffectPool final : public EffectPoolBase
{
public:
    using EffectPoolBase::EffectPoolBase;

    /// Gives an idle copy at once, else a new one.
    engine::Pending<engine::Ref<PoolableEffect>> Rent();
};
}
