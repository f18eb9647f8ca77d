#pragma once

#include "engine/meshes/MeshPatches.h"

#include <OgreRenderOperation.h>
#include <memory>

namespace engine
{
class InstanceList;

/// A mesh in the memory of the graphics device.
class Geometry
{
public:
    /// With instances it is drawn at their poses, and has no extra vertex data of its own.
    explicit Geometry(const MeshData& mesh, const InstanceList* instances = nullptr);
    /// For a mesh of which a camera sees only a small part, such as the ground.
    static std::unique_ptr<Geometry> InPatches(MeshData mesh);

    /// Empty unless it was made in patches.
    const std::vector<MeshPatch>& Patches() const { return m_patches; }
    /// Around the mesh at all poses of its instances.
    const Bounds& InstanceBounds() const { return m_instanceBounds; }

    Ogre::RenderOperation Drawn() const { return Operation(m_drawn->vertices, m_drawn->indices); }
    Ogre::RenderOperation SubMesh(size_t index) const { return Operation(m_drawn->vertices, *m_subMeshes[index]); }
    /// The shadow caster: the same surface with fewer vertices, without normals and colours. It is made at the first
    /// call.
    Ogre::RenderOperation Caster(const MeshData& mesh);

private:
    struct Buffers
    {
        Ogre::VertexData vertices;
        Ogre::IndexData indices;
    };

    void AddExtraData(const MeshData& mesh);
    void AddInstances(const InstanceList& instances, const Bounds& meshBox);
    static Ogre::RenderOperation Operation(Ogre::VertexData& vertices, Ogre::IndexData& indices);

    std::unique_ptr<Buffers> m_drawn;
    std::vector<std::unique_ptr<Ogre::IndexData>> m_subMeshes;
    std::unique_ptr<Buffers> m_caster;
    std::vector<MeshPatch> m_patches;
    Bounds m_instanceBounds;
};
}
