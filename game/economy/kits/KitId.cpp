/*
 * Registers three kit classes and lists the stored fields: an id for KitId, and a pattern on top
 * of it for StickerKit.
 */
#include "game/interfaces/economy/KitId.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

namespace KV
{
ENGINE_CLASS(StickerKit)
ENGINE_CLASS(VisualModuleKit)
ENGINE_CLASS(WheelKit)

void KitId::Fields(engine::FieldList& fields)
{
    Component::Fields(fields);
    fields("id", id);
}

void StickerKit::Fields(engine::FieldList& fields)
{
    KitId::Fields(fields);
    fields("regexPattern", regexPattern);
}
}
