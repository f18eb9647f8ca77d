/*
 * Registers a vehicle's tuning values and scene references with the engine's field list, and gives
 * access to its centre of mass. That point is stored as the local position of a child object, so
 * reading and writing it both pass through one accessor that finds or creates the child.
 */
#include "game/interfaces/vehicles/UnitOptions.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/DebugDraw.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(UnitOptions)

void UnitOptions::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("id", id)("tankGroup", tankGroup)("lookPoint", lookPoint)("forCam", forCam)("aimingHelper", aimingHelper)(
        "additionalShotPoints", additionalShotPoints)("rotationSpeedQualifier", rotationSpeedQualifier)(
        "turnSpeedRatio", turnSpeedRatio)("moveSpeedKoefficient", moveSpeedKoefficient)("halfCarLength", halfCarLength)(
        "wheelColliders", wheelColliders)("xAxisAccelerationStep", xAxisAccelerationStep)(
        "yAxisAccelerationStep", yAxisAccelerationStep)("xAxisInertion", xAxisInertion)("yAxisInertion", yAxisInertion)(
        "yAxisChangingDirectionInertion", yAxisChangingDirectionInertion)("shellName", shellName)(
        "isKeyboardControl", isKeyboardControl)("stuckTimer", stuckTimer)("dropHeight", dropHeight)("mTorque", mTorque);
    fields("COM", COM);
}

Vec3 UnitOptions::CenterOfMass() { return CenterOfMassObject().LocalPosition(); }

void UnitOptions::SetCenterOfMass(Vec3 position) { CenterOfMassObject().SetLocalPosition(position); }

SceneObject& UnitOptions::CenterOfMassObject()
{
    // The lookup by name runs only while the field is empty; its result is kept for later calls.
    if (!COM)
        COM = Here().Find("COM");
    if (!COM)
    {
        // Even a plain read of the centre of mass can add this child. It starts 0.3 below the
        // vehicle's origin.
        COM = MakeObject("COM", Here());
        COM->SetLocalPosition({0, -0.3f, 0});
    }
    return *COM;
}

void UnitOptions::DrawGizmos()
{
    // With a halfCarLength of 2 the line stands 2 units ahead of the origin.
    const Vec3 front = Here().Position() + Here().Forward() * halfCarLength;
    DebugDraw::Line(front, front + Vec3::Up * 2, Colour::Yellow);
}
}
