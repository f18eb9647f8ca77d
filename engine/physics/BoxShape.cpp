/*
 * Turns a size given as full edge lengths into a Bullet box, and drops the old shape through
 * ShapeChanged when the size changes.
 */
#include "engine/physics/BoxShape.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Bullet.h"
#include "engine/resources/Fields.h"

namespace engine
{
ENGINE_CLASS(BoxShape)

void BoxShape::Fields(FieldList& fields)
{
    Collider::Fields(fields);
    fields("size", m_size);
}

void BoxShape::SetSize(Vec3 size)
{
    m_size = size;
    ShapeChanged();
}

std::unique_ptr<btCollisionShape> BoxShape::MakeShape(Vec3 scale, bool) const
{
    constexpr float thinnest = 0.001f;
    // Bullet takes half extents: size (2, 0, 4) at scale 1 gives (1, 0.001, 2).
    btVector3 half = ToBullet(m_size * scale / 2).absolute();
    half.setMax({thinnest, thinnest, thinnest});
    return std::make_unique<btBoxShape>(half);
}
}
