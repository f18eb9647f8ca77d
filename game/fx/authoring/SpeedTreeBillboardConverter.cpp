/*
 * Ties the conversion settings, and each entry of their data list, to the names under which they
 * are stored.
 */
#include "game/fx/authoring/SpeedTreeBillboardConverter.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/fx/distance/BillboardsSO.h"
#include "game/fx/distance/ImpostorRenderer.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SpeedTreeBillboardConverter)

void SpeedTreeBillboardConverter::ConvertData::Fields(FieldList& fields)
{
    fields("rotated", rotated)("sourceBillboard", sourceBillboard)("impostor", impostor);
}

void SpeedTreeBillboardConverter::Fields(FieldList& fields)
{
    // The strings are the stored names, so renaming a member is harmless while changing its string
    // cuts it off from existing files.
    Asset::Fields(fields);
    fields("atlasName", atlasName)("maxSize", maxSize)("fixDensityAlpha", fixDensityAlpha);
    fields("extractAlpha", extractAlpha)("extractNormalmap", extractNormalmap)("data", data);
}
}
