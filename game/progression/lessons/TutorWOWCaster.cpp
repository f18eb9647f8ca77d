/*
 * Casts a ray ahead every half second and activates a showcase that it strikes. StepStart starts
 * the timer in an offline room and otherwise destroys the component. Cast calls Activate again and
 * again while the same showcase stays in view.
 */
#include "game/progression/lessons/TutorWOWCaster.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Layers.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/progression/lessons/Tutor_WOW.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TutorWOWCaster)

void TutorWOWCaster::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("mask", m_mask);
}

void TutorWOWCaster::StepStart()
{
    constexpr double interval = 0.5;
    if (m_rooms->IsOffline())
        CallEvery(0, interval, [this] { Cast(); });
    else
        Destroy(*this);
}

void TutorWOWCaster::Cast()
{
    constexpr float reach = 1000;
    Hit hit;
    if (!Physics::Ray(Here().Position(), Here().Forward(), reach, m_mask, hit))
        return;
    SceneObject& seen = hit.What->Here();
    // Both must hold for the struck object: it has a Tutor_WOW, and its layer is Bonus.
    if (Ref<Tutor_WOW> showcase = seen.Get<Tutor_WOW>(); showcase && seen.Layer == Layers::Number("Bonus"))
        showcase->Activate(true);
}
}
