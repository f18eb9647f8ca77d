/*
 * Lists the camouflage asset's shader, default cubemap and iridescences for loading, after the
 * fields of its base class.
 */
#include "game/interfaces/fx/CamouflagesSO.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CamouflagesSO)

void CamouflagesSO::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("megaCamoShader", megaCamoShader)("defaultCubemap", defaultCubemap)("iridescences", iridescences);
}
}
