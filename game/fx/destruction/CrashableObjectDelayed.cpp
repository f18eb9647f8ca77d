/*
 * Switches two lists of objects some time after a crash. StepStart subscribes to the crashable
 * object on the same scene object, and Reaction answers its first ObjectCrashed message. The
 * objects to disable wait for m_delay; those to enable either wait with them or appear at once.
 * m_hasActed is never reset here, so a crash after a restore has no effect.
 */
#include "game/fx/destruction/CrashableObjectDelayed.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/fx/ICrashableObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CrashableObjectDelayed)

void CrashableObjectDelayed::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("delay", m_delay)("instantlyAppearDisableObjects", m_instantlyAppearDisableObjects);
    fields("disableObjects", m_disableObjects)("enableObjects", m_enableObjects);
}

std::string CrashableObjectDelayed::Description() const { return "[CrashableObjectBase] " + Here().Name; }

void CrashableObjectDelayed::StepStart()
{
    if (Ref<ICrashableObject> crashable = Here().Get<ICrashableObject>())
        crashable->AddSubscriber(*this);
    else
        Log::Error("CrashableObjectDelayed needs a crashable object beside it", this);
}

void CrashableObjectDelayed::Reaction(Message message, Params&)
{
    // The message is tested first, so other messages don't use up the single action.
    if (message != Message::ObjectCrashed || std::exchange(m_hasActed, true))
        return;
    if (m_instantlyAppearDisableObjects)
        TurnObjList(m_enableObjects, true);
    // With a delay of 1 and the instant option on, old and new objects are both shown for a
    // second.
    CallAfter(m_delay, [this] {   // a timed call goes on while the object is inactive
        TurnObjList(m_disableObjects, false);
        if (!m_instantlyAppearDisableObjects)
            TurnObjList(m_enableObjects, true);
    });
}

void CrashableObjectDelayed::TurnObjList(const std::vector<Ref<SceneObject>>& objs, bool stat)
{
    for (const Ref<SceneObject>& object : objs)
        if (object)
        {
            object->SetActive(stat);
            object->SetParent({});
        }
}
}
