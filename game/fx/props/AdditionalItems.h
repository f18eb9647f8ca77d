#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace KV
{
class IInput;
class IOptions;
class Wheel;

/// Hangs loose parts on a vehicle's body and turret, unless a mobile device's options hide them.
class AdditionalItems final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    /// Looks up the objects that the template does not name, by their usual paths.
    void InitComponents();
    static void Attach(engine::SceneObject& root, const engine::Ref<engine::SceneObject>& carrier);

    engine::Ref<engine::SceneObject> m_body, m_turret;
    engine::Ref<engine::SceneObject> m_additionalBody, m_additionalTurret;   // their children are the loose parts
    engine::Injected<IInput> m_input;
    engine::Injected<IOptions> m_options;
};

/// A loose part. It tilts with the suspension of one of its vehicle's wheels.
class AdditionalItem final : public engine::Component
{
public:
    void StepStart() override;
    void StepFrame() override;

private:
    float m_maxAngle = -120;   // degrees for a metre of the wheel's travel
    engine::Vec3 m_startEulerAngles;
    engine::Ref<Wheel> m_wheel;
};
}
