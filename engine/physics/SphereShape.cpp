/*
 * Exposes a sphere's radius as a field and turns it, with the object's scale, into Bullet's shape.
 */
#include "engine/physics/SphereShape.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Bullet.h"
#include "engine/resources/Fields.h"

namespace engine
{
ENGINE_CLASS(SphereShape)

void SphereShape::Fields(FieldList& fields)
{
    Collider::Fields(fields);
    fields("radius", m_radius);
}

void SphereShape::SetRadius(float radius)
{
    m_radius = radius;
    ShapeChanged();
}

std::unique_ptr<btCollisionShape> SphereShape::MakeShape(Vec3 scale, bool) const
{
    // With radius 0.5 and scale (1, 2, 3) the sphere gets a radius of 1.5.
    return std::make_unique<btSphereShape>(m_radius * std::max({scale.x, scale.y, scale.z}));
}
}
