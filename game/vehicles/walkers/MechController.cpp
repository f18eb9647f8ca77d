/*
 * Drives a walking machine from the input axes. Each frame StepFrame passes the scaled turn and
 * walk values to the clip player, rotates the upper body and then lets the keypad adjust the
 * speeds. The axes are read through virtual methods, so a derived class can supply other controls.
 */
#include "game/vehicles/walkers/MechController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/Fields.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/World.h"
#include "game/core/tools/TransformTools.h"
#include "game/interfaces/vehicles/Input.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MechController)

bool MechController::FireButtonPressed() const { return Korvane::Input::GetButtonDown("Fire Primary"); }

float MechController::TurretAxisControl() const { return Korvane::Input::GetAxis("Turret Rotation"); }

float MechController::XAxisControl() const { return Korvane::Input::GetAxis("Turn Left/Right"); }

float MechController::YAxisControl() const { return Korvane::Input::GetAxis("Move Forward/Backward"); }

void MechController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("walkSpeed", m_walkSpeed)("turnSpeed", m_turnSpeed)("bodyRotationSpeed", m_bodyRotationSpeed);
    fields("body", m_body)("animator", m_animator);
}

void MechController::StepFrame()
{
    m_animator->SetFloat("Turn", XAxisControl() * m_turnSpeed);
    m_animator->SetFloat("Walk", YAxisControl() * m_walkSpeed);
    // Scaled by the frame time, so the turn doesn't depend on the frame rate: full axis at 100
    // degrees a second gives 2 degrees in a frame of 0.02 s.
    const float angle = TurretAxisControl() * m_bodyRotationSpeed * Time().FrameTime();
    if (angle != 0)
        TurnAbout(*m_body, Vec3::Up, angle);
    // Runs last, so a changed speed takes effect in the next frame.
    TuneSpeeds();
}

/// Plus and minus on the keypad change all three speeds.
void MechController::TuneSpeeds()
{
    constexpr float step = 0.05f;
    // Both keys together cancel out. The speeds have no lower bound, and a negative one reverses
    // its movement.
    const float change = step * float(Keyboard::Pressed(Key::PadPlus) - Keyboard::Pressed(Key::PadMinus));
    m_walkSpeed += change;
    m_turnSpeed += change;
    m_bodyRotationSpeed += change;
}
}
