/*
 * Ties the map's particle settings to their field names, so that the getters in the class return
 * what the map's data holds.
 */
#include "game/fx/particles/MapParticles.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "game/fx/particles/ParticleSystemWrapper.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MapParticles)

void MapParticles::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("groundDust", m_groundDust)("cloudsColor", m_cloudsColor)("waterTrail", m_waterTrail);
    fields("cameraParticles", m_cameraParticles);
}
}
