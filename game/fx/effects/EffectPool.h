#pragma once

#include "game/fx/effects/EffectPoolBase.h"

namespace KV
{
/// A pool for callers that can't wait.
class EffectPool final : public EffectPoolBase
{
public:
    using EffectPoolBase::EffectPoolBase;

    /// Returns null while the template is loading; the pool counts as empty meanwhile.
    engine::Ref<PoolableEffect> Rent();
};
}
