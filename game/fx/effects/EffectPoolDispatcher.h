#pragma once

#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"

#include <unordered_map>

namespace engine
{
class Particles;
class Template;
}

namespace KV
{
/// Copies of effects that a scene's own objects play, such as the dust behind wheels. They are made when more are seen
/// at once than before, and wait out of sight.
class EffectPoolDispatcher final : public engine::Component
{
public:
    /// One copy of a template.
    struct Effect
    {
        /// Creates it out of sight, stopped.
        Effect(const engine::Ref<engine::Template>& effectObject, engine::SceneObject& parent);

        bool IsFree() const;
        /// Returns null for a copy without particles.
        engine::Ref<engine::SceneObject> GetPlayedEffect(engine::Vec3 position, engine::Rotation rotation) const;

        engine::Ref<engine::SceneObject> transform;
        engine::Ref<engine::Particles> particleSystem;   // on its root, or else the first below
    };

    /// The copies of one template.
    class EffectPool
    {
    public:
        EffectPool(engine::Ref<engine::Template> effectObject, size_t startPoolSize, size_t maxPoolSize,
            Effect initialEffect, engine::SceneObject& parent);

        /// Adds startPoolSize copies.
        void Init();
        /// Plays the first free copy, else a new one. Copies beyond maxPoolSize are not kept.
        engine::Ref<engine::SceneObject> GetEffect(engine::Vec3 position, engine::Rotation rotation);
        /// Forgets the copies; they are destroyed with their parent.
        void Clear() { m_effects.clear(); }

    private:
        engine::Ref<engine::Template> m_effectObject;
        size_t m_startPoolSize;
        size_t m_maxPoolSize;
        std::vector<Effect> m_effects;
        engine::Ref<engine::SceneObject> m_parent;
    };

    /// Returns a playing copy, below the parent when one is given. Returns null without a dispatcher in the scene.
    static engine::Ref<engine::SceneObject> GetFromPool(const engine::Ref<engine::Template>& effect,
        engine::Vec3 position, engine::Rotation rotation, const engine::Ref<engine::SceneObject>& parent = {});
    static engine::Ref<engine::SceneObject> GetEffectsParent();

    void StepCreate() override;
    void StepDestroy() override;

private:
    EffectPool& PoolOf(const engine::Ref<engine::Template>& effect);

    static inline engine::Global<engine::Ref<EffectPoolDispatcher>> singleton;

    std::unordered_map<engine::Ref<engine::Template>, EffectPool> m_pools;
};
}
