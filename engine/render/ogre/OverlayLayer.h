/*
 * Keeps one frame's interface geometry together with the textures uploaded for it, and draws both
 * from within OGRE's render queue.
 */
#pragma once

#include "engine/render/Overlay.h"
#include "engine/render/ogre/Item.h"

#include <OgreTexture.h>

#include <unordered_map>

namespace engine
{
/// Draws the interface over the finished picture.
class OverlayLayer final : public Item
{
public:
    explicit OverlayLayer(const Shaders& shaders);

    /// Collects this frame's overlay.
    void Collect();

    bool preRender(Ogre::SceneManager* scene, Ogre::RenderSystem* device) override;

private:
    struct Uploaded
    {
        // Weak, so that the cache does not keep a picture alive. ForgetUnused drops the entry once
        // the picture is gone.
        Weak<Texture> picture;
        Ogre::TexturePtr texture;
        uint32_t version = 0;
    };
    const Ogre::TexturePtr& Upload(const Ref<Texture>& picture);
    void ForgetUnused();

    Overlay m_overlay;
    Ogre::TexturePtr m_white;
    std::unordered_map<uint64_t, Uploaded> m_textures;   // by serial number
    Ogre::VertexData m_vertices;
    Ogre::IndexData m_indices;
};
}
