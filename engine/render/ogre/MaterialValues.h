#pragma once

#include "engine/base/Object.h"
#include "engine/render/ogre/Item.h"

namespace engine
{
class Material;
class Uploads;
struct MeshData;

Shaders::Kind KindOf(const Material& material);

/// Gives an item what its shader reads from the material, and its place in the order of drawing.
void SetMaterialValues(Item& item, const Material& material, const MeshData& mesh, Uploads& uploads);

/// One material for each shader and each render state that it is used with.
std::vector<Ref<Material>> MaterialVariants();
}
