/*
 * Hands its own radius and opacity to the decal and the ring once, when it is created. Either of
 * them may be absent.
 */
#include "game/fx/ground/ClanEffect.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/fx/ground/PseudoDecal.h"
#include "game/fx/ground/RingCaster.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanEffect)

void ClanEffect::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("pseudoDecal", m_pseudoDecal)("ringCaster", m_ringCaster)("radius", m_radius)("opacity", m_opacity);
}

void ClanEffect::StepCreate()
{
    auto apply = [this](const auto& layer) {
        if (!layer)
            return;
        layer->radius = m_radius;
        layer->opacity = m_opacity;
        // The decal crops its mesh to the new radius when it next finds this flag set.
        layer->needUpdate = true;
    };
    apply(m_pseudoDecal);
    apply(m_ringCaster);
}
}
