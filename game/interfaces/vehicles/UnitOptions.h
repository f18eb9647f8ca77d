#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"
#include "game/interfaces/devtools/IGizmos.h"
#include "game/interfaces/fx/ShellNames.h"

namespace engine
{
class PhysicsWheel;
class RigidBody;
}

namespace KV
{
class SuspensionController;

/// The handling parameters of a vehicle. The values stand in its template.
class UnitOptions final : public engine::Component, public virtual IGizmos
{
public:
    int id = 0;
    int tankGroup = 0;
    std::vector<engine::Ref<engine::SceneObject>> transforms;   // every object of the vehicle
    engine::Ref<engine::SceneObject> lookPoint;
    engine::Ref<engine::SceneObject> forCam;
    engine::Ref<engine::SceneObject> aimingHelper;
    std::vector<engine::Ref<engine::SceneObject>> additionalShotPoints;
    float rotationSpeedQualifier = 1.2f;
    engine::Ref<engine::RigidBody> rigidbody;
    float turnSpeedRatio = 0.1f;
    float moveSpeedKoefficient = 0.1f;
    float halfCarLength = 2;
    std::vector<engine::Ref<engine::PhysicsWheel>> wheelColliders;
    engine::Ref<SuspensionController> suspensionController;
    float xAxisAccelerationStep = 4;
    float yAxisAccelerationStep = 1.5f;
    float xAxisInertion = 1.2f;
    float yAxisInertion = 0.45f;
    float yAxisChangingDirectionInertion = 5;
    ShellNames shellName = {};
    bool isKeyboardControl = false;
    float stuckTimer = 2.5f;   // seconds
    float dropHeight = 3;
    float mTorque = 125;

    /// Where the child "COM" stands, seen from the vehicle. The child is made when it is missing.
    engine::Vec3 CenterOfMass();
    void SetCenterOfMass(engine::Vec3 position);

    void DrawGizmos() override;
    void Fields(engine::FieldList& fields) override;

private:
    engine::SceneObject& CenterOfMassObject();

    engine::Ref<engine::SceneObject> COM;
};
}
