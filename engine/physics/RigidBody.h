#pragma once

#include "engine/base/Enum.h"
#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

class btCompoundShape;
class btRigidBody;

namespace engine
{
/// Constraints of a body. Position freezes along the world's axes, rotation about the body's own.
ENGINE_ENUM(Freeze, None = 0, PositionX = 1, PositionY = 2, PositionZ = 4, Position = 7, TurnX = 8, TurnY = 16,
    TurnZ = 32, Turn = 56, All = 63)

constexpr Freeze operator|(Freeze a, Freeze b) { return Freeze(int(a) | int(b)); }
constexpr bool operator&(Freeze a, Freeze b) { return int(a) & int(b); }

enum class Push
{
    Force,   // newtons, for the coming step
    Impulse,   // newton seconds, at once
    Acceleration,   // as Force, whatever the mass
    Velocity,   // as Impulse, whatever the mass
};

/// A rigid body. It moves its object, and owns the colliders below it that have no nearer body.
class RigidBody final : public Component
{
public:
    RigidBody();
    ~RigidBody() override;
    void Fields(FieldList& fields) override;

    // Changes count from the next step on.
    float Mass = 1;   // kilograms
    float Drag = 0;   // the fraction of its velocity that it loses per second
    float TurnDrag = 0.05f;
    float MaxSeparationSpeed = 10;   // the highest speed at which overlaps are resolved
    bool Kinematic = false;   // moved by its object alone; pushes others and is never pushed
    bool Falls = true;
    bool Interpolated = false;   // between steps its object shows a pose between the last two
    bool Continuous = false;   // continuous collision detection, against tunnelling through thin walls
    Freeze Frozen = Freeze::None;

    /// Local to the object. Until it is set, the middle of the first colliders.
    Vec3 CentreOfMass() const;
    void SetCentreOfMass(Vec3 centre);

    /// The pose that physics works with. Setting it teleports and keeps the velocity; so does moving the object.
    Vec3 Position() const;
    Rotation Turn() const;
    void SetPosition(Vec3 position);
    void SetTurn(Rotation turn);

    Vec3 Velocity() const;   // of the centre of mass
    void SetVelocity(Vec3 velocity);
    Vec3 AngularVelocity() const;   // radians in a second
    void SetAngularVelocity(Vec3 velocity);
    Vec3 VelocityAt(Vec3 point) const;

    void AddForce(Vec3 force, Push push = Push::Force);
    void AddTorque(Vec3 torque, Push push = Push::Force);
    void AddForceAt(Vec3 force, Vec3 point);

    void StepActivate() override;
    void StepDeactivate() override;

private:
    friend class Collider;
    friend class PhysicsWheel;
    friend class PhysicsWorld;
    friend class TouchingPairs;

    struct Pose
    {
        Vec3 position;
        Rotation turn;
        bool operator==(const Pose&) const = default;
    };

    void ApplySettings();
    void ShapeChanged();
    void FollowObject();
    void PlaceShape();
    void UpdateOutline();
    Vec3 WorldCentre() const;

    Pose PhysicsPose() const;
    void NoticeMove();
    void NoteShown();
    void Show(const Pose& pose);
    void ShowPhysicsPose();
    void ShowBetweenSteps(float share);

    void BeforeSolving(float step);
    void LimitPush();
    void LimitLift();
    void StayAboveGround();
    void AfterSolving();
    bool Meets(const Collider& other) const;
    void StopAtWalls();

    std::unique_ptr<btCompoundShape> m_shape;
    std::unique_ptr<btRigidBody> m_body;
    std::vector<Collider*> m_colliders;
    std::vector<class PhysicsWheel*> m_wheels;

    Vec3 m_centre;
    bool m_hasCentre = false;
    bool m_hasNewShape = true;
    bool m_isOutlineOld = false;   // a collider has moved relative to the body
    float m_appliedMass = 0;
    bool m_appliedKinematic = false;
    Freeze m_appliedFreeze = Freeze::None;

    Pose m_pose;   // of the object, after the last step
    Pose m_previousPose;   // and after the one before
    Pose m_shown;   // the pose that was last written to the object
    uint32_t m_shownMoves = 0;   // the object's MoveCount then; if it differs, other code has moved it
    uint32_t m_moves = 0;   // the object's MoveCount when the shape was last placed
    Vec3 m_velocityBefore;   // before the last step
};
}
