/*
 * Lowers an object out of the way of the player's vehicle and raises it again. Trigger callbacks
 * only set the wish, m_isHiding; StepFrame compares it with the state reached, m_isHidden, and
 * moves until the two agree.
 */
#include "game/fx/props/DescendingCollider.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/DrawnMesh.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Layers.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "game/fx/effects/EffectPoolDispatcher.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(DescendingCollider)

void DescendingCollider::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("shiftingRatio", m_shiftingRatio)("shiftingSpeed", m_shiftingSpeed)("particleEffect", m_particleEffect);
}

void DescendingCollider::StepCreate()
{
    m_startPosition = m_destination = Here().Position();
    // With its lowest point at 0, a height of 2 and a ratio of 0.7, the goal is y = -1.4. Without
    // a mesh the goal stays the start position.
    if (Ref<DrawnMesh> renderer = Here().Get<DrawnMesh>())
        m_destination.y = renderer->WorldBounds().Min.y - renderer->WorldBounds().Size().y * m_shiftingRatio;
    else
        Log::Error("DescendingCollider needs a DrawnMesh", this);
}

/// The body of the own vehicle is moved from "Player" to "MainCollider" when it enters the battle.
bool DescendingCollider::CheckForPlayerCollision(const Collider& collider)
{
    // Colliders without a body do not count.
    return collider.Body() && Layers::Mask({"Player", "MainCollider"}).Has(collider.Body()->Here().Layer);
}

void DescendingCollider::TriggerStayed(Collider& other) { m_isHiding |= CheckForPlayerCollision(other); }
// Other colliders that leave do not change the wish.
void DescendingCollider::TriggerLeft(Collider& other) { m_isHiding &= !CheckForPlayerCollision(other); }

void DescendingCollider::StepFrame()
{
    // At rest MoveTowards is not called. The lines below run only in the frame that reaches the
    // goal.
    if (m_isHiding == m_isHidden || !MoveTowards(m_isHiding ? m_destination : m_startPosition))
        return;
    m_isHidden = m_isHiding;
    // Lets the next movement accelerate from zero again.
    m_startTime.reset();
    if (m_isHidden && m_particleEffect)
        EffectPoolDispatcher::GetFromPool(m_particleEffect, m_startPosition, {});
}

bool DescendingCollider::MoveTowards(Vec3 goal)
{
    if (!m_startTime)
        m_startTime = Time().Time();
    // The step grows with the elapsed time: at a speed of 0.3, a time of 0.5 gives 0.15. The first
    // step is zero.
    Here().SetPosition(StepTowards(Here().Position(), goal, float(Time().Time() - *m_startTime) * m_shiftingSpeed));
    return SameAs(Here().Position(), goal);
}
}
