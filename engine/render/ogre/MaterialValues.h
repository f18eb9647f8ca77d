#pragma once

#include "engine/render/ogre/Item.h"

namespace engine
{
class Material;
class Uploads;
struct MeshData;

Shaders::Kind KindOf(const Material& material);

/// Gives an item what its shader reads from the material, and its place in the order of drawing.
void SetMaterialValues(Item& item, const Material& material, const MeshData& mesh, Uploads& uploads);
}
