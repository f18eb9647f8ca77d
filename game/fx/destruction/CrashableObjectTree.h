#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"
#include "engine/scene/Routine.h"
#include "game/fx/destruction/CrashableObjectBase.h"

namespace engine
{
class Collider;
class DrawnMesh;
class FieldList;
class SceneObject;
}

namespace KV
{
/// Falls away from what ran into it, blocks nobody from then on, and leaves its stump.
class CrashableObjectTree final : public CrashableObjectBase
{
public:
    static constexpr float TRUNK_HIDING_DURATION = 5;   // seconds from the crash

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    void CrashItself(const engine::Ref<engine::Collider>& collider) override;
    void RestoreItself() override;
    engine::Colour gizmoColor() const override { return {0.1f, 0.7f, 0.1f, 0.5f}; }

    engine::Routine Fall(engine::Vec3 point);
    engine::Routine Rotate(float angle, engine::Vec3 axis, float time, float accelerate);
    engine::Routine TrunkHiding();
    static void TurnRends(const std::vector<engine::Ref<engine::DrawnMesh>>& renderers, bool on);
    void SetTriggers(bool areTriggers);

    engine::Ref<engine::SceneObject> m_stump;
    float m_fallStartTime = 5;
    float m_angleMax = 90;
    float m_accelerate = 2;

    std::vector<engine::Ref<engine::DrawnMesh>> m_stumpRends;   // its mesh and its billboard
    std::vector<engine::Ref<engine::DrawnMesh>> m_rends;   // of the trunk
    std::vector<engine::Ref<engine::Collider>> m_colliders;   // those that are solid while it stands
    SavedPlace m_stumpPlace;
    engine::Rotation m_upright;
};
}
