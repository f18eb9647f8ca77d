#pragma once

#include "engine/base/maths/Math.h"
#include "engine/meshes/MeshData.h"
#include "engine/scene/Component.h"

namespace engine
{
class Mesh;
}

namespace KV
{
/// Prepares meshes for outlines, which widen a mesh along normals that have no creases.
class MeshFXProcessor final : public engine::Component
{
public:
    /// Stores them in the tangents of every active mesh below it.
    void GenerateSmoothNormals();
    static void StoreInTangents(engine::Mesh& mesh);

    /// One for each vertex: the mean of the normals of all vertices at exactly its position.
    static std::vector<engine::Vec3> SmoothNormals(const engine::MeshData& mesh);
    static std::vector<engine::Vec4> Vector3ToVector4(const std::vector<engine::Vec3>& list, float w);
    /// From -1..1 to 0..1; w is left as it is when processAlpha is set.
    static engine::Vec4 RepackVector4(engine::Vec4 v, bool processAlpha);
    /// x becomes blue and z red.
    static std::vector<engine::Colour> Vector3ToColor(const std::vector<engine::Vec3>& list, float alpha);

    void Fields(engine::FieldList& fields) override;
};
}
