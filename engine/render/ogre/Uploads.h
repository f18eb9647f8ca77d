#pragma once

#include "engine/base/objects/Object.h"
#include "engine/render/ogre/Geometry.h"

#include <OgreTexture.h>
#include <map>

namespace engine
{
class Mesh;
class Texture;

/// The meshes and textures of the scene in the memory of the graphics device. Each is uploaded when it is first drawn
/// and after each change, and dropped with its source.
class Uploads
{
public:
    Uploads();

    Geometry& GeometryOf(const Ref<Mesh>& mesh, const Ref<InstanceList>& instances = {});
    /// Returns the uploaded texture, reduced by the quality's texture limit. A null texture gives a white one.
    const Ogre::TexturePtr& TextureOf(const Ref<Texture>& texture);
    void DropUnused();

    /// A texture with mipmaps, halved so many times but not below 64 pixels.
    static Ogre::TexturePtr Upload(
        uint32_t width, uint32_t height, Ogre::PixelFormat format, std::vector<uint8_t> pixels, int halvings);

private:
    struct KeptMesh
    {
        Weak<Mesh> mesh;
        Weak<InstanceList> instances;
        uint32_t version = 0;
        std::unique_ptr<Geometry> geometry;
    };
    struct KeptTexture
    {
        Weak<Texture> source;
        uint32_t version = 0;
        int halvings = 0;
        Ogre::TexturePtr texture;
    };

    std::map<std::pair<uint64_t, uint64_t>, KeptMesh> m_meshes;   // by the serial numbers of mesh and instances
    std::map<uint64_t, KeptTexture> m_textures;
    Ogre::TexturePtr m_white;
};
}
