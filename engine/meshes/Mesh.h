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

    const MeshData& Data() const
    {
        if (m_rebuild)
            std::exchange(m_rebuild, {})(m_data);
        return m_data;
    }
    const engine::Bounds& Bounds() const { return Data().Box; }

    /// For changing the mesh; it is uploaded again when it is next drawn. Colliders keep the shape that they have.
    MeshData& Edit()
    {
        Data();
        ++m_version;
        return m_data;
    }
    /// Like Edit, but the function runs only when the mesh is next read, and replaces one that still waits.
    void RebuildWhenRead(std::function<void(MeshData&)> rebuild)
    {
        ++m_version;
        m_rebuild = std::move(rebuild);
    }
    uint32_t Version() const { return m_version; }

private:
    mutable MeshData m_data;
    mutable std::function<void(MeshData&)> m_rebuild;
    uint32_t m_version = 0;
};
}
