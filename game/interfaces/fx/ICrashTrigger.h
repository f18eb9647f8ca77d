#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Collider;
}

namespace KV
{
/// Breaks the scenery that is linked to it. Shells call it on what they cross, and fly on.
class ICrashTrigger
{
public:
    virtual ~ICrashTrigger() = default;

    /// The collider is what ran into the scenery; shells give none.
    virtual void CallCrash(const engine::Ref<engine::Collider>& collider = {}) = 0;
};
}
