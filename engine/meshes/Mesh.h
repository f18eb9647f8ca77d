#pragma once

#include "engine/meshes/MeshData.h"
#include "engine/resources/Asset.h"

namespace engine
{
/// What a mesh file describes, for drawing and for collisions. After its path "#mirror" exchanges left and right, and
/// "#wreck" gives the burnt and bent remains; "#fine" is for things that are seen from near. "#top" and "#front" add
/// texture coordinates, projected from there onto the mesh's bounds.
class Mesh final : public Asset
{
public:
    explicit Mesh(MeshData data = {}) : m_data(std::move(data)) {}

    const MeshData& Data() const { return m_data; }
    const engine::Bounds& Bounds() const { return m_data.Box; }

    /// For changing the mesh; it is uploaded again when it is next drawn. Colliders keep the shape that they have.
    MeshData& Edit()
    {
        ++m_version;
        return m_data;
    }
    uint32_t Version() const { return m_version; }

private:
    MeshData m_data;
    uint32_t m_version = 0;
};
}
