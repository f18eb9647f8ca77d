/*
 * Keeps the crashed state of a breakable object and the order in which it changes. Crash asks
 * ReadyForCrash, sets the flag and then calls CrashItself; Restore clears the flag and calls
 * RestoreItself. Derived classes do the visible change in those two overrides, with the helpers
 * for sounds, effects and detached children. Messages go out only from the base CrashItself, so an
 * override that doesn't call it sends none.
 */
#include "game/fx/destruction/CrashableObjectBase.h"

#include "engine/meshes/Mesh.h"
#include "engine/physics/BoxShape.h"
#include "engine/physics/CapsuleShape.h"
#include "engine/physics/Collider.h"
#include "engine/physics/MeshShape.h"
#include "engine/physics/SphereShape.h"
#include "engine/render/CameraView.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/collections/ListTools.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/fx/IEffectsSettings.h"
#include "game/interfaces/fx/ISounds.h"

using namespace engine;

namespace KV
{
namespace
{
void DrawShape(Gizmos& gizmos, const Ref<Collider>& collider)
{
    // A capsule is drawn as the box around it: radius 0.5 and height 2 give a box of 1 by 2 by 1.
    if (Ref<SphereShape> sphere = collider.As<SphereShape>())
        gizmos.Sphere(sphere->Centre(), sphere->Radius());
    else if (Ref<BoxShape> box = collider.As<BoxShape>())
        gizmos.Box(Bounds::Around(box->Centre(), box->Size()));
    else if (Ref<CapsuleShape> capsule = collider.As<CapsuleShape>())
        gizmos.Box(
            Bounds::Around(capsule->Centre(), {capsule->Radius() * 2, capsule->Height(), capsule->Radius() * 2}));
    else if (Ref<MeshShape> mesh = collider.As<MeshShape>(); mesh && mesh->TheMesh())
        gizmos.Wireframe(mesh->TheMesh()->Data());
}
}

void CrashableObjectBase::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("clips", m_clips)("effect_", m_effect).Operation("Restore", this, &CrashableObjectBase::Restore);
}

void CrashableObjectBase::StepCreate() { m_effect.CheckPoints(Here()); }

void CrashableObjectBase::StepStart()
{
    // The settings table on the same object is optional. As a subscriber it receives the
    // EffectRequest that CrashItself sends.
    if (Ref<IEffectsSettings> table = Here().Get<IEffectsSettings>())
        AddSubscriber(table);
}

void CrashableObjectBase::Crash(const Ref<Collider>& collider)
{
    if (!ReadyForCrash())
        return;
    // The flag is set before the virtual call, so a second hit that arrives during CrashItself is
    // already refused.
    m_isCrashed = true;
    CrashItself(collider);
}

void CrashableObjectBase::Restore()
{
    // Restoring an object that isn't crashed does nothing, so RestoreItself runs at most once for
    // each crash.
    if (std::exchange(m_isCrashed, false))
        RestoreItself();
}

void CrashableObjectBase::CrashItself(const Ref<Collider>&)
{
    Event(Message::ObjectCrashed);
    Event(Message::EffectRequest, {EffectTarget::Explosion, true, false});
}

void CrashableObjectBase::PlaySounds()
{
    if (m_sounds && !m_clips.empty())
        m_sounds->Play(ListTools::GetRandom(m_clips), Here().Position()).Start();
}

void CrashableObjectBase::PlayEffect() { m_effect.Play(false, true); }

CrashableObjectBase::SavedPlace CrashableObjectBase::TakeOut(SceneObject& object) const
{
    // The place has to be read before SetParent, which replaces the parent that is to be
    // remembered.
    SavedPlace place{object.Parent(), object.LocalPosition(), object.LocalTurn()};
    object.SetParent(Here().Parent());
    return place;
}

void CrashableObjectBase::SavedPlace::PutBack(SceneObject& object) const
{
    // The parent comes first because the saved position and turn are relative to it.
    object.SetParent(parent);
    object.SetLocalPosition(position);
    object.SetLocalTurn(turn);
}

void CrashableObjectBase::DrawGizmos(Gizmos& gizmos) const
{
    constexpr Vec3 withoutCollider{2, 5, 2};
    gizmos.Color = gizmoColor();
    std::vector<Ref<Collider>> colliders = Here().AllBelow<Collider>(Inactive::Skip);
    // Without an active collider a box of fixed size marks the spot, and the loop below has
    // nothing to draw.
    if (colliders.empty())
        gizmos.Box(Bounds::Around(Here().Position(), withoutCollider));
    for (const Ref<Collider>& collider : colliders)
    {
        gizmos.Pose = PoseOf(collider->Here());
        DrawShape(gizmos, collider);
    }
}
}
