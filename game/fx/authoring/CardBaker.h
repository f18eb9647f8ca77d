#pragma once

#include "engine/base/objects/Object.h"
#include "game/fx/distance/CardMesh.h"

namespace engine
{
class Texture;
}

namespace KV
{
class BillboardsSO;

/// Takes pictures of the sources of a BillboardsSO from all sides, in the light of the active scene, which must be
/// empty.
namespace CardBaker
{
/// Fills the asset's cards, and returns the dilated atlas. It needs a drawer.
engine::Ref<engine::Texture> Bake(BillboardsSO& cards);
/// The same views of one source as the meshes of an impostor.
std::vector<CardMesh> ImpostorViews(const BillboardsSO& cards, size_t source);
}
}
