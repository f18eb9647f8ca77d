/*
 * Makes a prepared change to the scene in one call: objects on, objects off, then clips.
 * EventVideo is registered as an operation, so that scene data can call it by name.
 */
#include "game/fx/props/EventPath.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/SceneObject.h"
#include "game/core/tools/SceneTools.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EventPath)

void EventPath::AnimObject::Fields(FieldList& fields)
{
    fields("Name", Name)("ComponentAnimation", ComponentAnimation)("NameAnimation", NameAnimation);
}

void EventPath::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("EnableObject", m_enableObject)("DisableObject", m_disableObject)("AnimObjects", m_animObjects);
    fields.Operation("EventVideo", this, &EventPath::EventVideo);
}

void EventPath::EventVideo()
{
    // Enabling comes first, so players on these objects are active before their clips start. An
    // object in both lists ends up off.
    SetObjectsActivity(m_enableObject, true);
    SetObjectsActivity(m_disableObject, false);
    for (const AnimObject& animated : m_animObjects)
        if (animated.ComponentAnimation)
            animated.ComponentAnimation->Play(animated.NameAnimation);
}
}
