/*
 * Passes a hit on to the crashable objects linked to a trigger. Contacts and trigger volumes come
 * in through the physics callbacks, shots through the "ReceiveShot" operation, and both end in
 * CallCrash. Whether an object breaks is its own decision.
 */
#include "game/fx/destruction/CrashTriggerBase.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/fx/destruction/CrashableObjectBase.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CrashTriggerCollision)
ENGINE_CLASS(CrashTriggerShot)

void CrashTriggerBase::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("crashableObjects", m_crashableObjects);
}

void CrashTriggerBase::CallCrash(const Ref<Collider>& collider)
{
    // An empty link only logs a warning, so the objects after it in the list still crash.
    for (const Ref<CrashableObjectBase>& object : m_crashableObjects)
        if (object)
            object->Crash(collider);
        else
            Log::Warning("Missed reference! CrashableObjectBase not found.", &Here());
}

void CrashTriggerCollision::ContactBegan(const Contact&) { CallCrash(Here().Get<Collider>()); }
void CrashTriggerCollision::TriggerEntered(Collider& other) { CallCrash(other); }
// An object that wasn't ready when the body entered gets another chance here; one that has already
// crashed ignores the call.
void CrashTriggerCollision::TriggerStayed(Collider& other) { CallCrash(other); }

void CrashTriggerShot::Fields(FieldList& fields)
{
    CrashTriggerBase::Fields(fields);
    fields.Operation("ReceiveShot", this, &CrashTriggerShot::ReceiveShot);
}
}
