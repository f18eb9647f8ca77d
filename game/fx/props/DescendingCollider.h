#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class Template;
}

namespace KV
{
/// Sinks into the ground while the player's vehicle is in its trigger. Once it is fully down, it rises when he leaves.
class DescendingCollider final : public engine::Component
{
public:
    static bool CheckForPlayerCollision(const engine::Collider& collider);

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepFrame() override;
    void TriggerStayed(engine::Collider& other) override;
    void TriggerLeft(engine::Collider& other) override;

private:
    /// Moves one accelerating step, and returns whether the goal is reached.
    bool MoveTowards(engine::Vec3 goal);

    float m_shiftingRatio = 0.7f;   // of its height
    float m_shiftingSpeed = 0.3f;
    engine::Ref<engine::Template> m_particleEffect;   // plays when it is down

    bool m_isHiding = false;
    bool m_isHidden = false;
    std::optional<double> m_startTime;   // of the present movement
    engine::Vec3 m_startPosition;
    engine::Vec3 m_destination;
};
}
