/*
 * Registers the component with the engine and adds its sprite list to the fields of the base
 * class.
 */
#include "game/ui/framework/parts/VNResourceSprites.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VNResourceSprites)

void VNResourceSprites::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("ResourcesSprites", ResourcesSprites);
}
}
