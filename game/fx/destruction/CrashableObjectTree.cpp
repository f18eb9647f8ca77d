/*
 * Lets a tree topple, rebound and settle, and hides its trunk after a while. CrashItself takes out
 * the stump and starts two routines side by side, one for the fall and one for hiding the trunk.
 * StepCreate gathers the meshes and colliders they switch, and the upright turn. RestoreItself
 * stops the routines and brings all of this back.
 */
#include "game/fx/destruction/CrashableObjectTree.h"

#include "engine/base/maths/Random.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/render/DrawnMesh.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/tools/TransformTools.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CrashableObjectTree)

void CrashableObjectTree::Fields(FieldList& fields)
{
    CrashableObjectBase::Fields(fields);
    fields("stump", m_stump)("fallStartTime", m_fallStartTime)("angleMax", m_angleMax)("accelerate", m_accelerate);
}

void CrashableObjectTree::StepCreate()
{
    CrashableObjectBase::StepCreate();
    if (m_stump)
        m_stumpRends = m_stump->AllBelow<DrawnMesh>(Inactive::Include);
    m_rends = Here().AllBelow<DrawnMesh>(Inactive::Skip);
    // The stump's meshes leave the trunk's list, or the stump would vanish together with the
    // trunk.
    for (const Ref<DrawnMesh>& renderer : m_stumpRends)
        std::erase(m_rends, renderer);
    m_colliders = Here().AllBelow<Collider>(Inactive::Skip);
    // Colliders that are triggers from the start are left out, because SetTriggers(false) would
    // make them solid on a restore.
    std::erase_if(m_colliders, [](const Ref<Collider>& collider) { return collider->IsTrigger(); });
    m_upright = Here().LocalTurn();
}

void CrashableObjectTree::CrashItself(const Ref<Collider>& collider)
{
    if (m_stump)
    {
        m_stumpPlace = TakeOut(*m_stump);
        TurnRends(m_stumpRends, true);
    }
    RunRoutine(TrunkHiding());
    // Without a collider the tree's own position is passed, which makes the direction zero and
    // lets Fall choose one at random.
    RunRoutine(Fall((collider ? collider->Here() : Here()).Position()));
    PlaySounds();
    PlayEffect();
}

void CrashableObjectTree::RestoreItself()
{
    // The routines stop first, or one still running would go on turning the restored tree or hide
    // its trunk.
    StopRoutines();
    Here().SetLocalTurn(m_upright);
    if (m_stump)
    {
        TurnRends(m_stumpRends, false);
        m_stumpPlace.PutBack(*m_stump);
    }
    TurnRends(m_rends, true);
    SetTriggers(false);
}

Routine CrashableObjectTree::TrunkHiding()
{
    co_await Seconds(TRUNK_HIDING_DURATION);
    TurnRends(m_rends, false);
}

Routine CrashableObjectTree::Fall(Vec3 point)
{
    constexpr float reboundTime = 0.1f;
    Vec3 direction = Here().Position() - point;
    direction = Normalised(SameAs(direction, Vec3::Zero) ? Random::Global().InSphere() : direction);
    // The solid colliders become triggers before the first turn, so the falling trunk pushes
    // nothing.
    SetTriggers(true);
    // The axis is level and turned into the tree's own frame, or a tree that is placed with a yaw would fall sideways.
    Vec3 axis = Here().DirectionToLocal(Normalised(Vec3{direction.z, 0, -direction.x}));
    // A direction straight up or down has no level part and gives no axis, so a fixed one stands
    // in.
    if (axis == Vec3::Zero)
        axis = Vec3::Right;

    co_await Rotate(m_angleMax, axis, m_fallStartTime, m_accelerate);
    float rebound = Random::Global().Range(7.f, 13.f);
    Vec3 back = -axis;
    // The negative acceleration lets the time grow, so the rebound slows down as it rises. The
    // same angle is then turned back in the last step.
    co_await Rotate(rebound, back, reboundTime, -m_accelerate);
    co_await Rotate(rebound, axis, m_fallStartTime / 3, m_accelerate);
}

/// The time shrinks by the acceleration, so each step turns further than the last.
Routine CrashableObjectTree::Rotate(float angle, Vec3 axis, float time, float accelerate)
{
    for (float turned = 0; turned < angle;)
    {
        // For 90 degrees, a time of 5 and an acceleration of 2, a frame of 0.02 seconds leaves
        // 4.96 and turns about 0.36 degrees. The whole fall takes a little over 2 seconds, not 5.
        time -= Time().FrameTime() * accelerate;
        // Once the time is used up the step would be the whole angle; the limit cuts it to what is
        // left.
        float step = std::min(time > 0 ? Time().FrameTime() * angle / time : angle, angle - turned);
        TurnAbout(Here(), axis, step);
        // The last step sets the angle exactly, so rounding can't leave a tiny rest that keeps the
        // loop going.
        turned = step < angle - turned ? turned + step : angle;
        co_await NextFrame();
    }
}

void CrashableObjectTree::TurnRends(const std::vector<Ref<DrawnMesh>>& renderers, bool on)
{
    for (const Ref<DrawnMesh>& renderer : renderers)
        renderer->SwitchOn(on);
}

void CrashableObjectTree::SetTriggers(bool areTriggers)
{
    for (const Ref<Collider>& collider : m_colliders)
        collider->SetTrigger(areTriggers);
}
}
