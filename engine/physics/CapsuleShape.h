#pragma once

#include "engine/physics/Collider.h"

namespace engine
{
/// A capsule along the local y axis.
class CapsuleShape final : public Collider
{
public:
    void Fields(FieldList& fields) override;

    float Radius() const { return m_radius; }
    void SetRadius(float radius);
    float Height() const { return m_height; }   // with both round ends
    void SetHeight(float height);

private:
    std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale, bool isConvex) const override;

    float m_radius = 0.5f;
    float m_height = 2;
};
}
