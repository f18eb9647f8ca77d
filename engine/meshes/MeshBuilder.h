#pragma once

#include "engine/meshes/MeshData.h"
#include "engine/meshes/MeshPart.h"

#include <functional>

namespace engine
{
/// Looks up the colours and meshes that a mesh file names. Both throw for an unknown name.
struct MeshSources
{
    std::function<Colour(const std::string& name)> FindColour;
    std::function<MeshDescription(const std::string& file)> FindMesh;
};

struct MeshVariant
{
    bool Mirrored = false;   // left and right exchanged
    bool Wrecked = false;   // burnt and bent, without loose parts and light
    bool Fine = false;   // all edges are bevelled, to be seen from near
};

MeshData BuildMesh(const MeshDescription& mesh, const MeshSources& sources, MeshVariant variant = {});
}
