/*
 * Keeps an object visible for m_time seconds and then reports back: Play stores the callback and
 * activates the object, StepActivate refills the countdown, and StepFrame switches the object off
 * before it calls back.
 */
#include "game/battle/bases/TeamBaseStateTransition.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TeamBaseStateTransition)

void TeamBaseStateTransition::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("time", m_time);
}

void TeamBaseStateTransition::Play(std::function<void()> callback)
{
    m_callback = std::move(callback);
    Here().SetActive(true);
}

void TeamBaseStateTransition::StepFrame()
{
    m_timeLeft -= Time().FrameTime();
    if (m_timeLeft >= 0)
        return;
    Here().SetActive(false);
    if (m_callback)
        m_callback();
}
}
