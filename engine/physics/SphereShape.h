#pragma once

#include "engine/physics/Collider.h"

namespace engine
{
/// A sphere. Its radius is scaled by the largest component of the object's scale.
class SphereShape final : public Collider
{
public:
    void Fields(FieldList& fields) override;

    float Radius() const { return m_radius; }
    void SetRadius(float radius);

private:
    std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale, bool isConvex) const override;

    float m_radius = 0.5f;
};
}
