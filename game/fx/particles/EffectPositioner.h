#pragma once

#include "engine/base/objects/Object.h"
#include "game/fx/effects/ResourceSelector.h"

namespace engine
{
class FieldList;
class SceneObject;
}

namespace KV
{
class PoolableEffect;

/// An effect and the points at which it shows. A single-use entry asks for new instances each time it is played; a
/// multi-use entry asks once and then switches them on and off.
class EffectPositioner
{
public:
    static constexpr const char* KeyField = "name";

    /// With setParent the instances follow their points.
    void Play(bool setParent, bool play);

    void AddPoint(const engine::Ref<engine::SceneObject>& point) { m_points.push_back(point); }
    /// Drops missing points; when none is left, the owner is the only one.
    void CheckPoints(engine::SceneObject& owner);

    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    const EffectSelector& Effect() const { return m_effect; }
    void SetEffect(EffectSelector effect) { m_effect = effect; }
    const std::vector<engine::Ref<engine::SceneObject>>& Points() const { return m_points; }

    void Fields(engine::FieldList& fields);

private:
    /// Kept on the heap, because instances load asynchronously and the entry may have moved in memory by then.
    struct Instances : engine::Object
    {
        std::vector<engine::Ref<PoolableEffect>> effects;
        bool isOn = false;

        void Add(const engine::Ref<engine::SceneObject>& made);
    };

    std::string m_name = "Effect 1";
    EffectSelector m_effect;
    std::vector<engine::Ref<engine::SceneObject>> m_points;
    bool m_multiUsable = false;
    engine::Ref<Instances> m_instances;   // from the first play of a multi-use entry on
};
}
