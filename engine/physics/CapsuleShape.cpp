/*
 * Builds a Bullet capsule from a radius and a total height, and has it made anew after either
 * changes.
 */
#include "engine/physics/CapsuleShape.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Bullet.h"
#include "engine/resources/Fields.h"

namespace engine
{
ENGINE_CLASS(CapsuleShape)

void CapsuleShape::Fields(FieldList& fields)
{
    Collider::Fields(fields);
    fields("radius", m_radius)("height", m_height);
}

void CapsuleShape::SetRadius(float radius)
{
    m_radius = radius;
    ShapeChanged();
}

void CapsuleShape::SetHeight(float height)
{
    m_height = height;
    ShapeChanged();
}

std::unique_ptr<btCollisionShape> CapsuleShape::MakeShape(Vec3 scale, bool) const
{
    float radius = m_radius * std::max(scale.x, scale.z);
    // Bullet wants the length between the round ends: radius 0.5 and height 2 give 1. A height
    // below the diameter leaves a sphere.
    return std::make_unique<btCapsuleShape>(radius, std::max(0.f, m_height * scale.y - 2 * radius));
}
}
