#include "engine/render/ogre/Geometry.h"

#include <OgreHardwareBufferManager.h>

namespace engine
{
namespace
{
using Ogre::HardwareBufferManager;

template<class T> void SetVertices(Ogre::VertexData& data, const std::vector<T>& vertices)
{
    auto buffer = HardwareBufferManager::getSingleton().createVertexBuffer(
        sizeof(T), vertices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    buffer->writeData(0, vertices.size() * sizeof(T), vertices.data(), true);
    data.vertexBufferBinding->setBinding(0, buffer);
    data.vertexCount = vertices.size();
}
}

Geometry::Geometry(const MeshData& mesh) : m_drawn(std::make_unique<Buffers>()), m_caster(std::make_unique<Buffers>())
{
    std::vector<MeshVertex> vertices = mesh.Vertices;
    for (MeshVertex& vertex : vertices)
    {
        vertex.Position.z = -vertex.Position.z;
        vertex.Normal.z = -vertex.Normal.z;
    }
    std::vector<uint32_t> indices = mesh.Indices;
    for (size_t i = 0; i < indices.size(); i += 3)
        std::swap(indices[i + 1], indices[i + 2]);

    auto* layout = m_drawn->vertices.vertexDeclaration;
    layout->addElement(0, offsetof(MeshVertex, Position), Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    layout->addElement(0, offsetof(MeshVertex, Normal), Ogre::VET_FLOAT3, Ogre::VES_NORMAL);
    layout->addElement(0, offsetof(MeshVertex, Red), Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    layout->addElement(0, offsetof(MeshVertex, Glow), Ogre::VET_UBYTE4_NORM, Ogre::VES_SPECULAR);
    SetVertices(m_drawn->vertices, vertices);
    SetIndices(*m_drawn, indices);

    std::map<std::array<float, 3>, uint32_t> places;
    std::vector<Vec3> corners;
    for (uint32_t& index : indices)
    {
        Vec3 place = vertices[index].Position;
        auto [known, isNew] = places.try_emplace({place.x, place.y, place.z}, uint32_t(corners.size()));
        if (isNew)
            corners.push_back(place);
        index = known->second;
    }
    m_caster->vertices.vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    SetVertices(m_caster->vertices, corners);
    SetIndices(*m_caster, indices);
}

void Geometry::SetIndices(Buffers& buffers, const std::vector<uint32_t>& indices)
{
    buffers.indices.indexCount = indices.size();
    buffers.indices.indexBuffer = HardwareBufferManager::getSingleton().createIndexBuffer(
        Ogre::HardwareIndexBuffer::IT_32BIT, indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    buffers.indices.indexBuffer->writeData(0, indices.size() * sizeof(uint32_t), indices.data(), true);
}

Ogre::RenderOperation Geometry::Operation(Buffers& buffers)
{
    Ogre::RenderOperation operation;
    operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    operation.useIndexes = true;
    operation.vertexData = &buffers.vertices;
    operation.indexData = &buffers.indices;
    return operation;
}
}
