#pragma once

#include "engine/meshes/MeshData.h"

namespace engine
{
struct Surroundings;

constexpr float skyRadius = 100;

/// Builds a vertex-coloured sky dome around the camera, with haze, the sun's glow and thin clouds.
MeshData BuildSky(const Surroundings& light);
}
