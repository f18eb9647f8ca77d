#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/DebugDraw.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/devtools/IGizmos.h"
#include "game/vehicles/common/VehicleRules.h"
#include "game/vehicles/control/VehicleController.h"

using namespace engine;

namespace KV
{
/// The trigger volume of a jump ramp. It hurls a vehicle forward, the harder the straighter the vehicle meets it.
/// No shipped map has one: their ramps are solid things that cars drive over.
class Springboard final : public Component, public virtual IGizmos
{
public:
    void Fields(FieldList& fields) override
    {
        Component::Fields(fields);
        fields("jumpForce", m_jumpForce)("maxJumpDistance", m_maxJumpDistance)("jumpTime", m_jumpTime);
        fields("fullForceJumpAngle", m_fullForceJumpAngle)("falldownJumpAngle", m_falldownJumpAngle);
        fields("showAngles", m_showAngles)("lineLength", m_lineLength);
    }

    void DrawGizmos() override
    {
        if (!m_showAngles)
            return;
        for (auto [angle, colour] : {std::pair(0.f, Colour{0, 0, 1}), {m_fullForceJumpAngle, Colour::Red},
                 {m_falldownJumpAngle, Colour{1, 0, 1}}})
            DebugDraw::Line(Here().Position(),
                Here().Position() + Rotation::About(Vec3::Up, angle) * Here().Forward() * m_lineLength, colour);
    }

    void TriggerEntered(Collider& other) override
    {
        constexpr float leastDistance = 0.05f;
        Ref<RigidBody> body = other.Body();
        Ref<VehicleController> vehicle = body ? body->Here().GetBelow<VehicleController>(Inactive::Skip) : nullptr;
        if (!vehicle)
            return;
        float angle = Angle(HorizontalDirection(Here().Forward()), HorizontalDirection(vehicle->Here().Forward()));
        float strength = 1 - Share(m_fullForceJumpAngle, m_falldownJumpAngle, angle);
        if (m_maxJumpDistance * strength > leastDistance)
            RunRoutine(vehicle->SpringboardJump(m_maxJumpDistance * strength, m_jumpForce * strength, m_jumpTime));
    }

private:
    float m_jumpForce = 30;   // metres a second that are added to the vehicle's speed
    float m_maxJumpDistance = 5;   // for which the vehicle cannot pitch
    float m_fullForceJumpAngle = 25;   // degrees
    float m_falldownJumpAngle = 40;   // from here on there is no jump
    float m_jumpTime = 5;   // seconds
    bool m_showAngles = true;
    float m_lineLength = 10;
};

ENGINE_CLASS(Springboard)
}
