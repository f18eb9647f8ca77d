#include "game/fx/effects/EffectPool.h"

#include "game/fx/effects/PoolableEffect.h"

using namespace engine;

namespace KV
{
Ref<PoolableEffect> EffectPool::Rent()
{
    if (Ref<PoolableEffect> idle = RentIdle())
        return idle;
    if (std::exchange(m_isEmpty, true))
        return {};

    // A copy that arrives after this call waits in the pool for the next one.
    CreateInstance().Then(this, [this](const Ref<PoolableEffect>& made) {
        if (made)
            Return(*made);
    });
    return RentIdle();
}
}
