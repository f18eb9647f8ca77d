#pragma once

#include "engine/meshes/MeshData.h"
#include "engine/meshes/MeshPart.h"

#include <functional>

namespace engine
{
/// What a mesh file refers to. Both throw when there is no such thing.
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
