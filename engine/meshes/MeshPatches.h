#pragma once

#include "engine/meshes/MeshData.h"

namespace engine
{
/// Neighbouring triangles of a large mesh, which are culled together.
struct MeshPatch
{
    Bounds Box;
    size_t FirstIndex = 0, IndexCount = 0;
};

/// Reorders the triangles so that each patch is one range of indices. Patches that follow each other are mostly
/// neighbours.
std::vector<MeshPatch> SortIntoPatches(MeshData& mesh, size_t trianglesPerPatch);
}
