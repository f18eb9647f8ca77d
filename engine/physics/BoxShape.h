/*
 * A box collider with full edge lengths in local units, which the object's scale multiplies in
 * MakeShape.
 */
#pragma once

#include "engine/physics/Collider.h"

namespace engine
{
class BoxShape final : public Collider
{
public:
    void Fields(FieldList& fields) override;

    Vec3 Size() const { return m_size; }
    void SetSize(Vec3 size);

private:
    std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale, bool isConvex) const override;

    Vec3 m_size{1, 1, 1};
};
}
