#include "game/fx/particles/EffectController.h"

#include "engine/base/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Particles.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EffectController)

void EffectController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("Root", m_root)("Start", m_start)("Main", m_main)("End", m_end);
}

void EffectController::StepFrame()
{
    if (Keyboard::Pressed(Key::A))
        Play();
    if (Keyboard::Pressed(Key::S))
        EndPlay();
}

void EffectController::Play()
{
    ShowPhases(true);
    m_root->Play();
}

void EffectController::EndPlay()
{
    m_root->Stop();
    ShowPhases(false);
    m_end->Play();
}

void EffectController::ShowPhases(bool isPlaying)
{
    m_start->Here().SetActive(isPlaying);
    m_main->Here().SetActive(isPlaying);
    m_end->Here().SetActive(!isPlaying);
}
}
