#pragma once

#include "engine/meshes/MeshData.h"

#include <OgreRenderOperation.h>

#include <memory>

namespace engine
{
/// A mesh in the memory of the graphics device.
class Geometry
{
public:
    explicit Geometry(const MeshData& mesh);

    Ogre::RenderOperation Drawn() const { return Operation(*m_drawn); }
    /// The same surface with fewer corners: shadows need no normals and colours.
    Ogre::RenderOperation Caster() const { return Operation(*m_caster); }

private:
    struct Buffers
    {
        Ogre::VertexData vertices;
        Ogre::IndexData indices;
    };
    static Ogre::RenderOperation Operation(Buffers& buffers);
    static void SetIndices(Buffers& buffers, const std::vector<uint32_t>& indices);

    std::unique_ptr<Buffers> m_drawn;
    std::unique_ptr<Buffers> m_caster;
};
}
