#pragma once

#include "engine/base/Pending.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
class PoolableEffect;
class ResourcesContainer;

/// Keeps the idle copies of one effect. Copies are made on demand, so there are as many as ever played at once.
class EffectPoolBase : public engine::Object
{
public:
    EffectPoolBase(int id, ResourcesContainer& effects);

    /// True when the effect has no particles on its root. It would never end, so no further copies should be made.
    bool IsEmpty() const { return m_isEmpty; }
    void Return(PoolableEffect& effect);
    /// Destroys the idle copies, and from now on those that are returned.
    void Dispose();

protected:
    /// Activates and returns an idle copy; null when there is none.
    engine::Ref<PoolableEffect> RentIdle();
    engine::Pending<engine::Ref<PoolableEffect>> CreateInstance();

    bool m_isEmpty = false;

private:
    engine::Ref<PoolableEffect> TakeIdle();

    int m_id;
    engine::Ref<ResourcesContainer> m_effects;
    std::vector<engine::Ref<PoolableEffect>> m_idle;
    bool m_isDisposed = false;
};
}
