/*
 * Renders the scene's depth as the sun sees it into a square texture, through an orthographic
 * camera of its own. Place sets the camera's window and pose, and Draw then renders with whatever
 * was set last, so Place has to come first. Matrix reads the same camera, so it fits the picture
 * only until the next Place.
 */
#include "engine/render/ogre/ShadowMap.h"

#include "engine/render/Quality.h"
#include "engine/render/Surroundings.h"
#include "engine/render/ogre/Convert.h"

#include <OgreCamera.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgreRenderTexture.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreTextureManager.h>
#include <OgreViewport.h>

namespace engine
{
namespace
{
constexpr int pixels = 2048;
constexpr float depth = 240;   // metres along the sun's rays that can cast shadows or receive them
}

ShadowMap::ShadowMap(Ogre::SceneManager& scene)
{
    m_map = Ogre::TextureManager::getSingleton().createManual("Dustline/Shadows", Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D,
        pixels, pixels, 0, Ogre::PF_DEPTH16, Ogre::TU_RENDERTARGET);
    m_camera = scene.createCamera("Sun");
    m_camera->setProjectionType(Ogre::PT_ORTHOGRAPHIC);
    m_camera->setNearClipDistance(1);
    m_camera->setFarClipDistance(depth);
    scene.getRootSceneNode()->createChildSceneNode()->attachObject(m_camera);

    Ogre::RenderTexture* target = m_map->getBuffer()->getRenderTarget();
    // Ogre's own frame loop now skips this target; it is rendered only when Draw asks for it.
    target->setAutoUpdated(false);
    Ogre::Viewport* view = target->addViewport(m_camera);
    view->setClearEveryFrame(true, Ogre::FBT_DEPTH);
    view->setOverlaysEnabled(false);
}

void ShadowMap::Place(const Surroundings& light, Vec3 eye, Vec3 forward)
{
    // A limit of 0 or less leaves the size alone. With a limit of 50 and a ShadowSize of 160 the
    // window is 100 metres wide.
    float size =
        Quality::ShadowDistance() > 0 ? std::min(Quality::ShadowDistance() * 2, light.ShadowSize) : light.ShadowSize;
    Vec3 ahead = Normalised(Vec3{forward.x, 0, forward.z});
    // The lead shrinks with the window: a ShadowAhead of 60 becomes 60 * 100 / 160 = 37.5 metres.
    Vec3 middle = light.ShadowAhead > 0 ? Vec3{eye.x, 0, eye.z} + ahead * (light.ShadowAhead * size / light.ShadowSize)
                                        : light.ShadowPlace;

    Rotation turn = Rotation::Facing(light.SunDirection());
    float pixel = size / pixels;
    Vec3 seen = turn.Inverse() * middle;
    // Rounding happens in the sun's own axes, where a texel is an axis-aligned square. Stepping
    // back by half the depth puts the middle halfway between the camera and its far plane.
    seen = {std::floor(seen.x / pixel) * pixel, std::floor(seen.y / pixel) * pixel, seen.z - depth / 2};
    m_camera->setOrthoWindow(size, size);
    m_camera->getParentSceneNode()->setPosition(ToOgre(turn * seen));
    m_camera->getParentSceneNode()->setOrientation(ToOgre(turn));
}

void ShadowMap::Draw() { m_map->getBuffer()->getRenderTarget()->update(false); }

Ogre::Matrix4 ShadowMap::Matrix() const
{
    // Takes x and y from -1..1 to 0..1 and turns y over, so that y = 1 becomes 0, the picture's
    // first row. Depth passes unchanged, as the projection already has the render system's range.
    const Ogre::Matrix4 toPicture(0.5f, 0, 0, 0.5f, 0, -0.5f, 0, 0.5f, 0, 0, 1, 0, 0, 0, 0, 1);
    return toPicture * m_camera->getProjectionMatrixWithRSDepth() * Ogre::Matrix4(m_camera->getViewMatrix());
}
}
