#pragma once

#include "engine/meshes/MeshData.h"
#include "engine/resources/Asset.h"

namespace engine
{
/// What a mesh file describes, for drawing and for collisions. After its path "#mirror" exchanges left and right, and
/// "#wreck" gives the burnt and bent remains; "#fine" is for things that are seen from near.
class Mesh final : public Asset
{
public:
    explicit Mesh(MeshData data) : m_data(std::move(data)) {}

    const MeshData& Data() const { return m_data; }
    const engine::Bounds& Bounds() const { return m_data.Box; }

private:
    MeshData m_data;
};
}
