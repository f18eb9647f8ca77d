/*
 * Advances an angle by the fixed time step and writes it to the shared skybox material, which gets
 * 0 back on destruction.
 */
#include "game/fx/world/SkyboxRotator.h"

#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SkyboxRotator)

void SkyboxRotator::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("rotationSpeed", m_rotationSpeed)("rotationAmount", m_rotationAmount);
}

void SkyboxRotator::StepPhysics()
{
    m_rotationAmount += Clock::FixedStep() * m_rotationSpeed;
    // The excess is dropped: 360.01 becomes 0, not 0.01.
    if (m_rotationAmount > 360)
        m_rotationAmount = 0;
    Material::Skybox().SetFloat("_Rotation", m_rotationAmount);
}

/// All scenes share the skybox.
void SkyboxRotator::StepDestroy() { Material::Skybox().SetFloat("_Rotation", 0); }
}
