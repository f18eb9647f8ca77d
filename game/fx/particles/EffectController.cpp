/*
 * Polls two keys each frame and hands them to the effect's phases, which are filled from the data.
 * If both are pressed in one frame, the start comes before the end.
 */
#include "game/fx/particles/EffectController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Particles.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EffectController)

void EffectController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("Root", m_phases.root)("Start", m_phases.start)("Main", m_phases.main)("End", m_phases.end);
}

void EffectController::StepFrame()
{
    if (Keyboard::Pressed(Key::A))
        Play();
    if (Keyboard::Pressed(Key::S))
        EndPlay();
}
}
