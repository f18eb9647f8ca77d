#pragma once

#include "engine/base/objects/Object.h"
#include "engine/render/ogre/Item.h"

namespace engine
{
class Material;
class Uploads;
struct MeshData;

Shaders::Kind KindOf(const Material& material);

/// Sets an item's shader values and render queue from the material.
void SetMaterialValues(Item& item, const Material& material, const MeshData& mesh, Uploads& uploads);

/// One material for each shader and each render state that it is used with.
std::vector<Ref<Material>> MaterialVariants();
}
