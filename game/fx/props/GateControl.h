#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class SoundClip;
}

namespace KV
{
/// Two doors that slide apart. Requests that come while they move are dropped.
class GateControl final : public engine::Component
{
public:
    void Open() { Begin(true); }
    void Close() { Begin(false); }
    bool IsOpen() const { return m_open; }

    /// Takes the first two children as doors.
    void Reset();
    void RemoveChildren();

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDeactivate() override { m_inTransition = false; }

private:
    struct Door
    {
        engine::Ref<engine::SceneObject> object;
        engine::Vec3 closed, open;
    };

    void AddTrigger();
    void Begin(bool opens);
    engine::Routine Slide(bool opens);

    bool m_addTrigger = true;
    Door m_left, m_right;
    float m_travelDistance = 2.7f;
    float m_time = 1;   // seconds
    engine::Vec3 m_direction = engine::Vec3::Up;   // of the right door, in the gate's frame
    engine::Ref<engine::SoundClip> m_soundfxOpen, m_soundfxClose;

    bool m_open = false;
    bool m_inTransition = false;
};

/// Opens a gate for whatever enters its trigger, and closes it behind whatever leaves.
class GateTrigger final : public engine::Component
{
public:
    engine::Ref<GateControl> gate;

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void TriggerEntered(engine::Collider&) override;
    void TriggerLeft(engine::Collider&) override;
};
}
