#pragma once

#include "engine/meshes/MeshPart.h"

namespace engine
{
/// An uncoloured polygon of a part's surface.
struct MeshFace
{
    std::vector<Vec3> Corners;   // clockwise seen from outside; may be concave
    int Band = 0, Side = 0;   // which of the part's colours it takes
    float Shade = 1;   // below 1 darker, above 1 lighter
    const char* Colour = "";   // of the body itself, such as the rubber of a wheel; otherwise the part's
    std::vector<Vec4> Blend;   // instead of one colour: for each corner its shares of the part's first four
    std::vector<float> Lines;   // for each corner: -1 wind ripples, 1 salt cracks
};

/// Returns the faces of a part in its local space. Throws for invalid dimensions.
std::vector<MeshFace> SkinOf(const MeshPart& part, uint32_t seed);

std::vector<MeshFace> GroundSkin(const MeshPart& part, uint32_t seed);
std::vector<MeshFace> HullSkin(const MeshPart& part);
/// A wheel with tread, spokes and hub, for a near view.
std::vector<MeshFace> FineWheelSkin(const MeshPart& part);

/// Chamfers every edge between two faces, a little lighter than the faces, so that flat colour looks like sheet metal.
void BevelEdges(std::vector<MeshFace>& faces);
}
