#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class ClipPlayer;
}

namespace KV
{
/// A walking machine: it feeds its clip player from the input devices and turns its upper body.
class MechController : public engine::Component
{
public:
    virtual bool FireButtonPressed() const;   // in this frame
    virtual float TurretAxisControl() const;
    virtual float XAxisControl() const;
    virtual float YAxisControl() const;

    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    void TuneSpeeds();

    float m_walkSpeed = 1;
    float m_turnSpeed = 1;
    float m_bodyRotationSpeed = 100;   // degrees a second
    engine::Ref<engine::SceneObject> m_body;
    engine::Ref<engine::ClipPlayer> m_animator;
};
}
