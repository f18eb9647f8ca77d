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
    /// A copy that plays there, below the parent when one is given. None without a dispatcher in the scene.
    static engine::Ref<engine::SceneObject> GetFromPool(const engine::Ref<engine::Template>& effect,
        engine::Vec3 position, engine::Rotation rotation, const engine::Ref<engine::SceneObject>& parent = {});
    static engine::Ref<engine::SceneObject> GetEffectsParent();

    void StepCreate() override;
    void StepDestroy() override;

private:
    struct Effect
    {
        engine::Ref<engine::SceneObject> object;
        engine::Ref<engine::Particles> particles;   // on its root, or else the first below

        bool IsFree() const;
    };
    using EffectPool = std::vector<Effect>;

    Effect Make(const engine::Ref<engine::Template>& effect);
    Effect Take(const engine::Ref<engine::Template>& effect);

    static inline engine::Global<engine::Ref<EffectPoolDispatcher>> singleton;
    std::unordered_map<engine::Ref<engine::Template>, EffectPool> m_pools;
};
}
