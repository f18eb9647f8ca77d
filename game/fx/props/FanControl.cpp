/*
 * Turns a blade each frame and, if an effect is set, creates it once under the fan with the
 * blade's initial turn.
 */
#include "game/fx/props/FanControl.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "game/core/tools/TransformTools.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(FanControl)

void FanControl::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("speed", m_speed)("effect", m_effect);
}

void FanControl::StepStart()
{
    m_child = Here().Child(0);
    // Without a blade the effect is not created either, as its turn comes from the blade.
    if (!m_child)
        Log::Error("FanControl needs a blade as its first child", this);
    else if (m_effect)
        Here().TheServices().Create(m_effect, {.position = Vec3(), .turn = m_child->LocalTurn(), .parent = Here()});
}

void FanControl::StepFrame()
{
    // Scaled by frame time: a speed of 90 over 0.02 seconds turns 1.8 degrees.
    if (m_child)
        TurnAbout(*m_child, Vec3::Right, m_speed * Time().FrameTime());
}
}
