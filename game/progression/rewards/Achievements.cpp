/*
 * Names the stored field of Achievement and applies ENGINE_CLASS to the empty Achievements
 * component.
 */
#include "game/progression/rewards/Achievements.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Achievements)

void Achievement::Fields(FieldList& fields) { fields("PercentComplete", PercentComplete); }
}
