#pragma once

#include "engine/base/objects/Object.h"
#include "game/fx/destruction/CrashableObjectBase.h"

namespace engine
{
class Collider;
}

namespace KV
{
/// Scenery that vanishes in its crash effect.
class CrashableObjectDisappear final : public CrashableObjectBase
{
    void CrashItself(const engine::Ref<engine::Collider>& collider) override;
    void RestoreItself() override;
};
}
