#pragma once

#include "engine/base/maths/Math.h"

#include <OgreTexture.h>

namespace engine
{
struct Surroundings;

/// The sun's depth map, covering a square of ground in front of the camera. It moves in whole texels, so that shadows
/// don't shimmer.
class ShadowMap
{
public:
    explicit ShadowMap(Ogre::SceneManager& scene);

    const Ogre::TexturePtr& Map() const { return m_map; }
    Ogre::Camera& Camera() { return *m_camera; }
    void Place(const Surroundings& light, Vec3 eye, Vec3 forward);
    void Draw();
    /// From the world to the map.
    Ogre::Matrix4 Matrix() const;

private:
    Ogre::TexturePtr m_map;
    Ogre::Camera* m_camera;
};
}
