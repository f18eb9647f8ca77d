#pragma once

#include "engine/base/maths/Math.h"
#include "engine/physics/Surface.h"
#include "engine/scene/Component.h"

#include <memory>

class btCollisionObject;
class btCollisionShape;
class btTransform;

namespace engine
{
class RigidBody;

/// A solid shape, or a trigger that reports overlaps. It belongs to the nearest body at or above it and moves with it;
/// without one it follows its own object.
class Collider : public Component
{
public:
    Collider();
    ~Collider() override;
    void Fields(FieldList& fields) override;

    Ref<engine::Surface> Surface;

    Vec3 Centre() const { return m_centre; }   // local to the object
    void SetCentre(Vec3 centre);
    bool IsTrigger() const { return m_isTrigger; }
    void SetTrigger(bool isTrigger);

    Ref<RigidBody> Body() const;
    Bounds WorldBounds() const;
    /// Returns the point itself when it is inside.
    Vec3 ClosestPoint(Vec3 point) const;
    /// Appends its surface in world space: three corners for each triangle, clockwise seen from outside. Round shapes
    /// are approximated.
    void AddTriangles(std::vector<Vec3>& corners) const;

    void StepActivate() override;
    void StepDeactivate() override;
    void StepDestroy() override;

protected:
    /// The shape must be convex for triggers and below a RigidBody.
    virtual std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale, bool isConvex) const = 0;
    /// Call it after changing anything that MakeShape reads.
    void ShapeChanged();

private:
    friend class PhysicsWorld;
    friend class RigidBody;

    void Settle() const;
    btCollisionShape& Shape() const;
    btTransform Place() const;
    btTransform PlaceInBody() const;
    RigidBody* FindBody() const;
    void Enter();
    void Leave();
    std::optional<uint64_t> MoveCount() const;
    void FollowObject();
    void FollowInBody();

    Vec3 m_centre;
    bool m_isTrigger = false;

    mutable std::unique_ptr<btCollisionShape> m_shape;
    mutable Vec3 m_scale;   // the scale that m_shape was made for
    mutable bool m_isConvex = false;
    std::unique_ptr<btCollisionObject> m_object;   // of triggers, and of solid ones without a body
    RigidBody* m_body = nullptr;   // while it is live
    int m_layer = 0;   // the object's layer when the shape was last placed
    std::optional<uint64_t> m_moves;   // MoveCount() then
    Vec3 m_bodyScale;   // and the body's world scale
};
}
