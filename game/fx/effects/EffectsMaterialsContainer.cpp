/*
 * Ties the names under which the hit-effect table and its rows are stored to the members that hold
 * them.
 */
#include "game/fx/effects/EffectsMaterialsContainer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EffectsMaterialsContainer)

void MaterialBinder::Fields(FieldList& fields)
{
    fields("name", name)("material", material)("hit", hit)("shellName", shellName)("id", id);
}

void EffectsMaterialsContainer::Fields(FieldList& fields)
{
    // The base's own fields are listed too, so nothing that Asset stores is lost.
    Asset::Fields(fields);
    fields("m_defaultMaterial", m_defaultMaterial)("m_materialBinders", m_materialBinders);
}
}
