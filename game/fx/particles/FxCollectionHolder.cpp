/*
 * Describes the nested catalogue to the engine's field system, level by level: lists hold parts,
 * and parts hold spawn points. Each struct names just its own members.
 */
#include "game/fx/particles/FxCollectionHolder.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(FxCollectionHolder)

void FxCollectionHolder::SpawnPoint::Fields(FieldList& fields)
{
    fields("name", name)("point", point)("fromParent", fromParent)("fromChildren", fromChildren);
}

void FxCollectionHolder::FxPart::Fields(FieldList& fields)
{
    // The keys match the members letter for letter, including the capital in SpawnPoints.
    fields("name", name)("fxEnum", fxEnum)("prefab", prefab)("durationTime", durationTime);
    fields("startLifetime", startLifetime)("SpawnPoints", SpawnPoints);
}

void FxCollectionHolder::FxList::Fields(FieldList& fields) { fields("fxName", fxName)("fxPartLists", fxPartLists); }

void FxCollectionHolder::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("fxLists", fxLists);
}
}
