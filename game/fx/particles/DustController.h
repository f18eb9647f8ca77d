#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace KV
{
class IUnitBehaviour;

/// Puffs of ground dust at a vehicle's latest collision, once for each time that it pitches or rolls hard.
class DustController final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepFrame() override;
    void ContactBegan(const engine::Contact& contact) override;

private:
    int m_maxParticleSystems = 1;
    float m_angularVelocityThreshold = 0.5f;   // radians a second
    bool m_isDusting = false;
    std::vector<engine::Vec3> m_groundContacts;
    engine::Ref<IUnitBehaviour> m_vehicleController;
};
}
