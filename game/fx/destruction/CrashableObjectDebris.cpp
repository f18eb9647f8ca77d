/*
 * Bursts an object into pieces and restores it after m_refreshTime. CrashItself lets the base
 * class do the swap, schedules Restore, then gives each piece a lifetime and a throw.
 * RestoreItself undoes this and returns the pieces to their rest pose. m_ignoreCollisionTimer,
 * counted down in StepFrame, holds off new crashes just after the start and while the object grows
 * back.
 */
#include "game/fx/destruction/CrashableObjectDebris.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Layers.h"
#include "engine/scene/World.h"
#include "game/core/tools/SceneTools.h"
#include "game/fx/destruction/AnimCurve.h"
#include "game/fx/destruction/CrashTriggerBase.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/fx/IDebrisPartsController.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CrashableObjectDebris)

namespace
{
/// From far away pieces are only a few pixels large.
bool CanBeSeen(const SceneObject& piece)
{
    constexpr float farthest = 60;   // metres
    const Ref<Camera> camera = Camera::Main();
    // Without a main camera each piece counts as visible.
    return !camera || Distance(camera->Here().Position(), piece.Position()) < farthest;
}
}

void CrashableObjectDebris::Fields(FieldList& fields)
{
    CrashableObjectReplace::Fields(fields);
    fields("_animCurve", m_animCurve)("_visualRoot", m_visualRoot)("_refreshTime", m_refreshTime);
    fields("_debrisLifeTime", m_debrisLifeTime)("_debrisParts", m_debrisParts)("burstSpeed", m_burstSpeed);
}

void CrashableObjectDebris::StepCreate()
{
    CrashableObjectReplace::StepCreate();
    // Empty entries go now, because the later loops dereference each piece without a check.
    std::erase(m_debrisParts, nullptr);
    if (!m_visualRoot)
        Log::Error("A debris object needs a _visualRoot", this);
    if (!m_crashObject)
        return;

    SetLayer(*m_crashObject, Layers::Number("Debris"));
    for (const Ref<CrashTriggerBase>& trigger : Here().AllBelow<CrashTriggerBase>(Inactive::Skip))
        SetLayer(trigger->Here(), Layers::Number("Default"), Layers::Mask({"Debris"}));
    // Inactive bodies are included because the broken version is switched off while the object is
    // whole.
    for (const Ref<RigidBody>& body : m_crashObject->AllBelow<RigidBody>(Inactive::Include))
    {
        body->Mass = DEBRIS_MASS;
        body->Interpolated = body->Continuous = true;
    }
}

void CrashableObjectDebris::Reset()
{
    // GetAll also finds this component, since it derives from CrashableObjectReplace, so it has to
    // be passed over.
    for (const Ref<CrashableObjectReplace>& other : Here().GetAll<CrashableObjectReplace>())
        if (&*other != this)
            return CopySettings(*other);
}

void CrashableObjectDebris::StepFrame()
{
    if (m_ignoreCollisionTimer > 0)
        m_ignoreCollisionTimer -= Time().FrameTime();
}

bool CrashableObjectDebris::ReadyForCrash() const
{
    // m_visualRoot is tested here because HideSelf and ShowSelf use it unchecked. The timer starts
    // at 0.5, so nothing breaks during the first half second.
    return m_visualRoot && m_ignoreCollisionTimer <= 0 && CrashableObjectReplace::ReadyForCrash();
}

void CrashableObjectDebris::CrashItself(const Ref<Collider>& collider)
{
    constexpr float beforeRestore = 0.1f;
    // Crash has already set the crashed flag by now, so later hits are refused too, although
    // nothing was swapped.
    if (m_battleController && m_battleController->BattleEnded())
        return;
    CrashableObjectReplace::CrashItself(collider);
    CallAfter(m_refreshTime, [this] { Restore(); });
    for (const Ref<SceneObject>& piece : m_debrisParts)
    {
        // With the default of 2.5 seconds and a coefficient of 0.4, lifetimes lie between 1.5 and
        // 3.5 seconds.
        float life = m_debrisLifeTime * (1 + LIFETIME_RANDOM_COEFF * Random::Global().Range(-1.f, 1.f));
        // A piece must be switched off before Restore switches it on again, or the late switch-off
        // would hide a restored piece. With a refresh time of 2, a life of 2.5 becomes 1.9.
        if (m_debrisPartsController)
            m_debrisPartsController->Add(*piece, life < m_refreshTime ? life : m_refreshTime - beforeRestore);
        Throw(*piece, collider);   // in any case, so that the next random numbers don't depend on the camera
        if (!CanBeSeen(*piece))
            piece->SetActive(false);
    }
}

/// Pieces touch only the ground, so nothing else would scatter them. They take along some of a vehicle's speed.
void CrashableObjectDebris::Throw(SceneObject& piece, const Ref<Collider>& collider) const
{
    constexpr float takenAlong = 0.7f;
    constexpr float spin = 2;   // radians a second, for each metre a second
    Ref<RigidBody> body = piece.Get<RigidBody>();
    if (!body)
        return;
    // A vehicle at 10 metres a second gives the pieces 7. A shell brings no collider and so adds
    // no push.
    Vec3 push = collider && collider->Body() ? collider->Body()->Velocity() * takenAlong : Vec3();
    // While m_burstSpeed is 0, its default, only the push is left and the pieces get no spin.
    body->SetVelocity(push + (Random::Global().InSphere() + Vec3::Up) * m_burstSpeed);
    body->SetAngularVelocity(Random::Global().InSphere() * (m_burstSpeed * spin));
}

void CrashableObjectDebris::RestoreItself()
{
    if (m_visualRoot->IsActive())   // it was hit after the battle's end, and never broke
        return;
    CrashableObjectReplace::RestoreItself();
    for (const Ref<SceneObject>& piece : m_debrisParts)
    {
        // The pieces have moved since the crash, so their rest pose at the parent's origin is set
        // anew before the next burst.
        piece->SetLocalPosition({});
        piece->SetLocalTurn({});
        piece->SetActive(true);
    }
}

void CrashableObjectDebris::ShowSelf()
{
    constexpr float untilShown = 99;
    if (m_animCurve)
    {
        // The long wait blocks crashes while the curve plays; its callback then cuts the wait to
        // 0.1 seconds. Without a curve the timer is left alone.
        m_ignoreCollisionTimer = untilShown;
        m_animCurve->Play([self = Ref<CrashableObjectDebris>(*this)] {
            self->m_ignoreCollisionTimer = IGNORE_COLLISION_AFTER_RESTORE_TIME;
        });
    }
    m_visualRoot->SetActive(true);
}

// Only the visual part is hidden, unlike in the base class, so this component's own object stays
// active.
void CrashableObjectDebris::HideSelf() { m_visualRoot->SetActive(false); }
}
