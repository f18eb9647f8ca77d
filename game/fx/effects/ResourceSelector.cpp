/*
 * Stores a selector's id, and for an effect its target as well.
 */
#include "game/fx/effects/ResourceSelector.h"

#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void ResourceSelector::Fields(FieldList& fields) { fields("id", ID); }

void EffectSelector::Fields(FieldList& fields)
{
    ResourceSelector::Fields(fields);
    fields("target", Target);
}
}
