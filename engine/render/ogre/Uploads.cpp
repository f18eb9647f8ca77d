/*
 * Keeps device copies of meshes and textures, found by the serial numbers of their sources and
 * remade when a source's version has changed. The sources are held weakly, so the cache doesn't
 * keep them alive, and DropUnused removes the entries whose source is gone. A returned reference
 * is good only until its entry is remade or dropped.
 */
#include "engine/render/ogre/Uploads.h"

#include "engine/meshes/Mesh.h"
#include "engine/render/CameraView.h"
#include "engine/render/Quality.h"
#include "engine/render/Texture.h"

#include <OgreHardwarePixelBuffer.h>
#include <OgreImage.h>
#include <OgreTextureManager.h>

namespace engine
{
Uploads::Uploads() : m_white(Upload(1, 1, Ogre::PF_BYTE_RGBA, {255, 255, 255, 255}, 0)) {}

Geometry& Uploads::GeometryOf(const Ref<Mesh>& mesh, const Ref<InstanceList>& instances)
{
    // A new key creates an empty entry, whose null geometry sends it on to the upload below.
    // Serial 0 stands for a mesh without instances.
    KeptMesh& kept = m_meshes[{mesh->Serial(), instances ? instances->Serial() : 0}];
    if (kept.geometry && kept.version == mesh->Version())
        return *kept.geometry;
    const MeshData& data = mesh->Data();
    // Only ground in a single part and without instances is split into patches.
    bool hasPatches = data.IsGround && !instances && data.SubMeshCount() == 1;
    kept = {mesh, instances, mesh->Version(),
        hasPatches ? Geometry::InPatches(data) : std::make_unique<Geometry>(data, instances ? &*instances : nullptr)};
    return *kept.geometry;
}

const Ogre::TexturePtr& Uploads::TextureOf(const Ref<Texture>& texture)
{
    if (!texture)
        return m_white;
    KeptTexture& kept = m_textures[texture->Serial()];
    // The limit is kept with the texture, so that a changed quality setting uploads it again at
    // its next use.
    int halvings = Quality::TextureLimit();
    if (!kept.texture || kept.version != texture->Version() || kept.halvings != halvings)
        kept = {texture, texture->Version(), halvings,
            Upload(uint32_t(texture->Width()), uint32_t(texture->Height()), Ogre::PF_BYTE_RGBA, texture->Pixels(),
                halvings)};
    return kept.texture;
}

void Uploads::DropUnused()
{
    std::erase_if(m_meshes, [](const auto& entry) {
        // An entry made without instances has a null list too; WasSet tells it from one whose list
        // has died.
        return !entry.second.mesh || (entry.second.instances.WasSet() && !entry.second.instances);
    });
    std::erase_if(m_textures, [](const auto& entry) { return !entry.second.source; });
}

Ogre::TexturePtr Uploads::Upload(
    uint32_t width, uint32_t height, Ogre::PixelFormat format, std::vector<uint8_t> pixels, int halvings)
{
    constexpr uint32_t smallest = 64;
    // The smaller side decides: 512 by 128 with three halvings becomes 256 by 64 and stops there.
    for (; halvings > 0 && std::min(width, height) >= smallest * 2; --halvings)
    {
        size_t channels = Ogre::PixelUtil::getNumElemBytes(format);
        // The row length of the larger picture is needed below, so it is taken before the width is
        // halved.
        size_t row = width * channels;
        width /= 2;
        height /= 2;
        std::vector<uint8_t> half(width * height * channels);
        for (size_t i = 0; i < half.size(); ++i)
        {
            size_t pixel = i / channels;
            const uint8_t* first = &pixels[pixel / width * 2 * row + pixel % width * 2 * channels + i % channels];
            // Averages a square of four pixels, channel by channel, for formats with one byte per
            // channel. Adding 2 rounds to the nearest: 1, 2, 2 and 2 give 2, not 1. An odd last
            // row or column is left out.
            half[i] = uint8_t((first[0] + first[channels] + first[row] + first[row + channels] + 2) / 4);
        }
        pixels = std::move(half);
    }

    // Ogre refuses a second texture of the same name, so each gets its own number.
    static int number = 0;
    auto& textures = Ogre::TextureManager::getSingleton();
    Ogre::TexturePtr texture = textures.createManual("Dustline/Texture" + std::to_string(++number), Ogre::RGN_DEFAULT,
        Ogre::TEX_TYPE_2D, width, height, Ogre::MIP_UNLIMITED, format, Ogre::TU_STATIC | Ogre::TU_AUTOMIPMAP);
    texture->getBuffer()->blitFromMemory(Ogre::PixelBox(width, height, 1, format, pixels.data()));
    textures.remove(texture);   // it is freed with its last user
    return texture;
}
}
