/*
 * Copies a mesh into OGRE's hardware buffers and describes parts of it as render operations. The
 * constructor writes mirrored vertices to binding 0, then extra vertex data or instance data to
 * further bindings, then the indices, which the submeshes share. Caster makes a second, smaller
 * set of buffers when first asked. Render operations point into this object's data, so it has to
 * outlive them.
 */
#include "engine/render/ogre/Geometry.h"

#include "engine/render/CameraView.h"

#include <OgreHardwareBufferManager.h>

namespace engine
{
namespace
{
using Ogre::HardwareBufferManager;

// Shaders know extra data as uv0 to uv5: the four texture coordinate sets, then these.
constexpr ushort tangentSet = 4;
constexpr ushort colourSet = 5;

/// Returns the buffer's place among those of the mesh.
template<class T> ushort AddBuffer(Ogre::VertexData& data, const std::vector<T>& entries, bool isPerInstance = false)
{
    auto buffer = HardwareBufferManager::getSingleton().createVertexBuffer(
        sizeof(T), entries.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    buffer->writeData(0, entries.size() * sizeof(T), entries.data(), true);
    buffer->setIsInstanceData(isPerInstance);
    // The count before binding is the next free place, so the first buffer added gets 0.
    auto source = ushort(data.vertexBufferBinding->getBufferCount());
    data.vertexBufferBinding->setBinding(source, buffer);
    // Instance entries must not overwrite the number of vertices of the mesh.
    if (!isPerInstance)
        data.vertexCount = entries.size();
    return source;
}

/// OGRE's z axis is flipped, so the winding order is reversed.
void SetIndices(Ogre::IndexData& data, std::vector<uint32_t> indices)
{
    // The mirrored z would otherwise turn front faces into back faces. Triangles keep their places
    // in the list, so index ranges of submeshes stay valid.
    for (size_t i = 0; i + 2 < indices.size(); i += 3)
        std::swap(indices[i + 1], indices[i + 2]);
    data.indexCount = indices.size();
    data.indexBuffer = HardwareBufferManager::getSingleton().createIndexBuffer(
        Ogre::HardwareIndexBuffer::IT_32BIT, indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    data.indexBuffer->writeData(0, indices.size() * sizeof(uint32_t), indices.data(), true);
}
}

Geometry::Geometry(const MeshData& mesh, const InstanceList* instances) : m_drawn(std::make_unique<Buffers>())
{
    std::vector<MeshVertex> vertices = mesh.Vertices;
    for (MeshVertex& vertex : vertices)
    {
        vertex.Position.z = -vertex.Position.z;
        vertex.Normal.z = -vertex.Normal.z;
    }

    auto* layout = m_drawn->vertices.vertexDeclaration;
    // These elements name binding 0, so the vertices must be the first buffer added below.
    layout->addElement(0, offsetof(MeshVertex, Position), Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    layout->addElement(0, offsetof(MeshVertex, Normal), Ogre::VET_FLOAT3, Ogre::VES_NORMAL);
    // Reads four bytes starting at Red; the shaders see them as 0 to 1. The next element does the
    // same from Glow.
    layout->addElement(0, offsetof(MeshVertex, Red), Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    layout->addElement(0, offsetof(MeshVertex, Glow), Ogre::VET_UBYTE4_NORM, Ogre::VES_SPECULAR);
    AddBuffer(m_drawn->vertices, vertices);
    // One or the other, because instance data takes the texture coordinate sets 1 to 4 that extra
    // data would use.
    instances ? AddInstances(*instances, mesh.Box) : AddExtraData(mesh);

    SetIndices(m_drawn->indices, mesh.Indices);
    for (size_t i = 0; i < mesh.SubMeshCount(); ++i)
    {
        Ogre::IndexData& part = *m_subMeshes.emplace_back(std::make_unique<Ogre::IndexData>());
        part.indexBuffer = m_drawn->indices.indexBuffer;
        // SubMesh returns a view into mesh.Indices, so the distance between the pointers is the
        // part's first index.
        part.indexStart = size_t(mesh.SubMesh(i).data() - mesh.Indices.data());
        part.indexCount = mesh.SubMesh(i).size();
    }
}

std::unique_ptr<Geometry> Geometry::InPatches(MeshData mesh)
{
    constexpr size_t trianglesPerPatch = 128;
    // Sorted before the upload, so that the buffers hold the mesh as the sort leaves it and the
    // patches fit them.
    std::vector<MeshPatch> patches = SortIntoPatches(mesh, trianglesPerPatch);
    auto geometry = std::make_unique<Geometry>(mesh);
    geometry->m_patches = std::move(patches);
    return geometry;
}

void Geometry::AddExtraData(const MeshData& mesh)
{
    Ogre::VertexData& data = m_drawn->vertices;
    auto add = [&](const auto& entries, ushort set) {
        // A list that is empty or does not match the vertices is left out, since the device would
        // read past its end.
        if (entries.size() == mesh.Vertices.size())
            data.vertexDeclaration->addElement(
                AddBuffer(data, entries), 0, Ogre::VET_FLOAT4, Ogre::VES_TEXTURE_COORDINATES, set);
    };
    for (ushort set = 0; set < mesh.Uv.size(); ++set)
        add(mesh.Uv[set], set);
    add(mesh.Tangents, tangentSet);
    add(mesh.Colours, colourSet);
}

/// Instance data goes into uv1 to uv4: position, rotation, scale, and the colour with a flag of 1 when it is set.
void Geometry::AddInstances(const InstanceList& instances, const Bounds& meshBox)
{
    using Instance = std::array<Vec4, 4>;
    std::vector<Instance> entries;
    for (size_t i = 0; i < instances.Poses.size(); ++i)
    {
        Bounds box = instances.Poses[i].ToWorld(meshBox);
        // The first box replaces the default one, which would otherwise widen the result.
        m_instanceBounds = i == 0 ? box : m_instanceBounds.With(box);
        auto [position, turn, scale] = instances.Poses[i];
        Vec4 colour = i < instances.Colours.size() ? instances.Colours[i] : Vec4();
        // The shader mixes by this flag, so an instance beyond the end of Colours keeps the mesh's
        // own colours.
        colour.w = i < instances.Colours.size();
        // Mirrors z like ToOgre does. The scale stays, because scaling along an axis and mirroring
        // it can be done in either order.
        entries.push_back({Vec4{position.x, position.y, -position.z}, Vec4{-turn.x, -turn.y, turn.z, turn.w},
            Vec4{scale.x, scale.y, scale.z}, colour});
    }
    ushort source = AddBuffer(m_drawn->vertices, entries, true);
    for (ushort i = 0; i < std::tuple_size_v<Instance>; ++i)
        m_drawn->vertices.vertexDeclaration->addElement(
            source, i * sizeof(Vec4), Ogre::VET_FLOAT4, Ogre::VES_TEXTURE_COORDINATES, i + 1);
}

Ogre::RenderOperation Geometry::Caster(const MeshData& mesh)
{
    // Later calls ignore their mesh and return the buffers of the first.
    if (m_caster)
        return Operation(m_caster->vertices, m_caster->indices);

    std::map<std::array<float, 3>, uint32_t> places;
    std::vector<Vec3> corners;
    std::vector<uint32_t> indices = mesh.Indices;
    for (uint32_t& index : indices)
    {
        Vec3 place = mesh.Vertices[index].Position;
        // Corners at exactly the same position become one: a cube with 24 vertices, split for its
        // normals, needs 8. A known place keeps the index it was first given.
        auto [known, isNew] = places.try_emplace({place.x, place.y, place.z}, uint32_t(corners.size()));
        if (isNew)
            corners.push_back({place.x, place.y, -place.z});
        index = known->second;
    }
    m_caster = std::make_unique<Buffers>();
    m_caster->vertices.vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    AddBuffer(m_caster->vertices, corners);
    SetIndices(m_caster->indices, std::move(indices));
    return Operation(m_caster->vertices, m_caster->indices);
}

Ogre::RenderOperation Geometry::Operation(Ogre::VertexData& vertices, Ogre::IndexData& indices)
{
    Ogre::RenderOperation operation;
    operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    operation.useIndexes = true;
    operation.vertexData = &vertices;
    operation.indexData = &indices;
    return operation;
}
}
