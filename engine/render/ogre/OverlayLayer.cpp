/*
 * Uploads the interface's triangles and pictures and draws them piece by piece. Collect lets the
 * painter fill m_overlay, and preRender, which OGRE calls when the layer's turn comes, copies that
 * into hardware buffers and issues one draw for each visible piece. Textures are cached by the
 * picture's serial number and replaced when its version changes.
 */
#include "engine/render/ogre/OverlayLayer.h"

#include "engine/render/Texture.h"

#include <OgreHardwareBufferManager.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgreRenderSystem.h>
#include <OgreTextureManager.h>

namespace engine
{
namespace
{
Ogre::TexturePtr MakeTexture(int width, int height, const uint8_t* pixels)
{
    static int number = 0;
    // OGRE needs a unique name for each texture, hence the counter. The pixels must hold four
    // bytes each, so a 2 by 2 picture has 16.
    auto texture = Ogre::TextureManager::getSingleton().createManual("Dustline/Picture" + std::to_string(++number),
        Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, uint32_t(width), uint32_t(height), 0, Ogre::PF_BYTE_RGBA,
        Ogre::TU_STATIC);
    texture->getBuffer()->blitFromMemory(
        Ogre::PixelBox(uint32_t(width), uint32_t(height), 1, Ogre::PF_BYTE_RGBA, const_cast<uint8_t*>(pixels)));
    return texture;
}
}

OverlayLayer::OverlayLayer(const Shaders& shaders)
{
    const uint8_t white[] = {255, 255, 255, 255};
    m_white = MakeTexture(1, 1, white);
    // Look points into the Shaders object, which must therefore outlive this layer.
    Look = &shaders[Shaders::Overlay];
    Group = Ogre::RENDER_QUEUE_OVERLAY;

    auto* layout = m_vertices.vertexDeclaration;
    layout->addElement(0, offsetof(Overlay::Vertex, Place), Ogre::VET_FLOAT2, Ogre::VES_POSITION);
    layout->addElement(0, offsetof(Overlay::Vertex, Picture), Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES);
    layout->addElement(0, offsetof(Overlay::Vertex, Red), Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    Shape.useIndexes = true;
    // Shape points at the layer's own members, so the layer must stay at its address.
    Shape.vertexData = &m_vertices;
    Shape.indexData = &m_indices;
}

void OverlayLayer::Collect()
{
    ForgetUnused();
    m_overlay.Vertices.clear();
    m_overlay.Indices.clear();
    m_overlay.Pieces.clear();
    // Without a painter the overlay stays empty, and preRender then returns early.
    if (*Overlay::Painter)
        (*Overlay::Painter)(m_overlay);
}

const Ogre::TexturePtr& OverlayLayer::Upload(const Ref<Texture>& picture)
{
    Uploaded& uploaded = m_textures[picture->Serial()];
    if (uploaded.texture && uploaded.version == picture->Version())
        return uploaded.texture;
    // The texture manager holds its own reference, so an outdated texture would stay in memory
    // unless it is removed there as well.
    if (uploaded.texture)
        Ogre::TextureManager::getSingleton().remove(uploaded.texture);
    uploaded = {
        picture, MakeTexture(picture->Width(), picture->Height(), picture->Pixels().data()), picture->Version()};
    return uploaded.texture;
}

void OverlayLayer::ForgetUnused()
{
    std::erase_if(m_textures, [](const auto& entry) {
        bool isUnused = !entry.second.picture;
        if (isUnused)
            Ogre::TextureManager::getSingleton().remove(entry.second.texture);
        return isUnused;
    });
}

/// Draws the overlay's batches itself, in order, because OGRE would sort them.
bool OverlayLayer::preRender(Ogre::SceneManager*, Ogre::RenderSystem* device)
{
    if (m_overlay.Indices.empty())
        return false;
    auto& buffers = Ogre::HardwareBufferManager::getSingleton();
    constexpr auto usage = Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE;
    size_t vertexBytes = m_overlay.Vertices.size() * sizeof(Overlay::Vertex);
    size_t indexBytes = m_overlay.Indices.size() * sizeof(uint32_t);
    auto* binding = m_vertices.vertexBufferBinding;
    // New buffers get twice the size needed: 1000 vertices make room for 2000, and only a frame
    // with more than that allocates again.
    if (!binding->isBufferBound(0) || binding->getBuffer(0)->getSizeInBytes() < vertexBytes)
        binding->setBinding(
            0, buffers.createVertexBuffer(sizeof(Overlay::Vertex), m_overlay.Vertices.size() * 2, usage));
    if (!m_indices.indexBuffer || m_indices.indexBuffer->getSizeInBytes() < indexBytes)
        m_indices.indexBuffer =
            buffers.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_32BIT, m_overlay.Indices.size() * 2, usage);
    binding->getBuffer(0)->writeData(0, vertexBytes, m_overlay.Vertices.data(), true);
    m_indices.indexBuffer->writeData(0, indexBytes, m_overlay.Indices.data(), true);
    m_vertices.vertexCount = m_overlay.Vertices.size();

    m_indices.indexStart = 0;
    for (const Overlay::Piece& piece : m_overlay.Pieces)
    {
        m_indices.indexCount = piece.Count;
        device->_setTexture(0, true, piece.Picture ? Upload(piece.Picture) : m_white);
        // Clip edges left of or above the screen are moved to 0: -10.5 becomes 0, and 99.7 becomes
        // 99.
        auto pixel = [](float place) { return long(std::max(place, 0.f)); };
        device->setScissorTest(
            true, {pixel(piece.ClipMin.x), pixel(piece.ClipMin.y), pixel(piece.ClipMax.x), pixel(piece.ClipMax.y)});
        if (piece.Count > 0 && piece.ClipMax.x > piece.ClipMin.x && piece.ClipMax.y > piece.ClipMin.y)
            device->_render(Shape);
        // Advances for skipped pieces too, since the indices of all pieces lie one after another.
        // Counts of 6, 0 and 12 start at 0, 6 and 6.
        m_indices.indexStart += piece.Count;
    }
    device->setScissorTest(false);
    // False tells OGRE to skip its own draw of this item.
    return false;
}
}
