/*
 * Builds a mesh from a stored card, and turns a card's object towards an eye.
 */
#include "game/fx/distance/CardMesh.h"

#include "engine/meshes/Mesh.h"
#include "engine/meshes/MeshData.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
void CardMesh::Fields(FieldList& fields) { fields("vertices", vertices)("uv", uv)("indices", indices); }

Ref<Mesh> CardMesh::Build(std::string name) const
{
    // The loop below reads uv by the vertex's index, and three indices make a triangle. An empty
    // card passes this test.
    if (uv.size() != vertices.size() || indices.size() % 3 != 0 ||
        std::ranges::any_of(indices, [&](uint32_t index) { return index >= vertices.size(); }))
        return {};
    MeshData data{.Indices = indices};
    for (size_t i = 0; i < vertices.size(); ++i)
    {
        data.Vertices.push_back({vertices[i]});
        data.Uv[0].push_back({uv[i].x, uv[i].y});
    }
    data.RecalculateBounds();
    data.RecalculateNormals();
    data.RecalculateTangents();
    Ref<Mesh> mesh = New<Mesh>(std::move(data));
    mesh->AssetName = std::move(name);
    return mesh;
}

float TurnCardTowards(SceneObject& card, Vec3 upAxis, Vec3 eye)
{
    card.SetTurn(Rotation::Facing(OnPlane(eye - card.Position(), upAxis), upAxis));
    // The turn is read back relative to the parent and only its yaw is kept, so the card leans
    // with its parent. A yaw of -90 becomes 270.
    float yaw = Repeat(card.LocalTurn().Angles().y, 360);
    card.SetLocalAngles({0, yaw, 0});
    return yaw;
}
}
