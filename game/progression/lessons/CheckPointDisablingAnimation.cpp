/*
 * Lets a cross outlive the checkpoint it belongs to. StepStart subscribes to the parent
 * checkpoint's event and finds the arrow and the cross if none were assigned. When the event
 * comes, the handler hides the arrow, detaches this object and plays the clip.
 */
#include "game/progression/lessons/CheckPointDisablingAnimation.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/progression/lessons/CheckPoint.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CheckPointDisablingAnimation)

void CheckPointDisablingAnimation::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("arrow", m_arrow)("cross", m_cross);
}

void CheckPointDisablingAnimation::StepStart()
{
    Here().Parent()->Get<CheckPoint>()->CheckPointDisabledEvent.Add(
        Bind<&CheckPointDisablingAnimation::OnCheckPointDisabled>(this));
    if (!m_arrow)
        m_arrow = Here().Find("ArrowContainer");
    if (!m_cross)
        m_cross = Here().Find("tutor_cross");
}

void CheckPointDisablingAnimation::OnCheckPointDisabled()
{
    m_arrow->SetActive(false);
    // CheckPoint::SetActive hides its object right after this event, so a child still attached
    // would vanish with it.
    Here().SetParent(Here().Root());
    if (Ref<ClipPlayer> player = m_cross->Get<ClipPlayer>())
        return player->Play("tutor_cross");
    Log::Error("wrong", this);
    Here().SetActive(false);
}
}
