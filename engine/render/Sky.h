#pragma once

#include "engine/meshes/MeshData.h"

namespace engine
{
struct Surroundings;

constexpr float skyRadius = 100;

/// A dome of coloured corners around the camera: the haze at the horizon and below it, the sun's glow, thin clouds.
MeshData BuildSky(const Surroundings& light);
}
