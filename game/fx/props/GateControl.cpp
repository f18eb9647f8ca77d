/*
 * Slides two doors between end positions that StepStart computes once. Open and Close both go
 * through Begin, which takes the transition flag, plays the matching sound and starts the Slide
 * routine; Slide releases the flag at the end. GateTrigger turns entering and leaving colliders
 * into those calls, and the gate can build such a trigger itself.
 */
#include "game/fx/props/GateControl.h"

#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/SphereShape.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Layers.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(GateControl)
ENGINE_CLASS(GateTrigger)

void GateTrigger::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("gate", gate);
}

void GateTrigger::StepStart()
{
    if (!gate)
        Log::Error("GateTrigger needs a gate", this);
}

void GateTrigger::TriggerEntered(Collider&)
{
    if (gate)
        gate->Open();
}

void GateTrigger::TriggerLeft(Collider&)
{
    if (gate)
        gate->Close();
}

void GateControl::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("addTrigger", m_addTrigger)("leftDoor", m_left.object)("rightDoor", m_right.object);
    fields("travelDistance", m_travelDistance)("time", m_time)("direction", m_direction);
    fields("soundfxOpen", m_soundfxOpen)("soundfxClose", m_soundfxClose);
}

void GateControl::Reset()
{
    // The order of the children decides which door is left.
    m_left.object = Here().Child(0);
    m_right.object = Here().Child(1);
}

void GateControl::RemoveChildren()
{
    // Inactive children are kept.
    for (const Ref<SceneObject>& child : Here().Children())
        if (child->IsActive())
            Destroy(child);
}

void GateControl::StepStart()
{
    // The ends are world positions, so they do not follow a gate that moves later. By default the
    // right door goes 2.7 along the gate's up axis and the left one as far the other way.
    Vec3 travel = Here().DirectionToWorld(m_direction) * m_travelDistance;
    for (auto [door, way] : {std::pair(&m_left, -travel), std::pair(&m_right, travel)})
        if (door->object)
        {
            door->closed = door->object->Position();
            door->open = door->closed + way;
        }
    if (m_addTrigger)
        AddTrigger();
}

void GateControl::AddTrigger()
{
    constexpr float radius = 2;
    SceneObject& trigger = MakeObject("Trigger", Here());
    trigger.Layer = Layers::Number("Bonus");   // on "Default" it would stop shells
    trigger.SetPosition(Here().Position() + Vec3::Up);
    SphereShape& sphere = trigger.Add<SphereShape>();
    sphere.SetRadius(radius);
    sphere.SetTrigger(true);
    trigger.Add<GateTrigger>().gate = *this;
}

void GateControl::Begin(bool opens)
{
    // Tests and takes the flag in one step, so two slides never pull at the same doors.
    if (std::exchange(m_inTransition, true))
        return;
    Ref<SoundSource> source = Here().Get<SoundSource>();
    if (const Ref<SoundClip>& clip = opens ? m_soundfxOpen : m_soundfxClose; source && clip)
    {
        source->Clip = clip;
        source->Play();
    }
    RunRoutine(Slide(opens));
}

Routine GateControl::Slide(bool opens)
{
    for (float progress = 0; progress < 1;)
    {
        // A time of zero or less finishes in the first pass and avoids the division.
        progress = m_time > 0 ? Limit01(progress + Time().FrameTime() / m_time) : 1;
        // Eases in and out: 0.25 gives 0.15625, 0.5 gives 0.5, and 1 gives exactly 1.
        float eased = progress * progress * (3 - 2 * progress);
        auto move = [&](const Door& door) {
            // Blends from the present position, not from the opposite end. The last factor of 1
            // still lands the door exactly on its goal.
            if (door.object)
                door.object->SetPosition(Lerp(door.object->Position(), opens ? door.open : door.closed, eased));
        };
        move(m_left);
        move(m_right);
        co_await NextFrame();
    }
    // Changes only after the slide, so IsOpen() reports the old state while the doors move.
    m_open = opens;
    m_inTransition = false;
}
}
