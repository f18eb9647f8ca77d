/*
 * Turns objects a little each frame about one of their axes. Each component's step passes its
 * speed to a shared helper, which scales it by the frame time.
 */
#include "game/fx/props/Spinners.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/tools/TransformTools.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SpinningObject)
ENGINE_CLASS(Roller)
ENGINE_CLASS(RotatorTransform)

namespace
{
void Spin(SceneObject& object, Vec3 axis, float degreesASecond)
{
    TurnAbout(object, axis, degreesASecond * Time().FrameTime());
}
}

void SpinningObject::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("speed", m_speed);
}

void Roller::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("angularSpeed", m_angularSpeed);
}

void SpinningObject::StepFrame() { Spin(Here(), Vec3::Up, m_speed); }
// The minus makes a positive speed roll backwards: 20 turns the object by -1 degree in a frame of
// 0.05 seconds.
void Roller::StepFrame() { Spin(Here(), Vec3::Right, -m_angularSpeed); }
void RotatorTransform::StepFrame() { Spin(Here(), Vec3::Up, 20); }
}
