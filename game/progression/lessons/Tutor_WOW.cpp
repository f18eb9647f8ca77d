/*
 * Switches groups of objects when a showcase is triggered by a vehicle or by a caster's ray. Both
 * ways lead to Activate, which accepts only the one that m_forCast selects. It switches the two
 * lists at once and the timed pair after m_sec seconds.
 */
#include "game/progression/lessons/Tutor_WOW.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Layers.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/core/tools/SceneTools.h"
#include "game/interfaces/battle/ICollider.h"
#include "game/interfaces/battle/ICollidersContainer.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Tutor_WOW)

void Tutor_WOW::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("act", m_act)("deact", m_deact)("timeAct", m_timeAct)("timeDeact", m_timeDeact)("sec", m_sec);
    fields("forCast", m_forCast)("byLayerPlayer", m_byLayerPlayer);
}

void Tutor_WOW::TriggerEntered(Collider& other)
{
    if (IsPlayer(other))
        Activate(false);
}

bool Tutor_WOW::IsPlayer(Collider& collider) const
{
    // By layer, one of three names is enough and ownership is not asked; only the way below tests
    // whose vehicle it is.
    if (m_byLayerPlayer)
        return std::ranges::any_of(std::array{"MainCollider", "Player", "Bot2"},
            [&](const char* layer) { return collider.Here().Layer == Layers::Number(layer); });
    Ref<ICollider> owner = m_colliders->GetCollider(collider);
    return owner && owner->IsMine();
}

void Tutor_WOW::Activate(bool isRayCast)
{
    // With m_forCast true, the call from TriggerEntered ends here; with it false, the caster's
    // does.
    if (isRayCast != m_forCast)
        return;
    CallAfter(m_sec, [this] {
        ObjectWork({m_timeAct}, true);
        ObjectWork({m_timeDeact}, false);
    });
    ObjectWork(m_act, true);
    ObjectWork(m_deact, false);
}

void Tutor_WOW::ObjectWork(const Objects& objects, bool active) { SetObjectsActivity(objects, active); }
}
