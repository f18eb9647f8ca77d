#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Particles;
class PhysicsWheel;
class RigidBody;
class SharedView;
class SoundSource;
}

namespace KV
{
/// Drives a car of the test track by the keys. Cars of other members of the room follow what arrives.
class DriveCar final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepPhysics() override;
    void StepFrame() override;

    bool IsMine() const;
    float Speed() const;   // metres a second, negative backwards

private:
    struct Wheel
    {
        engine::Ref<engine::PhysicsWheel> physics;
        bool steers;
    };
    void ShowWheels();
    void ShowDust();
    void SoundEngine();

    float m_torque = 600;   // newton metres at each wheel
    float m_topSpeed = 16;
    float m_turnRate = 110;   // degrees a second at full lock
    std::vector<engine::Ref<engine::Particles>> m_dust;

    engine::Ref<engine::RigidBody> m_body;
    engine::Ref<engine::SharedView> m_view;
    engine::Ref<engine::SoundSource> m_engine;
    std::vector<Wheel> m_wheels;
    float m_steering = 0;   // -1 to 1, follows the key
};
}
