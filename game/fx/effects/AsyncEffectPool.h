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

/// Copies of one effect that are played in turn. There are as many as were ever seen at once.
class AsyncEffectPool final : public engine::Object
{
public:
    AsyncEffectPool(int id, ResourcesContainer& effects, engine::SceneObject& container);

    /// The effect has no particles, so its one copy would stay for ever: there will be no more.
    bool IsEmpty() const { return m_isEmpty; }

    /// A copy that rests, at once, or a new one.
    engine::Pending<engine::Ref<PoolableEffect>> Rent();
    void Return(PoolableEffect& effect);
    /// What comes back from now on is destroyed.
    void Dispose();

private:
    engine::Ref<PoolableEffect> TakeResting();

    int m_id;
    engine::Ref<ResourcesContainer> m_effects;
    engine::Ref<engine::SceneObject> m_container;   // of the resting ones
    std::vector<engine::Ref<PoolableEffect>> m_resting;
    bool m_isEmpty = false;
    bool m_isDisposed = false;
};
}
